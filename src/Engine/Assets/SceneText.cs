using System.Globalization;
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
///   "components": [ { "type": "BoxCollider", "size": [1, 3, 1], "follow": "../Hero" } ],
///   "children": [ … ] }
/// </code>
/// A component's values go to its public members by name; members that are objects or components take a path:
/// "." is the object itself, "a/b" a descendant, "../a" a sibling, "/a/b" starts at the file's root. Members that are assets take an asset path.
/// A wrong value is reported with its place in the file and left out; the rest is built.
/// </summary>
public static class SceneText
{
    static readonly JsonDocumentOptions relaxed = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <param name="source">Named in messages.</param>
    /// <param name="asset">Gives the asset at a path, already loaded, as the wanted type; null when there is none.</param>
    public static SceneObject Build(string json, string source, Func<string, Type, object?> asset, bool asTemplate = true)
    {
        using var document = JsonDocument.Parse(json, relaxed);
        var builder = new Builder(source, asset, asTemplate);
        var root = builder.Build(document.RootElement, null);
        builder.Connect(root);
        return root;
    }

    /// <summary>Every string in the file that looks like an asset path, so that these can be loaded first.</summary>
    public static IEnumerable<string> AssetPaths(string json)
    {
        using var document = JsonDocument.Parse(json, relaxed);
        var found = new HashSet<string>();
        Walk(document.RootElement);
        return found;

        void Walk(JsonElement e)
        {
            if (e.ValueKind == JsonValueKind.Object) foreach (var p in e.EnumerateObject()) Walk(p.Value);
            else if (e.ValueKind == JsonValueKind.Array) foreach (var i in e.EnumerateArray()) Walk(i);
            else if (e.ValueKind == JsonValueKind.String && e.GetString() is { } s && s.Contains('/') && IsAssetPath(s)) found.Add(s);
        }
    }

    /// <summary>Files have endings of two letters or more; "arm.l" is an object.</summary>
    static bool IsAssetPath(string path) => Path.GetExtension(path).Length > 2 && !path.Contains(' ');

    sealed class Builder(string source, Func<string, Type, object?> asset, bool asTemplate)
    {
        readonly List<(Component Component, DataMember Member, JsonElement Value)> references = [];
        readonly List<(SceneObject Object, bool Active)> waking = [];

        public SceneObject Build(JsonElement e, SceneObject? parent)
        {
            var o = Start(e);
            if (parent != null) o.Transform.SetParent(parent.Transform, keepWorld: false);
            o.SetActive(false);
            var active = true;
            foreach (var p in e.EnumerateObject())
                try
                {
                    switch (p.Name)
                    {
                        case "name": o.Name = p.Value.GetString()!; break;
                        case "active": active = p.Value.GetBoolean(); break;
                        case "layer": o.SetLayerOfTree(Layer(o, p.Value)); break;
                        case "tag": o.Tag = p.Value.GetString()!; break;
                        case "position": o.Transform.LocalPosition = (Vector3)Convert(p.Value, typeof(Vector3))!; break;
                        case "rotation": o.Transform.LocalEulerAngles = (Vector3)Convert(p.Value, typeof(Vector3))!; break;
                        case "scale": o.Transform.LocalScale = p.Value.ValueKind == JsonValueKind.Number ? new Vector3(p.Value.GetSingle()) : (Vector3)Convert(p.Value, typeof(Vector3))!; break;
                        case "components": foreach (var c in p.Value.EnumerateArray()) Add(o, c); break;
                        case "children": foreach (var c in p.Value.EnumerateArray()) Build(c, o); break;
                        case "template": break;
                        default: Complain(o, $"unknown entry '{p.Name}'"); break;
                    }
                }
                catch (Exception fault) when (fault is InvalidOperationException or FormatException or InvalidCastException) { Complain(o, $"'{p.Name}': {fault.Message}"); }
            waking.Add((o, active));
            return o;
        }

        SceneObject Start(JsonElement e)
        {
            if (e.TryGetProperty("template", out var path))
            {
                if (asset(path.GetString()!, typeof(SceneObject)) is SceneObject template) return asTemplate ? template.CloneAsAsset() : template.Clone();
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

        /// <summary>A component that the object has from its template is changed instead of added.</summary>
        void Add(SceneObject o, JsonElement e)
        {
            var name = e.GetProperty("type").GetString()!;
            if (DataMembers.ComponentType(name) is not { } type) { Complain(o, $"there is no component '{name}'"); return; }
            var fromTemplate = e.TryGetProperty("own", out _) ? null : o.Components.FirstOrDefault(c => c.GetType() == type && !touched.Contains(c));
            var component = fromTemplate ?? o.AddComponent(type);
            touched.Add(component);
            var members = DataMembers.Of(type);
            foreach (var p in e.EnumerateObject())
            {
                if (p.Name is "type" or "own") continue;
                if (!members.TryGetValue(p.Name, out var member)) { Complain(o, $"{name} has no '{p.Name}'"); continue; }
                if (IsReference(member.Type)) { references.Add((component, member, p.Value.Clone())); continue; }
                try { member.Set(component, Convert(p.Value, member.Type)); }
                catch (Exception fault) { Complain(o, $"{name}.{p.Name}: {(fault.InnerException ?? fault).Message}"); }
            }
        }

        readonly HashSet<Component> touched = [];

        static bool IsReference(Type type)
        {
            if (type.IsArray) type = type.GetElementType()!;
            else if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>)) type = type.GetGenericArguments()[0];
            return type == typeof(SceneObject) || type == typeof(Transform) || type.IsSubclassOf(typeof(Component));
        }

        /// <summary>After the whole tree stands: objects that point at each other, then waking, parents last.</summary>
        public void Connect(SceneObject root)
        {
            foreach (var (component, member, value) in references)
                try { member.Set(component, Refer(value, member.Type, component.Object, root)); }
                catch (Exception fault) { Complain(component.Object, $"{component.GetType().Name}.{member.Name}: {fault.Message}"); }
            foreach (var (o, active) in waking) if (o != root) o.SetActive(active);
            root.SetActive(waking[^1].Active);
        }

        object? Refer(JsonElement value, Type type, SceneObject from, SceneObject root)
        {
            if (value.ValueKind == JsonValueKind.Array)
            {
                var element = type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[0];
                var items = value.EnumerateArray().Select(v => Refer(v, element, from, root)).ToArray();
                var array = Array.CreateInstance(element, items.Length);
                items.CopyTo(array, 0);
                return type.IsArray ? array : Activator.CreateInstance(type, array);
            }
            if (value.ValueKind == JsonValueKind.Null) return null;
            var path = value.GetString()!;
            // A template elsewhere, such as the item that a list copies.
            if (IsAssetPath(path) && asset(path, typeof(SceneObject)) is SceneObject template) return As(template);
            var at = path.StartsWith('/') ? root.Transform : from.Transform;
            foreach (var step in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
                at = (step == "." ? at : step == ".." ? at.Parent : at.FindChild(step)) ?? throw new FormatException($"there is no '{step}' on the way to '{path}'");
            return As(at.Object);

            object As(SceneObject o) => type == typeof(SceneObject) ? o : type == typeof(Transform) ? o.Transform
                : o.GetComponent(type) ?? throw new FormatException($"'{path}' has no {type.Name}");
        }

        object? Convert(JsonElement v, Type type)
        {
            if (Nullable.GetUnderlyingType(type) is { } inner) return v.ValueKind == JsonValueKind.Null ? null : Convert(v, inner);
            if (type == typeof(string)) return v.ValueKind == JsonValueKind.Null ? null : v.ValueKind == JsonValueKind.String ? v.GetString() : v.GetRawText();
            if (type == typeof(bool)) return v.GetBoolean();
            if (type == typeof(float)) return v.GetSingle();
            if (type == typeof(double)) return v.GetDouble();
            if (type.IsEnum) return v.ValueKind == JsonValueKind.Number ? Enum.ToObject(type, v.GetInt32()) : Enum.Parse(type, v.GetString()!, ignoreCase: true);
            if (type.IsPrimitive) return System.Convert.ChangeType(v.GetDecimal(), type, CultureInfo.InvariantCulture);
            if (type == typeof(Vector2)) { var n = Numbers(v, 2); return new Vector2(n[0], n[1]); }
            if (type == typeof(Vector3)) { var n = Numbers(v, 3); return new Vector3(n[0], n[1], n[2]); }
            if (type == typeof(Vector4)) { var n = Numbers(v, 4); return new Vector4(n[0], n[1], n[2], n[3]); }
            if (type == typeof(Color)) return v.ValueKind == JsonValueKind.String ? Color.Parse(v.GetString()!) : Numbers(v, 3) is var n ? new Color(n[0], n[1], n[2], n.Length > 3 ? n[3] : 1) : default;
            if (type.IsSubclassOf(typeof(EngineObject)))
                return v.ValueKind == JsonValueKind.Null ? null : asset(v.GetString()!, type) ?? throw new FormatException($"there is no {type.Name} at '{v.GetString()}'");
            if (type.IsArray || type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            {
                var element = type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[0];
                var items = v.EnumerateArray().Select(i => Convert(i, element)).ToArray();
                var array = Array.CreateInstance(element, items.Length);
                for (var i = 0; i < items.Length; i++) array.SetValue(items[i], i);
                return type.IsArray ? array : Activator.CreateInstance(type, array);
            }
            // A plain record: its members by name.
            var made = Activator.CreateInstance(type)!;
            foreach (var p in v.EnumerateObject())
            {
                var member = DataMembers.Of(type).GetValueOrDefault(p.Name) ?? throw new FormatException($"{type.Name} has no '{p.Name}'");
                member.Set(made, Convert(p.Value, member.Type));
            }
            return made;
        }

        static float[] Numbers(JsonElement v, int least)
        {
            var n = v.EnumerateArray().Select(x => x.GetSingle()).ToArray();
            return n.Length >= least ? n : throw new FormatException($"wants {least} numbers, has {n.Length}");
        }

        void Complain(SceneObject o, string what) => Log.Error($"{source}: '{o.Path}': {what}");
    }
}
