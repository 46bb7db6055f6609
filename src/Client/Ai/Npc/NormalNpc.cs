using Mox.Spawn;

namespace Mox.Units.Npc;

/// <summary>Somebody who lives in the scene: he goes his way or stands around, and has a word for those who come near.</summary>
public class NormalNpc(ClientUnitData data, UnitStateMachine usm) : BaseNpc(data, NpcClientType.Normal, usm)
{
    public readonly NormalNpcConfig? cfg = NormalNpcConfig.GetConfig(data.SubType);
    public NpcAction? npcAction;
    /// <summary>For one of the player's spirits: which it is, and where it stands.</summary>
    public ulong lingInstanceId;
    public LingSpawnPosition? lingSpawn;

    /// <summary>What his plate has been told.</summary>
    QuestState mark;

    protected override void Start()
    {
        Controller.GuideController.Instance.showNpcHud();
        RefreshActionGroup();
        if (cfg == null) return;
        if (cfg.WayPonitId != 0)
        {
            SpawnActionComplete();
            NpcHelper.AddWayPoints(Pid, cfg.WayPonitId);
        }
        else
        {
            npcAction = PlayerObj.Object.AddComponent<NpcAction>();
            npcAction.OnStart(this, [0, cfg.FunAction, cfg.ResponseAction]);
        }
        if (cfg.Chat.Length > 0) NpcHelper.AddChat(Pid);
    }

    public override void OnUpdate(float deltaTime)
    {
        base.OnUpdate(deltaTime);
        if (!IsAwaited) npcPatroller?.OnUpdate(deltaTime);
        npcChat?.OnUpdate(deltaTime);
        ShowQuestMark();
    }

    /// <summary>Somebody is on the way to him with something: he ends his stride, and waits.</summary>
    bool IsAwaited => GameMgr.Instance.NpcMgr.QuestMgr.GetQuestStatus(NpcId).Second == QuestState.Finished
        || Controller.GuideController.Instance.GetCurrentGuideData() is { guideType: GoalKind.Talk } step && step.configId == NpcId;

    void ShowQuestMark()
    {
        var state = GameMgr.Instance.NpcMgr.QuestMgr.GetQuestList(NpcId) is [var first, ..] ? first.Second : QuestState.None;
        if (hudController is not { } hud || mark == state) return;
        mark = state;
        LuaUtils.CallLuaFunctionWithSelf("ShowQuestMark", hud, state switch { QuestState.Accept => "!", QuestState.Finished => "?", _ => "" });
    }

    public override void OnHit()
    {
        Response();
        GameDataMgr.Instance.MouseClickTargetId = Pid;
        NpcHelper.ShowNormalNpcDialog(NpcId);
    }

    void Response()
    {
        if (npcAction is { canResponse: true }) npcAction.Play(NpcAction.ActionType.ResponseAction);
    }

    public override void OnDead() => GameDataMgr.Instance.playerUnits.RemoveNpc(Pid);

    /// <summary>A chosen spirit goes on moving while nobody sees it.</summary>
    public void SelectLingNpc(bool isSelect) => ModelBox.OrNull()?.GetComponentInChildren<AnimationPlayer>()?.PosesUnseen = isSelect;
}
