namespace Mox.Utils;

// Functions for scripts that work with the player's team. The server has no teams, so most of these do nothing.
static partial class LuaUtils
{
    public static ulong clickPid, inviterPid;
    public static bool leaderIsMe, iFollowLeader;
    internal static List<WildTeamMember> applyListTmp = [];
    /// <summary>The players who want to join the team. Each change makes a new array, since a script may still be going through the old one.</summary>
    public static WildTeamMember[]? applyList;

    static WildTeamMember[]? Team => Data.teamMenberData;

    public static bool IsInTeam => Team?.Length > 0;
    public static bool IsTeamMemberAndFollow => Team?.Length > 1 && !leaderIsMe && iFollowLeader;
    public static bool IsTeamMemberAndNotFollow => Team?.Length > 1 && !leaderIsMe && !iFollowLeader;

    public static void LuaAskProcTeamApply(uint index, bool pass)
    {
        applyListTmp.RemoveAt((int)index);
        applyList = [.. applyListTmp];
    }

    public static void LuaClearAllApplayers()
    {
        if (applyList == null) return;
        applyListTmp.Clear();
        applyList = [];
    }

    public static void RemoveApplyer(WildTeamMember applyer)
    {
        if (applyListTmp.Remove(applyer)) applyList = [.. applyListTmp];
    }

    public static void LuaAskTeamerFollow(uint index) => LogUtils.Debug("LuaAskTeamerFollow,pid:", Team![index].Pid);
    public static void LuaAskCancelTeamerFollow(uint index) => LogUtils.Debug($"LuaAskCancelTeamerFollow,pid:{Team![index].Pid}");
    public static void LuaAskProcTeamInvite(bool join) => LogUtils.Debug($"LuaAskProcTeamInvite,join:{join}");

    public static void LuaRequestInviteTeam() { }
    public static void LuaRequestInviteTeamNearby(uint index) { }
    public static void LuaAskChangeTeamLeader(uint index) { }
    public static void LuaAskKickTeam(uint index) { }
    public static void LuaAskApplyTeam() { }
    public static void LuaAskApplyTeamCenter(int index) { }
}
