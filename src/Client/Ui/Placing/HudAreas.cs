using System.Linq;

namespace Mox.GUI.HUD;

/// <summary>Where the buttons and plates of a panel lie that is always there.</summary>
sealed class HudAreas(PanelId panel)
{
    /// <summary>They seldom move.</summary>
    const double Seconds = 0.2;

    readonly List<ScreenArea> areas = [];
    double listedAt = double.NegativeInfinity;

    /// <summary>None while the panel is hidden.</summary>
    public List<ScreenArea> Now
    {
        get
        {
            if (Clock.RealNow - listedAt is >= 0 and < Seconds) return areas;
            listedAt = Clock.RealNow;
            areas.Clear();
            if (GuiMgr.panelCache[(int)panel] is not { ActiveInHierarchy: true } hud) return areas;
            foreach (var area in hud.GetComponentsInChildren<TouchArea>())
                if (area.GetComponent<Widget>() is { Rectangle: var (min, max) }) areas.Add(ScreenArea.Of(area.Transform, min, max));
            return areas;
        }
    }
}
