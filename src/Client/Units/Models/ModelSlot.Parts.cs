namespace Mox.Share;

// The skinned parts of a model. Equipping something shows one part and hides another.
public partial class ModelSlot
{
    /// <summary>Parts that show only while they are worn.</summary>
    public List<Renderer> wardrobe = [];

    /// <summary>The material that each dyed part is wearing, by name.</summary>
    readonly Dictionary<Renderer, string> dyed = [];

    /// <summary>The materials of the undyed parts. They are recorded early, since an effect may have changed the model by the time it is dyed.</summary>
    Dictionary<Renderer, Material[]> plain = [];

    /// <summary>
    /// Gives a part the materials that it wears from now on. Units replace this, since an effect may be changing their looks at the time.
    /// </summary>
    internal Action<Renderer, Material[]> Paint = static (part, materials) => part.SharedMaterials = materials;

    public override void Awake()
    {
        // A part's shiny and glowing forms are separate meshes below it. They have to flash, fade and vanish together with the part.
        foreach (var part in rendererList.FindAll(part => part.Alive()))
            rendererList.AddRange(part.Object.GetComponentsInChildren<SkinnedRenderer>(includeInactive: true).Except(rendererList));
        plain = rendererList.Where(part => part.Alive()).Distinct().ToDictionary(part => part, part => part.SharedMaterials);
        wardrobe.ForEach(part => part.Object.SetActive(false));
    }

    Renderer? Part(string? name) => string.IsNullOrEmpty(name) ? null : rendererList.Find(r => r.Alive() && r.Name == name);

    internal bool HasPart(string name) => Part(name) != null;

    /// <summary>Hides one part and shows another. If both names are the same, that part is shown.</summary>
    public void changeSkinnedMeshRenderer(string newMeshName, string oldMeshName, string materialName)
    {
        if (oldMeshName != newMeshName) inactiveSkinnedMeshRenderer(oldMeshName);
        activeSkinnedMeshRenderer(newMeshName, materialName);
    }

    public void activeSkinnedMeshRenderer(string meshName, string materialName)
    {
        if (Part(meshName) is not { } part) return;
        if (!string.IsNullOrEmpty(materialName)) CoroutineMgr.Instance.StartCoroutine(ChangeMaterialForRenderer(part, materialName));
        else if (dyed.Remove(part) && plain.TryGetValue(part, out var materials)) Paint(part, materials);
        part.Object.SetActive(true);
    }

    public void inactiveSkinnedMeshRenderer(string meshName) => Part(meshName)?.Object.SetActive(false);

    public IEnumerator ChangeMaterialForRenderer(Renderer renderer, string materialName)
    {
        dyed[renderer] = materialName;
        var load = ResourceMgr.Instance.Load<Material>($"{BundleConsts.CHARACTER_DEFAULT_MATERIAL_PATH}/{materialName}");
        yield return load;
        // The hero may have changed his clothes in the meantime.
        var isWorn = renderer.Alive() && dyed.GetValueOrDefault(renderer) == materialName;
        if (isWorn && load.Resource is Material material) Paint(renderer, [material]);
    }

    /// <summary>Gives a part another material until it is dressed again.</summary>
    internal void Dye(Renderer part, Material material)
    {
        dyed[part] = material.Name;
        Paint(part, [material]);
    }

    /// <summary>Lists the parts that look different in the shower and in bed.</summary>
    public void initShowerRenderList(uint jobId)
    {
        ShowerRenderList.Clear();
        if (JobConfig.GetConfig(jobId) is not { } job || GeneralModelConfig.GetConfig(job.ModelId) is not { } row) return;
        foreach (var name in row.ShowerUpdateNames ?? []) if (Part(name) is { } part) ShowerRenderList.Add(part);
    }

    public void UpdateReviewRenderList(uint jobId) { }

    /// <summary>Finds the object that is switched off to hide the whole model: the first bone below the animated root.</summary>
    internal void FindRootChild(bool isEmptyAction)
    {
        var isAnimated = rootChild == null && !isEmptyAction && action != null && root == action.Transform;
        rootChild = isAnimated && root!.ChildCount > 0 ? root.GetChild(0) : root;
    }
}
