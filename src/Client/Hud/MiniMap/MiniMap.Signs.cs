using Mox.Gather;
using Mox.Units.Npc;

namespace Mox.GUI.HUD;

// The signs on the map. Those that matter most come last, since they are drawn on top. This runs in every frame, so it mustn't allocate memory.
partial class MiniMap
{
    static readonly Color plain = Color.White;

    void ShowSigns(PlayerUnit me)
    {
        foreach (var thing in GatherMgr.Instance.ResDicValues) ShowThing(thing);
        var people = GameMgr.Instance.NpcMgr.FindMgr.GetAllNpc();
        for (var i = 0; i < people.Count; i++)
            if (people[i] is GatherNpc { CanUseRes: true }) Show("MapPlant", people[i].LocalPosition, 8);
        var units = Data.playerUnits.GetUnits();
        // The player has been warned of enemies at his walls, and wants to know where they are.
        var isBesieged = FightManager.IsBesieged;
        for (var i = 0; i < units.Count; i++)
            if (units[i] is BaseUnit { CanUseRes: true, IsDead: false } unit && IsEnemy(unit) && (isBesieged || IsNear(unit.LocalPosition) && CanBeSeen(unit)))
                Show("MapFoe", unit.LocalPosition, isBesieged ? 18 : 12, stays: isBesieged);
        for (var i = 0; i < people.Count; i++)
            if (people[i] is NormalNpc { CanUseRes: true, HasNews: true }) Show("MapTalk", people[i].LocalPosition, 18);

        var (wayOut, goalPlace) = (Field.WayOut, GuideLineMgr.Instance.GoalPlace);
        var leavesForGoal = goalPlace == null ? Controller.Goal.IsElsewhere : goalPlace == wayOut;
        if (wayOut is { } way) Show(leavesForGoal ? "MapWayToGoal" : "MapWayOut", way, 22, stays: true);
        if (!leavesForGoal && goalPlace is { } goal) Show("MapGoal", goal, 22, stays: true);
        foreach (var thing in GatherMgr.Instance.ResDicValues)
            if (thing.HoldsLostThings && thing._objTransform.OrNull() is { } lost) Show("MapLostThings", lost.Position, 22, stays: true);
        for (var i = 0; i < units.Count; i++)
            if (units[i] is BaseUnit { CanUseRes: true, IsDead: false, ClientData.Type: EntityType.Player } other && other != me && !IsEnemy(other))
                Show(FightManager.IsFriend(other) ? "MapFriend" : "MapPlayer", other.LocalPosition, 22, stays: true);
        Show("MapHero", me.LocalPosition, 22, turn: me.LocalEulerAngles.Y);
    }

    void ShowThing(GatherRes thing)
    {
        var place = new Vector3(thing.resource.x, 0, thing.resource.z);
        if (thing.resource.hp > 0 && IsNear(place) && thing.resource.Row is { MiniMapIcon: { Length: > 0 } icon } && thing._objTransform.Alive()) Show(icon, place, 8);
    }

    bool IsNear(Vector3 place) => chart.Reaches(OnGround(place));

    static bool IsEnemy(BaseUnit unit) => Foes.IsFoe(unit) || unit.ClientData.Type == EntityType.Player && !Foes.IsHarmless(unit);

    /// <summary>Whether the player could also see the unit on the screen. The map must not reveal enemies that lie in wait.</summary>
    static bool CanBeSeen(BaseUnit unit) => !unit.ClientData.HasState((uint)UnitStateConfig.TwoDimRow.InvisibleS) && GameDataMgr.IsOnScreen(unit);

    void Show(string sprite, Vector3 at, float size, float? turn = null, bool stays = false) =>
        chart.Add(sprite, OnGround(at), new Vector2(size * SignSize), plain, turn, stays);
}
