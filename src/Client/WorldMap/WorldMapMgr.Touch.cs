using Mox.GUI;

namespace Mox.Manager;

// One finger drags the map, a short touch picks a city, the wheel comes nearer.
public sealed partial class WorldMapMgr
{
    const int NoFinger = -1;
    const float TapSquared = 30 * 30, DegreesPerNotch = 3;

    bool _hasRegisterGesture;
    int _fingerIndex = NoFinger;
    Vector2 _lastTouchPos;

    int WorldMapScaleMax, WorldMapScaleMin;
    float WorldMapScaleSens = 1;

    static Camera? Eye => Data.cameraManager?.mainCamera.OrNull();
    bool IsMarching => _myWorldMoveLine.Alive();

    /// <summary>May be called twice.</summary>
    public void RegisterGestureEvents()
    {
        (WorldMapScaleMax, WorldMapScaleMin, WorldMapScaleSens) = ((int)GameConfig.WorldMapScaleMax, (int)GameConfig.WorldMapScaleMin, GameConfig.WorldMapScaleSens);
        if (_hasRegisterGesture) return;
        _hasRegisterGesture = true;
        Touches.Started += OnTouchStart;
        Touches.Held += OnTouchDown;
        Touches.Ended += OnTouchUp;
        Touches.Pinched += OnPinch;
        TouchPickMgr.Instance.AddFurnitureLayerPickAble();
        EventConstants.WORLD_TICK.Listen(OnWorldTick);
        EventConstants.MESSAGE_ON_CLOSE_LOADING.Listen(CheckTipPanel);
    }

    void RemoveGestureEvents()
    {
        if (!_hasRegisterGesture) return;
        _hasRegisterGesture = false;
        _fingerIndex = NoFinger;
        Touches.Started -= OnTouchStart;
        Touches.Held -= OnTouchDown;
        Touches.Ended -= OnTouchUp;
        Touches.Pinched -= OnPinch;
        TouchPickMgr.Instance.ResetPickAbleLayer();
        MessageManager.RemoveMessageListener(EventConstants.WORLD_TICK, OnWorldTick);
        MessageManager.RemoveMessageListener(EventConstants.MESSAGE_ON_CLOSE_LOADING, CheckTipPanel);
    }

    void OnTouchStart(Touch touch)
    {
        if (touch.OverUI || _fingerIndex >= 0) return;
        (_fingerIndex, _lastTouchPos) = (touch.Finger, touch.Start);
    }

    /// <summary>The ground under the finger stays under the finger.</summary>
    void OnTouchDown(Touch touch)
    {
        if (touch.Delta == Vector2.Zero || touch.Over.Alive() || touch.Finger != _fingerIndex) return;
        if (Data.cameraManager is not { isOnceModeCameraMoving: false } camera) return;
        // A finger above the horizon moves nothing.
        if (GroundAt(_lastTouchPos) is not { } from || GroundAt(touch.Position) is not { } to) return;
        _lastTouchPos = touch.Position;
        camera.moveOffPosition += from - to;
        UpdateArrow();
    }

    static Vector3? GroundAt(Vector2 screen) =>
        Eye is { } eye && eye.ScreenRay(screen).HitsPlane(Vector3.Zero, Vector3.UnitY, out var point) ? point : null;

    void OnTouchUp(Touch touch)
    {
        if (touch.Finger != _fingerIndex) return;
        _fingerIndex = NoFinger;
        if (Vector2.DistanceSquared(touch.Start, touch.Position) < TapSquared) OnTap(TouchPickMgr.Instance.Pick(touch));
    }

    /// <summary>A city's model hangs below its node, which carries its name.</summary>
    void OnTap(SceneObject? model)
    {
        if (model?.Transform.Parent is not { } node)
        {
            Hud("ChoosedOneWorldHud", "");
            return;
        }
        // TODO LoginActMgr.HudTarget: "LoginActHudTarget" opens PanelId.SEVEN_DAY_PANEL
        if (GetWorldCity(node.Name) is { } city && city.CanEnter()) Choose(city);
    }

    /// <summary>Who is on the way may look at places, but not set out for them.</summary>
    void Choose(WorldCity city)
    {
        if (IsMarching) Hud("ChoosedOneWorldHud", city.Name, "OnlySeeDetail");
        else Hud("ChoosedOneWorldHud", city.Name);
        Hud("RefreshGuideTip");
    }

    /// <summary>Each notch turns the same part of the view, however long the frame was.</summary>
    void OnPinch(float notches)
    {
        var pinch = MathF.Abs(notches) * DegreesPerNotch / Math.Max(Clock.Delta, 0.001f);
        if (notches > 0) OnPinchOut(pinch);
        else OnPinchIn(pinch);
    }

    /// <summary>The fingers close: the map moves away.</summary>
    void OnPinchIn(float pinch)
    {
        if (Eye is { } eye) Zoom(eye.FieldOfView >= WorldMapScaleMax ? WorldMapScaleMax : eye.FieldOfView + Clock.Delta * pinch * WorldMapScaleSens);
    }

    void OnPinchOut(float pinch)
    {
        if (Eye is { } eye) Zoom(eye.FieldOfView <= WorldMapScaleMin ? WorldMapScaleMin : eye.FieldOfView - Clock.Delta * pinch * WorldMapScaleSens);
    }

    void Zoom(float fieldOfView)
    {
        Eye!.FieldOfView = fieldOfView;
        UpdateArrow();
    }
}
