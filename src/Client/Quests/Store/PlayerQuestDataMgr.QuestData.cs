using static Jq.Game.QuestStateC;

namespace Mox.Manager;

partial class PlayerQuestDataMgr
{
    /// <summary>The state of one quest. A change may also affect the quests that follow this one or conflict with it.</summary>
    public sealed class QuestData(PlayerQuestDataMgr store, QuestConfig row)
    {
        QuestStateC state;

        public readonly uint questId = row.Id;
        /// <summary>The quests that can begin only after this one.</summary>
        public readonly List<uint> nextQuests = [];
        /// <summary>The player's progress with the quest. Null unless he can accept it, is working on it, or has finished it.</summary>
        public QuestWorkingInfo? questInfo;

        internal QuestConfig Row => row;

        public QuestStateC State { get => state; set => ChangeState(value); }

        public int PreQuestFinishNum
        {
            get;
            set
            {
                if (field == value) return;
                field = value;
                CheckCanAccept();
            }
        }

        public bool IsLevelCanAccept
        {
            get;
            set
            {
                if (field == value) return;
                field = value;
                CheckCanAccept();
            }
        }

        public void CheckCanAccept()
        {
            if (state is not (NeedCheckAccept or UnAcceptable or Acceptable)) return;
            // The server itself gives the player the first quest of a daily series, so he can't accept it here.
            var isHandedOut = row.QuestType == QuestUtils.DailyType && QuestUtils.IsDailyLineQuestRoot(questId);
            ChangeState(PreQuestFinishNum >= row.PreviousQuest.Length && IsLevelCanAccept && !isHandedOut ? Acceptable : UnAcceptable);
        }

        public void ChangeState(QuestStateC newState)
        {
            var old = state;
            if (newState == old || old == Noavailable) return;
            if (newState == Commited || old == Commited)
                foreach (var next in nextQuests) store.questDatas[next].PreQuestFinishNum += newState == Commited ? 1 : -1;
            state = newState;
            SettleConflict();
            if (newState == NeedCheckAccept)
            {
                // The NPCs have to be told now that the quest is no longer running, since CheckCanAccept may change its state once more.
                if (old == Working) GameMgr.Instance.NpcMgr.QuestMgr.OnQuestStateChange(questId, old, newState);
                CheckCanAccept();
                return;
            }
            KeepWorkingInfo(old, newState);
            GameMgr.Instance.NpcMgr.QuestMgr.OnQuestStateChange(questId, old, newState);
            if (!store.isInRefrshInfo && state == newState) CheckAutoProcess();
        }

        void SettleConflict()
        {
            if (store.Find(row.ConflictQuest) is not { } rival) return;
            if ((state & QuestHasAccept) != 0) rival.State = ConflictQuest;
            else if (rival is { State: ConflictQuest, Row.Status: 0 }) rival.State = NeedCheckAccept;
        }

        void KeepWorkingInfo(QuestStateC old, QuestStateC newState)
        {
            if ((newState & ShowQuestWorking) == 0)
            {
                questInfo?.OnDestroy();
                questInfo = null;
            }
            else if (questInfo != null) questInfo.OnStateChange(old, newState);
            else (questInfo = new QuestWorkingInfo()).OnInit(questId);
        }

        /// <summary>Opens the quest's dialogue, if its row says that this doesn't need a tap on the NPC.</summary>
        public void CheckAutoProcess()
        {
            if (state == Commited)
            {
                if (store.Find(row.FollowingQuest) is { State: Acceptable, Row: { RemoteAccpetAbled: 0 or 1 } next } && next.ReceiveNPC == row.SubmitNPC)
                    GuiUtils.ShowDialogWhenCalm(next.ReceiveString);
            }
            else if (state == Finish && row.RemoteSumibtAbled == DialogByItself) GuiUtils.ShowDialogWhenCalm(row.SubmitString);
            else if (state == Finish && row.RemoteSumibtAbled == ByItself) store.ToCommitQuest(questId);
            else if (state == Acceptable && row.RemoteAccpetAbled == DialogByItself) GuiUtils.ShowDialogWhenCalm(row.ReceiveString);
            else if (state == Acceptable && row.RemoteAccpetAbled == ByItself) store.ToAcceptQuest(questId);
        }
    }
}
