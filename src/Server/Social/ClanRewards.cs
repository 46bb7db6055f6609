using System.Globalization;

namespace Nerrin.Server;

/// <summary>When the player can take the next reward. It is saved with his account, so that changing clans earns no second one.</summary>
sealed class ClanRewardTaken
{
    public int Until { get; set; }
}

/// <summary>A reward that every member of a clan may take once a day.</summary>
sealed class ClanRewards : Feature
{
    const int Day = 86400, Waits = 1, Taken = 2;

    /// <summary>When the next day of rewards begins. Then all members are told that a new reward waits for them.</summary>
    int toldUntil;

    /// <summary>When the next day of rewards begins.</summary>
    public int Next
    {
        get
        {
            var start = TimeSpan.TryParse(GameConfig.ClanRefreshTime, CultureInfo.InvariantCulture, out var time) ? (int)time.TotalSeconds : 0;
            return Seconds + Day - (Seconds - start) % Day;
        }
    }

    public override void Start()
    {
        On(ClientRequestId.CLAN_GET_REWARD, Take);
        Listen<ClanJoined>(joined => Tell(joined.Player));
    }

    public override void AfterLogin(Player player) => TellIfMember(player);

    public override void Tick()
    {
        if (Seconds < toldUntil) return;
        toldUntil = Next;
        foreach (var player in World.Players) TellIfMember(player);
    }

    bool WaitsFor(Player player) => Seconds >= player.Account.Saved<ClanRewardTaken>().Until;

    void Take(Player player)
    {
        Require(Get<Clans>().Of(player.Uid) != null, Refusals.InNoClan);
        Require(WaitsFor(player), Refusals.RewardIsTaken);
        Get<Bags>().Give(player, Goods.Parse(GameConfig.ClanDayGift));
        player.Account.Saved<ClanRewardTaken>().Until = Next;
        Tell(player);
    }

    void TellIfMember(Player player)
    {
        if (Get<Clans>().Of(player.Uid) != null) Tell(player);
    }

    void Tell(Player player) => player.Send(ServerPushId.CLAN_REWARD_FLAG, new IntArrayInfo { array = { WaitsFor(player) ? Waits : Taken, Next } });
}
