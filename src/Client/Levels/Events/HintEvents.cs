namespace Mox.Share;

public enum GuideType { RECOMMENDATION = 1, MOVE = 2, SHOOT = 3, SKILL = 4, BOSS = 5, SWITCH_WEAPON = 6, TIP = 8, MECH = 9, AWESOME_SKILL = 10 }
public enum GuideTipState { SHOW = 0, HIDE = 1 }
public enum GuideTipPosition { TOP = 0, LEFT = 1 }
public enum UIType { GUIDE_MOVE = 1 }

public sealed class AnnouncementEvent : ClientEvent
{
    public int id;
    public float delayTime;
    /// <summary>How near the hero has to be to the event to see the announcement, in metres. With 0, he sees it from anywhere.</summary>
    public float within;
}

public sealed class ChatEvent : ClientEvent
{
    public uint ChatId, TargetId;
    public float DelayTime, Time = 4;
}

public sealed class CountEnemyWaveEvent : ClientEvent
{
    public int currentWave, totalWave;
    public bool isHide;
    public float delayTime;
}

public sealed class DialogEvent : ClientEvent
{
    public uint dialogId, jobId;
    public float delayTime;
}

public sealed class EnemyIntroductionEvent : ClientEvent
{
    public string enemyName = "";
    public int bounty;
    public string weakness = "";
    public Transform? pos;
    public float duration, height, delayTime;
}

public sealed class GuideEvent : ClientEvent
{
    public GuideType guideType = GuideType.RECOMMENDATION;
}

public sealed class GuideMechEvent : ClientEvent
{
    public float delayTime;
    public string content = "";
}

public sealed class GuideTipEvent : ClientEvent
{
    public uint contentId;
    public float delayTime;
    public GuideTipState state;
    public GuideTipPosition position;
}

public sealed class ShowUIEvent : ClientEvent
{
    public UIType uiType = UIType.GUIDE_MOVE;
    public bool isShow;
}

public sealed class WayPointEvent : ClientEvent
{
    public Transform? Position;
    public float duration;
}
