using System.Globalization;
using JqClient.Constants;
using Mox.GUI;

namespace Mox.Build;

// One finger at a time: it drags what is in the hand, pans the view from anywhere else, and chooses by a tap.
partial class BuildModeMgr
{
    /// <summary>Pixels: a touch that goes as far is no tap.</summary>
    const float TapReach = 30;
    const int NoFinger = -1;

    /// <summary>With both set, that finger drags what is in the hand. The list sets them for what it gives out.</summary>
    public int fingerIndex = NoFinger;
    public bool EnterMoveFurniture;

    Vector2 _lastTouchPos;
    bool _cannotMoveTipShowed = true, isListening;

    public void RegisterGestureEvents()
    {
        if (isListening) return;
        isListening = true;
        Touches.Started += OnTouchStart;
        Touches.Held += OnTouchDown;
        Touches.Ended += OnTouchUp;
    }

    public void RemoveGestureEvents()
    {
        (isListening, fingerIndex, EnterMoveFurniture) = (false, NoFinger, false);
        Touches.Started -= OnTouchStart;
        Touches.Held -= OnTouchDown;
        Touches.Ended -= OnTouchUp;
    }

    /// <summary>Zero when there is no floor under that point of the screen.</summary>
    public Vector3 GetFloorHitPt(Vector3 screenPt) =>
        Data.MainCamera is { } camera && Queries.Raycast(camera.ScreenRay(new Vector2(screenPt.X, screenPt.Y)), float.MaxValue, 1 << LayerConstants.Floor, out var hit)
            ? hit.Point : Vector3.Zero;

    void OnTouchStart(Touch touch)
    {
        if (touch.OverUI || fingerIndex != NoFinger) return;
        (fingerIndex, _lastTouchPos) = (touch.Finger, touch.Start);
        EnterMoveFurniture = !EnterShareMode && held != null && Touched(touch) == (held.Tag, held.Thing.GetBuildingId());
        _cannotMoveTipShowed = !EnterMoveFurniture;
        if (!EnterMoveFurniture) return;
        AudioManager.Instance.PlayUIAudio(CommonAudioConstants.ITEM_DRAG);
        EventConstants.MESSAGE_BUILDINGMENU_CHANGE.Send(false);
    }

    /// <summary>The tag of a thing's box, and the number in the name of its model.</summary>
    static (string Tag, int Id)? Touched(Touch touch) =>
        TouchPickMgr.Instance.Pick(touch) is { } box && int.TryParse(box.Transform.Parent?.Name, NumberStyles.None, CultureInfo.InvariantCulture, out var id)
            ? (box.Tag, id) : null;

    void OnTouchDown(Touch touch)
    {
        // A drag out of the list began on a widget; what counts is what lies under the finger now.
        // One jump may have brought the finger from there, before this hand had anything.
        var isStill = touch.Delta == Vector2.Zero && !(EnterMoveFurniture && HoldsNew);
        if (isStill || touch.Over != null || touch.Finger != fingerIndex) return;
        var point = GetFloorHitPt(new Vector3(touch.Position, 0));
        if (point == Vector3.Zero) LogUtils.Debug("click out of floor layer");
        else if (EnterMoveFurniture) Drag(point);
        else if (GetFloorHitPt(new Vector3(_lastTouchPos, 0)) is var from && from != Vector3.Zero) Data.cameraManager?.moveOffPosition += from - point;
        _lastTouchPos = touch.Position;
    }

    internal void Drag(Vector3 point)
    {
        if (held == null) return;
        if (held.Thing.BuildingState == BUILDING_STATE.BUILDING_STATE_NORMAL) held.MoveTo(point);
        else if (!_cannotMoveTipShowed)
        {
            _cannotMoveTipShowed = true;
            Held.Tip(Held.Damaged);
        }
    }

    void OnTouchUp(Touch touch)
    {
        if (touch.Finger != fingerIndex) return;
        fingerIndex = NoFinger;
        if (EnterShareMode) return;
        var refused = EnterMoveFurniture ? Drop() : null;
        _cannotMoveTipShowed = false;
        // A blueprint lies under everything: the tap that ended its drag must not choose it again.
        if (Vector2.Distance(touch.Start, touch.Position) < TapReach && refused is not HeldDrawing) Tap(touch);
    }

    /// <summary>Returns what could not stay there.</summary>
    internal Held? Drop()
    {
        EnterMoveFurniture = false;
        EventConstants.MESSAGE_BUILDINGMENU_CHANGE.Send(true);
        if (held is not { } dropped) return null;
        if (!dropped.MayBeDropped())
        {
            MessageManager.SendButtonMessage(null, EventConstants.BC_MESSAGE_CANCEL_BUILD);
            CancelBuild();
            AudioManager.Instance.PlayPlayerAudio(CommonAudioConstants.PLAYER_ITEM_DROP_FAILED);
            return dropped;
        }
        AudioManager.Instance.PlayUIAudio(CommonAudioConstants.ITEM_DROP);
        if (!dropped.IsNew) dropped.Save(Held.Dropped);
        else
        {
            MessageManager.SendButtonMessage(null, EventConstants.BC_MESSAGE_DO_BUILD);
            DoBuild(_itemId, (int)FURNITURE_PLACE_STATE.PLACEING_NEW);
            // It is still in his hand: the list gives nothing out until the server has set it.
            if (Scenes.Find("BuildList/Wares")?.GetComponentsInChildren<Button>() is { } wares) NetworkManager.Instance?.Hold(wares);
        }
        return null;
    }

    void Tap(Touch touch)
    {
        if (TouchPickMgr.Instance.Pick(touch)?.Transform.Parent == null)
        {
            // A new piece or furniture stays in the hand.
            if (held is HeldDrawing or { IsNew: false }) PutDown();
            return;
        }
        Held? chosen = Touched(touch) switch
        {
            (TagConstants.Building, var id) when BuildingManager.Instance.GetBuildingById(id) is { } piece => new HeldPiece(piece),
            (TagConstants.Drawing, var id) when BuildingBlueprintMgr.Instance.GetDrawingById(id) is { } drawing => new HeldDrawing(drawing),
            (TagConstants.Furniture, var id) when FurnitureMgr.Instance.GetFurnitureById(id) is { } furniture => new HeldFurniture(furniture),
            _ => null,
        };
        if (chosen != null) Choose(chosen);
    }

    internal void Choose(Held chosen)
    {
        if (chosen is not HeldDrawing || chosen.Thing != held?.Thing) PutDown();
        held = chosen;
        chosen.Select();
        chosen.Thing.PlayChoosedAnim();
    }

    void PutDown()
    {
        if (held is { IsNew: false }) held.Save(Held.Dropped);
        CancelBuild();
    }
}
