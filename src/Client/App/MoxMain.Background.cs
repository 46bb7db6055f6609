using System.Collections;

namespace Mox;

// The window in the background, and the end.
partial class MoxMain
{
    const float DisconnectAfter = 30;

    Coroutine? _delayDisConect;
    bool inBackground;

    public override void OnPause(bool paused)
    {
        // TODO AccountManager.m_IsBinding: no disconnect while an outside screen is in front
        LogUtils.Debug($"OnApplicationPause {paused}");
        inBackground = paused;
        CoroutineMgr.Instance.CancelCoroutine(_delayDisConect);
        _delayDisConect = paused ? CoroutineMgr.Instance.StartCoroutine(DelayClearConnect(DisconnectAfter)) : null;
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
        Data.ClearConnect();
    }

    public override void OnDestroy()
    {
        GUI.TouchPickMgr.Instance.ClearTouch();
        Data.ClearConnect();
    }
}
