namespace Nerrin.Engine;

/// <summary>A switch that is on or off. If several toggles below one parent share a group number other than 0, only one of them is on.</summary>
public sealed class Toggle : Component
{
    bool on;

    /// <summary>The widget that is shown while the toggle is on.</summary>
    public Widget? Mark;
    public int Group;

    [NotData] public Action<Toggle>? onChange;

    public bool Value
    {
        get => on;
        set
        {
            var changes = on != value;
            on = value;
            Show();
            if (!changes) return;
            if (on && Group != 0) SwitchOthersOff();
            onChange?.Invoke(this);
        }
    }

    /// <summary>Whether a click changes anything. On the open tab it doesn't.</summary>
    public bool CanChange => Group == 0 || !on;

    public override void OnEnable() => Show();

    public void OnClick()
    {
        // Another tab may make the window higher or lower. The window's top stays where it is, so that the tabs don't move away from under the mouse.
        if (Group != 0) Stack.HoldTop(Object);
        if (CanChange) Value = !on;
    }

    void SwitchOthersOff()
    {
        if (Object?.Transform.Parent is not { } parent) return;
        foreach (var other in parent.Object.GetComponentsInChildren<Toggle>(includeInactive: true))
            if (other != this && other.Group == Group) other.Value = false;
    }

    void Show() => Mark?.Enabled = on;
}
