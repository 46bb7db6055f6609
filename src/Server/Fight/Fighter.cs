using State = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Nerrin.Server;

/// <summary>A hero, creature or trap: anything that can strike or be struck.</summary>
abstract class Fighter
{
    public abstract long Id { get; }
    public abstract Place Place { get; }

    /// <summary>Where the fighter is on the ground: Y is the world's z. Up to date only where players meet.</summary>
    public abstract Vector2 Position { get; set; }

    /// <summary>The fighter's yaw in degrees.</summary>
    public abstract float Angle { get; set; }

    public abstract float Radius { get; }
    public abstract float Hp { get; set; }
    public virtual bool IsAlive => Hp > 0;

    /// <summary>Whether the server keeps the fighter's states. Otherwise a client does, because it runs the fights itself.</summary>
    public virtual bool IsLed => Place.PlayersMeet;

    /// <summary>The fighter's states, as the clients have been told.</summary>
    public HashSet<State> States { get; } = [];

    /// <summary>When the fighter can strike again, when his stagger ends, and when he is no longer invisible.</summary>
    public DateTimeOffset ReadyAt { get; set; }
    public DateTimeOffset SteadyAt { get; set; }
    public DateTimeOffset SeenAt { get; set; }

    /// <summary>Whether a stagger has cost the fighter a blow. If so, he can't be staggered again until he has struck.</summary>
    public bool HasLostBlow { get; set; }

    public uint LastSkill { get; private set; }

    /// <summary>
    /// How much of a skill's cool-down must have passed before its next use. It is a little less than all of it, since the client counts whole frames
    /// and may be slightly quicker than the tables say.
    /// </summary>
    public const float ShareOfCooldown = 0.95f;
    const float FramesPerSecond = 30;

    /// <summary>When the fighter can begin the skill: at the end of his last swing, or earlier if the skill continues a combo.</summary>
    public DateTimeOffset ReadyFor(SkillConfig skill)
    {
        var last = SkillConfig.GetConfig(LastSkill);
        var step = Array.IndexOf(last?.TriggerSkillId ?? [], skill.Id);
        return step < 0 ? ReadyAt : ReadyAt.AddSeconds((last!.TriggerEndFrame[step] / FramesPerSecond - last.Cooldown) * ShareOfCooldown);
    }

    public abstract float Attack(bool isMagic);
    public abstract float Defence(bool isMagic);
    public abstract bool Knows(SkillConfig skill);

    /// <summary>Delays the fighter's next blow by that share of the skill's cool-down.</summary>
    public virtual void DelayNextBlow(SkillConfig skill, DateTimeOffset now, float share)
    {
        ReadyAt = (ReadyAt > now ? ReadyAt : now).AddSeconds(skill.Cooldown * share);
        LastSkill = skill.Id;
    }

    /// <summary>The distance from this fighter's centre to the edge of the other's body, which is how ranges are measured.</summary>
    public float DistanceTo(Fighter other) => Reach.To(Position, other.Position, other.Radius);

    /// <summary>Whether a point lies within this many degrees to either side of the fighter's front.</summary>
    public bool Faces(Vector2 point, float degrees) =>
        point == Position || Math.Abs(float.Ieee754Remainder(Heading(point - Position) - Angle, 360)) <= degrees;

    /// <summary>The yaw in degrees of a direction on the ground.</summary>
    public static float Heading(Vector2 way) => float.RadiansToDegrees(float.Atan2(way.X, way.Y));

    public static Vector2 Direction(float heading) => new(float.SinPi(heading / 180), float.CosPi(heading / 180));

    /// <summary>The direction on the ground that the players' camera looks in.</summary>
    public static Vector2 AwayFromCamera => Direction(-90 - CameraParameterConfig.GetConfig(CameraParameterConfig.Default)!.CsHorizonAngle[0]);
}
