namespace Nerrin.Server;

/// <summary>An enemy has struck part of the player's own home: a wall, another piece or furniture.</summary>
sealed record StructureHit(Player Player, long UnitId, int Damage);

/// <summary>
/// An enemy has died where the player is alone, but others did most of the damage, so it isn't his kill. It still counts towards his goals and quests.
/// </summary>
sealed record EnemyFell(Player Player, int Kind);

/// <summary>
/// Checks the blows of players who are alone. There the client runs the fights and reports each blow: who struck whom, and with what. The server
/// works out the damage again. Reports get no answer; one that can't be true is logged and changes nothing.
/// </summary>
sealed class Reports : Feature
{
    /// <summary>
    /// How early reported blows may come. A connection can be held up for this long before the client gives up on it, and then delivers them all at
    /// once. In the long run nobody strikes faster than his weapon allows.
    /// </summary>
    static readonly TimeSpan MostBunched = TimeSpan.FromSeconds(15);

    /// <summary>How much of a cool-down a creature has to wait for. It can be a small share, since a creature's blows gain the player nothing.</summary>
    const float ShareOfOthers = 0.3f;

    /// <summary>The player gets no reward if other enemies did more than this share of the damage.</summary>
    const float MostHelp = 2 / 3f;

    /// <summary>How long the hero's record may take to reach his client.</summary>
    static readonly TimeSpan Crossing = TimeSpan.FromSeconds(0.5);

    public override void Start() => On<FightInfo>(ClientRequestId.FIGHT_INFO, Take);

    void Take(Player player, FightInfo report)
    {
        var hero = Fights.Of(player);
        if (player.FightsOnServer || !player.IsReady) return;
        // A dead hero's client still controls the creatures, which may strike his guests.
        if (!hero.IsAlive) report.ext.RemoveAll(hit => hit.targetId == hero.Id);
        // An attacker that isn't found may have been in the scene that the player has just left, so the report is no error.
        if (Fights.Find(player.Place, report.attUnitId) is { IsAlive: true } attacker && (attacker == hero || attacker is not HeroFighter))
        {
            var skill = SkillConfig.GetConfig((uint)report.skillId);
            if (Doubt(attacker, skill, report) is { } doubt) World.Log($"{player} reports a blow {doubt}");
            else Apply(hero, attacker, skill!, report);
        }
        // The client is believed when it says that its own hero has died, since he couldn't be revived otherwise.
        if (report.ext.Find(hit => hit.targetId == hero.Id && IsDeadly(hit)) is not { } last) return;
        Lay(hero, last);
        // Where the player is alone, no other hero can have killed his. If the report names one as the killer, the dead hero counts as his own killer.
        var killer = report.attUnitId > UnitIds.LastPlayer ? report.attUnitId : hero.Id;
        player.Place.Tell(ServerPushId.SYNC_UNIT_DEAD, new S2C_syncUnitDead { killerId = killer, theDeadId = hero.Id }, except: player);
        Get<Fights>().Kill(hero, killer, null);
    }

    /// <summary>Why the report can't be true; null when it can.</summary>
    string? Doubt(Fighter attacker, SkillConfig? skill, FightInfo report)
    {
        if (skill == null || HurtRule.Of(skill.Id) is not { } rule || !attacker.Knows(skill)) return $"with the skill {report.skillId}, which unit {attacker.Id} doesn't have";
        if (ReadyFor(attacker, skill) > Now + MostBunched) return "sooner than a blow can come";
        if (rule.Radius == 0 && report.ext.Count > 1 || report.ext.CountBy(hit => hit.targetId).Any(same => same.Value > 1)) return "at too many";
        if (report.ext.Exists(hit => hit.targetId == attacker.Id || hit.atkType != (rule.IsMagic ? 1 : 0))) return "of the wrong kind";
        return report.ext.TrueForAll(hit => hit.sneakCrit == 1 || IsAmbush(hit)) ? null : "that is heavier than it can be";

        bool IsAmbush(FightInfoExt hit) =>
            attacker is HeroFighter && hit.sneakCrit == skill.SneakAttack && Fights.Find(attacker.Place, hit.targetId) is not Creature { IsRoused: true };
    }

    void Apply(HeroFighter hero, Fighter attacker, SkillConfig skill, FightInfo report)
    {
        var rule = HurtRule.Of(skill.Id)!.Value;
        if (attacker is Creature striker)
        {
            striker.IsRoused = true;
            if (Fights.Find(hero.Place, report.ext.FirstOrDefault()?.targetId ?? 0) is { } aim) striker.Angle = Fighter.Heading(aim.Position - striker.Position);
        }
        hero.Place.Tell(ServerPushId.SYNC_USE_SKILL, except: hero.Player, record: new S2C_syncUseTargetSkill
        {
            sourceId = attacker.Id, targetId = report.ext.FirstOrDefault()?.targetId ?? 0, skillId = (int)skill.Id,
            angle = float.DegreesToRadians(attacker.Angle), x = attacker.Position.X, z = attacker.Position.Y,
        });
        foreach (var hit in report.ext)
        {
            var target = Fights.Find(hero.Place, hit.targetId);
            if (target is HeroFighter guest && guest != hero)
            {
                if (attacker is Creature) Get<Casts>().Land(attacker, skill, guest);
                continue;
            }
            var before = target?.Hp ?? 0;
            if (target == hero) HitHero(hero, attacker, skill, rule);
            else if (target is Creature { IsAlive: true } creature) HitCreature(hero, creature, rule.Damage(attacker, creature, hit.sneakCrit), hit, attacker);
            if (target != null) ShowGuests(hero.Player, attacker, target, before - target.Hp, skill);
            else if (attacker is Creature && Get<Places>().IsAtHome(hero.Player))
                Announce(new StructureHit(hero.Player, hit.targetId, (int)rule.Damage(attacker, null)));
        }
        Delay(attacker, skill);
        if (attacker == hero) Announce(new BlowDealt(hero.Player, skill));
    }

    /// <summary>When the attacker can strike with that skill. Skills on the hero's buttons have their own cool-downs, and may interrupt a swing.</summary>
    static DateTimeOffset ReadyFor(Fighter attacker, SkillConfig skill) =>
        attacker is HeroFighter hero && skill.ForceCast ? hero.NextUses.GetValueOrDefault(skill.Id) : attacker.ReadyFor(skill);

    void Delay(Fighter attacker, SkillConfig skill)
    {
        var ready = ReadyFor(attacker, skill);
        if (attacker is not HeroFighter hero) attacker.DelayNextBlow(skill, Now, ShareOfOthers);
        else if (skill.ForceCast) hero.NextUses[skill.Id] = (ready > Now ? ready : Now).AddSeconds(skill.RestTime * Fighter.ShareOfCooldown);
        else
        {
            hero.ReadyAt = ready;
            hero.DelayNextBlow(skill, Now, Fighter.ShareOfCooldown);
        }
    }

    /// <summary>Shows the blow to the host's guests. His own client has shown it already.</summary>
    static void ShowGuests(Player host, Fighter attacker, Fighter target, float damage, SkillConfig skill)
    {
        if (!host.Place.PlayersMeet || damage <= 0) return;
        host.Place.Tell(ServerPushId.SCENE_UNIT_GET_ATTACKED, except: host, record: new S2C_unitAttacked
        {
            actorId = attacker.Id, targetId = target.Id, damage = damage, currentHp = target.Hp, hurtTemplate = (int)skill.HurtTemplate,
        });
        if (!target.IsAlive) host.Place.Tell(ServerPushId.SYNC_UNIT_DEAD, new S2C_syncUnitDead { killerId = attacker.Id, theDeadId = target.Id }, except: host);
    }

    /// <summary>Takes the damage off the hero's hit points, but leaves him at least 1: he is dead only when his client says so.</summary>
    void HitHero(HeroFighter hero, Fighter attacker, SkillConfig skill, HurtRule rule)
    {
        if (Get<Shelter>().Covers(hero.Player))
        {
            Resend(hero);
            return;
        }
        var hasCrossed = Now - hero.ToldAt < Crossing;
        Announce(new BlowTaken(hero.Player, skill, attacker));
        var left = hero.Hp - rule.Damage(attacker, hero);
        hero.Hp = left > 0 ? left : 1;
        // An older record of the hero was still on its way when this blow hit him on his client, and has undone the damage there. So the record is sent again.
        if (hasCrossed && left > 0) Resend(hero);
    }

    void Resend(HeroFighter hero)
    {
        var toldAt = hero.ToldAt;
        Get<Heroes>().Tell(hero.Player);
        // The time of this repeat isn't noted. Otherwise the blows of a crowd would make the server send the record again and again.
        hero.ToldAt = toldAt;
    }

    /// <summary>
    /// Handles a blow against a creature. The creature is dead when the client says so, but its death is rewarded only if the reported blows were
    /// enough to kill it, and enough of them were the hero's.
    /// </summary>
    void HitCreature(HeroFighter hero, Creature creature, float damage, FightInfoExt hit, Fighter attacker)
    {
        var player = hero.Player;
        creature.IsRoused = true;
        if (attacker == hero) creature.Merits.Harm(hero.Id, Math.Min(damage, creature.Hp));
        creature.Hp = Math.Max(0, creature.Hp - damage);
        if (attacker != hero) creature.LostToOthers += damage;
        if (!IsDeadly(hit)) return;
        var isEarned = creature.IsEarned = creature.Hp < 1;
        if (!isEarned) World.Log($"{player} reports the death of unit {creature.Id}, which has {creature.Hp} hit points left");
        Lay(creature, hit);
        var winner = isEarned && creature.LostToOthers <= creature.Row.Hp * MostHelp ? player : null;
        if (isEarned && winner == null) Announce(new EnemyFell(player, (int)creature.Kind));
        Get<Fights>().Kill(creature, attacker.Id, winner);
    }

    /// <summary>Moves the dead fighter to where the deadly blow has hit him.</summary>
    static void Lay(Fighter dead, FightInfoExt hit)
    {
        var edge = new Vector2(dead.Place.Raid.Edge);
        if (Moves.Ground(hit.pos) is var at && float.IsFinite(at.X + at.Y)) dead.Position = Vector2.Clamp(at, -edge, edge);
    }

    static bool IsDeadly(FightInfoExt hit) => hit.pos.Length > 0;
}
