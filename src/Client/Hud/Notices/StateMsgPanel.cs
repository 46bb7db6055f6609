namespace Mox.GUI;

/// <summary>
/// Shows news about the hero, one item at a time: that he is walking by himself, a change of his strength, the place he has entered, a finished quest, a new
/// level.
/// </summary>
public sealed partial class StateMsgPanel : BasePanel
{
    public enum StateMsgType { NONE, PURE_TEXT, FIGHT_CAPACITY, CAMP_LOGO, QUEST_COMPLETED, LEVEL_UP }

    Display strength = null!, place = null!, quest = null!, level = null!;

    public override void Awake()
    {
        strength = new Display(this, FightCapacityRoot, NoticeUIMsgQueueType.FIGHT_CAPACITY_CHANGE);
        place = new Display(this, campLogoRoot, NoticeUIMsgQueueType.CAMP_LOGO);
        quest = new Display(this, missionCompleted?.Object, NoticeUIMsgQueueType.QUEST_COMPLETE);
        level = new Display(this, levelUpEffect?.Object);
        if (missionCompleted != null) startPostion = missionCompleted.Transform.LocalPosition;
        // This panel may have been opened to show a change of the hero's strength, so it has to count from his strength before that.
        currentFightCapacity = HeroMgr.Instance.StrengthBefore;
        EventConstants.PLAYER_INFO_CHANGE.Listen(NoteFightCapacity);
        EventConstants.ON_PLAYER_NAV_END.Listen(OnNavEnd);
    }

    public override void Initialize() => OnHideAllStateMsg();
    public override void OnDisable() => OnHideAllStateMsg();

    public override void OnShow(PanelMessage msg)
    {
        switch ((StateMsgType)msg.Number(0))
        {
            case StateMsgType.PURE_TEXT when allowShowText && msg.Values is [_, string text, ..]: ShowText(text); break;
            case StateMsgType.FIGHT_CAPACITY: ShowFightCapacity(); break;
            case StateMsgType.CAMP_LOGO: ShowCampLogo(); break;
            case StateMsgType.QUEST_COMPLETED: quest.Play(ShowMissionCompletedTip((uint)msg.Number(1))); break;
            case StateMsgType.LEVEL_UP: level.Play(ShowLevelUpEffect()); break;
        }
    }

    public void OnHideAllStateMsg()
    {
        foreach (var display in (ReadOnlySpan<Display>)[strength, place, quest, level]) display.End();
        foreach (var child in Transform.Children) child.Object.SetActive(false);
        isShowText = false;
    }
}
