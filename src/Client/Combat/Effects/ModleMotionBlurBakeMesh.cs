using JqClient.Constants;

namespace Mox.Effect;

/// <summary>Afterimages: at intervals a body's pose is frozen into a tinted copy, which fades. They go with the scene.</summary>
public sealed class ModleMotionBlurBakeMesh : Component
{
    /// <summary>A copy that has faded, kept for the next image of the mesh of that name.</summary>
    public readonly record struct RenderTarget(string meshName, MeshRenderer render);

    public sealed class MotionObjNew : MotionRun
    {
        public List<Renderer> renders = [];
        /// <summary>The visible copies, the oldest first, each with the material that fades.</summary>
        public readonly List<(MeshRenderer Render, Material? Fading)> cloneRenders = [];
        public readonly List<RenderTarget> cloneRenderCaches = [];
    }

    static ModleMotionBlurBakeMesh? _instance;

    internal readonly List<MotionObjNew> effectList = [];
    uint currentMotionId = 1000;

    public static ModleMotionBlurBakeMesh Instance =>
        _instance = _instance.OrNull() ?? new SceneObject("ModleMotionBlur").AddComponent<ModleMotionBlurBakeMesh>();

    public override void OnDestroy()
    {
        if (_instance == this) _instance = null;
    }

    /// <param name="fadeSpeed">Alpha that a copy loses in each frame.</param>
    /// <returns>The id for <see cref="StopEffect"/>.</returns>
    public uint StartEffect(List<Renderer> renderList, float time, float delayTime, float fadeSpeed, Color color, int type)
    {
        var run = new MotionObjNew { renders = [.. renderList] };
        run.Begin(++currentMotionId, time, delayTime, fadeSpeed, color);
        effectList.Add(run);
        CreateCopy(run);
        return run.mID;
    }

    public void StopEffect(uint motionID)
    {
        if (effectList.FindLast(e => e.mID == motionID) is not { } run) return;
        run.IsPlaying = false;
        effectList.Remove(run);
        foreach (var retired in run.cloneRenderCaches) retired.render.Object.Destroy();
        foreach (var (shown, _) in run.cloneRenders) shown.Object.Destroy();
        run.renders.Clear();
        run.cloneRenderCaches.Clear();
        run.cloneRenders.Clear();
    }

    public override void FrameStep()
    {
        for (var i = effectList.Count - 1; i >= 0; i--)
        {
            var run = effectList[i];
            if (run.IsImageDue()) CreateCopy(run);
            Fade(run);
            if (run.IsPlaying && run.cloneRenders.Count == 0 && run.leftTime <= 0) StopEffect(run.mID);
        }
    }

    /// <summary>From the newest; at most one copy retires in a frame.</summary>
    static void Fade(MotionObjNew run)
    {
        for (var i = run.cloneRenders.Count - 1; i >= 0; i--)
        {
            if (run.cloneRenders[i] is not ({ IsDestroyed: false } copy, { } material) || run.Fade(material)) continue;
            copy.Enabled = false;
            run.cloneRenderCaches.Add(new RenderTarget(copy.Name, copy));
            run.cloneRenders.RemoveAt(i);
            return;
        }
    }

    public void CreateCopy(MotionObjNew obj)
    {
        foreach (var renderer in obj.renders)
        {
            if (renderer is not SkinnedRenderer { IsDestroyed: false, Mesh: { } mesh } source)
            {
                LogUtils.Warn("正在播放的残影效果目标对象被销毁了或者为空，将自动停止残影效果！");
                StopEffect(obj.mID);
                return;
            }
            var copy = TakeRetired(obj, mesh.Name) ?? NewCopy(obj, source, mesh.Name);
            copy.Mesh = source.Bake(copy.Mesh);
            // The baked pose is in the source's own space, so its size belongs to the place.
            copy.Transform.SetLocal(source.Transform.Position, source.Transform.Rotation, source.Transform.Scale);
            copy.Enabled = true;
            var fading = copy.SharedMaterials is [var first, ..] ? first : null;
            fading?.Color = obj.color;
            obj.cloneRenders.Add((copy, fading));
        }
    }

    static MeshRenderer? TakeRetired(MotionObjNew run, string meshName)
    {
        var at = run.cloneRenderCaches.FindLastIndex(retired => retired.meshName == meshName);
        if (at < 0) return null;
        var copy = run.cloneRenderCaches[at].render;
        run.cloneRenderCaches.RemoveAt(at);
        return copy;
    }

    MeshRenderer NewCopy(MotionObjNew run, SkinnedRenderer source, string meshName)
    {
        var copy = new SceneObject(meshName).AddComponent<MeshRenderer>();
        copy.SharedMaterials = source.SharedMaterials;
        SwitchAlphaShader(copy, run);
        return copy;
    }

    /// <summary>Only the body's own materials are kept, as transparent copies.</summary>
    public void SwitchAlphaShader(MeshRenderer render, MotionObjNew obj)
    {
        render.CastsShadow = render.ReceivesShadow = false;
        render.Materials = Array.ConvertAll(Array.FindAll(render.SharedMaterials, MotionRun.IsOfBody), obj.Ghost);
    }
}

/// <summary>The times and the look of one run of afterimages.</summary>
public abstract class MotionRun
{
    const float ShortestInterval = 0.3f;

    public uint mID;
    public bool IsPlaying;
    /// <summary>Seconds until the next image, until the end, and between two images.</summary>
    public float currentDelay, leftTime, delayTime;
    public float fadeFrequnce;
    public Color color;

    internal void Begin(uint id, float time, float interval, float fadeSpeed, Color tint)
    {
        if (interval < ShortestInterval) LogUtils.Error("当前残影效果的频率过高，强制削弱到0.3秒一个，现在为", interval);
        (mID, IsPlaying, leftTime, delayTime, fadeFrequnce, color) = (id, true, time, Math.Max(interval, ShortestInterval), fadeSpeed, tint);
    }

    /// <summary>Once in a frame.</summary>
    internal bool IsImageDue()
    {
        if ((leftTime -= Clock.Delta) <= 0 || (currentDelay -= Clock.Delta) > 0) return false;
        currentDelay = delayTime;
        return true;
    }

    /// <summary>False once nothing is left to see.</summary>
    internal bool Fade(Material material)
    {
        var tint = material.Color;
        material.Color = tint.WithAlpha(tint.A - fadeFrequnce);
        return tint.A - fadeFrequnce > 0;
    }

    /// <summary>Imported models come with the engine's lit shader, for which the game's is another name.</summary>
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
