using Mox.Controller;

namespace Mox.GUI;

/// <summary>The guide speaks, one row of the table Dialog at a time. A tap beside her window or on its button completes the text.</summary>
public sealed class GuideTalkPanel : BasePanel
{
    public DialogView view = null!;
    public SceneObject next = null!, cover = null!;

    DialogConfig? row;
    /// <summary>The step of the guide that has just been completed, if she speaks about one.</summary>
    GuideConfig? step;

    public override void Awake()
    {
        EventListener.Get(cover).onClick = _ => view.ShowTextImmediately();
        EventListener.Get(next).onClick = _ =>
        {
            if (view.isShowTextOneByOne) view.ShowTextImmediately();
            else Say(row?.NextDialog ?? 0, isFirst: false);
        };
    }

    /// <summary>Opened with a list, of which the third value is the first row and the fifth is the step.</summary>
    public override void OnShow(PanelMessage msg)
    {
        if (msg.data is not object?[] { Length: >= 5 } data) return;
        step = GuideConfig.GetConfig(Convert.ToUInt32(data[4], null));
        Say(Convert.ToUInt32(data[2], null), isFirst: true);
    }

    void Say(uint id, bool isFirst)
    {
        row = DialogConfig.GetConfig(id);
        if (row == null)
        {
            Finish();
            return;
        }
        view.SetContent(id, playHeadFlayEffect: isFirst);
        view.PlayFadeInEffect();
    }

    void Finish()
    {
        PanelManager.Close(PanelId.NPC_CHATDIALOG);
        if (step is { Rewards.Length: > 0 }) GuideController.Instance.GuideOverGetRequest((int)step.Id);
        // She spoke on the map, which is only about the player's first journey.
        else if (step == null && RaidUtils.CheckInWorldRaid(Data.CurrentRaidId)) WorldMapMgr.Instance.guideToClickRun();
    }
}
