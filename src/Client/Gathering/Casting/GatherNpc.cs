namespace Mox.Units.Npc;

/// <summary>Something like a herb, which the hero works on for a while after the player taps it. It disappears once it has been gathered.</summary>
public class GatherNpc(ClientUnitData data, UnitStateMachine usm) : BaseNpc(data, NpcClientType.Gather, usm)
{
    const string NotWhileRiding = "3800001";
    const float BlendTime = 0.1f;

    public readonly GatherNpcConfig? cfg = GatherNpcConfig.GetConfig(data.SubType);
    /// <summary>Whether the thing has been gathered, or is switched off for another reason.</summary>
    public bool isGathered;
    /// <summary>For scripts of other worlds.</summary>
    public float lastTouchTime;

    protected override void Start()
    {
        RefreshActionGroup();
        PlayerObj.Object.AddComponent<NpcAction>().OnStart(this, [0, cfg?.FunAction ?? 0, 0]);
    }

    public override void OnHit()
    {
        if (cfg == null || Data.myPlayerUnit is not { } me || LackOf(me) != null) return;
        if (cfg.SingTime > 0) StartSing();
        else if (!NpcHelper.CheckCanTouch()) return;
        CurrentTarget.Choose(Pid);
    }

    public void StartSing()
    {
        if (cfg is { ActiveVehicleId: not 0 } && Data.myPlayerUnit is { IsRideOn: true })
            LuaUtils.CallLuaFunction("ShowMessageContent", GuiMgr.Instance.displayMgr, Language.LanguageString.GetLang(NotWhileRiding));
        else if (!isGathered && NpcHelper.IsNpcCanSing(this)) NpcHelper.Sing(this, SingManager.SingType.Gather);
    }

    public void ChangeStateActive(bool isActive)
    {
        NpcHelper.ChangeRender(PlayerObj, isActive);
        if (hudController is { } hud) LuaUtils.CallLuaFunctionWithSelf("SetActive", hud, isActive);
        isGathered = !isActive;
        // An invisible thing must not stop anybody.
        if (isActive) CollisionManager.Instance.AddMoveUnit(this, GetCollisionType());
        else CollisionManager.Instance.RemoveMoveUnit(Pid);
    }

    public override void OnDead()
    {
        isGathered = true;
        // The sign over the thing disappears at once, since there is nothing left to gather.
        CheckAssistButton();
        if (!PlayerObj.Alive() || Data.IsLeaveScene) MapUnitsManager.Remove(Pid);
        else TimerMgr.Instance.Delay(Play(cfg?.SingOverAction ?? 0), Go);
    }

    void Go(object? data)
    {
        if (IsDestroy) return;
        if (cfg is { DieAfterPick: true, VanishTime: > 0 }) Die(cfg.VanishTime, (int)cfg.DissolveType);
        else MapUnitsManager.Remove(Pid);
    }

    /// <summary>Leaves the thing on the ground for a while, then makes it disappear as a <see cref="DeadType"/> says, and removes it.</summary>
    public void Die(float vanishTime, int deadType)
    {
        SingManager.Instance.CancelCastingOn(this);
        SetSelectedCircle(false);
        PlayerObj.Object.GetComponent<NpcAction>()?.DestroyNow();
        CollisionManager.Instance.RemoveMoveUnit(Pid);
        HitCollider.OrNull()?.Object.Layer = LayerConstants.IgnoreRaycast;
        VanishTime = vanishTime;
        dieBehaviour = PlayerObj.Object.AddComponent<PlayerDieBehaviour>();
        dieBehaviour.DissolveType = (DeadType)deadType;
        dieBehaviour.remainLife = Play(ModelCfg?.DeadAction ?? 0) + vanishTime + dieBehaviour.disappear;
        dieBehaviour.Init(this);
    }

    /// <summary>Plays an action and returns how many seconds it takes; 0 for no action.</summary>
    float Play(uint action)
    {
        if (action == 0) return 0;
        AnimationControl.Play(action, false, BlendTime, false, false);
        return AnimationControl.GetAnimationTime(action);
    }

    /// <summary>Some things can only be gathered while the hero has a certain buff.</summary>
    Refusal? LackOf(PlayerUnit hero) => cfg is not { RequireBuffId: not 0 and var needed } || hero.CheckHasBuffTime(needed) ? null
        : new(() => GuiUtils.ShowNotice("3800019", NameOf(needed)));

    /// <summary>The name of the draught that gives the buff. If there is none, because a quest gives it, the buff's own name.</summary>
    static string NameOf(uint buff) => ItemConfig.All.FirstOrDefault(item => item.GivesBuff == buff) is { } draught
        ? Language.LanguageString.GetLang(draught.Name) : Language.LanguageString.Say($"{BuffConfig.GetConfig(buff)?.Name}");

    internal override bool IsOfUse => !isGathered;
    internal override Refusal? Objection(PlayerUnit hero) => base.Objection(hero)
        ?? (isGathered ? Refusal.Plain : LackOf(hero)) ?? (!Herbs.Instance.Fits(this) ? Refusal.BagIsFull : NpcHelper.ObjectionToWork(this, hero));
}
