using System.Linq;
using JqClient.Engine;
using Mox.Engine;
using Mox.Manager;

namespace Mox.Utils;

// Units, raids, player data and time, for scripts.
static partial class LuaUtils
{
    const int PvpPrepare = 7;

    static GameDataMgr Data => GameDataMgr.Instance;

    public static BaseUnit? GetPlayerUnit(string pidStr) => ulong.TryParse(pidStr, out var pid) ? Data.GetPlayerUnit(pid) : null;

    /// <summary>The newest of that kind.</summary>
    public static Units.Npc.BaseNpc? GetNpc(uint npcId) => GameMgr.Instance.NpcMgr.FindMgr[npcId]?.Value;

    public static void SetUnitModelLoadComplete(BaseUnit unit, ScriptFunction function) => unit.OnLoadCompleteHandler += (_, _) => function.Call(unit);
    public static void SetUnitModelLoadComplete(BaseUnit unit, ScriptFunction function, object? param) => unit.OnLoadCompleteHandler += (_, _) => function.Call(unit, param);
    public static void SetUnitModelLoadCompleteWithParam(BaseUnit unit, ScriptFunction function) => SetUnitModelLoadComplete(unit, function);

    // TODO EffectMgr.PlayEffectsForUnitId: PlayEffect(effectId, position)
    // TODO BaseEffectMgr.PlayEffects: PlayEffectByTransfrom(effectId, startPt, parent)

    public static void AskEnterRaid(uint raidId) => LogUtils.Debug("LuaUtils AskEnterRaid");

    public static void TryEnterRaid(uint raidId) => RaidManager.Instance.TryEnterRaid(raidId);

    public static void ExitRaid()
    {
        LogUtils.Debug("离开副本 ExitRaid");
        MessageManager.SendMessage(EventConstants.SHOW_WAITING_PANEL);
        if (RaidConfig.GetConfig(Data.CurrentRaidId)?.Type == PvpPrepare) return;
        Data.isAskLeaveRaid = true;
        TimerMgr.Instance.Delay(3, _ => Data.isAskLeaveRaid = false);
        Data.PlayerLeaveRaid?.Invoke();
    }

    /// <summary>Stores the own player's skills; nothing is sent.</summary>
    public static void SendServerSkillMastery(uint[] battleSkills, uint[] upgradeSkillGroups, uint[] passiveSkillGroups)
    {
        var skills = Data.myPlayerInfo.InfoSkill;
        for (var i = 0; i < 3; i++)
            (skills.BattleSkillArray[i]!.BaseSkillGroupId, skills.BattleSkillArray[i]!.UpgradeSkillGroupId) = (battleSkills[i], upgradeSkillGroups[i]);
        skills.PassiveSkillArray = passiveSkillGroups;
    }

    public static uint GetNextLevelSkill(uint skillId) => 0;

    public static uint GetWeaponEnhanceId(uint weaponId)
    {
        var equipment = Data.myPlayerInfo.InfoEquip;
        if (weaponId == equipment.MainWeaponId) return equipment.MainWeaponEnhanceId;
        var at = equipment.SubWeaponIdList.IndexOf(weaponId);
        return at < 0 ? 0 : equipment.SubWeaponEnhanceIdList[at];
    }

    public static string GetEquipmentAttrDesciption(uint equipmentId) => "";

    public static uint[] FetchJobConfigIDs() =>
        [.. Enumerable.Range(0, JobConfig.count).Select(row => ConfigLoader.JobConfigTable!.GetUInt(ConfigLoader.JobConfigIdIndex, row))];

    public static List<uint> FetchRandomNameConfigByGroup(uint group) =>
        [.. Enumerable.Range(0, RandomNameConfig.count).Select(ConfigLoader.GetRandomNameConfigByIndex).Where(row => row.Group == group).Select(row => row.Id)];

    /// <summary>Hour, minute and second.</summary>
    public static int[] GetServerTime() => Data.GetServerDateTime() is var now ? [now.Hour, now.Minute, now.Second] : [];

    /// <summary>The revision of the packaged data.</summary>
    public static int GetBundleSvn() => GameMgr.Instance.localInfo?.bundlesvn ?? 0;

    public static ulong DelayCallBack(float delayTime, Action<object?> callBack) => TimerMgr.Instance.Delay(delayTime, callBack);

    public static bool IsOnPhone() => true;
    public static bool IsOnAndroid() => true;
}
