namespace Mox.Manager;

/// <summary>Lets scripts request a ranking from the local server and put it into the <see cref="RankManager"/>.</summary>
public static class RankQuery
{
    /// <summary>
    /// Requests a ranking. The callback gets the ranking's type, its players and its other data. If there are several requests, only the latest callback is
    /// called.
    /// </summary>
    public static void Ask(uint type, Action<uint, List<RankMember>, RankPublishInfo> arrived) =>
        Data.SendData(new IntInfo { value = (int)type }, ClientRequestId.LOCAL_RANKING, e =>
        {
            if (!e.IsError) e.Use<RankingResp>(ranking => arrived((uint)ranking.type, [.. ranking.players.Select(Player)], Info(ranking)));
        });

    static RankPlayer Player(RankedPlayer player) => new() { Pid = (ulong)player.uid, Name = player.name, GuildName = player.clanName, Value = player.value };

    static RankPublishInfo Info(RankingResp ranking) =>
        new() { PublishTime = (uint)Data.GetClientSeconds(), TotalMemberNum = (uint)ranking.total, SelfRank = ranking.ownRank };
}
