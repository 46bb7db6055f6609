using Mox.Cutscenes;

public sealed partial class Cutscene
{
    /// <summary>The depths at which a cutscene's camera draws above or below the interface.</summary>
    const float OverInterface = 90, BelowInterface = -4;
    const string NoReceiver = "No Valid Events Found";

    /// <summary>Clips also pass on values before they begin and after they have ended. The receiver can see here whether the clip is playing.</summary>
    public static bool timeIsOverCurrentClip;

    // Only the preview of a level editor would fill these lists; in the game they stay empty.
    public static List<string> functionNames = [];
    public static List<CurveClip> currentStaticClips = [];
    public static List<float> currentValues = [];
    public static List<bool> timeIsOverClipValues = [];

    readonly HashSet<EventClip> finishedEvents = [];

    IEnumerable<CurveClip> Clips => curves.OfType<CurveClip>();

    /// <summary>The seconds until the last curve clip ends. Event clips don't count, so an event after that never fires.</summary>
    public float GetTotalTime() => Clips.Select(clip => clip.startTime + clip.length).Append(0).Max();

    public List<EventClip> GetCurrentEvents(float time) => [.. events.Where(clip => clip.startTime <= time && !finishedEvents.Contains(clip))];
    public List<CutsceneEventClip> GetCurrentCutsceneEvents(float time) => [.. cutsceneEvents.Where(mark => mark.startTime <= time)];

    /// <summary>Passes the values of all clips to their targets. Clips that are playing come last, so they override others with the same target.</summary>
    void Evaluate(float time, bool triggerEvents = true)
    {
        UpdateCutscene(time, triggerEvents, onlyOverClip: false);
        if (playing || !triggerEvents) UpdateCutscene(time, triggerEvents, onlyOverClip: true);
    }

    public void UpdateCutscene(float time, bool triggerEvents, bool onlyOverClip)
    {
        time = Math.Clamp(time, 0, GetTotalTime());
        foreach (var clip in Clips)
        {
            var inside = clip.startTime <= time && time < clip.startTime + clip.length;
            if (inside || !onlyOverClip) Deliver(clip, clip.GetValue(time - clip.startTime), inside, always: onlyOverClip);
        }
        if (!triggerEvents) return;
        foreach (var clip in GetCurrentEvents(time))
        {
            finishedEvents.Add(clip);
            try { clip.Fire(); }
            catch (Exception e) { Log.Error($"the cutscene '{Object.Path}' failed in {clip.targetFunction}", e.InnerException ?? e); }
        }
    }

    void Deliver(CurveClip clip, float value, bool inside, bool always)
    {
        SetOverrideCameraState(clip, inside);
        if (!clip.target.Alive() || !inside && clip.activeCalculateOnly || clip.updateEvent == NoReceiver) return;
        if (inside) clip.targetAction.OrNull()?.OnTimeOverCurveClip(clip);
        timeIsOverCurrentClip = inside;
        if (always || value != clip.lastValue) clip.target.SendMessage(clip.updateEvent, value);
        clip.lastValue = value;
        timeIsOverCurrentClip = false;
    }

    public void SetOverrideCameraState(CurveClip clip, bool state)
    {
        if (clip.activeCamera.OrNull() is not { } camera) return;
        camera.Enabled = state;
        if (state) camera.Depth = clip.hideUI ? OverInterface : BelowInterface;
    }

    public void DisableAllOverrideCameras()
    {
        foreach (var clip in Clips) SetOverrideCameraState(clip, false);
    }
}
