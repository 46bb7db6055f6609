using Mox.Spawn;

namespace Mox.Units.Npc;

/// <summary>An NPC who lives in the scene: he walks his route or stays where he is, and speaks to heroes who come near.</summary>
public class NormalNpc(ClientUnitData data, UnitStateMachine usm) : BaseNpc(data, NpcClientType.Normal, usm)
{
    public readonly NormalNpcConfig? cfg = NormalNpcConfig.GetConfig(data.SubType);
    public NpcAction? npcAction;
    /// <summary>If the NPC is one of the player's spirits: the spirit's number, and the place where it stands.</summary>
    public ulong lingInstanceId;
    public LingSpawnPosition? lingSpawn;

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
        if (!IsAwaited) npcPatroller?.OnUpdate(Math.Min(deltaTime, LongestStep));
        npcChat?.OnUpdate(deltaTime);
        ShowQuestMark();
    }

    /// <summary>Whether the player is about to come to this NPC, to hand in a quest or to talk. The NPC then stops and waits.</summary>
    bool IsAwaited => GameMgr.Instance.NpcMgr.QuestMgr.GetQuestStatus(NpcId).Second == QuestState.Finished
        || Controller.GuideController.Instance.GetCurrentGuideData() is { guideType: GoalKind.Talk } step && step.configId == NpcId;

    /// <summary>Whether the NPC has a quest for the player, or a reward.</summary>
    internal bool HasNews => mark is QuestState.Accept or QuestState.Finished;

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
        CurrentTarget.Choose(Pid);
        NpcHelper.ShowNormalNpcDialog(NpcId);
    }

    internal override Refusal? Objection(PlayerUnit hero) => base.Objection(hero) ?? FightManager.ObjectionToTalk;

    void Response()
    {
        if (npcAction is { canResponse: true }) npcAction.Play(NpcAction.ActionType.ResponseAction);
    }

    public override void OnDead() => MapUnitsManager.Remove(Pid);

    /// <summary>Animates a selected spirit even while no camera sees it. Other models that no camera sees aren't animated.</summary>
    public void SelectLingNpc(bool isSelect) => ModelBox.OrNull()?.GetComponentInChildren<AnimationPlayer>()?.PosesUnseen = isSelect;
}
