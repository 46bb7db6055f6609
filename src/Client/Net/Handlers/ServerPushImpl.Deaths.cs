namespace Mox.Network;

// Handles the deaths of units, and revives the player's hero.
partial class ServerPushImpl
{
    const string StarvedText = "1000075", OwnHandText = "1000076", KillText = "1000870";

    /// <summary>For this many seconds after being revived, the hero is in low spirits.</summary>
    const int JustWoken = 30;

    enum DeathCause { Killed, Starved, OwnHand }

    public void OnSyncUnitDead(SocketConnectEventArgs e) => e.Use<S2C_syncUnitDead>(OnSyncUnitDead);

    double lastKill = double.NegativeInfinity;

    /// <summary>
    /// Lets the hero comment on a kill, unless it was a harmless animal. A boss or a quick series gets its own remark, if he has one; otherwise he
    /// says what he says about any kill.
    /// </summary>
    void RemarkOnKill(BaseUnit dead)
    {
        const double Quickly = 3;
        if (dead.ClientData.Type == EntityType.Player) Says(ChatConfig.KILL_PLAYER);
        if (dead is not EnemyUnit { isBoss: var isBoss } || Foes.IsHarmlessKind(dead)) return;
        var isQuick = Clock.Time - lastKill < Quickly;
        lastKill = Clock.Time;
        if (!(isBoss && Says(ChatConfig.KILL_BOSS) || isQuick && Says(ChatConfig.MULTI_KILL))) Says(ChatConfig.KILL_MONSTER);

        static bool Says(uint chatId) => Controller.ChatBubbleController.Instance.ShowChatBubble(chatId);
    }

    public void OnSyncUnitDead(S2C_syncUnitDead response)
    {
        if (Data.GetPlayerUnit((ulong)response.theDeadId) is not { } dead) return;
        var killer = Data.GetPlayerUnit((ulong)response.killerId);
        if ((ulong)response.killerId == Data.myId && dead.Pid != Data.myId) RemarkOnKill(dead);
        if (dead.Pid == Data.myId) OnOwnDeath(dead, killer, (uint)response.killerConfigId);
        FightManager.UnitDeadEffect(dead);
        if (dead.CanUseRes)
        {
            LastBlow.Instance.Fell(dead);
            // Entering this state removes the dead unit's health bar and hit box, and ends its cast.
            dead.State.EnterDead(false);
        }
        if (dead is EnemyUnit)
        {
            RaidDropMgr.Instance.EnmeyDie(dead);
            // The kill counts towards the player's goal even if his pet or a stranger struck last, but not if another player did.
            if (killer?.ClientData.Type != EntityType.Player || killer.Pid == Data.myId) Controller.GuideController.Instance.Count(GoalKind.Beat, (int)dead.ClientData.SubType);
        }
        CollisionManager.Instance.RemoveMoveUnit(dead.Pid);
        if (!dead.IsDestroy) dead.ForceStopChangeDirection();
        if (killer != dead && killer?.ClientData.Type == EntityType.Player && dead.ClientData.Type == EntityType.Player)
        {
            var news = LanguageString.GetLang(KillText, [Label.Plain(killer.ClientData.Name), Label.Plain(dead.ClientData.Name)]);
            GuiMgr.Instance.CallLuaUIMgrParamFunction("pvpNoticePanel", "AddPVPNotice", [news]);
        }
        // Where players meet, the server itself tells the client that the unit's state has changed.
        if (!Data.IsInPvpRaid) dead.StateMachine.RaiseEvent(UnitState.Death);
    }

    void OnOwnDeath(BaseUnit me, BaseUnit? killer, uint killerConfig)
    {
        Doing.Stop();
        CountOwnDeath(killed: killer != me);
        Build.BuildModeMgr.Instance.OnDie();
        var heroId = Data.myProfile?.mainHeroId ?? 0;
        var (cause, text) = killer == me ? OwnFault(heroId) : (DeathCause.Killed, KillerName(killer, killerConfig));
        var fall = me.ModelCfg is { DeadAction: not 0 and var action } ? me.AnimationControl.GetAnimationTime(action) : 0;
        me.FallsUntil = Clock.Time + fall;
        var survived = TimeUtils.GetTimeSymbolDesc2(Data.SurvivalPeriod);
        CoroutineMgr.Instance.StartCoroutine(DelayShowDeadUI(fall, text, survived, (int)cause, Data.DeadCount));
        if (JobConfig.GetConfig((uint)heroId) is not { } job) return;
        if (JobStateConfig.GetConfig(job.JobStateID)?.DeathAudios is { Length: > 0 } cry) AudioManager.Instance.PlayDeathCry(cry);
    }

    static (DeathCause, string) OwnFault(int heroId) => HeroMgr.Instance.GetHero(heroId) is { hunger: <= 0 } or { thirst: <= 0 }
        ? (DeathCause.Starved, LanguageString.GetLang(StarvedText))
        : (DeathCause.OwnHand, LanguageString.GetLang(OwnHandText));

    /// <summary>The killer's name. A killer who has left the scene is still known by its row in the enemy table.</summary>
    static string KillerName(BaseUnit? killer, uint config)
    {
        if (killer != null) return Label.Plain(killer.ClientData.Name);
        return EnemyConfig.GetConfig(config) is { } row ? LanguageString.GetLang($"{row.Name}") : "";
    }

    /// <summary>Counts the hero's death. A new player gets help after the first few deaths of each kind.</summary>
    static void CountOwnDeath(bool killed)
    {
        Data.DeadCount++;
        if (killed) Data.KilledDeadCount++;
        else Data.SelfDeadCount++;
        Data.IsFirstTimesKilledDead = killed && Data.KilledDeadCount <= GameConfig.NewbieKilledRewardTimes;
        Data.IsFirstTimesSelfDead = !killed && Data.SelfDeadCount <= GameConfig.NewStarvedRewardTimes;

        if (RaidConfig.GetConfig(Data.CurrentRaidId) is not { TakesThings: true }) return;
        Data.RaidDeadCount++;
        if (!Data.IsFirstTimesKilledDead && !Data.IsFirstTimesSelfDead)
            Data.isFirstPickBodyTip = Data.RaidDeadCount <= GameConfig.PickBodyHint;
    }

    /// <summary>Opens the death panel after the player has seen the hero fall.</summary>
    public IEnumerator DelayShowDeadUI(float delayTime, string killerStr, string survivalPeriod, int deadType, int deadCount)
    {
        // The hero falls in slow motion, so game time counts.
        yield return new WaitSeconds(delayTime);
        // A new login may have revived the hero during the delay.
        if (Data.myPlayerUnit is not { IsDead: true }) yield break;
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
        NoticeUIMsgQueue.Instance?.Clear();
        var showClear = Prefs.GetInt(PlayerPrefsKeyConstants.IS_DEATH_ED) == 0 && RaidUtils.CheckInHomeRaid(Data.CurrentRaidId);
        // A player who is hammering a key in the fight mustn't close this panel before reading it.
        Sight.NoteStray();
        PanelManager.CheckShow(PanelId.DEAD, new object?[] { killerStr, survivalPeriod, deadType, deadCount, showClear ? 1 : 0 });
        Prefs.SetInt(PlayerPrefsKeyConstants.IS_DEATH_ED, 1);
    }

    /// <summary>Revives the player's hero where he lies.</summary>
    public void OnSyncPlayerRevive(SocketConnectEventArgs e) => e.Use<S2C_syncRevive>(revival =>
    {
        HeroMgr.Instance.UpdateUserHero(revival.mainHero);
        if (Data.myPlayerUnit is { } me)
        {
            // If the hero stayed in the dead state, he would count as alive but lie on the ground, unable to move.
            me.State.LeaveDead(false);
            me.StateMachine.RemoveState(UnitStateConfig.TwoDimRow.DeadS);
        }
        // The interface was hidden for the death panel.
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
        EventConstants.PLAYER_HP_CHANGE.Send();
        EventConstants.PLAYER_REVIVE_UPDATE.Send();
        EventConstants.MESSAGE_HERO_EQUIP_UPDATE.Send();
        AudioManager.Instance.PlayPlayerAudio(CommonAudioConstants.PLAYER_REVIVE);
    });

    /// <summary>Receives how often the hero has died so far. If he has just been revived, he remarks on his low spirits.</summary>
    public void OnInitMyDeadInfo(SocketConnectEventArgs e) => e.Use<S2C_syncUnitDead>(deaths =>
    {
        Data.DeadCount = deaths.deadCount;
        Data.KilledDeadCount = deaths.killedDeadCount;
        Data.SelfDeadCount = deaths.selfDeadCount;
        Data.SurvivalPeriod = deaths.survivalPeriod;
        Data.RaidDeadCount = deaths.raidDeadCount;
        if (deaths is { deadCount: > 0, survivalPeriod: < JustWoken }) HeroMgr.RemarkWhenSeen(ChatConfig.LOW_MIND);
    });
}
