namespace JqClient.Engine;

/// <summary>The game's own clock: it stands still during a pause. Cool-downs and the like run on it.</summary>
public sealed class LocalTime : Singleton<LocalTime>
{
    // Summed in double, so that a long session keeps its precision.
    double time;

    public float Time { get => (float)time; set => time = value; }
    public float DeltaTime { get; set; }
    public float TimeScale { get; set; } = 1;
    public float FixedDeltaTime { get; set; }

    public void Add(float deltaTime)
    {
        DeltaTime = TimeScale * deltaTime;
        FixedDeltaTime = Clock.FixedDelta * TimeScale;
        time += DeltaTime;
    }
}
