namespace Mox.Manager;

/// <summary>The reward for sharing the game. The player can get it once per interval, or only once ever if the interval is below 0.</summary>
public sealed class ShareRewardMgr : Singleton<ShareRewardMgr>
{
    int _timeShareRewardTs;

    /// <summary>When the player last got the reward; below 1 if never. Only the server changes it.</summary>
    public int TimeShareRewardTs { get => _timeShareRewardTs; set => _timeShareRewardTs = value; }

    public bool CheckRewardTime() => GameConfig.ShareRewardRefreshTime < 0
        ? TimeShareRewardTs < 1
        : Data.GetClientSeconds() > (long)TimeShareRewardTs + GameConfig.ShareRewardRefreshTime;

    public void GetShareReward()
    {
        if (!CheckRewardTime())
        {
            LogUtils.Debug("GetShareReward Failed");
            return;
        }
        Data.SendData(new IntInfo(), ClientRequestId.SHARE_REWARD);
        EventConstants.MESSAGE_SHARE_FINISH.Send();
    }
}
