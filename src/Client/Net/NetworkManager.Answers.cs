namespace Mox.Manager;

// Waits for answers. Our own server handles messages one after the other, so its answer to a ping comes after everything that follows from earlier requests,
// whether or not they have answers of their own. Other servers don't answer pings. There the next reply counts as the answer, or news of what the player has,
// and since some requests bring neither, nothing waits for longer than "Patience".
partial class NetworkManager
{
    /// <summary>If the server takes longer than this many seconds to answer, the player is shown that the game waits. Other servers may never answer, so there it waits no longer.</summary>
    const double Patience = 0.5;

    readonly Queue<(double SentAt, List<Button> Buttons, Action? Then)> pings = [];
    /// <summary>
    /// The buttons that were clicked while they had to wait, with an entry for each click, and what they showed then. If a button in a list had to wait
    /// for an "all" button, the entry also keeps what the click does, since the button may soon show something else.
    /// </summary>
    readonly List<(Button Button, string Look, Action? Click)> keptClicks = [];
    bool showsWaiting, wasRefused;

    /// <summary>Calls back when the server has handled everything that the client has sent so far.</summary>
    public void WhenAnswered(Action then) => Ping([], then);

    /// <summary>
    /// Runs a click. If the click sends a request, its button has to wait for the answer, so that nobody sends the same request twice, or pays twice. Where a
    /// button counts them, further clicks are kept, and run after the answer, unless the button means something else by then.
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

    /// <summary>Runs something for which that button stands. If it sends a request, the button waits for the answer.</summary>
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

    /// <summary>The "all" button for whose answer this button has to wait too; null when there is none.</summary>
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

    /// <summary>Prepares for a new connection, about whose server nothing is known yet.</summary>
    internal void BeginConnection()
    {
        Data.ServerKnowsAdditions = finishLogin = false;
        Release(pings.Count);
    }

    /// <summary>Whether the message tells that the first request of those that wait has been answered. Other servers may send pings of their own, which say nothing.</summary>
    static bool IsAnswer(int command) => Data.ServerKnowsAdditions ? command == (int)ClientRequestId.CMD_PONG : command is > 0 and < (int)ServerPushId.ENTER_SCENE;

    /// <summary>Ends the oldest wait.</summary>
    void OnAnswered()
    {
        // After a refusal, the kept clicks on that button are dropped, or the player would see the same refusal for each of them.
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
        if (waits) EventConstants.SHOW_WAITING_PANEL.Send("One moment …-dbc");
        else EventConstants.HIDE_WAITING_PANEL.Send();
    }
}
