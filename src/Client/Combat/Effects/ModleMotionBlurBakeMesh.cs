namespace Mox.Effect;

/// <summary>Afterimages: at intervals a body's pose is frozen into a tinted copy, which fades. They go with the scene.</summary>
public sealed class ModleMotionBlurBakeMesh : Afterimages<ModleMotionBlurBakeMesh, ModleMotionBlurBakeMesh.MotionObjNew>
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

    /// <param name="fadeSpeed">Alpha that a copy loses in each frame.</param>
    /// <returns>The id for stopping it.</returns>
    public uint StartEffect(List<Renderer> renderList, float time, float delayTime, float fadeSpeed, Color color, int type) =>
        Begin(new MotionObjNew { renders = [.. renderList] }, time, delayTime, fadeSpeed, color);

    private protected override void DestroyCopies(MotionObjNew run)
    {
        foreach (var retired in run.cloneRenderCaches) retired.render.Object.Destroy();
        foreach (var (shown, _) in run.cloneRenders) shown.Object.Destroy();
        run.renders.Clear();
        run.cloneRenderCaches.Clear();
        run.cloneRenders.Clear();
    }

    /// <summary>From the newest; at most one copy retires in a frame.</summary>
    private protected override bool Fade(MotionObjNew run)
    {
        for (var i = run.cloneRenders.Count - 1; i >= 0; i--)
        {
            if (run.cloneRenders[i] is not ({ IsDestroyed: false } copy, { } material) || run.Fade(material)) continue;
            copy.Enabled = false;
            run.cloneRenderCaches.Add(new RenderTarget(copy.Name, copy));
            run.cloneRenders.RemoveAt(i);
            break;
        }
        return run.cloneRenders.Count > 0;
    }

    public override void CreateCopy(MotionObjNew obj)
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
