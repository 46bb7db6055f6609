namespace Mox.Share;

public sealed class EnemyDeathCountEvent : EditorSceneEvent
{
    public uint DeathCount;
}

public sealed class EnemySpawnEvent : EditorSceneEvent
{
    public EnemySpawnGroup? Group;
}

public sealed class EnemyIntervalSpawnEvent : EditorSceneEvent
{
    public EnemySpawnGroup[] Groups = [];
    public double duration;
}

public sealed class EnemyRandomGroupSpawnEvent : EditorSceneEvent
{
    public EnemySpawnGroup[] Groups = [];
    public double[] weights = [];
}

public sealed class EnemyAutoRandomSpawnEvent : EditorSceneEvent
{
    public EnemySpawnGroup[] SpawnGroups = [];
    public int Threshold;
}

public sealed class EnemyAutoSequentialSpawnEvent : EditorSceneEvent
{
    public EnemySpawnGroup[] SpawnGroups = [];
    public int Threshold;
}

/// <summary>The data of a group of enemies, for the scripts. Its object has nothing to show, so it is switched off when it wakes.</summary>
public class EnemySpawnGroup : Component
{
    public float delayTime, initThreat, autoHelpThreat = 1;
    public bool IsDeathCamera;
    public SceneRoom? room;
    public float roomFactor;
    public bool isAssociateSelected;

    public override void Awake() => Object.SetActive(false);
    public void OnAssociateSelect(bool state) => isAssociateSelected = state;
}

public sealed class DefaultEnemySpawnGroup : EnemySpawnGroup;
public sealed class PointEnemySpawnGroup : EnemySpawnGroup;

public sealed class RandomPosEnemySpawnGroup : EnemySpawnGroup
{
    public bool UseUnitPos;
    public Vector3 CenterPos;
    public float Radius;
}

/// <summary>
/// An enemy with guards, who appear in waves around the first enemy of the group as long as that one lives. Each wave has "MonsterNum" guards, "Spacing" metres
/// away from him. For each of the first four waves, a list names the possible guards. With "IsTransformToElite", one of "BadMonsterIdElites" replaces a guard
/// with the probability "BadMonsterRate".
/// </summary>
public sealed class ProtectEnemySpawnGroup : EnemySpawnGroup
{
    public float Spacing, Interval;
    public int MonsterNum, WaveNum, FriendlyWayNum;
    public bool IsTransformToElite;
    public float BadMonsterRate;
    public uint[] EnemyIdList0 = [], EnemyIdList1 = [], EnemyIdList2 = [], EnemyIdList3 = [];
    [DoNotExportUX] public uint[] BadMonsterIdElites = [];

    public override void Awake()
    {
        base.Awake();
        LuaUtils.CallLuaClient("ProtectEnemyColors", EnemyIdList0, EnemyIdList0.Length, EnemyIdList1, EnemyIdList1.Length,
            EnemyIdList2, EnemyIdList2.Length, EnemyIdList3, EnemyIdList3.Length, BadMonsterIdElites, BadMonsterIdElites.Length);
    }
}
