namespace Mox.Manager;

/// <summary>Actions that make managers forget the last player or place. If one action fails, the others still run.</summary>
sealed class Clearers(string ending)
{
    readonly List<Action> all = [];

    public void Add(Action forget) => all.Add(forget);

    public void Run()
    {
        foreach (var forget in all.ToArray())
        {
            try { forget(); }
            catch (Exception e) { Log.Error($"{forget.Method.DeclaringType?.Name} failed to forget the last {ending}", e); }
        }
    }
}
