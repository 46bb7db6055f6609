namespace Mox.Units;

// Loads the actions for quick-time events one by one, when a scene needs them.
public partial class PlayerUnit
{
    HashSet<uint>? qteActionList;
    readonly List<Coroutine> loadAnimationList = [];
    /// <summary>The clips that the model already has. The player's hero takes his model from scene to scene, and these clips with it.</summary>
    readonly HashSet<string> loadedClips = [];

    /// <summary>Loads these actions as soon as the model is ready, and again for every new model.</summary>
    public void LoadQteAnimation(HashSet<uint> qte)
    {
        if (IsDestroy) return;
        qteActionList = qte;
        if (LoadComplete) LoadAllQteAnimation(qte);
    }

    public void LoadAllQteAnimation(HashSet<uint>? qte)
    {
        ClearLoadQteAnimation();
        foreach (var action in qte ?? []) loadAnimationList.Add(CoroutineMgr.Instance.StartCoroutine(LoadAnimation(action)));
    }

    public void ClearLoadQteAnimation()
    {
        foreach (var load in loadAnimationList) CoroutineMgr.Instance.CancelCoroutine(load);
        loadAnimationList.Clear();
    }

    public IEnumerator LoadAnimation(uint actionId)
    {
        if (AnimationControl.GetAnimationData(actionId) is not { AniName: { } name } data || ModelSlot?.action is not { } player) yield break;
        if (name != data.OriginalAniName) yield break;
        if (player[name] != null)
        {
            if (!transformationState && !loadedClips.Contains(name))
                LogUtils.Error($"the model {ModelCfg?.Model} mustn't contain the clip '{name}', which is loaded when it's needed");
            yield break;
        }
        var load = ResourceMgr.Instance.Load<Clip>(string.Format(BundleConsts.ANIMATION_BUNDLE_PATH_FORMATTER, name));
        yield return load;
        if (load.Resource is not Clip clip || !player.Alive()) yield break;
        player.AddClip(clip, name);
        loadedClips.Add(name);
        AnimationControl.InitAnimation(data);
    }

    public override void DestroyUnit(bool noClearData)
    {
        base.DestroyUnit(noClearData);
        qteActionList = null;
        ClearLoadQteAnimation();
    }
}
