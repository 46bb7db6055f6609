using System.Collections.Generic;
using System.Linq;
using Jq.ConfigGen;
using loot;
using Mox.Network;

namespace Nerrin.Server;

/// <summary>
/// Where a player is alone, every second kill yields the next thing of the raid's "LootList". His client knows the plan and shows
/// them falling without asking; the server counts the same kills, and puts them into the bag.
/// </summary>
sealed class PlannedDrops : Feature
{
    const int KillsApart = 2;

    sealed class Progress
    {
        public int Kills;
        public List<PlannedDrop> Left = [];
    }

    public override void Start() => Listen<EnemyKilled>(kill =>
    {
        kill.Killer.Note<Progress>().Kills++;
        Settle(kill.Killer);
    });

    public override void AfterReady(Player player)
    {
        if (player.Place.Raid.Shared || RaidConfig.GetConfig((uint)player.Place.Raid.Id) is not { LootList: [_, ..] list }) return;
        var plan = new DropPlan();
        plan.normal.AddRange(list.SelectMany((loot, i) =>
            Loots.Yield((int)loot).Select(entry => new PlannedDrop { itemId = entry.Item, layer = (i + 1) * KillsApart - 1 })));
        player.Note<Progress>().Left = [.. plan.normal];
        player.Send(ServerPushId.SYNC_DROP_PLAN, plan);
    }

    public override void Leave(Player player)
    {
        Settle(player);
        player.Forget<Progress>();
    }

    /// <summary>What finds no room is tried again later.</summary>
    void Settle(Player player)
    {
        var progress = player.Note<Progress>();
        foreach (var due in progress.Left.FindAll(drop => drop.layer < progress.Kills))
            if (Loots.TryGive(Get<Bags>(), player, Goods.Of(due.itemId))) progress.Left.Remove(due);
    }
}
