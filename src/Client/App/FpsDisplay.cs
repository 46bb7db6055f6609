namespace Mox.GUI;

/// <summary>Tells the server once a minute how many frames per second the game is running at, and how long the server takes to answer.</summary>
public sealed class FpsDisplay : Component
{
    public float fpsMeasuringDelta = 60;
    float _timePassed;
    int _frameCount, _FPS;
    PingProbe? _ping;

    public override void FrameStep()
    {
        if (MoxMain.Instance is not { HasEnterGame: true }) return;
        _frameCount++;
        _timePassed += Clock.UnscaledDelta;
        if (_timePassed >= fpsMeasuringDelta)
        {
            _FPS = (int)(_frameCount / _timePassed);
            _timePassed = 0;
            _frameCount = 0;
            _ping = new PingProbe();
        }
        else if (_ping is { IsOver: true })
        {
            var time = _ping.Milliseconds ?? MoxMain.LostPing;
            _ping = null;
            Data.SendData(new RecordPingFpsReq { ping = time, fps = _FPS }, Network.ClientRequestId.RECORD_PING_FPS);
            LogUtils.Debug($"pingTime:{time}, FPS:{_FPS}");
        }
    }
}
