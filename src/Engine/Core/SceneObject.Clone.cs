using System.Collections;

namespace Nerrin.Engine;

public sealed partial class SceneObject
{
    /// <summary>
    /// A copy of the object with everything below it. References to parts of the original become references to the same parts of the copy. This works
    /// for templates and for objects in the scene. If the copy is active, it wakes at the end of this call.
    /// </summary>
    public SceneObject Clone(Transform? parent = null) => new Copier(asset: false).Copy(this, parent);

    /// <summary>A copy that stays inactive, so that it can be changed before anything in it wakes.</summary>
    public SceneObject CloneAsleep() => Clone(null, awake: false);

    /// <summary>If <paramref name="awake"/> is false, the copy stays inactive, whatever the original is.</summary>
    internal SceneObject Clone(Transform? parent, bool awake) => new Copier(asset: false).Copy(this, parent, awake);

    internal SceneObject CloneAsAsset() => new Copier(asset: true).Copy(this, null);

    sealed class Copier(bool asset)
    {
        readonly Dictionary<EngineObject, EngineObject> copies = [];
        readonly List<(Component From, Component To)> components = [];

        public SceneObject Copy(SceneObject original, Transform? parent, bool awake = true)
        {
            var root = Tree(original, null);
            foreach (var (from, to) in components)
                foreach (var member in DataMembers.Of(from.GetType()).Values)
                    member.Set(to, Mapped(member.Get(from)));
            if (parent != null) root.Transform.SetParent(parent, keepWorld: false);
            root.active = awake && original.active;
            root.RefreshActive();
            return root;
        }

        // The root stays switched off until all data has been copied, so that no component wakes with half of its values.
        SceneObject Tree(SceneObject from, SceneObject? above)
        {
            var to = new SceneObject(from.Name, asset) { Layer = from.Layer, Tag = from.Tag };
            if (above == null) { to.active = false; to.RefreshActive(); }
            else { to.Transform.SetParent(above.Transform, keepWorld: false); to.active = from.active; to.RefreshActive(); }
            to.Transform.LocalPosition = from.Transform.LocalPosition;
            to.Transform.LocalRotation = from.Transform.LocalRotation;
            to.Transform.LocalScale = from.Transform.LocalScale;
            copies[from] = to;
            copies[from.Transform] = to.Transform;
            foreach (var c in from.components)
            {
                var copy = to.AddComponent(c.GetType());
                copies[c] = copy;
                components.Add((c, copy));
            }
            foreach (var child in from.Transform.Children) Tree(child.Object, to);
            return to;
        }

        object Record(object from)
        {
            var to = Activator.CreateInstance(from.GetType())!;
            foreach (var member in DataMembers.Of(from.GetType()).Values) member.Set(to, Mapped(member.Get(from)));
            return to;
        }

        object? Mapped(object? value)
        {
            switch (value)
            {
                case null or string: return value;
                case EngineObject o: return copies.GetValueOrDefault(o, o);
                case Array a:
                    var array = (Array)a.Clone();
                    if (a.Rank == 1 && !a.GetType().GetElementType()!.IsValueType)
                        for (var i = 0; i < array.Length; i++) array.SetValue(Mapped(array.GetValue(i)), i);
                    return array;
                case IList list when value.GetType().IsGenericType && value.GetType().GetGenericTypeDefinition() == typeof(List<>):
                    var copy = (IList)Activator.CreateInstance(value.GetType())!;
                    foreach (var item in list) copy.Add(Mapped(item));
                    return copy;
                case ValueType: return value;
                default: return value.GetType().IsDefined(typeof(DataAttribute), true) ? Record(value) : value;
            }
        }
    }
}
