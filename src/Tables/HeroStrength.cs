namespace Jq.ConfigGen;

/// <summary>One number for all that counts in a fight. A hero's page and the rankings show the same.</summary>
static class HeroStrength
{
    public static uint Of(int maxHp, float attack, float magicAttack, float defence, float magicDefence) =>
        (uint)(maxHp / 10 + attack + magicAttack + defence + magicDefence);
}
