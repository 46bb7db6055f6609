namespace Mox.Engine;

// How often and how the player died, for the tips to newcomers, and how long they survived.
partial class GameDataMgr
{
    public bool IsFirstTimesKilledDead, IsFirstTimesSelfDead, isFirstPickBodyTip;
    public int DeadCount, KilledDeadCount, SelfDeadCount, RaidDeadCount;
    public int survivalPeriod;
    public float startSurvivalTime;

    /// <summary>Seconds survived, running on with the game clock.</summary>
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
