namespace Mox.Effect;

/// <summary>Shows the afterimages that a body leaves behind as it moves. Each kind of afterimages has one such object, which ends with the scene.</summary>
public abstract class Afterimages<TSelf, TRun> : Component where TSelf : Afterimages<TSelf, TRun>, new() where TRun : MotionRun
{
    static TSelf? _instance;

    internal readonly List<TRun> effectList = [];
    uint currentMotionId = 1000;

    public static TSelf Instance => _instance = _instance.OrNull() ?? new SceneObject("ModleMotionBlur").AddComponent<TSelf>();

    public override void OnDestroy()
    {
        if (_instance == this) _instance = null;
    }

    public abstract void CreateCopy(TRun obj);

    private protected abstract void DestroyCopies(TRun run);

    private protected abstract bool Fade(TRun run);

    private protected uint Begin(TRun run, float time, float delayTime, float fadeSpeed, Color color)
    {
        run.Begin(++currentMotionId, time, delayTime, fadeSpeed, color);
        effectList.Add(run);
        CreateCopy(run);
        return run.mID;
    }

    public void StopEffect(uint motionID)
    {
        if (effectList.Find(e => e.mID == motionID) is not { } run) return;
        run.IsPlaying = false;
        effectList.Remove(run);
        DestroyCopies(run);
    }

    public override void FrameStep()
    {
        for (var i = effectList.Count - 1; i >= 0; i--)
        {
            var run = effectList[i];
            if (run.IsImageDue()) CreateCopy(run);
            if (!Fade(run) && run.leftTime <= 0) StopEffect(run.mID);
        }
    }
}

public abstract class MotionRun
{
    const float ShortestInterval = 0.3f;

    public uint mID;
    public bool IsPlaying;
    /// <summary>In seconds: the time until the next image, the time until the end of the series, and the interval between two images.</summary>
    public float currentDelay, leftTime, delayTime;
    public float fadeFrequnce;
    public Color color;

    internal void Begin(uint id, float time, float interval, float fadeSpeed, Color tint)
    {
        if (interval < ShortestInterval) LogUtils.Error($"the table Effect: the afterimages of a 'MotionBlur' must be at least {ShortestInterval} s apart, not {interval} s");
        (mID, IsPlaying, leftTime, delayTime, fadeFrequnce, color) = (id, true, time, Math.Max(interval, ShortestInterval), fadeSpeed, tint);
    }

    internal bool IsImageDue()
    {
        if ((leftTime -= Clock.Delta) <= 0 || (currentDelay -= Clock.Delta) > 0) return false;
        currentDelay = delayTime;
        return true;
    }

    internal bool Fade(Material material)
    {
        var tint = material.Color;
        material.Color = tint.WithAlpha(tint.A - fadeFrequnce);
        return tint.A - fadeFrequnce > 0;
    }

    /// <summary>
    /// Whether the material belongs to the body. Imported models have the engine's lit shader, which is the same as the game's under another
    /// name.
    /// </summary>
    internal static bool IsOfBody(Material material) =>
        material.Shader == "Lit" || material.Shader.Contains(ShaderConstants.DiffuseHero, StringComparison.Ordinal);

    internal Material Ghost(Material original)
    {
        var ghost = original.Clone();
        (ghost.Shader, ghost.Queue, ghost.Color) = (ShaderConstants.DiffuseHero, Queues.Transparent, color);
        foreach (var (name, value) in (ReadOnlySpan<(string, float)>)[("_SrcBlend", 5), ("_DstBlend", 10), ("_ZWrite", 0), ("_Mode", 2)])
            ghost.Set(name, value);
        ghost.EnableKeyword("_ALPHABLEND_ON");
        return ghost;
    }
}
