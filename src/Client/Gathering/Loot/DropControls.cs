using Mox.AI;

namespace Mox.Manager;

/// <param name="layer">The weight of kills beyond which it falls; of a boss's drop, how many bosses fell before.</param>
public sealed record DropInfo(uint templateId, int layer)
{
    /// <summary>The scripts let it fall.</summary>
    internal void Release(BaseUnit enemy, params object[] more)
    {
        if (GameDataMgr.Instance.DropManager is { } scripts)
            LuaUtils.CallLuaFunction("AddClientLoot", scripts, [templateId, enemy.Pid, enemy.LocalPosition, .. more]);
    }
}

/// <summary>Each kill adds weight, and releases the drops whose layer has been passed.</summary>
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

/// <summary>The first boss to fall leaves the drops of layer 0, the second those of layer 1.</summary>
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
        // The more there are, the wider they are strewn.
        foreach (var drop in due) drop.Release(enemy, MathF.Sqrt(due.Count));
        nowDropLayer++;
    }
}

/// <summary>Spreads the coins over the kills that are left, each with the same chance, and sums what is picked up.</summary>
public sealed class MoneyDropControl
{
    /// <summary>Coins yet to fall, and enemies yet to be killed.</summary>
    internal int dropEnemyNum, leftEnemyNum;
    float dropMoneyOnce;
    int nowPickMoney;
    DropInfo? coin;

    public int NowPickMoney => nowPickMoney;

    internal void Begin(int coins, int enemies, float value, uint item = 0) =>
        (dropEnemyNum, leftEnemyNum, dropMoneyOnce, nowPickMoney, coin) = (coins, enemies, value, 0, new DropInfo(item, 0));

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

    public void GetCoin() => nowPickMoney += (int)(dropMoneyOnce * Chance.Between(0.9f, 1.1f));
}
