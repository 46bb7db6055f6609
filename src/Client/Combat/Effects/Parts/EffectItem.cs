namespace JqClient.Effect;

/// <summary>Sits on a carrier and remembers the components that were found in its asset, so that they needn't be looked for at each use.</summary>
sealed class EffectItem : Component
{
    ParticleSystem[]? particles;
    Collider[]? colliders;

    /// <summary>Keeps the template in memory, so that a second copy of it needs no file.</summary>
    [NotData] public WaitForResourceLoad? Template;
    [NotData] public EffectSound? Sound;
    [NotData] public int Layer = -1;
    /// <summary>Whether the particles have been reduced, as they are for other players. Done twice, it would leave nothing.</summary>
    [NotData] public bool IsThin;

    public ParticleSystem[] Particles => particles ??= [.. Object.GetComponentsInChildren<ParticleSystem>(includeInactive: true)];
    public Collider[] Colliders => colliders ??= [.. Object.GetComponentsInChildren<Collider>(includeInactive: true)];

    public static EffectItem Of(SceneObject carrier) => carrier.GetComponent<EffectItem>() ?? carrier.AddComponent<EffectItem>();
}
