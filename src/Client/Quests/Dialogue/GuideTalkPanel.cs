using Mox.Controller;

namespace Mox.GUI;

/// <summary>Shows what the guide, a woman who helps new players, is saying, one row of the table Dialog at a time. A tap completes the text.</summary>
public sealed class GuideTalkPanel : BasePanel
{
    public DialogView view = null!;
    public SceneObject next = null!, cover = null!, box = null!;

    DialogConfig? row;
    /// <summary>The step that the player has just completed, if the guide speaks about one.</summary>
    GuideConfig? step;

    public override void Awake()
    {
        EventListener.Get(cover).onClick = _ =>
        {
            if (view.isShowTextOneByOne) view.ShowTextImmediately();
            else Beckons.PlayAll();
        };
        EventListener.Get(next).onClick = EventListener.Get(box).onClick = _ => ReadOn();
    }

    void ReadOn()
    {
        if (KeyTwin.Acting == Key.Escape) Finish();
        else if (view.isShowTextOneByOne) view.ShowTextImmediately();
        else Say(row?.NextDialog ?? 0, isFirst: false);
    }

    /// <summary>Opens with a list. Its third value is the first row of the dialogue, and its fifth is the step.</summary>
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
        PanelManager.TakeAway(PanelId.NPC_CHATDIALOG);
        if (step is { Rewards.Length: > 0 }) GuideController.Instance.GuideOverGetRequest((int)step.Id);
        // On the world map, the guide only speaks about the player's first journey, which he can start now.
        else if (step == null && RaidUtils.CheckInWorldRaid(Data.CurrentRaidId)) WorldMapMgr.Instance.guideToClickRun();
    }
}
