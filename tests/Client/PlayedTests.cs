namespace Nerrin.Client.Tests;

/// <summary>Gives each test its own game, at the login screen.</summary>
public abstract class PlayedTests : IDisposable
{
    private protected readonly PlayedGame game = new();

    public virtual void Dispose()
    {
        game.Dispose();
        GC.SuppressFinalize(this);
    }
}
