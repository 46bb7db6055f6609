/*
 * Fixes one time at the player's welcome, when the last reward unlocks, and counts back from it a
 * day at a time for the others. Claims go strictly in list order, so the number claimed is also
 * the index of the next reward.
 */
using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

sealed class SevenDays
{
    public int LastUnlocksAt { get; set; }
    public int Claimed { get; set; }
}

/// <summary>A reward for each of a player's first seven days. If he misses a day, he can still claim its reward later.</summary>
sealed class FirstWeek : Feature
{
    const int Day = 86400;

    static uint[] Rewards => GameConfig.SevenDaysLoginList;

    public override void Start() => On(ClientRequestId.SEVEN_DAY_REWARD, Claim);

    public override void Welcome(Account account) => account.Saved<SevenDays>().LastUnlocksAt = Seconds + (Rewards.Length - 1) * Day;

    public override void AfterLogin(Player player)
    {
        var week = player.Account.Saved<SevenDays>();
        player.Send(ClientRequestId.SEVEN_DAY_REWARD, new Day7Status { ts = week.LastUnlocksAt, dd = week.Claimed });
    }

    void Claim(Player player)
    {
        var week = player.Account.Saved<SevenDays>();
        var later = Rewards.Length - 1 - week.Claimed;
        // With seven rewards and two claimed, later is 4, so the third unlocks four days before
        // the last. Once all are claimed, later is -1 and the claim is refused before Rewards is
        // read past its end.
        Require(later >= 0 && Seconds >= week.LastUnlocksAt - later * Day, ACTION_ERROR);
        var row = SuccessiveLoginConfig.GetConfig(Rewards[week.Claimed]) ?? throw new Refusal(CONFIG_NOT_EXIST);
        var isPiece = ItemConfig.GetConfig(row.ItemId)?.Categry == Bags.EquipmentCategory;
        Get<Bags>().Give(player, Goods.Of((int)row.ItemId, isPiece ? 1 : (int)row.Num));
        // The client gets the new count from AfterLogin, but the index of the reward just given in
        // the success message.
        var claimed = week.Claimed++;
        AfterLogin(player);
        player.Send(ServerPushId.GET_REWARD_SUCCESS, new IntInfo { value = claimed });
    }
}
