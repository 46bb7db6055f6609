namespace Mox.GUI.HUD;

/// <summary>Measures where the buttons and plates of some panels are on the screen, so that texts can keep clear of them.</summary>
sealed class HudAreas(params PanelId[] panels)
{
    /// <summary>After this many seconds the areas are measured again. They seldom change, except when one of the panels opens or closes.</summary>
    const double Seconds = 0.2;

    readonly List<ScreenArea> areas = [];
    readonly List<Widget> widgets = [];
    double listedAt = double.NegativeInfinity;
    int measured;

    /// <summary>The areas at the last measurement. A hidden panel has none.</summary>
    public List<ScreenArea> Now
    {
        get
        {
            if (measured == Open && Clock.RealNow - listedAt is >= 0 and < Seconds) return areas;
            // A panel that has just opened is only laid out at the end of the frame, so it's measured again in the next one.
            (measured, listedAt) = (Open, measured == Open ? Clock.RealNow : double.NegativeInfinity);
            areas.Clear();
            foreach (var panel in panels)
                if (GuiMgr.panelCache[(int)panel] is { ActiveInHierarchy: true } hud) hud.CollectComponents(widgets, includeInactive: false);
            foreach (var widget in widgets)
                if ((widget.Name == "Back" || widget.GetComponent<TouchArea>() != null) && !HasFaded(widget.Transform))
                    Add(ScreenArea.Of(widget.Transform, widget.Rectangle.Min, widget.Rectangle.Max));
            widgets.Clear();
            return areas;
        }
    }

    /// <summary>Which of the panels are open, with one bit for each.</summary>
    int Open
    {
        get
        {
            var bits = 0;
            foreach (var panel in panels) bits = bits << 1 | (GuiMgr.panelCache[(int)panel] is { ActiveInHierarchy: true } ? 1 : 0);
            return bits;
        }
    }

    /// <summary>Whether the widget there, or one around it, has faded out.</summary>
    static bool HasFaded(Transform? place)
    {
        for (; place != null; place = place.Parent)
            if (place.Object.GetComponent<Widget>() is { Alpha: 0 }) return true;
        return false;
    }

    /// <summary>If a button is on a larger background, only the background counts.</summary>
    void Add(ScreenArea area)
    {
        for (var i = areas.Count - 1; i >= 0; i--)
            if (area.LiesIn(areas[i])) return;
            else if (areas[i].LiesIn(area)) areas.RemoveAt(i);
        areas.Add(area);
    }
}
