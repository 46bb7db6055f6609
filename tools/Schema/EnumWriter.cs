/*
 * Turns an enum of the schema into C# text, as a whole file with its namespace or as a body at a
 * given indentation.
 */
using System.Linq;

namespace Nerrin.Schema;

public static class EnumWriter
{
    public static string File(EnumType type)
    {
        // The name must contain a dot: "A.B.C" becomes C in namespace A.B.
        var dot = type.Name.LastIndexOf('.');
        return $"namespace {type.Name[..dot]};\n\n{Body(type, type.Name[(dot + 1)..], "")}";
    }

    public static string Body(EnumType type, string name, string indent) =>
        $"{indent}public enum {name}\n{indent}{{\n"
        + string.Concat(type.Members.Select(m => $"{indent}    {m.Name} = {m.Value},\n"))
        + $"{indent}}}\n";
}
