namespace Mox.Manager;

/// <summary>Those who have signed in to be emptied when something ends. One that fails costs only itself.</summary>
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
