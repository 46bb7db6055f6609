extern alias server;
using System.Collections.Concurrent;
using System.Diagnostics;
using System.IO;
using System.Text;
using System.Threading;
using System.Threading.Tasks;
using common;
using Microsoft.Data.Sqlite;
using Mox.Network;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Net;

/// <summary>One server ended normally, and the next was killed after a session. Then its files are damaged, and another server starts from them.</summary>
public sealed class DamagedSaveTests : IDisposable
{
    const int Neighbours = 60;
    static readonly GameRules Rules = new() { Raids = [new(5, 50)] };

    readonly string folder = Directory.CreateTempSubdirectory("nerrin").FullName;

    string File => Path.Combine(folder, "server.db");
    string Copy => File + ".copy";
    string Log => File + "-wal";
    string FirstFile => Path.ChangeExtension(File, ".json");

    public DamagedSaveTests()
    {
        var before = Path.Combine(Directory.CreateDirectory(Path.Combine(folder, "before")).FullName, "server.db");
        using (var first = Start(before))
            for (var uid = 1; uid <= Neighbours; uid++) first.PatchAccount(uid, new() { ["Name"] = $"Earlier {uid}" });
        using var second = Start(before);
        for (var uid = 1; uid <= Neighbours; uid++) second.PatchAccount(uid, new() { ["Name"] = $"Latest {uid}" });
        Assert.True(second.World.Save());
        foreach (var file in Directory.GetFiles(Path.GetDirectoryName(before)!)) System.IO.File.Copy(file, Path.Combine(folder, Path.GetFileName(file)));
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    static GameServer Start(string file) => GameServer.Start(new() { Port = 0, Rules = Rules, StateFile = file, Log = _ => { } });

    static void Overwrite(string file, double from, int bytes)
    {
        var all = System.IO.File.ReadAllBytes(file);
        new Random(1).NextBytes(all.AsSpan((int)(all.Length * from), bytes));
        System.IO.File.WriteAllBytes(file, all);
    }

    static void Run(string file, string sql)
    {
        using var other = new SqliteConnection($"Data Source={file};Pooling=False");
        other.Open();
        using var command = other.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }

    /// <summary>What has been damaged, which save the players then have, and whether they are told.</summary>
    public static readonly TheoryData<string, string?, bool> Damages = new()
    {
        { "nothing", "Latest", false },
        { "the log beside the save", "Latest", false },
        { "an entry that was set aside long ago", "Latest", false },
        { "a card of the wrong type", "Latest", false },
        { "a card with somebody else's number", "Latest", false },
        { "the first bytes", "Earlier", true },
        { "the first page", "Earlier", true },
        { "9000 bytes in the middle", "Earlier", true },
        { "one player's entry", "Earlier", true },
        { "a card's name", "Earlier", true },
        { "the end is missing", "Earlier", true },
        { "the save is empty", "Earlier", true },
        { "the save is gone", "Earlier", true },
        { "the first start was killed", null, false },
        { "only the copy", "Latest", false },
        { "the save and its copy", null, true },
        { "the save, and the copy is from a newer version", null, true },
        { "the save, and there is no copy", null, true },
        { "there is only the first version's file", null, true },
    };

    [Theory]
    [MemberData(nameof(Damages))]
    public async Task Everybody_resumes_from_the_same_moment_and_is_told_which_one(string damage, string? has, bool isTold)
    {
        Action hurt = damage switch
        {
            "the log beside the save" => () => System.IO.File.Copy(Copy, Log, overwrite: true),
            "an entry that was set aside long ago" => () => Run(File, "INSERT INTO Entry VALUES (0, 'Ground.broken', '{')"),
            "a card of the wrong type" => () => Run(File, """UPDATE Entry SET Text = '{ "Uid": 7, "Level": "high" }' WHERE Owner = -1 AND Name = '7'"""),
            "a card with somebody else's number" => () => Run(File, """UPDATE Entry SET Text = '{ "Uid": 8 }' WHERE Owner = -1 AND Name = '7'"""),
            "the first bytes" => () => Overwrite(File, 0, 20),
            "the first page" => () => Overwrite(File, 0, 4096),
            "9000 bytes in the middle" => () => Overwrite(File, 0.5, 9000),
            "one player's entry" => () => HurtEntry("Latest 33"),
            "a card's name" => () => Run(File, "UPDATE Entry SET Name = 'w' WHERE Owner = -1 AND Name = '7'"),
            "the end is missing" => () => System.IO.File.WriteAllBytes(File, System.IO.File.ReadAllBytes(File)[..^9000]),
            "the save is empty" => () => System.IO.File.WriteAllBytes(File, []),
            "the first start was killed" => () => { System.IO.File.WriteAllBytes(File, []); System.IO.File.Delete(Copy); },
            "the save is gone" => () => System.IO.File.Delete(File),
            "only the copy" => () => Overwrite(Copy, 0.5, 9000),
            "the save and its copy" => () => { Overwrite(File, 0.5, 9000); Overwrite(Copy, 0.5, 9000); },
            "the save, and the copy is from a newer version" => () => { Overwrite(File, 0.5, 9000); Run(Copy, "PRAGMA user_version = 2"); },
            "the save, and there is no copy" => () => { Overwrite(File, 0.5, 9000); System.IO.File.Delete(Copy); },
            "there is only the first version's file" => () => { System.IO.File.Move(File, FirstFile); System.IO.File.Delete(Copy); System.IO.File.Delete(Log); },
            _ => () => { },
        };
        hurt();
        using var server = Start(File);
        Assert.Equal(Enumerable.Range(1, Neighbours).Select(uid => has == null ? null : $"{has} {uid}"),
            Enumerable.Range(1, Neighbours).Select(uid => (string?)server.ReadAccount(uid)?["Name"]));

        using var peer = await Peer.Connect(server.Port);
        await peer.LogIn(1);
        await peer.Send(ClientRequestId.SYSTEM_NOTICE, new IntInfo());
        SaveDamage? told = null;
        while (await peer.Next() is var (command, _, body) && command != (int)ClientRequestId.SYSTEM_NOTICE)
            if (command == (int)ServerPushId.SAVE_WAS_DAMAGED) told = DataHelper.BytesToObject<SaveDamage>([.. body, 0], 0, body.Length);
        Assert.Equal(isTold, told != null);
        if (told == null) return;
        Assert.Equal(damage switch { "the save is gone" => "", "there is only the first version's file" => FirstFile, _ => File + ".broken" }, told.file);
        Assert.True(told.file == "" || System.IO.File.Exists(told.file));
        Assert.Equal(has == null ? 0 : new DateTimeOffset(System.IO.File.GetLastWriteTimeUtc(Copy)).ToUnixTimeSeconds(), told.since);

        // What was recovered is now the save, so the next start finds nothing wrong.
        server.Dispose();
        using var next = Start(File);
        Assert.Null(next.Damage);
        Assert.Equal($"{has ?? "Survivor"} 1", (string?)next.ReadAccount(1)!["Name"]);
    }

    [Fact]
    public async Task Damage_found_while_the_server_runs_stops_all_saving_and_spares_the_copy()
    {
        var copy = System.IO.File.ReadAllBytes(Copy);
        using (var server = Start(File))
        {
            Assert.True(server.World.Save());
            Overwrite(File, 0.2, (int)(new FileInfo(File).Length * 0.7));
            using var peer = await Peer.Connect(server.Port);
            await peer.Send(ClientRequestId.CMD_LOGIN_ON, new request.LoginReq { uid = Neighbours / 2 });
            Assert.Equal((short)Refusals.Unreadable, await peer.Status(ClientRequestId.CMD_LOGIN_ON));
            Assert.False(server.World.Save());
            Assert.Equal(SaveFault.IsDamaged, server.World.SaveFault);
        }
        Assert.Equal(copy, System.IO.File.ReadAllBytes(Copy));
        using var next = Start(File);
        Assert.Equal("Earlier 7", (string?)next.ReadAccount(7)!["Name"]);
    }

    /// <summary>From which byte on the file can't be read, for how many seconds, and which save the players then have.</summary>
    [Theory]
    [InlineData(0, 0, "Latest")]
    [InlineData(0, 0.02, "Latest")]
    [InlineData(4096, 0.02, "Latest")]
    [InlineData(4096, 3, "Latest")]
    [InlineData(4096, double.PositiveInfinity, "Earlier")]
    public void A_file_is_set_aside_only_if_it_stays_unreadable(int start, double seconds, string has)
    {
        Stopwatch? watch = null;
        using var disk = new PoorDisk((file, from) =>
        {
            if (file != File || from < start || System.IO.File.Exists(File + ".broken")) return false;
            var isFirst = watch == null;
            watch ??= Stopwatch.StartNew();
            return isFirst || watch.Elapsed.TotalSeconds < seconds;
        });
        using var server = Start(File);
        Assert.Equal((has == "Latest", $"{has} 7"), (server.Damage == null, (string?)server.ReadAccount(7)!["Name"]));
    }

    [Fact]
    public void The_server_starts_even_if_any_single_read_fails()
    {
        var (failing, readings) = (0, 0);
        while (failing <= readings)
        {
            (failing, readings) = (failing + 1, 0);
            using var disk = new PoorDisk((file, _) => file == File && Interlocked.Increment(ref readings) == failing);
            using var server = Start(File);
            Assert.Null(server.Damage);
        }
        Assert.True(readings > 20);
    }

    [Fact]
    public async Task A_read_that_fails_while_the_server_runs_affects_only_itself()
    {
        using (var server = Start(File))
        {
            var (isBad, readers) = (true, new ConcurrentQueue<int>());
            using var disk = new PoorDisk((file, _) =>
            {
                if (file == File) readers.Enqueue(Environment.CurrentManagedThreadId);
                return file == File && isBad;
            });
            using var peer = await Peer.Connect(server.Port);
            await peer.Send(ClientRequestId.CMD_LOGIN_ON, new request.LoginReq { uid = 7 });
            Assert.Equal((short)Refusals.Unreadable, await peer.Status(ClientRequestId.CMD_LOGIN_ON));
            server.PatchAccount(99, new() { ["Name"] = "Ada" });
            Assert.False(server.World.Save());
            Assert.Equal(SaveFault.CannotBeRead, server.World.SaveFault);
            // The file mustn't be read on the world's thread, or everybody would have to wait.
            readers.Clear();
            Assert.False(server.World.Ask(server.World.Save));
            Assert.DoesNotContain(Environment.CurrentManagedThreadId, readers);
            isBad = false;
            Assert.True(server.World.Save());
            await peer.LogIn(7);
        }
        using var next = Start(File);
        Assert.Equal((null, "Ada", "Latest 7"), (next.Damage, (string?)next.ReadAccount(99)!["Name"], (string?)next.ReadAccount(7)!["Name"]));
    }

    [Fact]
    public void A_save_is_repeated_at_once_if_one_read_fails()
    {
        using var server = Start(File);
        var failures = 0;
        using var disk = new PoorDisk((file, _) => file == File && Interlocked.Increment(ref failures) == 1);
        server.PatchAccount(99, new() { ["Name"] = "Ada" });
        Assert.True(server.World.Save());
        Assert.True(failures > 1);
    }

    [Fact]
    public void Closing_the_game_waits_until_the_save_can_be_read()
    {
        using (var server = Start(File))
        {
            server.PatchAccount(99, new() { ["Name"] = "Ada" });
            var watch = Stopwatch.StartNew();
            using var disk = new PoorDisk((file, _) => file == File && watch.Elapsed.TotalSeconds < 1);
            server.Stop();
        }
        using var next = Start(File);
        Assert.Equal("Ada", (string?)next.ReadAccount(99)?["Name"]);
    }

    [Fact]
    public void A_save_counts_even_if_its_log_cannot_be_emptied()
    {
        using (var server = Start(File))
        {
            using var disk = new PoorDisk((file, _) => file == Log);
            server.PatchAccount(99, new() { ["Name"] = "Ada" });
            Assert.True(server.World.Save());
            Assert.NotEqual(0, new FileInfo(Log).Length);
        }
        using var next = Start(File);
        Assert.Equal((null, "Ada"), (next.Damage, (string?)next.ReadAccount(99)!["Name"]));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Putting_a_file_back_after_a_kill_restores_everything_that_was_in_it(bool hasSaved)
    {
        var sound = System.IO.File.ReadAllBytes(File);
        System.IO.File.Delete(File);
        byte[] log;
        using (var server = Start(File))
        {
            server.PatchAccount(7, new() { ["Name"] = "Ada" });
            if (hasSaved) Assert.True(server.World.Save());
            log = System.IO.File.ReadAllBytes(Log);
        }
        System.IO.File.WriteAllBytes(File, sound);
        System.IO.File.WriteAllBytes(Log, log);
        using var next = Start(File);
        Assert.Equal((null, "Latest 7"), (next.Damage, (string?)next.ReadAccount(7)!["Name"]));
    }

    [Fact]
    public void Changes_made_while_a_terminated_server_writes_its_copy_are_saved()
    {
        // Writing the copy fails and is logged: that is the moment for the change.
        Directory.CreateDirectory(File + ".new");
        GameServer? server = null;
        using (server = GameServer.Start(new() { Port = 0, Rules = Rules, StateFile = File, Log = line =>
        {
            if (line.Contains("stays as it was", StringComparison.Ordinal)) server!.PatchAccount(7, new() { ["Name"] = "Ada" });
        } }))
        {
            server.Save(TimeSpan.FromMinutes(1));
            Assert.Contains("Ada", Encoding.UTF8.GetString(System.IO.File.ReadAllBytes(File)), StringComparison.Ordinal);
        }
    }

    [Fact]
    public void If_no_copy_can_be_written_the_old_one_stays_and_the_save_is_whole()
    {
        var copy = System.IO.File.ReadAllBytes(Copy);
        Directory.CreateDirectory(File + ".new");
        using (var server = Start(File)) server.PatchAccount(7, new() { ["Name"] = "Ada" });
        Assert.Equal(copy, System.IO.File.ReadAllBytes(Copy));
        using var next = Start(File);
        Assert.Equal((null, "Ada"), (next.Damage, (string?)next.ReadAccount(7)!["Name"]));
    }

    [Theory]
    [InlineData(SaveFault.IsTooNew)]
    [InlineData(SaveFault.IsInUse)]
    [InlineData(SaveFault.CannotBeWritten)]
    public void If_nothing_can_be_saved_the_server_does_not_start_and_the_file_stays(SaveFault fault)
    {
        using var other = new SqliteConnection($"Data Source={File};Pooling=False");
        if (fault == SaveFault.IsTooNew) Run(File, "PRAGMA user_version = 2");
        else if (fault == SaveFault.IsInUse)
        {
            other.Open();
            using var command = other.CreateCommand();
            command.CommandText = "BEGIN IMMEDIATE";
            command.ExecuteNonQuery();
        }
        else
        {
            // As in a read-only folder, the log can't be created.
            Run(File, "PRAGMA wal_checkpoint(TRUNCATE)");
            System.IO.File.Delete(Log);
            Directory.CreateDirectory(Log);
        }
        var refusal = Assert.Throws<SaveException>(() => Start(File));
        Assert.Equal((fault, File), (refusal.Fault, refusal.File));
        Assert.Empty(Directory.GetFiles(folder, "*.broken"));
    }

    /// <summary>Damages only the text of one entry, so that the file's structure stays intact.</summary>
    void HurtEntry(string words)
    {
        var all = System.IO.File.ReadAllBytes(File);
        all.AsSpan(all.AsSpan().IndexOf(Encoding.UTF8.GetBytes(words)), 9).Fill((byte)'"');
        System.IO.File.WriteAllBytes(File, all);
    }
}
