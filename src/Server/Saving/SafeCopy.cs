using System.Diagnostics;
using System.IO;
using System.Threading;
using Microsoft.Data.Sqlite;

namespace Nerrin.Server;

/// <summary>What was found instead of a sound file when the server started. Players are shown this.</summary>
/// <param name="Aside">Where the file that can't be read is now; empty when there was none.</param>
/// <param name="Since">When the copy that the game continues from was made, in seconds since 1970; 0 if everything starts over.</param>
public sealed record Damage(string Aside, int Since);

/// <summary>
/// The copy of the database that is left beside it whenever the server ends normally. If the database is damaged, the game continues from the entire
/// copy. With only a part of it, two players who had traded could end up owning the same thing.
/// </summary>
sealed class SafeCopy(string file, Action<string> log)
{
    /// <summary>How long the server waits, at its start and at its end, for a file that can't be read, and how long it pauses between attempts.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(15), Pause = TimeSpan.FromSeconds(0.5);

    readonly string copy = file + ".copy", fresh = file + ".new";

    /// <summary>The save of the game's first version, in a format that is no longer read. It stays where it is.</summary>
    readonly string firstFormat = Path.ChangeExtension(file, ".json");

    /// <summary>Checks the whole file, and replaces it if it is damaged or gone. Nothing may have it open.</summary>
    /// <exception cref="SaveException">The file was written by a newer version of the game, or can't be used for some other reason.</exception>
    public Damage? Restore()
    {
        // This is the first start, or the first one was killed before anything was written.
        if (new FileInfo(file) is not { Exists: true, Length: > 0 } && !File.Exists(copy))
        {
            if (!File.Exists(firstFormat)) return null;
            log($"everyone starts afresh, since {firstFormat} is in a format that is no longer read");
            return new Damage(firstFormat, Since: 0);
        }
        if (Examine(file) is var fault && fault == SaveFault.None) return null;
        if (fault == SaveFault.IsTooNew) throw new SaveException(fault, file);

        var isUsable = Examine(copy) == SaveFault.None;
        // The copy itself stays, so that there is one at every moment.
        if (isUsable) Duplicate(copy);
        var aside = SetAside(file);
        if (isUsable) File.Move(fresh, file);
        else if (SetAside(copy) is var other && aside == "") aside = other;
        var damage = new Damage(aside, isUsable ? (int)new DateTimeOffset(File.GetLastWriteTimeUtc(copy)).ToUnixTimeSeconds() : 0);
        log($"{file} is damaged or gone: {damage}");
        return damage;
    }

    /// <summary>Replaces the copy with a new one of a sound file. If that fails, for example on a full disk, the old one stays.</summary>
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

    /// <summary>
    /// Examines a file. If it can't be read, for example because another program has locked part of it, waits for a while; after that it counts as damaged.
    /// </summary>
    /// <exception cref="SaveException">The file may be sound, but can't be used.</exception>
    SaveFault Examine(string name)
    {
        var fault = WhileUnreadable(() => Database.Examine(name, log));
        return fault switch
        {
            SaveFault.CannotBeRead => SaveFault.IsDamaged,
            SaveFault.None or SaveFault.IsDamaged or SaveFault.IsTooNew => fault,
            _ => throw new SaveException(fault, name),
        };
    }

    /// <summary>Repeats an attempt for a few seconds, as long as the file can't be read. Any other fault is returned at once.</summary>
    public static SaveFault WhileUnreadable(Func<SaveFault> attempt)
    {
        var began = Stopwatch.GetTimestamp();
        SaveFault fault;
        while ((fault = attempt()) == SaveFault.CannotBeRead && Stopwatch.GetElapsedTime(began) < Patience) Thread.Sleep(Pause);
        return fault;
    }

    /// <summary>Writes everything in a sound file to a fresh one.</summary>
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
            // Half a copy would only take up space on a full disk.
            File.Delete(fresh);
            throw;
        }
    }

    /// <summary>Returns the new name; empty when there is no such file.</summary>
    static string SetAside(string name)
    {
        var aside = Database.NameAside(name, File.Exists);
        // The last changes may still be in the log beside the file. The log must not stay there, or it would change the next file.
        if (File.Exists(name + "-wal")) File.Move(name + "-wal", aside + "-wal", overwrite: true);
        if (!File.Exists(name)) return "";
        File.Move(name, aside);
        return aside;
    }
}
