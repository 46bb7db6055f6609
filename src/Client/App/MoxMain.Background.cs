namespace Mox;

// What happens when nobody is playing, and when the game ends. A game that is left open must not cost the player more than a closed one, so it
// disconnects.
partial class MoxMain
{
    /// <summary>The game disconnects after this many seconds in the background, or without any input.</summary>
    const float BackgroundSeconds = 30, LongestStillness = 600;

    /// <summary>Tells a player who can see the window why the game has stopped, and how to go on.</summary>
    const PanelId RestingPanel = (PanelId)1723;

    Coroutine? _delayDisConect;
    /// <summary>Whether the window is in the background.</summary>
    bool inBackground;
    /// <summary>The sum of the hero's food, water and health when the player last pressed something or opened the map.</summary>
    int strength;

    /// <summary>Whether the game has disconnected because nobody was playing. The player's next press only reconnects.</summary>
    internal bool IsResting { get; private set; }

    public override void OnPause(bool paused)
    {
        LogUtils.Debug($"OnApplicationPause {paused}");
        inBackground = paused;
        if (!paused)
        {
            AccountManager.Instance.m_IsBinding = false;
            Sight.NoteHands();
        }
        // The player is in an outside window that the game has opened, so he isn't away.
        else if (AccountManager.Instance.m_IsBinding) return;
        CoroutineMgr.Instance.CancelCoroutine(_delayDisConect);
        _delayDisConect = paused ? CoroutineMgr.Instance.StartCoroutine(DelayClearConnect(BackgroundSeconds)) : null;
    }

    public IEnumerator DelayClearConnect(float delayTime)
    {
        yield return new IdleForSeconds(delayTime);
        // The player may still be busy in an outside window.
        if (!AccountManager.Instance.m_IsBinding) Rest();
        _delayDisConect = null;
    }

    /// <summary>
    /// Call this in every frame. While nobody is playing, the game mustn't reconnect, or it would keep connecting and disconnecting for days.
    /// </summary>
    void LookForPlayer()
    {
        if (inBackground) return;
        var isThere = Sight.Stillness < LongestStillness;
        if (Sight.Stillness == 0 || !isShown) strength = Strength;
        if (IsResting && isThere) ComeBack();
        else if (!IsResting && !isThere && TimeGoesOn && !Doing.IsOnAuto && !Interruption.GoesOn) Rest();
        SoundMix.IsUnheard = IsResting;
        if (!IsResting) Data.ReconnectWhenLost();
    }

    /// <summary>
    /// Whether the hero is in a place where time is passing. While the player looks at the map it stands still, unless other players are near the
    /// hero: then he gets hungrier.
    /// </summary>
    bool TimeGoesOn => HasEnterGame && isShown && Data is { HasLostPlace: false, tcpClient.Connected: true } && (!OnWorldMap || Strength < strength);

    static int Strength => HeroMgr.Instance.MainHero is { } hero ? hero.hunger + hero.thirst + hero.hp : 0;

    void Rest()
    {
        // The login screen goes silent too, although it may have no connection to close.
        SoundMix.IsUnheard = true;
        if (HasEnterGame && Data.tcpClient.Connected)
        {
            IsResting = true;
            Window.Rests = true;
            // Whatever the player types next isn't meant for the text field that he was using.
            InputField.Leave();
            PanelManager.CheckShow(RestingPanel);
        }
        Data.Disconnect();
    }

    void ComeBack()
    {
        IsResting = false;
        Window.Rests = false;
        PanelManager.Close(RestingPanel);
        // A player who is still typing or hammering a key can't mean what has just appeared.
        Sight.NoteStray();
    }

    public override void OnFocus(bool focused) => LogUtils.Debug($"OnApplicationFocus {focused}");

    public override void OnQuit()
    {
        LogUtils.Debug("OnApplicationQuit");
        // The last changes may not be on the disk yet.
        Prefs.Save();
        Data.ClearConnect();
    }

    public override void OnDestroy()
    {
        GUI.TouchPickMgr.Instance.ClearTouch();
        Data.ClearConnect();
    }
}
