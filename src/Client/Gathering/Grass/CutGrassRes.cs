/*
 * Follows a patch from the server's record to its model in the scene, through cutting to removal.
 * The constructor starts Load, which plants the model, hides the blades if the grass is already
 * cut, varies them and hands the model over for mesh combining. CutGrassMgr counts finished loads,
 * calls Cut when a blow lands, and calls RemoveFromMap when the patch goes.
 */
namespace Mox.CutGrass;

/// <summary>One patch of tall grass. Its model begins to load as soon as this object is created.</summary>
public sealed class CutGrassRes
{
    public readonly Grass grass;
    /// <summary>The patch's model; null until it has loaded, and after it has gone.</summary>
    public Transform? _objTransform;
    public FastGrass? fastGrass;

    readonly Coroutine loading;
    /// <summary>
    /// The ninth of the field whose combined mesh holds the model; removal must name the same one.
    /// With sides of 60, x = -20 and z = 25 give 0 * 3 + 2 = 2.
    /// </summary>
    internal int meshIndex = -1;

    public CutGrassRes(Grass res)
    {
        grass = res;
        loading = CoroutineMgr.Instance.StartCoroutine(Load());
    }

    internal bool IsLoading => !loading.isDone;
    internal bool IsUncut => grass.hp > 0 && _objTransform.Alive();
    DestructibleObjConfig? Row => DestructibleObjConfig.GetConfig((uint)grass.configId);
    internal string? Yield => LootConfig.GetConfig((uint)(Row?.LootId ?? 0))?.LootGround;

    IEnumerator Load()
    {
        if (Rows.Found(Row, grass.configId) is { } row)
        {
            var load = ResourceMgr.Instance.Load<SceneObject>(string.Format(BundleConsts.GATHER_BUNDLE_PATH_FORMATTER, row.ObjMod));
            yield return load;
            if (load.Resource is SceneObject template)
            {
                _objTransform = Field.Plant(template, grass.globalId, grass.x, grass.z, grass.rotation);
                if (grass.hp < 1) UpdateDeadShow();
                InitFastGrass(row, grass.x, grass.z);
                AddToMeshBaker(_objTransform.Object, grass.x, grass.z);
            }
        }
        // Reached even if the row or model is missing, since the manager's count would otherwise
        // never complete.
        CutGrassMgr.Instance.LoadComplete(grass.globalId);
    }

    void InitFastGrass(DestructibleObjConfig cutGrassConfig, float posX, float posZ)
    {
        fastGrass = _objTransform!.Object.GetComponent<FastGrass>();
        if (fastGrass == null || _objTransform.FindChild(cutGrassConfig.ObjRenderer ?? "") is not { } blades) return;
        fastGrass.InitializeGrass(posX, posZ, cutGrassConfig.ObjXLen, cutGrassConfig.ObjZLen, grass.globalId, blades);
    }

    void AddToMeshBaker(SceneObject obj, float x, float z) => MeshCombineManager.Instance.AddDestructible(obj, meshIndex = Field.NinthOf(x, z, Field.Length));

    internal void Cut()
    {
        // Set first, so that a patch cut while still loading has its blades hidden once Load
        // plants it.
        grass.hp = 0;
        UpdateDeadShow();
        if (Row is not { DestructEffect: not 0 and var effect } || !_objTransform.Alive()) return;
        EffectMgr.Instance.PlayEffectsByTransform(_objTransform, effect, _objTransform.LocalPosition, Vector3.Zero, 0, 0);
    }

    public void UpdateDeadShow()
    {
        if (Row?.CuttedDisappear is { Length: > 0 } blades) _objTransform.OrNull()?.FindChild(blades)?.Object.SetActive(false);
    }

    public void RemoveFromMap()
    {
        // Cancelled first, so that a late load can't plant a model for a removed patch.
        // LoadComplete is then not reached here.
        CoroutineMgr.Instance.CancelCoroutine(loading);
        if (_objTransform.Alive()) MeshCombineManager.Instance.RemoveDestructible(_objTransform.Object, meshIndex);
        _objTransform.OrNull()?.Object.Destroy();
        _objTransform = null;
    }
}
