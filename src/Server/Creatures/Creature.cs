using Jq.Game;

namespace Nerrin.Server;

/// <summary>An enemy or trap that the server puts into a place. When it is gone, its successor replaces it.</summary>
abstract class Dweller(long id, Place place, Vector2 lair, float angle) : Fighter
{
    public override long Id => id;
    public override Place Place => place;
    public override Vector2 Position { get; set; } = lair;
    public override float Angle { get; set; } = angle;

    /// <summary>When the body or the spent trap is removed; null while the creature is alive.</summary>
    public DateTimeOffset? GoesAt { get; set; }

    /// <summary>Where it first appeared.</summary>
    public Vector2 Lair { get; } = lair;

    /// <summary>The number of this one in the place's list of creatures and traps; -1 if it was added later.</summary>
    public int Seat { get; set; } = -1;

    /// <summary>Creates the creature or trap that replaces this one; null if nothing does.</summary>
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

    /// <summary>The row of the enemy table that quests and goals count the creature under: an elite counts as one of its ordinary kind.</summary>
    public uint Kind { get; init; } = row.Id;
    public override float Hp { get; set; } = row.Hp;
    public override float Radius => row.EnemyRadiusServer;
    public override bool IsAlive => GoesAt == null;

    /// <summary>Whether the blows known to the server were enough to kill it.</summary>
    public bool IsEarned { get; set; } = true;

    /// <summary>Whether the creature has already fought, so that it can't be surprised any more.</summary>
    public bool IsRoused { get; set; }

    /// <summary>How much of its speed the creature has left after a blow that slows it, such as one of frost, and until when.</summary>
    public (float Pace, DateTimeOffset Until) Limp { get; set; }

    /// <summary>How much of its skill's cool-down the creature waits between two blows. Used only where the server leads the creature.</summary>
    public float Pause { get; set; } = 1;

    /// <summary>How many of its heavy blows, counted from "FirstSkill", the creature now uses. Used only where the server leads the creature.</summary>
    public int HeavyBlows { get; set; } = 1;

    readonly Dictionary<uint, DateTimeOffset> rested = [];

    /// <summary>The heavy blow that the creature can strike now, at this distance. Asking counts as striking: the blow's "RestTime" begins.</summary>
    public SkillConfig? NextHeavy(float distance, DateTimeOffset now)
    {
        uint[] own = [row.FirstSkill, row.SecondSkill, row.ThirdSkill];
        var heavy = own.Take(HeavyBlows).Select(SkillConfig.GetConfig).OfType<SkillConfig>()
            .LastOrDefault(skill => distance <= skill.Range && rested.GetValueOrDefault(skill.Id) <= now);
        if (heavy != null) rested[heavy.Id] = now.AddSeconds(heavy.RestTime);
        return heavy;
    }

    /// <summary>How much more damage its armour can take, and when the armour is whole again after breaking.</summary>
    float armor = row.SuperArmor;
    DateTimeOffset mended;

    /// <summary>Lets a blow wear down the creature's armour, and returns whether that broke it. Used only where the server leads the creature.</summary>
    public bool BreaksArmor(float damage, DateTimeOffset now)
    {
        if (row.SuperArmor <= 0 || now < mended || (armor -= damage) > 0) return false;
        (armor, mended) = (row.SuperArmor, now.AddSeconds(row.SuperArmorRecoverTime));
        return true;
    }

    /// <summary>The hit points that the creature has lost to anyone but heroes.</summary>
    public float LostToOthers { get; set; }

    /// <summary>Who shares in the reward for the creature's death.</summary>
    public Merits Merits { get; } = new();

    /// <summary>The fighter that the creature is hunting. Used only where the server leads the creature.</summary>
    public Fighter? Foe { get; set; }

    /// <summary>The number of the hero that the creature was hunting when he left the place; 0 for none.</summary>
    public long Misses { get; set; }
    public Legs? Legs { get; set; }

    /// <summary>The experience for killing it: tougher and more dangerous creatures give more.</summary>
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

/// <summary>A trap. It strikes anyone who stands on it, until its time is up.</summary>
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
