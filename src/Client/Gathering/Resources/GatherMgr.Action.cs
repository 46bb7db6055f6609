using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Manager;

// How any player's hero gathers: he turns, takes his tool and strikes. When the player's own hero is done, the server is told.
partial class GatherMgr
{
    const float ActionFade = 0.3f, StepFade = 0.2f, RingHeight = 1;
    /// <summary>How many seconds after the hint about a missing tool the player is assumed to want that tool.</summary>
    const double Remembered = 30;

    (GatherCondition? Need, double At) toldOfTool;

    /// <summary>The box that the player's hero is opening, and the task that will ask the server to open it.</summary>
    public int MyType3GatherResGlobalId;
    public Coroutine? MyType3GatherTimeCoroutine;

    /// <summary>Whether the player's hero has that tool, in one of his hands or in his bag.</summary>
    public bool CheckHasGatherEquip(int itemId)
    {
        var hero = HeroMgr.Instance.MainHero;
        return Is(hero?.equipSlot6) || Is(hero?.equipSlot7) || PlayerItemManager.Instance.EquipItems.Exists(item => item.m_ItemID == itemId);

        bool Is(int? equipId) => equipId > 0 && EquipmentMgr.Instance.GetEquipById(equipId.Value)?.itemId == itemId;
    }

    /// <summary>The tool that the hero needs before he can gather; 0 if he needs none, or has it.</summary>
    internal int MissingTool(GatherCondition? need) =>
        need is { Kind: GatherCondition.Tool, Ids: [var first, ..] ids } && !Array.Exists(ids, CheckHasGatherEquip) ? first : 0;

    /// <summary>A tool that the hero lacks for something in this place; 0 if he can gather everything here.</summary>
    public int MissingToolHere =>
        ResDicValues.Where(static res => AI.Forager.Yields(res) && res.MayBeTaken)
            .Select(res => MissingTool(GatherCondition.Of(res.resource.Row!))).FirstOrDefault(static tool => tool != 0);

    /// <summary>The tool that the player was recently told to make; 0 if that was long ago, or if he has it now.</summary>
    internal int ToolToMake => Clock.RealNow - toldOfTool.At < Remembered ? MissingTool(toldOfTool.Need) : 0;

    internal void NoteToolToMake(GatherCondition need) => toldOfTool = (need, Clock.RealNow);

    /// <summary>Whether another player's hero has that tool. This client only knows his weapon; until it does, it assumes that he has the tool.</summary>
    public bool CheckHasGatherEquipForOther(int itemId, ulong uid) =>
        !HeroMgr.Instance.OtherUserHeroes.TryGetValue(uid, out var hero) || hero.equipSlot6ItemId == itemId;

    /// <summary>Makes the player's hero strike at once, without waiting for the server's answer.</summary>
    internal void Strike(int globalId, float seconds)
    {
        (strokeAt, strokeEnds) = (globalId, Clock.Time + seconds);
        OnStartGatherHandler(Data.myPlayerUnit, globalId);
    }

    /// <summary>Ends a blow whose time is up. Called before anything new can begin, since ending the blow later would end the new action too.</summary>
    void EndStroke()
    {
        if (strokeAt == 0 || Clock.Time < strokeEnds) return;
        var at = strokeAt;
        strokeAt = 0;
        OnStopGatherHandler(Data.myPlayerUnit, at);
    }

    public void OnStartGatherHandler(BaseUnit? playerUnit, int globalId)
    {
        if (playerUnit == null || GetGatherResByGlobalId(globalId) is not { resource.Row: { } row } res) return;
        var isMe = playerUnit.Pid == Data.myId;
        if (!string.IsNullOrEmpty(row.GatherAudio)) AudioManager.Instance.PlayPlaced(row.GatherAudio, playerUnit.PlayerObj);
        if (isMe) ScheduleRequest(res, row);
        else res.NoteWorker(playerUnit.Pid);
        if (res.resource.type is ResourceKind.Worked or ResourceKind.Burnt)
        {
            TakeTool(playerUnit, row);
            if (row.GatherEffect != 0) CoroutineMgr.Instance.StartCoroutine(DelayPlayEffect(playerUnit, res));
        }
        if (res._objTransform.Alive()) playerUnit.ForceChangeFaceDirection(res._objTransform.Position);
        playerUnit.AnimationControl.Play(row.PlayerAct, controlSpeed: false, ActionFade, noCrossFade: false, isAttackTarget: false);
        CoroutineMgr.Instance.StartCoroutine(EndWithStep(playerUnit, row.PlayerAct));
        if (GatherCondition.Of(row)?.Kind == GatherCondition.Pet && res._objTransform.Alive()) LetDogDig(playerUnit, res._objTransform.Position);
        if (res.IsBox && isMe)
            PanelManager.CheckShow(PanelId.GATHER_PROGRESS, new object?[] { row.GatherTime, res._objTransform, RingHeight, row.CDIcon });
        if (!Data.IsInPvpRaid) playerUnit.StateMachine.RaiseEvent(res.IsBox ? UnitState.CanSing : UnitState.Gather);
    }

    /// <summary>
    /// Fades the swing out as soon as the hero walks on. Only the swing itself fades, since he may already have begun to attack.
    /// </summary>
    static IEnumerator EndWithStep(BaseUnit hero, uint swing)
    {
        // Another player's hero may still be finishing his last step when he begins to swing.
        while (IsSwinging() && !hero.Stands) yield return null;
        while (IsSwinging() && hero.Stands) yield return null;
        if (IsSwinging()) hero.AnimationControl.Blend(swing, 0, StepFade);

        bool IsSwinging() => !hero.IsDestroy && hero.AnimationControl.IsPlaying(swing);
    }

    static void LetDogDig(BaseUnit owner, Vector3 burrow)
    {
        if (Data.GetPlayerPet(owner.Pid) is not { CanUseRes: true, IsDead: false } dog) return;
        dog.ForceChangeFaceDirection(burrow);
        dog.AnimationControl.PlayAlong(ActionTypes.Dig);
    }

    void ScheduleRequest(GatherRes res, GatherConfig row)
    {
        var (tasks, id) = (CoroutineMgr.Instance, res.resource.globalId);
        GatherCDTime = row.GatherTime;
        if (!res.IsBox)
        {
            tasks.StartCoroutine(DelaySendReq(row.DisappearTime, id));
            return;
        }
        MyType3GatherResGlobalId = id;
        if (Data.IsInPvpRaid) return;
        tasks.CancelCoroutine(MyType3GatherTimeCoroutine);
        MyType3GatherTimeCoroutine = tasks.StartCoroutine(DelaySendType3Gather(row.GatherTime, id));
    }

    /// <summary>Whether the hero is opening a box, and the server hasn't answered yet. A new request would make him start again.</summary>
    internal bool IsOpening => MyType3GatherResGlobalId != 0 && (Data.IsInPvpRaid || Data.myPlayerUnit?.StateMachine.HasState(Row.SingSkill) == true);

    void TakeTool(BaseUnit unit, GatherConfig row)
    {
        if (GatherCondition.Of(row) is not { Ids: [var first, ..] ids } || unit is not PlayerUnit { userHeroData: { } hero }) return;
        var isMe = unit.Pid == Data.myId;
        var tool = Array.Find(ids, id => id > 0 && (isMe ? CheckHasGatherEquip(id) : CheckHasGatherEquipForOther(id, unit.Pid)));
        if (tool == 0 && !isMe) tool = first;
        if (tool == 0) return;
        hero.UpdateTempWeaponMeshRender(unit.Pid, tool);
        if (row.GatherIdlebattle != 0) unit.ChangeIdleActionAnim(row.GatherIdlebattle);
    }

    /// <summary>Reports the blow after a delay, even if the hero has stopped by then. The server knows whether it still counts.</summary>
    IEnumerator DelaySendReq(float delay, int globalId) => Later(delay, globalId, Data.myPlayerUnit, () => SendGatherReq(globalId));

    IEnumerator DelaySendType3Gather(float delayTime, int globalId) =>
        Later(delayTime, globalId, Data.myPlayerUnit, () => SendType3GatherReq(globalId));

    IEnumerator DelayPlayEffect(BaseUnit playerUnit, GatherRes gr) => Later(gr.resource.disappearTime, gr.resource.globalId, playerUnit, () =>
    {
        if (gr._objTransform.OrNull() is not { } model) return;
        EffectMgr.Instance.PlayEffectsByTransform(model, gr.resource.gatherEffectId, model.LocalPosition, playerUnit.LocalEulerAngles, 0, 0);
    });

    /// <summary>Waits, and then acts if both the resource and the unit that works on it are still there.</summary>
    IEnumerator Later(float seconds, int globalId, BaseUnit? worker, Action act)
    {
        var res = GetGatherResByGlobalId(globalId);
        yield return new IdleForSeconds(seconds);
        if (res != null && res == GetGatherResByGlobalId(globalId) && worker is { IsDestroy: false }) act();
    }

    /// <summary>Called when a hero stops gathering. The resource may be gone by now.</summary>
    public void OnStopGatherHandler(BaseUnit? playerUnit, int globalId)
    {
        if (playerUnit == null) return;
        var res = GetGatherResByGlobalId(globalId);
        var isMe = playerUnit.Pid == Data.myId;
        // This may be the server's late answer to an earlier blow, which must not end the opening of a box.
        if (isMe && IsOpening && globalId != MyType3GatherResGlobalId) return;
        if (!Data.IsInPvpRaid) playerUnit.StateMachine.RemoveState(res is { IsBox: true } ? Row.SingSkill : Row.GatherS);
        if (isMe) EndOwnGather(playerUnit);
        if (res is not { IsBox: true, resource.Row: { } row }) return;
        if (!string.IsNullOrEmpty(row.GatherAudio)) AudioManager.Instance.StopOtherAudio(row.GatherAudio);
        playerUnit.AnimationControl.FadeOrStopAction(row.PlayerAct, ActionFade, true);
        if (isMe && res.IsOpen) res.ShowContents();
    }

    void EndOwnGather(BaseUnit me)
    {
        GatherCDTime = 0;
        // The ring is closed even if the box is gone by now, or it would stay on the screen.
        if (MyType3GatherResGlobalId != 0 || PanelManager.IsPanelOpened(PanelId.GATHER_PROGRESS)) PanelManager.Close(PanelId.GATHER_PROGRESS);
        MyType3GatherResGlobalId = 0;
        // A hero whose tool has broken puts it away; a hero who still has it keeps it in his hand.
        if (me is not PlayerUnit { userHeroData: { TempWeaponItemId: not 0 } hero } || CheckHasGatherEquip(hero.TempWeaponItemId)) return;
        hero.ResetWeaponMeshRender(me.Pid, false);
        me.ChangeIdleActionAnim(ActionTypes.Idle);
    }

    /// <summary>Called when the server has answered the request to open a box. Ending the hero's state ends the gathering.</summary>
    public void OnType3GatherReponse(int globalId)
    {
        if (GetGatherResByGlobalId(globalId) is not { IsBox: true }) return;
        MyType3GatherResGlobalId = globalId;
        Data.myPlayerUnit?.StateMachine.RemoveState(Row.SingSkill);
    }

    /// <summary>Called when the player's hero stops working on a box, because it is open or he was interrupted.</summary>
    internal void EndOpening(BaseUnit? me)
    {
        CoroutineMgr.Instance.CancelCoroutine(MyType3GatherTimeCoroutine);
        MyType3GatherTimeCoroutine = null;
        OnStopGatherHandler(me, MyType3GatherResGlobalId);
    }
}
