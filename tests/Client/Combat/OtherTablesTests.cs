using Jq.ConfigGen;
using Mox.Engine;
using ZrServerScriptBase;
using static Nerrin.Client.Tests.Combat.Ring;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Combat;

/// <summary>Fights with tables that set what ours leave out, or leave out what ours set.</summary>
public sealed class OtherTablesTests : IDisposable
{
    readonly Ring ring = new();
    PlayedGame Game => ring.Game;

    public void Dispose() => ring.Dispose();

    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void Tab_finds_whoever_is_within_the_range_for_choosing(uint clickRange)
    {
        GameConfig.ClickCastRange = clickRange;
        var near = ring.Add(Shambler, GameConfig.SelectRange - 0.4f, 20);
        ring.Add(Shambler, GameConfig.SelectRange + 1, -20);
        for (var presses = 0; presses < 2; presses++)
        {
            Game.Press(Key.Tab);
            Game.Play(0.5);
            Assert.Equal(near.Pid, Data.MouseClickTargetId);
        }
    }
}
