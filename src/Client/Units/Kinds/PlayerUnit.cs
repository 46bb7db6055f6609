namespace Mox.Units;

/// <summary>A hero: the player's own or another player's.</summary>
public partial class PlayerUnit : BaseUnit
{
    /// <summary>The hero's record. For another player's hero, it is null until the record arrives.</summary>
    public UserHero? userHeroData;
    public Camera? headViewCamera;

    public PlayerUnit(ClientUnitData c, UserHero? u, UnitStateMachine usm) : base(c, usm)
    {
        userHeroData = u;
        HitBox.Tag = "Player";
        Identify(ColliderType.PLAYER, LayerConstants.Player);
        if (!State.IsMe) CapEffects();
        AddLook(UnitStateConfig.TwoDimRow.FightS, TakeStance);
        if (JobConfig.GetConfig(c.job) is { } job && JobStateConfig.GetConfig(job.JobStateID) is { } jobState) Mass = jobState.Mass;
    }

    public override float GetBodyRadius() => userHeroData?.GetBodyRadius() ?? 0;
    public override uint GetCollisionType() => userHeroData?.GetColliderGroup() ?? 0;
    public override float GetAttack() => userHeroData?.GetAttack() ?? 0;
    public override float GetMagicAttack() => userHeroData?.GetMagicAttack() ?? 0;
    public override float GetDefense() => userHeroData?.GetDefense() ?? 0;
    public override float GetMagicDefense() => userHeroData?.GetMagicDefense() ?? 0;

    /// <summary>The equipment row of the weapon in his hand; 0 with bare hands.</summary>
    public uint GetCurrentWeaponId() => userHeroData?.WeaponId ?? 0;

    public override uint GetCurrentNormalSkill() =>
        GetCurrentWeaponId() is not 0 and var weapon ? EquipConfig.GetConfig(weapon)?.SkillId ?? 0 : userHeroData?.BareHandedSkill ?? 0;

    /// <summary>Recalculates the hero's speed. Call this when he gets on or off a vehicle, or starts or stops sneaking.</summary>
    internal void RenewSpeed()
    {
        if (userHeroData is { } hero) ClientData.Speed = hero.GetMoveSpeed();
    }

    public override void OnHit() => SelectByTap();

    /// <summary>
    /// Switches between the fighting stance and the usual one. The server says when other heroes fight; for the player's own hero, the client's own
    /// data decides.
    /// </summary>
    void TakeStance(bool fights)
    {
        if (IsDead || State.IsMe && fights != ClientData.HasState((uint)UnitStateConfig.TwoDimRow.FightS)) return;
        if (fights) AnimationControl.EnterSkillGroup();
        else AnimationControl.LeaveSkillGroup(false);
    }

    /// <summary>Whether the hero is casting that skill, and pressing again now would continue with the next one.</summary>
    public bool GetInComboSkill(uint skillId)
    {
        if (skillId == 0 || State.ActionStateData?.StateData is not { TriggerSkillId: { } followers } row || row.Id != skillId) return false;
        for (var i = 0; i < followers.Length; i++)
            if (FightManager.checkSkillTrigger(State, i)) return true;
        return false;
    }

    public void SetShadowPlaneColor() => planeMaterial?.Set("_TintColor", GetShadowPlaneColor());

    /// <summary>Puts the hero into the scene, and undoes anything that the last scene did to him.</summary>
    public override void InitReset(bool hasRes)
    {
        base.InitReset(hasRes);
        SetShadowPlaneColor();
        if (!State.IsMe) return;
        if (hasRes) ForgetLastScene();
        Share.RoomMgr.Instance.SetStartPosition(LocalPosition);
        Data.CameraEffectController?.radiaBlue?.Enabled = false;
    }

    void ForgetLastScene()
    {
        AddPlayerPointLight();
        EffectMgr.Init();
        EffectSwitchAlplaShader = false;
        ForgetBuffs();
        if (State.ActionStateData is { } cast && cast.parkourResetPosition != Vector3.Zero) State.StopAllAction(0.1f);
        CancelActionState(0, false, false, false);
        Data.cameraManager?.StopCameraTween();
        Data.cameraManager?.StopCameraAnimation(null, inCamera: false, stopAll: true);
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
    }

    public override void AfterLoadComplete()
    {
        base.AfterLoadComplete();
        if (IsDestroy) return;
        RenewXRay();
        if (State.IsMe) FightManager.CancelSelectSkill();
        if (State.IsMe) AddPlayerPointLight();
        if (State.IsMe) RenewGuideDirection();
        LayRenderersOn(LayerConstants.Player);
        LoadAllQteAnimation(qteActionList);
        // Rider and vehicle load in any order. The one that loads last brings the two together.
        if (Data.GetPlayerUnit(MountPid) is { CanUseRes: true }) RideOnMount(MountPid, true);
        // The player's hero has an agent even where players fight. No other unit has one there.
        if (State.IsMe && CanUseRes && Agent<PlayerAutoAgent>() == null)
            PlayerObj.Object.AddComponent<PlayerAutoAgent>().InitAgent(this, "Player_Auto_Aggressive");
    }

    public override void SetAttacker(BaseUnit? unit)
    {
        if (unit != null) Agent<PlayerAutoAgent>()?.SetAttacker(unit);
    }

    internal override bool HuntsHero => Quarrels.IsFoughtBy(this);

    public override void AddAnimationState()
    {
        if (AnimationControl.MainAnimation == null) AddMainAnimation<PlayerAnimation>();
        AfterAddAnimation();
    }

    /// <summary>Does nothing, since the game has no laser to show, but scripts of other worlds may call it.</summary>
    public void PlayLaserEffect(bool enable, Vector3 aim, bool hit) { }

    public override void RefreshAvatar()
    {
        userHeroData?.RefreshAllEquipMesh(Pid);
        userHeroData?.UpdateActionEquipId();
    }
}

/// <summary>A hero who is controlled by the game and not by a person.</summary>
public partial class RobotUnit : PlayerUnit
{
    public EnemyConfig? enemyConfig;

    public RobotUnit(ClientUnitData c, UserHero? u, UnitStateMachine usm) : base(c, u, usm)
    {
        Identify(ColliderType.ENEMY, LayerConstants.Enemy);
        CapEffects();
        enemyConfig = EnemyConfig.GetConfig(c.SubType);
    }

    public override float GetAttack() => enemyConfig?.Dam ?? 0;
    public override float GetMagicAttack() => enemyConfig?.MagDam ?? 0;
    public override float GetDefense() => enemyConfig?.PhyDef ?? 0;
    public override float GetMagicDefense() => enemyConfig?.MagDef ?? 0;

    public override void AfterLoadComplete()
    {
        base.AfterLoadComplete();
        if (enemyConfig is not { ClientBehaviourTreeName: { } tree } row) return;
        if (tree.StartsWith("Robot_", StringComparison.Ordinal)) AddOnlyAgent<RobotAgent>()?.InitAgent(this, tree);
        else if (tree == "Enemy_Aggressive") AddOnlyAgent<EnemyAgent>()?.InitAgent(this, row, tree);
    }

    public override void SetAttacker(BaseUnit? unit)
    {
        if (unit == null) return;
        Agent<RobotAgent>()?.SetAttacker(unit);
        Agent<EnemyAgent>()?.SetAttacker(unit);
    }

    /// <summary>Whether the stranger is chasing the hero, no matter how long ago they last fought.</summary>
    internal bool ChasesHero => Agent<RobotAgent>()?.Hunts(Data.myPlayerUnit!) == true || Agent<EnemyAgent>()?.Hunts(Data.myPlayerUnit!) == true;
    internal override bool HuntsHero => ChasesHero || base.HuntsHero;
}
