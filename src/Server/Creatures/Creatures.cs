using System.Globalization;

namespace Nerrin.Server;

/// <summary>Fills places with enemies and traps, and replaces those that are gone.</summary>
sealed class Creatures : Feature
{
    /// <summary>The inner part of a place, as a share of its size, that creatures stroll in. This keeps them away from the entrance.</summary>
    const float Range = 0.6f;

    /// <summary>
    /// How many metres a hero may walk before he has looked around. A spot counts as watched if a creature could see a hero who walks this far from it.
    /// </summary>
    const float Steps = 2;

    /// <summary>The shortest time, in seconds, that a dead body or a spent trap stays, so that players can see how it ended.</summary>
    const float ShortestStay = 10;

    sealed class Dwellers : List<Dweller>;

    /// <summary>Kills that will count once their heroes are back.</summary>
    sealed class Uncounted : List<Credit>;

    long nextId = UnitIds.FirstCreature;

    public static IReadOnlyList<Dweller> In(Place place) => place.Note<Dwellers>();

    /// <summary>Whether a creature in the place would see a hero on that spot, or after his first step or two.</summary>
    public static bool IsWatched(Place place, Vector2 spot) => In(place).OfType<Creature>().Any(creature =>
        creature.IsAlive && EnemyAIConfig.GetConfig(creature.Row.BehaviourId) is { ViewRadius: > 0 } senses
        && Vector2.Distance(creature.Position, spot) < senses.ViewRadius + Steps);

    /// <summary>
    /// Where to put a creature that belongs on that spot. If it could see a hero from there, it appears farther away: on the nearest free ground from
    /// which it can't, and which has a straight path to the spot.
    /// </summary>
    public static Vector2 OutOfSight(Place place, EnemyConfig row, Vector2 spot)
    {
        const float Ring = 1, Farthest = 20;
        const int Ways = 16;
        var sight = (EnemyAIConfig.GetConfig(row.BehaviourId)?.ViewRadius ?? 0) + Ring;
        var heroes = place.Players.Where(player => Fights.Of(player).IsAlive).Select(player => player.Position).ToArray();
        if (IsHidden(spot)) return spot;
        for (var away = Ring; away <= Farthest; away += Ring)
            for (var way = 0; way < Ways; way++)
            {
                var at = spot + Fighter.Direction(way * 360 / Ways) * away;
                if (IsHidden(at) && Math.Max(Math.Abs(at.X), Math.Abs(at.Y)) < place.Raid.Field && place.Raid.Scenery.IsFree(spot, at, Legs.BodyRadius)) return at;
            }
        return spot;

        bool IsHidden(Vector2 at) => Array.TrueForAll(heroes, hero => Vector2.Distance(hero, at) >= sight);
    }

    /// <summary>The enemies that live in a raid before anybody has been there.</summary>
    public static IEnumerable<EnemyConfig> Of(RaidConfig raid) => SceneConfig.GetConfig(raid.SceneId) is not { } scene ? []
        : Enemies([.. scene.Enemy, .. scene.EventId.SelectMany(spot => EventConfig.GetConfig(spot)?.ZombieValue ?? [])]);

    /// <summary>When the owner has left his home, its creatures go too, even if a guest stays. None should be waiting for the owner at the entrance.</summary>
    public override void Start() => Listen<HeroLeft>(news =>
    {
        if (Get<Places>().Householder(news.Place)?.Uid == news.Uid) news.Place.Note<Dwellers>().Clear();
    });

    public override void Open(Place place)
    {
        if (SceneConfig.GetConfig((uint)place.Raid.SceneId) is not { } scene) return;
        var seats = Seats(place, scene).ToArray();
        if (place.Memory is { } memory)
        {
            place.Note<Uncounted>().AddRange(memory.Credits.Select(credit => credit with { Unit = 0 }));
            memory.Tenants.ForEach(tenant => Restore(place, tenant, seats.ElementAtOrDefault(tenant.Seat)));
        }
        else foreach (var (seat, make) in seats.Index()) Settle(make, seat);
    }

    public override void Remember(Place place, Memory memory)
    {
        memory.Credits.AddRange(place.Note<Uncounted>());
        memory.Tenants.AddRange(In(place).Select(Tenant.Of));
    }

    /// <param name="make">Creates the creature or trap with that number; null for one that was added later.</param>
    void Restore(Place place, Tenant past, Func<Dweller>? make)
    {
        var dweller = past.Kind == 0 ? make?.Invoke() : EnemyConfig.GetConfig(past.Kind) is { } row ? Make(row, place, past.Lair, past.Angle) : null;
        if (dweller == null) return;
        if (dweller is Creature creature) past.Restore(creature);
        (dweller.Seat, dweller.Successor) = (past.Seat, past.Returns ? make : null);
        Show(dweller);
    }

    /// <summary>Whether the creatures of the place are there for all to see. At home the owner's client leads them, so they come and go with him.</summary>
    public bool AreIn(Place place) => Get<Places>().Householder(place) == null || place.Present.Any(Get<Places>().IsAtHome);

    static IEnumerable<ProtoSceneUnit> Living(Place place) => In(place).Where(dweller => dweller.IsAlive).Select(dweller => dweller.Describe());

    public override void FillScene(Player player, SceneContents contents)
    {
        if (Get<Places>().Householder(player.Place) == null) contents.Units.AddRange(Living(player.Place));
    }

    public override void FillParty(Player player, List<ProtoSceneUnit> party)
    {
        if (Get<Places>().IsAtHome(player)) party.AddRange(Living(player.Place));
    }

    public override void AfterReady(Player player)
    {
        var waiting = player.Place.Note<Uncounted>();
        foreach (var kill in waiting.FindAll(kill => kill.Hero == player.Uid))
        {
            waiting.Remove(kill);
            Announce(new EnemyKilled(player, kill.Kind, kill.Unit, kill.At, kill.Rank));
        }
    }

    public override void Tick()
    {
        foreach (var gone in World.Places.SelectMany(In).Where(dweller => dweller.GoesAt <= TimeIn(dweller.Place)).ToArray())
        {
            gone.Place.Note<Dwellers>().Remove(gone);
            gone.Place.Tell(ServerPushId.LEAVE_SCENE_ACTOR_LIST, new S2C_actorLeaveScene { actorIds = { gone.Id } });
            if (gone.Successor != null) Settle(gone.Successor, gone.Seat);
        }
    }

    /// <summary>Puts a creature into a place at any time. Nothing replaces it when it dies.</summary>
    public Creature Add(Place place, EnemyConfig row, Vector2 at, float angle = 0) => Show(Make(row, place, at, angle));

    public void Bury(Creature creature, Player? winner)
    {
        creature.GoesAt = TimeIn(creature.Place).AddSeconds(Math.Max(ShortestStay, creature.Row.RebirthTime));
        if (creature.Row.RebirthTime == 0) creature.Successor = null;
        Announce(new CreatureDied(creature));
        // Where a client plays the creature, only a death that has been earned is rewarded.
        if (winner == null && !creature.Place.Raid.IsPublic) return;
        // After a restart the server doesn't know who has hurt the creature, and the final bite may have been the dog's. In that case
        // the winner gets the whole reward.
        if (winner != null && creature.Merits.AreNone) creature.Merits.Harm(winner.Uid, creature.Row.Hp);
        foreach (var (hero, exp) in creature.Merits.Split(creature.Exp, Now)) Reward(hero, creature, exp);
    }

    /// <summary>
    /// Gives a hero his share of the reward for a creature's death. Experience reaches him anywhere. Loot and quest progress are his only if he hurt
    /// the creature and hasn't left its place for good; if he is only away, he gets them when he is back.
    /// </summary>
    void Reward(long hero, Creature creature, int exp)
    {
        Get<Heroes>().GainExp(hero, exp);
        var (place, player) = (creature.Place, creature.Place.Players.Find(player => player.Uid == hero));
        if (player == null && !place.Awaited.ContainsKey(hero) || !creature.Merits.HasHarmed(hero)) return;
        place.Note<Uncounted>().Add(new Credit(hero, (int)creature.Kind, creature.Id, creature.Position, (int)creature.Row.Id));
        if (player is { IsReady: true }) AfterReady(player);
    }

    /// <summary>Functions that create each of the creatures and traps that belong to the place, always in the same order.</summary>
    IEnumerable<Func<Dweller>> Seats(Place place, SceneConfig scene)
    {
        var range = place.Raid.Edge * Range;
        foreach (var row in Enemies(scene.Enemy))
            yield return () => Make(row, place, OutOfSight(place, row, Legs.AnyFreeSpot(place, range, World.Random)), World.Random.Next(360));
        foreach (var make in scene.EventId.Select(EventConfig.GetConfig).OfType<EventConfig>().SelectMany(spot => Seats(place, spot))) yield return make;
    }

    IEnumerable<Func<Dweller>> Seats(Place place, EventConfig spot)
    {
        foreach (var (i, row) in Enemies(spot.ZombieValue).Index())
            yield return () => Make(row, place, OutOfSight(place, row, spot.Seat(i)), spot.Heading);
        if (uint.TryParse(spot.TriggerValue, out var id) && TrapConfig.GetConfig(id) is { } trap)
            yield return () => new Trap(nextId++, trap, place, spot.Spot, Seconds + (int)trap.TrapTime) { GoesAt = TimeIn(place).AddSeconds(trap.TrapTime + ShortestStay) };
    }

    void Settle(Func<Dweller> make, int seat)
    {
        var dweller = make();
        (dweller.Seat, dweller.Successor) = (seat, make);
        Show(dweller);
    }

    T Show<T>(T dweller) where T : Dweller
    {
        dweller.Place.Note<Dwellers>().Add(dweller);
        if (AreIn(dweller.Place)) dweller.Place.Tell(ServerPushId.ENTER_SCENE_ACTOR_LIST, Places.Arrival([dweller.Describe()]));
        return dweller;
    }

    Creature Make(EnemyConfig row, Place place, Vector2 at, float angle)
    {
        var creature = new Creature(nextId++, RankFor(row, place), place, at, angle) { Kind = row.Id };
        var isGuard = EnemyAIConfig.GetConfig(creature.Row.BehaviourId) is { PatrolRadius: 0 };
        if (place.Raid.IsPublic) creature.Legs = new Legs(creature, place.Raid.Edge * Range, World.Random, isGuard);
        return creature;
    }

    /// <summary>
    /// The creature's row or, from a certain level on, that of an elite of its kind. The level is that of the hero in a private place, and the one
    /// needed to enter a shared place.
    /// </summary>
    EnemyConfig RankFor(EnemyConfig row, Place place)
    {
        var level = place.Raid.IsPublic ? place.Raid.Level : World.FindAccount(place.Owner)?.Hero.level;
        return row.RankFor(level ?? 0);
    }

    static IEnumerable<EnemyConfig> Enemies(uint[] ids) => ids.Select(EnemyConfig.GetConfig).OfType<EnemyConfig>();
}
