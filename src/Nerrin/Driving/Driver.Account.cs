using System.Text.Json;
using System.Text.Json.Nodes;
using Nerrin.Server;

namespace Nerrin.Driving;

// Reads and prepares the account that the server keeps for the player.
partial class Driver
{
    static readonly JsonDocumentOptions Lenient = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    public abstract GameServer Server { get; }

    /// <summary>A value of the player's account as it would be saved now, or null; <see cref="JsonPath"/> explains the paths.</summary>
    public virtual JsonNode? Account(string path = "") => JsonPath.Find(Server.ReadAccount(Data.LoginUid), path);

    /// <summary>
    /// Writes values over those of the player's account, for example { "Hero": { "level": 5 } }. Call this before the log-in. A player without an
    /// account gets a new one, which his profile remembers.
    /// </summary>
    public void Prepare(string json) => Prepare(JsonNode.Parse(json, documentOptions: Lenient)!.AsObject());

    /// <summary>Makes the player start with the first step of the guide. Other test accounts are past the guide. Call this before the log-in.</summary>
    public void BeNewcomer() => Prepare("""{ "Saved": { "Guide": { "Step": 0 } } }""");

    public void Prepare(JsonObject values)
    {
        Data.InitLoginUid();
        var uid = Data.LoginUid;
        if (uid == 0)
            do uid++; while (Server.Where(uid) != null);
        try { Server.PatchAccount(uid, values); }
        catch (JsonException e) { throw new PlayException(e.Message); }
        Data.UpdateCacheUid(uid);
    }
}
