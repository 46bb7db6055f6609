extern alias server;
using Mox.GUI;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Combinations;

/// <summary>
/// Ways to get something or pay for it with a button, and what may get in the way. Either the trade happens completely, or nothing happens and the player can see
/// why. What "completely" means is found by playing every trade once undisturbed.
/// </summary>
public sealed class TradeTests
{
    /// <param name="At">The state in which the trade is possible: see <see cref="State"/>.</param>
    /// <param name="Button">What is pressed in the end.</param>
    /// <param name="Before">What is clicked before that; "#" stands for the number of the slot with the berries.</param>
    sealed record Trade(string Name, string At, string Button, params string[] Before);

    static readonly Trade[] trades =
    [
        new("feeds the dog", "at the dog's pack", "Pet/Feed", "Pet/Carried/Slot#"),
        new("refuels", "at the motorbike's window", "Motor/Feed"),
        new("takes what he has bought", "in the shop", "Shop/Entry1/Buy", "Shop/Tabs/Supplies"),
        new("buys", "in the shop", "MessageBox/Yes", "Shop/Tabs/Building", "Shop/Entry1/Buy"),
        new("barters", "in the shop", "Shop/Entry1/Buy", "Shop/Tabs/Barter"),
        new("learns", "in the recipes", "Recipes/Main", "Recipes/Clothing", "Recipes/Entry2"),
        new("makes", "in the recipes", "Recipes/Main", "Recipes/Clothing", "Recipes/Entry1"),
        new("takes one thing", "at a crate", "Crate/Slot1"),
        new("takes all", "at a crate", "Crate/TakeAll"),
        new("puts all away", "at a chest", "Chest/Carried/All"),
        new("takes all back", "at a chest", "Chest/Kept/All"),
        new("eats", "in the bag", "Bag/Main", "Bag/List/Slot#"),
        new("throws away", "in the bag", "MessageBox/Yes", "Bag/List/Slot#", "Bag/Throw"),
    ];

    sealed record Outcome(Dictionary<string, int> Change, bool IsExplained)
    {
        public override string ToString() => Change.Count == 0 ? "nothing" : string.Join(" ", Change.Select(item => $"{item.Key}:{item.Value:+0;-0}"));
    }

    const int Berries = 1701, Stone = 1002;
    /// <summary>What the player has before each trade, besides his tools.</summary>
    static readonly Goods stock = Goods.Of(new ItemCount[] { new(Berries, 8), new(1702, 20), new(1001, 20) });

    const uint LoadOfTimber = 6205;

    const string Stalled = "three clicks on a stalled connection", NoPings = "a double click on a server without pings";

    static List<Outcome>? unhindered;

    [Theory]
    [InlineData("a double click")]
    [InlineData(Stalled)]
    [InlineData(NoPings)]
    [InlineData("a full bag")]
    [InlineData("one too few")]
    [InlineData("a disconnection")]
    [InlineData("the window closes")]
    public void A_trade_happens_completely_or_not_at_all(string hindrance)
    {
        unhindered ??= PlayAll("");
        var wrong = from entry in trades.Zip(unhindered, PlayAll(hindrance))
                    where !IsSound(entry.First, entry.Second.Change, entry.Third, hindrance)
                    select $"the hero {entry.First.Name}: {entry.Third} instead of {entry.Second}{(entry.Third.IsExplained ? "" : ", without an explanation")}";
        Assert.Equal("", string.Join("\n", wrong));
    }

    static bool IsSound(Trade trade, Dictionary<string, int> deal, Outcome outcome, string hindrance)
    {
        bool Is(int times) => outcome.Change.Count == deal.Count && deal.All(item => outcome.Change.GetValueOrDefault(item.Key) == item.Value * times);
        if (Is(1)) return true;
        // Nothing else that costs something may happen again. After something free, the next entry of the list may follow.
        if (hindrance is Stalled or NoPings) return trade.Button.EndsWith("/Feed", StringComparison.Ordinal) && (Is(2) || Is(3)) || deal.Count > 0 && deal.Concat(outcome.Change).All(item => item.Value > 0);
        // A player who clicks twice may mean it. After something free, the next entry of the list may also follow.
        if (hindrance == "a double click") return Is(2) || deal.Count > 0 && deal.Concat(outcome.Change).All(item => item.Value > 0);
        // Things without a price may come in part: the rest stays where it is.
        var isPart = outcome.Change.All(item => item.Value > 0 && deal.GetValueOrDefault(item.Key) == item.Value);
        return isPart && (outcome.IsExplained || hindrance == "a disconnection");
    }

    static List<Outcome> PlayAll(string hindrance)
    {
        using var game = new PlayedGame();
        game.Prepare(Row.Account.Replace("#", $"{Jq.ConfigGen.RaidConfig.Home}", StringComparison.Ordinal));
        game.Server.IsPlain = hindrance == NoPings;
        game.WalkIn();
        game.OnServer((world, me) =>
        {
            world.Get<server::Nerrin.Server.Shop>().Deliver(me.Account, server::Jq.ConfigGen.ExchangeConfig.GetConfig(LoadOfTimber)!);
            Counter.Tell(me);
        });
        game.Play(1);
        var entrance = Driver.Hero.LocalPosition;
        return [.. trades.Select((trade, i) =>
        {
            game.StandAt(entrance);
            game.OnServer((world, me) => Restock(world.Get<Bags>(), me));
            var outcome = Play(game, trade, hindrance, unhindered?[i].Change);
            for (var tries = 0; tries < 8 && WindowCover.Shows; tries++)
            {
                game.Press(Key.Escape);
                game.Play(0.6);
            }
            return outcome;
        })];
    }

    static Outcome Play(PlayedGame game, Trade trade, string hindrance, Dictionary<string, int>? deal)
    {
        var state = State.All.Single(state => state.Name == trade.At);
        state.Begin(game);
        game.Until($"the hero to be {state}", () => state.Lasts);
        foreach (var button in trade.Before)
            game.Click(button.Replace("#", $"{Mox.Game.PlayerItemManager.Instance.PackItems.FindIndex(stack => stack.m_ItemID == Berries) + 1}", StringComparison.Ordinal));
        var at = game.Reach(trade.Button);
        if (hindrance == "a full bag") game.OnServer((world, me) => Fill(world.Get<Bags>(), me));
        if (hindrance == "one too few") game.OnServer((world, me) => TakeAway(world.Get<Bags>(), me, deal!));
        game.Play(0.5);
        var (before, isDull) = (Possessions.Of(game), Scenes.Find(trade.Button)?.GetComponent<Button>() is { Usable: false });
        using var sight = new Sight();
        if (hindrance == Stalled) game.Line.Stall(2);
        if (hindrance == NoPings) game.Line.Delay(100);
        game.Click(at);
        game.Play(0.1);
        if (hindrance is "a double click" or NoPings) game.Click(at);
        if (hindrance == Stalled) ClickOn(game, at);
        if (hindrance == "a disconnection") game.LogInAgain();
        if (hindrance == "the window closes") game.Press(Key.Escape);
        game.Play(1.5);
        game.TakeFaults();
        var after = Possessions.Of(game);
        var change = before.Keys.Union(after.Keys).ToDictionary(item => item, item => after.GetValueOrDefault(item) - before.GetValueOrDefault(item));
        return new(change.Where(item => item.Value != 0).ToDictionary(), isDull || sight.IsTold);
    }

    /// <summary>Clicks twice, as players do when the first click shows nothing.</summary>
    static void ClickOn(PlayedGame game, Vector2 at)
    {
        for (var times = 0; times < 2; times++)
        {
            game.Play(0.8);
            game.Click(at);
        }
        game.Play(1);
    }

    static void Restock(Bags bags, Player me)
    {
        bags.Pay(me, Goods.Of(Stone, bags.Count(me, Stone)));
        foreach (var (item, count) in stock.Items) bags.Give(me, Goods.Of(item, Math.Max(0, count - bags.Count(me, item))));
        bags.Give(me, new Goods { Gold = Math.Max(0, 150 - Bags.Of(me).FreeGold) });
    }

    static void Fill(Bags bags, Player me)
    {
        while (bags.Fits(me, Goods.Of(Stone, 100))) bags.Give(me, Goods.Of(Stone, 100));
    }

    /// <summary>Leaves the player one less than the price of everything he pays with.</summary>
    static void TakeAway(Bags bags, Player me, Dictionary<string, int> deal)
    {
        if (!deal.Values.Any(count => count > 0) && !deal.ContainsKey("gold")) return;
        foreach (var (thing, count) in deal.Where(item => item.Value < 0))
        {
            if (!int.TryParse(thing, System.Globalization.CultureInfo.InvariantCulture, out var item)) bags.Pay(me, new Goods { Gold = Bags.Of(me).FreeGold + count + 1 });
            else bags.Pay(me, Goods.Of(item, bags.Count(me, item) + count + 1));
        }
    }
}
