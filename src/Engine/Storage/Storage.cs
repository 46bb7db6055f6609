using System.IO;
using System.Text;

namespace Nerrin.Engine;

/// <summary>Thrown when the game can't start or go on, because nothing that the player does could be saved. The message is one of the game's texts.</summary>
/// <param name="place">The file or folder concerned.</param>
public sealed class NotKeptException(string why, string place, Exception inner) : IOException(why, inner)
{
    /// <summary>The systems' error codes for a disk that is full, or that has no space left for this user.</summary>
    const int NoSpace = 28, NoQuota = 122, WindowsDiskFull = unchecked((int)0x80070070);

    public string Place => place;

    public static NotKeptException Of(Exception fault, string place) => new(fault.HResult is NoSpace or NoQuota or WindowsDiskFull
        ? "The disk is full: your progress can't be saved"
        : "The game can't write its files: your progress can't be saved", place, fault);
}

/// <summary>Two folders: one for everything that the program stores for a profile, and one for the game's packaged data, which is only read.</summary>
public static partial class Storage
{
    /// <summary>How many bytes must be free for the game to start: about as many as it writes at that point.</summary>
    const int Needed = 1 << 21;

    static string? folder, throwAway, packaged;

    /// <summary>The profile's folder. Until <see cref="Open"/> sets one, it is a temporary folder.</summary>
    public static string Folder => folder ??= throwAway = Directory.CreateTempSubdirectory("nerrin-").FullName;

    public static string Packaged => packaged ?? Path.Combine(AppContext.BaseDirectory, "world");

    /// <exception cref="NotKeptException"/>
    public static void Open(string profileFolder, string packagedFolder)
    {
        // The settings so far belong to the previous folder.
        Prefs.Save();
        packaged = Path.GetFullPath(packagedFolder);
        try { Prepare(profileFolder); }
        finally
        {
            // This comes first, so that an error message is in the language that the player has set.
            if (Directory.Exists(profileFolder)) folder = Path.GetFullPath(profileFolder);
            Prefs.Load();
        }
    }

    /// <summary>Makes sure that the folder exists and is writable.</summary>
    /// <exception cref="NotKeptException"/>
    public static void Prepare(string folder)
    {
        folder = Path.GetFullPath(folder);
        try
        {
            Directory.CreateDirectory(folder);
            using var trial = File.Create(Path.Combine(folder, $".{Environment.ProcessId}.try"), 1, FileOptions.DeleteOnClose);
            trial.Write(new byte[Needed]);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            throw NotKeptException.Of(e, folder);
        }
    }

    /// <summary>Saves what is still to be saved, and forgets the folders and settings. Otherwise the next profile in this process would start with them.</summary>
    internal static void Close()
    {
        Prefs.Save();
        Prefs.Forget();
        lock (disk)
        {
            waiting.Clear();
            failing.Clear();
        }
        try { if (throwAway != null) Directory.Delete(throwAway, recursive: true); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Debug($"'{throwAway}' can't be deleted: {e.Message}"); }
        (folder, throwAway, packaged) = (null, null, null);
    }

    /// <summary>Turns a relative path with "/" into one below the folder. A path that leads out of the folder is refused.</summary>
    public static string Within(string root, string relative)
    {
        var path = Path.GetFullPath(Path.Combine(root, relative));
        var inside = Path.TrimEndingDirectorySeparator(Path.GetFullPath(root)) + Path.DirectorySeparatorChar;
        return path.StartsWith(inside, StringComparison.Ordinal) ? path : throw new IOException($"'{relative}' is outside '{root}'");
    }

    /// <summary>Writes a file so that it has either its old or its new contents, even if the program dies in between.</summary>
    /// <param name="lasts">
    /// Whether to wait until the file would survive a power failure. Pass false only for a file that the game can make again.
    /// </param>
    public static void Write(string path, ReadOnlySpan<byte> bytes, bool lasts = true)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var fresh = $"{path}.{Environment.ProcessId}.new";
        try
        {
            using (var file = File.Create(fresh))
            {
                file.Write(bytes);
                file.Flush(flushToDisk: lasts);
            }
            File.Move(fresh, path, overwrite: true);
        }
        catch
        {
            // Half a file would only take up space on a full disk.
            File.Delete(fresh);
            throw;
        }
    }

    public static void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));
}
