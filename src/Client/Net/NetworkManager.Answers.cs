namespace Mox.Manager;

// Makes buttons wait until the server has answered their requests. Our own server handles messages in order, so once it answers a ping, it has dealt
// with every earlier request, including those that get no answer of their own. Other servers don't answer pings, so the next reply, or news of the
// player's belongings, counts as the answer. Some requests bring neither, so no button waits longer than "Patience" there.
partial class NetworkManager
{
    /// <summary>
    /// After this many seconds without an answer, the player is shown that the game is waiting. Other servers may never answer, so there the wait
    /// ends instead.
    /// </summary>
    const double Patience = 0.5;

    readonly Queue<(double SentAt, List<Button> Buttons, Action? Then)> pings = [];
    /// <summary>
    /// Clicks on buttons that were still waiting, each with what the button showed at the time. If a button in a list was waiting for an "all"
    /// button, the entry also keeps the click's action, since the button may soon show something else.
    /// </summary>
    readonly List<(Button Button, string Look, Action? Click)> keptClicks = [];
    bool showsWaiting, wasRefused;

    /// <summary>Calls back when the server has handled everything that the client has sent so far.</summary>
    public void WhenAnswered(Action then) => Ping([], then);

    /// <summary>
    /// Runs a click. If it sends a request, the button waits for the answer, so that nobody sends the same request, or pays, twice. Further clicks on
    /// a button that counts them are kept and run after the answer, unless the button shows something else by then.
    /// </summary>
    void HoldUntilAnswered(SceneObject pressed, Action click)
    {
        var button = pressed.GetComponent<Button>();
        if (button != null && MustWait(button))
        {
            if (button.CountsClicks) keptClicks.Add(ButtonForAll(button) is { } all ? (all, "", ClickOf(pressed)) : (button, button.Look, null));
            return;
        }
        Ask(button, click);
    }

    /// <summary>Runs an action on behalf of a button. If it sends a request, the button waits for the answer.</summary>
    internal void Ask(Button? button, Action click)
    {
        var before = Data.RequestCount;
        click();
        if (Data.RequestCount != before && button.Alive()) Hold([button, .. Replaced(button)]);
    }

    static Action ClickOf(SceneObject pressed)
    {
        var click = pressed.GetComponent<EventListener>()?.onClick;
        return () => click?.Invoke(pressed);
    }

    static List<Button> Replaced(Button button) => button.StandsFor.OrNull()?.GetComponentsInChildren<Button>() ?? [];

    static bool MustWait(Button button) => button.Busy || Replaced(button).Exists(other => other.Busy);

    /// <summary>The "all" button that this button is waiting for; null if there is none.</summary>
    Button? ButtonForAll(Button button) =>
        pings.Select(ping => ping.Buttons).FirstOrDefault(held => held is [{ StandsFor: not null } all, ..] && all != button && held.Contains(button))?[0];

    /// <summary>
    /// Runs the kept clicks one frame after the answer, when the panels show what has changed. A button that has disappeared by then isn't
    /// clicked.
    /// </summary>
    void RunKeptClicks()
    {
        for (var i = 0; i < keptClicks.Count;)
        {
            var button = keptClicks[i].Button.OrNull();
            if (button != null && MustWait(button))
            {
                i++;
                continue;
            }
            var (_, look, click) = keptClicks[i];
            keptClicks.RemoveAt(i);
            if (click != null)
            {
                if (button is { ActiveAndEnabled: true }) Ask(button, click);
            }
            else if (button is { ActiveAndEnabled: true, Usable: true } && button.Look == look && WidgetEvents.InReach(button.Object))
                WidgetEvents.Execute(button.Object, "OnClick");
        }
    }

    /// <summary>Makes the buttons wait until everything that was requested has been answered.</summary>
    internal void Hold(List<Button> buttons)
    {
        foreach (var button in buttons) button.Busy = true;
        Ping(buttons, null);
    }

    void Ping(List<Button> buttons, Action? then)
    {
        pings.Enqueue((Clock.RealNow, buttons, then));
        if (!finishLogin || !Data.SendPongData("ping", ClientRequestId.CMD_PONG)) Release(pings.Count);
    }

    /// <summary>Prepares for a new connection. Nothing is known about its server yet.</summary>
    internal void BeginConnection()
    {
        Data.ServerKnowsAdditions = finishLogin = false;
        Release(pings.Count);
    }

    /// <summary>Whether this message answers the oldest waiting request. Other servers may send pings of their own, which don't count.</summary>
    static bool IsAnswer(int command) => Data.ServerKnowsAdditions ? command == (int)ClientRequestId.CMD_PONG : command is > 0 and < (int)ServerPushId.ENTER_SCENE;

    /// <summary>Ends the oldest wait.</summary>
    void OnAnswered()
    {
        // After a refusal, the kept clicks on that button are dropped. Otherwise the player would see the same refusal once for each of them.
        if (wasRefused && pings.TryPeek(out var ping)) keptClicks.RemoveAll(ahead => ping.Buttons.Contains(ahead.Button));
        wasRefused = false;
        Release(1);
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
        if (!Data.tcpClient.Connected) Release(pings.Count);
        while (!Data.ServerKnowsAdditions && pings.TryPeek(out var first) && Clock.RealNow - first.SentAt > Patience) OnAnswered();
        var waits = false;
        foreach (var ping in pings) waits |= ping.Buttons.Exists(button => button.Alive()) && Clock.RealNow - ping.SentAt > Patience;
        if (waits == showsWaiting) return;
        showsWaiting = waits;
        if (waits) EventConstants.SHOW_WAITING_PANEL.Send("One moment…-dbc");
        else EventConstants.HIDE_WAITING_PANEL.Send();
    }
}
