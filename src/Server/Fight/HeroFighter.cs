using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using common;
using Jq.ConfigGen;

namespace Nerrin.Server;

/// <summary>A player's hero in a fight: what job, level and equipment make of him.</summary>
sealed class HeroFighter(Player player) : Fighter
{
    /// <summary>The type of the skills that any hero may use.</summary>
    const uint Common = 1;

    public Player Player => player;
    public override long Id => player.Uid;
    public override Place Place => player.Place;
    public override float Radius => Job.BodyRadiusServer;
    public override float Angle { get => player.Account.Angle; set => player.Account.Angle = value; }

    public override Vector2 Position
    {
        get => player.Position;
        set => (player.Account.X, player.Account.Z) = (value.X, value.Y);
    }

    /// <summary>His record holds whole hit points, and none only when he is dead; the client counts this rest as well.</summary>
    public float OddHp { get; set; }

    public override float Hp
    {
        get => Hero.hp + OddHp;
        set
        {
            Hero.hp = value > 0 ? Math.Max(1, (int)value) : 0;
            OddHp = Math.Max(0, value) - Hero.hp;
        }
    }

    public int MaxHp => (int)Stat(Job.HpMax, equip => equip.Hp);

    /// <summary>When his record was last sent to him.</summary>
    public DateTimeOffset ToldAt { get; set; }

    UserHero Hero => player.Hero;
    JobStateConfig Job => Jobs.Of(Hero);

    public override float Attack(bool isMagic) => isMagic ? Stat(Job.MagicAttack, equip => equip.MagicAttack) : Stat(Job.Attack, equip => equip.Attack);

    public override float Defence(bool isMagic) =>
        isMagic ? Stat(Job.MagicDefence, equip => equip.MagicDefence) : Stat(Job.Defence, equip => equip.Defence);

    /// <summary>Those of his job, of his weapon, of his cards and of the shapes he can take, and all that follow from them in a combo.</summary>
    public override bool Knows(SkillConfig skill)
    {
        // A shot may still be under way when he has changed his weapon.
        if (skill.SkillType == Common || skill.Id == LastSkill || HasCardFor(skill)) return true;
        var shapes = Enumerable.Range(0, TransformationConfig.count).SelectMany(row => ConfigLoader.GetTransformationConfigByIndex(row).SkillId);
        var open = new Stack<uint>([.. Job.NormalSkill, Outfit.Row(Hero.equipSlot6ItemId)?.SkillId ?? 0, .. shapes]);
        var known = new HashSet<uint>();
        while (open.TryPop(out var id))
        {
            if (!known.Add(id) || SkillConfig.GetConfig(id) is not { } row) continue;
            foreach (var next in (uint[])[row.ComboSkillId, .. row.TriggerSkillId, .. row.NextSkillId]) open.Push(next);
        }
        return known.Contains(skill.Id);
    }

    /// <summary>A card is the item with its id; the spirits that it calls strike in his name.</summary>
    bool HasCardFor(SkillConfig skill) => !Place.Raid.Shared && Enumerable.Range(0, LingConfig.count).Select(ConfigLoader.GetLingConfigByIndex).Any(card =>
        card.EnemyID.Any(spirit => EnemyConfig.GetConfig(spirit)?.OnBirthSkillId == skill.Id) && ItemText.Count(Bags.Of(player).Items, (int)card.Id) > 0);

    float Stat(uint[] byLevel, Func<EquipConfig, int> bonus) => Jobs.AtLevel(Hero, _ => byLevel) + Outfit.Sum(Hero, bonus);
}
