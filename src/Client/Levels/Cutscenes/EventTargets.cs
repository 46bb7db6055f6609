namespace Mox.Cutscenes;

// These components have methods for the event clips of cutscenes to call.

public sealed class Event_CallSceneRoom : Component
{
    public void CallScenerRoom(string roomName)
    {
        LogUtils.Debug("CallScenerRoom " + roomName);
        if (RoomMgr.Instance.Find(roomName) is { } room) room.EnterRoom();
        else LogUtils.Warn($"{this}: there is no room '{roomName}'");
    }
}

/// <summary>Changes a camera's background. If the clip names no camera, it is the main one's.</summary>
public sealed class Event_SetCameraBG : Component
{
    public void SetCamreaBGColor(Color color, Camera? targetCamera) => (targetCamera.OrNull() ?? Camera.Main)?.Background = color;

    public void SetCameraClearFlag(int clearFlag, Camera? targetCamera) =>
        (targetCamera.OrNull() ?? Camera.Main)?.Clear = clearFlag == 0 ? ClearMode.Color : (ClearMode)clearFlag;
}

public sealed class Event_SetCameraImageEffect : Component
{
    public void SetCameraImageEffect(string targetComponent, bool show)
    {
        if (Camera.Main?.Object.Components.FirstOrDefault(part => part.GetType().Name == targetComponent) is { } effect) effect.Enabled = show;
        else LogUtils.Error($"{this}: the camera has no effect '{targetComponent}'");
    }
}

public sealed class Event_SetObjectActiveState : Component
{
    public void SetState(bool state) => Object.SetActive(state);
    public void SetState(SceneObject? overrideObject, bool state) => overrideObject.OrNull()?.SetActive(state);
}

public sealed class Event_ShowFog : Component
{
    bool? before;

    public void ShowFog(bool show)
    {
        before ??= Lighting.WithFog;
        Lighting.WithFog = show;
    }

    /// <summary>Fog is a setting of the engine, and would also affect later scenes, so it is restored.</summary>
    public override void OnDestroy() => Lighting.WithFog = before ?? Lighting.WithFog;
}
