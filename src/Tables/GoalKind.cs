namespace Jq.ConfigGen;

/// <summary>
/// The kinds of goals that a step of the guide can have, as its row's "Type" numbers them. The client checks what the player has and is, and counts
/// what he does. Our own server also counts everything except talks, because it pays for it, and it alone knows about the last two kinds.
/// </summary>
public static class GoalKind
{
    public const int Own = 1, Make = 2, Place = 3, Talk = 4, Beat = 5, Build = 6, Sleep = 7, LayOut = 8, FinishPlan = 10, Visit = 11, Gather = 12, Grow = 13,
        Belong = 14, SendPet = 15, Defend = 16;
}
