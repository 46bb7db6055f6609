namespace Nerrin.Engine;

public static partial class Scenes
{
    /// <summary>
    /// Replaces the open scene at the start of the next frame. First its objects are destroyed, except those that are kept, and then the new ones
    /// wake. The template's children become the objects at the top of the scene.
    /// </summary>
    public static LoadHandle Open(SceneObject template, string name)
    {
        var handle = new LoadHandle(name);
        MainThread.Post(() =>
        {
            Clear();
            Current = name;
            var holder = template.Clone(parent: null, awake: false);
            SceneObject.WakeTogether(() =>
            {
                foreach (var child in new List<Transform>(holder.Transform.Children)) child.SetParent(null, keepWorld: false);
            });
            holder.DestroyNow();
            handle.Finish(template);
        });
        return handle;
    }
}
