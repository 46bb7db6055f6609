using System.Collections;
using System.Linq;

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
        yield return Fetch<Mesh>(meshPath, mesh =>
        {
            mesh.Name = meshName;
            skinnedRenderer?.Mesh = mesh;
        });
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

/// <summary>The copies for actions that share a clip are made with the unit: see <see cref="BaseUnitAnimation"/>.</summary>
public sealed class AnimationRef : ComponentRef
{
    public AnimationPlayer? ani;
    public string? defaultAniName;
    public string[] aniPathArray = [], aniNameArray = [];

    protected override IEnumerator RebuildCoroutine()
    {
        ani ??= GetComponent<AnimationPlayer>();
        // All are asked for before the first is waited for.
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

public sealed class UISpriteRef : ComponentRef
{
    public string atlasName = "", atlasPath = "";
    public Sprite? sprite;

    protected override IEnumerator RebuildCoroutine()
    {
        yield return Fetch<SpriteSheet>(atlasPath, atlas =>
        {
            atlas.Name = atlasName;
            sprite?.Atlas = atlas;
        });
        yield return Nested(RebuildShaders(null));
    }
}

public sealed class UITextureRef : ComponentRef
{
    public string texPath = "", texName = "";
    public Picture? uiTex;

    protected override IEnumerator RebuildCoroutine()
    {
        yield return Fetch<Texture>(texPath, texture =>
        {
            texture.Name = texName;
            uiTex?.Texture = texture;
        });
        yield return Nested(RebuildShaders(null));
    }
}

/// <summary>Holds the place of a whole template, until it is exchanged for an instance of it.</summary>
public sealed class PrefabRef : Component
{
    public string bundlePath = "";
    /// <summary>Where the template's parts will stand in the world.</summary>
    public List<Vector3> childrenPos = [];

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
        Object.Destroy();
    }
}
