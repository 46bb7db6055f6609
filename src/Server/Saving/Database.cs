using System.IO;
using System.Threading;
using Microsoft.Data.Sqlite;

namespace Nerrin.Server;

/// <summary>One row of the database: a named state of an account or of the world, or an entry in the list of all accounts. Its text is JSON.</summary>
readonly record struct Entry(long Owner, string Name, string Text);

/// <summary>
/// The database file, which has one table. Entries that are written together are saved all or none, and are on the disk when <see cref="Write"/>
/// returns. One thread may read while another writes.
/// </summary>
sealed class Database(string file, Action<string> log)
{
    /// <summary>The version of the file's layout; a new file has 0.</summary>
    public const int Version = 1;

    /// <summary>SQLite's error for a missing table, which can mean that the table's name has been damaged.</summary>
    const int NoSuchTable = 1;

    /// <summary>How many seconds to wait for another program that has locked the file. The game may have to wait that long too.</summary>
    const int Patience = 2;

    readonly SafeCopy copy = new(file, log);
    readonly Lock reading = new();
    SqliteConnection? reader, writer;

    public string Name => file;

    /// <summary>Opens the file. Returns what was wrong with it if its copy or a new file has replaced it.</summary>
    /// <param name="read">Reads what the server needs when it starts. It is called again if it fails.</param>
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
                // The file was sound a moment ago, so it is examined again, which waits until it can be read.
                if (isSecond || fault is not (SaveFault.CannotBeRead or SaveFault.IsDamaged)) throw new SaveException(fault, file, e);
            }
    }

    /// <summary>
    /// Reads the whole file, and returns the reason why the game can't use it. Only this tells a damaged file from one that can't be read at the
    /// moment, since SQLite usually reports both alike.
    /// </summary>
    public static SaveFault Examine(string file, Action<string> log)
    {
        // An empty file would pass as new.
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

    /// <summary>Reads everything into memory first. This fails only if something can't be read; the check that follows finds damage.</summary>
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
        // The check above covers only the file's structure. Entries that were set aside are known to be damaged. In the list of all accounts, names are numbers.
        return version == 0 || Ask(content, """
            SELECT EXISTS (SELECT 1 FROM Entry WHERE NOT json_valid(Text) AND Name NOT LIKE '%.broken%' OR Owner = -1 AND Name GLOB '*[^-0-9]*')
            """) is 0L ? SaveFault.None : SaveFault.IsDamaged;
    }

    /// <summary>Writes everything in a database to a new file.</summary>
    public static void WriteCopy(string original, string copy)
    {
        using var connection = Connect(original);
        using var command = connection.CreateCommand();
        command.CommandText = "VACUUM INTO $copy";
        command.Parameters.AddWithValue("$copy", copy);
        command.ExecuteNonQuery();
    }

    /// <summary>A free name for something damaged that is set aside.</summary>
    public static string NameAside(string name, Func<string, bool> isTaken)
    {
        var aside = name + ".broken";
        for (var number = 2; isTaken(aside); number++) aside = $"{name}.broken{number}";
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

    /// <summary>Closes the file until it is next used. While closed, it is complete without its log and can be moved. Call it only when nobody is writing.</summary>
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

    /// <summary>Leaves a copy of everything written so far, which a later start can fall back on.</summary>
    public void KeepCopy() => copy.Renew();

    void Prepare()
    {
        writer = Connect();
        Ask(writer, "CREATE TABLE IF NOT EXISTS Entry (Owner INTEGER, Name TEXT, Text TEXT NOT NULL, PRIMARY KEY (Owner, Name)) WITHOUT ROWID");
        // The only way to find out whether the file is writable is to write to it.
        Ask(writer, $"PRAGMA user_version = {Version}");
        EmptyLog(writer);
    }

    /// <summary>
    /// Moves what has been written from the log into the file itself. If the program is killed, anything left in the log could be lost with it, or
    /// end up in another file that someone puts in this one's place. If this step fails, everything is still in the log, and so on the disk.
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
            // With these settings readers don't wait for a writer, and a commit waits for the disk. On a Mac it does so only because of the last one.
            Ask(connection, "PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA fullfsync = ON");
            return connection;
        }
        catch
        {
            // Windows won't let a damaged file be renamed while anything has it open.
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
