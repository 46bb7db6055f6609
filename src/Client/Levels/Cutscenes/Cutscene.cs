using System.Reflection;
using Mox;
using Mox.Cutscenes;

/// <summary>A cutscene in a level. Its curve clips pass values to their targets in every frame, and its event clips call a method once.</summary>
public sealed partial class Cutscene : Component
{
    static readonly List<Cutscene> active = [];

    public string cutsceneName = "cutscene01";
    public bool playOnStart, autoDestroy = true, loop;
    /// <summary>How many times a looping cutscene plays in total; below 1, it never ends.</summary>
    public int loopCount;
    public CurveClip?[] curves = [];
    public EventClip[] events = [];
    public CutsceneEventClip[] cutsceneEvents = [];
    /// <summary>For how many seconds the scripts keep the hero from moving. If this is 0, the cutscene can't be skipped.</summary>
    public float noMoveTime;
    public bool CanESC;
    /// <summary>If the cutscene is skipped before this second, it continues from here instead of ending.</summary>
    public float ESC_Time;

    double startTime;
    int totalPlays;

    public bool playing { get; private set; }
    /// <summary>Whether the cutscene has been skipped. This is only possible once.</summary>
    public bool passed { get; private set; }
    public bool isEnableHero { get; private set; }
    public float Elapsed => (float)(Clock.Time - startTime);

    bool CanSkip => playing && CanESC && noMoveTime > 0 && !passed;

    /// <summary>Skips the cutscene that is playing. False if there is none, or if it can't be skipped.</summary>
    internal static bool SkipOne()
    {
        if (active.Find(static cutscene => cutscene.CanSkip) is not { } skipped) return false;
        skipped.Skip();
        return true;
    }

    /// <summary>Whether a cutscene is keeping the hero from moving. Anything that helps the player to steer him is then hidden.</summary>
    internal static bool HoldsHero => active.Exists(cutscene => cutscene.playing && !cutscene.passed && cutscene.Elapsed < cutscene.noMoveTime);

    public static Cutscene? Find(string n) => active.FindLast(cutscene => cutscene.cutsceneName == n);
    public static void Play(string cutsceneName) => Named(cutsceneName)?.Play();
    public static void Destroy(string cutsceneName) => Named(cutsceneName)?.Destroy();

    static Cutscene? Named(string name)
    {
        var found = Find(name);
        if (found == null) LogUtils.Warn($"there is no cutscene '{name}'");
        return found;
    }

    public static MethodInfo? GetIndexedMethod(Component? component, string name, int index) =>
        component?.GetType().GetMethods().Where(method => method.Name == name).ElementAtOrDefault(index);

    /// <summary>Passes each clip's first value to its target.</summary>
    public override void Awake() => Evaluate(0, triggerEvents: false);
    public override void OnEnable() => active.Add(this);
    public override void OnDisable() => active.Remove(this);

    public override void Start()
    {
        DisableAllOverrideCameras();
        if (playOnStart || MoxMain.Instance is not { HasEnterGame: true }) Play();
    }

    public void Play()
    {
        if (playing) return;
        (startTime, playing) = (Clock.Time, true);
        finishedEvents.Clear();
        totalPlays++;
    }

    public void PlayScenarioByTrigger(string sceneName)
    {
        if (cutsceneName == sceneName) Play();
    }

    public void Stop()
    {
        playing = false;
        finishedEvents.Clear();
        DisableAllOverrideCameras();
        if (autoDestroy) Destroy();
    }

    /// <summary>Destroys the cutscene's object, not just this component.</summary>
    public new void Destroy() => Object.Destroy();
    public void HasEnableHero() => isEnableHero = true;
    public void FixUpdateMode() { }

    public override void FrameStep()
    {
        if (!playing) return;
        Evaluate(Elapsed);
        if (!playing || Elapsed <= GetTotalTime()) return;
        playing = false;
        if (loop && (loopCount < 1 || totalPlays < loopCount))
        {
            Play();
            startTime += Clock.Delta;
        }
        else Stop();
    }

    /// <summary>Skips the rest of the cutscene. The events in that part are still raised.</summary>
    internal void Skip()
    {
        if (!CanSkip) return;
        autoDestroy = passed = true;
        if (Elapsed < ESC_Time)
        {
            startTime = Clock.Time - ESC_Time;
            Evaluate(ESC_Time);
        }
        else
        {
            Evaluate(GetTotalTime());
            Stop();
        }
        Object.SendMessage("ClearNoMoveTime");
    }

    /// <summary>For a player who has already seen the cutscene: puts everything where it is at the end.</summary>
    public void JumpToEnd()
    {
        // Some targets only accept a value while their clip is playing, so the moment at which a skipped cutscene continues is applied first.
        Evaluate(ESC_Time);
        Evaluate(GetTotalTime());
        Stop();
    }
}
