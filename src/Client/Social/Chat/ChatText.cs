using System.Text;
using System.Text.RegularExpressions;

namespace Mox.Chat;

/// <summary>Shows a chat line exactly as the player wrote it, except that codes such as <c>&lt;item=2001&gt;</c> become links.</summary>
public sealed partial class ChatText : UIRichText
{
    const uint LinkColor = 0xFFC85A;

    [GeneratedRegex("<(?:(item|raid)=([0-9]{1,9})|home=[0-9]{1,9} ([^<>]+))>")]
    private static partial Regex Code { get; }

    public override void AddComponents() => mainLabel ??= GetComponent<Label>();

    protected override string Write()
    {
        richTextLinkArr.Clear();
        var (shown, at) = (new StringBuilder(), 0);
        foreach (var code in Code.Matches(mText).Where(code => NameOf(code) != ""))
        {
            shown.Append(Label.Plain(mText[at..code.Index]));
            RichTextUtil.AddLinkItem(richTextLinkArr, shown, NameOf(code), LinkColor, preText: null)!.param = code.Value;
            at = code.Index + code.Length;
        }
        // The label reads markup only if the line contains a link. All other markup in the line is escaped.
        mainLabel!.Markup = at > 0;
        return at > 0 ? shown.Append(Label.Plain(mText[at..])).ToString() : mText;
    }

    static string NameOf(Match code)
    {
        if (code.Groups[3].Success) return Label.Plain(Manager.WorldMapMgr.NameOfHome(code.Groups[3].Value));
        var id = uint.Parse(code.Groups[2].ValueSpan, System.Globalization.CultureInfo.InvariantCulture);
        return LanguageString.GetLang(code.Groups[1].Value == "item" ? ItemConfig.GetConfig(id)?.Name : RaidConfig.GetConfig(id)?.Name) ?? "";
    }
}

/// <summary>A link in a chat line. Clicking it shows the item or the place.</summary>
public sealed class ChatLink : UIHyperLink
{
    public override void OnClick() => PanelManager.CheckShow(PanelId.TIPS, Link?.param);
}
