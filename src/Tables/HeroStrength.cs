namespace Jq.ConfigGen;

/// <summary>How strong a hero is in a fight, as one number. His page and the rankings show the same.</summary>
static class HeroStrength
{
    public static uint Of(int maxHp, float attack, float magicAttack, float defence, float magicDefence) =>
        (uint)(maxHp / 10 + attack + magicAttack + defence + magicDefence);
}
