namespace Mox.Manager;

public enum RaidMode { Normal = 1, Elite = 2 }

/// <summary>Knows which raids belong to each chapter, and which of them the player can enter.</summary>
public sealed class RaidManager : Singleton<RaidManager>
{
    /// <summary>The type of the raids that belong to a chapter.</summary>
    const uint Chaptered = 1;

    readonly Dictionary<uint, List<uint>> normalChapterRaidMap = [], eliteChapterRaidMap = [];
    readonly HashSet<uint> passRaidSet = [];
    bool isInitialized;

    /// <summary>Reads the chapters from the tables. Until this is called, none is known. It may be called again.</summary>
    public void InitChatperData()
    {
        if (isInitialized) return;
        isInitialized = true;
        foreach (var raid in RaidConfig.All)
        {
            if (raid.Type != Chaptered) continue;
            var chapters = Chapters((RaidMode)raid.Mode);
            if (!chapters.TryGetValue(raid.ChapterId, out var raids)) chapters[raid.ChapterId] = raids = [];
            raids.Add(raid.Id);
        }
    }

    Dictionary<uint, List<uint>> Chapters(RaidMode mode) => mode == RaidMode.Normal ? normalChapterRaidMap : eliteChapterRaidMap;

    public bool HasRaidData(uint chapterId, RaidMode mode) => GetRaidIDList(chapterId, mode) != null;
    public List<uint>? GetRaidIDList(uint chapterId, RaidMode mode) => Chapters(mode).GetValueOrDefault(chapterId);

    /// <summary>Replaces the list of raids that the player has completed.</summary>
    public void UpdateTrackData(PlayerInfoRaid raids)
    {
        passRaidSet.Clear();
        foreach (var chapter in raids.RaidChapterTracks) UpdateTrackData(chapter);
    }

    public void UpdateTrackData(RaidChapterTrack? chapter)
    {
        foreach (var level in chapter?.RaidLevelTracks ?? []) passRaidSet.Add(level.RaidLevelId);
    }

    /// <summary>Takes over the player's progress in the raids from the server.</summary>
    internal void HandleTracks(IEnumerable<map.RaidTrack> tracks)
    {
        InitChatperData();
        var known = Data.myPlayerInfo.InfoRaid;
        known.RaidChapterTracks = [.. tracks.GroupBy(track => RaidConfig.GetConfig((uint)track.raidId)?.ChapterId ?? 0).Select(chapter => new RaidChapterTrack
        {
            RaidChapterId = chapter.Key,
            RaidLevelTracks = [.. chapter.Select(track => new RaidLevelTrack { RaidLevelId = (uint)track.raidId, LevelStarTrack = (RaidLevelStar)track.stars })],
        })];
        UpdateTrackData(known);
        Controller.GuideController.Instance.UpdateAndCheckState();
    }

    /// <summary>How many stars the player has in that raid, from 0 to 3.</summary>
    public int GetRaidStars(uint raidId) => Data.myPlayerInfo.InfoRaid.RaidChapterTracks
        .SelectMany(chapter => chapter.RaidLevelTracks ?? []).Where(level => level.RaidLevelId == raidId)
        .Sum(level => BitOperations.PopCount((uint)level.LevelStarTrack));

    internal static bool HasPassed(RaidLevelTrack level) =>
        (level.LevelStarTrack & (RaidLevelStar.Star1 | RaidLevelStar.Star2 | RaidLevelStar.Star3)) != 0;

    public bool IsRaidPassed(uint raidId) => passRaidSet.Contains(raidId);
    /// <summary>Whether the player has been anywhere besides his home and the map.</summary>
    internal bool HasBeenOut => passRaidSet.Any(id => id != RaidConfig.Home && id != RaidConfig.World);

    /// <summary>Asks the server to let the hero enter the raid. The next scene, or a refusal, comes in a separate message.</summary>
    public void TryEnterRaid(uint raidId)
    {
        LogUtils.Debug("TryEnterRaid", raidId);
        if (CanEnterRaid(raidId)) AskEnterRaid(raidId);
    }

    /// <summary>The map and the player's home can be entered from anywhere; all other raids only from the map.</summary>
    public bool CanEnterRaid(uint raidId)
    {
        if (RaidConfig.GetConfig(raidId) == null)
        {
            LogUtils.Error($"the table Raid has no row {raidId}");
            return false;
        }
        return raidId == RaidConfig.World || raidId == RaidConfig.Home || WorldMapMgr.Instance.CheckCanEnter(raidId);
    }

    internal void AskEnterRaid(uint raidId) =>
        Data.SendData(new EnterRaidReq { raidId = (int)raidId }, ClientRequestId.SCENE_ENTER_RAID, answer =>
        {
            if (answer.IsError) GatherMgr.Instance.JourneyRefused();
        });
}
