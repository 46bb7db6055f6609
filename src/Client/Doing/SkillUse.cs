namespace Mox.Engine;

/// <summary>The hero aims a skill and casts it. Only this skill's own cast ends the aiming.</summary>
sealed class SkillUse(uint skill) : Activity
{
    public uint Skill => skill;
    /// <summary>Whether the skill is being aimed: its marker lies on the ground until the hero casts it or the player gives it up.</summary>
    public bool IsAiming { get; set; }

    public override bool HelpsAuto => true;
    public override bool GoesWithWalking => true;
    public override bool EndsByEscape => false;

    public override Refusal? Objection(PlayerUnit hero) => SkillConfig.GetConfig(skill) is { } row ? ObjectionTo(row) : Refusal.Plain;

    /// <summary>
    /// A skill that can also be aimed at the ground is refused for lack of a target only if the player would have to give up something for it: what the hero does, or a
    /// window.
    /// </summary>
    internal static Refusal? ObjectionTo(SkillConfig skill)
    {
        if (!FightManager.NeedsTarget(skill) && Doing.Now is null or { GoesWithWalking: true } && !WindowCover.Shows) return null;
        return FightManager.ObjectionToTarget(skill);
    }

    /// <summary>Once the skill is cast, the hero is free for what the player still holds, such as the attack, or the stick, which ends "Auto" as ever.</summary>
    public override bool Step(PlayerUnit hero) => IsAiming || Doing.IsOnAuto && GUI.SkillAreaPanel.IsHeld;

    public override void End(PlayerUnit hero) => FightManager.CancelSelectSkill();
}
