using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

sealed record PetSetOut(Player Player);

sealed class Outings
{
    /// <summary>The expeditions that have a pet assigned, are under way, or are waiting to be collected.</summary>
    public List<UserPetQuestInfo> Tasks { get; init; } = [];

    /// <summary>How many expeditions were recalled early on <see cref="RecallDay"/>, which is counted in days from 1970.</summary>
    public int Recalls { get; set; }
    public int RecallDay { get; set; }
}

/// <summary>
/// Sends pets on expeditions. The first one leads the others, and each earns a reward. The events and finds are drawn when they set out, and the client
/// reveals them bit by bit. The pets are away until their master collects what they have found.
/// </summary>
sealed class Expeditions : Feature
{
    const int Changed = 1, Deleted = 2;
    const int Failure = 0, Success = 1, Triumph = 2;
    const int Day = 86400;

    /// <summary>The tables give the chance of a triumph in ten-thousandths.</summary>
    const int Certain = 10000;

    long Millis => Seconds * 1000L;

    public override void Start() => On<IntArrayInfo>(ClientRequestId.PET_QUEST, Act);

    /// <summary>
    /// Tells the client to remove all expeditions that the player doesn't have. After a lost connection, it may still show some that he has already collected.
    /// </summary>
    public override void AfterLogin(Player player)
    {
        var tasks = Of(player).Tasks;
        var all = Enumerable.Range(0, PetTaskConfig.count).Select(row => (int)ConfigLoader.GetPetTaskConfigByIndex(row).Id);
        Tell(player, Deleted, all.Except(tasks.Select(task => task.questCfgId)).Select(id => new UserPetQuestInfo { questCfgId = id }));
        if (tasks.Count > 0) Tell(player, Changed, tasks);
    }

    /// <summary>Whether a pet is on an expedition, or waits for its finds to be collected.</summary>
    public static bool IsAway(Player player) => player.Account.Saved<Outings>().Tasks.Exists(task => task.startTs != 0);

    Outings Of(Player player)
    {
        var outings = player.Account.Saved<Outings>();
        if (outings.Recalls > 0 && outings.RecallDay != Seconds / Day) outings.Recalls = 0;
        return outings;
    }

    void Act(Player player, IntArrayInfo request)
    {
        if (request.array.ToArray() is not [var action, var id, .. var more]) throw new Refusal(INVALID_REQUEST_DATA);
        if (PetTaskConfig.GetConfig((uint)id) is not { IsOpen: true } row) throw new Refusal(CONFIG_NOT_EXIST);
        var tasks = Of(player).Tasks;
        var task = tasks.Find(task => task.questCfgId == id);
        switch ((PetTaskAction)action, task, more)
        {
            case (PetTaskAction.Join, null or { startTs: 0 }, [var kind, var slot]):
                Require(slot >= 0 && slot < row.MaxPet && Pets.AtHome(player).Any(one => one.petId == kind), INVALID_REQUEST_DATA);
                if (task == null) tasks.Add(task = new UserPetQuestInfo { questCfgId = id });
                var others = task.pet.Select(other => other == kind ? 0 : other).ToArray();
                Seat(player, task, Enumerable.Range(0, (int)row.MaxPet).Select(place => place == slot ? kind : others.ElementAtOrDefault(place)));
                break;
            case (PetTaskAction.Leave, { startTs: 0 }, [var slot]) when task.pet.ElementAtOrDefault(slot) != 0:
                Seat(player, task, task.pet.Select((other, place) => place == slot ? 0 : other));
                break;
            case (PetTaskAction.Start, { startTs: 0 }, []): SetOut(player, task, row); break;
            case (PetTaskAction.Recall, { startTs: not 0 }, []) when task.endTs > Millis: Recall(player, task); break;
            case (PetTaskAction.Collect, { startTs: not 0 }, []) when task.endTs <= Millis + 1000: Collect(player, task); break;
            default: throw new Refusal(INVALID_STATE);
        }
    }

    /// <summary>Changes which pets go on an expedition. Without any, the expedition is dropped.</summary>
    void Seat(Player player, UserPetQuestInfo task, IEnumerable<int> team)
    {
        var slots = team.ToList();
        task.pet.Clear();
        task.pet.AddRange(slots);
        if (slots.TrueForAll(kind => kind == 0)) Delete(player, task);
        else Tell(player, Changed, task);
    }

    void SetOut(Player player, UserPetQuestInfo task, PetTaskConfig row)
    {
        // A pet that has left on another expedition in the meantime doesn't come along.
        var team = task.pet.Select(kind => Pets.AtHome(player).FirstOrDefault(one => one.petId == kind)).OfType<UserPet>().ToList();
        Require(team.Count > 0, INVALID_STATE);
        Require(team.TrueForAll(one => one.hunger >= PetTaskRules.Effort), FOOD_NOT_ENOUGH);
        for (var slot = 0; slot < task.pet.Count; slot++) task.pet[slot] = team.ElementAtOrDefault(slot)?.petId ?? 0;
        (task.startTs, task.endTs) = (Millis, Millis + row.Time * 1000L);
        task.extInfo.AddRange((row.TaskDescList ?? []).Select(PetTaskDescConfig.GetConfig).OfType<PetTaskDescConfig>().Select(DrawLine));
        var succeeds = World.Random.Next(100) < PetTaskRules.Chance(row, EnemyConfig.GetConfig((uint)team[0].petId));
        task.suType = !succeeds ? Failure : World.Random.Next(Certain) < row.BigSuccessRatio ? Triumph : Success;
        foreach (var one in team)
        {
            if (succeeds) task.suRew.AddRange(Goods.Of(Loots.Yield((int)(task.suType == Triumph ? row.BigSuccessLootId : row.SuccessLootId))).Specs());
            one.hunger -= PetTaskRules.Effort;
        }
        Tell(player, Changed, task);
        foreach (var one in team) Get<Pets>().SendAway(player, one);
        Announce(new PetSetOut(player));
    }

    UserPetQuestExtInfo DrawLine(PetTaskDescConfig row)
    {
        var finds = Goods.Of(Loots.Yield((int)row.LootId)).Specs().ToList();
        var find = finds.Count == 0 ? null : finds[World.Random.Next(finds.Count)];
        return new UserPetQuestExtInfo
        {
            extInfoCfgId = (int)row.Id, item = find, index = World.Random.Next((find == null ? row.RollStory : row.RollStoryReward)?.Length ?? 0),
            skipTime = World.Random.Next((int)row.RollTimeMin, (int)row.RollTimeMax + 1) * 1000L,
        };
    }

    /// <summary>Ends an expedition early for gold. The player still gets all the finds.</summary>
    void Recall(Player player, UserPetQuestInfo task)
    {
        var outings = Of(player);
        Require(outings.Recalls < GameConfig.PetTaskCallBackMax, INVALID_OPERATION);
        var price = PetTaskRules.RecallPrice(outings.Recalls, (task.endTs - Now.ToUnixTimeMilliseconds()) / 1000.0);
        Get<Bags>().Pay(player, new() { Gold = price });
        (outings.Recalls, outings.RecallDay) = (outings.Recalls + 1, Seconds / Day);
        // The end is set a second in the past, since the client's clock may be behind.
        (task.endTs, task.goldFinish) = (Millis - 1000, price);
        Tell(player, Changed, task);
    }

    void Collect(Player player, UserPetQuestInfo task)
    {
        Get<Bags>().Give(player, Goods.Of(task.suRew.Concat(task.extInfo.Select(line => line.item).OfType<ItemSpec>())));
        Delete(player, task);
        // The last pet to return stays with the player, so the one from the first slot returns last.
        foreach (var kind in task.pet.AsEnumerable().Reverse()) Get<Pets>().CallBack(player, kind);
    }

    void Delete(Player player, UserPetQuestInfo task)
    {
        Of(player).Tasks.Remove(task);
        Tell(player, Deleted, task);
    }

    void Tell(Player player, int what, params IEnumerable<UserPetQuestInfo> tasks)
    {
        var push = new UserPetQuestInfoList { state = what, rcTime = Of(player).Recalls };
        push.info.AddRange(tasks);
        player.Send(ServerPushId.SYNC_PET_QUEST, push);
    }
}
