using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Nerrin.Server;

/// <summary>The accounts, and the one file they are kept in.</summary>
sealed class Store
{
    static readonly JsonSerializerOptions Json = new()
    {
        WriteIndented = true,
        RespectNullableAnnotations = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingDefault,
        PreferredObjectCreationHandling = JsonObjectCreationHandling.Populate,
    };

    readonly string? file;
    readonly Action<string> log;
    readonly SortedDictionary<long, Account> accounts = [];
    byte[] saved = [];

    public Store(string? file, Action<string> log)
    {
        this.file = file;
        this.log = log;
        if (file != null && File.Exists(file)) Load(file);
    }

    /// <summary>In the order of their numbers.</summary>
    public IEnumerable<Account> Accounts => accounts.Values;

    public Account? Find(long uid) => accounts.GetValueOrDefault(uid);

    public void Add(Account account) => accounts.Add(account.Uid, account);

    public long NewUid()
    {
        var uid = accounts.Count + 1L;
        while (accounts.ContainsKey(uid)) uid++;
        return uid;
    }

    public byte[] Snapshot() => JsonSerializer.SerializeToUtf8Bytes(accounts.Values, Json);

    /// <summary>Writes a snapshot, unless the file holds the same. A crash leaves either the old file or the new one.</summary>
    public void Save(byte[] bytes)
    {
        if (file == null || bytes.AsSpan().SequenceEqual(saved)) return;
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
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            log($"cannot save {file}: {e.Message}");
        }
    }

    void Load(string path)
    {
        try
        {
            saved = File.ReadAllBytes(path);
            foreach (var account in JsonSerializer.Deserialize<List<Account?>>(saved, Json) ?? [])
                Add(account ?? throw new JsonException("an account is null"));
            log($"accounts in {path}: {accounts.Count}");
        }
        catch (Exception e) when (e is JsonException or ArgumentException)
        {
            var aside = path + ".broken";
            File.Move(path, aside, overwrite: true);
            accounts.Clear();
            saved = [];
            log($"{path} cannot be read, it is now {aside}: {e.Message}");
        }
    }
}
