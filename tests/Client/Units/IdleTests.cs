using Nerrin.Client.Tests.Combat;

namespace Nerrin.Client.Tests.Units;

public sealed class IdleTests : IDisposable
{
    const uint Sniff = 7701, Wolf = 10702003;

    readonly Ring ring = new();
    public void Dispose() => ring.Dispose();

    [Fact]
    public void An_idle_wolf_sniffs_around_now_and_then()
    {
        var wolf = ring.Add(Wolf, 6);
        bool Sniffs() => wolf.AnimationControl.MainAnimation!.CheckIsPlay(Sniff);
        ring.Game.Play(4);
        Assert.False(Sniffs());
        ring.Game.Until("the first sniff", Sniffs, 4);
        ring.Game.Until("its end", () => !Sniffs(), 3);
        ring.Game.Until("the second sniff", Sniffs, 8);
    }
}
