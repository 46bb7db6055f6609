using System.IO;

namespace Mox.Engine;

/// <summary>
/// Stands for assets that the packer has taken off an object, so that they are not loaded with it, and puts them back when asked.
/// What it loads is held only by the object.
/// </summary>
public abstract class ComponentRef : Component
{
    const string CopySuffix = " (Instance)";

    public bool hasData;
    /// <summary>One for each material whose shader and pictures were taken off.</summary>
    public ShaderPropSlot[]? shaderSlotArray;

    bool isLoadingDone;
    protected List<Material> backMatList = [];
    /// <summary>What the renderer had before <see cref="RemoveRef"/>.</summary>
    Material[]? removed;
    /// <summary>Counts the calls of <see cref="RemoveRef"/>: a rebuild that was still running then must not put its materials back.</summary>
    int removals;

    public bool HasData => hasData;
    /// <summary>A rebuild has ended, with or without success.</summary>
    public bool IsLoadingDone => isLoadingDone;

    /// <param name="modelId">The row of the unit's model, or 0 for a thing that is no unit.</param>
    public virtual Coroutine RebuildRef(uint modelId) => CoroutineMgr.Instance.StartCoroutine(WhileWanted(RebuildCoroutine()), SetLoadingDone, null);

    /// <summary>Takes the loaded assets off the object again, to free their memory.</summary>
    public virtual void RemoveRef() { }

    public void SetLoadingDone(object? data) => isLoadingDone = true;

    protected abstract IEnumerator RebuildCoroutine();

    /// <summary>Ends the task when its object is destroyed: tasks would otherwise outlive their scene.</summary>
    IEnumerator WhileWanted(IEnumerator steps)
    {
        for (var start = removals; !IsDestroyed && removals == start && steps.MoveNext();) yield return steps.Current;
    }

    /// <summary>Loads an asset and hands it on. When that fails, it has been logged, and nothing is handed on. Nothing is loaded for an empty path.</summary>
    protected IWaitable Fetch<T>(string path, Action<T> take) where T : EngineObject
    {
        return Nested(Steps());

        IEnumerator Steps()
        {
            if (path == "") yield break;
            var load = ResourceMgr.Instance.Load<T>(path);
            yield return load;
            if (load.Resource is T asset) take(asset);
        }
    }

    /// <summary>Loads an asset, and hands it on under the name that it had in the scene.</summary>
    protected IWaitable Fetch<T>(string path, string name, Action<T> take) where T : EngineObject => Fetch<T>(path, asset =>
    {
        asset.Name = name;
        take(asset);
    });

    protected IWaitable Nested(IEnumerator steps) => CoroutineMgr.Instance.StartCoroutine(WhileWanted(steps));

    protected IEnumerator RebuildRenderer()
    {
        if (GetComponent<Renderer>() is not { } renderer) yield break;
        backMatList = [.. removed ?? renderer.SharedMaterials];
        yield return Nested(RebuildShaders(backMatList));
        renderer.SharedMaterials = [.. backMatList];
        removed = null;
    }

    public void RemoveTextures(Renderer? renderer)
    {
        removals++;
        if (renderer?.SharedMaterials is not [_, ..] materials) return;
        removed = materials;
        renderer.SharedMaterials = [];
    }

    /// <summary>Restores the recorded materials. Afterwards <see cref="backMatList"/> is the given list with these in the place of their copies.</summary>
    public IEnumerator RebuildShaders(List<Material>? matList)
    {
        if (shaderSlotArray == null) yield break;
        var byName = new OrderedDictionary<string, Material>();
        foreach (var material in (matList ?? []).OfType<Material>())
            if (!byName.TryAdd(material.Name, material)) LogUtils.Warn("同一个Renderer上面挂了两个一样的材质球！！", material.Name, ", go name:", Name);
        foreach (var slot in shaderSlotArray)
        {
            if (ShaderConstants.FORBIDDEN_SHADER_SET.Contains(slot.shaderName))
            {
                Object.SetActive(false);
                continue;
            }
            if (slot.mat is not { } material) continue;
            // A task of its own: a material that others share is finished even if this object is destroyed meanwhile.
            if (material.Shader != slot.shaderName) yield return CoroutineMgr.Instance.StartCoroutine(slot.Restore(material));
            if (byName.ContainsKey(material.Name + CopySuffix)) byName[material.Name + CopySuffix] = material;
        }
        backMatList = [.. byName.Values];
    }
}

/// <summary>What was taken off one material.</summary>
[Data]
public sealed class ShaderPropSlot
{
    public Material? mat;
    public string shaderName = "";
    public string[] keywaords = [];
    /// <summary>The engine has no light maps.</summary>
    public int lightmapFlags;
    /// <summary>The queue in which the material is drawn; below 0, that of its shader.</summary>
    public int renderQueue = Queues.Opaque;
    public TexEnvSlot[] texArray = [];
    public FloatSlot[] floatArray = [];
    public ColorSlot[] colorArray = [];

    internal IEnumerator Restore(Material material)
    {
        if (Shaders.Has(shaderName)) material.Shader = shaderName;
        else LogUtils.Error("shader not found:", shaderName, "material:", material.Name);
        if (renderQueue >= 0) material.Queue = renderQueue;
        foreach (var keyword in material.Keywords.ToArray()) material.DisableKeyword(keyword);
        foreach (var keyword in keywaords) material.EnableKeyword(keyword);
        foreach (var slot in texArray)
        {
            var texture = slot.tex;
            if (texture == null && slot.texPath == "") LogUtils.Error($"the material '{material.Name}' names no picture for {slot.name}");
            else if (texture == null)
            {
                var load = ResourceMgr.Instance.Load<Texture>(slot.texPath);
                yield return load;
                texture = load.Resource as Texture;
                texture?.Name = Path.GetFileName(slot.texPath);
                if (texture is { Width: <= PreloadMgr.MAX_CACHE_TEX_SIZE, Height: <= PreloadMgr.MAX_CACHE_TEX_SIZE })
                    PreloadMgr.Instance.AddTexCache(slot.texPath, load);
            }
            material.Set(slot.name, texture);
            // Only the main picture can be tiled.
            if (slot.name == "_MainTex") (material.TextureOffset, material.TextureScale) = (slot.offset, slot.scale);
        }
        foreach (var slot in floatArray) material.Set(slot.name, slot.value);
        foreach (var slot in colorArray) material.Set(slot.name, slot.value);
    }
}

/// <summary>Carries either the picture or its path.</summary>
[Data]
public sealed class TexEnvSlot
{
    public string name = "", texPath = "";
    public Texture? tex;
    public Vector2 scale = Vector2.One, offset;
}

[Data]
public sealed class FloatSlot
{
    public string name = "";
    public float value;
}

[Data]
public sealed class ColorSlot
{
    public string name = "";
    public Color value;
}
