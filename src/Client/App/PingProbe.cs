namespace Mox;

/// <summary>One question to the server, over the game's own line: nothing else tells how long the player's requests take.</summary>
sealed class PingProbe
{
    public PingProbe()
    {
        var sent = Clock.RealNow;
        NetworkManager.Instance?.WhenAnswered(() =>
        {
            // A line that is gone answers nothing.
            if (!GameDataMgr.Instance.tcpClient.Connected || NetworkManager.Instance is not { } line) return;
            // The line is measured, not the frame for which the answer waited.
            Milliseconds = (int)(Math.Max(0, line.ArrivedAt - sent) * 1000);
        });
    }

    /// <summary>Null until it is answered.</summary>
    public int? Milliseconds { get; private set; }
}
