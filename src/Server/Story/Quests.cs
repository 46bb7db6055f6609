using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

sealed record QuestHandedIn(Player Player, uint Quest);

sealed class Journal
{
    public sealed class Entry
    {
        public uint Id { get; set; }
        public bool IsHandedIn { get; set; }
        /// <summary>For each thing that the quest asks for, how much of it the player has done.</summary>
        public List<int> Counts { get; set; } = [];
    }

    public List<Entry> Quests { get; set; } = [];
    /// <summary>The day for which the daily quests count.</summary>
    public int Day { get; set; }
}

/// <summary>Accepts quests, counts what they ask for, and pays when they are handed in. After each change the client is sent all of the player's quests.</summary>
sealed class Quests : Feature
{
    const uint DailyType = 3;
    const int Working = 1, HandedIn = 2;

    static IEnumerable<uint> DailyRoots => DailyQuests.Roots.Where(id => QuestConfig.GetConfig(id) != null);

    public override void Start()
    {
        On<IdReq>(ClientRequestId.LOCAL_QUESTS, GoOn);
        Listen<EnemyKilled>(kill => Count(kill.Killer, QuestNeedType.KillEnemy, kill.Kind, 1));
        Listen<EnemyFell>(fall => Count(fall.Player, QuestNeedType.KillEnemy, fall.Kind, 1));
        Listen<HeroArrived>(arrival => Count(arrival.Player, QuestNeedType.Raid, arrival.Player.Raid.Id, 1));
        Listen<ResourceGathered>(gain =>
        {
            foreach (var (item, count) in gain.Items) Count(gain.Player, QuestNeedType.Counter, item, count);
        });
    }

    public override void FillLogin(Player player, LoginResponse reply) => reply.userQuestList = Describe(player);

    /// <summary>
    /// The player's quests, without the daily ones of other days. A finished daily quest stays until it is handed in, and then counts for that day.
    /// Until then, a finished chore also blocks the next one.
    /// </summary>
    Journal Of(Player player)
    {
        var journal = player.Account.Saved<Journal>();
        if (journal.Day == Today) return journal;
        journal.Day = Today;
        journal.Quests.RemoveAll(entry => QuestConfig.GetConfig(entry.Id) is { QuestType: DailyType } && (entry.IsHandedIn || !IsDone(entry)));
        if (!journal.Quests.Exists(entry => DailyRoots.Contains(entry.Id))) journal.Quests.RemoveAll(entry => entry.Id == QuestConfig.DailyGuideQuest);
        return journal;
    }

    static bool IsDone(Journal.Entry entry) => QuestNeeds.Of(QuestConfig.GetConfig(entry.Id)!).Select((need, i) => entry.Counts.ElementAtOrDefault(i) >= need.Wanted).All(met => met);

    /// <summary>Whether the player has done everything that the quest asks for, even if he hasn't handed it in yet.</summary>
    public bool HasFinished(Player player, uint quest) => Of(player).Quests.Find(entry => entry.Id == quest) is { } taken && (taken.IsHandedIn || IsDone(taken));

    /// <summary>Handles a request that names a quest, or something that a quest has told the player to work on.</summary>
    void GoOn(Player player, IdReq request)
    {
        if (QuestConfig.GetConfig((uint)request.id) is { } quest) Advance(player, quest);
        else Work(player, TargetNpcConfig.GetConfig((uint)request.id) ?? throw new Refusal(CONFIG_NOT_EXIST));
    }

    /// <summary>Accepts the quest, or hands it in if the player has it already.</summary>
    public void Advance(Player player, QuestConfig row)
    {
        var journal = Of(player);
        if (journal.Quests.Find(entry => entry.Id == row.Id) is { } taken) HandIn(player, row, taken);
        else Accept(player, row, journal);
        Tell(player);
    }

    void Accept(Player player, QuestConfig row, Journal journal)
    {
        Require(row.Status == 0 && !DailyRoots.Contains(row.Id), INVALID_OPERATION);
        Require(row.MinReceiveLevel <= player.Hero.level && player.Hero.level <= row.MaxReceiveLevel, INVALID_STATE);
        Require(row.PreviousQuest.All(id => journal.Quests.Exists(entry => entry.Id == id && entry.IsHandedIn)), INVALID_STATE);
        Require(!journal.Quests.Exists(entry => QuestConfig.GetConfig(entry.Id)?.ConflictQuest == row.Id), INVALID_STATE);
        // The guide's daily quest only stands for the one that is due today, so the player gets that.
        if (row.Id == QuestConfig.DailyGuideQuest && DailyRoots.ToArray() is { Length: > 0 } roots)
        {
            journal.Quests.Add(new() { Id = row.Id, IsHandedIn = true });
            row = QuestConfig.GetConfig(roots[Today % roots.Length])!;
        }
        // Enemies that the hero has just beaten in this place count towards the new quest.
        var beaten = Creatures.In(player.Place).OfType<Creature>().Where(creature => !creature.IsAlive && creature.Merits.HasHarmed(player.Uid)).ToArray();
        journal.Quests.Add(new()
        {
            Id = row.Id,
            Counts = [.. QuestNeeds.Of(row).Select(need => need.Type == QuestNeedType.KillEnemy ? (int)Math.Min(need.Wanted, beaten.Count(creature => creature.Kind == need.Id)) : 0)],
        });
        Get<Draughts>().Change(player, begins: row.AcceptAddBuff, row.AcceptBuffTime, ends: row.AcceptRemoveBuff);
        // Raids that the player has already visited count towards the new quest.
        foreach (var raid in player.Account.Saved<Journey>().Entered) Count(player, QuestNeedType.Raid, raid, 1);
    }

    /// <summary>Gives the player a quest that begins by itself, unless he already has it.</summary>
    public void Begin(Player player, uint quest)
    {
        var journal = Of(player);
        if (journal.Quests.Exists(entry => entry.Id == quest)) return;
        journal.Quests.Add(new() { Id = quest });
        Tell(player);
    }

    void HandIn(Player player, QuestConfig row, Journal.Entry entry)
    {
        Require(!entry.IsHandedIn && IsDone(entry), INVALID_STATE);
        var gift = row.GiftReward == 0 ? Goods.None : Goods.Of((int)row.GiftReward);
        Get<Bags>().Give(player, gift with { Exp = (int)row.ExpReward });
        entry.IsHandedIn = true;
        Get<Draughts>().Change(player, begins: row.SubmitAddBuff, row.SubmitBuffTime, ends: row.SubmitRemoveBuff);
        Announce(new QuestHandedIn(player, row.Id));
    }

    /// <summary>Counts that the player has worked on something that a quest sent him to.</summary>
    void Work(Player player, TargetNpcConfig target)
    {
        const float Leeway = 1;
        Require(Of(player).Quests.Exists(entry => !entry.IsHandedIn && QuestConfig.GetConfig(entry.Id)?.TargetNpcId.Contains(target.Id) == true), INVALID_STATE);
        Require(NormalNpcConfig.GetConfig(target.Id) is { } spot && spot.SceneID == player.Raid.SceneId
            && Vector2.Distance(player.Position, new(spot.MapX, spot.MapZ)) <= target.EffectRadius + Leeway, GATHER_DISTANCE_ERROR);
        Count(player, QuestNeedType.Counter, target.AcquireCounter, Math.Max(1, (int)target.AcquireCounterNumber));
    }

    void Count(Player player, QuestNeedType type, long target, int amount) => Note(player, type, target, count => count + amount);

    /// <summary>Raises the player's count in a quest to what friends have done together.</summary>
    public void Reach(Player player, uint counter, int done) => Note(player, QuestNeedType.Counter, counter, count => Math.Max(count, done));

    void Note(Player player, QuestNeedType type, long target, Func<int, int> counted)
    {
        var hasChanged = false;
        foreach (var entry in Of(player).Quests.Where(entry => !entry.IsHandedIn))
        {
            if (QuestConfig.GetConfig(entry.Id) is not { } row) continue;
            foreach (var (i, need) in QuestNeeds.Of(row).Index())
            {
                if (entry.Counts.Count <= i) entry.Counts.Add(0);
                if (need.Type != type || need.Id != target) continue;
                var before = entry.Counts[i];
                entry.Counts[i] = (int)Math.Min(need.Wanted, counted(before));
                hasChanged |= entry.Counts[i] != before;
            }
        }
        if (hasChanged) Tell(player);
    }

    public void Tell(Player player) => player.Send(ClientRequestId.LOCAL_QUESTS, Describe(player));

    /// <summary>
    /// The player's quests in the form that his client expects: a record for each thing that a quest asks for, and at least one for each quest. The
    /// guide's step has one too, once the player has made progress in it.
    /// </summary>
    UserQuestList Describe(Player player)
    {
        var list = new UserQuestList();
        foreach (var entry in Of(player).Quests)
        {
            if (QuestConfig.GetConfig(entry.Id) is not { } row) continue;
            for (var i = 0; i < Math.Max(1, QuestNeeds.Of(row).Count()); i++)
                list.userQuest.Add(new UserQuest { questId = (int)entry.Id, state = entry.IsHandedIn ? HandedIn : Working, amount = entry.Counts.ElementAtOrDefault(i) });
        }
        if (Guides.Progress(player) is { } step) list.userQuest.Add(step);
        return list;
    }
}
