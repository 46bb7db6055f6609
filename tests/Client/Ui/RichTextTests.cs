using System.Text;
using Mox.Engine;
using Mox.GUI;

namespace Nerrin.Client.Tests.Ui;

public sealed class RichTextTests : IDisposable
{
    public RichTextTests()
    {
        new GuiMgr().InitRichText();
        (GameDataMgr.Instance.gameProfileOnServer.hostName, GameDataMgr.Instance.gameProfileOnServer.familyName) = ("Ada", "Wood");
    }

    public void Dispose()
    {
        Singletons.Reset();
        GameLoop.Reset();
    }

    [Theory]
    [InlineData("one#ntwo#", "one\ntwo#")]
    [InlineData("Hello <hostname>!", "Hello Ada!")]
    [InlineData("<fullname  color=FF0000 >", "[ff0000]WoodAda[-]")]
    [InlineData("<sex=he|she> <sex=|x>", "he |x")]
    [InlineData("<item=4000000000>", "<item=4000000000>")]
    [InlineData("<item=12x> <nobody> <> < hostname> <player=1>", "<item=12x> <nobody> <> < hostname> <player=1>")]
    [InlineData("<item=999999999>", "")]
    [InlineData("a < b <hostname>", "a < b Ada")]
    [InlineData("#7 stays", "#7 stays")]
    public void Markup_becomes_text_and_the_rest_stays_as_it_is(string written, string shown) => Assert.Equal(shown, RichTextUtil.ParseText(written));

    [Fact]
    public void A_link_has_a_label_on_every_line_that_it_covers()
    {
        var rich = new SceneObject("rich").AddComponent<UIRichText>();
        (rich.mainLabel!.Overflow, rich.mainLabel.Width) = (Overflow.Height, 200);
        var text = new StringBuilder("Bring it to ");
        RichTextUtil.AddLinkItem(rich.richTextLinkArr, text, "the old man behind the mill", 0x00FF00, null);
        text.Append(" today");
        rich.text = text.ToString();

        var pieces = rich.linkLabelList.Where(l => l.Object.ActiveSelf).ToArray();
        Assert.Equal("the old man behind the mill", string.Concat(pieces.Select(p => p.Text)));
        Assert.InRange(pieces.Length, 2, 3);
        Assert.True(pieces[0].Transform.LocalPosition.X > 50 && pieces[1].Transform.LocalPosition.X == 0);
        Assert.True(pieces[1].Transform.LocalPosition.Y < pieces[0].Transform.LocalPosition.Y);
        Assert.Same(rich.richTextLinkArr[0], rich.GetRichLink(pieces[1].Object));

        rich.text = "Nothing to click";
        Assert.DoesNotContain(rich.linkLabelList, l => l.Object.ActiveSelf);
    }

    [Fact]
    public void A_link_lies_on_its_line_even_in_a_box_that_is_taller_than_the_text()
    {
        var rich = new SceneObject("rich").AddComponent<UIRichText>();
        var main = rich.mainLabel!;
        (main.Overflow, main.Pivot, main.Width, main.Height) = (Overflow.Clamp, Side.Center, 400, 300);
        var text = new StringBuilder();
        RichTextUtil.AddLinkItem(rich.richTextLinkArr, text, "the mill", 0x00FF00, null);
        rich.text = text.ToString();

        var place = rich.linkLabelList.Single().Transform.LocalPosition;
        Assert.Equal(-main.PrintedSize.X / 2, place.X, 0.01f);
        Assert.Equal(main.PrintedSize.Y / 2, place.Y, 0.01f);
    }

    [Fact]
    public void Emoji_codes_become_pictures_only_where_they_are_wanted()
    {
        var label = new SceneObject("label").AddComponent<Label>();
        SpriteSheet.Default.Add("""{ "007": { "size": 8, "layers": [] } }""", "test");
        label.Text = "Well done #7, you are #99!";
        var plain = label.PrintedSize;
        label.emotionTemplate = new SceneObject("template").AddComponent<Sprite>();
        label.useEmotion = true;
        label.ProcessEmotions();
        var picture = label.Object.GetComponentsInChildren<Sprite>().Single();
        Assert.Equal("007", picture.SpriteName);
        Assert.NotEqual(plain, label.PrintedSize);
        label.Text = "Well done";
        label.ProcessEmotions();
        Assert.Empty(label.Object.GetComponentsInChildren<Sprite>());
    }
}
