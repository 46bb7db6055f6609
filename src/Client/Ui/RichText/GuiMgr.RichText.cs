using Value = Mox.GUI.RichTextUtil.RichTextValue;

namespace Mox.GUI;

public partial class GuiMgr
{
    const int ColorParam = 103;
    const uint Yellow = 0xFFFF00;

    /// <summary>A name in the markup, such as "item": how its value is read, the text that replaces it, and its colour if the markup doesn't give one.</summary>
    sealed record Entity(string Name, int Kind, Value Reads, Func<object?, string?> Text, uint? Color = null);

    static readonly Entity[] entities =
    [
        new("player", 0, Value.none, _ => Label.Plain(Data.myPlayerUnit?.ClientData.Name), Yellow),
        new("npc", 1, Value._uint, id => Named(GeneralNpcConfig.GetConfig((uint)id!)?.Name), Yellow),
        new("item", 2, Value._uint, id => Named(ItemConfig.GetConfig((uint)id!)?.Name), Yellow),
        new("link", 3, Value.none, _ => ""),
        new("raid", 4, Value._uint, id => Named(RaidConfig.GetConfig((uint)id!)?.Name), Yellow),
        new("enemy", 5, Value._uint, id => Named(EnemyConfig.GetConfig((uint)id!)?.Name), Yellow),
        new("quest", 6, Value._uint, id => Named(QuestConfig.GetConfig((uint)id!)?.QuestName), Yellow),
        new("hostname", 7, Value.none, _ => Profile.hostName),
        new("familyname", 8, Value.none, _ => Profile.familyName),
        new("fullname", 9, Value.none, _ => Profile.familyName + Profile.hostName),
        new("sex", 10, Value._string, forms => BySex((string)forms!)),
    ];

    static GameProfileOnServer Profile => Data.gameProfileOnServer;

    // In some tables, a name is the number of a text; in others, it is the name itself.
    static string? Named(string? name) => LanguageString.GetLang(name) is { Length: > 0 } text ? text : name;

    static string BySex(string forms)
    {
        var bar = forms.IndexOf('|');
        if (bar <= 0) return forms;
        return Profile.sex == 0 ? forms[..bar] : forms[(bar + 1)..];
    }

    /// <summary>Registers the game's markup names with the parser.</summary>
    public void InitRichText()
    {
        RichTextUtil.Forget();
        foreach (var e in entities) RichTextUtil.PushNewMainParamType(e.Name, e.Kind, e.Reads);
        RichTextUtil.PushNewSubParamType("item", 101, Value._uint);
        RichTextUtil.PushNewSubParamType("npc", 102, Value._uint);
        RichTextUtil.PushNewSubParamType("raid", 104, Value._uint);
        RichTextUtil.PushNewSubParamType("color", ColorParam, Value.color);
        RichTextUtil.PushNewSubParamType("name", 105, Value._string);
        RichTextUtil.ParseResultFunc = ParseToString;
        Label.Parser = (text, label) => RichTextUtil.ParseText(text, label);
        Label.Localizer = LanguageString.GetLang;
    }

    public static string ParseToString(RichTextParam main, RichTextParam[] subs, Label? uiLabel, out RichTextLink? link)
    {
        link = null;
        var entity = entities[main.type];
        if (entity.Reads != Value.none && main.value == null || entity.Text(main.value) is not { Length: > 0 } text) return "";
        var color = entity.Color;
        foreach (var sub in subs)
            if (sub is { type: ColorParam, value: int rgb }) color = (uint)rgb;
        return color == null ? text : string.Create(CultureInfo.InvariantCulture, $"[{color:x6}]{text}[-]");
    }
}
