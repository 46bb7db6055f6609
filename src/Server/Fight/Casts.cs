using static Mox.Constants.ServerErrorCode;
using Event = JqConfig.TwoDimConfig.UnitState;
using State = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Nerrin.Server;

/// <summary>Where players meet, the server fights: a cast is shown to all, and lands when its time has come.</summary>
sealed class Casts : Feature
{
    const uint OnTheSpot = 0, Flying = 2;
    const int NoticeAction = 1;

    /// <summary>From this mass on no blow staggers a creature; else one hero could keep it from ever striking.</summary>
    const int Unshakable = 5;

    /// <summary>Both may have taken a step that the other's client has not seen yet.</summary>
    const float Slack = 1.5f;

    /// <summary>Requests don't come evenly. One that is too early waits for its time, so that no haste makes more blows of it.</summary>
    static readonly TimeSpan MostEarly = TimeSpan.FromSeconds(0.6);

    /// <summary>The client counts whole frames, and may be that much quicker than the tables say.</summary>
    const float ShareOfCooldown = 0.95f;
    const float FramesPerSecond = 30;

    /// <param name="Aim">Where the mark lies of a creature's blow that strikes an area.</param>
    sealed record Blow(Fighter Attacker, Fighter? Target, SkillConfig Skill, DateTimeOffset Due, bool IsSneaky, Vector2 Aim)
    {
        public bool HasMark => Attacker is Creature && Skill.EffectArea > 0;
    }

    sealed class UnderWay : List<Blow>;

    /// <summary>By skill, for those on a hero's buttons: each has a pause of its own.</summary>
    sealed class NextUses : Dictionary<uint, DateTimeOffset>;

    public override void Start()
    {
        On<C2S_castNormalAttack>(ClientRequestId.SCENE_CAST_COMMON_ATTACK, Ask);
        Listen<LoggingOut>(parting => Overtake(parting.Player));
    }

    /// <summary>A mark on the ground stays for the others.</summary>
    public override void Leave(Player player) =>
        player.Place.Note<UnderWay>().RemoveAll(blow => blow.Attacker.Id == player.Uid || blow.Target?.Id == player.Uid && !blow.HasMark);

    /// <summary>Nobody escapes a blow by cutting his line: those that are on their way to him land now, and so do those in whose mark he stands.</summary>
    void Overtake(Player player)
    {
        var (blows, hero) = (player.Place.Note<UnderWay>(), Fights.Of(player));
        while (player.IsReady && blows.Find(blow => blow.Target?.Id == player.Uid && !blow.HasMark) is { } coming)
        {
            blows.Remove(coming);
            Land(coming);
        }
        foreach (var coming in blows.Where(blow => blow.HasMark).ToArray())
            if (player.IsReady && hero.IsAlive && coming.Attacker.IsAlive && HurtRule.Of(coming.Skill.Id) is { } rule && Reaches(coming, rule, hero)) Hit(coming, rule, hero);
    }

    public override void Tick()
    {
        // At the tick that is nearest, be it a little early.
        var soon = Now + Rules.PushInterval / 2;
        foreach (var place in World.Places.Where(place => place.Raid.Shared).ToArray())
        {
            var blows = place.Note<UnderWay>();
            // One that lands may break others off.
            while (blows.Find(blow => blow.Due <= soon) is { } due)
            {
                blows.Remove(due);
                Land(due);
            }
            foreach (var fighter in Fights.In(place).Where(fighter => fighter.SteadyAt <= soon)) Recover(fighter);
            foreach (var fighter in Fights.In(place).Where(fighter => fighter.SeenAt <= soon)) Fights.Set(fighter, State.InvisibleS, false);
            foreach (var hero in Fights.In(place).OfType<HeroFighter>().Where(hero => hero.CalmAt <= soon)) Fights.Set(hero, State.FightS, false);
        }
    }

    /// <param name="start">A hero's swing may have to wait for the end of the one before.</param>
    public void Begin(Fighter attacker, SkillConfig skill, Fighter? target, DateTimeOffset? start = null)
    {
        if (target != null) attacker.Angle = Fighter.Heading(target.Position - attacker.Position);
        // Whom a creature strikes at is in a fight, also while he steps aside.
        if (attacker is Creature && target != null) StandReady(target);
        var aim = target != null && skill.CastType != OnTheSpot ? target.Position : attacker.Position;
        attacker.Place.Tell(ServerPushId.SYNC_USE_SKILL, new S2C_syncUseTargetSkill
        {
            sourceId = attacker.Id, targetId = target?.Id ?? 0, skillId = (int)skill.Id, angle = float.DegreesToRadians(attacker.Angle), x = aim.X, z = aim.Y,
        });
        var seconds = skill is { AttackType: Flying, FlySpeed: > 0 } && target != null
            ? skill.EffectTimes.FirstOrDefault() + Vector2.Distance(attacker.Position, aim) / skill.FlySpeed
            : skill.ActionHurtTime;
        attacker.Place.Note<UnderWay>().Add(new Blow(attacker, target, skill, (start ?? Now).AddSeconds(seconds), attacker.States.Contains(State.Sneak), aim));
    }

    /// <summary>Shows everybody that a creature has found somebody to go for.</summary>
    public static void Rouse(Creature creature, Fighter foe)
    {
        if (creature.Foe == null) creature.Place.Tell(ServerPushId.SYNC_UNIT_ACTION, new UnitAction { unitId = creature.Id, actionId = NoticeAction });
        creature.Foe ??= foe;
        creature.IsRoused = true;
        Fights.Set(creature, State.FightS, true);
    }

    /// <summary>A creature that has lost its blow is steady until the next one lands, or quick blows would keep it from ever striking back.</summary>
    static void Recover(Fighter fighter)
    {
        Fights.Set(fighter, State.StiffS, false);
        if (fighter is not Creature { IsAlive: true, HasLostBlow: true } creature) return;
        creature.HasLostBlow = false;
        Fights.Set(creature, State.MianYinS, true);
    }

    /// <summary>His swing is lost; what he has shot flies on.</summary>
    /// <returns>Whether there was one.</returns>
    public static bool BreakOff(Fighter fighter) => 0 < fighter.Place.Note<UnderWay>().RemoveAll(blow => blow.Attacker == fighter && blow.Skill.AttackType != Flying);

    void Ask(Player player, C2S_castNormalAttack request)
    {
        var hero = Fights.Of(player);
        // What the client could not know yet is no reason to trouble the player.
        if (!player.Place.Raid.Shared || !player.IsReady || !Fights.May(hero, Event.Skill)) return;
        var skill = SkillConfig.GetConfig((uint)request.skillId);
        Require(skill != null && hero.Knows(skill), INVALID_OPERATION);
        var uses = player.Account.Note<NextUses>();
        var start = new[] { NextStroke(hero, skill), uses.GetValueOrDefault(skill.Id) }.Max();
        if (start > Now + MostEarly) return;

        uses[skill.Id] = start.AddSeconds(skill.Data.FirstOrDefault());
        hero.ReadyAt = start;
        hero.Spend(skill, start, ShareOfCooldown);
        var target = Fights.Find(player.Place, request.targetId);
        Begin(hero, skill, target != null && CanHit(hero, target) && hero.DistanceTo(target) <= skill.Range + Slack ? target : null, start);
    }

    /// <summary>When he can begin it: at the end of his last stroke. The next one of a combo and what he has on his buttons break into that.</summary>
    DateTimeOffset NextStroke(HeroFighter hero, SkillConfig skill)
    {
        if (skill.ForceCast || hero.ReadyAt < Now) return Now;
        var last = SkillConfig.GetConfig(hero.LastSkill);
        var step = Array.IndexOf(last?.TriggerSkillId ?? [], skill.Id);
        if (step < 0) return hero.ReadyAt;
        var saved = last!.Cooldown - last.TriggerEndFrame[step] / FramesPerSecond;
        return hero.ReadyAt.AddSeconds(-saved * ShareOfCooldown) is var soon && soon > Now ? soon : Now;
    }

    /// <summary>What was not meant for a friend does him nothing.</summary>
    bool Spares(Blow blow, Fighter other) => other != blow.Target && other is HeroFighter && blow.Attacker is HeroFighter && Get<Friends>().Are(blow.Attacker.Id, other.Id);

    bool CanHit(Fighter attacker, Fighter target) =>
        !(attacker is Creature && target is HeroFighter hero && Get<Shelter>().Covers(hero.Player)) && target != attacker && target.IsAlive && target is not Trap && !(attacker is HeroFighter && target is HeroFighter && attacker.Place.Raid.IsForClans);

    void Land(Blow blow)
    {
        var (attacker, skill) = (blow.Attacker, blow.Skill);
        if (!attacker.IsAlive || HurtRule.Of(skill.Id) is not { } rule) return;
        var targets = Fights.In(attacker.Place).Where(other => CanHit(attacker, other) && Reaches(blow, rule, other) && !Spares(blow, other)).ToArray();
        foreach (var target in targets) Hit(blow, rule, target);
        if (targets.Length > 0) Fights.Set(attacker, State.Sneak, false);
        Fights.Set(attacker, State.MianYinS, false);
        if (targets.Length > 0 && BuffConfig.GetConfig(skill.SelfBuffPD) is { IsInvisible: true } cover) Hide(attacker, cover.Duration);
        if (targets.Length > 0 && attacker is HeroFighter hero) Announce(new BlowDealt(hero.Player, skill));
    }

    /// <summary>A shot finds its target anywhere; from a swing one can step away, and out of a mark on the ground. Who can't be seen is found only by what sweeps the ground.</summary>
    static bool Reaches(Blow blow, HurtRule rule, Fighter other) => blow.HasMark
        ? other is HeroFighter && Vector2.Distance(other.Position, blow.Aim) <= blow.Skill.EffectArea
        : rule.Radius > 0
            ? blow.Attacker.DistanceTo(other) <= rule.Radius && blow.Attacker.Faces(other.Position, rule.Angle)
            : other == blow.Target && !other.States.Contains(State.InvisibleS) && (blow.Skill.AttackType == Flying || blow.Attacker.DistanceTo(other) <= blow.Skill.Range + Slack);

    void Hit(Blow blow, HurtRule rule, Fighter target)
    {
        var sneak = blow.IsSneaky && target is Creature { IsRoused: false } ? Math.Max(1, blow.Skill.SneakAttack) : 1;
        StandReady(blow.Attacker);
        StandReady(target);
        if (target is HeroFighter hero)
        {
            (blow.Attacker as HeroFighter)?.Struck.Add(hero.Id);
            Announce(new BlowTaken(hero.Player, blow.Skill));
        }
        else if (target is Creature creature) Rouse(creature, blow.Attacker);
        Fights.Set(target, State.Sneak, false);
        Fights.Set(target, State.InvisibleS, false);
        if (HurtEffectConfig.GetConfig(blow.Skill.HurtTemplate) is { } look && World.Random.NextSingle() < look.StiffRate && Fights.May(target, Event.Stiff)
            && target is not Creature { Row.Mass: >= Unshakable })
            Stagger(blow.Attacker, target, look);
        Get<Fights>().Wound(blow.Attacker, target, rule.Damage(blow.Attacker, target, sneak), blow.Skill.HurtTemplate, sneak > 1);
    }

    /// <summary>From everybody's eyes, until his time is over or a blow finds him all the same.</summary>
    void Hide(Fighter fighter, float seconds)
    {
        fighter.SeenAt = Now.AddSeconds(seconds);
        Fights.Set(fighter, State.InvisibleS, true);
    }

    /// <summary>Others see that a hero is in a fight.</summary>
    void StandReady(Fighter fighter)
    {
        if (fighter is not HeroFighter hero) return;
        hero.CalmAt = Now.AddSeconds(FightRule.Quiet);
        Fights.Set(hero, State.FightS, true);
    }

    /// <summary>He is pushed away from the attacker, as far as nothing stands there, and his own swing is lost.</summary>
    void Stagger(Fighter attacker, Fighter target, HurtEffectConfig look)
    {
        var (place, from) = (target.Place, target.Position);
        var way = Fighter.Direction(Fighter.Heading(attacker.Position - from)) * look.MoveX;
        var to = KnockBack.End(from, way, place.Raid.Field, (here, next) => place.Raid.Scenery.IsFree(here, next, target.Radius - KnockBack.Give));
        target.Position = to;
        target.SteadyAt = Now.AddSeconds(look.HurtActionTime);
        if (BreakOff(target) && target is Creature creature) creature.HasLostBlow = true;
        place.Tell(ServerPushId.SYNC_STIFF, new SyncStiff
        {
            attackerId = attacker.Id, unitId = target.Id, hurtTemplate = (int)look.Id, stiffId = (int)look.StiffId,
            moveTime = look.MoveTime, noMoveTime = look.HurtActionTime + look.TargetActionDTime,
            posX = from.X, posZ = from.Y, targetPosX = to.X, targetPosZ = to.Y,
        });
        Fights.Set(target, State.StiffS, true);
    }
}
