using JqConfig.TwoDimConfig;

namespace common;

// What job, level and equipment make of a hero. Worked out when asked.
public partial class UserHero
{
    bool IsMine => (ulong)userId == GameDataMgr.Instance.myId;

    JobConfig? Job => Found(JobConfig.GetConfig((uint)heroId), "JobConfig", heroId);
    JobStateConfig? JobState => Job is { } job ? Found(JobStateConfig.GetConfig(job.JobStateID), "JobStateConfig", job.JobStateID) : null;

    static T? Found<T>(T? row, string table, object id) where T : class
    {
        if (row == null) LogUtils.Error($"{table} not found, ID =", id);
        return row;
    }

    /// <summary>The entry for this level. A level outside the table gets the nearest one.</summary>
    uint AtLevel(uint[] byLevel) => byLevel.Length == 0 ? 0 : byLevel[Math.Clamp(level, 1, byLevel.Length) - 1];

    public int hpMax
    {
        get
        {
            if (JobState is not { } state) return 1;
            if (level <= state.HpMax.Length) return (int)AtLevel(state.HpMax) + (int)Worn(1, 6, e => e.Hp);
            LogUtils.Error("heroAttrConfig.HpMax.Length error, ID =", state.Id);
            return (int)AtLevel(state.HpMax);
        }
    }

    public uint hungerMax => JobState is { } state ? AtLevel(state.Hunger) : 100;
    public uint thirstMax => JobState is { } state ? AtLevel(state.Thirst) : 100;
    public int getTotalWeight() => JobState is { } state ? (int)AtLevel(state.Weight) + (int)Worn(1, 6, e => e.Weight) : 0;

    // Of others only the weapon counts for attacks, and the clothes for defence.
    public float GetAttack() => JobState is { } s ? AtLevel(s.Attack) + Arms(e => e.Attack) : 0;
    public float GetMagicAttack() => JobState is { } s ? AtLevel(s.MagicAttack) + Arms(e => e.MagicAttack) : 0;
    public float GetDefense() => JobState is { } s ? AtLevel(s.Defence) + Armour(e => e.Defence) : 0;
    public float GetMagicDefense() => JobState is { } s ? AtLevel(s.MagicDefence) + Armour(e => e.MagicDefence) : 0;

    float Arms(Func<EquipConfig, float> column) => IsMine ? Worn(1, 6, column) : Worn(6, 6, column);
    float Armour(Func<EquipConfig, float> column) => IsMine ? Worn(1, 6, column) : Worn(1, 4, column);

    /// <summary>Sum over what he wears; things without an equipment row add nothing.</summary>
    float Worn(int first, int last, Func<EquipConfig, float> column)
    {
        var sum = 0f;
        for (var pos = first; pos <= last; pos++)
            if (GetEquipSlotItemId((EQUIP_POS)pos) is > 0 and var item && ItemConfig.GetConfig((uint)item) is { RelatedId: not 0 } row
                && EquipConfig.GetConfig(row.RelatedId) is { } equip)
                sum += column(equip);
        return sum;
    }

    /// <summary>Riding, the vehicle's speed; else his own, slower while sneaking.</summary>
    public float GetMoveSpeed()
    {
        if (JobState is not { } state) return 0;
        var speed = state.MoveSpeed + Worn(1, 6, e => e.MoveSpeed);
        if (GameDataMgr.Instance.GetPlayerUnit((ulong)userId) is not { } unit) return speed;
        if (unit.MountUnit is VehicleUnit { vehicleConfig: { } vehicle }) return vehicle.VehicleSpeed;
        return unit.StateMachine.HasState(UnitStateConfig.TwoDimRow.Sneak) ? speed * state.SneakSpeedRadius : speed;
    }

    /// <summary>Experience for the next level; 0 at the highest.</summary>
    public uint nextLvExp
    {
        get
        {
            if (JobState is not { } state) return 1;
            if (level <= state.Exp.Length) return level == state.LvMax ? 0 : AtLevel(state.Exp);
            LogUtils.Error("JobStateConfig.Exp.Length error, ID =", state.Id);
            return AtLevel(state.Exp);
        }
    }

    public float GetExpRate() => nextLvExp is not 0 and var next ? (float)heroExp / next : 1;
    public string desc => Job?.Description ?? heroId.ToString(System.Globalization.CultureInfo.InvariantCulture);
    public float GetBodyRadius() => JobState?.BodyRadiusServer ?? 0;
    public uint GetColliderGroup() => Job is { } job ? Found(GeneralModelConfig.GetConfig(job.ModelId), "GeneralModelConfig", job.ModelId)?.CollideGroup ?? 0 : 0;

    /// <summary>The equipment row of the weapon; 0 with bare hands.</summary>
    internal uint WeaponId => ItemConfig.GetConfig((uint)equipSlot6ItemId)?.RelatedId ?? 0;

    /// <summary>The weapon's skill, or the job's own with bare hands.</summary>
    public uint GetCurSkillId() =>
        WeaponId is not 0 and var weapon ? EquipConfig.GetConfig(weapon)?.SkillId ?? 0 : JobState?.NormalSkill is [var first, ..] ? first : 0;

    public float GetCurSkillCoolDownTime(uint id) => (SkillConfig.GetConfig(id) ?? SkillConfig.GetConfig(GetCurSkillId()))?.Cooldown ?? 1;

    /// <summary>How fast the skill's action plays, so that it fills the cool-down exactly.</summary>
    public float GetCurSkillSpeed(uint id)
    {
        if (GameDataMgr.Instance.GetPlayerUnit((ulong)userId)?.AnimationControl is not { } control) return 1;
        if ((SkillConfig.GetConfig(id) ?? SkillConfig.GetConfig(GetCurSkillId())) is not { ActionId: [not 0 and var action, ..], Cooldown: > 0 } row) return 1;
        return control.GetAnimationTime(action) is > 0 and var length ? length / row.Cooldown : 1;
    }

    // TODO VehicleManager: CheckShowOilLackTip
}
