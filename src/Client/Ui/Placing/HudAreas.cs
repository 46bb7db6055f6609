namespace Mox.GUI.HUD;

/// <summary>Where the buttons and plates of the panels lie that always show.</summary>
sealed class HudAreas(params PanelId[] panels)
{
    /// <summary>How long a measurement is used, since the buttons seldom move.</summary>
    const double Seconds = 0.2;

    readonly List<ScreenArea> areas = [];
    readonly List<Widget> widgets = [];
    double listedAt = double.NegativeInfinity;

    /// <summary>The areas as of the last measurement. A hidden panel has none.</summary>
    public List<ScreenArea> Now
    {
        get
        {
            if (Clock.RealNow - listedAt is >= 0 and < Seconds) return areas;
            listedAt = Clock.RealNow;
            areas.Clear();
            foreach (var panel in panels)
                if (GuiMgr.panelCache[(int)panel] is { ActiveInHierarchy: true } hud) hud.CollectComponents(widgets, includeInactive: false);
            foreach (var widget in widgets)
                if (widget.Name == "Back" || widget.GetComponent<TouchArea>() != null) Add(ScreenArea.Of(widget.Transform, widget.Rectangle.Min, widget.Rectangle.Max));
            widgets.Clear();
            return areas;
        }
    }

    /// <summary>When a button lies on a backing, only the larger of the two counts.</summary>
    void Add(ScreenArea area)
    {
        for (var i = areas.Count - 1; i >= 0; i--)
            if (area.LiesIn(areas[i])) return;
            else if (areas[i].LiesIn(area)) areas.RemoveAt(i);
        areas.Add(area);
    }
}
