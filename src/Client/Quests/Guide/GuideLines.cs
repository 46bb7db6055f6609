using Mox.Controller;

namespace Mox.Units;

/// <summary>A line that leads to a unit or thing in the scene. If that isn't there, the line keeps looking for it.</summary>
public abstract class GuideLineTarget : GuideLineBase
{
    bool needCheckNewTarget;
    protected int targetId;

    /// <summary>Where the thing is; null while it can't be found.</summary>
    protected abstract Vector3? Place { get; }

    public abstract void CheckNewTarget();
    public bool CheckTargetIsNull() => Place == null;

    /// <param name="param">Two values: whether to keep looking for the thing, and the id of its kind.</param>
    public override void OnInit(GuideLineType lineType, object[] param)
    {
        (needCheckNewTarget, targetId) = ((bool)param[0], Convert.ToInt32(param[1], null));
        if (targetId != 0) CheckNewTarget();
        base.OnInit(lineType, param);
    }

    public override void OnUpdate()
    {
        if (needCheckNewTarget && targetId != 0 && CheckTargetIsNull()) CheckNewTarget();
        base.OnUpdate();
    }

    public override bool UpdateEndPos()
    {
        endPos = Place ?? endPos;
        return Place != null;
    }
}

public sealed class GuideLineNpc : GuideLineTarget
{
    BaseUnit? npcUnit;

    /// <summary>Finds an NPC, whether the server or the client controls him.</summary>
    internal static BaseUnit? Find(int id) => (BaseUnit?)Data.GetNpcUnitByStaticId(id) ?? GameMgr.Instance.NpcMgr.FindMgr[(uint)id]?.Value;

    protected override Vector3? Place => Standing(npcUnit)?.LocalPosition;
    public override void CheckNewTarget() => npcUnit = Find(targetId);
}

public sealed class GuideLineFurniture : GuideLineTarget
{
    Build.BuildingBase? furniture;

    internal static Build.BuildingBase? Find(int id) => Data.CurrentRaidId == RaidConfig.Home ? FurnitureMgr.Instance.GetFurnitureByItemId(id) : null;

    protected override Vector3? Place => furniture?.GetBuildingGO()?.Transform.Position;
    public override void CheckNewTarget() => furniture = Find(targetId);
}

public sealed class GuideLineGather : GuideLineTarget
{
    GatherRes? gather;

    internal static bool Stands(GatherRes? res) => res is { resource.hp: > 0, MayBeTaken: true } && res._objTransform.Alive();

    /// <summary>If the thing can only be dug up by a pet, the line leads to the pet until it is with the hero.</summary>
    protected override Vector3? Place => Goal.IsToFetchPet ? Standing(Data.GetPlayerPet(Data.myId))?.LocalPosition
        : IsOfUse(gather) ? gather!._objTransform!.Position : null;
    public override void CheckNewTarget() =>
        gather = GatherMgr.Instance.ResDicValues.Where(res => res.resource.configId == targetId && IsOfUse(res)).MaxBy(Stands);

    /// <summary>A crate that has already been opened still counts, since the hero can look into it.</summary>
    static bool IsOfUse(GatherRes? res) => Stands(res) || res is { IsOpen: true } && res._objTransform.Alive();
}

public sealed class GuideLineEnemy : GuideLineTarget
{
    EnemyUnit? enemyUnit;

    protected override Vector3? Place => Standing(enemyUnit)?.LocalPosition;
    public override void CheckNewTarget() => enemyUnit = Data.GetEnemyByCfgId(targetId);
}

/// <summary>A line that leads out of the place, to a part of its edge near the entrance where nothing is in the way.</summary>
public sealed class GuideLineOutMap : GuideLineBase
{
    /// <summary>
    /// This line leads out even if the table names the current place. But things that the hero has lost here come first, and he doesn't leave a friend who is
    /// fighting beside him.
    /// </summary>
    protected override bool LeadsToGoal => !GuideLineMgr.Instance.LeadsToLostThings && !Goal.Waits;

    public override bool UpdateEndPos()
    {
        endPos = Field.WayOut ?? endPos;
        return Field.WayOut != null;
    }
}

/// <summary>
/// A line to the things that the hero has lost in this place, until he has taken them or they have vanished. The guide's own line is hidden meanwhile. If a
/// boss that is too strong for the hero guards the things, the line doesn't lead there.
/// </summary>
public sealed class GuideLineLostThings : GuideLineBase
{
    /// <summary>A boss within this many metres of the things guards them.</summary>
    const float InSight = 10;

    internal GatherRes? Things;

    internal bool Leads => Things?._objTransform.OrNull() is { } place && !Foes.IsGuarded(place.Position, InSight);
    protected override bool LeadsToGoal => true;

    public override bool UpdateEndPos()
    {
        if (Leads) endPos = Things!._objTransform!.Position;
        return Leads;
    }
}
