namespace Mox.Units.Npc;

public enum NpcClientType { Normal, Target, Gather }

/// <summary>What all NPCs of the client have in common. The derived classes define what happens when one appears, is tapped or leaves.</summary>
public class BaseNpc : BaseUnit
{
    /// <summary>An NPC that is placed by a level gets a number: the id of his kind times this, plus a counter.</summary>
    internal const ulong PidsPerKind = 100;
    const float CHECK_INTERVAL = 0.25f, UsualRadius = 3;

    public readonly NpcClientType NpcType;
    public readonly GeneralNpcConfig? generalCfg;
    public NpcPatroller? npcPatroller;
    public NpcChat? npcChat;

    public EffectData? selectedCircle;
    float effectRadius, currentCheckTime;
    bool isLoadFirst = true, isShowSelectedCircle, isShowAssistIcon;

    public BaseNpc(ClientUnitData data, NpcClientType type, UnitStateMachine usm) : base(data, usm)
    {
        NpcType = type;
        generalCfg = GeneralNpcConfig.GetConfig(NpcId);
        EffectRadius = generalCfg?.EffectRadius ?? 0;
        Identify(ColliderType.NPC, LayerConstants.Enemy);
    }

    public uint NpcId => ClientData.SubType;

    public override void ShowClickEffect(bool isShow) => ShowPlainRing(isShow, 1.2f);
    public override float GetBodyRadius() => ColliderRadius;
    public override uint GetCollisionType() => FromModel(ClientData.ModelId, m => m.CollideGroup);

    /// <summary>This client creates and moves the NPC, even where players meet.</summary>
    internal override bool IsLedByServer => false;

    /// <summary>Whether a level has placed this NPC, and not the server.</summary>
    public bool IsNotAOI => Pid / PidsPerKind == NpcId;

    /// <summary>How near the hero has to be to talk to the NPC or to work on it.</summary>
    public float EffectRadius { get => effectRadius; set => effectRadius = value == 0 ? UsualRadius : value; }

    public bool IsShowSelectedCircle { get => isShowSelectedCircle; set => SetSelectedCircle(value); }

    public void SetSelectedCircle(bool show)
    {
        if (ModelCfg is { BodySize: 0 }) return;
        isShowSelectedCircle = show;
        if (show && selectedCircle is not { IsDestroy: false }) selectedCircle = PlayLasting(EffectConfig.NpcSelectedCircle);
        selectedCircle?.ShowEffect(show);
    }

    public bool IsShowAssistIcon
    {
        get => isShowAssistIcon;
        set
        {
            isShowAssistIcon = value;
            if (hudController is { } hud) LuaUtils.CallLuaFunctionWithSelf("SetTouchIconShow", hud, value);
        }
    }

    protected virtual void Start() { }
    /// <summary>Call this when the NPC has gone.</summary>
    public virtual void OnDead() { }
    protected virtual void CheckAssistButton()
    {
        if (IsOfUse) NpcHelper.CheckAssistButtonDistance(this);
        else if (IsShowAssistIcon) IsShowAssistIcon = false;
    }

    internal virtual bool IsOfUse => true;

    /// <summary>Why the hero can't use this NPC now, regardless of distance; null if he can.</summary>
    internal virtual Refusal? Objection(PlayerUnit hero) => CanUseRes ? null : Refusal.Plain;
    bool IsEverOfUse => generalCfg is { CanChoose: true, ButtonType: not 0 };

    /// <summary>Answers a click on an NPC that the player can't talk to: the NPC says one of his lines, or a notice says that he has none.</summary>
    internal void Greet()
    {
        const string NoNotice = "3800006";
        if (npcChat.OrNull()?.Answer() != true) GuiUtils.ShowNotice(NoNotice, LanguageString.GetLang(generalCfg?.Name ?? ""));
    }

    void OfferUse()
    {
        if (IsEverOfUse) GatherMgr.Instance.AddSceneEntityTransform((long)Pid, PlayerObj, Usable.Person, EffectRadius);
    }

    public override void AfterLoadComplete()
    {
        base.AfterLoadComplete();
        if (isLoadFirst)
        {
            isLoadFirst = false;
            Start();
            OfferUse();
        }
        if (GuiMgr.Instance.activeNpcId == NpcId) GuiMgr.Instance.ActiveNpc = this;
        HideOrShowAllRender(true, controlShadow: true, force: false);
    }

    public override void DestroyUnit(bool noClearData)
    {
        npcPatroller.OrNull()?.DestroyNow();
        npcPatroller = null;
        base.DestroyUnit(noClearData);
    }

    public override void OnUpdate(float deltaTime)
    {
        base.OnUpdate(deltaTime);
        if (hudController == null || !IsEverOfUse) return;
        currentCheckTime += deltaTime;
        if (currentCheckTime <= CHECK_INTERVAL) return;
        currentCheckTime = 0;
        CheckAssistButton();
    }

    public void RefreshActionGroup()
    {
        if (generalCfg == null) return;
        if (!GameMgr.Instance.NpcMgr.QuestMgr.TryGetAction(generalCfg.Id, out var group)) group = generalCfg.ActionGroupId;
        if (group != State.ActionGroupId) SetActionGroupId(group, false);
    }

    public void ReplacePid(ulong newPid)
    {
        var npcs = GameMgr.Instance.NpcMgr;
        var hasPlate = hudController != null;
        npcs.FindMgr.Remove(this);
        if (npcs.SpawnMgr.GetSpawn(Pid) is { } spawn) spawn.pid = newPid;
        GatherMgr.Instance.RemoveSceneEntityTransform((long)Pid);
        ClientData.Pid = newPid;
        OfferUse();
        Identify(ColliderType.NPC, LayerConstants.Enemy);
        npcs.FindMgr.Add(this);
        if (hasPlate) GuiMgr.Instance.CallLuaUIMgrParamFunction("hudPanel", "CreateNpc", [this]);
    }
}
