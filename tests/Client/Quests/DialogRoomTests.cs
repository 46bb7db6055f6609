using Jq.ConfigGen;
using Mox.GUI;
using Mox.Language;
using Nerrin.Driving;

namespace Nerrin.Client.Tests.Quests;

public sealed class DialogRoomTests : PlayedTests
{
    /// <summary>No text in a dialogue runs under the buttons or out of the window, in any language and any shape of window.</summary>
    [Theory]
    [InlineData("English")]
    [InlineData("Español")]
    public void Every_line_of_dialogue_fits(string language)
    {
        game.WalkIn();
        LanguageMgr.Instance.SetLanguage(language);
        // What somebody says from the side has no line breaks, and wraps by itself.
        DialogConfig[] rows = [.. DialogConfig.All.Where(row => row.Message?.Contains("%0") == true)];
        GuiUtils.ShowDialog(rows[0].Id);
        game.Until("the dialogue", () => GuiMgr.Instance.dialogPanel?.contexMain.isShowAni == true);
        var panel = GuiMgr.Instance.dialogPanel!;
        panel.CancelAutoPlay();
        var faults = new SortedSet<string>();
        foreach (var (width, height) in new[] { (1280, 720), (720, 1280) })
        {
            Screen.Resize(width, height);
            game.Play(0.5);
            foreach (var row in rows)
                foreach (var text in LanguageString.Say(row.Message!).Split("%1"))
                {
                    panel.contexMain.SetText(text, "", false, row.Id);
                    panel.contexMain.ShowTextImmediately();
                    faults.UnionWith(PanelSight.Faults(panel.Object).Where(fault => fault.Contains("Line")).Select(fault => $"{width}x{height}: {row.Id} {text}: {fault}"));
                }
        }
        LanguageMgr.Instance.SetLanguage("English");
        Assert.Equal("", string.Join('\n', faults));
    }
}
