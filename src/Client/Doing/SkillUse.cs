namespace Mox.Engine;

/// <summary>The hero aims a skill and casts it. Only this skill's own cast ends the aiming.</summary>
sealed class SkillUse(uint skill) : Activity
{
    public uint Skill => skill;
    /// <summary>Whether the skill is being aimed: its marker lies on the ground until the hero casts it or the player gives it up.</summary>
    public bool IsAiming { get; set; }

    public override bool GoesWithWalking => true;

    public override bool Step(PlayerUnit hero) => IsAiming || hero.State.ActionStateData?.StateData.Id == skill;
    public override void End(PlayerUnit hero) => FightManager.CancelSelectSkill();
}
