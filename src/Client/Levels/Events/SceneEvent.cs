namespace Mox.Share;

/// <summary>Who an event is for. The client only checks for Self, which means the player's hero.</summary>
public enum RecieverType { Compatible = 0, Self = 1, Team = 2, All = 3 }

/// <summary>
/// Something that happens in a level, such as a camera flight. Most methods call the function of the same name in the event's script; an error there only ends
/// that call.
/// </summary>
public class SceneEvent : BaseClassNeedReplaceToLua, IZrToolEvent, ITriggerListener
{
    public int eventId;
    /// <summary>If this is false, <see cref="OnTrigger"/> does nothing.</summary>
    public bool enable = true;
    public string? eventName;
    public RecieverType type;

    public SceneEvent() => exportType = typeof(LuaSceneEvent);

    /// <summary>For scripts of other worlds.</summary>
    public bool AlreadyTrigger { get; set; }

    public void OnTrigger(ulong pid, bool fromClient)
    {
        if (enable && CheckReciver(pid, false)) DoTrigger(pid, fromClient);
    }

    public bool CheckReciver(ulong pid, bool fromClient) => type != RecieverType.Self || RoomMgr.Instance.uxtool.IsMe(pid);

    public virtual void DoTrigger(ulong pid, bool fromClient) { }
    public virtual void OnEnter() { }
    public virtual void OnExit() { }

    public virtual void SetVal(Vector3 newVal) => Forward("SetVal", newVal);
    public virtual void SetFixed(Vector3 newVal) => Forward("SetFixed", newVal);
    public virtual void SetTargetDistance(float TargetDistance) => Forward("SetTargetDistance", TargetDistance);
    public virtual void SetIsInProcessing(bool isInProcessing) => Forward("SetIsInProcessing", isInProcessing);
    public virtual void CameraTweenComplete() => Forward("CameraTweenComplete");
    public virtual void SetCameraPosition(Vector3 newVal) => Forward("SetCameraPosition", newVal);
    public virtual void SetCameraEulerAngles(Vector3 newVal) => Forward("SetCameraEulerAngles", newVal);
    public virtual void OnTriggerEnter(Collider other) => Forward("OnTriggerEnter", other);
    public virtual void OnTriggerStay(Collider other) => Forward("OnTriggerStay", other);
    public virtual void OnTriggerExit(Collider other) => Forward("OnTriggerExit", other);
    void ITriggerListener.OnTriggerLeave(Collider other) => OnTriggerExit(other);
    public virtual EffectData? GetEffect() => Forward("GetEffect") as EffectData;
    public virtual Vector3 GetEffectPosition() => Forward("GetEffectPosition") as Vector3? ?? Vector3.Zero;
    public virtual void PlayAni() => Forward("PlayAni");

    // Scripts use these methods to call the script of another event.
    public void SetEffect(EffectData? effect) => Forward("SetEffect", effect);
    public void TweenCamera() => Forward("TweenCamera");
    public void Play() => Forward("PLay");
    public void SetTargetOffset() => Forward("SetTargetOffset");
    public void ShowChat() => Forward("ShowChat");
    public void Teleport() => Forward("Teleport");
    public void TeleportEnd() => Forward("TeleportEnd");
    public void ShowWave() => Forward("ShowWave");
    public void DynamicLock() => Forward("DynamicLock");
    public void ShowIntroduction() => Forward("ShowIntroduction");
    public void PlayEffect() => Forward("PlayEffect");
    public void ExtraEffect() => Forward("ExtraEffect");
    public void ActiveGameObject() => Forward("ActiveGameObject");
    public void ActiveGyro() => Forward("ActiveGyro");

    /// <summary>Calls a function of the event's script, and returns its first result.</summary>
    private protected object? Forward(string function, params object?[] values)
    {
        try { return CallLuaFunction(function, [this, .. values]) is [var first, ..] ? first : null; }
        catch (Exception e)
        {
            Log.Error($"the event '{Object.Path}' failed in {function}", e);
            return null;
        }
    }
}

/// <summary>An event that leaves everything to its script, from the moment its object wakes.</summary>
public abstract class ScriptedSceneEvent : SceneEvent
{
    public override void Awake() => Forward("Awake");
    public override void Start() => Forward("Start");
    public override void DoTrigger(ulong pid, bool fromClient) => Forward("DoTrigger", pid, fromClient);
    public override void OnEnter() => Forward("OnEnter");
    public override void OnExit() => Forward("OnExit");
}

/// <summary>An event that names its script and carries its data as text. Rooms can only start events of this class.</summary>
public sealed class LuaSceneEvent : ScriptedSceneEvent;

/// <summary>An event with its own class, such as CameraEvent. The fields of that class are the data for the script of the same name.</summary>
public class EditorSceneEvent : ScriptedSceneEvent
{
    public override void Awake()
    {
        ComponentToLuaReplacer.ExportLuaDataForEditor(this);
        base.Awake();
    }
}

/// <summary>An event that only shows something to the player, and changes nothing in the game.</summary>
public class ClientEvent : EditorSceneEvent;

/// <summary>Marks classes and fields that a server's copy of a level doesn't need.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Field)]
public sealed class DoNotExportUXAttribute : Attribute;

/// <summary>Marks events that a server's copy of a level needs, even though they only show something.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ForceExportAttribute : Attribute;
