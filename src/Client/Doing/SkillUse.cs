namespace Mox.Engine;

/// <summary>The hero aims a skill and casts it. Casting any other skill doesn't end the aiming.</summary>
sealed class SkillUse(uint skill) : Activity
{
    public uint Skill => skill;
    /// <summary>Whether the skill is being aimed. Its marker stays on the ground until the hero casts it or the player cancels.</summary>
    public bool IsAiming { get; set; }

    public override bool HelpsAuto => true;
    public override bool GoesWithWalking => true;
    public override bool EndsByEscape => false;

    public override Refusal? Objection(PlayerUnit hero) => SkillConfig.GetConfig(skill) is { } row ? ObjectionTo(row) : Refusal.Plain;

    /// <summary>
    /// Some skills can also be aimed at the ground. Without a target, such a skill is refused only if using it would interrupt the hero or close a
    /// window.
    /// </summary>
    internal static Refusal? ObjectionTo(SkillConfig skill)
    {
        if (!FightManager.NeedsTarget(skill) && Doing.Now is null or { GoesWithWalking: true } && !WindowCover.Shows) return null;
        return FightManager.ObjectionToTarget(skill);
    }

    /// <summary>
    /// After the cast, the hero is free for whatever the player is still holding, such as the attack button, or the stick, which ends "Auto" as
    /// usual.
    /// </summary>
    public override bool Step(PlayerUnit hero) => IsAiming || Doing.IsOnAuto && GUI.SkillAreaPanel.IsHeld;

    public override void End(PlayerUnit hero) => FightManager.CancelSelectSkill();
}
