/*
 * Drops three coins and a spark where the hero stands, through the server, and then follows both
 * in the client's scene and in the account. The coins have to become gold without entering the
 * bag, while the spark refuses a click at full health and goes once the hero has been hurt.
 */
extern alias server;
using Mox.Loot;
using Nerrin.Client.Tests.Combat;
using server::Nerrin.Server;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Gathering;

public sealed class PickupTests
{
    const int Coin = 1821, Spark = 1822;

    [Fact]
    public void A_coin_turns_into_gold_and_a_spark_waits_until_the_hero_is_hurt()
    {
        using var ring = new Ring();
        var game = ring.Game;
        var (gold, items) = ((long)game.Account("Saved.Bag.FreeGold")!, (string)game.Account("Saved.Bag.Items")!);
        var here = new Vector2(Hero.LocalPosition.X, Hero.LocalPosition.Z);
        game.OnServer((world, me) => world.Get<Loots>().Drop(me, [new(Coin, 3), new(Spark, 1)], here));
        game.Until("the gold", () => (long)game.Account("Saved.Bag.FreeGold")! == gold + 3);
        game.Play(4);
        Assert.Empty(Scenes.FindAll<DroppedItemGold>());
        var spark = Assert.Single(Scenes.FindAll<DroppedItemRecover>());
        game.Click(OnScreen(spark.itemObj!.Transform.Position));
        game.UntilText("You're at full health", seconds: 3);

        var hp = (int)game.Account("Hero.hp")!;
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 20));
        game.Until("the spark to be taken", () => Scenes.FindAll<DroppedItemRecover>().Count == 0);
        // The blow takes 20 but the net loss is 5, so the spark has to give back 15 as it goes.
        Assert.Equal(hp - 5, (int)game.Account("Hero.hp")!);
        Assert.Equal(items, (string)game.Account("Saved.Bag.Items")!);
    }
}
