using System.Text.Json;
using System.Text.Json.Nodes;
using Nerrin.Server;

namespace Nerrin.Driving;

// Reads and prepares the account that the server keeps for the player.
partial class Driver
{
    static readonly JsonDocumentOptions Lenient = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    public abstract GameServer Server { get; }

    /// <summary>A value of the player's account as it would be saved now, or null; <see cref="JsonPath"/> tells how to name it.</summary>
    public virtual JsonNode? Account(string path = "") => JsonPath.Find(Server.ReadAccount(Data.LoginUid), path);

    /// <summary>
    /// Writes values over those of the player's account, as in { "Hero": { "level": 5 } }. To be called before the log-in. A player without an
    /// account gets a new one, which his profile remembers.
    /// </summary>
    public void Prepare(string json) => Prepare(JsonNode.Parse(json, documentOptions: Lenient)!.AsObject());

    /// <summary>Lets the player begin with the first step of the guide, which other test accounts have behind them. To be called before the log-in.</summary>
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
