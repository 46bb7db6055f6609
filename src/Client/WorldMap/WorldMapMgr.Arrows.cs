namespace Mox.Manager;

// The arrows at the edges of the screen, which point to places beyond them, and the camera's flights to these places.
public sealed partial class WorldMapMgr
{
    /// <summary>How many pixels along the lower edge arrows keep free for the buttons there.</summary>
    const int WORLD_BOTTOM_UI_HEIGHT = 90;

    const float FlightTime = 0.2f, ArrowDelay = 0.3f;

    /// <summary>How much of the screen's width and height counts as its edge, on each side.</summary>
    const float EdgeShare = 0.12f;

    /// <summary>Subtracted from the target of each flight, since the camera takes an offset of exactly zero for "don't move".</summary>
    static readonly Vector3 TinyOffset = new(0.00001f, 0, 0);

    static readonly GUI.HUD.HudAreas plates = new(GUI.PanelId.WorldHUD);

    static Vector2 ScreenSize => new(Screen.Width, Screen.Height);

    /// <summary>The cart with the reward for one of the first seven days; null while there is none.</summary>
    static Transform? SevenDayTarget => LoginActMgr.Instance.HudTarget.OrNull()?.Transform;

    void UpdateArrow()
    {
        if (_worldCityMap.Count == 0) return;
        // The cart's arrow is updated first, since arrows that it would cover are hidden.
        Update7DayArrow();
        PointTo("UpdateMyHomeArrow", GetMyHomePos());
        PointTo("UpdateMyLocationArrow", GetCurrentPos());
    }

    void Update7DayArrow()
    {
        if (SevenDayTarget is { } target) PointTo("UpdateSevenDayArrow", target.Position);
    }

    void PointTo(string arrow, Vector3 place)
    {
        if (Eye is not { } eye) return;
        var isOffScreen = GetCrossPoint(OnScreen(eye, place), out var angle, out var point);
        Hud(arrow, isOffScreen, angle, new Vector3(point, 0));
    }

    /// <summary>Where a point of the world is on the screen. If it is behind the camera, this is a point off the screen in its direction.</summary>
    static Vector2 OnScreen(Camera eye, Vector3 world)
    {
        var projected = eye.WorldToScreen(world);
        var point = new Vector2(projected.X, projected.Y);
        var centre = ScreenSize / 2;
        return projected.Z > 0 || point == centre ? point : centre + Vector2.Normalize(point - centre) * (Screen.Width + Screen.Height);
    }

    bool GetCrossPoint(Vector2 screenPoint, out float angle, out Vector2 point) =>
        ScreenEdges.Arrow(screenPoint, ScreenSize, WORLD_BOTTOM_UI_HEIGHT, out angle, out point);

    public bool GetLine2LineCrossPoint(Vector2 a, Vector2 b, Vector2 c, Vector2 d, out Vector2 r) => ScreenEdges.Cross(a, b, c, d, out r);
    public List<Vector2> GetCrossPointList(Vector2 start, Vector2 end) => ScreenEdges.Crossings(start, end, ScreenSize);

    internal bool IsLineOnScreen(Vector3 start, Vector3 end)
    {
        if (Eye is not { } eye) return false;
        var startDepth = eye.WorldToScreen(start).Z - eye.Near;
        var endDepth = eye.WorldToScreen(end).Z - eye.Near;
        if (startDepth < 0 && endDepth < 0) return false;
        // The part of the line behind the camera has no position on the screen, so it is cut off.
        if (startDepth < 0) start = Vector3.Lerp(end, start, endDepth / (endDepth - startDepth));
        if (endDepth < 0) end = Vector3.Lerp(start, end, startDepth / (startDepth - endDepth));
        Vector2 from = OnScreen(eye, start), to = OnScreen(eye, end);
        return ScreenEdges.Holds(from, ScreenSize) || ScreenEdges.Holds(to, ScreenSize) || GetCrossPointList(from, to).Count > 0;
    }

    public void QuickMoveToHome() => FlyTo(GetMyHomePos());
    public void QuickMoveToCurrentPos() => FlyTo(GetCurrentPos());

    public void QuickMoveToCity(string name)
    {
        if (GetWorldCity(name)?.Node is { } place) FlyTo(place.Position);
    }

    /// <summary>Moves the camera to a place if it is off the screen, under a button or plate, or so close to the edge that its name is cut off.</summary>
    public void MoveIntoSight(string name)
    {
        if (GetWorldCity(name)?.Node is not { } place || Eye is not { } eye || Data.cameraManager is not { isOnceModeCameraMoving: false }) return;
        var at = OnScreen(eye, place.Position);
        var seen = at / ScreenSize;
        if (seen != Vector2.Clamp(seen, new(EdgeShare), new(1 - EdgeShare)) || plates.Now.Exists(plate => plate.Holds(at))) FlyTo(place.Position);
    }

    public void QuickMoveToSevenDay()
    {
        if (SevenDayTarget is { } target) FlyTo(target.Position);
    }

    void FlyTo(Vector3 place)
    {
        Data.cameraManager?.OnceModeCameraMove(place - TinyOffset, 0, FlightTime);
        CoroutineMgr.Instance.StartCoroutine(OnCameraMoved(ArrowDelay));
    }

    IEnumerator OnCameraMoved(float delay)
    {
        yield return new IdleForSeconds(delay);
        // If frames take long, the camera may still be flying after the delay.
        while (Data.cameraManager is { isOnceModeCameraMoving: true }) yield return null;
        UpdateArrow();
    }
}
