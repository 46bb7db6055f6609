namespace Mox.Projectors;

public interface IProjector
{
    void UpdatePosition();
    void Init();
    void Destroy();
}

/// <summary>Moves a marker on the ground in every frame, and colours the marker's own copy of its material.</summary>
public abstract class ProjectorFlow : Component, IProjector
{
    static readonly int Tint = Material.Property("_TintColor");

    public SceneObject? Render;
    public Color normalColor, WarningColor;
    public float range = 1;
    public bool changeDir;
    [NotData] public Material? renderMaterial;
    [NotData] public bool isDestroy, init;

    protected abstract bool Warns { get; }

    public abstract void UpdatePosition();

    /// <summary>Called whenever the marker is shown or hidden.</summary>
    public virtual void Init()
    {
        // The colour is read only once, since LateStep changes the material's colour later.
        if (renderMaterial == null && Render.OrNull()?.Transform.Children is [var first, ..] && first.Object.GetComponent<Renderer>()?.Materials is [var own, ..])
            (renderMaterial, normalColor) = (own, own.GetColor("_TintColor"));
        UpdatePosition();
        init = true;
    }

    // The marker follows in the late step, since the hero has finished his walk by then.
    public override void LateStep()
    {
        if (isDestroy || !init || Data.myPlayerUnit == null) return;
        UpdatePosition();
        renderMaterial?.Set(Tint, Warns ? WarningColor : normalColor);
    }

    public new void Destroy()
    {
        isDestroy = true;
        if (this.Alive()) base.Destroy();
    }
}

/// <summary>A marker at the place where the player is aiming, or under the unit that he is aiming a card at.</summary>
public sealed class ProjectorFlowMouse : ProjectorFlow
{
    public Texture? NormalTexture, OutRangeTexture;
    public bool IsCardProjector;
    [NotData] public BaseUnit? CardUnit;

    protected override bool Warns => true;

    public override void Init()
    {
        if (!Render.Alive()) return;
        Transform.LocalRotation = Quaternion.Identity;
        base.Init();
        if (NormalTexture != null) renderMaterial?.MainTexture = NormalTexture;
    }

    public override void UpdatePosition()
    {
        if (IsCardProjector && CardUnit is not { IsDestroy: false }) return;
        var at = IsCardProjector ? CardUnit!.LocalPosition : Data.SkillMouseWorldPosition;
        Transform.Position = at + Vector3.UnitY * ProjectorManager.Height;
        if (changeDir && Data.myPlayerUnit is { CanUseRes: true } me && (at - me.LocalPosition) with { Y = 0 } is var away && away != Vector3.Zero)
            Transform.Rotation = Angles.Look(away, Vector3.UnitY);
    }
}

/// <summary>
/// A marker under the player's hero that turns to where the player is aiming. It changes colour when the player's finger leaves the aiming ring.
/// </summary>
public sealed class ProjectorFlowMyPlayer : ProjectorFlow
{
    public ProjectorFlowMyPlayer() => changeDir = true;

    protected override bool Warns =>
        Data.currentDirMagnitude >= 1 || Data.myPlayerUnit is { CanUseRes: true } me && BaseUnitUtils.GetXZDistance(Transform.Position, me.LocalPosition) > range;

    public override void UpdatePosition()
    {
        if (Data.myPlayerUnit is not { CanUseRes: true } me) return;
        Transform.Position = me.LocalPosition + Vector3.UnitY * ProjectorManager.Height;
        if (changeDir) Transform.EulerAngles = Data.skillMouseDirection;
    }
}
