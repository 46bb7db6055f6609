using System.Globalization;
using System.Linq;

namespace Nerrin.Engine;

// What the game's own markup adds to texts: links, small pictures, and a parser that runs before a text is shown.
public partial class Label
{
    readonly List<HyperLinkLabelInfo> hyperLinkLabelInfoList = [];
    readonly List<EmotionInfo> emotionInfoList = [];
    readonly List<Sprite> emotions = [];
    string text = "";
    bool parses, needProcess;

    /// <summary>Functions that the game sets: the first turns the game's own markup into the label's, the second finds a text by its number.</summary>
    public static Func<string, Label, string>? Parser { get; set; }
    public static Func<string, string>? Localizer { get; set; }

    /// <summary>
    /// Returns how a label without markup shows a text that a player wrote, such as a name. The game sets this before the <see cref="Translator"/>.
    /// </summary>
    public static Func<string, string>? NameTranslator { get; set; }

    /// <summary>
    /// Translates the game's own texts, and returns any other text as it is. The game sets this once a language has been chosen. Labels keep their
    /// original text, so all of them change language at once.
    /// </summary>
    public static Func<string, string>? Translator
    {
        get;
        set
        {
            field = value;
            language++;
        }
    }

    static int language;

    internal static string InWords(string text) => Translator?.Invoke(text) ?? text;

    /// <summary>The text in the player's language, as it is shown.</summary>
    public string ShownText => Markup ? InWords(text) : NameTranslator?.Invoke(text) ?? text;

    public string Text
    {
        get => text;
        set => text = parses && Parser != null ? Parser(value ?? "", this) : value ?? "";
    }

    /// <summary>Whether the text goes through the game's own markup before it is shown.</summary>
    public bool mNeedParse { get => parses; set { parses = value; Text = text; } }

    /// <summary>The number of the text that is shown in the player's language from the start.</summary>
    public string LanguageKey = "";

    /// <summary>Whether a line that is too long ends with an ellipsis.</summary>
    public bool useEllipsisEachLine;

    /// <summary>Codes "#1" to "#999" are shown as copies of the template, with the sprite of that name; a code without a sprite stays text.</summary>
    public bool useEmotion;
    public Sprite? emotionTemplate;
    /// <summary>Whether the small pictures keep their own proportions, up to the height of a line.</summary>
    public bool isEmoResizeFreely;

    TextStyle Style => new(shownSize, Weight, Spacing, LineSpacing, Markup)
    {
        Ellipsis = useEllipsisEachLine,
        PictureSize = useEmotion && emotionTemplate != null ? PictureSize : null,
    };

    [NotData]
    public IReadOnlyList<HyperLinkLabelInfo> HyperLinkLabelInfoList
    {
        get
        {
            Arrange();
            layout.CollectLinks(hyperLinkLabelInfoList, TextLayout.LineHeight(Style), Spacing);
            return hyperLinkLabelInfoList;
        }
    }

    public override void OnEnable()
    {
        base.OnEnable();
        if (LanguageKey != "" && Localizer?.Invoke(LanguageKey) is { Length: > 0 } own) Text = own;
    }

    /// <summary>How many characters the letter or small picture at that position takes up.</summary>
    internal int LengthAt(string text, int at) =>
        useEmotion && EmotionInfo.TryParse(text, at, out var length, out var code) && PictureSize(code) != null ? length : char.IsSurrogatePair(text, at) ? 2 : 1;

    static string SpriteOf(int code) => code.ToString("000", CultureInfo.InvariantCulture);

    Vector2? PictureSize(int code)
    {
        if (!emotionTemplate!.Sheet.StartingWith(SpriteOf(code)).Any()) return null;
        if (isEmoResizeFreely && emotionTemplate!.Sheet.StartingWith(SpriteOf(code)).FirstOrDefault() is { } shape)
            return shape.Size * Math.Min(1, FontSize / shape.Size.Y);
        return new Vector2(MathF.Round(FontSize * 1.2f));
    }

    /// <summary>Puts the small pictures into place at once.</summary>
    public void ProcessEmotions()
    {
        Arrange();
        needProcess = false;
        emotionInfoList.Clear();
        var lineHeight = TextLayout.LineHeight(Style);
        for (var i = 0; i < layout.Glyphs.Count; i++)
        {
            if (layout.Glyphs[i] is not { Picture: >= 0 } g) continue;
            var size = PictureSize(g.Picture) ?? default;
            var top = MathF.Floor(g.Y / lineHeight) * lineHeight;
            emotionInfoList.Add(new EmotionInfo
            {
                imgIndex = SpriteOf(g.Picture), x = (int)g.X, y = (int)-top, vertsIndex = i,
                size = size, offsetY = (size.Y - lineHeight) / 2,
            });
        }
        for (var i = emotions.Count - 1; i >= emotionInfoList.Count; i--)
        {
            emotions[i].Object.DestroyNow();
            emotions.RemoveAt(i);
        }
        for (var i = 0; i < emotionInfoList.Count; i++) Place(i, emotionInfoList[i]);
    }

    void Place(int index, EmotionInfo info)
    {
        if (index == emotions.Count) emotions.Add(emotionTemplate!.Object.Clone(Transform).GetComponent<Sprite>()!);
        var sprite = emotions[index];
        Show(sprite, info.imgIndex);
        sprite.Width = (int)info.size.X;
        sprite.Height = (int)info.size.Y;
        sprite.Pivot = Side.TopLeft;
        sprite.Depth = Depth + 1;
        sprite.Transform.LocalPosition = new Vector3(TextCorner + new Vector2(info.x, info.y + info.offsetY), 0);
        sprite.Object.SetActive(true);
    }

    /// <summary>Shows the sprite of that name. If the sheet only has sprites whose names begin with it, they are shown in turn.</summary>
    static void Show(Sprite sprite, string name)
    {
        sprite.SpriteName = name;
        if (sprite.GetComponent<SpriteAnimation>() is not { } animation) return;
        animation.NamePrefix = name;
        animation.Enabled = sprite.Shape == null;
        if (animation.Enabled) sprite.SpriteName = "";
    }
}
