using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.Globalization;
using System.IO;
using System.Text.RegularExpressions;
using System.Threading;
using Mox;
using Nerrin.Driving;
using Nerrin.Engine;
using Nerrin.Server;

namespace Nerrin.Play;

/// <summary>
/// Plays a file's steps one after another; the first that fails ends the play. Each step is a method of this class with a
/// <see cref="StepAttribute"/>; tests/play/README.md explains them.
/// </summary>
sealed partial class Player : Driver
{
    /// <summary>
    /// One frame in this many is drawn while the play controls the clock. Drawing is most of a frame's work, and even these few show faults in it.
    /// </summary>
    const int FramesPerDrawing = 50;

    /// <summary>How many times longer to wait in real time, since loading and sending may get a smaller share of a busy machine than the frames do.</summary>
    const double LivePatience = 6;

    readonly Options options;
    readonly List<PlayStep> steps;
    readonly Lockstep? lockstep;
    readonly Leader? leader;
    ServerHost? host;
    readonly MotionWatch motion = new();
    readonly FrameWatch? frames = Gpu.DrawsNothing ? new() : null;
    double? limit;

    public Player(Options options)
    {
        this.options = options;
        steps = PlayFile.Read(options.Play!);
        if (steps is [{ Text: "live" }, ..]) steps.RemoveAt(0);
        else if (options.Leader != null) leader = new Leader(options.Leader);
        else if (options.Server == null) lockstep = new Lockstep(() => host?.Server);
        Window.TakesInput = false;
        Log.Written += CountFaults;
    }

    /// <summary>Whether the play runs in real time.</summary>
    bool IsLive => lockstep == null && leader == null;

    public override GameServer Server => host?.Server ?? throw new PlayException("the server is not ours");

    /// <summary>Plays the file, prints a last line of numbers, and returns the exit code.</summary>
    public int Run()
    {
        var (passed, failure) = (0, (string?)null);
        try
        {
            StartGame();
            for (; passed < steps.Count; passed++)
            {
                var watch = Stopwatch.StartNew();
                Do(steps[passed].Text);
                if (motion.Found is { } fault) throw new PlayException(fault);
                if (passed == steps.Count - 1) FinishFilm();
                Log.Info(FormattableString.Invariant($"play: {steps[passed].Text} ({watch.Elapsed.TotalSeconds:F1} s, to frame {Clock.Frame})"));
            }
        }
        catch (Exception e)
        {
            failure = $"{steps[passed]}: {(e is PlayException ? e.Message : e)}";
        }
        End(hasFailed: failure != null);
        if (failure != null) Console.WriteLine($"FAILED {failure}");
        if (frames != null) Console.WriteLine(frames);
        Console.WriteLine($"{passed} passed, {(failure == null ? 0 : 1)} failed");
        return failure == null ? 0 : 1;
    }

    public override void Frame(float seconds)
    {
        if (Window.IsOver) throw new PlayException("the game has ended");
        Window.SkipsDrawing = isImagined || !IsLive && frames == null && Clock.Frame % FramesPerDrawing != 0;
        if (film == null || isImagined) Run();
        else film.Shoot(Run);
        if (film is { IsOver: true }) SaveFilm();
        motion.Look();

        void Run()
        {
            if (isImagined)
            {
                GameLoop.RunFrame(seconds);
                return;
            }
            float? given = IsLive ? null : leader?.Await() ?? seconds;
            if (frames == null) Window.RunFrame(given);
            else frames.Measure(() => Window.RunFrame(given));
        }
    }

    public override void Until(Func<bool> condition, Func<string> otherwise, double seconds = Patience) =>
        base.Until(condition, otherwise, (limit ?? seconds) * (IsLive ? LivePatience : 1));

    /// <summary>Plays one line. Steps that consist of other steps call it too.</summary>
    void Do(string line)
    {
        if (Within().Match(line) is { Success: true } end) DoWithin(double.Parse(end.Groups[1].Value, CultureInfo.InvariantCulture), line[..end.Index]);
        else Steps.Run(this, line);
    }

    void DoWithin(double seconds, string line)
    {
        (var outer, limit) = (limit, seconds);
        Do(line);
        limit = outer;
    }

    [GeneratedRegex(@"\s+within (\d+(\.\d+)?)$")]
    private static partial Regex Within();

    string Beside(string file) => Path.Combine(Path.GetDirectoryName(options.Play)!, file);

    void StartGame(Action? open = null)
    {
        lockstep?.TakeClient();
        leader?.TakeClient();
        Boot.Prepare(options.ProfileFolder, options.World);
        host = new ServerHost(options, lockstep);
        if (lockstep != null && host.Server == null) throw new PlayException($"the play needs a server of its own: is port {options.Port} taken?");
        host.Server?.IsPlain = isPlain;
        (open ?? Boot.OpenFirstScene)();
        Until("start", () => Mox.Manager.NetworkManager.Instance != null);
    }

    /// <summary>Ends the game and the server, and restarts them from their files after that many seconds.</summary>
    [Step("restart")]
    void Restart(double secondsAway = 0)
    {
        EndGame();
        lockstep?.Time.Turn(secondsAway);
        StartGame();
    }

    /// <summary>Does the same, but overwrites part of the server's file in between.</summary>
    [Step("restart damaged")]
    void RestartDamaged()
    {
        EndGame();
        using (var file = File.OpenWrite(ServerHost.StateFile(options.Port)))
        {
            file.Position = file.Length / 2;
            file.Write(new byte[9000]);
        }
        StartGame();
    }

    /// <summary>Restarts the game for the same player, as the options --developer and --quick do.</summary>
    [Step("restart developer")]
    void RestartAsDeveloper(uint raid)
    {
        var user = Data.LoginUid;
        EndGame();
        StartGame(() =>
        {
            Boot.BecomeDeveloper();
            Program.StartQuickly(host!, raid, user);
        });
    }

    /// <summary>Presses "Hot" on the GM panel: the world is packed, and the game restarts where it was.</summary>
    [Step("reload")]
    void Reload()
    {
        using var hotReload = new HotReload(options);
        Click("Gm/Hot");
        // The packer is another program, which needs real time whatever the play's clock says.
        for (var watch = Stopwatch.StartNew(); !hotReload.IsDone(); Thread.Sleep(1))
        {
            if (watch.Elapsed > Lockstep.Patience) throw new PlayException("the world has not been packed");
            Frame();
        }
        var (raid, user) = Program.Place;
        EndGame();
        StartGame(() => Program.ComeBack(raid, user));
    }

    void EndGame() => Program.End(host, lockstep);

    void End(bool hasFailed)
    {
        SaveFilm();
        lockstep?.Dispose();
        Line.Dispose();
        if (hasFailed && !Window.IsOver) Shot("failure");
        leader?.Dispose();
        lockstep?.Follower?.Dispose();
        GameLoop.TellQuit();
        Window.Close();
        Boot.TakeDown();
        host?.Dispose();
    }
}
