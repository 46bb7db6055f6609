namespace Mox.Engine;

/// <summary>He aims a skill, and casts it. The aim is that skill's own: no other cast ends it.</summary>
sealed class SkillUse(uint skill) : Activity
{
    public uint Skill => skill;
    /// <summary>Its marker lies on the ground, until he casts or gives it up.</summary>
    public bool IsAiming { get; set; }

    public override bool GoesWithWalking => true;

    public override bool Step(PlayerUnit hero) => IsAiming || hero.State.ActionStateData?.StateData.Id == skill;
    public override void End(PlayerUnit hero) => FightManager.CancelSelectSkill();
}
