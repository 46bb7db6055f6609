namespace JqClient.Utils;

// Object trees and the materials of renderers.
public partial class BaseUnitUtils
{
    /// <summary>Parents before their children.</summary>
    public static void ForEach(Transform top, Action<Transform> callback)
    {
        callback(top);
        for (var i = 0; i < top.ChildCount; i++) ForEach(top.GetChild(i), callback);
    }

    public static void ForEach(SceneObject top, Action<SceneObject> callback) => ForEach(top.Transform, t => callback(t.Object));

    public static List<Transform> GetAllChild(Transform top)
    {
        var all = new List<Transform>();
        ForEach(top, all.Add);
        return all;
    }

    public static List<SceneObject> GetAllChild(SceneObject top)
    {
        var all = new List<SceneObject>();
        ForEach(top, all.Add);
        return all;
    }

    /// <summary>A material made for one renderer carries " (Instance)" in its name, which doesn't count.</summary>
    public static bool ContainsInstanceName(string name, string instanceName) =>
        instanceName == name || instanceName == name.Replace(" (Instance)", "", StringComparison.Ordinal);
}
