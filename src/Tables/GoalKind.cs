namespace Jq.ConfigGen;

/// <summary>What a step of the guide asks for: the "Type" of its row. Client, server and scripts count these goals, each those that it hears of.</summary>
public static class GoalKind
{
    public const int Own = 1, Make = 2, Place = 3, Talk = 4, Beat = 5, Build = 6, Sleep = 7, LayOut = 8, FinishPlan = 10, Visit = 11, Gather = 12, Grow = 13,
        Belong = 14, SendPet = 15;
}
