namespace Mox.Utils;

// Functions for scripts that ask about units, raids, the player's data and the time.
static partial class LuaUtils
{
    const float AskingToLeave = 3;
    const int BattleSkillSlots = 3;

    public static BaseUnit? GetPlayerUnit(string pidStr) => ulong.TryParse(pidStr, out var pid) ? Data.GetPlayerUnit(pid) : null;

    /// <summary>The newest NPC of that kind in the scene.</summary>
    public static Units.Npc.BaseNpc? GetNpc(uint npcId) => GameMgr.Instance.NpcMgr.FindMgr[npcId]?.Value;

    public static void SetUnitModelLoadComplete(BaseUnit unit, ScriptFunction function) =>
        unit.OnLoadCompleteHandler += (_, _) => function.Call(unit);

    public static void SetUnitModelLoadComplete(BaseUnit unit, ScriptFunction function, object? param) =>
        unit.OnLoadCompleteHandler += (_, _) => function.Call(unit, param);

    public static void SetUnitModelLoadCompleteWithParam(BaseUnit unit, ScriptFunction function) => SetUnitModelLoadComplete(unit, function);

    /// <summary>Plays one of the player's hero's effects somewhere else.</summary>
    public static void PlayEffect(uint effectId, Vector3 position) =>
        EffectMgr.Instance.PlayEffectsForUnitId(Data.myId, effectId, Vector3.Zero, false, 0, 0)?.LocalPosition = position;

    public static JqClient.Effect.EffectData? PlayEffectByTransfrom(uint effectId, Vector3 startPt, Transform? parent) =>
        EffectMgr.Instance.PlayEffects(effectId, startPt, parent);

    public static void AskEnterRaid(uint raidId) => LogUtils.Debug("LuaUtils AskEnterRaid");

    public static void TryEnterRaid(uint raidId) => RaidManager.Instance.TryEnterRaid(raidId);

    public static void ExitRaid()
    {
        LogUtils.Debug("ExitRaid");
        MessageManager.SendMessage(EventConstants.SHOW_WAITING_PANEL);
        if (RaidConfig.GetConfig(Data.CurrentRaidId)?.Type == RaidTypes.PvpPrepare) return;
        Data.isAskLeaveRaid = true;
        TimerMgr.Instance.Delay(AskingToLeave, _ => Data.isAskLeaveRaid = false);
        Data.PlayerLeaveRaid?.Invoke();
    }

    /// <summary>Stores the player's skills on this client. Despite its name, it sends nothing to the server.</summary>
    public static void SendServerSkillMastery(uint[] battleSkills, uint[] upgradeSkillGroups, uint[] passiveSkillGroups)
    {
        var skills = Data.myPlayerInfo.InfoSkill;
        for (var i = 0; i < BattleSkillSlots; i++)
        {
            var slot = skills.BattleSkillArray[i] ??= new();
            slot.BaseSkillGroupId = battleSkills[i];
            slot.UpgradeSkillGroupId = upgradeSkillGroups[i];
        }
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

    public static List<uint> FetchRandomNameConfigByGroup(uint group) => [.. RandomNameConfig.All.Where(row => row.Group == group).Select(row => row.Id)];

    /// <summary>The server's time of day: hour, minute and second.</summary>
    public static int[] GetServerTime()
    {
        var now = Data.GetServerDateTime();
        return [now.Hour, now.Minute, now.Second];
    }

    /// <summary>The revision of the packaged data.</summary>
    public static int GetBundleSvn() => GameMgr.Instance.localInfo?.bundlesvn ?? 0;

    public static ulong DelayCallBack(float delayTime, Action<object?> callBack) => TimerMgr.Instance.Delay(delayTime, callBack);

    // Scripts of other worlds may use these to decide whether to show the touch controls. They always should, since the mouse works them too.
    public static bool IsOnPhone() => true;
    public static bool IsOnAndroid() => true;
}
