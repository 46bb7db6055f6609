namespace Mox.GUI;

/// <summary>A server in the login screen's list.</summary>
public sealed class LoginServer : Component
{
    const string BG_SELECTED_NAME = "XuanzefuwuqiLiebiao_Dikuang02", BG_UNSELECTED_NAME = "XuanzefuwuqiLiebiao_Dikuang";
    const string STATE_NORMAL = "ServerState_Normal", STATE_MAINTAIN = "ServerState_Maintain";
    static readonly Color NORMAL_COLOR = new(61 / 255f, 39 / 255f, 0), MAINTAIN_COLOR = new(0.5f, 0.5f, 0.5f);

    public Label? label;
    public Sprite? bg, serverState;
    [NotData] public string ip = "";
    [NotData] public int port;

    bool isOutOfVersion;

    public bool IsOutOfVersion => isOutOfVersion;

    /// <param name="name">The server's name. A star in front marks one that is out of date.</param>
    public void Init(string name, string loginIp, int loginPort)
    {
        (ip, port, isOutOfVersion) = (loginIp, loginPort, name.StartsWith('*'));
        label?.Text = name;
        label?.Color = isOutOfVersion ? MAINTAIN_COLOR : NORMAL_COLOR;
        serverState?.SpriteName = isOutOfVersion ? STATE_MAINTAIN : STATE_NORMAL;
        Select(false);
    }

    public void Select(bool isSelect) => bg?.SpriteName = isSelect ? BG_SELECTED_NAME : BG_UNSELECTED_NAME;
}
