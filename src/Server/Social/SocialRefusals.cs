using Mox.Constants;

namespace Nerrin.Server;

/// <summary>Refusals of chat and clans that have no common code. Their texts stand in ErrorCode.social.json.</summary>
static class SocialRefusals
{
    public const ServerErrorCode
        TooFast = (ServerErrorCode)7101,
        NothingSaid = (ServerErrorCode)7102,
        InNoClan = (ServerErrorCode)7103,
        InAClan = (ServerErrorCode)7104,
        ClanIsFull = (ServerErrorCode)7105,
        TooManyApplications = (ServerErrorCode)7106,
        ApplicationIsGone = (ServerErrorCode)7107,
        RewardIsTaken = (ServerErrorCode)7108,
        NoBanner = (ServerErrorCode)7109,
        NoPigeons = (ServerErrorCode)7110;
}
