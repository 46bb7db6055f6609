namespace Mox.Manager;

/// <summary>Stores the rankings that scripts have requested, by <see cref="RankType"/>, until the scene changes.</summary>
public sealed class RankManager : Singleton<RankManager>
{
    internal bool isPubInfoDirty = true;
    internal readonly Dictionary<uint, bool> isRankDataDirty = Enum.GetValues<RankType>().ToDictionary(type => (uint)type, _ => true);

    readonly Dictionary<uint, List<RankPlayer>> playerInfoListDict = [];
    Dictionary<uint, RankPublishInfo> pubInfoDict = [];
    uint currentType = (uint)RankType.PlayerLevel;

    public uint CurrentType { get => currentType; set => currentType = value; }

    public bool ShouldRefreshPanel(uint rankType) => rankType == currentType;

    public RankPublishInfo? GetPubInfo(uint type) => pubInfoDict.GetValueOrDefault(type);

    public List<RankPlayer>? GetPlayerInfos(uint type) => playerInfoListDict.GetValueOrDefault(type);

    /// <summary>Whether scripts should request the ranking again.</summary>
    public bool TryGetNewData(uint type) => isRankDataDirty.GetValueOrDefault(type, true);

    public void SetDataDirty(bool isDirty)
    {
        isPubInfoDirty = isDirty;
        foreach (var type in isRankDataDirty.Keys.ToArray()) isRankDataDirty[type] = isDirty;
    }

    /// <summary>Sets the data of all rankings. This object keeps the given dictionary, not a copy.</summary>
    public void UpdatePubInfo(Dictionary<uint, RankPublishInfo> pubInfoDict)
    {
        isPubInfoDirty = false;
        this.pubInfoDict = pubInfoDict;
    }

    public void UpdatePlayerInfoList(uint type, List<RankMember?> playerInfoList)
    {
        isRankDataDirty[type] = false;
        var players = new List<RankPlayer>(playerInfoList.Count);
        foreach (var member in playerInfoList)
        {
            if (member is RankPlayer player) players.Add(player);
            else LogUtils.Error("an entry of the ranking isn't a player");
        }
        playerInfoListDict[type] = players;
    }

    public void Clear()
    {
        SetDataDirty(true);
        pubInfoDict.Clear();
        playerInfoListDict.Clear();
    }
}
