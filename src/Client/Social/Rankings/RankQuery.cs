using System.Linq;
using common;
using Mox.Network;
using response;

namespace Mox.Manager;

/// <summary>How the scripts fetch a ranking from the local server, to put it into the <see cref="RankManager"/>.</summary>
public static class RankQuery
{
    /// <summary>The listener gets a ranking's type, its players and the rest; it replaces the last one, also for answers on their way.</summary>
    public static void Ask(uint type, Action<uint, List<RankMember>, RankPublishInfo> arrived) =>
        GameDataMgr.Instance.SendData(new IntInfo { value = (int)type }, ClientRequestId.LOCAL_RANKING, e =>
        {
            if (!e.IsError) e.Use<RankingResp>(ranking => arrived((uint)ranking.type, [.. ranking.players.Select(Player)], Info(ranking)));
        });

    static RankPlayer Player(RankedPlayer player) => new() { Pid = (ulong)player.uid, Name = player.name, GuildName = player.clanName, Value = player.value };

    static RankPublishInfo Info(RankingResp ranking) =>
        new() { PublishTime = (uint)GameDataMgr.Instance.GetClientSeconds(), TotalMemberNum = (uint)ranking.total, SelfRank = ranking.ownRank };
}
