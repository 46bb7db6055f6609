namespace Mox.Projectors;

/// <summary>
/// A marker on the ground that shows the player where a skill will land. The number in its template's name (Projector1 and so on) is its type: types
/// 1 and 5 lie where the player aims, 2 to 4 point ahead of the hero, 99 is a ring around him, and 98 a ring that stays with the object it is
/// attached to.
/// </summary>
public sealed class ProjectorManager(string name)
{
    /// <summary>How high above the ground the marker's holder is; the marker itself lies just above the grass.</summary>
    internal const float Height = 0.5f;
    const float AboveGround = 0.09f;
    const uint Ring = 99;
    internal const uint StillRing = 98;
    /// <summary>How high the holder of a ring that stays with a unit is above that unit's feet.</summary>
    internal const float StillHeight = 2;

    sealed class Square : Singleton<Square> { public readonly Mesh Mesh = Shapes.Plane(1, 1); }

    public SceneObject? Target = new(name), projectorRes;
    public float orthographicSize = 2;
    public float skillRange = 1;
    public IProjector? bindScript;
    public bool isFixedRange, loadComplete, isDestroy;
    public uint skillId;
    uint type;
    BaseUnit? cardUnit;

    internal static bool FollowsAim(uint type) => type is 1 or 5;
    static bool PointsAhead(uint type) => type is 2 or 3 or 4;

    public void SetProjector(uint type)
    {
        if (type == this.type || !Target.Alive()) return;
        this.type = type;
        Unbind();
        if (FollowsAim(type) || PointsAhead(type) || type is Ring or StillRing) CoroutineMgr.Instance.StartCoroutine(loadRes($"Projector{type}"));
    }

    IEnumerator loadRes(string res)
    {
        var wanted = type;
        var load = ResourceMgr.Instance.Load<SceneObject>($"Res/Prefab/Projector/{res}.prefab");
        yield return load;
        if (Target.Alive() && type == wanted && !loadComplete && load.Resource is SceneObject template) Bind(Target, template.Clone());
        ResourceMgr.Instance.Release(load);
    }

    void Bind(SceneObject holder, SceneObject marker)
    {
        projectorRes = marker;
        marker.Name = "PlayerProjector";
        marker.Transform.SetParent(holder.Transform, keepWorld: false);
        marker.SetActive(true);
        // A marker without its own mesh is a plain square, and its shader draws the shape.
        if (marker.GetComponentInChildren<MeshRenderer>(true) is { Mesh: null } flat) flat.Mesh = Square.Instance.Mesh;
        Resize();

        loadComplete = true;
        if (type == StillRing) return;
        ProjectorFlow flow = FollowsAim(type) ? holder.AddComponent<ProjectorFlowMouse>() : holder.AddComponent<ProjectorFlowMyPlayer>();
        (flow.Render, flow.WarningColor, flow.range, flow.changeDir) = (marker, Color.Red, skillRange, type != Ring);
        bindScript = flow;
        FollowCardUnit();
        flow.Init();
    }

    void Unbind()
    {
        bindScript?.Destroy();
        projectorRes.OrNull()?.Destroy();
        (bindScript, projectorRes, loadComplete) = (null, null, false);
    }

    public void SetProjectorState(bool state)
    {
        if (!Target.Alive() || Target.ActiveSelf == state) return;
        if (loadComplete) bindScript?.Init();
        Target.SetActive(state);
    }

    /// <param name="scale">The radius; 0 changes nothing.</param>
    public void SetProjectorScale(float scale, float r, bool isfixedRange)
    {
        if (scale == 0) return;
        (orthographicSize, skillRange, isFixedRange) = (scale + scale, r, isfixedRange);
        if (bindScript is ProjectorFlowMouse flow) flow.range = r;
        Resize();
    }

    void Resize()
    {
        if (!projectorRes.Alive()) return;
        projectorRes.Transform.LocalScale = new Vector3(orthographicSize);
        var height = type == StillRing ? StillHeight : Height;
        projectorRes.Transform.LocalPosition = new Vector3(0, AboveGround - height, PointsAhead(type) ? orthographicSize / 2 : 0);
    }

    /// <summary>Shows the marker under the unit that the player is aiming a card at, even if the marker is still loading.</summary>
    public void InitCardProjector(BaseUnit unit)
    {
        cardUnit = unit;
        FollowCardUnit();
        SetProjectorState(true);
    }

    void FollowCardUnit()
    {
        if (cardUnit != null && bindScript is ProjectorFlowMouse flow) (flow.IsCardProjector, flow.CardUnit) = (true, cardUnit);
    }

    public void Destroy()
    {
        Unbind();
        Target.OrNull()?.Destroy();
        Target = null;
        isDestroy = true;
    }
}
