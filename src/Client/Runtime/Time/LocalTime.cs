namespace JqClient.Engine;

/// <summary>The game's own clock, for cool-downs and the like. It stops while the game is paused.</summary>
public sealed class LocalTime : Singleton<LocalTime>
{
    public ClockTime Time { get; set; }
    public float DeltaTime { get; set; }
    public float TimeScale { get; set; } = 1;
    public float FixedDeltaTime { get; set; }

    public void Add(float deltaTime)
    {
        DeltaTime = TimeScale * deltaTime;
        FixedDeltaTime = Clock.FixedDelta * TimeScale;
        Time = new(Time + DeltaTime);
    }
}
