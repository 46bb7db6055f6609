namespace JqClient.Utils;

/// <summary>
/// A class with one instance for the whole client, created when it is first used. Creating a second one is an error. When a client ends, <see
/// cref="Singletons"/> drops all these instances together.
/// </summary>
public abstract class Singleton<T> where T : Singleton<T>, new()
{
    static T? instance;

    protected Singleton()
    {
        if (instance != null) throw new Exception();
    }

    public static T Instance
    {
        get
        {
            if (instance != null) return instance;
            instance = new T();
            Singletons.OnReset(() => instance = null);
            return instance;
        }
    }
}

/// <summary>Owns everything that lives as long as one client: the managers, and other static state, which registers how to clear it.</summary>
public static class Singletons
{
    static readonly List<Action> resets = [];

    public static void OnReset(Action reset) => resets.Add(reset);

    /// <summary>Clears everything, the newest first. Tests call this between two clients.</summary>
    public static void Reset()
    {
        var all = resets.ToArray();
        resets.Clear();
        for (var i = all.Length - 1; i >= 0; i--) all[i]();
    }
}
