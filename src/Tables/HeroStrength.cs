namespace Jq.ConfigGen;

/// <summary>How strong a hero is in a fight, as one number, which his page and the rankings show.</summary>
static class HeroStrength
{
    public static uint Of(int maxHp, float attack, float magicAttack, float defence, float magicDefence) =>
        (uint)(maxHp / 10 + attack + magicAttack + defence + magicDefence);
}
