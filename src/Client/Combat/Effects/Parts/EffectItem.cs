namespace JqClient.Effect;

/// <summary>Sits on a carrier and remembers what was found in its asset, so that one from the cache is not searched again.</summary>
sealed class EffectItem : Component
{
    ParticleSystem[]? particles;
    Collider[]? colliders;

    /// <summary>Keeps the template in memory: a second copy then needs nothing from the disk.</summary>
    [NotData] public WaitForResourceLoad? Template;
    [NotData] public EffectSound? Sound;
    /// <summary>The layer that the asset was last put on.</summary>
    [NotData] public int Layer = -1;
    /// <summary>Thinned out as another player's; done twice, nothing would be left.</summary>
    [NotData] public bool IsThin;

    public ParticleSystem[] Particles => particles ??= [.. Object.GetComponentsInChildren<ParticleSystem>(includeInactive: true)];
    public Collider[] Colliders => colliders ??= [.. Object.GetComponentsInChildren<Collider>(includeInactive: true)];

    public static EffectItem Of(SceneObject carrier) => carrier.GetComponent<EffectItem>() ?? carrier.AddComponent<EffectItem>();
}
