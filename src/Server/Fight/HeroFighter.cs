namespace Nerrin.Server;

/// <summary>A player's hero in a fight, with the values that job, level and equipment give him.</summary>
sealed class HeroFighter(Player player, TimeProvider clock) : Fighter
{
    /// <summary>The type of the skills that any hero may use.</summary>
    const uint Common = 1;

    /// <summary>
    /// How much of a shaman card's cool-down must have passed before the server believes that the card was used again. It is well below all of it,
    /// since the card's spirits may have taken a while to find their first foe.
    /// </summary>
    const float ShareOfPause = 0.6f;

    /// <summary>The most times that a fire lit by a shaman's card can burn something.</summary>
    const int MostBurns = 60;

    static readonly TimeSpan LongestShot = TimeSpan.FromSeconds(5);

    readonly Dictionary<uint, (DateTimeOffset Since, int Blows)> cardUses = [];

    /// <summary>The skill of the weapon that the hero last fought with, and that of the weapon before it, whose last arrow may still be in the air.</summary>
    uint stroke;
    (uint Stroke, DateTimeOffset Ends) earlier;

    /// <summary>Who last killed the hero: a fighter's number, or his own if nobody did.</summary>
    public long Killer { get; set; }

    /// <summary>When a blow last hit the hero, in the place where he is now.</summary>
    public DateTimeOffset StruckAt { get; set; }

    /// <summary>The hero's player; replaced when he logs in again.</summary>
    public Player Player { get; set; } = player;

    public override long Id => Player.Uid;
    public override bool IsLed => Player.FightsOnServer;
    public override Place Place => Player.Place;
    public override float Radius => Job.BodyRadiusServer;
    public override float Angle { get => Player.Account.Angle; set => Player.Account.Angle = value; }

    public override Vector2 Position
    {
        get => Player.Position;
        set => (Player.Account.X, Player.Account.Z) = (value.X, value.Y);
    }

    /// <summary>
    /// The fraction of the hero's hit points. His record holds only whole ones, and at least 1 while he is alive, but his client counts the fraction as well.
    /// </summary>
    public float HpFraction { get; set; }

    public override float Hp
    {
        get => Hero.hp + HpFraction;
        set
        {
            Hero.hp = value > 0 ? Math.Max(1, (int)value) : 0;
            HpFraction = Math.Max(0, value) - Hero.hp;
        }
    }

    public int MaxHp => (int)Stat(Job.HpMax, equip => equip.Hp);

    /// <summary>When each skill on the hero's buttons can be used again, by skill.</summary>
    public Dictionary<uint, DateTimeOffset> NextUses { get; } = [];

    /// <summary>When others see the hero lower his weapon, unless another blow follows.</summary>
    public DateTimeOffset CalmAt { get; set; }

    /// <summary>When the hero's record was last sent to his player.</summary>
    public DateTimeOffset ToldAt { get; set; }

    UserHero Hero => Player.Hero;
    JobStateConfig Job => Jobs.Of(Hero);

    public override float Attack(bool isMagic) => isMagic ? Stat(Job.MagicAttack, equip => equip.MagicAttack) : Stat(Job.Attack, equip => equip.Attack);

    public override float Defence(bool isMagic) =>
        isMagic ? Stat(Job.MagicDefence, equip => equip.MagicDefence) : Stat(Job.Defence, equip => equip.Defence);

    /// <summary>The basic skill of the weapon in the hero's hand, which starts its combos.</summary>
    uint Stroke => Outfit.Row(Hero.equipSlot6ItemId) is { } weapon ? weapon.SkillId : Job.NormalSkill.FirstOrDefault();

    /// <summary>
    /// Whether the hero may use the skill: one that all heroes have, one of his weapon or of a shape that he can take, or one that continues a combo.
    /// </summary>
    public override bool Knows(SkillConfig skill)
    {
        if (skill.SkillType == Common) return true;
        if (CardFor(skill) is { } card) return !IsLed && ItemText.Count(Bags.Of(Player).Items, (int)card.Id) > 0 && HasSpirit(card, skill);
        if (stroke != Stroke) (earlier, stroke) = ((stroke, clock.GetUtcNow() + LongestShot), Stroke);
        var shapes = Enumerable.Range(0, TransformationConfig.count).SelectMany(row => ConfigLoader.GetTransformationConfigByIndex(row).SkillId);
        var open = new Stack<uint>([stroke, clock.GetUtcNow() < earlier.Ends ? earlier.Stroke : 0, .. shapes]);
        var known = new HashSet<uint>();
        while (open.TryPop(out var id))
        {
            if (!known.Add(id) || SkillConfig.GetConfig(id) is not { } row) continue;
            foreach (var next in (uint[])[row.ComboSkillId, .. row.TriggerSkillId, .. row.NextSkillId]) open.Push(next);
        }
        return known.Contains(skill.Id);
    }

    public override void DelayNextBlow(SkillConfig skill, DateTimeOffset now, float share)
    {
        base.DelayNextBlow(skill, now, share);
        if (CardFor(skill) is { } card) cardUses[card.Id] = LastUse(card) is var (since, blows) && blows > 0 ? (since, blows + 1) : (now, 1);
    }

    /// <summary>The shaman's card whose spirits strike with that skill in the hero's name. A card has the same id as its item.</summary>
    static LingConfig? CardFor(SkillConfig skill) => Enumerable.Range(0, LingConfig.count).Select(ConfigLoader.GetLingConfigByIndex)
        .FirstOrDefault(card => card.EnemyID.Any(spirit => EnemyConfig.GetConfig(spirit)?.OnBirthSkillId == skill.Id));

    /// <summary>
    /// Whether the card's spirits can still strike. If the player marks their targets, each spirit strikes once; a card's fire burns again and again.
    /// </summary>
    bool HasSpirit(LingConfig card, SkillConfig skill) => LastUse(card).Blows < (skill.SelectAreaType != 0 ? card.EnemyID.Length : MostBurns);

    /// <summary>
    /// When the card's spirits first struck, and how often they have struck since then. Both are 0 once the hero can have used the card again.
    /// </summary>
    (DateTimeOffset Since, int Blows) LastUse(LingConfig card)
    {
        var pause = SkillConfig.GetConfig(card.SkillID)?.RestTime ?? 0;
        return cardUses.GetValueOrDefault(card.Id) is var call && clock.GetUtcNow() < call.Since.AddSeconds(pause * ShareOfPause) ? call : default;
    }

    float Stat(uint[] byLevel, Func<EquipConfig, int> bonus) => Jobs.AtLevel(Hero, _ => byLevel) + Outfit.Sum(Hero, bonus);
}
