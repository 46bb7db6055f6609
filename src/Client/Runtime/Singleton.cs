namespace JqClient.Utils;

/// <summary>
/// One instance for the whole client, made at the first use. A second construction is an error.
/// All instances belong to <see cref="Singletons"/>, which drops them together when a client ends.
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

/// <summary>Owns whatever lives as long as one client: managers, and other static state that registers how it is to be emptied.</summary>
public static class Singletons
{
    static readonly List<Action> resets = [];

    public static void OnReset(Action reset) => resets.Add(reset);

    /// <summary>Forgets everything, last made first. Tests call it between two clients.</summary>
    public static void Reset()
    {
        var all = resets.ToArray();
        resets.Clear();
        for (var i = all.Length - 1; i >= 0; i--) all[i]();
    }
}
