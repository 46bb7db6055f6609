namespace Mox.Units;

public partial class BaseUnit
{
    /// <summary>Whether this is only a model to ride on. It has its rider's id, so destroying it must not delete the data under that id.</summary>
    bool IsMountModel => isMountUnit && ClientData.isVirtualUnit;

    /// <summary>The player's hero keeps his body, since he appears in the next scene too. All other units are gone for good.</summary>
    public override void DestroyUnit(bool noClearData)
    {
        if (!IsMountModel) GatherMgr.Instance.RemoveSceneEntityTransform((long)Pid);
        (MasterMountUnit as BaseUnit ?? this).Unseat();
        FieldEdgeHalf = 0;
        IsDead = true;
        EndEffects();
        CreationHits.Clear();
        CreationHitIntervalTimes.Clear();
        StateMachine.OnDestroyUnit();
        if (State.ActionStateData != null) CancelActionState(0, false, false, false);
        // The player's hero lives on, so an attack that he has begun would hit in the next scene.
        CoroutineMgr.Instance.CancelCoroutine(delayAttackEffectiveCo);
        ClearSkillState(false);
        EndHurt();
        LetGo();
        if (!IsMountModel) CurrentTarget.Forget(Pid);
        if (!noClearData && ClientData.Type != EntityType.Npc && !ClientData.isVirtualUnit) Data.playerUnits.RemoveUnit(Pid);
        LoadCompleteDelay.Cancel();
        ClearAllMoveDelay();
        ClearEnemyActionGroupDelay();
        foreach (var extra in DestroyList) extra.OrNull()?.Object.Destroy();
        DestroyList.Clear();
        RemoveHud();
        dieBehaviour?.deadUnit = null;
        dieBehaviour = null;
        observeRange?.Destroy();
        observeRange = null;
        // The loop runs backwards, since a script may remove itself from the list when it hears that the unit has gone.
        for (var i = scriptList.Count - 1; i >= 0; i--)
            if (i < scriptList.Count) scriptList[i].OnRemove();

        m_MoveOffset = Vector3.Zero;
        currentSpeed = 0;
        if (!State.IsMe || IsMountModel) DestroyBody();
        else Doing.LetGo();
        EndRiding();
    }

    void RemoveHud()
    {
        if (hudController == null) return;
        GuiMgr.Instance.CallLuaUIMgrParamFunction("hudPanel", "DestroyTarget", [Pid]);
        hudController = null;
    }

    void DestroyBody()
    {
        State.ClearSkillGroupActionDelay();
        if (!IsMountModel)
        {
            EventConstants.REMOVE_MAP_UNIT.Send(Pid);
            AudioManager.Instance.ForgetActionAudio(SoundKey);
        }
        SkinMeshRenders.Clear();
        normalShaders.Clear();
        IsDestroy = true;
        AnimationControl.Destroy();
        unitExpression = null;
        effectControl.OnRemove();
        PlayerObj.Object.Destroy();
        foreach (var part in LoadList.Values) part.LoadRes?.Destroy();
        LoadList.Clear();
    }
}
