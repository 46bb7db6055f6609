namespace Mox.Build;

// What the player's finger does. A drag moves what he holds, or else the view. A tap selects what it hits, or places the new thing that he holds.
partial class BuildModeMgr
{
    /// <summary>A touch that moves this many pixels is no longer a tap.</summary>
    const float TapReach = 30;
    const int NoFinger = -1;

    /// <summary>
    /// The finger that drags what the player holds, while <see cref="EnterMoveFurniture"/> is set. The list sets both when something is dragged
    /// out of it.
    /// </summary>
    public int fingerIndex = NoFinger;
    public bool EnterMoveFurniture;

    Vector2 _lastTouchPos;
    bool _cannotMoveTipShowed = true, isListening;
    /// <summary>Whether the touch has stayed where it began on the ground. Something that the player only taps must not slip out of place.</summary>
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
        EnterMoveFurniture = !EnterShareMode && held != null && Touched(touch) == held.Thing;
        _cannotMoveTipShowed = !EnterMoveFurniture;
        if (!EnterMoveFurniture) return;
        AudioManager.Instance.PlayUIAudio(CommonAudioConstants.ITEM_DRAG);
        EventConstants.MESSAGE_BUILDINGMENU_CHANGE.Send(false);
    }

    /// <summary>
    /// What the player touches in his home. Things that lie on the ground count last, and a floor or a blueprint counts only in its own mode or while he holds
    /// nothing. Otherwise a click there puts down what he holds.
    /// </summary>
    BuildingBase? Touched(Touch touch)
    {
        var thing = ThingUnder(touch, 1 << LayerConstants.Building | 1 << LayerConstants.Furniture);
        return thing is null or BuildingFloor ? ThingUnder(touch) ?? (held == null ? thing ?? ThingUnder(touch, 1 << LayerConstants.Drawing) : null) : thing;
    }

    BuildingBase? ThingUnder(Touch touch, int more = 0) => TouchPickMgr.Instance.Pick(touch, more)?.Transform.Parent is { } model
        ? FurnitureAndBuildingMgr.Instance._allFurnitureAndBuildings.Values.Append(held?.Thing).FirstOrDefault(thing => thing?.GetBuildingGO()?.Transform == model) : null;

    void OnTouchDown(Touch touch)
    {
        if (touch.Finger != fingerIndex || touch.Over != null) return;
        isTap &= Vector2.Distance(touch.Start, touch.Position) < TapReach && WalkKeys.Wish == Vector2.Zero;
        if (EnterMoveFurniture && isTap) return;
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
        // The finger may have moved on since the last frame, and what counts is where the player lets go.
        OnTouchDown(touch);
        var isOnHeld = EnterMoveFurniture;
        EndDrag();
        if (EnterShareMode) return;
        if (isTap) Tap(touch, isOnHeld);
        // A new thing goes back into the list. Something that was already in the home stays where the player last saw it.
        else if (isOnHeld && touch.Over != null && HoldsNew) CancelBuildByError();
        else if (isOnHeld) Drop();
    }

    void EndDrag()
    {
        fingerIndex = NoFinger;
        if (!EnterMoveFurniture) return;
        EnterMoveFurniture = false;
        EventConstants.MESSAGE_BUILDINGMENU_CHANGE.Send(true);
    }

    /// <summary>If the thing can't stand where the player lets go of it, it goes back to where he took it from.</summary>
    internal void Drop()
    {
        if (held == null || LeaveHere()) return;
        MessageManager.SendButtonMessage(null, EventConstants.BC_MESSAGE_CANCEL_BUILD);
        AudioManager.Instance.PlayPlayerAudio(CommonAudioConstants.PLAYER_ITEM_DROP_FAILED);
        if (held is { IsNew: true, Rest: { } rest }) held.MoveTo(rest);
        else CancelBuild();
    }

    /// <summary>Asks the server to place what the player holds where it shows. If it can't stand there, he is told why, and nothing changes.</summary>
    internal bool LeaveHere()
    {
        // A new thing that the player has dragged on while the server is placing it goes there afterwards.
        var follows = held is { IsNew: true, Thing.IsOnItsWay: true };
        if (!follows && held?.MayBeDropped() != true) return false;
        EndDrag();
        if (follows) return true;
        AudioManager.Instance.PlayUIAudio(CommonAudioConstants.ITEM_DROP);
        if (held!.IsNew)
        {
            MessageManager.SendButtonMessage(null, EventConstants.BC_MESSAGE_DO_BUILD);
            DoBuild(_itemId, (int)FURNITURE_PLACE_STATE.PLACEING_NEW);
        }
        else held.Save(Held.Dropped);
        return true;
    }

    void Tap(Touch touch, bool isOnHeld)
    {
        if (HoldsNew)
        {
            var place = GetFloorHitPt(new Vector3(touch.Position, 0));
            if (place == Vector3.Zero) return;
            if (!isOnHeld) held!.MoveTo(place);
            Drop();
        }
        else if (Touched(touch) is { } thing) Choose(Held.Of(thing));
        else if (held != null) PutDown();
        else Beckons.PlayAll();
    }

    internal void Choose(Held chosen)
    {
        CurBuildMode = chosen.Mode;
        if (chosen.Thing != held?.Thing) PutDown();
        held = chosen;
        chosen.Select();
        chosen.Thing.PlayChoosedAnim();
    }

    /// <summary>Empties the player's hand. A thing that he hasn't placed yet goes back.</summary>
    public void PutDown()
    {
        if (held is { IsNew: false }) held.Save(Held.Dropped);
        CancelBuild();
    }

    /// <summary>
    /// "Done" leaves build mode, and leaves what the player holds where he sees it. If he holds something, its key Escape only puts that back.
    /// </summary>
    public void Leave()
    {
        if (!HasYetToSetDown) Exit(byClickClose: true);
        else if (KeyTwin.Acting == Key.Escape) PutBack();
        else
        {
            LeaveHere();
            Exit(byClickClose: true);
        }
    }

    /// <summary>Puts what the player is dragging back in its place, or into the list if it is new.</summary>
    void PutBack()
    {
        EndDrag();
        CancelBuildByError();
    }
}
