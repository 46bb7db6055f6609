namespace Mox.GUI.Common;

/// <summary>The button for one of several answers. The first one stands out, and each can also be chosen by its number on the keyboard.</summary>
public class CommonSelectBtn : Component
{
    public Label? label, letter;
    public Sprite? back;
    public string firstSprite = "", otherSprite = "";
    /// <summary>The label's colours. Where one is missing, the label keeps its own.</summary>
    public Color? firstColor, otherColor;
    [NotData] public int index;
    [NotData] public Action<int>? onClick;

    public void OnClick() => onClick?.Invoke(index);

    internal void Show(int number, string text)
    {
        index = number;
        // The label's own colour is noted before it changes, since the button may be used again for another answer.
        firstColor ??= label?.Color;
        otherColor ??= label?.Color;
        label?.Text = text;
        label?.Color = (number == 0 ? firstColor : otherColor)!.Value;
        back?.SpriteName = number == 0 ? firstSprite : otherSprite;
        var key = $"{number + 1}";
        letter?.Text = number == 0 ? "E" : key;
        if (GetComponent<KeyTwin>() is { } twin) twin.Names = number == 0 ? $"E {key}" : key;
        Object.SetActive(true);
    }
}

/// <summary>A list of answers for the player to choose from. It closes when the choice is accepted.</summary>
public class CommonSelectBtnsList : Component
{
    public SceneObject? panel, btnTemplate;
    public WidgetTable? btnRoot;
    public Sprite? bg;
    public int bgMinHeight = 328, everyBtnHeight = 103, extraBgHeight = 122;

    [NotData] public Func<int, bool>? selectDelegate;
    readonly List<CommonSelectBtn> btns = [];
    readonly Stack<CommonSelectBtn> cache = new();

    public override void Awake()
    {
        btnRoot?.onCustomSort = (a, b) => IndexOf(a).CompareTo(IndexOf(b));
        static int IndexOf(Transform t) => t.Object.GetComponent<CommonSelectBtn>()?.index ?? 0;
    }

    public void Init(string[] labelName, Func<int, bool> action) => Init(labelName, action, Vector3.Zero);

    public void Init(string[] labelName, Func<int, bool> action, Vector3 pos)
    {
        selectDelegate = action;
        panel!.SetActive(true);
        panel.Transform.LocalPosition = pos;
        foreach (var btn in btns)
        {
            btn.Object.SetActive(false);
            cache.Push(btn);
        }
        btns.Clear();
        for (var i = 0; i < labelName.Length; i++) btns.Add(Show(i, labelName[i]));
        bg?.Height = Math.Max(bgMinHeight, extraBgHeight + everyBtnHeight * labelName.Length);
        btnRoot!.Reposition();
    }

    CommonSelectBtn Show(int index, string text)
    {
        if (!cache.TryPop(out var btn)) btn = GuiUtils.Instantiate(btnRoot!.Transform, btnTemplate!).GetComponent<CommonSelectBtn>()!;
        btn.onClick = OnSelect;
        btn.Show(index, text);
        return btn;
    }

    void OnSelect(int index)
    {
        if (selectDelegate?.Invoke(index) == true) Hide();
    }

    public void Hide() => panel?.SetActive(false);
}
