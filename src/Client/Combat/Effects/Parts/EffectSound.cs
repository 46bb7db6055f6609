namespace JqClient.Effect;

/// <summary>The sound that is played when an effect starts. It is part of the effect's template, loads with it, and fades when the effect ends.</summary>
public sealed class EffectSound : Component, IEffectSound
{
    public string sound = "";
    public float volume = 1;

    SoundInstance? instance;

    public override void Awake()
    {
        instance = new SoundInstance(sound);
        if (!instance.IsValid) LogUtils.Error($"{this}: there is no sound '{sound}'");
    }

    /// <summary>Plays the sound at a place. At the origin it is heard equally everywhere, like the sounds of the interface.</summary>
    public void Play(Vector3 position)
    {
        if (instance == null || !Data.IsSoundOn || Data.IsReviewPkg) return;
        instance.Volume = volume * AudioManager.Instance.AudioVolume;
        instance.Place(position == Vector3.Zero ? null : position);
        instance.Start();
    }

    public void Stop() => instance?.Stop(fade: true);

    /// <summary>Does nothing, since the sound stays with the carrier for its next use.</summary>
    public void Release() { }

    public void Set3DAttributes(Vector3 position, Vector3 forward, Vector3 up) => instance?.Place(position);

    public override void OnDestroy() => Stop();
}
