using System.Reflection;

namespace Nerrin.Engine;

public sealed partial class SceneObject
{
    /// <summary>The first component of that type or a type derived from it, or one that implements that interface. Null if there is none.</summary>
    public T? GetComponent<T>() where T : class
    {
        foreach (var c in components) if (c is T found) return found;
        return null;
    }

    public Component? GetComponent(Type type)
    {
        foreach (var c in components) if (type.IsInstanceOfType(c)) return c;
        return null;
    }

    public IEnumerable<T> GetComponents<T>() where T : class
    {
        foreach (var c in components) if (c is T found) yield return found;
    }

    /// <summary>
    /// The first component on the object itself or below it; parents come before their children. Inactive objects are left out unless asked for.
    /// </summary>
    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy) return null;
        if (GetComponent<T>() is { } own) return own;
        foreach (var child in Transform.Children)
            if (child.Object.GetComponentInChildren<T>(includeInactive) is { } found) return found;
        return null;
    }

    public List<T> GetComponentsInChildren<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        CollectComponents(found, includeInactive);
        return found;
    }

    public void CollectComponents<T>(List<T> into, bool includeInactive) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy) return;
        foreach (var c in components) if (c is T t) into.Add(t);
        for (var i = 0; i < Transform.ChildCount; i++) Transform.GetChild(i).Object.CollectComponents(into, includeInactive);
    }

    /// <summary>The first component on the object itself or on its parents, going upwards.</summary>
    public T? GetComponentInParent<T>() where T : class
    {
        for (Transform? t = Transform; t != null; t = t.Parent)
            if (t.Object.GetComponent<T>() is { } found) return found;
        return null;
    }

    /// <summary>
    /// Calls the public method of that name on every component that has one. If none has, nothing happens.
    /// A method without a parameter is called without the argument.
    /// </summary>
    public void SendMessage(string method, object? argument = null)
    {
        foreach (var c in components.ToArray())
        {
            if (c.IsDestroyed) continue;
            var m = MessageMethods.Find(c.GetType(), method);
            if (m != null) Lifecycle.Guard(c, method, receiver => m.Invoke(receiver, m.GetParameters().Length == 0 ? null : [argument]));
        }
    }

    /// <summary>Whether any component has that method.</summary>
    public bool Hears(string method) => components.Exists(c => MessageMethods.Find(c.GetType(), method) != null);

    static class MessageMethods
    {
        static readonly Dictionary<(Type, string), MethodInfo?> found = [];

        public static MethodInfo? Find(Type type, string name)
        {
            if (found.TryGetValue((type, name), out var known)) return known;
            MethodInfo? method = null;
            foreach (var m in type.GetMethods(BindingFlags.Public | BindingFlags.Instance))
                if (m.Name == name && m.GetParameters().Length <= 1) { method = m; break; }
            return found[(type, name)] = method;
        }
    }
}
