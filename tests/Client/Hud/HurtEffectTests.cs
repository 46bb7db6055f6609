using Mox.GUI;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Hud;

public sealed class HurtEffectTests : PlayedTests
{
    /// <summary>More than three flashes in a second can cause a seizure in people with photosensitive epilepsy.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(0.2f, false)]
    public void Many_hits_flash_the_edge_of_the_screen_at_most_three_times_a_second(float health, bool brightens)
    {
        const int Seconds = 3;
        const double BetweenHits = 0.18;
        game.WalkIn();
        Hero.ClientData.Hp = (uint)(Hero.ClientData.MaxHp * health);
        game.Play(1);
        var edge = GuiMgr.Instance.hurtEffectPanel!;
        var (flashes, before) = (0, edge.hpHurt!.Value);
        double start = Clock.UnscaledTime, nextHit = start;
        while (Clock.UnscaledTime < start + Seconds)
        {
            if (Clock.UnscaledTime >= nextHit)
            {
                edge.ShowHurtEffect();
                nextHit += BetweenHits;
            }
            game.Frame();
            var now = edge.hpHurt.Value;
            // A flash appears at once; the pulse of low health begins again from nothing.
            if (brightens ? now > before + 0.1f : now < before - 0.1f) flashes++;
            before = now;
        }
        Assert.InRange(flashes, 1, 3 * Seconds);
    }
}
