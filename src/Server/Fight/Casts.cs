using static Mox.Constants.ServerErrorCode;
using Event = JqConfig.TwoDimConfig.UnitState;
using State = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Nerrin.Server;

/// <summary>Resolves the fights where players meet: everybody is shown a skill as it begins, and its blow lands some time later.</summary>
sealed class Casts : Feature
{
    /// <summary>
    /// The value of the column "CastType" for skills that strike around the attacker, and the value of "AttackType" for skills that
    /// shoot something, such as an arrow.
    /// </summary>
    const uint OnTheSpot = 0, Flying = 2;

    /// <summary>The gesture that a creature makes when it notices a hero.</summary>
    const int NoticeAction = 1;

    /// <summary>
    /// How early a player's request to strike may come, since requests don't arrive evenly. The blow is still struck at its proper time, so
    /// sending requests early gains nothing.
    /// </summary>
    static readonly TimeSpan MostEarly = TimeSpan.FromSeconds(0.6);

    /// <param name="Meant">The fighter that the blow is meant to hurt. A blow that strikes an area needn't be aimed at him.</param>
    /// <param name="Aim">The middle of the marked area, if the blow has one.</param>
    sealed record Blow(Fighter Attacker, Fighter? Target, Fighter? Meant, SkillConfig Skill, DateTimeOffset Due, bool IsSneaky, Vector2 Aim)
    {
        public bool HasMark => Skill.MarkRadius > 0;
    }

    sealed class UnderWay : List<Blow>;

    public override void Start()
    {
        On<C2S_castNormalAttack>(ClientRequestId.SCENE_CAST_COMMON_ATTACK, Ask);
        Listen<Parting>(parting => LandBlowsAt(parting.Player));
    }

    /// <summary>Drops the blows that the leaving player has begun, and those aimed at him. A blow that strikes an area still lands there, for the others.</summary>
    public override void Leave(Player player) =>
        player.Place.Note<UnderWay>().RemoveAll(blow => blow.Attacker.Id == player.Uid || blow.Target?.Id == player.Uid && !blow.HasMark);

    /// <summary>Before a player leaves, lands every blow that would have hit him where he stands.</summary>
    void LandBlowsAt(Player player)
    {
        if (!player.HasArrived) return;
        foreach (var coming in player.Place.Note<UnderWay>().ToArray()) Land(coming, on: Fights.Of(player));
    }

    public override void Tick()
    {
        // A blow lands at the tick that is nearest to its time, which may be a little early.
        var soon = Now + Rules.PushInterval / 2;
        foreach (var place in World.Places.Where(place => place.PlayersMeet).ToArray())
        {
            var blows = place.Note<UnderWay>();
            // A blow that lands may interrupt others, so the list is searched again each time.
            while (blows.Find(blow => blow.Due <= soon) is { } due)
            {
                blows.Remove(due);
                Land(due);
            }
            foreach (var fighter in Fights.In(place).Where(fighter => fighter.SteadyAt <= soon)) Fights.Set(fighter, State.StiffS, false);
            foreach (var fighter in Fights.In(place).Where(fighter => fighter.SeenAt <= soon)) Fights.Set(fighter, State.InvisibleS, false);
            foreach (var hero in Fights.In(place).OfType<HeroFighter>().Where(hero => hero.CalmAt <= soon)) Fights.Set(hero, State.FightS, false);
        }
    }

    /// <param name="start">When the swing begins; null for now. A hero may have to finish his last swing first.</param>
    /// <param name="meant">The fighter that the blow is meant to hurt, if it isn't aimed at him.</param>
    public void Begin(Fighter attacker, SkillConfig skill, Fighter? target, DateTimeOffset? start = null, Fighter? meant = null)
    {
        if (target != null) attacker.Angle = Fighter.Heading(target.Position - attacker.Position);
        // A hero that a creature strikes at is in a fight, even if he steps aside and isn't hit.
        if (attacker is Creature && target != null) EnterFight(target);
        var aim = target != null && skill.CastType != OnTheSpot ? target.Position : attacker.Position;
        attacker.Place.Tell(ServerPushId.SYNC_USE_SKILL, new S2C_syncUseTargetSkill
        {
            sourceId = attacker.Id, targetId = target?.Id ?? 0, skillId = (int)skill.Id, angle = float.DegreesToRadians(attacker.Angle), x = aim.X, z = aim.Y,
        });
        var seconds = skill is { AttackType: Flying, FlySpeed: > 0 } && target != null
            ? skill.EffectTimes.FirstOrDefault() + Vector2.Distance(attacker.Position, aim) / skill.FlySpeed
            : skill.ActionHurtTime;
        attacker.Place.Note<UnderWay>().Add(new Blow(attacker, target, meant ?? target, skill, (start ?? Now).AddSeconds(seconds), attacker.States.Contains(State.Sneak), aim));
    }

    /// <summary>Shows everybody that a creature has noticed a foe.</summary>
    public static void Rouse(Creature creature, Fighter foe)
    {
        if (creature.Foe == null) creature.Place.Tell(ServerPushId.SYNC_UNIT_ACTION, new UnitAction { unitId = creature.Id, actionId = NoticeAction });
        creature.Foe ??= foe;
        creature.IsRoused = true;
        Fights.Set(creature, State.FightS, true);
    }

    /// <summary>Interrupts the fighter's swing. Arrows that he has already shot fly on.</summary>
    /// <returns>Whether he was swinging.</returns>
    public static bool BreakOff(Fighter fighter) => 0 < fighter.Place.Note<UnderWay>().RemoveAll(blow => blow.Attacker == fighter && blow.Skill.AttackType != Flying);

    void Ask(Player player, C2S_castNormalAttack request)
    {
        var hero = Fights.Of(player);
        // The client may not know yet that the hero can't strike, so the player isn't bothered with a refusal.
        if (!player.FightsOnServer || !player.IsReady || !Fights.May(hero, Event.Skill)) return;
        var skill = SkillConfig.GetConfig((uint)request.skillId);
        Require(skill != null && hero.Knows(skill), INVALID_OPERATION);
        // The skills on the hero's buttons may interrupt a swing.
        var start = new[] { Now, skill.ForceCast ? Now : hero.ReadyFor(skill), hero.NextUses.GetValueOrDefault(skill.Id) }.Max();
        if (start > Now + MostEarly) return;

        // A hero who strikes gives up the shelter that he has had since he arrived.
        Get<Shelter>().Leave(player);
        hero.NextUses[skill.Id] = start.AddSeconds(skill.RestTime);
        hero.ReadyAt = start;
        hero.DelayNextBlow(skill, start, Fighter.ShareOfCooldown);
        var meant = Fights.Find(player.Place, request.targetId);
        if (meant is HeroFighter other) Get<Shelter>().Explain(player, other.Player);
        // A blow that strikes an area goes where the hero is facing, wherever his target stands.
        var isAimed = meant != null && HurtRule.Of(skill.Id) is not { Radius: > 0 } && Hurts(hero, meant, isMeant: true) && skill.Reaches(hero.DistanceTo(meant) - HurtRule.Slack);
        Begin(hero, skill, isAimed ? meant : null, start, meant);
    }

    /// <summary>Whether a blow that reaches the target hurts it.</summary>
    bool Hurts(Fighter attacker, Fighter target, bool isMeant)
    {
        if (target == attacker || !target.IsAlive || target is Trap) return false;
        if (target is not HeroFighter hero) return Get<Creatures>().AreIn(target.Place);
        return !Get<Shelter>().Covers(hero.Player, attacker) && (attacker is not HeroFighter
            || BlowRule.Hurts(isMeant, Get<Quarrels>().HasStruck(hero, attacker), Get<Friends>().Are(attacker.Id, hero.Id), hero.Place.Raid.IsForClans || Get<Places>().Householder(hero.Place) != null));
    }

    /// <summary>Lands a blow that a host's client has played and reported. It hits the guest only if it can reach him.</summary>
    public void Land(Fighter attacker, SkillConfig skill, HeroFighter guest) =>
        Land(new Blow(attacker, guest, guest, skill, Now, IsSneaky: false, guest.Position), on: guest);

    /// <param name="on">The only fighter that the blow can hit; null for everyone within reach.</param>
    void Land(Blow blow, Fighter? on = null)
    {
        var (attacker, skill) = (blow.Attacker, blow.Skill);
        if (!attacker.IsAlive || HurtRule.Of(skill.Id) is not { } rule) return;
        var targets = Fights.In(attacker.Place).Where(other => Reaches(blow, rule, other) && Hurts(attacker, other, other == blow.Meant) && other == (on ?? other)).ToArray();
        foreach (var target in targets) Hit(blow, rule, target);
        if (on != null) return;
        // Clients show a creature turning with its victim until now. Anyone who then sneaks up on it goes by what he sees.
        if (attacker is Creature && skill.IsRotating && blow.Target is { } victim) attacker.Angle = Fighter.Heading(victim.Position - attacker.Position);
        Fights.Set(attacker, State.Sneak, false);
        attacker.HasLostBlow = false;
        if (targets.Length > 0 && BuffConfig.GetConfig(skill.SelfBuffPD) is { IsInvisible: true } cover) Hide(attacker, cover.Duration);
        if (targets.Length > 0 && attacker is HeroFighter hero) Announce(new BlowDealt(hero.Player, skill));
    }

    /// <summary>Whether the blow hits that fighter. An invisible fighter is hit only by blows that strike an area.</summary>
    static bool Reaches(Blow blow, HurtRule rule, Fighter other) => blow.HasMark
        ? other is HeroFighter && HurtRule.Finds(blow.Skill, 0, Vector2.Distance(other.Position, blow.Aim))
        : rule.Radius > 0
            ? blow.Attacker.DistanceTo(other) <= rule.Radius && blow.Attacker.Faces(other.Position, rule.Angle)
            : other == blow.Target && !other.States.Contains(State.InvisibleS) && HurtRule.Finds(blow.Skill, blow.Attacker.DistanceTo(other), fromMark: null);

    void Hit(Blow blow, HurtRule rule, Fighter target)
    {
        var sneak = blow.IsSneaky && target is Creature { IsRoused: false } ? Math.Max(1, blow.Skill.SneakAttack) : 1;
        EnterFight(blow.Attacker);
        EnterFight(target);
        if (target is HeroFighter hero)
        {
            if (blow.Attacker is HeroFighter rival) Get<Quarrels>().Renew(rival, hero);
            Announce(new BlowTaken(hero.Player, blow.Skill, blow.Attacker));
        }
        else if (target is Creature creature)
        {
            Rouse(creature, blow.Attacker);
            if (BuffConfig.LeftBy(blow.Skill.HurtTemplate) is { Pace: not 1 and var pace } limp) creature.Limp = (pace, Now.AddSeconds(limp.Duration));
        }
        Fights.Set(target, State.Sneak, false);
        Fights.Set(target, State.InvisibleS, false);
        if (HurtEffectConfig.GetConfig(blow.Skill.HurtTemplate) is { } look && World.Random.NextSingle() < look.StiffRate && Fights.May(target, Event.Stiff)
            && target is not Creature { Row.IsUnshakable: true })
            Stagger(blow.Attacker, target, look);
        var damage = rule.Damage(blow.Attacker, target, sneak);
        Get<Fights>().Wound(blow.Attacker, target, damage, blow.Skill.HurtTemplate, sneak > 1);
        if (target is Creature { IsAlive: true } mailed && mailed.BreaksArmor(damage, Now)) Reel(mailed);
    }

    /// <summary>A creature whose armour has just broken drops the blow that it was about to strike, and can do nothing for a moment.</summary>
    void Reel(Creature creature)
    {
        if (SkillConfig.GetConfig(SkillConfig.SuperArmorBroken) is not { } reel) return;
        BreakOff(creature);
        creature.Legs?.Halt();
        Begin(creature, reel, null);
        creature.ReadyAt = Now.AddSeconds(reel.ActionTime);
    }

    /// <summary>Makes a fighter invisible until the time is over, or a blow hits him.</summary>
    void Hide(Fighter fighter, float seconds)
    {
        fighter.SeenAt = Now.AddSeconds(seconds);
        Fights.Set(fighter, State.InvisibleS, true);
    }

    /// <summary>Keeps a hero in his fight while a creature that hunts him is near. Call it again and again for as long as the hunt lasts.</summary>
    public void KeepInFight(Fighter fighter, float distance)
    {
        if (distance < FightRule.Near && fighter.States.Contains(State.FightS)) EnterFight(fighter);
    }

    /// <summary>Shows others that a hero is in a fight. The fight lasts until he has been left in peace for a while.</summary>
    void EnterFight(Fighter fighter)
    {
        if (fighter is not HeroFighter hero) return;
        hero.CalmAt = Now.AddSeconds(FightRule.Quiet);
        Fights.Set(hero, State.FightS, true);
    }

    /// <summary>
    /// Interrupts the target's swing, and pushes him away from the attacker until something stops him. If this costs him a blow, he can't be
    /// staggered again until he has struck.
    /// </summary>
    void Stagger(Fighter attacker, Fighter target, HurtEffectConfig look)
    {
        if (target.HasLostBlow) return;
        var (place, from) = (target.Place, target.Position);
        var way = Fighter.Direction(Fighter.Heading(attacker.Position - from)) * look.MoveX;
        var to = KnockBack.End(from, way, place.Raid.Field, (here, next) => place.Raid.Scenery.IsFree(here, next, target.Radius - KnockBack.Give));
        target.Position = to;
        target.SteadyAt = Now.AddSeconds(look.HurtActionTime);
        target.HasLostBlow = BreakOff(target) || target.ReadyAt <= Now;
        place.Tell(ServerPushId.SYNC_STIFF, new SyncStiff
        {
            attackerId = attacker.Id, unitId = target.Id, hurtTemplate = (int)look.Id, stiffId = (int)look.StiffId,
            moveTime = look.MoveTime, noMoveTime = look.HurtActionTime + look.TargetActionDTime,
            posX = from.X, posZ = from.Y, targetPosX = to.X, targetPosZ = to.Y,
        });
        Fights.Set(target, State.StiffS, true);
    }
}
