using System.Linq;
using Mox.Network;

namespace Mox.Manager;

// Waiting for answers. The server takes everything in turn: its answer to a ping comes after all that follows from the requests
// before it, whether or not they have answers of their own.
partial class NetworkManager
{
    /// <summary>Seconds after which a player who waits is shown that he does.</summary>
    const double Patience = 0.5;

    readonly Queue<(double SentAt, List<Button> Buttons, Action? Then)> pings = [];
    /// <summary>Clicked while they had to wait, once for each click. What lies in a list of which all has been asked for has its
    /// click with it: the button may soon show something else.</summary>
    readonly List<(Button Button, Action? Click)> clickedAhead = [];
    bool isGreeted, showsWaiting, wasRefused;

    /// <summary>Calls back when the server has dealt with all that it has been sent until now, or can't be reached.</summary>
    public void WhenAnswered(Action then) => Ping([], then);

    /// <summary>A button whose click asks the server for something is dull until the answer has come: nobody asks twice for the same.
    /// Further clicks count after it, as they would have without a delay.</summary>
    void HoldUntilAnswered(SceneObject pressed, Action click)
    {
        var button = pressed.GetComponent<Button>();
        if (button != null && MustWait(button))
        {
            clickedAhead.Add(AllThatAskedFor(button) is { } all ? (all, ClickOf(pressed)) : (button, null));
            return;
        }
        Ask(button, click);
    }

    void Ask(Button? button, Action click)
    {
        var before = GameDataMgr.Instance.RequestCount;
        click();
        if (GameDataMgr.Instance.RequestCount != before && button.Alive()) Hold([button, .. Replaced(button)]);
    }

    static Action ClickOf(SceneObject pressed)
    {
        var click = pressed.GetComponent<EventListener>()?.onClick;
        return () => click?.Invoke(pressed);
    }

    static List<Button> Replaced(Button button) => button.StandsFor.OrNull()?.GetComponentsInChildren<Button>() ?? [];

    static bool MustWait(Button button) => button.Busy || Replaced(button).Exists(other => other.Busy);

    /// <summary>The button that stands for this one, while it waits.</summary>
    Button? AllThatAskedFor(Button button) =>
        pings.Select(ping => ping.Buttons).FirstOrDefault(held => held is [{ StandsFor: not null } all, ..] && all != button && held.Contains(button))?[0];

    /// <summary>In the frame after the answer: the panels show what it has changed, and a click that has lost its sense finds nothing to press.</summary>
    void ClickAgain()
    {
        for (var i = 0; i < clickedAhead.Count;)
        {
            var button = clickedAhead[i].Button.OrNull();
            if (button != null && MustWait(button))
            {
                i++;
                continue;
            }
            var click = clickedAhead[i].Click;
            clickedAhead.RemoveAt(i);
            if (click != null)
            {
                if (button is { ActiveAndEnabled: true }) Ask(button, click);
            }
            else if (button is { ActiveAndEnabled: true, Usable: true } && WidgetEvents.InReach(button.Object)) WidgetEvents.Execute(button.Object, "OnClick");
        }
    }

    /// <summary>Until what has just been asked for is there.</summary>
    internal void Hold(List<Button> buttons)
    {
        foreach (var button in buttons) button.Busy = true;
        Ping(buttons, null);
    }

    void Ping(List<Button> buttons, Action? then)
    {
        pings.Enqueue((Clock.RealNow, buttons, then));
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
        // Who is told no once is not told again for each further click.
        if (wasRefused && pings.TryPeek(out var ping)) clickedAhead.RemoveAll(ahead => ping.Buttons.Contains(ahead.Button));
        wasRefused = false;
        if (isGreeted) Release(1);
        isGreeted = true;
    }

    void Release(int count)
    {
        while (count-- > 0 && pings.TryDequeue(out var ping))
        {
            foreach (var button in ping.Buttons) button.OrNull()?.Busy = false;
            ping.Then?.Invoke();
        }
    }

    void ShowWaiting()
    {
        if (!GameDataMgr.Instance.tcpClient.Connected) Release(pings.Count);
        var waits = false;
        foreach (var ping in pings) waits |= ping.Buttons.Exists(button => button.Alive()) && Clock.RealNow - ping.SentAt > Patience;
        if (waits == showsWaiting) return;
        showsWaiting = waits;
        if (waits) EventConstants.SHOW_WAITING_PANEL.Send("One moment …-dbc");
        else EventConstants.HIDE_WAITING_PANEL.Send();
    }
}
