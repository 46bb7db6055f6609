extern alias server;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Combat;

public sealed class EntryTests : PlayedTests
{
    [Theory]
    [InlineData(0)]
    [InlineData(0.6)]
    public void Who_dies_while_he_still_enters_a_place_lies_there(double seconds)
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
