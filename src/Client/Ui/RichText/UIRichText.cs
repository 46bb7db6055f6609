namespace Mox.GUI;

/// <summary>A text with links. The main label leaves gaps for them, and each gap is filled by a separate label.</summary>
public class UIRichText : Component
{
    const string LinkLabel = "LinkLabel";

    [NotData] public string mText = "";
    public Label? mainLabel, labelTemplate;
    [NotData] public List<Label> linkLabelList = [];
    [NotData] public List<RichTextLink> richTextLinkArr = [];
    [NotData] public bool needProcess, needForceRefresh;

    public string text
    {
        get => mText;
        set
        {
            if (value == null || value == mText && !needForceRefresh) return;
            mText = value;
            if (Object != null) Refresh();
        }
    }

    public override void Awake()
    {
        AddComponents();
        // Shows a text that was set before the component woke. If there is none, the label keeps its own.
        if (mText != "") Refresh();
    }

    public virtual void AddComponents()
    {
        mainLabel ??= Transform.FindChild("mainLabel")?.Object.GetComponent<Label>();
        if (mainLabel != null) return;
        mainLabel = new SceneObject("mainLabel", Transform) { Layer = Object.Layer }.AddComponent<Label>();
        mainLabel.Pivot = Side.TopLeft;
    }

    public void ProcessRichText() => needProcess = true;

    public override void FrameStep()
    {
        if (!needProcess) return;
        needProcess = false;
        Refresh();
    }

    public void Refresh()
    {
        linkLabelList.RemoveAll(l => !l.Alive());
        needForceRefresh = false;
        if (!mainLabel.Alive()) return;
        var shown = Write();
        // The links are in different places in the new text, so the old places are forgotten.
        foreach (var link in richTextLinkArr)
        {
            link.rectList.Clear();
            link.textList.Clear();
        }
        mainLabel.Text = shown;
        foreach (var piece in mainLabel.HyperLinkLabelInfoList)
        {
            if (piece.text == "" || LinkNumbered(piece.sign) is not { } link) continue;
            link.rectList.Add(new Vector4(piece.x, piece.y, piece.width, (int)piece.height));
            link.textList.Add(piece.text);
        }
        var used = 0;
        for (var i = 0; i < richTextLinkArr.Count; i++)
            for (var j = 0; j < richTextLinkArr[i].rectList.Count; j++) SetUp(Next(used++), richTextLinkArr[i], i, j);
        for (; used < linkLabelList.Count; used++) linkLabelList[used].Object.SetActive(false);
    }

    /// <summary>The text for the main label. An override that writes links into the text adds a record of each to <see cref="richTextLinkArr"/>.</summary>
    protected virtual string Write() => RichTextUtil.ParseText(mText, mainLabel, richTextLinkArr);

    Label Next(int index)
    {
        if (index == linkLabelList.Count)
        {
            var o = labelTemplate.Alive()
                ? GuiUtils.Instantiate(Transform, labelTemplate.Object)
                : new SceneObject(LinkLabel, Transform) { Layer = Object.Layer };
            linkLabelList.Add(o.GetComponent<Label>() ?? o.AddComponent<Label>());
            (o.GetComponent<UIHyperLink>() ?? o.AddComponent<UIHyperLink>()).richText = this;
        }
        var label = linkLabelList[index];
        label.Object.SetActive(true);
        label.Transform.LocalScale = Vector3.One;
        (label.GetComponent<TouchArea>() ?? label.Object.AddComponent<TouchArea>()).Enabled = true;
        return label;
    }

    void SetUp(Label label, RichTextLink link, int i, int j)
    {
        var main = mainLabel!;
        label.Name = string.Create(CultureInfo.InvariantCulture, $"{LinkLabel}{i}_{j}");
        label.Enabled = main.Enabled;
        label.FontSize = main.FontSize;
        label.Weight = main.Weight;
        label.Spacing = main.Spacing;
        label.Effect = main.Effect;
        label.EffectColor = main.EffectColor;
        label.EffectDistance = main.EffectDistance;
        label.Overflow = Overflow.Free;
        label.MaxLines = 1;
        label.Pivot = Side.TopLeft;
        label.Depth = main.Depth + 1;
        label.Color = Color.FromRgba(link.color << 8 | 0xFF);
        label.Text = link.GetNormalText(j) ?? "";
        // The pieces are measured from the text's upper left corner.
        var place = main.Object == Object ? default : main.Transform.LocalPosition;
        label.Transform.LocalPosition = place + new Vector3(main.TextCorner + link.rectList[j].AsVector2(), 0);
        label.GetComponent<UIHyperLink>()!.Init();
    }

    /// <summary>The link that one of this text's labels shows.</summary>
    public RichTextLink? GetRichLink(SceneObject go)
    {
        var end = go.Name.IndexOf('_');
        return end > LinkLabel.Length ? LinkNumbered(go.Name[LinkLabel.Length..end]) : null;
    }

    RichTextLink? LinkNumbered(string digits) =>
        int.TryParse(digits, NumberStyles.None, CultureInfo.InvariantCulture, out var index) && index < richTextLinkArr.Count
            ? richTextLinkArr[index]
            : null;
}

/// <summary>The component on each link's label. Derived classes decide what happens when the player clicks the link.</summary>
public class UIHyperLink : Component
{
    public UIRichText? richText;

    protected RichTextLink? Link => richText?.GetRichLink(Object);

    public virtual void Init() { }
    public virtual void OnHover(bool isHover) { }
    public virtual void OnClick() { }
    public virtual void OnPress(bool isPress) { }
}
