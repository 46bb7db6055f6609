using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>
/// Lets a player and his guests meet in his home. The owner's client controls the creatures there and changes the house; this class shows it all to the guests.
/// </summary>
sealed class Visits : Feature
{
    sealed class Works
    {
        /// <summary>Whether something has been built since the guests were last shown the house.</summary>
        public bool AreUntold;
    }

    /// <summary>The hosts that the guest has helped, and what he did.</summary>
    sealed class Helped
    {
        public readonly HashSet<(long Host, int Text, int Work)> Works = [];
    }

    public override void Start()
    {
        Listen<PositionsReported>(Follow);
        Listen<HomeChanged>(change => change.Player.Place.Note<Works>().AreUntold = true);
    }

    /// <summary>The friend whose house the guest may work on, since both are there. The guest pays for the work.</summary>
    public Player HostOf(Player guest)
    {
        Require(guest is { IsReady: true, Raid.IsNeighborHome: true, Hero.hp: > 0 }, ACTION_ERROR);
        return Get<Places>().Host(guest.Place) ?? throw new Refusal(Refusals.HostIsAway);
    }

    /// <summary>Tells the host that a guest is helping him, once for each job, even while he is looking at the map.</summary>
    public static void TellOfHelp(Player host, Player guest, int text, int work = 0)
    {
        if (guest.Note<Helped>().Works.Add((host.Uid, text, work))) host.Send(ServerPushId.SYNC_ONE_MESSAGE_ID, new IntInfo { value = text });
    }

    void Follow(PositionsReported report)
    {
        var (host, place) = (report.Player, report.Player.Place);
        if (!place.PlayersMeet || !Get<Places>().IsAtHome(host)) return;
        var pets = Get<Pets>();
        pets.NoteStray(host, isThere: report.Positions.array.Exists(info => info.unitId == pets.UnitOf(host)));
        // Each position is sent to all guests, so if a unit is listed more than once, only the first position counts.
        foreach (var info in report.Positions.array.DistinctBy(info => info.unitId))
        {
            var creature = Creatures.In(place).FirstOrDefault(dweller => dweller.Id == info.unitId);
            if (creature is not { IsAlive: true } && info.unitId != pets.UnitOf(host)) continue;
            var (from, to) = (creature?.Position ?? Pets.PlaceOf(host), Moves.Ground(info.pos));
            if (from == to || !float.IsFinite(to.X + to.Y)) continue;
            if (creature != null) creature.Position = to;
            else Pets.Put(host, to);
            place.Tell(ServerPushId.SCENE_MOVE, except: host, record: new S2C_moveAction
            {
                actorId = info.unitId, x = to.X, y = to.Y, angle = Fighter.Heading(to - from), onMove = true,
            });
        }
    }

    public override void Tick()
    {
        foreach (var place in World.Places.Where(place => place.Note<Works>().AreUntold))
        {
            place.Note<Works>().AreUntold = false;
            foreach (var guest in place.Witnesses.Where(witness => witness.Raid.IsNeighborHome))
            {
                var contents = new SceneContents();
                World.Each(feature => feature.FillScene(guest, contents));
                guest.Send(ServerPushId.SYNC_SCENE_FURNITURE_AND_BUILDING, contents.House);
            }
        }
    }
}
