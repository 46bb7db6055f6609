namespace Mox.Engine;

// How often and how the player has died, which decides the advice that a beginner gets, and how long he has survived.
partial class GameDataMgr
{
    public bool IsFirstTimesKilledDead, IsFirstTimesSelfDead, isFirstPickBodyTip;
    public int DeadCount, KilledDeadCount, SelfDeadCount, RaidDeadCount;
    public int survivalPeriod;
    public double startSurvivalTime;

    void ForgetFirstDeaths() => IsFirstTimesKilledDead = IsFirstTimesSelfDead = isFirstPickBodyTip = false;

    /// <summary>Seconds since the hero was last revived, by the game clock.</summary>
    public int SurvivalPeriod
    {
        get => survivalPeriod + (int)(LocalTime.Instance.Time - startSurvivalTime);
        set
        {
            survivalPeriod = value;
            startSurvivalTime = LocalTime.Instance.Time;
        }
    }

    public DeathUnitsManager deathUnit = new();
    public int deathBodyVisiableCount, deathBodyVisiableMax = 3;
}
