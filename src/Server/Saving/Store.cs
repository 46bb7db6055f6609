using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Nerrin.Server;

/// <summary>The accounts and what the world remembers, and the one file they are kept in.</summary>
sealed class Store
{
    public const string AccountsKey = "Accounts", SavedKey = "Saved";

    public static readonly JsonSerializerOptions Json = new()
    {
        WriteIndented = true,
        IncludeFields = true,
        RespectNullableAnnotations = true,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        PreferredObjectCreationHandling = JsonObjectCreationHandling.Populate,
    };

    readonly string? file;
    readonly Action<string> log;
    readonly SortedDictionary<long, Account> accounts = [];

    /// <summary>The numbers of accounts that could not be read: no newcomer is given one of them.</summary>
    readonly HashSet<long> lost = [];
    byte[] saved = [];

    public Store(string? file, Action<string> log)
    {
        this.file = file;
        this.log = log;
        World = new Shelf(null, log);
        if (file != null && File.Exists(file)) Load(file);
    }

    public Shelf World { get; private set; }

    /// <summary>In the order of their numbers.</summary>
    public IEnumerable<Account> Accounts => accounts.Values;

    public Account? Find(long uid) => accounts.GetValueOrDefault(uid);

    public void Add(Account account) => accounts.Add(account.Uid, WithShelf(account, null));

    public long NewUid()
    {
        var uid = accounts.Count + 1L;
        while (accounts.ContainsKey(uid) || lost.Contains(uid)) uid++;
        return uid;
    }

    public static JsonObject Write(Account account)
    {
        var written = JsonSerializer.SerializeToNode(account, Json)!.AsObject();
        written[SavedKey] = account.Shelf.Write();
        return written;
    }

    /// <summary>Objects are merged member by member; any other value replaces the old one.</summary>
    public Account Patch(Account account, JsonObject patch) => accounts[account.Uid] = Read(Merge(Write(account), patch));

    public byte[] Snapshot() => JsonSerializer.SerializeToUtf8Bytes(
        new JsonObject { [AccountsKey] = new JsonArray([.. accounts.Values.Select(Write)]), [SavedKey] = World.Write() }, Json);

    /// <summary>A name for something damaged, which nothing that was set aside earlier has.</summary>
    public static string NameAside(string name, Func<string, bool> isTaken)
    {
        var aside = name + ".broken";
        for (var number = 2; isTaken(aside); number++) aside = $"{name}.broken{number}";
        return aside;
    }

    /// <summary>Writes a snapshot, unless the file holds the same. A crash leaves either the old file or the new one.</summary>
    public bool Save(byte[] bytes)
    {
        if (file == null || bytes.AsSpan().SequenceEqual(saved)) return true;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
            var draft = file + ".new";
            using (var stream = File.Create(draft))
            {
                stream.Write(bytes);
                stream.Flush(flushToDisk: true);
            }
            File.Move(draft, file, overwrite: true);
            saved = bytes;
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            log($"cannot save {file}: {e.Message}");
            return false;
        }
    }

    void Load(string path)
    {
        var faults = new List<string>();
        var bytes = File.ReadAllBytes(path);
        Try("the file", () =>
        {
            var root = JsonNode.Parse(bytes);
            if (root is JsonArray list) root = FirstFormat.Upgrade(list);
            var entries = root?[AccountsKey]?.AsArray() ?? throw new JsonException("it has no accounts");
            foreach (var entry in entries) Try($"entry {entries.IndexOf(entry) + 1}", () => LoadAccount(entry));
            World = new Shelf(root[SavedKey]?.AsObject(), log);
        });
        log($"accounts in {path}: {accounts.Count}");
        if (faults.Count == 0)
        {
            saved = bytes;
            return;
        }
        var aside = NameAside(path, File.Exists);
        File.Copy(path, aside);
        foreach (var fault in faults) log($"{path}: {fault} The file as it was is {aside}");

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
    }

    void LoadAccount(JsonNode? entry)
    {
        var uid = (long?)entry?[nameof(Account.Uid)] ?? throw new JsonException("it has no number.");
        lost.Add(uid);
        accounts.Add(uid, Read(entry!.AsObject()));
        lost.Remove(uid);
    }

    Account Read(JsonObject entry) => WithShelf(entry.Deserialize<Account>(Json)!, entry[SavedKey]?.AsObject());

    Account WithShelf(Account account, JsonObject? states)
    {
        account.Shelf = new Shelf(states, fault => log($"account {account.Uid}: {fault}"));
        return account;
    }

    static JsonObject Merge(JsonObject into, JsonObject patch)
    {
        foreach (var (key, value) in patch)
        {
            if (into[key] is JsonObject inner && value is JsonObject changes) Merge(inner, changes);
            else into[key] = value?.DeepClone();
        }
        return into;
    }
}
