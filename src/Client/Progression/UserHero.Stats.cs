using static Mox.Manager.EQUIP_POS;

namespace common;

// The hero's values, calculated from job, level and equipment whenever they are needed.
public partial class UserHero
{
    /// <summary>The maximum hunger and thirst of a hero whose job isn't in the tables.</summary>
    const uint DefaultNeed = 100;
    const int LowFuel = 10;

    static readonly EQUIP_POS[] Clothes = [EQUIP_POS_HAT, EQUIP_POS_CLOTHES, EQUIP_POS_TROUSERS, EQUIP_POS_SHOES];

    bool IsMine => (ulong)userId == Data.myId;
    BaseUnit? Unit => Data.GetPlayerUnit((ulong)userId);

    JobConfig? Job => Rows.Found(JobConfig.GetConfig((uint)heroId), heroId);
    JobStateConfig? JobState => Job is { } job ? Rows.Found(JobStateConfig.GetConfig(job.JobStateID), job.JobStateID) : null;

    /// <summary>A value from a list with one entry for each level. A level outside the list gets the nearest entry.</summary>
    uint AtLevel(uint[] byLevel) => byLevel.Length == 0 ? 0 : byLevel[Math.Clamp(level, 1, byLevel.Length) - 1];

    /// <summary>How much the hero's equipment adds to a value. For another player's hero, only the positions in <c>ofOthers</c> count.</summary>
    float Bonus(Func<EquipConfig, float> column, params ReadOnlySpan<EQUIP_POS> ofOthers) => Sum(IsMine ? Worn : ofOthers, column);

    public int hpMax
    {
        get
        {
            if (JobState is not { } row) return 1;
            if (level <= row.HpMax.Length) return (int)AtLevel(row.HpMax) + (int)Bonus(equip => equip.Hp);
            LogUtils.Error($"the table JobState, row {row.Id}: 'HpMax' has no value for level {level}");
            return (int)AtLevel(row.HpMax);
        }
    }

    public uint hungerMax => JobState is { } row ? AtLevel(row.Hunger) : DefaultNeed;
    public uint thirstMax => JobState is { } row ? AtLevel(row.Thirst) : DefaultNeed;
    public int getTotalWeight() => JobState is { } row ? (int)AtLevel(row.Weight) + (int)Bonus(equip => equip.Weight) : 0;

    public float GetAttack() => JobState is { } row ? AtLevel(row.Attack) + Bonus(equip => equip.Attack, EQUIP_POS_WEAPON) : 0;
    public float GetDefense() => JobState is { } row ? AtLevel(row.Defence) + Bonus(equip => equip.Defence, Clothes) : 0;

    public float GetMagicAttack() =>
        JobState is { } row ? AtLevel(row.MagicAttack) + Bonus(equip => equip.MagicAttack, EQUIP_POS_WEAPON) : 0;

    public float GetMagicDefense() =>
        JobState is { } row ? AtLevel(row.MagicDefence) + Bonus(equip => equip.MagicDefence, Clothes) : 0;

    /// <summary>The hero's attack with his current weapon. A staff attacks with magic.</summary>
    public float StrikingPower => HurtRule.Of(GetCurSkillId()) is { IsMagic: true } ? GetMagicAttack() : GetAttack();

    public uint Strength => HeroStrength.Of(hpMax, GetAttack(), GetMagicAttack(), GetDefense(), GetMagicDefense());

    /// <summary>The speed of the vehicle that the hero is riding, or else his own, which is lower while he sneaks.</summary>
    public float GetMoveSpeed()
    {
        if (JobState is not { } row) return 0;
        var speed = row.MoveSpeed + Bonus(equip => equip.MoveSpeed);
        if (Unit is not { } unit) return speed;
        if (unit.MountUnit is VehicleUnit { vehicleConfig: { } vehicle }) return vehicle.VehicleSpeed;
        return unit.StateMachine.HasState(UnitStateConfig.TwoDimRow.Sneak) ? speed * row.SneakSpeedRadius : speed;
    }

    /// <summary>The experience needed for the next level; 0 at the highest.</summary>
    public uint nextLvExp
    {
        get
        {
            if (JobState is not { } row) return 1;
            if (level <= row.Exp.Length) return level == row.LvMax ? 0 : AtLevel(row.Exp);
            LogUtils.Error($"the table JobState, row {row.Id}: 'Exp' has no value for level {level}");
            return AtLevel(row.Exp);
        }
    }

    public float GetExpRate() => nextLvExp is not 0 and var next ? (float)heroExp / next : 1;
    public string desc => JobState == null ? heroId.ToString(CultureInfo.InvariantCulture) : Job!.Description ?? "";
    public float GetBodyRadius() => JobState?.BodyRadiusServer ?? 0;

    public uint GetColliderGroup() =>
        Job is { } job ? Rows.Found(GeneralModelConfig.GetConfig(job.ModelId), job.ModelId)?.CollideGroup ?? 0 : 0;

    /// <summary>The skill of the hero's weapon, or with bare hands that of his job.</summary>
    public uint GetCurSkillId()
    {
        if (JobState == null) return 0;
        return Piece(EQUIP_POS_WEAPON)?.skillId ?? BareHandedSkill;
    }

    internal uint BareHandedSkill => JobState?.NormalSkill is [var first, ..] ? first : 0;

    /// <summary>The skill with that id. For 0 or an unknown one, the hero's current skill.</summary>
    SkillConfig? Skill(uint id) => SkillConfig.GetConfig(id) ?? SkillConfig.GetConfig(GetCurSkillId());

    public float GetCurSkillCoolDownTime(uint id) => Skill(id)?.Cooldown ?? 1;

    /// <summary>How fast the skill's animation has to play to last exactly as long as the cooldown.</summary>
    public float GetCurSkillSpeed(uint id)
    {
        if (Unit?.AnimationControl is not { } control) return 1;
        if (Skill(id) is not { ActionId: [not 0 and var action, ..], Cooldown: > 0 } skill) return 1;
        return control.GetAnimationTime(action) is > 0 and var length ? length / skill.Cooldown : 1;
    }

    public bool CheckShowOilLackTip() => IsMine && VehicleManager.Instance.FuelUnder(Unit) < LowFuel;
}
