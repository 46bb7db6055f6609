namespace Mox.Effect;

/// <summary>
/// Afterimages of any object. Each one is a complete copy of the object, so they cost more than those of <see cref="ModleMotionBlurBakeMesh"/>, which
/// effects use.
/// </summary>
public sealed class ModleMotionBlur : Afterimages<ModleMotionBlur, ModleMotionBlur.MotionObj>
{
    public sealed class MotionObj : MotionRun
    {
        public SceneObject? target;
        public readonly List<Material[]> renders = [];
        public readonly List<SceneObject> clones = [];
    }

    public uint StartEffect(SceneObject? target, float time, float delayTime, float fadeSpeed, Color color, int type) =>
        Begin(new MotionObj { target = target }, time, delayTime, fadeSpeed, color);

    private protected override void DestroyCopies(MotionObj run)
    {
        foreach (var clone in run.clones) clone.OrNull()?.Destroy();
    }

    private protected override bool Fade(MotionObj run)
    {
        for (var r = run.renders.Count - 1; r >= 0; r--)
        {
            var shows = run.renders[r].Length > 0;
            foreach (var material in run.renders[r]) shows &= run.Fade(material);
            if (!shows) run.renders.RemoveAt(r);
        }
        return run.renders.Count > 0;
    }

    public override void CreateCopy(MotionObj obj)
    {
        if (obj.target is not { IsDestroyed: false, Transform: var place }) return;
        // The copy is made below a disabled object, so that none of its components can wake before they are removed.
        var holder = new SceneObject(place.Name);
        holder.SetActive(false);
        var copy = obj.target.Clone(holder.Transform);
        copy.Transform.SetLocal(place.Position, place.Rotation, place.Scale);
        foreach (var part in copy.GetComponentsInChildren<Component>(includeInactive: true))
        {
            if (part is SkinnedRenderer body) obj.renders.Add(MakeGhost(body, obj));
            else part.DestroyNow();
        }
        holder.SetActive(true);
        obj.clones.Add(holder);
    }

    static Material[] MakeGhost(SkinnedRenderer body, MotionObj run)
    {
        var kept = Array.FindAll(body.SharedMaterials, m => !m.Name.Contains("XRayMat", StringComparison.Ordinal));
        var ghosts = Array.ConvertAll(kept, m => MotionRun.IsOfBody(m) ? run.Ghost(m) : m.Clone());
        foreach (var ghost in ghosts) ghost.Color = run.color;
        (body.Materials, body.CastsShadow, body.ReceivesShadow) = (ghosts, false, false);
        return ghosts;
    }
}
