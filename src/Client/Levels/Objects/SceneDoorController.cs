namespace Mox.Share;

/// <summary>A door in a level. It has an object for each state, and one for each change from one state to another. Any of them may be missing.</summary>
public sealed class SceneDoorController : Component
{
    public int doorId;
    /// <summary>The object that blocks the doorway. Its collider stops shots, and its obstacle stops walkers.</summary>
    public Transform? doorCollider;
    public Transform? doorOpenToLock, doorOpenToClose, doorLockToClose, doorLockToOpen, doorCloseToOpen, doorCloseToLock;
    public Transform? doorLockState, doorCloseState, doorOpenState;
    public bool touchable;
    public DoorState initState;
    public int navTag = -1;
    /// <summary>How many seconds an opening door still blocks the way.</summary>
    public float delayTime;
    /// <summary>The row of the table Message that tells a player who clicks the door why it is shut; 0 for none.</summary>
    public int shutMessage;
    /// <summary>The message for a door that has fallen shut but isn't locked; 0 to use <see cref="shutMessage"/>.</summary>
    public int fallenMessage;
    public int doorOpenSound = 53600726, DoorCloseSound = 53600737;

    public DoorState State { get; private set; } = DoorState.Open;

    internal bool IsShut => State != DoorState.Open && shutMessage != 0;
    internal void SayWhyShut() => GuiUtils.ShowMessage((uint)(State == DoorState.Closed && fallenMessage != 0 ? fallenMessage : shutMessage));

    Transform?[] Changes => [doorOpenToLock, doorOpenToClose, doorLockToClose, doorLockToOpen, doorCloseToOpen, doorCloseToLock];
    Transform?[] Rests => [doorLockState, doorCloseState, doorOpenState];

    public void SetDoorState(DoorState state, bool isPlayAni)
    {
        var change = isPlayAni ? Change(State, state).OrNull() : null;
        State = state;
        if (isPlayAni && state != DoorState.OneWay) ShowOnly(null, Rests);
        if (change != null) ShowOnly(change, Changes);
        After(isPlayAni && state is (DoorState.Closed or DoorState.Locked) ? 0 : delayTime, SetCollider);
        After(change == null ? 0 : Length(change.Object), SetCurrenState);
    }

    Transform? Change(DoorState from, DoorState to) => (from, to) switch
    {
        (DoorState.Open, DoorState.Locked) => doorOpenToLock,
        (DoorState.Open, DoorState.Closed) => doorOpenToClose,
        (DoorState.Locked, DoorState.Closed) => doorLockToClose,
        (DoorState.Locked, DoorState.Open) => doorLockToOpen,
        (DoorState.Closed, DoorState.Open) => doorCloseToOpen,
        (DoorState.Closed, DoorState.Locked) => doorCloseToLock,
        _ => null,
    };

    /// <summary>Plays the movement of one of the door's objects from the start, and returns how long the movement and its particles last.</summary>
    static float Length(SceneObject piece)
    {
        var player = piece.GetComponent<AnimationPlayer>();
        if (player?.Default is { } clip)
        {
            // The object keeps its last pose, or the door would jump back for a moment before the object for the new state appears.
            clip.Wrap = WrapMode.HoldLast;
            player.Rewind();
            player.Play(clip.Name);
        }
        return piece.GetComponentsInChildren<ParticleSystem>(includeInactive: true).Select(system => system.Life.Y)
            .Append(player?.States.LastOrDefault()?.Length ?? 0).Max();
    }

    /// <summary>Runs an action after some seconds. The door may have changed again by then, so the action has to check the door's state itself.</summary>
    void After(float seconds, Action then)
    {
        if (seconds > 0 && Object.ActiveInHierarchy) StartRoutine(Wait());
        else then();

        IEnumerator Wait()
        {
            yield return new WaitSeconds(seconds);
            then();
        }
    }

    public void SetCollider()
    {
        var (blocker, blocks) = (doorCollider.OrNull()?.Object, State != DoorState.Open);
        blocker?.GetComponent<Collider>()?.Enabled = blocks;
        blocker?.GetComponent<Obstacle>()?.Block(blocks);
        OnDoorColliderChange();
    }

    public void OnDoorColliderChange() => RoomMgr.Instance.uxtool.DoorChange(State, navTag);

    public void SetCurrenState()
    {
        ShowOnly(null, Changes);
        if (State != DoorState.OneWay) ShowOnly(State switch { DoorState.Locked => doorLockState, DoorState.Open => doorOpenState, _ => doorCloseState }, Rests);
    }

    static void ShowOnly(Transform? shown, Transform?[] pieces)
    {
        foreach (var piece in pieces) piece.OrNull()?.Object.SetActive(piece == shown);
    }
}
