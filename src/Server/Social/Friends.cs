namespace Nerrin.Server;

/// <summary>Tells clients which heroes are friends, by the rule of <see cref="Teams"/>.</summary>
sealed class Friends : Feature
{
    public override void Start()
    {
        Listen<ClanJoined>(joined => Tell(joined.Player));
        Listen<ClanLeft>(left => Tell(left.Player));
    }

    public override void AfterReady(Player player)
    {
        Tell(player);
        foreach (var other in player.Place.Present.Where(other => other != player)) player.Send(ServerPushId.SYNC_UNIT_TEAM, Describe(other));
    }

    public bool Are(long one, long other) => Teams.AreFriends(TeamOf(one), TeamOf(other));

    uint TeamOf(long uid) => Teams.Of(uid, Get<Clans>().Of(uid)?.Id ?? 0);

    void Tell(Player player)
    {
        if (player.HasArrived) player.Place.Tell(ServerPushId.SYNC_UNIT_TEAM, Describe(player));
    }

    UnitTeam Describe(Player player) => new() { actorId = player.Uid, teamId = TeamOf(player.Uid) };
}
