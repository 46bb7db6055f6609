using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

/// <summary>The sounds of enemies near the hero: zombies groan when they notice someone, and a fight with a boss has its own music.</summary>
sealed class FightSounds : Singleton<FightSounds>
{
    const float Near = 25;
    /// <summary>The least number of seconds between two groans, however many zombies there are.</summary>
    const float BetweenGroans = 3;
    /// <summary>How many seconds the boss's music goes on while he isn't fighting.</summary>
    const float LongestPause = 4;

    static readonly string[] groans = [MonsterAudioConstants.AGGRESSIVE_ZOMBIE1, MonsterAudioConstants.AGGRESSIVE_ZOMBIE2, MonsterAudioConstants.AGGRESSIVE_ZOMBIE3];

    BaseUnit? boss;
    double lastGroan = double.NegativeInfinity, lastFight;

    public FightSounds() => PlaceChange.Clears(() =>
    {
        if (boss != null) AudioManager.Instance.ClearData();
        (boss, lastGroan) = (null, double.NegativeInfinity);
    });

    static bool IsNear(BaseUnit unit) =>
        unit is { CanUseRes: true, IsDead: false } && Data.myPlayerUnit is { IsDead: false } hero && Vector3.Distance(unit.LocalPosition, hero.LocalPosition) < Near;

    /// <summary>Call this when an enemy has noticed someone.</summary>
    public void Groan(EnemyUnit enemy)
    {
        if (GeneralModelConfig.GetConfig(enemy.GeneralModelId)?.Model != "zombie" || Clock.Time - lastGroan < BetweenGroans || !IsNear(enemy)) return;
        lastGroan = Clock.Time;
        AudioManager.Instance.PlayPlaced(groans[enemy.Pid % (ulong)groans.Length], enemy.PlayerObj);
    }

    /// <summary>
    /// Called in every frame once the player sees the place: changes the music while a boss fights near the hero. Any earlier, the place's own music would
    /// begin on top of the boss's.
    /// </summary>
    public void Step()
    {
        var fighting = Data.playerUnits.GetUnits().Find(static unit => unit is EnemyUnit { isBoss: true } enemy && IsNear(enemy)
            && (enemy.StateMachine.HasState(States.FightS) || enemy.ClientData.Hp < enemy.ClientData.MaxHp)) as BaseUnit;
        // Other worlds may not have this music. There, only the scripts choose what plays.
        if (fighting != null && !AssetStore.Has("Res/Sounds/music_boss.wav")) return;
        if (fighting != null) lastFight = Clock.Time;
        else if (boss is { IsDead: false, IsDestroy: false } && Clock.Time - lastFight <= LongestPause) fighting = boss;
        if (fighting == null != (boss == null)) ChangeMusic(fighting != null);
        boss = fighting;
        if (boss != null) AudioManager.Instance.SetMusicPara(boss.ClientData.Hp * 2 < boss.ClientData.MaxHp ? 2 : 1);
    }

    static void ChangeMusic(bool isForBoss)
    {
        var audio = AudioManager.Instance;
        var usual = audio.SceneSoundInstance.GetValueOrDefault($"{SceneConfig.GetConfig(RaidConfig.GetConfig(Data.CurrentRaidId)?.SceneId ?? 0)?.BgmAudios}_0");
        if (isForBoss)
        {
            usual?.Stop(fade: true);
            audio.SetSound("Music", "event:/music_boss", true, 1);
            return;
        }
        audio.ClearData();
        usual?.Start();
    }
}
