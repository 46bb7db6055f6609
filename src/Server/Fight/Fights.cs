using Event = JqConfig.TwoDimConfig.UnitState;
using State = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Nerrin.Server;

/// <summary>A hero's skill has hit something. Announced once for each use, after the damage.</summary>
sealed record BlowDealt(Player Player, SkillConfig Skill);

/// <summary>A hero is being hit. Announced before the damage is worked out, so that armour that breaks under this blow doesn't protect him from it.</summary>
sealed record BlowTaken(Player Player, SkillConfig Skill, Fighter Attacker);

/// <summary>Keeps the hit points and states of all fighters. The blows come from <see cref="Reports"/> and <see cref="Casts"/>.</summary>
sealed class Fights : Feature
{
    const int StatesCome = 1, StatesGo = 2;

    /// <summary>The player's hero as a fighter. It is noted on the account, since logging in again must not shorten the pause after his last blow.</summary>
    sealed class Own
    {
        public HeroFighter? Fighter;
    }

    public override void Start()
    {
        Listen<LoggingIn>(login =>
        {
            var own = login.Player.Account.Note<Own>();
            if (own.Fighter == null) own.Fighter = new HeroFighter(login.Player, World.Options.Clock);
            else own.Fighter.Player = login.Player;
        });
        Listen<BlowTaken>(blow => Of(blow.Player).StruckAt = Now);
        On<IntInfo>(ClientRequestId.SCENE_UNIT_STATE_CHANGE, (player, asked) => ChangePosture(Of(player), (Event)asked.value));
        Listen<LevelGained>(level =>
        {
            if (Of(level.Player) is { IsAlive: true } hero) hero.Hp = hero.MaxHp;
        });
        // The client has just taken over the hit points in the hero's record, which are whole numbers, so the server drops the fraction as well.
        Listen<HeroTold>(told => (Of(told.Player).HpFraction, Of(told.Player).ToldAt) = (0, Now));
    }

    public override void Leave(Player player)
    {
        Of(player).States.Clear();
        Of(player).HasLostBlow = false;
        Of(player).HpFraction = 0;
        Of(player).StruckAt = default;
    }

    /// <summary>Clients assume that a unit has no states when it appears, so they are told the ones that it does have.</summary>
    public override void AfterReady(Player player)
    {
        foreach (var other in In(player.Place).Where(other => other.States.Count > 0))
            player.Send(Place.For(player, ServerPushId.SYNC_UNIT_STATE), Change(other, StatesCome, other.States));
        // The hero may have been hurt while the player looked at the map.
        Get<Heroes>().Tell(player);
        if (!Of(player).IsAlive) player.Send(ServerPushId.SYNC_UNIT_DEAD, DeathOf(Of(player), Of(player).Killer));
    }

    public static HeroFighter Of(Player player) => player.Account.Note<Own>().Fighter!;

    /// <summary>Whether the player's hero is being attacked, so that the player can't look at the map.</summary>
    public bool KeepFromMap(Player player) => FightRule.KeepsFromMap(player.Place.PlayersMeet, (Now - Of(player).StruckAt).TotalSeconds,
        player.Place.Present.Any(other => Get<Quarrels>().HasStruck(Of(other), Of(player))));

    /// <summary>All fighters in a place, including the dead, and heroes whose players are looking at the map.</summary>
    public static IEnumerable<Fighter> In(Place place) => place.Present.Select(Of).Concat<Fighter>(Creatures.In(place));

    public static Fighter? Find(Place place, long id) => In(place).FirstOrDefault(fighter => fighter.Id == id);

    /// <summary>Gives a living hero hit points, up to his maximum, and sends his record to the clients.</summary>
    public void Heal(Player player, int hp)
    {
        var hero = Of(player);
        if (hero.IsAlive) hero.Hp = Math.Min(hero.Hp + hp, hero.MaxHp);
        Get<Heroes>().Tell(player);
    }

    /// <summary>Takes hit points from a hero without an attacker, for example because of hunger. This may kill him.</summary>
    public void Harm(Player player, float damage) => Wound(Of(player), Of(player), damage);

    /// <summary>Takes hit points from the target and tells everybody in the place. At 0 the target dies.</summary>
    public void Wound(Fighter attacker, Fighter target, float damage, uint look = 0, bool isSneaky = false)
    {
        if (!target.IsAlive) return;
        if (target is Creature creature && attacker is HeroFighter) creature.Merits.Harm(attacker.Id, Math.Min(damage, target.Hp));
        target.Hp = Math.Max(0, target.Hp - damage);
        target.Place.Tell(ServerPushId.SCENE_UNIT_GET_ATTACKED, new S2C_unitAttacked
        {
            actorId = attacker.Id, targetId = target.Id, damage = damage, currentHp = target.Hp, hurtTemplate = (int)look, hurtEffectType = isSneaky ? 1 : 0,
        });
        if (target.Hp > 0) return;
        target.Place.Tell(ServerPushId.SYNC_UNIT_DEAD, DeathOf(target, attacker.Id));
        Kill(target, attacker.Id, (attacker as HeroFighter)?.Player);
    }

    static S2C_syncUnitDead DeathOf(Fighter dead, long killer) =>
        new() { killerId = killer, theDeadId = dead.Id, killerConfigId = (int)((Find(dead.Place, killer) as Creature)?.Row.Id ?? 0) };

    /// <summary>Does all that follows from a death, except telling the clients.</summary>
    /// <param name="winner">The player who is rewarded for a creature's death. Where players meet, its <see cref="Creature.Merits"/> decide that
    /// instead.</param>
    public void Kill(Fighter dead, long killer, Player? winner)
    {
        dead.Hp = 0;
        foreach (var state in dead.States.ToArray()) Set(dead, state, false);
        dead.HasLostBlow = false;
        Set(dead, State.DeadS, true);
        if (dead is HeroFighter hero)
        {
            hero.Killer = killer;
            Get<Deaths>().Count(hero.Player, killer);
        }
        else if (dead is Creature creature) Get<Creatures>().Bury(creature, winner);
    }

    /// <summary>Gives a fighter a state, or takes it away. Does nothing where a player is alone: his client keeps the states there.</summary>
    public static void Set(Fighter fighter, State state, bool holds)
    {
        if (fighter.IsLed && (holds ? fighter.States.Add(state) : fighter.States.Remove(state)))
            fighter.Place.Tell(ServerPushId.SYNC_UNIT_STATE, Change(fighter, holds ? StatesCome : StatesGo, [state]));
    }

    /// <summary>Whether the fighter is alive, and none of his states forbids the action.</summary>
    public static bool May(Fighter fighter, Event action) =>
        fighter.IsAlive && fighter.States.All(state => UnitStateConfig.GetUInt((uint)state, (int)action) != 0);

    static void ChangePosture(HeroFighter hero, Event asked)
    {
        if (!hero.Player.IsReady) return;
        if (asked == Event.CanSneak && May(hero, asked)) Set(hero, State.Sneak, true);
        else if (asked is Event.StandUp or Event.Fight) Set(hero, State.Sneak, false);
    }

    static StateSet Change(Fighter fighter, int how, IEnumerable<State> states)
    {
        var change = new StateSet { actorId = fighter.Id, addOrRem = how };
        change.state.AddRange(states.Select(state => (int)state));
        return change;
    }
}
