using System.ComponentModel.DataAnnotations;
using System.Reflection;
using ProtoBuf;

namespace Nerrin.Server;

/// <summary>
/// The size limits of a request and each of its parts. They come from the request's record, in which every text and list has a
/// <see cref="MaxLengthAttribute"/>. In a list of texts the attribute limits both the list and each text.
/// </summary>
sealed class Bounds
{
    /// <summary>The most bytes that a member takes besides its contents: its field number, and a number or a length.</summary>
    const int Head = 12;
    const int BytesOfLetter = 3;

    /// <summary>Spare bytes for members that only newer clients know.</summary>
    const int Unknown = 256;

    sealed record Part(PropertyInfo Member, int Most, Bounds? Inner);

    readonly List<Part> parts = [];

    /// <exception cref="InvalidOperationException">A member isn't a property, or doesn't say how long it may be.</exception>
    public Bounds(Type record)
    {
        foreach (var sent in record.GetMembers().Where(member => member.IsDefined(typeof(ProtoMemberAttribute))))
        {
            var member = sent as PropertyInfo ?? throw new InvalidOperationException($"{record.FullName}.{sent.Name} must be a property");
            var type = member.PropertyType;
            var isList = type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>);
            var item = isList ? type.GetGenericArguments()[0] : type;
            var inner = item.IsDefined(typeof(ProtoContractAttribute)) ? new Bounds(item) : null;
            var most = isList || item == typeof(string)
                ? member.GetCustomAttribute<MaxLengthAttribute>()?.Length
                    ?? throw new InvalidOperationException($"{record.FullName}.{member.Name} needs a MaxLength, since clients send it")
                : 0;
            var each = Head + (inner?.Longest ?? (item == typeof(string) ? most * BytesOfLetter : 0));
            Longest += isList ? Head + most * each : each;
            if (inner != null || most > 0) parts.Add(new(member, most, inner));
        }
    }

    /// <summary>The most bytes that the record can take, unpacked.</summary>
    public int Longest { get; }

    /// <summary>How many bytes of a body are read at most, so that an endless one costs nothing.</summary>
    public int LongestBody => Longest + Unknown;

    public bool Hold(object record) => parts.TrueForAll(part => part.Member.GetValue(record) switch
    {
        null => true,
        string text => text.Length <= part.Most,
        List<string> texts => texts.Count <= part.Most && texts.TrueForAll(text => text.Length <= part.Most),
        System.Collections.IList list => list.Count <= part.Most && (part.Inner == null || list.Cast<object>().All(part.Inner.Hold)),
        var nested => part.Inner!.Hold(nested),
    });
}
