namespace Nerrin.Server;

/// <summary>An enemy has struck the piece or the furniture with that unit id, in the player's own home.</summary>
sealed record StructureHit(Player Player, long UnitId, int Damage);

/// <summary>Where he is alone, by whatever hand.</summary>
sealed record EnemyFell(Player Player, int Kind);

/// <summary>
/// Where a player is alone, his client fights and reports each blow: who, with what, at whom. The damage is worked out here again.
/// No report is answered; one that can't be true is logged and changes nothing.
/// </summary>
sealed class Reports : Feature
{
    /// <summary>Combos cut a cool-down short, and a line may hold several reports back: only a far greater haste is impossible.</summary>
    const float ShareOfCooldown = 0.3f;
    static readonly TimeSpan MostBunched = TimeSpan.FromSeconds(4);

    /// <summary>What enemies do to each other is nobody's win, beyond that share of the hit points.</summary>
    const float MostHelp = 2 / 3f;

    /// <summary>How long the hero's record may take to reach his client.</summary>
    static readonly TimeSpan Crossing = TimeSpan.FromSeconds(0.5);

    public override void Start() => On<FightInfo>(ClientRequestId.FIGHT_INFO, Take);

    void Take(Player player, FightInfo report)
    {
        var hero = Fights.Of(player);
        if (player.Place.Raid.Shared || !player.IsReady || !hero.IsAlive) return;
        // One that is not known may have left with the last scene.
        if (Fights.Find(player.Place, report.attUnitId) is { IsAlive: true } attacker)
        {
            var skill = SkillConfig.GetConfig((uint)report.skillId);
            if (Doubt(attacker, skill, report) is { } doubt) World.Log($"{player} reports a blow {doubt}");
            else Apply(hero, attacker, skill!, report);
        }
        // His own death is believed whatever led to it, or he could never be revived.
        if (report.ext.Find(hit => hit.targetId == hero.Id && IsDeadly(hit)) is not { } last) return;
        Lay(hero, last);
        // Nobody else's hero can have been there.
        Get<Fights>().Kill(hero, report.attUnitId > UnitIds.LastPlayer ? report.attUnitId : hero.Id, null);
    }

    /// <summary>Why it can't be; null when it can.</summary>
    string? Doubt(Fighter attacker, SkillConfig? skill, FightInfo report)
    {
        if (skill == null || HurtRule.Of(skill.Id) is not { } rule || !attacker.Knows(skill)) return $"with the skill {report.skillId}, which unit {attacker.Id} lacks";
        if (attacker.ReadyAt > Now + MostBunched) return "sooner than a blow can come";
        if (rule.Radius == 0 && report.ext.Count > 1 || report.ext.CountBy(hit => hit.targetId).Any(same => same.Value > 1)) return "at too many";
        if (report.ext.Exists(hit => hit.targetId == attacker.Id || hit.atkType != (rule.IsMagic ? 1 : 0))) return "of the wrong kind";
        return report.ext.TrueForAll(hit => hit.sneakCrit == 1 || IsAmbush(hit)) ? null : "that is heavier than it can be";

        bool IsAmbush(FightInfoExt hit) =>
            attacker is HeroFighter && hit.sneakCrit == skill.SneakAttack && Fights.Find(attacker.Place, hit.targetId) is not Creature { IsRoused: true };
    }

    void Apply(HeroFighter hero, Fighter attacker, SkillConfig skill, FightInfo report)
    {
        var rule = HurtRule.Of(skill.Id)!;
        if (attacker is Creature striker) striker.IsRoused = true;
        foreach (var hit in report.ext)
        {
            var target = Fights.Find(hero.Place, hit.targetId);
            if (target == hero) HitHero(hero, attacker, skill, rule);
            else if (target is Creature { IsAlive: true } creature) HitCreature(hero, creature, rule.Damage(attacker, creature, hit.sneakCrit), hit, attacker);
            else if (target == null && attacker is Creature && Get<Places>().IsAtHome(hero.Player))
                Announce(new StructureHit(hero.Player, hit.targetId, (int)rule.Damage(attacker, null)));
        }
        attacker.Spend(skill, Now, ShareOfCooldown);
        if (attacker == hero) Announce(new BlowDealt(hero.Player, skill));
    }

    /// <summary>He lives until his client says otherwise.</summary>
    void HitHero(HeroFighter hero, Fighter attacker, SkillConfig skill, HurtRule rule)
    {
        if (Get<Shelter>().Covers(hero.Player))
        {
            Resend(hero);
            return;
        }
        var hasCrossed = Now - hero.ToldAt < Crossing;
        Announce(new BlowTaken(hero.Player, skill));
        var left = hero.Hp - rule.Damage(attacker, hero);
        hero.Hp = left > 0 ? left : 1;
        // A record that met this report on the way has undone the blow at the client.
        if (hasCrossed && left > 0) Resend(hero);
    }

    void Resend(HeroFighter hero)
    {
        var toldAt = hero.ToldAt;
        Get<Heroes>().Tell(hero.Player);
        // Or a crowd's blows would keep it going for ever.
        hero.ToldAt = toldAt;
    }

    /// <summary>It is dead when the client says so, but only a death that the blows account for is rewarded, and only if enough of them were his.</summary>
    void HitCreature(HeroFighter hero, Creature creature, float damage, FightInfoExt hit, Fighter attacker)
    {
        var player = hero.Player;
        creature.IsRoused = true;
        creature.Hp = Math.Max(0, creature.Hp - damage);
        if (attacker != hero) creature.LostToOthers += damage;
        if (!IsDeadly(hit)) return;
        var isEarned = creature.Hp < 1;
        if (!isEarned) World.Log($"{player} reports the death of unit {creature.Id}, which has {creature.Hp} hit points left");
        Lay(creature, hit);
        if (isEarned) Announce(new EnemyFell(player, (int)creature.Kind));
        Get<Fights>().Kill(creature, attacker.Id, isEarned && creature.LostToOthers <= creature.Row.Hp * MostHelp ? player : null);
    }

    /// <summary>Where the deadly blow has found him.</summary>
    static void Lay(Fighter dead, FightInfoExt hit)
    {
        var edge = new Vector2(dead.Place.Raid.Edge);
        if (Moves.Ground(hit.pos) is var at && float.IsFinite(at.X + at.Y)) dead.Position = Vector2.Clamp(at, -edge, edge);
    }

    static bool IsDeadly(FightInfoExt hit) => hit.pos.Length > 0;
}
