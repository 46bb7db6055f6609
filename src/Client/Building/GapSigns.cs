namespace Mox.Build;

/// <summary>Signs over the gaps in the player's own houses that say why there is no roof.</summary>
public sealed class GapSigns : HouseWatcher
{
    /// <summary>The signs have numbers below those of all units and objects.</summary>
    const long First = -1;

    readonly List<SceneObject> marks = [];

    public override void FrameStep()
    {
        if (!TakeChange()) return;
        Clear();
        if (!RaidUtils.CheckInHomeRaid(Data.CurrentRaidId)) return;
        foreach (var gap in Gap.All())
        {
            var mark = new SceneObject("Gap");
            mark.Transform.SetParent(Transform);
            mark.Transform.Position = gap.Middle;
            BuildingHud.ShowGap(First - marks.Count, mark.Transform);
            marks.Add(mark);
        }
    }

    public override void OnDestroy()
    {
        Clear();
        base.OnDestroy();
    }

    void Clear()
    {
        for (var i = 0; i < marks.Count; i++)
        {
            BuildingHud.HideSign(First - i);
            marks[i].OrNull()?.Destroy();
        }
        marks.Clear();
    }
}
