using ProtoBuf;

namespace alliance;

/// <summary>Asks the clan for help with a timed job. No request uses it yet.</summary>
[ProtoContract]
public sealed class AllianceReq : Extensible
{
    [ProtoMember(1)] public int intParam { get; set; }
}
