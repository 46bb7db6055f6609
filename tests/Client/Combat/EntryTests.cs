extern alias server;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Combat;

public sealed class EntryTests : PlayedTests
{
    [Theory]
    [InlineData(0)]
    [InlineData(0.6)]
    public void Dying_while_entering_a_place_leaves_the_hero_lying_there(double seconds)
    {
        game.Prepare("""{ "RaidId": 23000201 }""");
        game.LogIn();
        game.UntilHome();
        game.Play(seconds);
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        game.Find("Death/Revive");
        game.Play(4);
        Assert.InRange(Driver.Hero.ModelSlot!.head!.Position.Y, -0.2f, 0.8f);
    }
}
