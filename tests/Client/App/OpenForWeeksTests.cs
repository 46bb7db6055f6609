extern alias server;
using JqClient.Engine;
using Mox.Engine;
using Nerrin.Client.Tests.Combat;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.App;

public sealed class OpenForWeeksTests : IDisposable
{
    const uint Bert = 101;
    const int Wood = 1001, Berries = 1701;
    const double Weeks = 1000 * 3600;

    readonly double age = Clock.Age;

    public void Dispose() => Clock.Age = age;

    [Fact]
    public void In_a_game_left_open_for_weeks_everything_takes_as_long_as_in_its_first_hour()
    {
        var (fresh, old) = (Play(0), Play(Weeks));
        var slower = fresh.Zip(old).Where(pair => Math.Abs(pair.First.Seconds - pair.Second.Seconds) > 0.1).Select(pair => $"{pair.First} became {pair.Second}");
        Assert.Equal("", string.Join("; ", slower));
    }

    [Fact]
    public void A_creature_that_is_gone_leaves_no_sounds_behind()
    {
        using var ring = new Ring();
        var enemy = ring.Add(Ring.Shambler, 1.4f, thinks: true);
        bool Sounds() => AudioManager.Instance.ActionSoundInstance.Keys.Any(name => name.StartsWith($"{enemy.Pid}_", StringComparison.Ordinal));
        ring.Game.Until("its strike", Sounds);
        ring.Game.HoldUntil(Key.Space, "the hero to win", () => enemy.IsDead);
        ring.Game.Until("its body to go", () => enemy.IsDestroy);
        Assert.False(Sounds());
    }

    static List<(string What, double Seconds)> Play(double age)
    {
        Clock.Age = age;
        using var ring = new Ring();
        var game = ring.Game;
        LocalTime.Instance.Time = new(age);
        var took = new List<(string, double)>();

        Take("a fight", () =>
        {
            var enemy = ring.Add(Ring.Shambler, 4);
            game.HoldUntil(Key.Space, "the hero to win", () => enemy.IsDead);
            game.Until("its end", () => !FightManager.IsInFight);
        });
        Take("the way home", () => game.DieAndWake());
        Take("a conversation", () =>
        {
            game.TalkTo(Bert);
            game.ReadOn();
            game.Press(Key.Escape);
            game.Until("the end of the conversation", () => Scenes.Find("Dialog") == null);
        });
        Take("gathering", () =>
        {
            game.Approach("Berry bush");
            game.HoldUntil(Key.E, "berries", () => game.Ask((world, me) => world.Get<Bags>().Count(me, Berries)) > 0);
        });
        Take("building", () =>
        {
            game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(Wood, 3)));
            var pieces = Pieces();
            game.WalkTo(new Vector3(5.2f, 0, -10.6f));
            game.Press(Key.B);
            game.Grab(game.Reach("BuildList/Ware1"));
            game.MoveMouse(OnScreen(new Vector3(9, 0, -9)));
            game.Drop();
            game.Until("a floor", () => Pieces() > pieces);
        });
        return took;

        int Pieces() => game.Ask((_, me) => me.Account.Saved<House>().Pieces.Count);

        void Take(string what, Action deed)
        {
            double began = Clock.UnscaledTime;
            deed();
            took.Add((what, Clock.UnscaledTime - began));
        }
    }
}
