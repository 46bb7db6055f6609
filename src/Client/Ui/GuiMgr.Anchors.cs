namespace Mox.GUI;

// Finds the places on the screen where panels are anchored.
public partial class GuiMgr
{
    public const string UI_TRANS = "UIRoot/Camera/UI", FRONT_UI_TRANS = "UIRoot/Camera/FrontUI";
    public const string
        ANCHOR_CENTER = UI_TRANS + "/AnchorCenter",
        ANCHOR_TOP = UI_TRANS + "/AnchorTop",
        ANCHOR_TOPRIGHT = UI_TRANS + "/AnchorTopRight",
        ANCHOR_RIGHT = UI_TRANS + "/AnchorRight",
        ANCHOR_BOTTOMRIGHT = UI_TRANS + "/AnchorBottomRight",
        ANCHOR_BOTTOM = UI_TRANS + "/AnchorBottom",
        ANCHOR_BOTTOMLEFT = UI_TRANS + "/AnchorBottomLeft",
        ANCHOR_LEFT = UI_TRANS + "/AnchorLeft",
        ANCHOR_TOPLEFT = UI_TRANS + "/AnchorTopLeft";
    public const string
        ANCHOR_CENTER_FRONT = FRONT_UI_TRANS + "/AnchorCenter",
        ANCHOR_TOP_FRONT = FRONT_UI_TRANS + "/AnchorTop",
        ANCHOR_TOPRIGHT_FRONT = FRONT_UI_TRANS + "/AnchorTopRight",
        ANCHOR_RIGHT_FRONT = FRONT_UI_TRANS + "/AnchorRight",
        ANCHOR_BOTTOMRIGHT_FRONT = FRONT_UI_TRANS + "/AnchorBottomRight",
        ANCHOR_BOTTOM_FRONT = FRONT_UI_TRANS + "/AnchorBottom",
        ANCHOR_BOTTOMLEFT_FRONT = FRONT_UI_TRANS + "/AnchorBottomLeft",
        ANCHOR_LEFT_FRONT = FRONT_UI_TRANS + "/AnchorLeft",
        ANCHOR_TOPLEFT_FRONT = FRONT_UI_TRANS + "/AnchorTopLeft";

    public Transform? uiTrans, frontUiTrans;
    readonly Transform?[] anchors = new Transform?[Enum.GetValues<AnchorType>().Length];

    public Transform? GetAnchor(AnchorType anchorType) => GetAnchor((int)anchorType);
    public Transform? GetAnchor(int anchorType) => anchorType >= 0 && anchorType < anchors.Length ? anchors[anchorType].OrNull() : null;

    /// <summary>Finds the places for panels in the current interface. Scripts call this whenever they have created a new interface.</summary>
    public void ResetAnchors()
    {
        uiRoot = Scenes.Find("UIRoot", includeInactive: true)?.GetComponent<UIRoot>();
        SetUIOrientation(isScreenVertical, true);
        uiTrans = Find(UI_TRANS);
        frontUiTrans = Find(FRONT_UI_TRANS);
        foreach (var type in Enum.GetValues<AnchorType>())
            anchors[(int)type] = Find($"{(type < AnchorType.CenterFront ? UI_TRANS : FRONT_UI_TRANS)}/Anchor{$"{type}".Replace("Front", "")}");
    }

    // Includes objects that are switched off, since a layer of the interface may be hidden at the moment.
    static Transform? Find(string path) => Scenes.Find(path, includeInactive: true)?.Transform;

    public Transform? centerAnchor => GetAnchor(AnchorType.Center);
    public Transform? topAnchor => GetAnchor(AnchorType.Top);
    public Transform? topRightAnchor => GetAnchor(AnchorType.TopRight);
    public Transform? rightAnchor => GetAnchor(AnchorType.Right);
    public Transform? bottomRightAnchor => GetAnchor(AnchorType.BottomRight);
    public Transform? bottomAnchor => GetAnchor(AnchorType.Bottom);
    public Transform? bottomLeftAnchor => GetAnchor(AnchorType.BottomLeft);
    public Transform? leftAnchor => GetAnchor(AnchorType.Left);
    public Transform? topLeftAnchor => GetAnchor(AnchorType.TopLeft);
    public Transform? centerAnchorFront => GetAnchor(AnchorType.CenterFront);
    public Transform? topAnchorFront => GetAnchor(AnchorType.TopFront);
    public Transform? topRightAnchorFront => GetAnchor(AnchorType.TopRightFront);
    public Transform? rightAnchorFront => GetAnchor(AnchorType.RightFront);
    public Transform? bottomRightAnchorFront => GetAnchor(AnchorType.BottomRightFront);
    public Transform? bottomAnchorFront => GetAnchor(AnchorType.BottomFront);
    public Transform? bottomLeftAnchorFront => GetAnchor(AnchorType.BottomLeftFront);
    public Transform? leftAnchorFront => GetAnchor(AnchorType.LeftFront);
    public Transform? topLeftAnchorFront => GetAnchor(AnchorType.TopLeftFront);
}
