namespace JqClient.Effect;

/// <summary>
/// Sits on the scene object that carries an effect, and remembers the components of its asset, so that they don't have to be searched for at each
/// use.
/// </summary>
sealed class EffectItem : Component
{
    ParticleSystem[]? particles;
    Collider[]? colliders;

    /// <summary>Keeps the template in memory, so that a second copy doesn't have to read the file.</summary>
    [NotData] public WaitForResourceLoad? Template;
    [NotData] public EffectSound? Sound;
    [NotData] public int Layer = -1;
    /// <summary>Whether the number of particles has been reduced, as it is for other players' effects. Reducing it twice would leave nothing.</summary>
    [NotData] public bool IsThin;

    public ParticleSystem[] Particles => particles ??= [.. Object.GetComponentsInChildren<ParticleSystem>(includeInactive: true)];
    public Collider[] Colliders => colliders ??= [.. Object.GetComponentsInChildren<Collider>(includeInactive: true)];

    public static EffectItem Of(SceneObject carrier) => carrier.GetComponent<EffectItem>() ?? carrier.AddComponent<EffectItem>();
}
