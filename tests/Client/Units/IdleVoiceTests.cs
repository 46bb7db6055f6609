using Mox.Engine;

namespace Nerrin.Client.Tests.Units;

public sealed class IdleVoiceTests
{
    [Fact]
    public void A_hero_who_stands_around_at_home_says_something()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        for (var second = 0; second < 45 && !HasSpoken(); second++) game.Play(1);
        Assert.True(HasSpoken());

        static bool HasSpoken() => AudioManager.Instance.PlayerSoundInstance.ContainsKey("voice_relaxation_0");
    }
}
