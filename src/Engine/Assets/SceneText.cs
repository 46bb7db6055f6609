using System.IO;
using System.Linq;
using System.Text.Json;

namespace Nerrin.Engine;

/// <summary>
/// The one text format of scenes, object templates and panels: a JSON tree of objects.
/// <code>
/// { "name": "Tree", "layer": "decoration", "tag": "", "active": true,
///   "position": [0, 0, 4], "rotation": [0, 90, 0], "scale": 1.2,
///   "template": "Res/Prefab/Tree.prefab",              // the object starts as a copy of another template
///   "within": "head",                                  // it hangs on that part of its parent, such as a model's bone
///   "components": [ { "type": "BoxCollider", "size": [1, 3, 1], "follow": "../Hero" } ],
///   "children": [ … ] }
/// </code>
/// A component's values go to its public members by name; members that are objects or components take a path:
/// "." is the object itself, "a/b" a descendant (b within a, at any depth), "../a" a sibling, "/a/b" starts at the file's root.
/// Members that are assets take an asset path. A wrong value is reported with its place and left out; the rest is built.
/// </summary>
public static partial class SceneText
{
    /// <summary>Allows comments and trailing commas, since people write these files.</summary>
    internal static readonly JsonDocumentOptions Relaxed = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <param name="source">The name of the source, for messages.</param>
    /// <param name="asset">Returns the asset at a path, already loaded, as the wanted type; null if there is none.</param>
    public static SceneObject Build(string json, string source, Func<string, Type, object?> asset, bool asTemplate = true)
    {
        using var document = JsonDocument.Parse(json, Relaxed);
        var builder = new Builder(source, asset, asTemplate);
        var root = builder.Build(document.RootElement, null);
        builder.Connect(root);
        return root;
    }

    /// <summary>Every string in the file that looks like an asset path, so that these can be loaded first.</summary>
    public static IEnumerable<string> AssetPaths(string json)
    {
        using var document = JsonDocument.Parse(json, Relaxed);
        var found = new HashSet<string>();
        Walk(document.RootElement);
        return found;

        void Walk(JsonElement e)
        {
            if (e.ValueKind == JsonValueKind.Object) foreach (var p in e.EnumerateObject().Where(p => !IsForLater(p.Name))) Walk(p.Value);
            else if (e.ValueKind == JsonValueKind.Array) foreach (var i in e.EnumerateArray()) Walk(i);
            else if (e.ValueKind == JsonValueKind.String && e.GetString() is { } s && s.Contains('/') && IsAssetPath(s)) found.Add(s);
        }
    }

    /// <summary>Whether a member is plain text even though it holds a path. One called "meshPath" or "aniPathArray" is loaded later by its component.</summary>
    static bool IsForLater(string member) => member.EndsWith("Path", StringComparison.Ordinal) || member.EndsWith("PathArray", StringComparison.Ordinal);

    /// <summary>Whether a text is the path of a file. A file's extension has at least two letters; "arm.l" is an object.</summary>
    static bool IsAssetPath(string path) => Path.GetExtension(path).Length > 2 && !path.Contains(' ');

    sealed partial class Builder(string source, Func<string, Type, object?> asset, bool asTemplate)
    {
        readonly List<(Component Component, DataMember Member, JsonElement Value)> values = [];
        readonly List<(SceneObject Object, bool Active)> waking = [];
        readonly HashSet<Component> touched = [];

        public SceneObject Build(JsonElement e, SceneObject? parent)
        {
            var o = Start(e);
            if (parent != null) o.Transform.SetParent(parent.Transform, keepWorld: false);
            o.SetActive(false);
            var active = true;
            foreach (var p in e.EnumerateObject())
                try
                {
                    if (p.Name == "active") active = p.Value.GetBoolean();
                    else Take(o, p.Name, p.Value);
                }
                catch (Exception fault) when (fault is InvalidOperationException or FormatException or InvalidCastException)
                {
                    Complain(o, $"'{p.Name}': {fault.Message}");
                }
            waking.Add((o, active));
            return o;
        }

        void Take(SceneObject o, string entry, JsonElement value)
        {
            switch (entry)
            {
                case "name": o.Name = value.GetString()!; break;
                case "layer": o.SetLayerOfTree(Layer(o, value)); break;
                case "tag": o.Tag = value.GetString()!; break;
                case "position": o.Transform.LocalPosition = Vector(value); break;
                case "rotation": o.Transform.LocalEulerAngles = Vector(value); break;
                case "scale" when value.ValueKind == JsonValueKind.Number: o.Transform.LocalScale = new Vector3(value.GetSingle()); break;
                case "scale": o.Transform.LocalScale = Vector(value); break;
                case "components": foreach (var c in value.EnumerateArray()) Add(o, c); break;
                case "children": foreach (var c in value.EnumerateArray()) Build(c, o); break;
                case "template": break;
                case "within": o.Transform.SetParent(Within(o, value.GetString()!), keepWorld: false); break;
                default: Complain(o, $"unknown entry '{entry}'"); break;
            }
        }

        static Transform Within(SceneObject o, string path) =>
            o.Transform.Parent?.FindBelow(path) ?? throw new FormatException($"its parent has no '{path}'");

        SceneObject Start(JsonElement e)
        {
            if (e.TryGetProperty("template", out var path))
            {
                if (asset(path.GetString()!, typeof(SceneObject)) is SceneObject template)
                    return asTemplate ? template.CloneAsAsset() : template.Clone();
                Log.Error($"{source}: there is no template '{path}'");
            }
            return new SceneObject("", asTemplate);
        }

        int Layer(SceneObject o, JsonElement value)
        {
            if (value.ValueKind == JsonValueKind.Number) return value.GetInt32();
            var layer = Layers.Number(value.GetString()!);
            if (layer < 0) Complain(o, $"there is no layer '{value}'");
            return Math.Max(0, layer);
        }

        /// <summary>A component that the object already has from its template is changed rather than added again, unless the file says "own": true.</summary>
        void Add(SceneObject o, JsonElement e)
        {
            var name = e.TryGetProperty("type", out var given) ? given.ToString() : "";
            if (DataMembers.ComponentType(name) is not { } type)
            {
                Complain(o, name == "" ? "a component needs a type" : $"there is no component '{name}'");
                return;
            }
            var fromTemplate = e.TryGetProperty("own", out _)
                ? null
                : o.Components.FirstOrDefault(c => c.GetType() == type && !touched.Contains(c));
            var component = fromTemplate ?? o.AddComponent(type);
            touched.Add(component);
            var members = DataMembers.Of(type);
            foreach (var p in e.EnumerateObject())
            {
                if (p.Name is "type" or "own") continue;
                if (members.TryGetValue(p.Name, out var member)) values.Add((component, member, p.Value));
                else Complain(o, $"{name} has no '{p.Name}'");
            }
        }

        /// <summary>Sets the components' values. This happens once the whole tree exists, since values may refer to anything in it.</summary>
        public void Connect(SceneObject root)
        {
            foreach (var (component, member, value) in values)
                try { member.Set(component, Convert(value, member.Type, component.Object, root)); }
                catch (Exception fault)
                {
                    Complain(component.Object, $"{component.GetType().Name}.{member.Name}: {(fault.InnerException ?? fault).Message}");
                }
            // The root is switched on last, so that all objects wake at the same time.
            foreach (var (o, active) in waking) if (o != root) o.SetActive(active);
            root.SetActive(waking[^1].Active);
        }

        void Complain(SceneObject o, string what) => Log.Error($"{source}: '{o.Path}': {what}");
    }
}
