using System.Diagnostics;
using System.IO;
using System.Threading;
using Microsoft.Data.Sqlite;

namespace Nerrin.Server;

/// <summary>What was found at the start instead of a sound file. Players read it.</summary>
/// <param name="Aside">Where the damaged file is now; empty when there was none.</param>
/// <param name="Since">From when the copy is with which the game goes on, in seconds since 1970; 0 when everything begins anew.</param>
public sealed record Damage(string Aside, int Since)
{
    internal static int TimeOf(string file) => (int)new DateTimeOffset(File.GetLastWriteTimeUtc(file)).ToUnixTimeSeconds();
}

/// <summary>
/// The copy of the database that each clean end leaves beside it. If the database is damaged, the game goes on from the copy as a whole: of two players
/// who have traded, one could otherwise have what the other has as well.
/// </summary>
sealed class SafeCopy(string file, Action<string> log)
{
    /// <summary>How long the start waits for a file that can't be read, and how long between two looks at it.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(15), Pause = TimeSpan.FromSeconds(0.5);

    readonly string copy = file + ".copy", fresh = file + ".new";

    /// <summary>Looks at the whole file, and replaces it if it is damaged or gone. Nobody may have it open.</summary>
    /// <exception cref="SaveException">A newer version of the game has written it.</exception>
    public Damage? Restore()
    {
        // This is the first start, or the first one was killed before anything was written.
        if (new FileInfo(file) is not { Exists: true, Length: > 0 } && !File.Exists(copy)) return null;
        if (Examine(file) is var fault && fault == SaveFault.None) return null;
        if (fault == SaveFault.IsTooNew) throw new SaveException(fault, file);

        var isUsable = Examine(copy) == SaveFault.None;
        // The copy itself stays, so that there is one at any moment.
        if (isUsable) Duplicate(copy);
        var aside = SetAside(file);
        if (isUsable) File.Move(fresh, file);
        else if (SetAside(copy) is var other && aside == "") aside = other;
        var damage = new Damage(aside, isUsable ? Damage.TimeOf(copy) : 0);
        log($"{file} is damaged or gone: {damage}");
        return damage;
    }

    /// <summary>Makes the copy anew from a sound file. If that fails, as on a full disk, the old one stays.</summary>
    public void Renew()
    {
        try
        {
            if (Database.Examine(file, log) is not SaveFault.None and var fault) throw new IOException($"{file}: {fault}");
            Duplicate(file);
            File.Move(fresh, copy, overwrite: true);
        }
        catch (Exception e) when (e is SqliteException or IOException or UnauthorizedAccessException) { log($"{copy} stays as it was: {e.Message}"); }
    }

    /// <summary>Waits for a file that can't be read just now, as when another program has locked a part of it. After that it counts as damaged.</summary>
    /// <exception cref="SaveException">It may be sound, but can't be used.</exception>
    SaveFault Examine(string name)
    {
        var began = Stopwatch.GetTimestamp();
        SaveFault fault;
        while ((fault = Database.Examine(name, log)) == SaveFault.CannotBeRead && Stopwatch.GetElapsedTime(began) < Patience) Thread.Sleep(Pause);
        return fault switch
        {
            SaveFault.CannotBeRead => SaveFault.IsDamaged,
            SaveFault.None or SaveFault.IsDamaged or SaveFault.IsTooNew => fault,
            _ => throw new SaveException(fault, name),
        };
    }

    /// <summary>Writes all that a sound file holds into a fresh one.</summary>
    void Duplicate(string original)
    {
        File.Delete(fresh);
        try
        {
            Database.WriteCopy(original, fresh);
            using var written = new FileStream(fresh, FileMode.Open, FileAccess.ReadWrite);
            written.Flush(flushToDisk: true);
        }
        catch
        {
            // Half a copy would only take room on a full disk.
            File.Delete(fresh);
            throw;
        }
    }

    /// <summary>Returns the new name; empty when there is no such file.</summary>
    static string SetAside(string name)
    {
        var aside = Database.NameAside(name, File.Exists);
        // The last changes may still be in the log that lies beside the file. It must not stay there, since it would change the next file, too.
        if (File.Exists(name + "-wal")) File.Move(name + "-wal", aside + "-wal", overwrite: true);
        if (!File.Exists(name)) return "";
        File.Move(name, aside);
        return aside;
    }
}
