extern alias server;
using System.IO;
using common;
using Mox.Network;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Net;

/// <summary>The examples in the READMEs do what they say.</summary>
public sealed class ReadmeTests : PlayedTests
{
    const int Wood = 1001;
    const ClientRequestId MakeWish = (ClientRequestId)950;

    [Fact]
    public void The_wishing_well_in_the_servers_README_grants_three_wishes()
    {
        game.Prepare("""{ "Saved": { "Bag": { "FreeGold": 100, "Items": "" } } }""");
        game.WalkIn();
        game.OnServer((world, _) => new Well { World = world }.Start());
        var answers = 0;
        for (var i = 0; i < 3; i++) Data.SendData(new IntInfo { value = Wood }, MakeWish, _ => answers++);
        game.Until("three answers", () => answers == 3);
        Data.SendData(new IntInfo { value = Wood }, MakeWish);
        game.UntilFault("Command Id: 950 Error Code: 1004 (950: ");
        Assert.Equal((3, 85), game.Ask((world, me) => (world.Get<Bags>().Count(me, Wood), Bags.Of(me).FreeGold)));
    }

    [Fact]
    public void The_README_shows_the_example_exactly_as_it_is_tested()
    {
        for (var folder = AppContext.BaseDirectory; folder != null; folder = Path.GetDirectoryName(folder))
        {
            if (!File.Exists(Path.Combine(folder, "Nerrin.slnx"))) continue;
            var tried = File.ReadAllText(Path.Combine(folder, "tests/Client/Net/WellExample.cs"));
            Assert.Contains(tried[(tried.IndexOf("README.md.\n", StringComparison.Ordinal) + 11)..], File.ReadAllText(Path.Combine(folder, "src/Server/README.md")));
        }
    }
}
