namespace Nerrin.Engine;

public sealed partial class ParticleSystem
{
    struct Particle
    {
        public Vector3 Position, Velocity;
        public float Age, Life, Size, Angle, Spin;
        public Quaternion? Attitude;
    }

    /// <summary>
    /// Longer frames count as this many seconds, so that the player doesn't miss a short effect. Shorter ones count in full, since some particles show when
    /// a blow will land.
    /// </summary>
    const float LongestStep = 0.25f;

    /// <summary>The shortest round of emission, in seconds, so that even a system without a duration shows its first burst.</summary>
    const float ShortestRound = 0.001f;

    static float Chance() => Dice.ForLooks.NextSingle();

    Particle[] particles = [];
    float time, owed;
    /// <summary>Where the current round's rate lies between the lowest (0) and the highest (1).</summary>
    float ofRound;

    public override void LateStep()
    {
        var seconds = Math.Min(Clock.Delta, LongestStep);
        if (seconds <= 0 || !IsAlive) return;
        Move(seconds);
        if (IsEmitting) Emit(seconds);
    }

    void Move(float seconds)
    {
        var slow = MathF.Exp(-Drag * seconds);
        for (var i = 0; i < Count; i++)
        {
            ref var p = ref particles[i];
            p.Age += seconds;
            if (p.Age >= p.Life)
            {
                p = particles[--Count];
                i--;
                continue;
            }
            p.Velocity = (p.Velocity + Push * seconds) * slow;
            p.Position += p.Velocity * seconds;
            p.Angle += p.Spin * seconds;
        }
    }

    void Emit(float seconds)
    {
        var end = time + seconds;
        var round = Math.Max(Duration, ShortestRound);
        Owe(time, Math.Min(end, round));
        time = end;
        if (end >= round)
        {
            IsEmitting = Loop;
            time = end % round;
            ofRound = Chance();
            if (Loop) Owe(0, time);
        }
        for (; owed >= 1; owed--) Add();
    }

    /// <summary>Adds the particles that are due between two moments of a round to those that are still owed.</summary>
    void Owe(float from, float to)
    {
        var rate = Rate + ((HighestRate ?? Rate) - Rate) * ofRound;
        if (RateCurve != null) rate *= RateCurve.Evaluate((from + to) / 2 / Math.Max(Duration, ShortestRound));
        owed += rate * EmissionMultiplier * (to - from);
        foreach (var burst in Bursts)
            if (burst.X >= from && burst.X < to) owed += MathF.Round(Between(new Vector2(burst.Y, burst.Z)) * EmissionMultiplier);
    }

    void Add()
    {
        if (Count >= Most) return;
        if (particles.Length == Count) Array.Resize(ref particles, Math.Clamp(Count * 2, 16, Math.Max(16, Most)));
        var (position, way) = Origin();
        if (WorldSpace) (position, way) = (Transform.ToWorld(position), Transform.ToWorldDirection(way));
        particles[Count++] = new Particle
        {
            Position = position, Velocity = way * Between(Speed), Life = Math.Max(0.01f, Between(Life)),
            Size = Between(Size), Angle = Between(Turn) + StartRotation, Spin = Between(Spin),
            Attitude = StartAttitude is { } euler ? Angles.FromEuler(euler) : null,
        };
    }

    /// <summary>A random place in the emitter, and the direction that a particle leaves it in. Cones and discs open along the object's forward axis.</summary>
    (Vector3 Position, Vector3 Way) Origin()
    {
        var around = Chance() * MathF.Tau;
        var flat = new Vector3(MathF.Cos(around), MathF.Sin(around), 0);
        switch (Shape)
        {
            case EmitterShape.Ball:
                var up = Chance() * 2 - 1;
                var outward = flat * MathF.Sqrt(1 - up * up) + Vector3.UnitZ * up;
                return (outward * Radius * MathF.Cbrt(Chance()), outward);
            case EmitterShape.Disc: return (flat * Radius * MathF.Sqrt(Chance()), flat);
            case EmitterShape.Box:
                var inside = new Vector3(Chance(), Chance(), Chance()) - new Vector3(0.5f);
                return (inside * Box, Vector3.UnitZ);
            case EmitterShape.Cone:
                var far = MathF.Sqrt(Chance());
                var tilt = ConeAngle * Angles.ToRadians * far;
                return (flat * Radius * far, flat * MathF.Sin(tilt) + Vector3.UnitZ * MathF.Cos(tilt));
            default: return (Vector3.Zero, Vector3.UnitZ);
        }
    }

    static float Between(Vector2 range) => range.X + (range.Y - range.X) * Chance();
}
