using Mox.Constants;

namespace Nerrin.Server;

/// <summary>Reasons to refuse a request that aren't in the client's own list of codes. Each has its text in world/tables/ErrorCode*.json.</summary>
static class Refusals
{
    public const ServerErrorCode
        PlaceIsFull = (ServerErrorCode)5301,
        KeptForItsOwner = (ServerErrorCode)5302,
        SharedBox = (ServerErrorCode)5303,
        LacksGear = (ServerErrorCode)5304,
        TooFarOnFoot = (ServerErrorCode)5305,
        HostIsAway = (ServerErrorCode)5306,
        IsStruck = (ServerErrorCode)5307,
        TooFast = (ServerErrorCode)7101,
        NothingSaid = (ServerErrorCode)7102,
        InNoClan = (ServerErrorCode)7103,
        InAClan = (ServerErrorCode)7104,
        ClanIsFull = (ServerErrorCode)7105,
        TooManyApplications = (ServerErrorCode)7106,
        ApplicationIsGone = (ServerErrorCode)7107,
        RewardIsTaken = (ServerErrorCode)7108,
        NoBanner = (ServerErrorCode)7109,
        NoPigeons = (ServerErrorCode)7110,
        TooLong = (ServerErrorCode)7111,
        NotKept = (ServerErrorCode)7112,
        JoinedTooLate = (ServerErrorCode)7113,
        Unreadable = (ServerErrorCode)7114,
        BoundToAnother = (ServerErrorCode)7201,
        PlatformTaken = (ServerErrorCode)7202,
        BoundToNobody = (ServerErrorCode)7203,
        SharedTooSoon = (ServerErrorCode)7204,
        Rested = (ServerErrorCode)7205,
        NoFreeEnergy = (ServerErrorCode)7206;
}
