using Jq.ConfigGen;
using Mox.GUI;

namespace Nerrin.Client.Tests.Quests;

/// <summary>The components of speech, each on its own.</summary>
public sealed class SpeechTests : PlayedTests
{
    const uint Line = 10101;

    public SpeechTests() => game.WalkIn();

    static T New<T>() where T : Component, new() => new SceneObject(typeof(T).Name).AddComponent<T>();

    [Fact]
    public void A_speech_bubble_fits_its_text_fades_and_goes_with_its_target()
    {
        var bubble = New<PopDialogBehavier>();
        (bubble.Contents, bubble.bg, bubble.fadeSprite, bubble.TargetUnit) = (New<Label>(), New<Sprite>(), New<Sprite>(), Driver.Hero.PlayerObj);
        bubble.ShowText("Oi", PopDialogBehavier.Type.Npc);
        bubble.HideDialog(3, true, 2);
        game.Play(0.9);
        Assert.Equal((57, 1f), (bubble.bg.Width, bubble.fadeSprite.Color.A));
        game.Play(1.1);
        Assert.Equal(0.5f, bubble.fadeSprite.Color.A, 0.02f);
        game.Play(1.1);
        Assert.False(bubble.Object.ActiveSelf);

        bubble.TargetUnit = new SceneObject("speaker").Transform;
        bubble.ShowText(new string('a', 300), PopDialogBehavier.Type.Npc);
        Assert.Equal(200, bubble.Contents.Text.Length);
        bubble.TargetUnit.Object.DestroyNow();
        game.Play(0.1);
        Assert.False(bubble.Alive());
    }

    [Fact]
    public void A_call_appears_in_the_slot_of_its_colour_and_empties_the_other()
    {
        var panel = game.Find("Calls").GetComponent<NearbyDialogPanel>()!;
        foreach (var (type, id, blue, red) in new (uint, uint, uint, uint)[] { (4, Line, Line, 0), (5, Line, 0, Line), (1, Line, 0, Line), (4, 7, 0, Line) })
        {
            DialogConfig.GetConfig(Line)!.Type = type;
            panel.ShowDialog(new Message(0, id));
            Assert.Equal((blue, red), (panel.blue.dialogId, panel.red.dialogId));
        }
    }

    [Fact]
    public void The_guides_call_disappears_when_she_speaks_in_her_window()
    {
        const uint Call = 52401, Praise = 48005101;
        var panel = game.Find("Calls").GetComponent<NearbyDialogPanel>()!;
        panel.ShowDialog(new Message(0, Call));
        game.Until("the call", () => panel.blue.Speaks);
        PanelManager.ShowWhenCalm(PanelId.NPC_CHATDIALOG, new object?[] { null, false, Praise, 14900001, 0u });
        game.Find("Talk");
        game.Play(0.5);
        Assert.False(panel.blue.Speaks);
    }

    [Fact]
    public void A_dialogue_text_gains_one_character_per_frame()
    {
        var view = New<DialogView>();
        view.content = New<Label>();
        DialogConfig.GetConfig(Line)!.LeftHeadImageID = "";
        view.SetContent(Line, false);
        for (var frame = 0; frame < 6; frame++) game.Frame();
        Assert.Equal("I keep", view.content.Text[..view.content.Typed]);
    }
}
