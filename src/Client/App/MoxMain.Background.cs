namespace Mox;

// What happens when the window goes to the background, and when the game ends.
partial class MoxMain
{
    const float BackgroundSeconds = 30;

    Coroutine? _delayDisConect;
    /// <summary>Whether the window is in the background. The game doesn't reconnect then, which would undo the disconnect.</summary>
    bool inBackground;

    public override void OnPause(bool paused)
    {
        LogUtils.Debug($"OnApplicationPause {paused}");
        inBackground = paused;
        if (!paused) AccountManager.Instance.m_IsBinding = false;
        // The player is in an outside screen that the game has opened, so he isn't away.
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
        // Some settings, such as volumes, are set without being saved at once.
        Prefs.Save();
        Data.ClearConnect();
    }

    public override void OnDestroy()
    {
        GUI.TouchPickMgr.Instance.ClearTouch();
        Data.ClearConnect();
    }
}
