namespace Jq.ConfigGen;

/// <summary>How a skill hurts, and whom it hits. The client's damage scripts and the server go by the same rules.</summary>
/// <param name="Radius">The radius of the struck area around the attacker; 0 for a blow at a single target.</param>
/// <param name="Angle">How many degrees the struck area reaches to either side of where the attacker looks.</param>
sealed record HurtRule(bool IsMagic = false, float Share = 1, float Radius = 0, float Angle = 180)
{
    /// <summary>The rule of that skill; null for a skill that hurts nobody.</summary>
    public static HurtRule? Of(uint skill) => skill switch
    {
        51940006 or 51940009 or 51940013 or < 51940001 or > 51940029 => null,
        51940015 or 51940016 or 51940019 or 51940020 or 51940021 or 51940026 => new(IsMagic: true),
        51940017 => new(Radius: 1.3f),
        51940018 => new(Radius: 5, Angle: 120),
        51940022 or 51940023 => new(Share: 0.2f),
        _ => new(),
    };
}
