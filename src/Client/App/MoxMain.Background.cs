namespace Mox;

// What happens while nobody plays, and when the game ends. A game that is left open is to keep what a closed one keeps: it hangs up.
partial class MoxMain
{
    /// <summary>In seconds: how long the window is in the background, or nothing is pressed, until the game hangs up.</summary>
    const float BackgroundSeconds = 30, LongestStillness = 600;

    /// <summary>Tells a player whose window is in view why the game stands still, and what ends that.</summary>
    const PanelId HungUpPanel = (PanelId)1723;

    Coroutine? _delayDisConect;
    /// <summary>Whether the window is in the background.</summary>
    bool inBackground;
    /// <summary>What the hero had of food, water and health when the player last pressed something, or came to the map.</summary>
    int strength;

    /// <summary>Whether the game has taken the hero out of his place, since nobody plays. The player's next press only brings him back.</summary>
    internal bool HasHungUp { get; private set; }

    public override void OnPause(bool paused)
    {
        LogUtils.Debug($"OnApplicationPause {paused}");
        inBackground = paused;
        if (!paused)
        {
            AccountManager.Instance.m_IsBinding = false;
            Sight.NoteHands();
        }
        // The player is in an outside screen that the game has opened, so he isn't away.
        else if (AccountManager.Instance.m_IsBinding) return;
        CoroutineMgr.Instance.CancelCoroutine(_delayDisConect);
        _delayDisConect = paused ? CoroutineMgr.Instance.StartCoroutine(DelayClearConnect(BackgroundSeconds)) : null;
    }

    public IEnumerator DelayClearConnect(float delayTime)
    {
        yield return new IdleForSeconds(delayTime);
        // The player is busy with an outside screen.
        if (!AccountManager.Instance.m_IsBinding) HangUp();
        _delayDisConect = null;
    }

    /// <summary>To be called in every frame. While nobody plays the game doesn't connect again, or its line would come and go for days.</summary>
    void LookForPlayer()
    {
        if (inBackground) return;
        var isThere = Sight.Stillness < LongestStillness;
        if (Sight.Stillness == 0 || !isShown) strength = Strength;
        if (HasHungUp && isThere) ComeBack();
        else if (!HasHungUp && !isThere && TimeGoesOn && !Doing.IsOnAuto && !Interruption.GoesOn) HangUp();
        SoundMix.IsUnheard = HasHungUp;
        if (!HasHungUp) Data.ReconnectWhenLost();
    }

    /// <summary>
    /// Whether the hero is in a place, and time goes on there. While the player looks at the map it doesn't, unless others play where the hero stands: then he grows
    /// hungry.
    /// </summary>
    bool TimeGoesOn => HasEnterGame && isShown && Data is { HasLostPlace: false, tcpClient.Connected: true } && (!OnWorldMap || Strength < strength);

    static int Strength => HeroMgr.Instance.MainHero is { } hero ? hero.hunger + hero.thirst + hero.hp : 0;

    void HangUp()
    {
        // The login screen falls silent as well, though it has no line to give up.
        SoundMix.IsUnheard = true;
        if (HasEnterGame && Data.tcpClient.Connected)
        {
            HasHungUp = true;
            Window.Rests = true;
            // What the player types next isn't meant for the line that he has left.
            InputField.Leave();
            PanelManager.CheckShow(HungUpPanel);
        }
        Data.HangUp();
    }

    void ComeBack()
    {
        HasHungUp = false;
        Window.Rests = false;
        PanelManager.Close(HungUpPanel);
        // Who types on, or presses a key again and again, can't mean what he finds here.
        Sight.NoteStray();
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
