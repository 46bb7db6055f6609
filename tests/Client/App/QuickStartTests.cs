using System.Threading.Tasks;
using Nerrin.Client.Tests.Net;

namespace Nerrin.Client.Tests.App;

/// <summary>The real program, as developers start it.</summary>
public sealed class QuickStartTests : WindowTests
{
    const string Quick = "--quick 23000104";

    [Fact]
    public async Task A_quick_start_uses_the_profiles_own_player_and_throws_nobody_out()
    {
        var mine = Start($"--profile mine {Quick}");
        await Until(mine, "(1) is in raid 23000104");
        // The other profile's player is new at first, and the same one the next time.
        for (var start = 0; start < 2; start++)
        {
            var work = Start($"--profile work {Quick}");
            Assert.Contains("(2) logged in", await Until(mine, "logged in"), StringComparison.Ordinal);
            await Until(mine, "(2) is in raid");
            work.Kill();
        }
    }
}
