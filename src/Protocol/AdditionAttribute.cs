using System;
using System.Collections;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using System.Reflection;
using ProtoBuf;

namespace Mox.Network;

/// <summary>
/// Marks what our own server and client add to the protocol: commands, records and members, including members that others have but only our client
/// reads. Other servers needn't know any of it: the client does without, unless it has received <see cref="ServerPushId.KNOWS_ADDITIONS"/>.
/// </summary>
/// <param name="answerOnly">Whether other servers know the request too, and only the answer to it is ours.</param>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Field | AttributeTargets.Property)]
public sealed class AdditionAttribute(bool answerOnly = false) : Attribute
{
    static readonly Dictionary<int, bool> commands = new[] { typeof(ClientRequestId), typeof(ServerPushId) }.SelectMany(type => type.GetFields())
        .Select(field => (field, mark: field.GetCustomAttribute<AdditionAttribute>())).Where(command => command.mark != null)
        .ToDictionary(command => Convert.ToInt32(command.field.GetRawConstantValue(), CultureInfo.InvariantCulture), command => command.mark!.AnswerOnly);

    public bool AnswerOnly => answerOnly;

    /// <summary>Whether no other server sends anything under this command except a refusal.</summary>
    public static bool IsSentByUsAlone(Enum command) => commands.ContainsKey(Convert.ToInt32(command, CultureInfo.InvariantCulture));

    /// <summary>Whether no other server knows this request.</summary>
    public static bool IsKnownToUsAlone(ClientRequestId request) => commands.TryGetValue((int)request, out var answerOnly) && !answerOnly;

    /// <summary>Empties the marked members of a message, and those of the records in it.</summary>
    public static void TakeOutOf(object message)
    {
        foreach (var member in message.GetType().GetProperties().Where(member => member.IsDefined(typeof(ProtoMemberAttribute))))
        {
            var value = member.GetValue(message);
            if (!member.IsDefined(typeof(AdditionAttribute)))
                foreach (var record in (value as IEnumerable ?? new[] { value }).OfType<Extensible>()) TakeOutOf(record);
            else if (value is IList list) list.Clear();
            else member.SetValue(message, value is string ? "" : null);
        }
    }
}
