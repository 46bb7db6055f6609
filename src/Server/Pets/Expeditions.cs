using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

sealed record PetSetOut(Player Player);

sealed class Outings
{
    /// <summary>The expeditions that have a pet in a slot, are under way, or wait to be collected.</summary>
    public List<UserPetQuestInfo> Tasks { get; init; } = [];

    /// <summary>How often expeditions have been recalled early on <see cref="RecallDay"/>, which counts from 1970.</summary>
    public int Recalls { get; set; }
    public int RecallDay { get; set; }
}

/// <summary>
/// Each pet goes on an expedition by itself. What happens and what it finds is drawn when it sets out; the client tells it bit by bit as the time
/// passes. The pet is away until its master collects what it has brought.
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
    /// Tells the client to remove all expeditions that the player doesn't have: after a lost connection it may still show some whose finds he has
    /// collected.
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
        var pet = Pets.Of(player) ?? throw new Refusal(INVALID_STATE);
        var tasks = Of(player).Tasks;
        var task = tasks.Find(task => task.questCfgId == id);
        switch ((PetTaskAction)action, task, more)
        {
            case (PetTaskAction.Join, null or { startTs: 0 }, [var kind, var slot]):
                Require(kind == pet.petId && slot >= 0 && slot < row.MaxPet, INVALID_REQUEST_DATA);
                var team = new UserPetQuestInfo { questCfgId = id };
                team.pet.AddRange(Enumerable.Range(0, (int)row.MaxPet).Select(place => place == slot ? kind : 0));
                tasks.Remove(task!);
                tasks.Add(team);
                Tell(player, Changed, team);
                break;
            case (PetTaskAction.Leave, { startTs: 0 }, [var slot]) when task.pet.ElementAtOrDefault(slot) != 0: Delete(player, task); break;
            case (PetTaskAction.Start, { startTs: 0 }, []): SetOut(player, pet, task, row); break;
            case (PetTaskAction.Recall, { startTs: not 0 }, []) when task.endTs > Millis: Recall(player, task); break;
            case (PetTaskAction.Collect, { startTs: not 0 }, []) when task.endTs <= Millis + 1000: Collect(player, task); break;
            default: throw new Refusal(INVALID_STATE);
        }
    }

    void SetOut(Player player, UserPet pet, UserPetQuestInfo task, PetTaskConfig row)
    {
        Require(pet.state != Pets.Away && task.pet.Contains(pet.petId), INVALID_STATE);
        Require(pet.hunger >= PetTaskRules.Effort, FOOD_NOT_ENOUGH);
        (task.startTs, task.endTs) = (Millis, Millis + row.Time * 1000L);
        task.extInfo.AddRange((row.TaskDescList ?? []).Select(PetTaskDescConfig.GetConfig).OfType<PetTaskDescConfig>().Select(DrawLine));
        var succeeds = World.Random.Next(100) < PetTaskRules.Chance(row, EnemyConfig.GetConfig((uint)pet.petId));
        task.suType = !succeeds ? Failure : World.Random.Next(Certain) < row.BigSuccessRatio ? Triumph : Success;
        if (succeeds) task.suRew.AddRange(Goods.Of(Loots.Yield((int)(task.suType == Triumph ? row.BigSuccessLootId : row.SuccessLootId))).Specs());
        pet.hunger -= PetTaskRules.Effort;
        Tell(player, Changed, task);
        Get<Pets>().SendAway(player);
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

    /// <summary>Ends an expedition early for gold. The player loses none of the finds.</summary>
    void Recall(Player player, UserPetQuestInfo task)
    {
        var outings = Of(player);
        Require(outings.Recalls < GameConfig.PetTaskCallBackMax, INVALID_OPERATION);
        var price = PetTaskRules.RecallPrice(outings.Recalls, (task.endTs - Now.ToUnixTimeMilliseconds()) / 1000.0);
        Get<Bags>().Pay(player, new() { Gold = price });
        (outings.Recalls, outings.RecallDay) = (outings.Recalls + 1, Seconds / Day);
        // The end is set a second back, since the client's clock may be behind.
        (task.endTs, task.goldFinish) = (Millis - 1000, price);
        Tell(player, Changed, task);
    }

    void Collect(Player player, UserPetQuestInfo task)
    {
        Get<Bags>().Give(player, Goods.Of(task.suRew.Concat(task.extInfo.Select(line => line.item).OfType<ItemSpec>())));
        Delete(player, task);
        Get<Pets>().CallBack(player, task.pet.Find(kind => kind != 0));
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
