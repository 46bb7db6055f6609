namespace Mox.Manager;

// Tells the player what a new level brings.
public partial class HeroMgr
{
    /// <summary>Marks the blueprints in the table that a new level unlocks.</summary>
    internal const uint UnlockedByLevel = 1;
    const int ReportedLevel = 15;

    /// <param name="hero">The hero, who already has the new level.</param>
    void CelebrateLevel(UserHero hero)
    {
        if (hero.level == ReportedLevel) Facebook.FacebookMgr.Instance.LogAppEvent("fb_mobile_level_achieved", "");
        AudioManager.Instance.PlayOtherAudio(CommonAudioConstants.LEVEL_UP);
        AudioManager.Instance.PlayPlayerAudio(CommonAudioConstants.PLAYER_LEVEL_UP);
        Remark(ChatConfig.LEVEL_UP);
        if (!PetMgr.Instance.m_AddFirstPetData) PetMgr.Instance.AddFirstPet();
        var level = (uint)hero.level;
        object?[] summary = [hero.level, GetLevelUpAddPoints(hero), GetLevelUpUnlockedBluePrintId(level), GetLevelUpUnlockedRaidId(level)];
        PanelManager.ShowWhenCalm(PanelId.LEVEL_UP_PANEL, summary);
        // The new level may bring quests. Their dialogues open after the panel with the new level.
        PlayerQuestDataMgr.Instance.OnLevelChange(level);
        Controller.GuideController.Instance.UpdateAndCheckState();
        // The bag may have more room now.
        EventConstants.MESSAGE_RESET_COMMON_BAG_CELL.Send();
    }

    /// <summary>Shows a change of the hero's strength, which counts up or down on the screen.</summary>
    void NoteStrength()
    {
        var (info, now) = (Data.myPlayerInfo.InfoMinor, MainHero?.Strength ?? 0);
        if (now == info.FightCapacity) return;
        var isFirst = info.FightCapacity == 0;
        StrengthBefore = isFirst ? now : info.FightCapacity;
        info.FightCapacity = now;
        if (!isFirst) NoticeUIMsgQueue.Instance?.CheckShowQueue(NoticeUIMsgQueueType.FIGHT_CAPACITY_CHANGE);
    }

    /// <summary>The strength before the last change, for a panel that opens afterwards.</summary>
    internal uint StrengthBefore { get; private set; }

    /// <summary>The points gained with the hero's current level. The table holds the totals.</summary>
    public uint GetLevelUpAddPoints(UserHero? hero)
    {
        if (hero is not { level: > 1 and var level } || JobConfig.GetConfig((uint)hero.heroId) is not { } job) return 0;
        if (JobStateConfig.GetConfig(job.JobStateID)?.Points is not { } totals || totals.Length < level) return 0;
        return totals[level - 1] - totals[level - 2];
    }

    /// <summary>The blueprints that a level unlocks; null for level 0.</summary>
    public List<uint>? GetLevelUpUnlockedBluePrintId(uint level) =>
        level == 0 ? null : [.. BlueprintConfig.All.Where(row => row.UnlockType == UnlockedByLevel && row.UnlockNum == level).Select(row => row.Id)];

    /// <summary>The raids that a level opens; null for level 0.</summary>
    public List<uint>? GetLevelUpUnlockedRaidId(uint level) => level == 0 ? null : [.. RaidConfig.All.Where(row => row.RequireLevel == level).Select(row => row.Id)];
}
