namespace Mox.GUI;

/// <summary>Shows the speaker's name and his lines, which seem to be typed: a frame around each line grows and reveals the text.</summary>
public sealed class DialogContext : Component
{
    const int FramesPerStroke = 3, NameMargin = 150, LineMargin = 100;

    public Label? sayer;
    public Sprite? sayerBg;
    /// <summary>A label for each line of the text. Each label lies in a frame that cuts off whatever hasn't been typed yet.</summary>
    public Label[] contexts = [];
    /// <summary>The backgrounds of the lines; the list may be empty.</summary>
    public Sprite[] contextsBgs = [];

    [NotData] public bool isShowAni;
    int[] contextsWidth = [];
    int nowShowIndex;

    int showContextLine => contextsWidth.Length;

    /// <param name="isLeft">Has no effect.</param>
    public void SetText(string str, string name, bool isLeft, uint dialogId)
    {
        var isMale = DialogPanel.OwnJob is { Sex: 1 };
        var lines = DialogLines.Of(RichTextUtil.ParseText(str), isMale);
        if (lines.Count > contexts.Length) LogUtils.Error($"the table Dialog, row {dialogId}: the text has {lines.Count} lines, but there is only room for {contexts.Length}");
        contextsWidth = new int[Math.Min(lines.Count, contexts.Length)];
        for (var i = 0; i < showContextLine; i++)
        {
            contexts[i].Text = lines[i];
            contextsWidth[i] = (int)contexts[i].PrintedSize.X;
        }
        Object.SetActive(true);
        sayer?.Text = name;
        sayerBg?.Width = (int)(sayer?.PrintedSize.X ?? 0) + NameMargin;
        ShowContextOnebyObe();
    }

    /// <summary>Hides the lines until the typing begins.</summary>
    public void ShowContextOnebyObe()
    {
        isShowAni = false;
        for (var i = 0; i < contexts.Length; i++) Reveal(i, 0, isVisible: false);
    }

    public void BegainShow() => (isShowAni, nowShowIndex) = (true, 0);

    public override void FrameStep()
    {
        if (!isShowAni || Clock.Frame % FramesPerStroke != 0) return;
        if (nowShowIndex < showContextLine)
        {
            var width = Frame(nowShowIndex).Width + (int)GameConfig.DialogRoll / 10;
            Reveal(nowShowIndex, width, isVisible: true);
            if (width >= contextsWidth[nowShowIndex]) nowShowIndex++;
        }
        if (nowShowIndex >= showContextLine) ShowTextImmediately();
    }

    public void ShowTextImmediately()
    {
        (isShowAni, nowShowIndex) = (false, 0);
        // The frame is two units wider than the text, since the last letter may be a little wider than measured.
        for (var i = 0; i < showContextLine; i++) Reveal(i, contextsWidth[i] + 2, isVisible: true);
        GuiMgr.Instance.dialogPanel?.ShowTextEnd();
    }

    Widget Frame(int line) => contexts[line].Transform.Parent!.Object.GetComponent<Widget>()!;

    void Reveal(int line, int width, bool isVisible)
    {
        Frame(line).Width = width;
        contexts[line].Object.SetActive(isVisible);
        if (line >= contextsBgs.Length) return;
        contextsBgs[line].Width = width + LineMargin;
        contextsBgs[line].Object.SetActive(isVisible);
    }
}
