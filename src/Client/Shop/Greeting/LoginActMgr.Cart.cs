namespace Mox.Manager;

// Shows the cart with the next day's reward. It rolls across the world map, and takes the whole day to reach the player's home.
partial class LoginActMgr
{
    public const string WORLD_MAP_LOGIN_ACT_ICON_NAME = "LoginActHudTarget";
    const float totalDistance = 100, angle = 45, Height = 2, RepeatsPerTick = 0.0375f;

    static readonly Vector2 _materialSize = new(3, 3);

    /// <summary>The object that holds the cart; null while there is none.</summary>
    public SceneObject? HudTarget;

    Vector3 _startPos, _endPos;
    MapStrip? _lineGo;
    float _deltaY;

    public void CreateLoginActMoveLine()
    {
        DestroyMoveLine();
        if (!CanShowLine()) return;
        CalcStartEndPos();
        HudTarget = new SceneObject(WORLD_MAP_LOGIN_ACT_ICON_NAME, Data.WorldLineLayer.Transform);
        HudTarget.Transform.Position = _startPos;
        CoroutineMgr.Instance.StartCoroutine(InitMoveLineCoroutine(HudTarget));
        CoroutineMgr.Instance.StartCoroutine(AddCarModel(HudTarget));
    }

    void CalcStartEndPos()
    {
        _endPos = WorldMapMgr.Instance.GetMyHomePos() + Vector3.UnitY * Height;
        var (sin, cos) = float.SinCos(float.DegreesToRadians(angle));
        _startPos = _endPos + new Vector3(cos, 0, sin) * totalDistance;
    }

    /// <summary>Whether the cart that is being loaded still exists. It may have been removed or replaced in the meantime.</summary>
    bool IsStillWanted(SceneObject holder) => holder == HudTarget && holder.Alive();

    IEnumerator InitMoveLineCoroutine(SceneObject holder)
    {
        var load = ResourceMgr.Instance.Load<Material>("Res/Material/WorldMaterial/World_Car.mat");
        yield return load;
        if (IsStillWanted(holder))
            _lineGo = new MapStrip("LoginActLineGo", Data.WorldLineLayer.Transform, _startPos, _endPos, _materialSize, load.Resource as Material);
    }

    IEnumerator AddCarModel(SceneObject holder)
    {
        var load = ResourceMgr.Instance.Load<SceneObject>("Res/Prefab/World/Prb_worldmap_car01.prefab");
        yield return load;
        if (!IsStillWanted(holder) || load.Resource is not SceneObject template) yield break;
        var car = template.Clone(holder.Transform);
        car.Transform.LocalPosition = Vector3.Zero;
        car.SetActive(true);
        if (car.GetComponent<BoxCollider>()?.Object is { } solid) (solid.Tag, solid.Layer) = ("Furniture", JqClient.Constants.LayerConstants.Furniture);
    }

    void UpdateLine()
    {
        if (_lineGo?.ShowIfSeen() == true) _lineGo.Scroll(_deltaY = (_deltaY + RepeatsPerTick) % 1);
    }

    void UpdateHudTarget()
    {
        if (HudTarget.Alive()) HudTarget.Transform.Position = Vector3.Lerp(_startPos, _endPos, (float)(1 - (endTime - Now) % Day / Day));
    }

    /// <summary>Removes the cart. Also called when the hero leaves the map, so that nothing of the map's scene is kept.</summary>
    void DestroyMoveLine()
    {
        _lineGo?.Destroy();
        HudTarget.OrNull()?.Destroy();
        (_lineGo, HudTarget) = (null, null);
    }
}
