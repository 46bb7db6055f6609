using Mox.Language;
using System.Collections;

namespace Mox.GUI;

/// <summary>A plainer view of a dialogue's row: head, name, and a text that gains a character with every frame.</summary>
public sealed class DialogView : Component
{
    public Picture? head;
    public Label? sayer, content;
    public TweenPosition? headTween;
    /// <summary>Holds the labels and their tweens.</summary>
    public SceneObject? texts;

    string imageName = "", contentStr = "";
    internal bool isShowTextOneByOne;
    int textIndex;

    public void SetContent(uint diaId, bool playHeadFlayEffect)
    {
        if (DialogConfig.GetConfig(diaId) is not { } row) return;
        sayer?.Text = row.LeftName ?? "";
        content?.Text = "";
        (contentStr, isShowTextOneByOne, textIndex) = (LanguageString.Say(row.Message ?? ""), true, 0);
        if (string.IsNullOrEmpty(row.LeftHeadImageID)) head?.Object.SetActive(false);
        else if (row.LeftHeadImageID == imageName) ShowHead(playHeadFlayEffect);
        else CoroutineMgr.Instance.StartCoroutine(loadHead(imageName = row.LeftHeadImageID, playHeadFlayEffect));
    }

    public IEnumerator loadHead(string texName, bool playHeadFlayEffect)
    {
        head?.Object.SetActive(false);
        // The column holds a row of the table Image, as for the dialogue's own panel; anything else is the picture's name.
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
        else content.Text = contentStr[..textIndex];
    }

    public void ShowTextImmediately()
    {
        content?.Text = contentStr;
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
