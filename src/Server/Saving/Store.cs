using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using System.Threading;
using Microsoft.Data.Sqlite;

namespace Nerrin.Server;

/// <summary>
/// All accounts, and the states of the world. An account is in memory while it is being used and for some time after; of the others there is only a
/// card. All members except <see cref="Save"/> and <see cref="KeepCopy"/> are called during the world's turn.
/// </summary>
sealed class Store
{
    const string SavedKey = "Saved";

    /// <summary>Owners of the entries that don't belong to an account: the states of the world, and the cards of all accounts.</summary>
    const long Everybody = 0, Roll = -1;
    const string CoreName = "Account";

    /// <summary>The number of saves after which an unused account leaves the memory. They take an hour, which is longer than any cool-down.</summary>
    const int Patience = 1800;

    /// <summary>The most accounts that can leave the memory at one save, since the last check of everything in them takes a while.</summary>
    const int MostForgotten = 100;

    public static readonly JsonSerializerOptions Json = new()
    {
        IncludeFields = true,
        RespectNullableAnnotations = true,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        PreferredObjectCreationHandling = JsonObjectCreationHandling.Populate,
    };

    static readonly JsonSerializerOptions Strict = new(Json) { UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow };

    readonly Database? file;
    readonly Func<Account, Card> describe;
    readonly Action<string> log;
    readonly SortedDictionary<long, Card> cards = [];
    readonly Dictionary<string, long> owners = [];
    readonly Dictionary<long, Account> inMemory = [];

    /// <summary>The numbers of accounts that couldn't be read. New players don't get them.</summary>
    readonly HashSet<long> lost = [];

    readonly List<Entry> collected = [];
    readonly Dictionary<(long, string), Entry> unsaved = [];
    readonly Lock writing = new();

    /// <summary>Why nothing is being written to the file: it couldn't be read, and hasn't been found sound since.</summary>
    volatile SaveFault doubt;
    long[]? byAge;
    int saves;

    /// <param name="describe">Creates an account's card.</param>
    public Store(string? path, Func<Account, Card> describe, Action<string> log)
    {
        (this.describe, this.log) = (describe, log);
        World = new Shelf([], areSaved: false, log);
        if (path == null) return;
        file = new Database(path, log);
        var (states, roll) = (new List<Entry>(), new List<Entry>());
        Damage = file.Open(() => (states, roll) = (file.Read(Everybody), file.Read(Roll)));
        World = new Shelf([.. states.Select(entry => KeyValuePair.Create(entry.Name, entry.Text))], areSaved: true, log);
        foreach (var (_, name, text) in roll) Put(ReadCard(long.Parse(name, CultureInfo.InvariantCulture), text));
        log($"accounts in {path}: {cards.Count}");
    }

    /// <summary>What was wrong with the file at the start; null when it was sound.</summary>
    public Damage? Damage { get; }

    public Shelf World { get; private set; }

    /// <summary>The cards of all accounts, in the order of their numbers.</summary>
    public IEnumerable<Card> Cards => cards.Values.Select(Current);

    /// <summary>The numbers of all accounts, the oldest first.</summary>
    public IReadOnlyList<long> ByAge => byAge ??= [.. Cards.OrderBy(card => card.RegisteredAt).Select(card => card.Uid)];

    /// <summary>The account that has that name, or that is linked to that account on another platform, found by its <see cref="Card.Marks"/>.</summary>
    public long? OwnerOf(string mark) => owners.TryGetValue(mark, out var uid) ? uid : null;

    /// <summary>Makes <see cref="OwnerOf"/> find the account by its new marks. Call it when one of them has changed.</summary>
    public void Mark(Account account) => Put(describe(account));

    public Card? FindCard(long uid) => cards.TryGetValue(uid, out var card) ? Current(card) : null;

    /// <summary>The account with that number. Ask for it again in each turn, unless its player is logged in.</summary>
    public Account? Find(long uid)
    {
        if (!inMemory.TryGetValue(uid, out var account))
        {
            if (!cards.ContainsKey(uid) || Read(uid) is not { } read) return null;
            inMemory.Add(uid, account = read);
        }
        account.UsedAt = saves;
        return account;
    }

    public void Add(Account account) => Keep(account, []);

    public long NewUid()
    {
        var uid = Math.Max(1L, cards.Count);
        while (cards.ContainsKey(uid) || lost.Contains(uid)) uid++;
        return uid;
    }

    public static JsonObject ToJson(Account account)
    {
        var written = JsonSerializer.SerializeToNode(account, Json)!.AsObject();
        written[SavedKey] = account.Shelf.Write();
        return written;
    }

    /// <summary>Changes an account. Objects are merged member by member; any other value replaces the old one.</summary>
    /// <exception cref="JsonException">The patch names something that accounts don't have.</exception>
    public Account Patch(Account account, JsonObject patch)
    {
        var merged = Merge(ToJson(account), patch);
        var own = merged.DeepClone().AsObject();
        own.Remove(SavedKey);
        own.Deserialize<Account>(Strict);
        foreach (var (name, _) in patch[SavedKey]?.AsObject() ?? [])
        {
            var state = Array.Find(typeof(Store).Assembly.GetTypes(), type => type.Name == name) ?? throw new JsonException($"no feature saves '{name}'");
            merged[SavedKey]![name].Deserialize(state, Strict);
        }
        return Keep(merged);
    }

    /// <summary>Corrects an account's times if the clock was ahead by this many seconds when its player was last here.</summary>
    public Account TurnBack(Account account, int now, int by) => Keep(Dates.TurnBack(ToJson(account), now, by));

    /// <summary>Corrects the times in the world's states if the clock was ahead by this many seconds.</summary>
    public void TurnBack(int now, int by) => World = new Shelf(TextsOf(Dates.TurnBack(World.Write(), now, by)), areSaved: false, log);

    /// <summary>Collects what has changed, for <see cref="Save"/>.</summary>
    /// <param name="isOnline">Whether an account's player is logged in, so that it may change at any time.</param>
    public void Collect(Func<long, bool> isOnline, Moment moment)
    {
        foreach (var (name, text) in World.Changes(moment)) Note(Everybody, name, text);
        var next = moment == Moment.MidTurn ? saves : saves + 1;
        foreach (var account in inMemory.Values)
        {
            if (account.UsedAt == saves || moment == Moment.End) Collect(account, moment);
            // The next save looks at it again, even if the player has logged out by then.
            if (isOnline(account.Uid)) account.UsedAt = next;
        }
        Forget();
        saves = next;
        // All entries are added at once: a save that is writing just now must not keep only one side of a trade between players.
        lock (unsaved)
        {
            foreach (var entry in collected) unsaved[(entry.Owner, entry.Name)] = entry;
        }
        collected.Clear();
    }

    /// <summary>Writes everything that was collected, or nothing. If the disk has failed, returns why, and the next call tries again.</summary>
    public SaveFault Save(Moment moment)
    {
        var fault = WriteCollected();
        // Examining the file takes long, and during the world's turn everyone would have to wait for it.
        if (doubt == SaveFault.None || moment == Moment.MidTurn) return fault;
        var found = Database.Examine(file!.Name, log);
        lock (writing)
        {
            // The old connections may have cached what they misread, and would write it to the file.
            if (found == SaveFault.None) file.Close();
            doubt = found;
        }
        return WriteCollected();
    }

    SaveFault WriteCollected()
    {
        lock (writing)
        {
            // If the file is damaged, the next start continues from the copy, and anything written now would be lost.
            if (file == null || doubt != SaveFault.None) return doubt;
            Entry[] entries;
            lock (unsaved) entries = [.. unsaved.Values];
            if (entries.Length == 0) return SaveFault.None;
            try
            {
                file.Write(entries);
            }
            catch (SqliteException e)
            {
                return NoteFault(e);
            }
            lock (unsaved)
            {
                foreach (var entry in entries)
                    if (ReferenceEquals(unsaved[(entry.Owner, entry.Name)].Text, entry.Text)) unsaved.Remove((entry.Owner, entry.Name));
            }
            return SaveFault.None;
        }
    }

    /// <summary>Closes the file, which is then complete by itself. It opens again when it is needed.</summary>
    public void Close()
    {
        lock (writing) file?.Close();
    }

    /// <summary>Leaves a copy of the file, which the game continues from if the next start finds the file damaged.</summary>
    public void KeepCopy()
    {
        lock (writing) file?.KeepCopy();
    }

    SaveFault NoteFault(SqliteException e)
    {
        log($"{file!.Name} has failed: {e.Message}");
        var fault = SaveException.FaultOf(e);
        return fault is SaveFault.CannotBeRead or SaveFault.IsDamaged ? doubt = SaveFault.CannotBeRead : fault;
    }

    /// <summary>Removes accounts from memory that haven't been used for a long time. An account stays until the file has everything in it.</summary>
    void Forget()
    {
        if (file == null || !IsWritten) return;
        foreach (var account in inMemory.Values.Where(account => saves - account.UsedAt > Patience).Take(MostForgotten).ToArray())
            if (!Collect(account, Moment.End)) inMemory.Remove(account.Uid);
    }

    bool IsWritten
    {
        get { lock (unsaved) return unsaved.Count == 0; }
    }

    Card Current(Card card) => inMemory.TryGetValue(card.Uid, out var account) && account.UsedAt == saves ? describe(account) : card;

    /// <returns>Whether the account differs from what was collected before.</returns>
    bool Collect(Account account, Moment moment)
    {
        var changes = account.Shelf.Changes(moment).ToList();
        var core = JsonSerializer.Serialize(account, Json);
        if (core != account.Written)
        {
            if (account.UsedAt != saves) log($"account {account.Uid} was changed through a reference kept from an earlier turn, so the change might have been lost");
            changes.Add((CoreName, account.Written = core));
        }
        if (changes.Count == 0) return false;
        foreach (var (name, text) in changes) Note(account.Uid, name, text);
        Put(describe(account));
        Note(Roll, account.Uid.ToString(CultureInfo.InvariantCulture), JsonSerializer.Serialize(cards[account.Uid], Json));
        return true;
    }

    void Put(Card card)
    {
        Remove(card.Uid);
        cards.Add(card.Uid, card);
        foreach (var mark in card.Marks()) owners.TryAdd(mark, card.Uid);
    }

    void Remove(long uid)
    {
        if (!cards.Remove(uid, out var card)) return;
        foreach (var mark in card.Marks())
            if (owners.GetValueOrDefault(mark) == uid) owners.Remove(mark);
    }

    void Note(long owner, string name, string text)
    {
        if (file != null) collected.Add(new(owner, name, text));
    }

    List<Entry> ReadFile(long uid)
    {
        try
        {
            return file!.Read(uid);
        }
        catch (SqliteException e)
        {
            NoteFault(e);
            throw new Refusal(Refusals.Unreadable);
        }
    }

    Account? Read(long uid)
    {
        var entries = ReadFile(uid).ToDictionary(entry => entry.Name, entry => entry.Text);
        try
        {
            if (!entries.Remove(CoreName, out var core)) throw new JsonException("it has no entry of its own");
            var account = JsonSerializer.Deserialize<Account>(core, Json) ?? throw new JsonException("its own entry is empty");
            (account.Written, account.Shelf) = (core, ShelfOf(uid, entries, areSaved: true));
            return account;
        }
        catch (JsonException e)
        {
            lock (writing) file!.SetAside(uid);
            log($"account {uid} cannot be read: {e.Message} It starts afresh; its entries stay in the file as they were, under names that end in .broken");
            Remove(uid);
            lost.Add(uid);
            byAge = null;
            return null;
        }
    }

    /// <summary>Reads a card. If that fails, the card stays empty until its account is used; without one, the account would be taken for a new player's.</summary>
    static Card ReadCard(long uid, string text)
    {
        try
        {
            if (JsonSerializer.Deserialize<Card>(text, Json) is { } card && card.Uid == uid) return card;
        }
        catch (JsonException) { }
        return new() { Uid = uid };
    }

    Account Keep(JsonObject entry)
    {
        var account = entry.Deserialize<Account>(Json)!;
        return Keep(account, TextsOf(entry[SavedKey]));
    }

    Account Keep(Account account, IEnumerable<KeyValuePair<string, string>> states)
    {
        (account.Shelf, account.UsedAt) = (ShelfOf(account.Uid, states, areSaved: false), saves);
        inMemory[account.Uid] = account;
        Put(describe(account));
        byAge = null;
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

    Shelf ShelfOf(long uid, IEnumerable<KeyValuePair<string, string>> states, bool areSaved) => new(states, areSaved, fault => log($"account {uid}: {fault}"));

    static IEnumerable<KeyValuePair<string, string>> TextsOf(JsonNode? states) =>
        [.. from state in states?.AsObject() ?? [] where state.Value != null select KeyValuePair.Create(state.Key, state.Value.ToJsonString(Json))];
}
