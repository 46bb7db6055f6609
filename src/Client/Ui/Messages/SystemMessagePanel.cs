namespace Mox.GUI;

/// <summary>One text from the system, in place of a waiting message.</summary>
public class SystemMessagePanel : BasePanel
{
    public Label? contentLabel;

    public override void OnShow(PanelMessage msg) => ShowMessage(msg.Body as string);

    public void ShowMessage(string? content)
    {
        EventConstants.HIDE_WAITING_PANEL.Send();
        contentLabel?.Text = content ?? "";
    }

    public override void OnDestroy() => ClearHandlers();
}

/// <summary>Shows its object only in a build that isn't under a store's review.</summary>
public class MxReviewOpen : Component
{
    public override void Start() => Object.SetActive(!GameDataMgr.Instance.IsReviewPkg);
}
