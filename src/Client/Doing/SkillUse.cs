namespace Mox.Engine;

/// <summary>The hero aims a skill and casts it. Only this skill's own cast ends the aiming.</summary>
sealed class SkillUse(uint skill) : Activity
{
    public uint Skill => skill;
    /// <summary>Whether the skill is being aimed: its marker lies on the ground until the hero casts it or the player gives it up.</summary>
    public bool IsAiming { get; set; }

    public override bool GoesWithWalking => true;
    public override bool EndsByEscape => false;

    /// <summary>Once the skill is cast, the hero is free for what the player still holds, such as the attack.</summary>
    public override bool Step(PlayerUnit hero) => IsAiming;
    public override void End(PlayerUnit hero) => FightManager.CancelSelectSkill();
}
