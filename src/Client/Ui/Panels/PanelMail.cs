namespace Mox.GUI;

/// <summary>Tells a panel's components when it is ready, shown or closed. If the panel's layer is hidden, they are told when it is shown again.</summary>
sealed class PanelMail : Component
{
    readonly Queue<PanelMessage> shows = [];
    bool isToInitialize;

    public static PanelMail Of(SceneObject panel) => panel.GetComponent<PanelMail>() ?? panel.AddComponent<PanelMail>();

    public void Ready()
    {
        isToInitialize = true;
        Deliver();
    }

    public void Shown(PanelMessage message)
    {
        shows.Enqueue(message);
        Deliver();
    }

    /// <summary>Tells the components immediately that the panel is closing, since it is switched off or destroyed next.</summary>
    public void Closed(PanelMessage message)
    {
        Deliver();
        shows.Clear();
        if (!isToInitialize) Tell("OnClose", panel => panel.OnClose(message), script => script.OnClose(message));
    }

    public override void LateStep() => Deliver();

    void Deliver()
    {
        if (isToInitialize && Object.ActiveInHierarchy)
        {
            isToInitialize = false;
            Tell("Initialize", panel => panel.Initialize(), script => script.Initialize());
        }
        while (!IsDestroyed && Object.ActiveInHierarchy && shows.Count > 0) Show(shows.Dequeue());
    }

    void Show(PanelMessage message) => Tell("OnShow", panel => panel.OnShow(message), script => script.OnShow(message));

    /// <summary>Tells the client's own components first, and then the scripts.</summary>
    void Tell(string step, Action<BasePanel> panels, Action<LuaComponent> scripts)
    {
        Tell(step, panels);
        Tell(step, scripts);
    }

    /// <summary>Tells each component. If one throws an exception, the others are still told.</summary>
    void Tell<T>(string step, Action<T> hear) where T : Component
    {
        if (IsDestroyed) return;
        foreach (var part in Object.GetComponentsInChildren<T>(includeInactive: true).Where(IsSwitchedOn).ToArray())
        {
            try { hear(part); }
            catch (Exception e) { LogUtils.Error($"{part}: {step} failed", e); }
        }
    }

    /// <summary>Whether the component and all objects up to the panel are switched on. Whether the panel's layer is shown doesn't matter.</summary>
    bool IsSwitchedOn(Component part)
    {
        for (var at = part.Transform; at.Object.ActiveSelf; at = at.Parent!)
            if (at == Transform) return true;
        return false;
    }
}
