namespace Mox.Manager;

/// <summary>The reward for sharing the game. It can be had once in each interval, or only once if the interval is below 0.</summary>
public sealed class ShareRewardMgr : Singleton<ShareRewardMgr>
{
    int _timeShareRewardTs;

    /// <summary>When the last reward was given; below 1 for never. Only the server changes it.</summary>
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
