namespace Mox.GUI;

/// <summary>A simple view of a row of the table Dialog: picture, name and text. The text appears one character per frame.</summary>
public sealed class DialogView : Component
{
    public Picture? head;
    public Label? sayer, content;
    public TweenPosition? headTween;
    /// <summary>The object that holds the labels and their tweens.</summary>
    public SceneObject? texts;

    string imageName = "", contentStr = "";
    internal bool isShowTextOneByOne;
    int textIndex;

    public void SetContent(uint diaId, bool playHeadFlayEffect)
    {
        if (DialogConfig.GetConfig(diaId) is not { } row) return;
        sayer?.Text = row.LeftName ?? "";
        (contentStr, isShowTextOneByOne, textIndex) = (LanguageString.Say(row.Message ?? ""), true, 0);
        // The whole text is laid out first, so that the window doesn't grow and no word jumps to the next line during typing.
        content?.Text = contentStr;
        content?.Typed = 0;
        if (string.IsNullOrEmpty(row.LeftHeadImageID)) head?.Object.SetActive(false);
        else if (row.LeftHeadImageID == imageName) ShowHead(playHeadFlayEffect);
        else CoroutineMgr.Instance.StartCoroutine(loadHead(imageName = row.LeftHeadImageID, playHeadFlayEffect));
    }

    public IEnumerator loadHead(string texName, bool playHeadFlayEffect)
    {
        head?.Object.SetActive(false);
        // The name may be the id of a row in the table Image, or the name of the picture itself.
        var load = DialogPanel.LoadHeadTexture(DialogPanel.ImageName(texName) ?? texName);
        yield return load;
        if (!head.Alive()) yield break;
        head.Texture = load.Resource as Texture;
        head.MakePixelPerfect();
        ShowHead(playHeadFlayEffect);
    }

    void ShowHead(bool fliesIn)
    {
        head?.Object.SetActive(true);
        if (fliesIn) PlayHeadFlyInEffect();
    }

    public override void FrameStep()
    {
        if (!isShowTextOneByOne || content is not { Enabled: true }) return;
        if (++textIndex >= contentStr.Length) ShowTextImmediately();
        else content.Typed = textIndex;
    }

    public void ShowTextImmediately()
    {
        content?.Typed = int.MaxValue;
        isShowTextOneByOne = false;
    }

    public void PlayHeadFlyInEffect() => Replay(headTween, forward: true);
    public void PlayHeadFlyOutEffect() => Replay(headTween, forward: false);
    public void ShowOrHideHeadImg(bool show) => headTween?.Object.SetActive(show);
    public void ShowOrHideTexts(bool show) => texts?.GetComponentsInChildren<Label>(includeInactive: true).ForEach(label => label.Enabled = show);
    public void PlayFadeInEffect() => Fade(forward: true);
    public void PlayFadeOutEffect() => Fade(forward: false);

    void Fade(bool forward)
    {
        ShowOrHideTexts(true);
        texts?.GetComponentsInChildren<Tweener>(includeInactive: true).ForEach(tween => Replay(tween, forward));
    }

    static void Replay(Tweener? tween, bool forward)
    {
        tween?.Play(forward);
        tween?.ResetToBeginning();
    }
}
