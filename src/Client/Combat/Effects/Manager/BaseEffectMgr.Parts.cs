namespace JqClient.Engine;

// Operations on the parts of an effect's asset, such as its particle systems and triggers.
public partial class BaseEffectMgr
{
    static readonly List<ParticleSystem> systems = [];

    BaseEffectTrigger.EventHandler? ownHandler;

    private protected BaseEffectTrigger.EventHandler OwnHandler => ownHandler ??= TriggerHandler;

    internal static bool ForInitiativeTrigger(uint triggerType) => triggerType is EffectData.EFFECT_TRIGGER_PLAYER_TYPE
        or EffectData.EFFECT_TRIGGER_MONSTER_TYPE or EffectData.EFFECT_TRIGGER_UNIT_Trigger_TYPE or EffectData.EFFECT_TRIGGER_USER_BULLET_TYPE;

    internal static bool ForHitTrigger(uint triggerType) =>
        triggerType is EffectData.EFFECT_TRIGGER_PLAYER_BULLET_TYPE or EffectData.EFFECT_TRIGGER_PLAYER_BULLET_REDUCE_TYPE;

    internal static void AddEffectSlot(EffectData data, bool firstLoad, SceneObject effectObj)
    {
        data.Slot = effectObj.GetComponent<BaseEffectSlot>();
        if (data.Slot is not { } slot) return;
        slot.effectData = data;
        slot.OnAwake();
        if (firstLoad && slot.trailer.Length > 0 && data.targetPos != null) ClearOrPlayParticle(data.moveTarget, play: true, noClear: false);
        slot.InitFaceScripts(effectObj);
        data.bulletShadow = slot.InitShadows();
    }

    public static void ClearOrPlayParticle(SceneObject? obj, bool play, bool noClear)
    {
        obj.OrNull()?.CollectComponents(systems, includeInactive: true);
        foreach (var system in systems)
        {
            if (!noClear) system.Clear();
            if (play) system.Play();
            else system.Stop();
        }
        systems.Clear();
    }

    public void StopEffect(SceneObject? obj)
    {
        ClearOrPlayParticle(obj, play: false, noClear: true);
        obj.OrNull()?.SetActive(false);
    }

    public static void ClearEffectBindComponent(EffectData data)
    {
        if (data.EffectTrigger is not { } triggers) return;
        foreach (var trigger in triggers)
        {
            trigger.destroy = true;
            trigger.RemoveTriggerHandler(base_m_instance?.OwnHandler);
        }
        triggers.Clear();
    }

    public static void SetEffectLayerAndTag(SceneObject obj, bool allHide, bool isUI) => obj.SetLayerOfTree(LayerFor(allHide, isUI));

    private protected static int LayerFor(bool allHide, bool isUI) =>
        isUI ? LayerConstants.Ui : allHide ? LayerConstants.UltskillEffect : LayerConstants.Skilleffect;
}
