using System.IO;
using Microsoft.Data.Sqlite;

namespace Nerrin.Server;

/// <summary>One row of the database: a named state of an account, of the world, or in the list of all accounts. Its text is JSON.</summary>
readonly record struct Entry(long Owner, string Name, string Text);

/// <summary>
/// The database file, which has one table. What is written together is saved whole or not at all, and is on the disk when <see cref="Write"/>
/// returns. One thread may read while another writes.
/// </summary>
sealed class Database(string file)
{
    /// <summary>The version of the file's layout; a new file has 0.</summary>
    const int Version = 1;

    const int NotADatabase = 26, Damaged = 11, ReadOnly = 8, Failing = 10, Full = 13, Closed = 14;

    /// <summary>Seconds to wait for another program that has locked the file. The game may have to wait as long.</summary>
    const int Patience = 2;

    SqliteConnection? reader, writer;

    public string Name => file;

    /// <summary>Opens the file. True when it is new, also because a damaged one has been set aside.</summary>
    /// <exception cref="IOException">The file can't be written, as on a full disk.</exception>
    public bool Open(Action<string> log)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        try
        {
            return Prepare();
        }
        catch (SqliteException e) when (e.SqliteErrorCode is NotADatabase or Damaged)
        {
            Close();
            var aside = NameAside(file, File.Exists);
            File.Move(file, aside);
            // The last changes may still be in the log that lies beside the file.
            if (File.Exists(file + "-wal")) File.Move(file + "-wal", aside + "-wal");
            log($"{file} cannot be read: {e.Message} It is now {aside}");
            return Prepare();
        }
        catch (SqliteException e) when (e.SqliteErrorCode is ReadOnly or Failing or Full or Closed)
        {
            Close();
            throw new IOException($"{file} cannot be written: {e.Message}", e);
        }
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
        using var command = (reader ??= Connect()).CreateCommand();
        command.CommandText = "SELECT Name, Text FROM Entry WHERE Owner = $owner";
        command.Parameters.AddWithValue("$owner", owner);
        using var rows = command.ExecuteReader();
        var entries = new List<Entry>();
        while (rows.Read()) entries.Add(new(owner, rows.GetString(0), rows.GetString(1)));
        return entries;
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
    }

    /// <summary>Renames all entries of an owner, so that nothing finds them any more.</summary>
    public void SetAside(long owner)
    {
        using var command = (writer ??= Connect()).CreateCommand();
        command.CommandText = "UPDATE Entry SET Name = Name || $end WHERE Owner = $owner AND Name NOT LIKE '%.broken%'";
        command.Parameters.AddWithValue("$end", NameAside("", end => Read(owner).Exists(entry => entry.Name.EndsWith(end, StringComparison.Ordinal))));
        command.Parameters.AddWithValue("$owner", owner);
        command.ExecuteNonQuery();
    }

    /// <summary>Closes the file until it is used again. Meanwhile it is complete without its log, and may be moved.</summary>
    public void Close()
    {
        reader?.Dispose();
        writer?.Dispose();
        reader = writer = null;
    }

    bool Prepare()
    {
        writer = Connect();
        using var command = writer.CreateCommand();
        command.CommandText = "CREATE TABLE IF NOT EXISTS Entry (Owner INTEGER, Name TEXT, Text TEXT NOT NULL, PRIMARY KEY (Owner, Name)) WITHOUT ROWID";
        command.ExecuteNonQuery();
        command.CommandText = "PRAGMA user_version";
        return Convert.ToInt32(command.ExecuteScalar(), null) == 0;
    }

    SqliteConnection Connect()
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false, DefaultTimeout = Patience }.ConnectionString);
        connection.Open();
        using var command = connection.CreateCommand();
        // With these settings readers don't wait for a writer, and a commit waits for the disk.
        command.CommandText = "PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL";
        command.ExecuteNonQuery();
        return connection;
    }
}
