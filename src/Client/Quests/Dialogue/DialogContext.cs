namespace Mox.GUI;

/// <summary>The name and the lines of a dialogue. A line looks typed because the frame around its label cuts it off, and grows.</summary>
public sealed class DialogContext : Component
{
    const int FramesPerStroke = 3, NameMargin = 150, LineMargin = 100;

    public Label? sayer;
    public Sprite? sayerBg;
    /// <summary>One for each line, each within a widget that clips it.</summary>
    public Label[] contexts = [];
    /// <summary>Behind the lines; may be left out.</summary>
    public Sprite[] contextsBgs = [];

    [NotData] public bool isShowAni;
    int[] contextsWidth = [];
    int nowShowIndex;

    int showContextLine => contextsWidth.Length;

    /// <param name="isLeft">Changes nothing.</param>
    public void SetText(string str, string name, bool isLeft, uint dialogId)
    {
        var isMale = DialogPanel.OwnJob is { Sex: 1 };
        var lines = DialogLines.Of(RichTextUtil.ParseText(str), isMale);
        if (lines.Count > contexts.Length) LogUtils.Error("对话过长，请调整 Dialog Id: " + dialogId);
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

    /// <summary>Nothing shows until the typing begins.</summary>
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
        // The last letter may lean over its measured end.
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
