namespace Mox.Manager;

// Updates heroes from the server's pushes, and tells the player what has changed.
public partial class HeroMgr
{
    /// <summary>Below this share of its maximum, the hero complains about a value.</summary>
    const float Low = 0.2f;

    /// <summary>From this much dirt on, the hero smells.</summary>
    const int Smelly = 100;

    public void UpdateUserHero(List<UserHero> heroes) => heroes.ForEach(UpdateUserHero);

    /// <summary>Updates a hero from a pushed record. Records of unknown heroes are ignored.</summary>
    public void UpdateUserHero(UserHero? rec)
    {
        if (rec == null || Stored(rec) is not { } stored) return;
        if (IsOwn(rec)) UpdateOwn(stored, rec);
        else UpdateOther(stored, rec);
    }

    void UpdateOwn(UserHero stored, UserHero rec)
    {
        var hpChanged = rec.hp != stored.hp;
        var rose = rec.level > stored.level;
        RemarkOnChange(stored, rec);
        stored.Update(rec);
        if (!rose) NoteStrength();
        else
        {
            CelebrateLevel(stored);
            // The change of strength is shown a second later, since the notice of the new level comes first.
            TimerMgr.Instance.Delay(1, _ => NoteStrength());
        }
        if (MissesADog(stored)) Remark(ChatConfig.DOGHINT);

        EventConstants.PLAYER_INFO_CHANGE.Send(stored.heroId);
        EventConstants.MESSAGE_HERO_UPDATE_STATE.Send();
        UpdateHAndTHUD();
        EventConstants.PLAYER_HP_CHANGE.Send();
        if (hpChanged && Data.myPlayerUnit?.hudController is { } hud)
            LuaUtils.CallLuaFunctionWithSelf("RefreshHPOwn", hud, (float)stored.hp / stored.hpMax);
    }

    static void UpdateOther(UserHero stored, UserHero rec)
    {
        var isRenamed = rec.name != stored.name;
        stored.Update(rec);
        var id = (ulong)rec.userId;
        if (Data.GetPlayerUnit(id) is { ClientData.Type: EntityType.Player } unit)
        {
            if (isRenamed)
            {
                unit.ClientData.Name = stored.name = rec.name;
                WorldMapMgr.Instance.NoteName(rec);
                unit.TellHud("RefreshName");
            }
            unit.TellHud("RefreshOtherPlayerHP");
        }
        if (id == CurrentTarget.Ring) EventConstants.ENEMY_HP_CHANGE.Send(id.ToString(CultureInfo.InvariantCulture));
    }

    static bool MissesADog(UserHero hero)
    {
        const int Kennel = 10030012;
        return RaidUtils.CheckInHomeRaid(Data.CurrentRaidId) && hero.level >= GameConfig.PetBtnUnlockLevel
            && FurnitureMgr.Instance.GetFurnitureCount(Kennel) == 0 && PetMgr.Instance.GetMyPet(PetMgr.TruePetEnemyCfgId) == null;
    }

    void RemarkOnChange(UserHero before, UserHero after)
    {
        var isHealed = before.hp > 0 && after.hp > before.hp && after.level == before.level;
        if (isHealed) AudioManager.Instance.PlayPlayerAudio(CommonAudioConstants.HEAL_HP);
        RemarkOnHealth(before, after.hp);
        if (after.thirst > before.thirst && after.thirst >= before.thirstMax) RemarkWhenSeen(ChatConfig.TOILET);
        else if (before.hp > 0 && after.hunger > before.hunger) RemarkWhenSeen(ChatConfig.EAT_FOOD);
        else if (isHealed) RemarkWhenSeen(ChatConfig.GET_HEAL);
        RemarkOnLow(ChatConfig.C_HUNGRY, (int)before.hungerMax, before.hunger, after.hunger);
        RemarkOnLow(ChatConfig.C_THIRSTY, (int)before.thirstMax, before.thirst, after.thirst);
        if (after.dirty >= Smelly) Remark(ChatConfig.SMELLY);
        else if (after.dirty < before.dirty) Remark(ChatConfig.BATH);
    }

    /// <summary>Makes the hero complain when his health gets low, but not when he dies. Must be called before his record changes.</summary>
    internal void RemarkOnHealth(UserHero before, int hp)
    {
        if (hp > 0) RemarkOnLow(ChatConfig.LOW_HP, before.hpMax, before.hp, hp);
    }

    /// <summary>Makes the hero complain when a value gets low, but only while it still is.</summary>
    void RemarkOnLow(uint chatId, int max, int before, int now)
    {
        if (CheckIsFirstLowRate(max, before, now, Low)) Remark(chatId);
        else if (now >= (int)(max * Low)) Controller.ChatBubbleController.Instance.TakeBack(chatId);
    }

    /// <summary>Shows a line of the chat table in a bubble over the hero.</summary>
    static void Remark(uint chatId) => Controller.ChatBubbleController.Instance.ShowChatBubble(chatId);

    /// <summary>Shows a line of the chat table as soon as the player can see the hero, since a window may be covering him.</summary>
    public static void RemarkWhenSeen(uint chatId) => Controller.ChatBubbleController.Instance.ShowWhenSeen(chatId);

    /// <summary>Whether the value now falls below the given share of its maximum. False if it was already below.</summary>
    public bool CheckIsFirstLowRate(int max, int currentValue, int newValue, float rate)
    {
        var mark = (int)(max * rate);
        return currentValue >= mark && newValue < mark;
    }

    /// <summary>Shows hunger and thirst above the player's hero. The first call also creates his name and bars.</summary>
    public void UpdateHAndTHUD()
    {
        if (Data.myPlayerUnit is not { } me) return;
        if (me.hudController == null) GuiMgr.Instance.CallLuaUIMgrParamFunction("hudPanel", "CreatePlayer", [me]);
        if (me.hudController is { } hud) LuaUtils.CallLuaFunctionWithSelf("RefreshHAndTHUD", hud);
    }
}
