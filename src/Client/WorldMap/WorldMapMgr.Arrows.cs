using System.Collections;

namespace Mox.Manager;

// Arrows at the screen's edges toward what lies beyond them, and the flights there.
public sealed partial class WorldMapMgr
{
    /// <summary>Arrows keep clear of the buttons along the lower edge; in pixels.</summary>
    const int WORLD_BOTTOM_UI_HEIGHT = 90;

    const float FlightTime = 0.2f, ArrowDelay = 0.3f;

    static Vector2 ScreenSize => new(Screen.Width, Screen.Height);

    void UpdateArrow()
    {
        if (_worldCityMap.Count == 0) return;
        PointTo("UpdateMyHomeArrow", MyHome);
        PointTo("UpdateMyLocationArrow", Current);
        // TODO WorldMapMgr.Update7DayArrow: LoginActMgr.HudTarget
    }

    void PointTo(string arrow, WorldCity? city)
    {
        var (isOff, angle, place) = (false, 0f, Vector2.Zero);
        if (Eye is { } eye && city?.cityTransform is { } node) isOff = GetCrossPoint(OnScreen(eye, node.Position), out angle, out place);
        Hud(arrow, isOff, angle, new Vector3(place, 0));
    }

    /// <summary>What lies behind the camera is off the screen, on its own side.</summary>
    static Vector2 OnScreen(Camera eye, Vector3 world)
    {
        var point = eye.WorldToScreen(world);
        var (centre, at) = (ScreenSize / 2, new Vector2(point.X, point.Y));
        return point.Z > 0 || at == centre ? at : centre + Vector2.Normalize(at - centre) * (Screen.Width + Screen.Height);
    }

    bool GetCrossPoint(Vector2 screenPoint, out float angle, out Vector2 point) =>
        ScreenEdges.Arrow(screenPoint, ScreenSize, WORLD_BOTTOM_UI_HEIGHT, out angle, out point);

    public bool GetLine2LineCrossPoint(Vector2 a, Vector2 b, Vector2 c, Vector2 d, out Vector2 r) => ScreenEdges.Cross(a, b, c, d, out r);
    public List<Vector2> GetCrossPointList(Vector2 start, Vector2 end) => ScreenEdges.Crossings(start, end, ScreenSize);

    /// <summary>Some part of the line between two places is to be seen.</summary>
    internal static bool IsLineOnScreen(Vector3 start, Vector3 end)
    {
        if (Eye is not { } eye) return false;
        float a = eye.WorldToScreen(start).Z - eye.Near, b = eye.WorldToScreen(end).Z - eye.Near;
        if (a < 0 && b < 0) return false;
        // Only the part before the camera has a place on the screen.
        if (a < 0) start = Vector3.Lerp(end, start, b / (b - a));
        if (b < 0) end = Vector3.Lerp(start, end, a / (a - b));
        Vector2 from = OnScreen(eye, start), to = OnScreen(eye, end);
        return ScreenEdges.Holds(from, ScreenSize) || ScreenEdges.Holds(to, ScreenSize) || ScreenEdges.Crossings(from, to, ScreenSize).Count > 0;
    }

    public void QuickMoveToHome() => FlyTo(MyHome);
    public void QuickMoveToCurrentPos() => FlyTo(Current);

    public void QuickMoveToSevenDay()
    {
        // TODO LoginActMgr.HudTarget
    }

    void FlyTo(WorldCity? city)
    {
        if (city?.cityTransform is not { } node || !node.Alive()) return;
        // An offset of exactly zero would count as "don't move".
        Data.cameraManager?.OnceModeCameraMove(node.Position - new Vector3(0.00001f, 0, 0), 0, FlightTime);
        CoroutineMgr.Instance.StartCoroutine(OnCameraMoved(ArrowDelay));
    }

    IEnumerator OnCameraMoved(float delay)
    {
        yield return new IdleForSeconds(delay);
        UpdateArrow();
    }
}
