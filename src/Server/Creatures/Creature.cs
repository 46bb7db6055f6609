using Jq.Game;

namespace Nerrin.Server;

/// <summary>An enemy or trap that the server puts into a place. When it is gone, its successor takes its place.</summary>
abstract class Dweller(long id, Place place, Vector2 lair, float angle) : Fighter
{
    public override long Id => id;
    public override Place Place => place;
    public override Vector2 Position { get; set; } = lair;
    public override float Angle { get; set; } = angle;

    /// <summary>When the body or the spent trap is taken away; null as long as it lives.</summary>
    public DateTimeOffset? GoesAt { get; set; }

    /// <summary>Where it came into the place.</summary>
    public Vector2 Lair { get; } = lair;

    /// <summary>Which of the place's own creatures and traps this is, by its number in their list; -1 for one that has been added.</summary>
    public int Seat { get; set; } = -1;

    /// <summary>Makes the creature or trap that takes this one's place; null when none does.</summary>
    public Func<Dweller>? Successor { get; set; }

    public abstract ProtoSceneUnit Describe();

    protected ProtoSceneUnit Describe(EntityType type, uint row) => new()
    {
        actorId = Id, type = (int)type, configId = (int)row, hp = Hp, x = Position.X, z = Position.Y, angle = float.DegreesToRadians(Angle),
    };
}

/// <summary>A living enemy, whose values come from a row of the enemy table.</summary>
sealed class Creature(long id, EnemyConfig row, Place place, Vector2 lair, float angle) : Dweller(id, place, lair, angle)
{
    public EnemyConfig Row => row;

    /// <summary>The row of the enemy table under which quests and goals count the creature: an elite counts as one of its ordinary kind.</summary>
    public uint Kind { get; init; } = row.Id;
    public override float Hp { get; set; } = row.Hp;
    public override float Radius => row.EnemyRadiusServer;
    public override bool IsAlive => GoesAt == null;

    /// <summary>Whether the blows that the server knows of account for its death.</summary>
    public bool IsEarned { get; set; } = true;

    /// <summary>Whether the creature has fought already, and can't be surprised any more.</summary>
    public bool IsRoused { get; set; }

    /// <summary>The share of its speed that a blow, such as one of frost, has left the creature, and until when.</summary>
    public (float Pace, DateTimeOffset Until) Limp { get; set; }

    /// <summary>Which share of its skill's cool-down the creature waits between two blows. Used only where the server leads the creature.</summary>
    public float Pause { get; set; } = 1;

    /// <summary>How many of its heavy blows, from "FirstSkill" on, the creature uses by now. Used only where the server leads the creature.</summary>
    public int HeavyBlows { get; set; } = 1;

    readonly Dictionary<uint, DateTimeOffset> rested = [];

    /// <summary>The heavy blow that the creature can strike now, at this distance. It counts as struck: its "RestTime" begins.</summary>
    public SkillConfig? NextHeavy(float distance, DateTimeOffset now)
    {
        uint[] own = [row.FirstSkill, row.SecondSkill, row.ThirdSkill];
        var heavy = own.Take(HeavyBlows).Select(SkillConfig.GetConfig).OfType<SkillConfig>()
            .LastOrDefault(skill => distance <= skill.Range && rested.GetValueOrDefault(skill.Id) <= now);
        if (heavy != null) rested[heavy.Id] = now.AddSeconds(heavy.RestTime);
        return heavy;
    }

    /// <summary>How many more hit points of damage its armour stands, and when it is whole again after it has broken.</summary>
    float armor = row.SuperArmor;
    DateTimeOffset mended;

    /// <summary>Lets a blow wear down its armour. Returns whether that has broken it. Used only where the server leads the creature.</summary>
    public bool BreaksArmor(float damage, DateTimeOffset now)
    {
        if (row.SuperArmor <= 0 || now < mended || (armor -= damage) > 0) return false;
        (armor, mended) = (row.SuperArmor, now.AddSeconds(row.SuperArmorRecoverTime));
        return true;
    }

    /// <summary>The hit points that the creature has lost to others than heroes.</summary>
    public float LostToOthers { get; set; }

    /// <summary>Who shares in the reward for the creature's death.</summary>
    public Merits Merits { get; } = new();

    /// <summary>The fighter whom the creature hunts. Used only where the server leads the creature.</summary>
    public Fighter? Foe { get; set; }

    /// <summary>The number of the hero who was its foe when he left the place; 0 for none.</summary>
    public long Misses { get; set; }
    public Legs? Legs { get; set; }

    /// <summary>The experience for its death: tougher and more dangerous creatures give more.</summary>
    public int Exp => (int)((row.Hp + 2 * Math.Max(row.Dam, row.MagDam)) / 3);

    public override float Attack(bool isMagic) => isMagic ? row.MagDam : row.Dam;
    public override float Defence(bool isMagic) => isMagic ? row.MagDef : row.PhyDef;
    public override bool Knows(SkillConfig skill) => skill.Id == row.CommonAttack || skill.Id == row.BuildingAttack || skill.Id == row.FirstSkill;

    public override ProtoSceneUnit Describe()
    {
        var unit = Describe(Strangers.Is(row) ? EntityType.Robot : EntityType.Enemy, row.Id);
        if (Strangers.Is(row)) unit.mainHero = Strangers.HeroOf(this);
        return unit;
    }
}

/// <summary>A trap, which strikes whoever stands on it until its time is over.</summary>
/// <param name="endTime">In seconds since 1970.</param>
sealed class Trap(long id, TrapConfig row, Place place, Vector2 lair, int endTime) : Dweller(id, place, lair, 0)
{
    public override float Hp { get; set; } = Math.Max(1, row.Hp);
    public override float Radius => row.TrapCollisionRadius;

    public override float Attack(bool isMagic) => isMagic ? row.MagDam : row.Dam;
    public override float Defence(bool isMagic) => isMagic ? row.MagDef : row.PhyDef;
    public override bool Knows(SkillConfig skill) => skill.Id == row.CommonAttack;

    public override ProtoSceneUnit Describe()
    {
        var unit = Describe(EntityType.Trap, row.Id);
        unit.endTrapTime = endTime;
        return unit;
    }
}
