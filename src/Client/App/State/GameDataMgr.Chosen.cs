namespace Mox.Engine;

// Which units can be targeted, how the ring is shown, and where a skill is aimed. CurrentTarget decides which unit has the ring.
partial class GameDataMgr
{
    const uint TargetNpc = 2;

    static bool IsTaunted(BaseUnit? unit) =>
        unit is { CanUseRes: true } && unit.ClientData.HasState((uint)UnitStateConfig.TwoDimRow.TauntS);

    public bool CheckTargetCanChoose(ulong id)
    {
        if (id == 0) return true;
        if (id == CurrentTarget.Chosen) return false;
        if (playerUnits[id] is BaseUnit unit)
        {
            var isEnemy = unit.ClientData.Type is EntityType.Enemy or EntityType.EnemyPiece;
            if (isEnemy && EnemyConfig.GetConfig(unit.ClientData.SubType) is not { CanChoose: true }) return false;
            return !IsTaunted(myPlayerUnit);
        }
        return GetUnit(id) is BaseUnit npc && GeneralNpcConfig.GetConfig(npc.ClientData.SubType) is { CanChoose: true, Type: not TargetNpc };
    }

    /// <summary>Lets an NPC that is no longer the target turn back to where it looked before.</summary>
    public void OnMouseClickTargetChange(ulong newId)
    {
        if (!playerUnits.ContainsKey(CurrentTarget.Chosen) && GetUnit(CurrentTarget.Chosen) is { } npc)
            npc.Motor.FacingDirection = BaseUnitUtils.GetVectorByAngleY(npc.baseClientData.rotateY);
        if (newId != 0 && GetUnit(newId) == null) LogUtils.Error($"the chosen target, unit {newId}, isn't in the scene");
    }

    /// <summary>Moves the ring from one unit to another, and shows the new one's health; 0 means no unit.</summary>
    internal void ShowRing(ulong from, ulong to)
    {
        var (old, now) = (GetPlayerUnit(from), GetPlayerUnit(to));
        if (old is { CanUseRes: true }) old.ShowClickEffect(false);
        if (now is { CanUseRes: true })
        {
            EventConstants.ENEMY_HP_CHANGE.Send(to.ToString(CultureInfo.InvariantCulture));
            now.ShowClickEffect(true);
        }
        else if (old is { CanUseRes: true, IsDead: true }) CoroutineMgr.Instance.StartCoroutine(DelayHideEnemyHpPanel());
        else EventConstants.ENEMY_HP_CHANGE.Send(0);
    }

    /// <summary>Hides the enemy's health bar a moment after its death, so that the player still sees what the last hit did.</summary>
    public IEnumerator DelayHideEnemyHpPanel()
    {
        yield return new IdleForSeconds(0.5f);
        if (CurrentTarget.Ring == 0) EventConstants.ENEMY_HP_CHANGE.Send(0);
    }

    /// <summary>The point at which a skill is aimed. A taunted hero can only aim at himself.</summary>
    public Vector3 SkillMouseWorldPosition
    {
        get => skillMouseWorldPosition;
        set => skillMouseWorldPosition = IsTaunted(myPlayerUnit) ? myPlayerUnit!.LocalPosition : value;
    }

    /// <summary>Takes a movement of the aiming stick: its direction on the screen, and how far it is pushed.</summary>
    public void SetMousePositionAndDir(Vector2 currentDir, float c, bool isKeyDown)
    {
        const float UsualReach = 4, AlmostAll = 0.99f, ScreenTurn = 90.001f;
        currentDirMagnitude = c;
        if (myPlayerUnit is not { CanUseRes: true } me) return;
        if (isKeyDown && FightManager.CurrentSkillCircle != 0) FightManager.SetSkillProjectPosition(FightManager.CurrentSkillCircle);
        var horizon = cameraManager?.cameraHorizonAngle ?? 0;
        if (currentDir == Vector2.Zero)
        {
            var ahead = BaseUnitUtils.GetVectorByAngleY(me.LocalEulerAngles.Y + horizon + ScreenTurn) * 0.1f;
            currentDir = new Vector2(ahead.X, ahead.Z);
        }
        var direction = BaseUnitUtils.GetVectorByAngleY(BaseUnitUtils.GetAngleYByDirection(currentDir) - ScreenTurn - horizon);
        var reach = FightManager.Projector is { skillRange: > 0 and var range } ? range : UsualReach;
        var share = FightManager.Projector is { isFixedRange: true } ? AlmostAll : currentDir.Length();
        SkillMouseWorldPosition = me.LocalPosition + direction * (reach * share);
        skillMouseDirection = Angles.ToEuler(Angles.Look((SkillMouseWorldPosition - me.LocalPosition) with { Y = 0 }, Vector3.UnitY));
    }
}
