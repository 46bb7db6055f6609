namespace Mox.Share;

/// <summary>A door of a level: a piece for each state in which it rests, and one for each change between them. Any piece may be missing.</summary>
public sealed class SceneDoorController : Component
{
    public int doorId;
    /// <summary>Its collider stops shots, its obstacle walkers.</summary>
    public Transform? doorCollider;
    public Transform? doorOpenToLock, doorOpenToClose, doorLockToClose, doorLockToOpen, doorCloseToOpen, doorCloseToLock;
    public Transform? doorLockState, doorCloseState, doorOpenState;
    public bool touchable;
    public DoorState initState;
    public int navTag = -1;
    /// <summary>Seconds until an opening door lets anybody through.</summary>
    public float delayTime;
    public int doorOpenSound = 53600726, DoorCloseSound = 53600737;

    public DoorState State { get; private set; } = DoorState.Open;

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

    /// <summary>Starts the piece's movement anew, and tells how long that and its particles last.</summary>
    static float Length(SceneObject piece)
    {
        var player = piece.GetComponent<AnimationPlayer>();
        if (player?.Default is { } clip)
        {
            // The piece holds its last pose, or the door would jump back for a moment before the resting piece shows.
            clip.Wrap = WrapMode.HoldLast;
            player.Rewind();
            player.Play(clip.Name);
        }
        return piece.GetComponentsInChildren<ParticleSystem>(includeInactive: true).Select(system => system.Life.Y)
            .Append(player?.States.LastOrDefault()?.Length ?? 0).Max();
    }

    /// <summary>Runs an action later. The door may change again meanwhile, so the action has to ask for its state anew.</summary>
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
