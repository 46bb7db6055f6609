using Mox.GUI;
using Nerrin.Client.Tests.Units;

namespace Nerrin.Client.Tests.Hud;

public sealed class SkillPictureTests : IDisposable
{
    readonly Stage stage = new();
    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_frames_run_in_order_of_their_names_and_the_skills_name_appears_with_the_fifth()
    {
        var sheet = new SpriteSheet();
        foreach (var name in "bcaefd") sheet.Add($$"""{ "{{name}}": { "size": [8, 8], "layers": [] } }""", "test");
        var panel = new SceneObject("panel");
        panel.SetActive(false);
        var picture = panel.AddComponent<AwesomeSkillPicEffect>();
        picture.frameSprite = new SceneObject("frame", panel.Transform).AddComponent<Sprite>();
        picture.frameSprite.Atlas = sheet;
        picture.skillNameSprite = new SceneObject("name", panel.Transform).AddComponent<Sprite>();
        panel.SetActive(true);
        picture.OnShow(new PanelMessage());

        var seen = new List<string>();
        stage.Run(0.7f, () => seen.Add(picture.frameSprite.SpriteName + (picture.skillNameSprite.Alpha > 0 ? "+" : "")));
        Assert.Equal(["a", "b", "c", "d", "e+", "f+"], seen.Distinct());
    }
}
