using System.IO;

namespace Mox.Engine;

/// <summary>
/// Takes the place of assets that the packer has detached from an object, so that the object can be loaded without them. <see cref="RebuildRef"/>
/// loads them and attaches them again. After that, only the object itself keeps them in memory.
/// </summary>
public abstract class ComponentRef : Component
{
    const string CopySuffix = " (Instance)";

    public bool hasData;
    /// <summary>One entry for each material whose shader and pictures the packer has detached.</summary>
    public ShaderPropSlot[]? shaderSlotArray;

    bool isLoadingDone;
    protected List<Material> backMatList = [];
    /// <summary>The materials that the renderer had before <see cref="RemoveRef"/>.</summary>
    Material[]? removed;
    /// <summary>How often <see cref="RemoveRef"/> was called. A rebuild that was running at the time must not restore its materials.</summary>
    int removals;

    public bool HasData => hasData;
    /// <summary>Whether a rebuild has ended, successfully or not.</summary>
    public bool IsLoadingDone => isLoadingDone;

    /// <param name="modelId">The row of the unit's model, or 0 if the object isn't a unit.</param>
    public virtual Coroutine RebuildRef(uint modelId) => CoroutineMgr.Instance.StartCoroutine(WhileWanted(RebuildCoroutine()), SetLoadingDone, null);

    /// <summary>Takes the loaded assets off the object again, to free their memory.</summary>
    public virtual void RemoveRef() { }

    public void SetLoadingDone(object? data) => isLoadingDone = true;

    protected abstract IEnumerator RebuildCoroutine();

    /// <summary>
    /// Stops the task when the object is destroyed, since the task would otherwise outlive the scene, or when the assets are detached again.
    /// </summary>
    IEnumerator WhileWanted(IEnumerator steps)
    {
        for (var start = removals; !IsDestroyed && removals == start && steps.MoveNext();) yield return steps.Current;
    }

    /// <summary>
    /// Loads an asset and passes it to the callback. If the path is empty or the load fails, which is logged elsewhere, the callback isn't called.
    /// </summary>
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

    /// <summary>Loads an asset, gives it the name that it had in the scene, and passes it to the callback.</summary>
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

    /// <summary>Restores the shaders and pictures of the recorded materials, which then replace their copies in <see cref="backMatList"/>.</summary>
    public IEnumerator RebuildShaders(List<Material>? matList)
    {
        if (shaderSlotArray == null) yield break;
        var byName = new OrderedDictionary<string, Material>();
        foreach (var material in (matList ?? []).OfType<Material>())
            if (!byName.TryAdd(material.Name, material)) LogUtils.Warn($"{this}: two of its materials are called '{material.Name}', so only one gets its pictures back");
        foreach (var slot in shaderSlotArray)
        {
            if (ShaderConstants.FORBIDDEN_SHADER_SET.Contains(slot.shaderName))
            {
                Object.SetActive(false);
                continue;
            }
            if (slot.mat is not { } material) continue;
            // The material is restored even if this object has been destroyed in the meantime, since other objects may share it.
            if (material.Shader != slot.shaderName) yield return CoroutineMgr.Instance.StartCoroutine(slot.Restore(material));
            if (byName.ContainsKey(material.Name + CopySuffix)) byName[material.Name + CopySuffix] = material;
        }
        backMatList = [.. byName.Values];
    }
}

/// <summary>The shader, pictures and values that the packer has detached from a material.</summary>
[Data]
public sealed class ShaderPropSlot
{
    public Material? mat;
    public string shaderName = "";
    public string[] keywaords = [];
    /// <summary>Unused: materials in this game don't light up their surroundings.</summary>
    public int lightmapFlags;
    /// <summary>The queue in which the material is drawn; if negative, its shader's own queue.</summary>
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

/// <summary>A picture of a material: either the picture itself or its path.</summary>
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
