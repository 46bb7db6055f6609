using Mox.GUI;
using System.Globalization;
using common;
using response;

namespace Mox.Manager;

// What the server says about heroes, and what the player notices of it.
public partial class HeroMgr
{
    const float Low = 0.2f;

    public void UpdateUserHero(List<UserHero> heroes) { foreach (var hero in heroes) UpdateUserHero(hero); }

    /// <summary>Merges a pushed record. One that is not known is left out: a push never adds a hero.</summary>
    public void UpdateUserHero(UserHero? rec)
    {
        if (rec == null) return;
        if ((ulong)rec.userId != Data.myId) UpdateOther(rec);
        else if (GetHero(rec.heroId) is { } stored) UpdateOwn(stored, rec);
    }

    void UpdateOwn(UserHero stored, UserHero rec)
    {
        var (oldHp, oldLevel) = (stored.hp, stored.level);
        if (oldHp > 0 && rec.hp > oldHp && rec.level == oldLevel) AudioManager.Instance.PlayPlayerAudio(CommonAudioConstants.HEAL_HP);
        if (CheckIsFirstLowRate(stored.hpMax, stored.hp, rec.hp, Low)) Bubble(ChatConfig.LOW_HP);
        if (CheckIsFirstLowRate((int)stored.hungerMax, stored.hunger, rec.hunger, Low)) Bubble(ChatConfig.C_HUNGRY);
        if (CheckIsFirstLowRate((int)stored.thirstMax, stored.thirst, rec.thirst, Low)) Bubble(ChatConfig.C_THIRSTY);
        if (rec.dirty > 99) Bubble(ChatConfig.SMELLY);
        stored.Update(rec);
        if (stored.level > oldLevel) LevelUp(stored);
        // TODO FurnitureMgr.GetFurnitureCount: the hint about the dog, at home

        EventConstants.PLAYER_INFO_CHANGE.Send(stored.heroId);
        EventConstants.MESSAGE_HERO_UPDATE_STATE.Send();
        UpdateHAndTHUD();
        EventConstants.PLAYER_HP_CHANGE.Send();
        if (oldHp != stored.hp && Data.myPlayerUnit?.hudController is { } hud)
            LuaUtils.CallLuaFunctionWithSelf("RefreshHPOwn", hud, (float)stored.hp / stored.hpMax);
    }

    void UpdateOther(UserHero rec)
    {
        var id = (ulong)rec.userId;
        _otherUserHeroes.GetValueOrDefault(id)?.Update(rec);
        if (Data.GetPlayerUnit(id) is { ClientData.Type: EntityType.Player, hudController: { } hud })
            LuaUtils.CallLuaFunctionWithSelf("RefreshOtherPlayerHP", hud);
        if (id == Data.autoCheckLockUnitId) EventConstants.ENEMY_HP_CHANGE.Send(id.ToString(CultureInfo.InvariantCulture));
    }

    static void Bubble(uint id) { } // TODO ChatBubbleController.ShowChatBubble

    void LevelUp(UserHero hero)
    {
        Bubble(ChatConfig.LEVEL_UP);
        AudioManager.Instance.PlayOtherAudio(CommonAudioConstants.LEVEL_UP);
        AudioManager.Instance.PlayPlayerAudio(CommonAudioConstants.PLAYER_LEVEL_UP);
        if (!PetMgr.Instance.m_AddFirstPetData) PetMgr.Instance.AddFirstPet();
        var level = (uint)hero.level;
        PanelManager.CheckShow(PanelId.LEVEL_UP_PANEL, new object?[] { hero.level, GetLevelUpAddPoints(hero), GetLevelUpUnlockedBluePrintId(level), GetLevelUpUnlockedRaidId(level) });
    }

    /// <summary>Only the step below the mark counts, not staying there.</summary>
    public bool CheckIsFirstLowRate(int max, int currentValue, int newValue, float rate)
    {
        var mark = (int)(max * rate);
        return currentValue >= mark && newValue < mark;
    }

    public uint GetLevelUpAddPoints(UserHero? hero)
    {
        if (hero is not { level: > 1 } || JobConfig.GetConfig((uint)hero.heroId) is not { } job) return 0;
        return JobStateConfig.GetConfig(job.JobStateID)?.Points is { } sums && sums.Length >= hero.level ? sums[hero.level - 1] - sums[hero.level - 2] : 0;
    }

    public List<uint>? GetLevelUpUnlockedBluePrintId(uint level) =>
        Ids(level, BlueprintConfig.count, ConfigLoader.GetBlueprintConfigByIndex, b => b.UnlockType == 1 && b.UnlockNum == level, b => b.Id);

    public List<uint>? GetLevelUpUnlockedRaidId(uint level) =>
        Ids(level, RaidConfig.count, ConfigLoader.GetRaidConfigByIndex, r => r.RequireLevel == level, r => r.Id);

    static List<uint>? Ids<T>(uint level, int count, Func<int, T> row, Predicate<T> fits, Func<T, uint> id)
    {
        if (level == 0) return null;
        var found = new List<uint>();
        for (var i = 0; i < count; i++) if (row(i) is var r && fits(r)) found.Add(id(r));
        return found;
    }

    /// <summary>The result of an equipment change.</summary>
    public void HandleEquipmentPutonOrTakeoff(UserHero? rec)
    {
        if (rec == null) return;
        if ((ulong)rec.userId != Data.myId)
        {
            _otherUserHeroes.GetValueOrDefault((ulong)rec.userId)?.Update(rec);
            return;
        }
        if (GetHero(rec.heroId) is not { } stored) return;
        stored.Update(rec);
        EventConstants.MESSAGE_HERO_EQUIP_UPDATE.Send(stored.heroId);
        Data.myPlayerUnit?.ChangeIdleActionAnim(1001);
        // TODO EquipmentMgr.CheckEquipTip, UserHero.ResetWeaponMeshRender
    }

    /// <summary>Something a unit wore has broken: heard once for a weapon and once for clothes.</summary>
    public void HandleEquipmentBroken(EquipBrokenInfo info)
    {
        const uint equipment = 2, weapon = 6;
        if (Data.playerUnits.GetUnit((ulong)info.playerId) is not BaseUnit { CanUseRes: true }) return;
        var broken = info.equipItemIdList.ConvertAll(id => ItemConfig.GetConfig((uint)id)).FindAll(item => item?.Categry == equipment);
        // TODO EffectMgr.PlayEffectsForUnitId: 53300404 for a weapon, 53300405 for clothes
        if (broken.Exists(item => item!.Type == weapon)) AudioManager.Instance.PlayOtherAudio(CommonAudioConstants.OTHER_WEAPON_BREAK);
        if (!broken.Exists(item => item!.Type != weapon)) return;
        AudioManager.Instance.PlayOtherAudio(CommonAudioConstants.OTHER_CLOTHES_BREAK);
        AudioManager.Instance.PlayPlayerAudio(CommonAudioConstants.PLAYER_CLOTHES_BREAK);
    }

    /// <summary>Hunger and thirst over the own hero. The first call makes his name and bars.</summary>
    public void UpdateHAndTHUD()
    {
        if (Data.myPlayerUnit is not { } me) return;
        if (me.hudController == null) GuiMgr.Instance.CallLuaUIMgrParamFunction("hudPanel", "CreatePlayer", [me]);
        if (me.hudController is { } hud) LuaUtils.CallLuaFunctionWithSelf("RefreshHAndTHUD", hud);
    }

    public string RemoveEnterLineFeed(string text) => text.Replace("\n", "");

    /// <summary>Shorter than 15 bytes; a longer one is refused with a word to the player.</summary>
    public bool CheckNameLengthLegal(string name)
    {
        if (System.Text.Encoding.UTF8.GetByteCount(RemoveEnterLineFeed(name)) < 15) return true;
        GuiMgr.Instance.bubbleMsgPanel?.AddBillBoardMsg((uint)ServerErrorCode.USER_NAME_TOO_LONG);
        return false;
    }

    public void SendChangeNameMessage(string name) =>
        Data.SendData(new request.BuildingReq { stringParam = new request.StringParam { param = RemoveEnterLineFeed(name) } }, Mox.Network.ClientRequestId.CHANGE_USER_NAME);
}
