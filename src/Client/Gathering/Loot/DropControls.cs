namespace Mox.Manager;

/// <summary>An item that a raid drops according to a plan.</summary>
/// <param name="layer">The item falls when the weights of all kills so far add up to more than
/// this. For the drop of a boss: how many bosses have to fall before.</param>
public sealed record DropInfo(uint templateId, int layer)
{
    /// <summary>Has the scripts drop the item where the enemy died. If the bag has no room for it, the server drops it like other loot.</summary>
    internal void Release(BaseUnit enemy, params object[] more)
    {
        if (Data.DropManager is { } scripts && DropMgr.Fits(new LootItem { ItemTemplateId = templateId, ItemCount = 1 }))
            LuaUtils.CallLuaFunction("AddClientLoot", scripts, [templateId, enemy.Pid, enemy.LocalPosition, .. more]);
    }
}

/// <summary>Adds up the weights of all kills, and drops each item as soon as the sum is greater than the item's layer.</summary>
public sealed class NormalDropControl
{
    public readonly List<DropInfo> dropInfos = [];
    int nowDropIndex, nowLayer;

    public static int compareDropInfo(DropInfo a, DropInfo b) => a.layer.CompareTo(b.layer);

    internal void Begin(List<DropInfo> drops)
    {
        dropInfos.Clear();
        dropInfos.AddRange(drops);
        dropInfos.Sort(compareDropInfo);
        nowDropIndex = nowLayer = 0;
    }

    public void EnemyDie(BaseUnit enemy, bool isBoss)
    {
        nowLayer += isBoss ? (int)GameConfig.BossLootWeight : 1;
        while (nowDropIndex < dropInfos.Count && dropInfos[nowDropIndex].layer < nowLayer) dropInfos[nowDropIndex++].Release(enemy);
    }
}

/// <summary>The first boss to die drops the items of layer 0, the second one those of layer 1, and so on.</summary>
public sealed class BossDropControl
{
    public readonly List<DropInfo> dropInfos = [];
    List<uint>? bossids;
    int nowDropLayer;

    internal void Begin(List<DropInfo> drops, List<uint> bosses)
    {
        dropInfos.Clear();
        dropInfos.AddRange(drops);
        (bossids, nowDropLayer) = (bosses, 0);
    }

    public bool IsBoss(uint id) => bossids?.Contains(id) == true;

    public void EnemyDie(BaseUnit enemy)
    {
        var due = dropInfos.FindAll(drop => drop.layer == nowDropLayer);
        // The more items fall at once, the farther apart they land.
        foreach (var drop in due) drop.Release(enemy, MathF.Sqrt(due.Count));
        nowDropLayer++;
    }
}

/// <summary>Spreads a raid's coins evenly at random over the remaining kills, and counts the coins that are picked up.</summary>
public sealed class MoneyDropControl
{
    /// <summary>How many coins are still to drop, and how many enemies are still to be killed.</summary>
    internal int dropEnemyNum, leftEnemyNum;
    float dropMoneyOnce;
    DropInfo? coin;

    public int NowPickMoney { get; private set; }

    internal void Begin(int coins, int enemies, float value, uint item = 0) =>
        (dropEnemyNum, leftEnemyNum, dropMoneyOnce, NowPickMoney, coin) = (coins, enemies, value, 0, new DropInfo(item, 0));

    public void EnemyDie(BaseUnit enemy, bool isBoss)
    {
        if (isBoss || dropEnemyNum == 0 || dropMoneyOnce == 0) return;
        if (Dice.Shared.Next(leftEnemyNum) < dropEnemyNum)
        {
            dropEnemyNum--;
            coin?.Release(enemy);
        }
        leftEnemyNum = Math.Max(0, leftEnemyNum - 1);
    }

    public void GetCoin() => NowPickMoney += (int)(dropMoneyOnce * Chance.Between(0.9f, 1.1f));
}
