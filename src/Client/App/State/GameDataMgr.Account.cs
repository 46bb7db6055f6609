using common;
using response;

namespace Mox.Engine;

partial class GameDataMgr
{
    public const double delayQuitGameTime = 2.0;
    public const string SHUTDOWN_NOTICE_TIME_NAME = "SHUTDOWN_NOTICE";

    public UserProfile? myProfile;
    public EnergyInfo? _energyInfo;
    public bool canChangeNameFree;
    public int GetEnergyByTutorialTime;
    /// <summary>The server wants a newer client.</summary>
    public bool HasEnteredNewerVersion;
    public double startCalcQuitTime;
    /// <summary>When the server announced to go down; -2 when it didn't.</summary>
    public int targetShutdownNoticeTime = -2;
    /// <summary>A build for reviewers, who see no sound, gifts, shop badges or choice of language. Set by scripts.</summary>
    public bool IsReviewPkg;
}
