namespace Jq.ConfigGen;

/// <summary>What a skill does to whom, for the client's hurt scripts and for the server alike.</summary>
/// <param name="Radius">Of an area around the attacker; 0 for a blow at one target.</param>
/// <param name="Angle">How far the area reaches to either side of where he looks, in degrees.</param>
sealed record HurtRule(bool IsMagic = false, float Share = 1, float Radius = 0, float Angle = 180)
{
    /// <summary>Null for a skill that hurts nobody.</summary>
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
