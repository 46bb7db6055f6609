namespace Nerrin.Engine;

public enum EmitterShape { Point, Ball, Disc, Box, Cone }

/// <summary>
/// Many small pictures that face the camera. Two numbers are a range from which each particle takes its own value.
/// Emission follows the object; particles move with it only while <see cref="WorldSpace"/> is off.
/// </summary>
public sealed partial class ParticleSystem : Renderer
{
    /// <summary>Particles and trails step after whatever moves their objects.</summary>
    internal const int AfterMovers = 500;

    static readonly List<ParticleSystem> below = [];

    public override int StepOrder => AfterMovers;

    public float Duration = 1;
    public bool Loop = true, PlayOnAwake = true, WorldSpace;
    /// <summary>Particles a second.</summary>
    public float Rate = 10;
    /// <summary>Each: seconds after the start, least count, greatest count.</summary>
    public Vector3[] Bursts = [];
    public int Most = 200;

    public Vector2 Life = Vector2.One, Speed = Vector2.One, Size = new(0.2f, 0.2f);
    /// <summary>Radians at the start, and radians a second.</summary>
    public Vector2 Turn, Spin;
    public Vector3 Push;
    public float Drag;

    public EmitterShape Shape = EmitterShape.Cone;
    public float Radius = 0.1f, ConeAngle = 20;
    public Vector3 Box = Vector3.One;

    public Color Color = Color.White;
    /// <summary>What colour and size become at the end of a life.</summary>
    public Color EndColor = Color.White.WithAlpha(0);
    public float EndSize = 1;
    /// <summary>Stretches particles along their way, by so many seconds of it.</summary>
    public float Stretch;
    /// <summary>The share of a life in which a particle comes out of nothing.</summary>
    public float FadeIn;
    /// <summary>Particles lie in the object's ground plane, their top ahead, instead of facing the camera.</summary>
    public bool Flat;
    /// <summary>The size changes fast at first and then ever slower, as a blast's does.</summary>
    public bool EasesOut;

    /// <summary>Factors that the game sets on a running effect.</summary>
    [NotData] public float StartSizeMultiplier { get; set; } = 1;
    [NotData] public float EmissionMultiplier { get; set; } = 1;
    /// <summary>Radians, added to each particle's own start.</summary>
    [NotData] public float StartRotation { get; set; }

    /// <summary>Degrees. Where it is set, new particles stand so in the world instead of facing the camera.</summary>
    [NotData] public Vector3? StartAttitude { get; set; }

    public bool IsEmitting { get; private set; }
    public int Count { get; private set; }
    public bool IsAlive => IsEmitting || Count > 0;

    /// <summary>Starts from the beginning, with all systems below; what flies already goes on.</summary>
    public void Play() => WithAllBelow(static system => system.Begin());

    /// <summary>Ends the emission, with all systems below; what flies lives on.</summary>
    public void Stop() => WithAllBelow(static system => system.IsEmitting = false);

    /// <summary>Removes what flies, with all systems below.</summary>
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

    /// <summary>A pooled effect comes back as new.</summary>
    public override void OnDisable()
    {
        base.OnDisable();
        (IsEmitting, Count) = (false, 0);
    }

    void Begin() => (IsEmitting, time, owed) = (true, 0, 0);
}
