namespace Mox.GUI;

// A text for something that takes a while, with dots that appear one after the other.
public partial class StateMsgPanel
{
    public SceneObject? pureTextRoot;
    public Label? tipLabel;
    public bool allowShowText = true;
    /// <summary>Seconds until the next dot.</summary>
    public float TEXT_UPDATE_INTERNAL = 0.8f;
    public char suffix = '.';
    public int suffixNumber = 3;

    string[] tipTextPool = [];
    int currentSuffixNumber;
    float updateTime;
    bool isShowText;

    /// <summary>Shows the text, unless another one is already visible.</summary>
    void ShowText(string text)
    {
        if (isShowText) return;
        text = Language.LanguageString.Say(text);
        tipTextPool = [.. Enumerable.Range(0, suffixNumber + 1).Select(n => text + new string(suffix, n))];
        currentSuffixNumber = 0;
        SetText(true);
        new TweenSet(pureTextRoot).Restart();
        NextDot();
    }

    void SetText(bool shown)
    {
        isShowText = shown;
        pureTextRoot?.SetActive(shown);
    }

    void NextDot()
    {
        tipLabel?.Text = tipTextPool[currentSuffixNumber];
        currentSuffixNumber = (currentSuffixNumber + 1) % tipTextPool.Length;
        updateTime = 0;
    }

    public override void FrameStep()
    {
        // Somebody may start talking to the hero on his way. The text then hides with the HUD, and comes back when he walks on.
        pureTextRoot?.SetActive(isShowText && GuiMgr.Instance.uiTrans is { Object.ActiveSelf: true });
        if (isShowText && (updateTime += Clock.Delta) > TEXT_UPDATE_INTERNAL) NextDot();
    }

    void OnNavEnd(Message message) => SetText(false);
}
