namespace JqClient.Actions;

/// <summary>The action types that the code refers to. Only tables name the others.</summary>
public static class ActionTypes
{
    public const uint Idle = 1001, Run = 1100, Walk = 1101;
    public const uint NormalAttack = 3100, LeaveSkillGroup = 4002;
    public const uint Eat = 7602;
    /// <summary>How a dog digs while its owner opens a burrow.</summary>
    public const uint Dig = 7711;
    public const uint Flinch = 6001, SecondFlinch = 6002, ThirdFlinch = 6003;

    /// <summary>Whether the action is one of the idle poses. 1004 isn't one.</summary>
    public static bool IsIdle(uint type) => type is Idle or 1002 or 1003 or 1005;

    /// <summary>Whether the action is an attack that sounds like the weapon the unit is holding.</summary>
    public static bool IsWeaponAttack(uint type) => type is >= 3000 and <= 3003;
}

/// <summary>The postures of a unit. Each posture may have its own clip for every action type.</summary>
public static class ActionGroups
{
    public const uint Normal = 1, Sneak = 2, Skill = 3, Riding = 4, Limping = 5, Sitting = 10;
}

/// <summary>What a unit is acting out: the values of <see cref="BaseClientState.ActionStateId"/>, and the names of its counts in the frame clock.</summary>
public static class ActionStates
{
    public const uint None = 0, Hurt = 3, Skill = 4;
    public const string HurtChunk = "3", SkillChunk = "4";
    public const int SkillData = 1, HurtData = 2;
}
