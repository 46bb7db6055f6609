namespace Mox.Engine;

partial class GameDataMgr
{
    public WildTeamMember[]? teamMenberData;
    public TeamInfoCore? teamConfig;
    public ulong leaderId;
    public List<ulong> teamPids = [];
    public SimplePlayerInfo[]? nearbyPlayerData;
    public LobbyTeamData[]? teamsList;
    public bool playerInAutoMatch;
}
