using Mox.Network;

namespace Mox.Manager;

// Waiting for answers. The server takes everything in turn: its answer to a ping comes after all that follows from the requests
// before it, whether or not they have answers of their own.
partial class NetworkManager
{
    /// <summary>Seconds after which a player who waits is shown that he does.</summary>
    const double Patience = 0.5;

    readonly Queue<(double SentAt, Button? Button, Action? Then)> pings = [];
    bool isGreeted, showsWaiting;

    /// <summary>Calls back when the server has dealt with all that it has been sent until now, or can't be reached.</summary>
    public void WhenAnswered(Action then) => Ping(null, then);

    /// <summary>A button whose click asks the server for something is dull until the answer has come: nobody asks twice for the same.</summary>
    void HoldUntilAnswered(SceneObject pressed, Action click)
    {
        var before = GameDataMgr.Instance.RequestCount;
        click();
        if (GameDataMgr.Instance.RequestCount == before || pressed.OrNull()?.GetComponent<Button>() is not { } button) return;
        Hold(button);
    }

    /// <summary>Until what has just been asked for is there.</summary>
    internal void Hold(Button button)
    {
        button.Busy = true;
        Ping(button, null);
    }

    void Ping(Button? button, Action? then)
    {
        pings.Enqueue((Clock.RealNow, button, then));
        if (finishLogin && GameDataMgr.Instance.tcpClient.Connected) GameDataMgr.Instance.SendPongData("ping", ClientRequestId.CMD_PONG);
        else Release(pings.Count);
    }

    /// <summary>The server says the same word once by itself, at the begin of each connection.</summary>
    internal void ExpectGreeting()
    {
        isGreeted = false;
        Release(pings.Count);
    }

    void OnPong()
    {
        if (isGreeted) Release(1);
        isGreeted = true;
    }

    void Release(int count)
    {
        while (count-- > 0 && pings.TryDequeue(out var ping))
        {
            ping.Button.OrNull()?.Busy = false;
            ping.Then?.Invoke();
        }
    }

    void ShowWaiting()
    {
        if (!GameDataMgr.Instance.tcpClient.Connected) Release(pings.Count);
        var waits = false;
        foreach (var ping in pings) waits |= ping.Button.Alive() && Clock.RealNow - ping.SentAt > Patience;
        if (waits == showsWaiting) return;
        showsWaiting = waits;
        if (waits) EventConstants.SHOW_WAITING_PANEL.Send("One moment …-dbc");
        else EventConstants.HIDE_WAITING_PANEL.Send();
    }
}
