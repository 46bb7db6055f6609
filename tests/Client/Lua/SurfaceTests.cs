using System.Reflection;
using Mox.Lua.Binding;

namespace Nerrin.Client.Tests.Lua;

/// <summary>The names that scripts are written against.</summary>
public sealed class SurfaceTests
{
    const BindingFlags Own = BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    static ScriptSurface Surface => ScriptSurface.Shared;
    static IEnumerable<Type> Listed => Surface.Listed.Select(Surface.Class).OfType<Type>().Where(type => type.Assembly == typeof(ScriptSurface).Assembly);

    [Fact]
    public void The_core_classes_offer_everything_that_scripts_rely_on()
    {
        List<string> wrong = [];
        foreach (var (name, use, members) in ScriptSurface.CoreMembers)
        {
            var type = Surface.Class(name);
            wrong.AddRange(members.Where(member => UseOf(type, member) != use).Select(member => $"{name} {use} {member}"));
        }
        Assert.True(wrong.Count == 0, string.Join("\n", wrong));
    }

    static string? UseOf(Type? type, string member) =>
        type == null ? null : (Members.Find(type, member, isStatic: false) ?? Members.Find(type, member, isStatic: true)) switch
        {
            Method => "calls",
            Variable { Get: not null, Set: not null } => "sets",
            Variable { Get: not null } => "reads",
            _ => null,
        };

    [Fact]
    public void No_callback_used_by_a_visible_member_is_nil()
    {
        var shown = Listed.ToHashSet();
        var unknown = from type in shown
                      from member in type.GetMembers(Own)
                      where Surface.Shows(member)
                      from callback in Taken(member)
                      where callback.IsSubclassOf(typeof(Delegate)) && callback.Assembly == type.Assembly
                      where !shown.Contains(callback) && !shown.Contains(callback.DeclaringType!)
                      select $"{callback} of {type}.{member.Name}";
        Assert.Empty(unknown);
    }

    [Fact]
    public void Listed_classes_offer_what_they_inherit()
    {
        var forgotten = from type in Listed
                        from member in type.GetMembers()
                        let owner = member.DeclaringType
                        where owner != type && owner.Assembly == type.Assembly && !owner.GetMembers(Own).Any(Surface.Shows)
                        select $"{type} inherits {member.Name} from {owner}";
        Assert.Empty(forgotten);
    }

    static IEnumerable<Type> Taken(MemberInfo member) => member switch
    {
        FieldInfo field => [field.FieldType],
        PropertyInfo property => [property.PropertyType],
        EventInfo news => [news.EventHandlerType!],
        MethodInfo method => method.GetParameters().Select(parameter => parameter.ParameterType),
        _ => [],
    };

    /// <summary>A class that was renamed, or is in a different namespace from its entry, would be nil for the scripts, and nothing else would show it.</summary>
    [Fact]
    public void No_listed_class_is_nil()
    {
        var unknown = Surface.Listed.Where(name => Surface.Class(name) == null).ToList();
        Assert.True(unknown.Count == 0, string.Join("\n", unknown));
    }
}
