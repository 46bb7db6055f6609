using System.IO;
using System.Text;

namespace Nerrin.Engine;

/// <summary>Two folders: what the program keeps for one profile, and the game's packaged data, which is only read.</summary>
public static class Storage
{
    /// <summary>What the player is told when the game can't start because nothing can be written to its folder.</summary>
    public const string NothingKept = "The disk is full, or the game's folder can't be written: nothing you do could be kept";

    /// <summary>How many bytes must be free for the game to start: about as many as it writes then.</summary>
    const int Needed = 1 << 18;

    static string? folder, throwAway, packaged;

    static Storage() => GameLoop.Resetting += Close;

    /// <summary>The folder of the profile. Until <see cref="Open"/> names one, it is a temporary folder.</summary>
    public static string Folder => folder ??= throwAway = Directory.CreateTempSubdirectory("nerrin-").FullName;

    public static string Packaged => packaged ?? Path.Combine(AppContext.BaseDirectory, "world");

    /// <exception cref="IOException">Nothing can be kept in the profile's folder.</exception>
    public static void Open(string profileFolder, string packagedFolder)
    {
        packaged = Path.GetFullPath(packagedFolder);
        try
        {
            folder = Directory.CreateDirectory(profileFolder).FullName;
            Prefs.Load();
            using var trial = File.Create(Path.Combine(folder, ".try"), 1, FileOptions.DeleteOnClose);
            trial.Write(new byte[Needed]);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            throw new IOException(NothingKept, e);
        }
    }

    static void Close()
    {
        try { if (throwAway != null) Directory.Delete(throwAway, recursive: true); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Debug($"'{throwAway}' stays: {e.Message}"); }
        (folder, throwAway, packaged) = (null, null, null);
    }

    /// <summary>Turns a relative path with "/" into one below the folder. A path that leads out of the folder is refused.</summary>
    public static string Within(string root, string relative)
    {
        var path = Path.GetFullPath(Path.Combine(root, relative));
        var inside = Path.TrimEndingDirectorySeparator(Path.GetFullPath(root)) + Path.DirectorySeparatorChar;
        return path.StartsWith(inside, StringComparison.Ordinal) ? path : throw new IOException($"'{relative}' leads out of '{root}'");
    }

    /// <summary>Writes a file so that it has either its old or its new content, even if the program dies meanwhile.</summary>
    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var fresh = $"{path}.{Environment.ProcessId}.new";
        try
        {
            using (var file = File.Create(fresh))
            {
                file.Write(bytes);
                file.Flush(flushToDisk: true);
            }
            File.Move(fresh, path, overwrite: true);
        }
        catch
        {
            // Half a file would only take room on a full disk.
            File.Delete(fresh);
            throw;
        }
    }

    public static void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));
}
