namespace Nerrin.Engine;

/// <summary>On or off. Of the toggles with one group number, other than 0, below one parent only one is on.</summary>
public sealed class Toggle : Component
{
    bool on;

    /// <summary>Shown while it is on.</summary>
    public Widget? Mark;
    public int Group;
    public bool Value { get => on; set => Set(value, tell: true); }

    [NotData] public Action<Toggle>? onChange;

    public override void OnEnable() => Show();

    public void OnClick() { if (Group == 0 || !on) Value = !on; }

    void Set(bool value, bool tell)
    {
        if (on == value) { Show(); return; }
        on = value;
        Show();
        if (on && Group != 0 && Object != null && Transform.Parent is { } parent)
            foreach (var other in parent.Object.GetComponentsInChildren<Toggle>(includeInactive: true))
                if (other != this && other.Group == Group) other.Set(false, tell: true);
        if (tell) onChange?.Invoke(this);
    }

    void Show() { if (Mark != null) Mark.Enabled = on; }
}
