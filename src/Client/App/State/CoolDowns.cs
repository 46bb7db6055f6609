namespace Mox.Engine;

/// <summary>When each skill can be used again, by the game clock.</summary>
public sealed class CoolDowns
{
    readonly Dictionary<uint, float> ends = [];

    static float Now => LocalTime.Instance.Time;

    public void Start(uint skill, float seconds) => ends[skill] = Now + seconds;
    public bool IsRunning(uint skill) => ends.TryGetValue(skill, out var end) && Now <= end;

    /// <summary>The seconds until the skill can be used again. Below 0 when that time is over; -1 when it never ran.</summary>
    public float Left(uint skill) => ends.TryGetValue(skill, out var end) ? end - Now : -1;

    /// <summary>So many seconds of the game clock didn't count: where the hero is, time stood still.</summary>
    public void Delay(float seconds)
    {
        foreach (var skill in ends.Keys.ToArray()) ends[skill] += seconds;
    }

    public void Clear() => ends.Clear();
}
