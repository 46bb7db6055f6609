namespace Nerrin.Engine;

public enum EmitterShape { Point, Ball, Disc, Box, Cone }

/// <summary>
/// Many small images that face the camera. Where a value consists of two numbers, each particle takes a random one between them. New particles appear
/// where the object is. Those already in the air move with it only while <see cref="WorldSpace"/> is off.
/// </summary>
public sealed partial class ParticleSystem : Renderer
{
    /// <summary>Particles and trails step after anything that moves their objects.</summary>
    internal const int AfterMovers = 500;

    static readonly List<ParticleSystem> below = [];

    public override int StepOrder => AfterMovers;

    public float Duration = 1;
    public bool Loop = true, PlayOnAwake = true, WorldSpace;
    /// <summary>How many particles appear in a second.</summary>
    public float Rate = 10;
    /// <summary>If set, each round of <see cref="Duration"/> has its own random rate between <see cref="Rate"/> and this.</summary>
    public float? HighestRate;
    /// <summary>How the rate changes within a round: a factor for each moment, from 0 to 1.</summary>
    public Curve? RateCurve;
    /// <summary>Particles that appear all at once. For each burst: seconds after the start, and the smallest and largest count.</summary>
    public Vector3[] Bursts = [];
    public int Most = 200;

    public Vector2 Life = Vector2.One, Speed = Vector2.One, Size = new(0.2f, 0.2f);
    /// <summary>How a particle is turned when it appears, in radians, and how fast it turns, in radians a second.</summary>
    public Vector2 Turn, Spin;
    public Vector3 Push;
    public float Drag;

    public EmitterShape Shape = EmitterShape.Cone;
    public float Radius = 0.1f, ConeAngle = 20;
    public Vector3 Box = Vector3.One;

    public Color Color = Color.White;
    /// <summary>The colour and the size (as a factor) that a particle has at the end of its life.</summary>
    public Color EndColor = Color.White.WithAlpha(0);
    public float EndSize = 1;
    /// <summary>Stretches particles in the direction of their movement, by the distance that they cover in this many seconds.</summary>
    public float Stretch;
    /// <summary>How long a particle takes to appear, as a share of its life.</summary>
    public float FadeIn;
    /// <summary>Whether particles lie flat on the ground, with their tops towards the object's front, instead of facing the camera.</summary>
    public bool Flat;
    /// <summary>Whether the size changes fast at first and then ever more slowly, as in an explosion.</summary>
    public bool EasesOut;

    /// <summary>Factors that the game sets on a running effect.</summary>
    [NotData] public float StartSizeMultiplier { get; set; } = 1;
    [NotData] public float EmissionMultiplier { get; set; } = 1;
    /// <summary>An angle in radians that is added to the turn of each new particle.</summary>
    [NotData] public float StartRotation { get; set; }

    /// <summary>Fixed angles in the world for new particles, in degrees; null makes them face the camera.</summary>
    [NotData] public Vector3? StartAttitude { get; set; }

    public bool IsEmitting { get; private set; }
    public int Count { get; private set; }
    public bool IsAlive => IsEmitting || Count > 0;

    /// <summary>Restarts this system and all those below it. Particles already in the air carry on.</summary>
    public void Play() => WithAllBelow(static system => system.Begin());

    /// <summary>Stops this system and all those below it from emitting. Particles already in the air carry on.</summary>
    public void Stop() => WithAllBelow(static system => system.IsEmitting = false);

    /// <summary>Removes the particles of this system and all those below it.</summary>
    public void Clear() => WithAllBelow(static system => system.Count = 0);

    void WithAllBelow(Action<ParticleSystem> change)
    {
        Object.CollectComponents(below, includeInactive: true);
        below.ForEach(change);
        below.Clear();
    }

    public override void OnEnable()
    {
        base.OnEnable();
        if (PlayOnAwake) Begin();
    }

    /// <summary>Resets the system, since effects are kept and used again.</summary>
    public override void OnDisable()
    {
        base.OnDisable();
        (IsEmitting, Count) = (false, 0);
    }

    void Begin() => (IsEmitting, time, owed, ofRound) = (true, 0, 0, Chance());
}
