namespace JqClient.Utils;

// Searches trees of objects, and changes the materials of renderers.
public partial class BaseUnitUtils
{
    /// <summary>Calls back for an object and all below it, parents before their children.</summary>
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

    /// <summary>Compares the names of two materials, ignoring the " (Instance)" that the engine adds when it copies a material for one renderer.</summary>
    public static bool ContainsInstanceName(string name, string instanceName) =>
        instanceName == name || instanceName == name.Replace(" (Instance)", "", StringComparison.Ordinal);

    static int Find(Material[] materials, string name) => Array.FindIndex(materials, m => ContainsInstanceName(m.Name, name));

    public static bool CheckMaterialByName(Renderer targetRender, string MatName) => Find(targetRender.Materials, MatName) >= 0;

    public static void ReplaceMaterialByName(Renderer targetRender, string MatName, Material mat)
    {
        var materials = targetRender.Materials;
        if (Find(materials, MatName) is >= 0 and var at) materials[at] = mat;
        targetRender.Materials = materials;
    }

    public static void RemoveMaterialByName(Renderer targetRender, string MatName)
    {
        var materials = new List<Material>(targetRender.Materials);
        if (Find(targetRender.Materials, MatName) is >= 0 and var at) materials.RemoveAt(at);
        targetRender.Materials = [.. materials];
    }

    public static void AddMaterialToRender(Renderer targetRender, Material mat, bool addShared)
    {
        if (addShared) targetRender.SharedMaterials = [.. targetRender.SharedMaterials, mat];
        else targetRender.Materials = [.. targetRender.SharedMaterials, mat];
    }

    public static void AddMaterialToRenderFirst(Renderer targetRender, Material mat) =>
        targetRender.Materials = [mat, .. targetRender.Materials];

    public static void RemoveAllMaterial(Renderer targetRender) => targetRender.Materials = [];

    /// <summary>Removes a bone's joint, body and collider, and remembers them so that they can be restored.</summary>
    public static void ColliderSlotInit(Transform node) => ColliderSlotUtils.Record([node]);
}
