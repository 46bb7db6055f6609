namespace Jq.Game;

public class RankMember
{
    public ulong Pid;
    public string Name = "";
    public float Value;
    public ulong SecondaryValue;
    public uint UpdateTime;
    public int LastRank;

    public virtual RankMember Clone()
    {
        var clone = new RankMember();
        DoClone(clone);
        return clone;
    }

    public void DoClone(RankMember clone)
    {
        clone.Pid = Pid;
        clone.Name = Name;
        clone.Value = Value;
        clone.SecondaryValue = SecondaryValue;
        clone.UpdateTime = UpdateTime;
        clone.LastRank = LastRank;
    }

    public override string ToString() => FormattableString.Invariant($"{Pid} {Name} {Value:G7} {UpdateTime} {LastRank}");
}

public class RankPlayer : RankMember
{
    public uint LogoutTime;
    public string GuildName = "";
    public uint Job, FightCapacity;

    public override RankMember Clone()
    {
        var clone = new RankPlayer();
        DoClone(clone);
        return clone;
    }

    public void DoClone(RankPlayer clone)
    {
        base.DoClone(clone);
        clone.LogoutTime = LogoutTime;
        clone.GuildName = GuildName;
        clone.Job = Job;
        clone.FightCapacity = FightCapacity;
    }

    public override string ToString() => $"{base.ToString()} {LogoutTime} {GuildName} {Job} {FightCapacity}";
}

public class RankPublishInfo
{
    public uint PublishTime, TotalMemberNum;
    public int SelfRank;
}

public class SimplePlayerInfo
{
    public ulong Pid;
    public uint Uid;
    public string Name = "";
    public uint Level, Job;
}

public class WildTeamMember
{
    public ulong Pid;
    public string Name = "";
    public uint Job, Level, RaidId;
    public ulong RaidInstanceId;
    public Vector3 Position;
    public bool ReadyForRaid;
    public uint OfflineTime, FightCapacity;
    public bool FollowLeader;
    public ulong FollowTargetPid;
    public bool IsGhost;
}

public class TeamInfoCore
{
    public ushort LevelMin, LevelMax;
    public uint TargetId;
    public bool AutoMatch;
}

public class LobbyTeamData
{
    public ulong Tid;
    public string Name = "";
    public uint TargetId, MinLevel, MaxLevel;
    public byte TeamMemberCount;
    public string? TeamLeaderName;
    public uint TeamLeaderJob, TeamLeaderLevel;
}

public class ServerPlanetData
{
    public uint Id;
    public string Name = "";
    public uint Weight;
    public string LoginIp = "";
    public int LoginPort, Version;
    public string RpcMd5 = "";
}

public class TokenInfo
{
    public static readonly TokenInfo None = new();
    public string Ip = "", Token = "", RC4Key = "";
}

public class PlayerInfoMail
{
    public PlayerMail[] ReceiveMails = [];
    public string[] LastReceivers = [];
}

public class PlayerMail;
