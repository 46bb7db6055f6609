namespace JqClient.Engine;

/// <summary>The game's own clock, for cool-downs and the like. It stands still while the game is paused.</summary>
public sealed class LocalTime : Singleton<LocalTime>
{
    // A double, since a float would lose precision in a long session.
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
