namespace Mox.Engine;

/// <summary>When each skill can be used again, by the game clock.</summary>
public sealed class CoolDowns
{
    readonly Dictionary<uint, double> ends = [];

    static double Now => LocalTime.Instance.Time;

    public void Start(uint skill, float seconds) => ends[skill] = Now + seconds;
    public bool IsRunning(uint skill) => ends.TryGetValue(skill, out var end) && Now <= end;

    /// <summary>The seconds until the skill can be used again. Negative when the cool-down is over; -1 if the skill hasn't been used.</summary>
    public float Left(uint skill) => ends.TryGetValue(skill, out var end) ? (float)(end - Now) : -1;

    /// <summary>The skills that can't be used yet, and for how many more seconds. Setting them replaces all cool-downs.</summary>
    public (uint Skill, float Left)[] Running
    {
        get => [.. ends.Keys.Where(IsRunning).Select(skill => (skill, Left(skill)))];
        set
        {
            Clear();
            foreach (var (skill, left) in value) Start(skill, left);
        }
    }

    public void Clear() => ends.Clear();
}
