namespace Nerrin.Server;

/// <summary>What the tables say about a hero's job.</summary>
static class Jobs
{
    public static JobStateConfig Of(UserHero hero) => JobStateConfig.GetConfig(JobConfig.GetConfig((uint)hero.heroId)!.JobStateID)!;

    /// <summary>The hero's value in a column that has one value for every level.</summary>
    public static int AtLevel(UserHero hero, Func<JobStateConfig, uint[]> column) =>
        column(Of(hero)) is [_, ..] values ? (int)values[Math.Clamp(hero.level, 1, values.Length) - 1] : 0;
}
