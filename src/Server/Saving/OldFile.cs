using System.IO;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Nerrin.Server;

/// <summary>
/// The single JSON file in which older servers kept everything. If part of it can't be read, only that part is lost. The oldest of these files were
/// lists of accounts, each with all its data.
/// </summary>
sealed class OldFile
{
    static readonly (string Key, string State, string Member)[] Moved =
    [
        ("Bag", nameof(Bag), nameof(Bag.Items)),
        ("Pet", nameof(Kennel), nameof(Kennel.Pet)),
        ("Buildings", nameof(House), nameof(House.Pieces)),
        ("MapPlace", nameof(Journey), nameof(Journey.MapPlace)),
        ("March", nameof(Journey), nameof(Journey.March)),
        ("SpentEnergy", nameof(Fatigue), nameof(Fatigue.Spent)),
        ("RestedAt", nameof(Fatigue), nameof(Fatigue.RestedAt)),
    ];

    readonly string path;
    readonly SortedDictionary<long, JsonObject> accounts = [];
    readonly List<string> faults = [];

    public OldFile(string path)
    {
        this.path = path;
        Try("the file", () =>
        {
            var root = JsonNode.Parse(File.ReadAllBytes(path));
            if (root is JsonArray list) root = Upgrade(list);
            var entries = root?["Accounts"]?.AsArray() ?? throw new JsonException("it has no accounts");
            foreach (var entry in entries) Try($"entry {entries.IndexOf(entry) + 1}", () => Add(entry));
            World = root["Saved"]?.AsObject();
        });
    }

    /// <summary>The accounts that can be read.</summary>
    public IEnumerable<JsonObject> Accounts => accounts.Values;

    /// <summary>The numbers of the accounts that can't be read.</summary>
    public HashSet<long> Lost { get; } = [];

    public JsonObject? World { get; private set; }

    public void SetAside(Action<string> log)
    {
        var aside = Database.NameAside(path, File.Exists, faults.Count == 0 ? ".old" : ".broken");
        File.Move(path, aside);
        foreach (var fault in faults) log($"{path}: {fault}");
        log($"{path} has been taken over, and is now {aside}");
    }

    void Add(JsonNode? entry)
    {
        if (entry?[nameof(Account.Uid)] is not { } number) throw new JsonException("it has no number.");
        var uid = (long)number;
        Lost.Add(uid);
        _ = entry.Deserialize<Account>(Store.Json);
        _ = entry["Saved"]?.AsObject();
        accounts.Add(uid, entry.AsObject());
        Lost.Remove(uid);
    }

    void Try(string what, Action read)
    {
        try
        {
            read();
        }
        catch (Exception e) when (e is JsonException or ArgumentException or InvalidOperationException or FormatException)
        {
            faults.Add($"{what} cannot be read: {e.Message}");
        }
    }

    static JsonObject Upgrade(JsonArray accounts)
    {
        foreach (var account in accounts.OfType<JsonObject>())
        {
            var saved = new JsonObject();
            foreach (var (key, state, member) in Moved)
                if (account[key] is { } value && account.Remove(key)) (saved[state] ??= new JsonObject())[member] = value;
            account["Saved"] = saved;
            account[nameof(Account.WelcomedBy)] = new JsonArray(nameof(Buildings));
        }
        return new JsonObject { ["Accounts"] = accounts };
    }
}
