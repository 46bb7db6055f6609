namespace Mox.Effect;

/// <summary>Afterimages of a body: every now and then its pose is frozen into a coloured copy, which fades. They end with the scene.</summary>
public sealed class ModleMotionBlurBakeMesh : Afterimages<ModleMotionBlurBakeMesh, ModleMotionBlurBakeMesh.MotionObjNew>
{
    /// <summary>A copy that has faded, and is kept for the next afterimage of the mesh with that name.</summary>
    public readonly record struct RenderTarget(string meshName, MeshRenderer render);

    public sealed class MotionObjNew : MotionRun
    {
        public List<Renderer> renders = [];
        public readonly List<(MeshRenderer Render, Material? Fading)> cloneRenders = [];
        public readonly List<RenderTarget> cloneRenderCaches = [];
    }

    /// <param name="fadeSpeed">How much alpha a copy loses in each frame.</param>
    /// <returns>An id that can be used to stop the series.</returns>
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

    /// <summary>Fades the copies, beginning with the newest. At most one of them is removed in a frame.</summary>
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
                LogUtils.Warn("the afterimages end, because the body that leaves them is gone or has no mesh");
                StopEffect(obj.mID);
                return;
            }
            var copy = TakeRetired(obj, mesh.Name) ?? NewCopy(obj, source, mesh.Name);
            copy.Mesh = source.Bake(copy.Mesh);
            // The frozen pose is relative to the body's own renderer, so the copy also needs that renderer's scale.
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

    /// <summary>Gives the copy transparent versions of the body's materials, and no others.</summary>
    public void SwitchAlphaShader(MeshRenderer render, MotionObjNew obj)
    {
        render.CastsShadow = render.ReceivesShadow = false;
        render.Materials = Array.ConvertAll(Array.FindAll(render.SharedMaterials, MotionRun.IsOfBody), obj.Ghost);
    }
}
