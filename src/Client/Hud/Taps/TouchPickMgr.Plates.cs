using Mox.GUI.HUD;

namespace Mox.GUI;

// What shows above somebody belongs to him: a tap there is one on him.
public partial class TouchPickMgr
{
    /// <summary>Whose name, bar or words are at that point of the screen. They lie before everything in the world. The own hero's are left out.</summary>
    static BaseUnit? OwnerOfPlateAt(Vector2 screen)
    {
        foreach (var (unit, plate) in Plates()) if (ScreenArea.IsAt(screen, plate.Object)) return unit;
        return null;
    }

    /// <summary>
    /// Whose head, or the air between it and his plate, is at that point. A model may be taller than the shape that blows meet. A dog is always near, so it
    /// leaves that air to the bush behind it.
    /// </summary>
    static BaseUnit? WhoIsBelow(Vector2 screen, Camera eye)
    {
        foreach (var (unit, plate) in Plates())
        {
            if (unit is PetUnit) continue;
            var (low, high) = WorldLabel.BodyOf(unit, eye);
            if (new ScreenArea(low, high with { Y = Math.Max(high.Y, PanelSpace.ToScreen(plate, Vector2.Zero).Y) }).Holds(screen)) return unit;
        }
        return null;
    }

    static IEnumerable<(BaseUnit Unit, Transform Plate)> Plates()
    {
        if (GuiMgr.Instance.centerAnchor is not { } anchor) yield break;
        for (var i = anchor.ChildCount - 1; i >= 0; i--)
        {
            var plate = anchor.GetChild(i);
            if (plate.LocalPosition.Z != 0 || !plate.Object.ActiveInHierarchy || plate.Object.GetComponent<WorldLabel>() == null) continue;
            if (plate.Object.GetComponent<TargetPosition>()?.unit is { CanUseRes: true } unit && unit.Pid != Data.myId) yield return (unit, plate);
        }
    }
}
