using System;
using System.Collections;
using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Numerics;
using Mox.Engine;
using Mox.Units;
using Nerrin.Driving;
using Nerrin.Engine;

namespace Nerrin.Play;

// Steps for two programs that meet.
partial class Player
{
    const float FastestWalk = 8;

    Process? companion;

    static BaseUnit? Other => GameDataMgr.Instance.playerUnits.GetUnits().OfType<PlayerUnit>().FirstOrDefault(unit => unit != Hero && unit.CanUseRes);

    /// <summary>Another window, on the same server, that plays a file of its own.</summary>
    void StartCompanion(string file)
    {
        if (Server == null) throw new PlayException("the server is not ours");
        var name = Path.GetFileNameWithoutExtension(file);
        companion = Process.Start(Environment.ProcessPath!,
        [
            "--server", $"127.0.0.1:{Server.Port}", "--profile", name, "--play", Path.Combine(folder, file), "--shots", Path.Combine(shots, name), "--size", $"{Screen.Width}x{Screen.Height}",
        ]);
    }

    IEnumerator ExpectCompanion()
    {
        if (companion == null) throw new PlayException("there is no other program");
        while (!companion.HasExited) yield return null;
        if (companion.ExitCode != 0) throw new PlayException("the other program failed");
    }

    /// <summary>For a while the other hero goes on, and never faster than a hero can.</summary>
    static IEnumerator ExpectCompanyWalks()
    {
        var other = Other ?? throw new PlayException("there is nobody else");
        var (last, way, fastest) = (other.LocalPosition, 0f, 0f);
        for (var end = Clock.RealNow + 2; Clock.RealNow < end;)
        {
            yield return null;
            var step = Vector3.Distance(last, other.LocalPosition);
            last = other.LocalPosition;
            way += step;
            fastest = Math.Max(fastest, step / Math.Min(Clock.Delta, 0.1f));
        }
        if (way < 3 || fastest > FastestWalk) throw new PlayException(FormattableString.Invariant($"the other hero went {way:F1} m in 2 s, and {fastest:F1} m/s at the fastest"));
    }
}
