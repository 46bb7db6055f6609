using System.IO;
using System.Threading;
using Microsoft.Data.Sqlite;

namespace Nerrin.Server;

/// <summary>One row of the database: a named state of an account, of the world, or in the list of all accounts. Its text is JSON.</summary>
readonly record struct Entry(long Owner, string Name, string Text);

/// <summary>
/// The database file, which has one table. What is written together is saved whole or not at all, and is on the disk when <see cref="Write"/>
/// returns. One thread may read while another writes.
/// </summary>
sealed class Database(string file, Action<string> log)
{
    /// <summary>The version of the file's layout; a new file has 0.</summary>
    public const int Version = 1;

    /// <summary>What SQLite says when a table is missing, whose name may have been damaged.</summary>
    const int NoSuchTable = 1;

    /// <summary>Seconds to wait for another program that has locked the file. The game may have to wait as long.</summary>
    const int Patience = 2;

    readonly SafeCopy copy = new(file, log);
    readonly Lock reading = new();
    SqliteConnection? reader, writer;

    public string Name => file;

    /// <summary>Whether nothing has been written to it yet.</summary>
    public bool IsNew { get; private set; }

    /// <summary>Opens the file. Returns what was wrong with it, if its copy or a new file has taken its place.</summary>
    /// <param name="read">Reads what the server needs at its start. It is called again if it has failed.</param>
    /// <exception cref="SaveException">Nothing could be saved.</exception>
    public Damage? Open(Action read)
    {
        Damage? damage = null;
        for (var isSecond = false; ; isSecond = true)
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
                damage = copy.Restore() ?? damage;
                Prepare();
                read();
                return damage;
            }
            catch (Exception e) when (e is SqliteException or UnauthorizedAccessException or IOException and not SaveException)
            {
                Close();
                var fault = e is SqliteException reason ? SaveException.FaultOf(reason) : SaveFault.CannotBeWritten;
                // The file was sound a moment ago. So it is looked at again, which waits until it can be read.
                if (isSecond || fault is not (SaveFault.CannotBeRead or SaveFault.IsDamaged)) throw new SaveException(fault, file, e);
            }
    }

    /// <summary>
    /// Reads the whole file, and returns why the game can't go on with it. This alone tells a damaged file from one that only can't be read just now,
    /// since SQLite mostly says the same of both.
    /// </summary>
    public static SaveFault Examine(string file, Action<string> log)
    {
        // An empty file would pass for a new one.
        if (new FileInfo(file) is not { Exists: true, Length: > 0 }) return SaveFault.IsDamaged;
        var fault = Look(Check);
        return fault is SaveFault.IsDamaged or SaveFault.CannotBeRead ? Look(ReadThenCheck) : fault;

        SaveFault Look(Func<SqliteConnection, SaveFault> check)
        {
            try
            {
                using var connection = Connect(file);
                return check(connection);
            }
            catch (SqliteException e)
            {
                log($"{file} can't be used: {e.Message}");
                return e.SqliteErrorCode == NoSuchTable ? SaveFault.IsDamaged : SaveException.FaultOf(e);
            }
        }
    }

    /// <summary>While all is read into memory, only what can't be read fails; the check there finds what is damaged.</summary>
    static SaveFault ReadThenCheck(SqliteConnection file)
    {
        using var content = Connect(":memory:");
        file.BackupDatabase(content);
        return Check(content);
    }

    static SaveFault Check(SqliteConnection content)
    {
        if (Ask(content, "PRAGMA integrity_check(1)") is not "ok") return SaveFault.IsDamaged;
        var version = Convert.ToInt32(Ask(content, "PRAGMA user_version"), null);
        if (version > Version) return SaveFault.IsTooNew;
        // The check above sees only how the file is built. What was set aside is damaged. In the list of all accounts, names are numbers.
        return version == 0 || Ask(content, """
            SELECT EXISTS (SELECT 1 FROM Entry WHERE NOT json_valid(Text) AND Name NOT LIKE '%.broken%' OR Owner = -1 AND Name GLOB '*[^-0-9]*')
            """) is 0L ? SaveFault.None : SaveFault.IsDamaged;
    }

    /// <summary>Writes all that a database holds into a new file.</summary>
    public static void WriteCopy(string original, string copy)
    {
        using var connection = Connect(original);
        using var command = connection.CreateCommand();
        command.CommandText = "VACUUM INTO $copy";
        command.Parameters.AddWithValue("$copy", copy);
        command.ExecuteNonQuery();
    }

    /// <summary>A free name for something damaged that is set aside.</summary>
    public static string NameAside(string name, Func<string, bool> isTaken, string end = ".broken")
    {
        var aside = name + end;
        for (var number = 2; isTaken(aside); number++) aside = $"{name}{end}{number}";
        return aside;
    }

    public List<Entry> Read(long owner)
    {
        lock (reading)
        {
            using var command = (reader ??= Connect()).CreateCommand();
            command.CommandText = "SELECT Name, Text FROM Entry WHERE Owner = $owner";
            command.Parameters.AddWithValue("$owner", owner);
            using var rows = command.ExecuteReader();
            var entries = new List<Entry>();
            while (rows.Read()) entries.Add(new(owner, rows.GetString(0), rows.GetString(1)));
            return entries;
        }
    }

    /// <summary>Writes all of the entries or none. They are on the disk when this returns.</summary>
    public void Write(IEnumerable<Entry> entries)
    {
        writer ??= Connect();
        using var transaction = writer.BeginTransaction();
        using var command = writer.CreateCommand();
        command.CommandText = "INSERT OR REPLACE INTO Entry VALUES ($owner, $name, $text)";
        var values = new[] { "$owner", "$name", "$text" }.Select(name => command.Parameters.AddWithValue(name, "")).ToArray();
        foreach (var (owner, name, text) in entries)
        {
            (values[0].Value, values[1].Value, values[2].Value) = (owner, name, text);
            command.ExecuteNonQuery();
        }
        // The version is set together with the first entries, since a file without entries must still count as new.
        command.CommandText = $"PRAGMA user_version = {Version}";
        command.ExecuteNonQuery();
        transaction.Commit();
        EmptyLog(writer);
    }

    /// <summary>Renames all entries of an owner, so that nothing finds them any more.</summary>
    public void SetAside(long owner)
    {
        writer ??= Connect();
        using var command = writer.CreateCommand();
        command.CommandText = "UPDATE Entry SET Name = Name || $end WHERE Owner = $owner AND Name NOT LIKE '%.broken%'";
        command.Parameters.AddWithValue("$end", NameAside("", end => Read(owner).Exists(entry => entry.Name.EndsWith(end, StringComparison.Ordinal))));
        command.Parameters.AddWithValue("$owner", owner);
        command.ExecuteNonQuery();
        EmptyLog(writer);
    }

    /// <summary>Closes the file until it is used again. Meanwhile it is complete without its log, and may be moved. Nobody may be writing.</summary>
    public void Close()
    {
        lock (reading)
        {
            reader?.Dispose();
            reader = null;
        }
        writer?.Dispose();
        writer = null;
    }

    /// <summary>Leaves a copy of all that is written, from which a later start can go on.</summary>
    public void KeepCopy() => copy.Renew();

    void Prepare()
    {
        writer = Connect();
        Ask(writer, "CREATE TABLE IF NOT EXISTS Entry (Owner INTEGER, Name TEXT, Text TEXT NOT NULL, PRIMARY KEY (Owner, Name)) WITHOUT ROWID");
        var version = Convert.ToInt32(Ask(writer, "PRAGMA user_version"), null);
        // Only writing shows whether the file can be written.
        Ask(writer, $"PRAGMA user_version = {version}");
        IsNew = version == 0;
        EmptyLog(writer);
    }

    /// <summary>
    /// Moves what has been written from the log into the file itself. After a kill, whatever stayed in the log would be lost with it, or would change
    /// another file that somebody puts in this one's place. If this fails, all is still in the log, and so on the disk.
    /// </summary>
    void EmptyLog(SqliteConnection connection)
    {
        try { Ask(connection, "PRAGMA wal_checkpoint(TRUNCATE)"); }
        catch (SqliteException e) { log($"the log of {file} stays: {e.Message}"); }
    }

    static object? Ask(SqliteConnection connection, string text)
    {
        using var command = connection.CreateCommand();
        command.CommandText = text;
        return command.ExecuteScalar();
    }

    SqliteConnection Connect()
    {
        var connection = Connect(file);
        try
        {
            // With these settings readers don't wait for a writer, and a commit waits for the disk; on a Mac only the last one makes it do so.
            Ask(connection, "PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA fullfsync = ON");
            return connection;
        }
        catch
        {
            // While anything has it open, Windows doesn't let a damaged file be set aside.
            connection.Dispose();
            throw;
        }
    }

    static SqliteConnection Connect(string file)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false, DefaultTimeout = Patience }.ConnectionString);
        connection.Open();
        return connection;
    }
}
