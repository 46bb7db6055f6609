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
        LogUtils.Debug($"OnApplicationPause {paused}");
        inBackground = paused;
        if (!paused) AccountManager.Instance.m_IsBinding = false;
        // An outside screen of our own asking is in front: the player is not away.
        else if (AccountManager.Instance.m_IsBinding) return;
        CoroutineMgr.Instance.CancelCoroutine(_delayDisConect);
        _delayDisConect = paused ? CoroutineMgr.Instance.StartCoroutine(DelayClearConnect(BackgroundSeconds)) : null;
    }

    public IEnumerator DelayClearConnect(float delayTime)
    {
        yield return new IdleForSeconds(delayTime);
        if (!AccountManager.Instance.m_IsBinding) Data.ClearConnect();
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
