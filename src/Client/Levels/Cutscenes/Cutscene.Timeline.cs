using Mox.Cutscenes;

public sealed partial class Cutscene
{
    /// <summary>Depths for the cutscene's camera. That of the interface's camera lies between the two.</summary>
    const float OverInterface = 90, BelowInterface = -4;
    const string NoReceiver = "No Valid Events Found";

    /// <summary>While a clip's value is being delivered: the time lies within that clip.</summary>
    public static bool timeIsOverCurrentClip;

    // An editor's preview would fill these; the game leaves them empty.
    public static List<string> functionNames = [];
    public static List<CurveClip> currentStaticClips = [];
    public static List<float> currentValues = [];
    public static List<bool> timeIsOverClipValues = [];

    readonly HashSet<EventClip> finishedEvents = [];

    IEnumerable<CurveClip> Clips => curves.OfType<CurveClip>();

    /// <summary>Event clips don't count: one that lies later never fires.</summary>
    public float GetTotalTime() => Clips.Select(clip => clip.startTime + clip.length).Append(0).Max();

    public List<EventClip> GetCurrentEvents(float time) => [.. events.Where(clip => clip.startTime <= time && !finishedEvents.Contains(clip))];
    public List<CutsceneEventClip> GetCurrentCutsceneEvents(float time) => [.. cutsceneEvents.Where(mark => mark.startTime <= time)];

    /// <summary>The clips that span the time speak last, and so win over the others on the same target.</summary>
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
