namespace Mox.Build;

// Only one finger counts at a time: it drags what the player holds, pans the view when it began anywhere else, and chooses by a tap.
partial class BuildModeMgr
{
    /// <summary>A touch that moves this many pixels is no tap any more.</summary>
    const float TapReach = 30;
    const int NoFinger = -1;
    const string BackInTheBag = "1000371";

    /// <summary>
    /// The finger that drags what the player holds, while <see cref="EnterMoveFurniture"/> is set. The list sets both when something is dragged
    /// out of it.
    /// </summary>
    public int fingerIndex = NoFinger;
    public bool EnterMoveFurniture;

    Vector2 _lastTouchPos;
    bool _cannotMoveTipShowed = true, isListening;
    /// <summary>Whether the touch that began on the ground has stayed where it began: what the player only taps doesn't slip from its place.</summary>
    bool isTap;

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

    /// <summary>The point of the floor under a point of the screen; zero when there is no floor.</summary>
    public Vector3 GetFloorHitPt(Vector3 screenPt) =>
        Data.MainCamera is { } camera && Queries.Raycast(camera.ScreenRay(new Vector2(screenPt.X, screenPt.Y)), float.MaxValue, 1 << LayerConstants.Floor, out var hit)
            ? hit.Point : Vector3.Zero;

    void OnTouchStart(Touch touch)
    {
        if (fingerIndex != NoFinger) return;
        isTap = !touch.OverUI;
        if (touch.OverUI) return;
        (fingerIndex, _lastTouchPos) = (touch.Finger, touch.Start);
        EnterMoveFurniture = !EnterShareMode && held != null && Touched(touch) == (held.Tag, held.Thing.GetBuildingId());
        _cannotMoveTipShowed = !EnterMoveFurniture;
        if (!EnterMoveFurniture) return;
        AudioManager.Instance.PlayUIAudio(CommonAudioConstants.ITEM_DRAG);
        EventConstants.MESSAGE_BUILDINGMENU_CHANGE.Send(false);
    }

    static (string Tag, int Id)? Touched(Touch touch) =>
        TouchPickMgr.Instance.Pick(touch) is { } box && int.TryParse(box.Transform.Parent?.Name, NumberStyles.None, CultureInfo.InvariantCulture, out var id)
            ? (box.Tag, id) : null;

    void OnTouchDown(Touch touch)
    {
        // While the player drags something out of the list, or moves the view by keys, the thing follows his finger even if that has stopped moving.
        var isStill = touch.Delta == Vector2.Zero && !(EnterMoveFurniture && (HoldsNew || WalkKeys.Wish != Vector2.Zero));
        if (isStill || touch.Over != null || touch.Finger != fingerIndex) return;
        isTap &= IsTap(touch) && WalkKeys.Wish == Vector2.Zero;
        if (EnterMoveFurniture && isTap) return;
        var point = GetFloorHitPt(new Vector3(touch.Position, 0));
        if (point == Vector3.Zero) LogUtils.Debug("click out of floor layer");
        else if (EnterMoveFurniture) Drag(point);
        else if (GetFloorHitPt(new Vector3(_lastTouchPos, 0)) is var from && from != Vector3.Zero) Data.cameraManager?.moveOffPosition += from - point;
        _lastTouchPos = touch.Position;
    }

    static bool IsTap(Touch touch) => Vector2.Distance(touch.Start, touch.Position) < TapReach;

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
        // The finger may have moved on since the last frame, and what counts is where the player lets go.
        OnTouchDown(touch);
        // He has brought it back to the list.
        if (touch.Over != null && GiveUpDrag()) return;
        fingerIndex = NoFinger;
        if (EnterShareMode) return;
        var (setsDownNew, refused) = (EnterMoveFurniture && HoldsNew, EnterMoveFurniture ? Drop() : null);
        _cannotMoveTipShowed = false;
        // A blueprint lies under everything else, so the tap that ends its drag would choose it again.
        if (IsTap(touch) && !setsDownNew && refused is not HeldDrawing) Tap(touch);
    }

    /// <summary>Called when the player has lifted his finger. Returns what he holds if it can't stay where it is.</summary>
    internal Held? Drop()
    {
        EnterMoveFurniture = false;
        EventConstants.MESSAGE_BUILDINGMENU_CHANGE.Send(true);
        if (held is not { } dropped || dropped is { IsNew: true, Thing.IsOnItsWay: true }) return null;
        if (!dropped.MayBeDropped())
        {
            MessageManager.SendButtonMessage(null, EventConstants.BC_MESSAGE_CANCEL_BUILD);
            if (!dropped.StaysInHand) CancelBuild();
            AudioManager.Instance.PlayPlayerAudio(CommonAudioConstants.PLAYER_ITEM_DROP_FAILED);
            return dropped;
        }
        if (dropped.IsNew) SetDownNew();
        else
        {
            AudioManager.Instance.PlayUIAudio(CommonAudioConstants.ITEM_DROP);
            dropped.Save(Held.Dropped);
        }
        return null;
    }

    void SetDownNew()
    {
        AudioManager.Instance.PlayUIAudio(CommonAudioConstants.ITEM_DROP);
        MessageManager.SendButtonMessage(null, EventConstants.BC_MESSAGE_DO_BUILD);
        DoBuild(_itemId, (int)FURNITURE_PLACE_STATE.PLACEING_NEW);
    }

    /// <summary>Asks the server to place the new thing where it shows. If it can't stand there, the player is told why, and keeps it in his hand.</summary>
    internal bool LeaveNewHere()
    {
        if (held?.MayBeDropped() != true) return false;
        SetDownNew();
        return true;
    }

    /// <summary>Brings the new thing to where the player clicks, if it can stand there.</summary>
    void BringNewTo(Vector3 point)
    {
        if (held is not { At: var before } || point == Vector3.Zero) return;
        held.MoveTo(point);
        if (!held.Fits && !held.MayBeDropped()) held.MoveTo(before);
    }

    /// <summary>
    /// Puts back what the player is just dragging, although his finger is still down; by Escape also the new thing that he only holds. False if there is nothing
    /// of that.
    /// </summary>
    public bool GiveUpDrag()
    {
        var (drags, holds) = (fingerIndex != NoFinger && EnterMoveFurniture, HoldsNew && KeyTwin.Acting == Key.Escape);
        if (!drags && !holds) return false;
        if (!drags) Held.TipAbout(_itemId, BackInTheBag);
        (fingerIndex, EnterMoveFurniture) = (NoFinger, false);
        EventConstants.MESSAGE_BUILDINGMENU_CHANGE.Send(true);
        CancelBuildByError();
        return true;
    }

    void Tap(Touch touch)
    {
        if (HoldsNew)
        {
            BringNewTo(GetFloorHitPt(new Vector3(touch.Position, 0)));
            return;
        }
        if (TouchPickMgr.Instance.Pick(touch)?.Transform.Parent == null)
        {
            PutDown();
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

    /// <summary>
    /// Takes what the player holds out of his hand. It stays where he sees it; a new thing that can't stand there goes back into the bag, and he is told so.
    /// </summary>
    public void PutDown()
    {
        if (held is { IsNew: false }) held.Save(Held.Dropped);
        else if (HoldsNew && !LeaveNewHere()) Held.TipAbout(_itemId, BackInTheBag);
        CancelBuild();
    }
}
