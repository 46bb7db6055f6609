namespace Mox.GUI;

/// <summary>Shows a row of the table Dialog as a line that fades in and out.</summary>
public sealed class NearbyDialog : Component
{
    public Label? myName, message;
    public Picture? head;
    /// <summary>How many seconds the line stays before it fades out.</summary>
    public float stay = 0.2f;
    [NotData] public uint dialogId;

    public void Reset()
    {
        dialogId = 0;
        StopRoutines();
        GetComponent<TweenAlpha>()?.Enabled = false;
        GetComponent<Widget>()?.Alpha = 0;
    }

    public void Init(uint dialogId)
    {
        if (DialogConfig.GetConfig(dialogId) is not { } row) return;
        Reset();
        this.dialogId = dialogId;
        myName?.Text = row.LeftName ?? "";
        message?.Text = row.Message ?? "";
        if (string.IsNullOrEmpty(row.LeftHeadImageID)) head?.Texture = null;
        StartRoutine(Show());
    }

    /// <summary>Whether the player can't read the line now, because a window covers it or because he is being told something else.</summary>
    internal static bool IsCovered => NoticeUIMsgQueue.IsNamingPlace || !(Calm.View | Calm.Silence).Reigns();

    internal bool Speaks => dialogId != 0 && GetComponent<Widget>() is { Alpha: > 0 };

    IEnumerator Show()
    {
        while (IsCovered) yield return null;
        GetComponent<TweenAlpha>()?.PlayForward();
        GetComponent<TweenAlpha>()?.ResetToBeginning();
        // Once the guide continues in her own window, what she called out before is out of date.
        for (var left = stay; left > 0 && !PanelManager.IsPanelOpened(PanelId.NPC_CHATDIALOG); left -= IsCovered ? 0 : Clock.Delta) yield return null;
        GetComponent<TweenAlpha>()?.PlayReverse();
    }
}

/// <summary>Shows lines of the table Dialog in two places: rows of type 4 in blue, rows of type 5 in red. The event DIALOG_CHAT names the row.</summary>
public sealed class NearbyDialogPanel : Component
{
    const uint Blue = 4, Red = 5;

    public NearbyDialog blue = null!, red = null!;

    static NearbyDialogPanel? shown;

    /// <summary>Whether one of these lines is on the screen. Panels that open by themselves wait until the line is gone.</summary>
    public static bool Speaks => shown.Alive() && (shown.blue.Speaks || shown.red.Speaks);

    /// <summary>Whether the player would see a line immediately. If not, the line would wait, and might be out of date by then.</summary>
    public static bool MayShow => !NearbyDialog.IsCovered;

    public override void Awake() => EventConstants.DIALOG_CHAT.Listen(ShowDialog);

    public override void OnEnable()
    {
        shown = this;
        Initialize();
    }

    public void Initialize()
    {
        blue.Reset();
        red.Reset();
    }

    public void ShowDialog(Message msg)
    {
        var id = Convert.ToUInt32(msg.Body, null);
        if (!ActiveAndEnabled || DialogConfig.GetConfig(id) is not { Type: Blue or Red } row) return;
        (row.Type == Red ? blue : red).Reset();
        (row.Type == Red ? red : blue).Init(id);
    }
}
