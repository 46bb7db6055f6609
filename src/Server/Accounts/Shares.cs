using System.Globalization;

namespace Nerrin.Server;

sealed class Shared
{
    public int RewardedAt { get; set; }
}

/// <summary>What brings players to the game: sharing, which is rewarded, and notifications, which are only logged.</summary>
sealed class Shares : Feature
{
    public override void Start()
    {
        On(ClientRequestId.SHARE_REWARD, Reward);
        // Only the notification's number is logged: text from a client could forge log entries.
        On<StringParam>(ClientRequestId.RECORD_PUSH, (player, opened) =>
            World.Log($"{player} came by notification {(uint.TryParse(opened.param, CultureInfo.InvariantCulture, out var id) ? id : 0)}"));
    }

    public override void FillLogin(Player player, LoginResponse reply) => reply.timeShareRewardTs = player.Account.Saved<Shared>().RewardedAt;

    void Reward(Player player)
    {
        var shared = player.Account.Saved<Shared>();
        var interval = GameConfig.ShareRewardRefreshTime;
        Require(shared.RewardedAt < 1 || interval >= 0 && Now.ToUnixTimeMilliseconds() > ((long)shared.RewardedAt + interval) * 1000, Refusals.SharedTooSoon);
        Get<Bags>().Give(player, new Goods { Gold = GameConfig.ShareRewardGold });
        shared.RewardedAt = Seconds;
        player.Send(ServerPushId.SYNC_SHARE_REWARD_SUCCESS, new IntInfo { value = Seconds });
    }
}
