using Event = JqConfig.TwoDimConfig.UnitState;
using State = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Nerrin.Server;

/// <summary>Leads the creatures where players meet, so that everyone sees the same: they stroll, notice heroes, chase them and bite.</summary>
sealed class Hunts : Feature
{
    /// <summary>
    /// Creatures run at this share of the speed in their row. Clients slow down the creatures that they lead by as much, and heroes must be just as
    /// able to outrun those that the server leads.
    /// </summary>
    const float Pace = 0.8f;

    /// <summary>The flask that makes creatures stand still, the buff whose duration sets how long, and its reach in metres.</summary>
    const int Gale = 1532, GaleBuff = 5301, GaleReach = 5;

    /// <summary>How an invisible creature circles its foe: the degrees that it moves round with each step, and its distance.</summary>
    const float ProwlAngle = 40, ProwlRadius = 4.5f;

    float Interval => (float)Rules.PushInterval.TotalSeconds;

    public override void Start() => Listen<ItemUsed>(use =>
    {
        if (use.Item != Gale || !use.Player.FightsOnServer) return;
        foreach (var creature in Creatures.In(use.Player.Place).OfType<Creature>().Where(near => Vector2.Distance(near.Position, use.Player.Position) <= GaleReach))
        {
            creature.ReadyAt = Now.AddSeconds(BuffConfig.GetConfig(GaleBuff)!.Duration);
            Casts.BreakOff(creature);
        }
    });

    public override void Tick()
    {
        foreach (var creature in World.Places.SelectMany(Creatures.In).OfType<Creature>())
        {
            if (creature.Legs is not { } legs || !IsFree(creature)) continue;
            Look(creature);
            if (creature.Foe != null) NoteWitnesses(creature);
            if (creature.Foe is { } foe) Hunt(creature, legs, foe);
            else if (legs.Stroll(creature.Row.WalkSpeed, Interval)) TellStep(creature, creature.Row.WalkSpeed);
        }
    }

    void NoteWitnesses(Creature creature)
    {
        foreach (var hero in creature.Place.Present.Where(hero => Vector2.Distance(hero.Position, creature.Position) <= Merits.Near))
            creature.Merits.StandBy(hero.Uid, Now);
    }

    public override void Leave(Player player)
    {
        foreach (var creature in Creatures.In(player.Place).OfType<Creature>().Where(creature => creature.Foe?.Id == player.Uid))
        {
            Calm(creature);
            creature.Misses = player.Uid;
        }
    }

    /// <summary>Creatures that were hunting a hero when he set out are after him again if he turns back, or he could surprise them twice.</summary>
    public override void AfterReady(Player player)
    {
        foreach (var creature in Creatures.In(player.Place).OfType<Creature>().Where(creature => creature.IsAlive && creature.Misses == player.Uid))
        {
            creature.Misses = 0;
            if (player.TurnsRound) Casts.Rouse(creature, Fights.Of(player));
        }
        // He is noticed now, not at the next tick. Otherwise a client that opened the map again before each tick could take him past every creature.
        foreach (var creature in Creatures.In(player.Place).OfType<Creature>().Where(creature => creature.Legs != null && IsFree(creature))) Look(creature);
    }

    /// <summary>Whether the creature can notice heroes and go after them: it isn't dead, stunned, frozen or in the middle of a blow.</summary>
    bool IsFree(Creature creature) => creature.ReadyAt <= Now && Fights.May(creature, Event.Move);

    /// <summary>
    /// Lets the creature lose its foe or find one. A sneaking hero is seen only from the front, and one whose player is looking at the map isn't noticed,
    /// since he couldn't defend himself.
    /// </summary>
    void Look(Creature creature)
    {
        if (EnemyAIConfig.GetConfig(creature.Row.BehaviourId) is not { } senses) return;
        // A row without a "LeaveViewRadius" sets no limit. But a creature that can't strike, such as a hare, gives up its foe in any case.
        var mayLose = senses.LeaveViewRadius > 0 || creature.Row.CommonAttack == 0;
        if (creature.Foe is { } foe && (!foe.IsAlive || mayLose && creature.DistanceTo(foe) > senses.FarSight)) Calm(creature);
        if (creature.Foe != null) return;
        var seen = creature.Place.Witnesses.Where(hero => !Get<Shelter>().Covers(hero)).Select(Fights.Of)
            .Where(hero => hero.IsAlive && Vector2.Distance(hero.Position, creature.Position) < senses.ViewRadius)
            .Where(hero => !hero.States.Contains(State.Sneak) || creature.Faces(hero.Position, senses.SneakRadius));
        if (seen.MinBy(creature.DistanceTo) is { } nearest) Casts.Rouse(creature, nearest);
    }

    static void Calm(Creature creature)
    {
        creature.Foe = null;
        creature.IsRoused = false;
        Fights.Set(creature, State.FightS, false);
    }

    void Hunt(Creature creature, Legs legs, Fighter foe)
    {
        if (SkillConfig.GetConfig(creature.Row.CommonAttack) is not { } plain) return;
        // A creature prefers a hero whom it can hurt at once to the one that it was hunting.
        var near = Heroes(creature).Where(hero => creature.DistanceTo(hero) <= plain.Range).ToList();
        if (near.Count > 0 && !near.Contains(foe)) creature.Foe = foe = near[0];
        var mayReach = FightRule.MayReach(creature.DistanceTo(foe), plain.Range, legs.Ways);
        Fights.Set(creature, State.FightS, mayReach);
        if (mayReach) Get<Casts>().KeepInFight(foe, creature.DistanceTo(foe));
        var speed = creature.Row.RunSpeed * Pace * (Now < creature.Limp.Until ? creature.Limp.Pace : 1);
        if (creature.States.Contains(State.InvisibleS))
        {
            if (legs.Chase(Beside(foe, creature), speed * Interval)) TellStep(creature, speed);
        }
        else if (creature.NextHeavy(creature.DistanceTo(foe), Now) is { } heavy)
        {
            legs.Halt();
            creature.DelayNextBlow(heavy, Now, share: 1);
            Get<Casts>().Begin(creature, heavy, foe);
        }
        else if (creature.DistanceTo(foe) <= plain.Range)
        {
            legs.Halt();
            creature.DelayNextBlow(plain, Now, creature.Pause);
            Get<Casts>().Begin(creature, plain, foe);
        }
        else if (legs.Chase(foe.Position, speed * Interval)) TellStep(creature, speed);
    }

    /// <summary>
    /// The heroes that the creature could strike. One who is sneaking, or whose client isn't showing the place, is safe unless the creature is already
    /// hunting him. If the map protected him from that one, he could open it to turn the creature on a friend.
    /// </summary>
    IEnumerable<Fighter> Heroes(Creature creature) => creature.Place.Present.Where(hero => !Get<Shelter>().Covers(hero)).Select(Fights.Of)
        .Where(hero => hero.IsAlive && (hero == creature.Foe || hero.Player.IsReady && !hero.States.Contains(State.Sneak)));

    /// <summary>A point a little farther round the foe, so that the invisible creature reappears where he isn't looking.</summary>
    static Vector2 Beside(Fighter foe, Creature creature) =>
        foe.Position + Fighter.Direction(Fighter.Heading(creature.Position - foe.Position) + ProwlAngle) * ProwlRadius;

    static void TellStep(Creature creature, float speed) => creature.Place.Tell(ServerPushId.SCENE_MOVE, new S2C_moveAction
    {
        actorId = creature.Id, x = creature.Position.X, y = creature.Position.Y, angle = creature.Angle, onMove = true, speed = speed,
    });
}
