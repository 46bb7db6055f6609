namespace Mox.GUI;

public class SystemMessagePanel : BasePanel
{
    public Label? contentLabel;

    public override void OnShow(PanelMessage msg) => ShowMessage(msg.Body as string);

    public void ShowMessage(string? content)
    {
        EventConstants.HIDE_WAITING_PANEL.Send();
        contentLabel?.Text = content ?? "";
    }
}

/// <summary>Shows its object, except in a version of the game that a store is reviewing before its release.</summary>
public class MxReviewOpen : Component
{
    public override void Start() => Object.SetActive(!Data.IsReviewPkg);
}
