using System.Collections;

namespace Mox;

// The window in the background, and the end.
partial class MoxMain
{
    const float BackgroundSeconds = 30;

    Coroutine? _delayDisConect;
    /// <summary>No reconnect meanwhile: it would undo the disconnect.</summary>
    bool inBackground;

    public override void OnPause(bool paused)
    {
        // TODO AccountManager.m_IsBinding: no disconnect while an outside screen is in front
        LogUtils.Debug($"OnApplicationPause {paused}");
        inBackground = paused;
        CoroutineMgr.Instance.CancelCoroutine(_delayDisConect);
        _delayDisConect = paused ? CoroutineMgr.Instance.StartCoroutine(DelayClearConnect(BackgroundSeconds)) : null;
    }

    public IEnumerator DelayClearConnect(float delayTime)
    {
        yield return new IdleForSeconds(delayTime);
        Data.ClearConnect();
        _delayDisConect = null;
    }

    public override void OnFocus(bool focused) => LogUtils.Debug($"OnApplicationFocus {focused}");

    public override void OnQuit()
    {
        LogUtils.Debug("OnApplicationQuit");
        // Volumes, among others, are stored without being saved.
        Prefs.Save();
        Data.ClearConnect();
    }

    public override void OnDestroy()
    {
        GUI.TouchPickMgr.Instance.ClearTouch();
        Data.ClearConnect();
    }
}
