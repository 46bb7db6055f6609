using System;

namespace Jq.ConfigGen;

public partial class UnitStateConfig
{
    private const uint Allowed = 1;

    /// <summary>How many of the table's columns are actions.</summary>
    public static readonly int TwoDimColCount = 29;

    /// <summary>Whether a state allows an action: 0 forbids it. A state without a row forbids nothing.</summary>
    /// <param name="id">A <see cref="TwoDimRow"/>.</param>
    /// <param name="col">A <see cref="JqConfig.TwoDimConfig.UnitState"/>; any other number gives 0.</param>
    public static uint GetUInt(uint id, int col)
    {
        if (col < 1 || col > TwoDimColCount) return 0;
        return GetConfig(id)?.Cell(col) ?? Allowed;
    }

    private uint Cell(int col)
    {
        ReadOnlySpan<uint> cells =
        [
            Move, Gather, Skill, Touch, ExitRaid, Transform, Death, Fight, SwitchScene, TeamFollow,
            Stiff, NoSkill, NoMove, Dizzy, BreakSkill, Invisible, UseCard, UseItem, Taunt, Float,
            FanYin, LockTarget, BuffEffectNoSafe, CanSing, CanSneak, StandUp, CanShower, CanMount, CanSleep,
        ];
        return cells[col - 1];
    }
}
