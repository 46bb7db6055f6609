using System;
using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Numerics;
using Mox.Units;
using Nerrin.Driving;
using Nerrin.Engine;

namespace Nerrin.Play;

// Steps for plays in which two players meet, each in his own program.
partial class Player
{
    /// <summary>
    /// The fastest that the other player's hero may move, in metres a second. He is shown at up to 8 while he catches up with his real
    /// position, and a slope adds a little.
    /// </summary>
    const float FastestWalk = 9;
    const int MostRounds = 30;

    static BaseUnit? Other => Data.playerUnits.GetUnits().OfType<PlayerUnit>().FirstOrDefault(unit => unit != Data.myPlayerUnit && unit.CanUseRes);

    /// <summary>Starts another window on the same server. It plays its own file, in step with this one.</summary>
    [Step("start")]
    void StartCompanion(string file)
    {
        if (lockstep == null) throw new PlayException("a live play can't start a second one");
        var name = Path.GetFileNameWithoutExtension(file);
        lockstep.Follower?.Dispose();
        lockstep.Follower = new Follower(leader => Process.Start(Environment.ProcessPath!,
        [
            "--server", $"127.0.0.1:{Server.Port}", "--profile", name, "--play", Beside(file), "--leader", leader,
            "--shots", Path.Combine(options.Shots, name), "--size", $"{Screen.Width}x{Screen.Height}",
        ]));
    }

    [Step("wait company")]
    void WaitCompany(double seconds = Patience) => Until(() => Other != null, () => "there is nobody else", seconds);

    [Step("wait alone")]
    void WaitAlone() => Until(() => Other == null, () => "somebody is still there");

    [Step("wait hurt company")]
    void WaitHurtCompany() => Until(() => Other?.ClientData is { } other && other.Hp < other.MaxHp, () => "nobody else is hurt");

    /// <summary>Does the same as a click on the other hero, since a hero who isn't in a fight is attacked only if he has been selected.</summary>
    [Step("choose company")]
    void ChooseCompany() => (Other ?? throw new PlayException("there is nobody else")).OnHit();

    [Step("join company")]
    void JoinCompany()
    {
        var other = Other ?? throw new PlayException("there is nobody else");
        WalkTo(() => other.LocalPosition, NearThing);
    }

    /// <summary>
    /// Fights the other hero until he is dead. Blows push him back, and the player's own hero doesn't follow by himself, so this step walks after him.
    /// </summary>
    [Step("defeat company")]
    void DefeatCompany()
    {
        var other = Other ?? throw new PlayException("there is nobody else");
        for (var round = 0; !other.IsDead; round++)
        {
            if (round == MostRounds) throw new PlayException("the other hero is still standing");
            WalkTo(() => other.LocalPosition, NearThing);
            ChooseCompany();
            Hold(Key.Space, 1.5);
        }
    }

    [Step("expect companion")]
    void ExpectCompanion()
    {
        if (lockstep?.Follower is not { Program: var program } companion) throw new PlayException("there is no other program");
        Until(() => companion.HasEnded, () => "the other program still plays", 60);
        // The other program closes in real time.
        if (!program.WaitForExit(Lockstep.Patience) || program.ExitCode != 0) throw new PlayException("the other program failed");
    }

    /// <summary>Checks that the other hero walks some metres, and never faster than a hero can.</summary>
    [Step("expect company walks")]
    void ExpectCompanyWalks()
    {
        var other = Other ?? throw new PlayException("there is nobody else");
        var (last, way) = (other.LocalPosition, 0f);
        Until(() =>
        {
            var step = Vector3.Distance(last, other.LocalPosition);
            var speed = step / Math.Min(Clock.Delta, Mox.MoxMain.LongestStep);
            if (speed > FastestWalk) throw new PlayException(FormattableString.Invariant($"the other hero leapt, at {speed:F1} m/s"));
            last = other.LocalPosition;
            return (way += step) > 5;
        }, () => FormattableString.Invariant($"the other hero went only {way:F1} m"));
    }
}
