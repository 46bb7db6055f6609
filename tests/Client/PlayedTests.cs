namespace Nerrin.Client.Tests;

/// <summary>Each test has a game of its own, at the login screen.</summary>
public abstract class PlayedTests : IDisposable
{
    private protected readonly PlayedGame game = new();

    public virtual void Dispose()
    {
        game.Dispose();
        GC.SuppressFinalize(this);
    }
}
