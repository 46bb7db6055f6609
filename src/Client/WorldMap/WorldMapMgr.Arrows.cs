using System.Collections;

namespace Mox.Manager;

// Arrows at the screen's edges toward what lies beyond them, and the camera's flights there.
public sealed partial class WorldMapMgr
{
    /// <summary>Arrows keep clear of the buttons along the lower edge; in pixels.</summary>
    const int WORLD_BOTTOM_UI_HEIGHT = 90;

    const float FlightTime = 0.2f, ArrowDelay = 0.3f;

    /// <summary>How much of the screen's width and height counts as its edge.</summary>
    const float EdgeShare = 0.12f;

    /// <summary>The camera takes an offset of exactly zero for "don't move".</summary>
    static readonly Vector3 NotQuiteThere = new(0.00001f, 0, 0);

    static Vector2 ScreenSize => new(Screen.Width, Screen.Height);

    /// <summary>Where the activity of the first seven days stands on the map; null while there is none.</summary>
    static Transform? SevenDayTarget => LoginActMgr.Instance.HudTarget.OrNull()?.Transform;

    void UpdateArrow()
    {
        if (_worldCityMap.Count == 0) return;
        PointTo("UpdateMyHomeArrow", GetMyHomePos());
        PointTo("UpdateMyLocationArrow", GetCurrentPos());
        Update7DayArrow();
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

    /// <summary>What lies behind the camera is off the screen, on its own side.</summary>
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

    /// <summary>Whether some part of the line between two places can be seen.</summary>
    internal bool IsLineOnScreen(Vector3 start, Vector3 end)
    {
        if (Eye is not { } eye) return false;
        var startDepth = eye.WorldToScreen(start).Z - eye.Near;
        var endDepth = eye.WorldToScreen(end).Z - eye.Near;
        if (startDepth < 0 && endDepth < 0) return false;
        // Only the part in front of the camera has a place on the screen.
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

    /// <summary>For a place that lies beyond the screen's edge, or so near to it that its name is cut.</summary>
    public void MoveIntoSight(string name)
    {
        if (GetWorldCity(name)?.Node is not { } place || Eye is not { } eye || Data.cameraManager is not { isOnceModeCameraMoving: false }) return;
        var seen = OnScreen(eye, place.Position) / ScreenSize;
        if (seen != Vector2.Clamp(seen, new(EdgeShare), new(1 - EdgeShare))) FlyTo(place.Position);
    }

    public void QuickMoveToSevenDay()
    {
        if (SevenDayTarget is { } target) FlyTo(target.Position);
    }

    void FlyTo(Vector3 place)
    {
        Data.cameraManager?.OnceModeCameraMove(place - NotQuiteThere, 0, FlightTime);
        CoroutineMgr.Instance.StartCoroutine(OnCameraMoved(ArrowDelay));
    }

    IEnumerator OnCameraMoved(float delay)
    {
        yield return new IdleForSeconds(delay);
        // Long frames make the flight last longer than the delay.
        while (Data.cameraManager is { isOnceModeCameraMoving: true }) yield return null;
        UpdateArrow();
    }
}
