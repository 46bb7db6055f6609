/*
 * Turns JSON values into what a component's members can hold. Connect calls Convert for each value
 * that Add has stored, once the whole tree exists, because Refer walks that tree; Convert reaches
 * nested values through Several and Record, which call it again. A value that doesn't fit throws,
 * and Connect logs it and leaves the member alone. Take uses Vector earlier, for positions,
 * rotations and scales, and there Build catches the fault.
 */
using System.Globalization;
using System.Linq;
using System.Text.Json;

namespace Nerrin.Engine;

// Converts the values in a file to the types of the components' members.
public static partial class SceneText
{
    sealed partial class Builder
    {
        object? Convert(JsonElement v, Type type, SceneObject from, SceneObject root)
        {
            var isNull = v.ValueKind == JsonValueKind.Null;
            var isText = v.ValueKind == JsonValueKind.String;
            if (Nullable.GetUnderlyingType(type) is { } inner) return isNull ? null : Convert(v, inner, from, root);
            // A value that isn't text is kept as its JSON text, so 12 gives "12".
            if (type == typeof(string)) return isNull || isText ? v.GetString() : v.GetRawText();
            if (type == typeof(bool)) return v.GetBoolean();
            if (type == typeof(float)) return v.GetSingle();
            if (type == typeof(double)) return v.GetDouble();
            if (type.IsEnum) return isText ? Enum.Parse(type, v.GetString()!, ignoreCase: true) : Enum.ToObject(type, v.GetInt32());
            // The primitives bool, float and double have been dealt with above. The rest go
            // through decimal, which rounds halves to the even neighbour, 2.5 to 2, and throws if
            // the type is too small, as with 300 for a byte.
            if (type.IsPrimitive) return System.Convert.ChangeType(v.GetDecimal(), type, CultureInfo.InvariantCulture);
            if (type == typeof(Vector2)) return new Vector2(Numbers(v, 2));
            if (type == typeof(Vector3)) return Vector(v);
            if (type == typeof(Vector4)) return new Vector4(Numbers(v, 4));
            if (type == typeof(Color)) return isText ? Color.Parse(v.GetString()!) : Channels(Numbers(v, 3));
            if (type.IsArray || type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
                return Several(v, type, from, root);
            if (isNull) return null;
            // A member of the base type takes an object's path. Without this line it would end up
            // in Record, as IsSubclassOf is false for the type itself.
            if (type == typeof(EngineObject)) type = typeof(SceneObject);
            if (type == typeof(SceneObject) || type == typeof(Transform) || type.IsAssignableTo(typeof(Component)))
                return Refer(v.GetString()!, type, from, root);
            if (type.IsSubclassOf(typeof(EngineObject)))
                return asset(v.GetString()!, type) ?? throw new FormatException($"there is no {type.Name} at '{v.GetString()}'");
            return Record(v, type, from, root);
        }

        /// <summary>Creates a plain class or struct whose members are given by name in the file.</summary>
        object Record(JsonElement v, Type type, SceneObject from, SceneObject root)
        {
            var made = Activator.CreateInstance(type)!;
            foreach (var p in v.EnumerateObject())
            {
                // One unknown name gives up the whole record, since the exception goes through to
                // Connect.
                var member = DataMembers.Of(type).GetValueOrDefault(p.Name) ?? throw new FormatException($"{type.Name} has no '{p.Name}'");
                member.Set(made, Convert(p.Value, member.Type, from, root));
            }
            return made;
        }

        object? Several(JsonElement v, Type type, SceneObject from, SceneObject root)
        {
            var element = type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[0];
            var items = Array.CreateInstance(element, v.GetArrayLength());
            for (var i = 0; i < items.Length; i++) items.SetValue(Convert(v[i], element, from, root), i);
            // The variable is declared as Array, so it is passed as one argument, to the List
            // constructor that copies a sequence.
            return type.IsArray ? items : Activator.CreateInstance(type, items);
        }

        object Refer(string path, Type type, SceneObject from, SceneObject root)
        {
            // The path is that of a template in another file, for example the item that a list makes copies of.
            if (IsAssetPath(path) && asset(path, typeof(SceneObject)) is SceneObject template) return As(template);
            // Empty steps are dropped, so "" is the component's own object and "/" the root.
            // "../Hero" goes to the parent, then to Hero below it. An asset path that yields no
            // template is tried here too, and a step that leads nowhere throws.
            var at = path.StartsWith('/') ? root.Transform : from.Transform;
            foreach (var step in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
                at = (step == "." ? at : step == ".." ? at.Parent : at.FindBelow(step))
                    ?? throw new FormatException($"there is no '{step}' on the way to '{path}'");
            return As(at.Object);

            object As(SceneObject o) => type == typeof(SceneObject) ? o : type == typeof(Transform) ? o.Transform
                : o.GetComponent(type) ?? throw new FormatException($"'{path}' has no {type.Name}");
        }

        static Vector3 Vector(JsonElement v) => new(Numbers(v, 3));

        static Color Channels(float[] n) => new(n[0], n[1], n[2], n.Length > 3 ? n[3] : 1);

        /// <summary>
        /// The count is a minimum: longer lists pass, and the callers use the first numbers. That
        /// lets a colour have three, with an alpha of 1, or four.
        /// </summary>
        static float[] Numbers(JsonElement v, int least)
        {
            var n = v.EnumerateArray().Select(x => x.GetSingle()).ToArray();
            return n.Length >= least ? n : throw new FormatException($"needs {least} numbers, has {n.Length}");
        }
    }
}
