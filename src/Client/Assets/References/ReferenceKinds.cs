using System.IO;

namespace Mox.Engine;

public sealed class MeshFilterRef : ComponentRef
{
    public MeshRenderer? filter;
    public string meshPath = "";

    protected override IEnumerator RebuildCoroutine()
    {
        yield return Fetch<Mesh>(meshPath, mesh => filter?.Mesh = mesh);
        yield return Nested(RebuildRenderer());
    }

    public override void RemoveRef()
    {
        GetComponent<MeshRenderer>()?.Mesh = null;
        RemoveTextures(GetComponent<MeshRenderer>());
    }
}

public sealed class SkinnedMeshRendererRef : ComponentRef
{
    public string meshPath = "", meshName = "";
    public SkinnedRenderer? skinnedRenderer;

    protected override IEnumerator RebuildCoroutine()
    {
        yield return Fetch<Mesh>(meshPath, meshName, mesh => skinnedRenderer?.Mesh = mesh);
        yield return Nested(RebuildRenderer());
    }

    public override void RemoveRef()
    {
        RemoveTextures(GetComponent<SkinnedRenderer>());
        GetComponent<SkinnedRenderer>()?.Mesh = null;
    }
}

public sealed class ParticleSystemRef : ComponentRef
{
    protected override IEnumerator RebuildCoroutine() => RebuildRenderer();
}

public sealed class TrailRendererRef : ComponentRef
{
    public TrailRenderer? trailRenderer;

    protected override IEnumerator RebuildCoroutine() => RebuildRenderer();
}

/// <summary>Loads an object's clips. If several actions share a clip, <see cref="BaseUnitAnimation"/> makes the copies.</summary>
public sealed class AnimationRef : ComponentRef
{
    public AnimationPlayer? ani;
    public string? defaultAniName;
    public string[] aniPathArray = [], aniNameArray = [];

    protected override IEnumerator RebuildCoroutine()
    {
        ani ??= GetComponent<AnimationPlayer>();
        // All loads are started before waiting for the first, so that they run in parallel.
        var loads = Array.ConvertAll(aniPathArray, path => ResourceMgr.Instance.Load<Clip>(path));
        foreach (var (load, name) in loads.Zip(aniNameArray))
        {
            yield return load;
            if (load.Resource is Clip clip) ani?.AddClip(clip, name);
        }
        if (ani == null) yield break;
        if (loads.Length > 0 && defaultAniName != null) ani.DefaultClip = ani[defaultAniName] == null ? "" : defaultAniName;
        if (ani is { PlayAutomatically: true, Default: { } first }) ani.Play(first.Name);
    }
}

/// <summary>Loads a model's set of clips (the "controller"), and how its skin is attached to its bones (the "avatar"). Both paths name a model.</summary>
public sealed class AnimatorRef : ComponentRef
{
    public AnimationPlayer? animator;
    public string controllerPath = "", avatarPath = "";

    protected override IEnumerator RebuildCoroutine()
    {
        animator ??= GetComponent<AnimationPlayer>();
        yield return Fetch<SceneObject>(controllerPath, TakeClips);
        yield return Fetch<SceneObject>(avatarPath, TakeBones);
    }

    void TakeClips(SceneObject model)
    {
        if (animator == null || model.GetComponent<AnimationPlayer>() is not { } source) return;
        animator.Clips = source.Clips;
        if (animator.DefaultClip == "") animator.DefaultClip = source.DefaultClip;
        if (animator is { PlayAutomatically: true, ActiveAndEnabled: true }) animator.Play(animator.DefaultClip);
    }

    void TakeBones(SceneObject model)
    {
        if (animator?.Object.GetComponentInChildren<SkinnedRenderer>(true) is not { } skin || model.GetComponentInChildren<SkinnedRenderer>(true) is not { } source) return;
        skin.Bones = Array.ConvertAll(source.Bones, bone => bone == null ? null : animator.Transform.FindBelow(bone.Name));
        skin.BindPoses = source.BindPoses;
    }
}

/// <summary>Restores the material of a projector, which in this game is a flat mesh on the ground.</summary>
public sealed class ProjectorRef : ComponentRef
{
    public MeshRenderer? projector;
    public Material? mat;

    protected override IEnumerator RebuildCoroutine()
    {
        if ((projector ??= GetComponent<MeshRenderer>()) is not { } flat) yield break;
        yield return Nested(RebuildShaders(null));
        flat.SharedMaterials = mat == null ? [] : [mat];
    }
}

/// <summary>Loads the picture of the surroundings that a scene's surfaces reflect.</summary>
public sealed class ReflectionProbeRef : ComponentRef
{
    public string customBakedTexturePath = "";
    public ReflectionProbe? reflectProbe;

    protected override IEnumerator RebuildCoroutine()
    {
        yield return Fetch<Texture>(customBakedTexturePath, Path.GetFileName(customBakedTexturePath), picture => reflectProbe?.Baked = picture);
    }
}

/// <summary>Restores the material of the sky, which belongs to the scene's sun.</summary>
public sealed class RenderSettingsRef : ComponentRef
{
    public string customReflectionPath = "";

    protected override IEnumerator RebuildCoroutine()
    {
        if (Scenes.FindAll<Sunlight>() is not [{ Skybox: { } sky } sun, ..]) yield break;
        yield return Nested(RebuildShaders(backMatList = [sky]));
        sun.Skybox = backMatList[0];
    }
}

public sealed class LightSettingsRef : ComponentRef
{
    public string customReflectionPath = "";

    protected override IEnumerator RebuildCoroutine()
    {
        GetComponent<Scene.LightSettings>()?.Enabled = true;
        yield return null;
    }
}

public sealed class ModelSlotRef : ComponentRef
{
    protected override IEnumerator RebuildCoroutine()
    {
        yield return null;
    }
}

/// <summary>Marks where a template belongs, until an instance of it is put there.</summary>
public sealed class PrefabRef : Component
{
    public string bundlePath = "";
    /// <summary>The positions in the world of the template's parts.</summary>
    public List<Vector3> childrenPos = [];
    /// <summary>The light maps of the template's parts, and each part's area in its map.</summary>
    public List<int> lightmapIndexList = [];
    public List<Vector4> lightmapOffsetList = [];

    public bool ShouldRebuild(Vector3 targetPos, float limit) => childrenPos.Prepend(Transform.Position).Any(at => Vector3.Distance(at, targetPos) < limit);

    public Coroutine RebuildRef() => CoroutineMgr.Instance.StartCoroutine(RebuildCoroutine());

    IEnumerator RebuildCoroutine()
    {
        var load = ResourceMgr.Instance.Load<SceneObject>(bundlePath);
        yield return load;
        if (IsDestroyed || ResourceMgr.Instance.Instantiate(load) is not { } made) yield break;
        made.Name = Name;
        made.Transform.SetParent(Transform.Parent, keepWorld: false);
        made.Transform.SetLocal(Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale);
        ApplyLightMap(made);
        Object.Destroy();
    }

    /// <summary>The lists have one entry for each visible child, in order, and then one for the object itself.</summary>
    public void ApplyLightMap(SceneObject root)
    {
        var parts = root.Transform.Children.Select(child => child.Object).Append(root).Select(part => part.GetComponent<Renderer>()).OfType<Renderer>();
        foreach (var (part, index, place) in parts.Zip(lightmapIndexList, lightmapOffsetList)) (part.LightmapIndex, part.LightmapScaleOffset) = (index, place);
    }
}
