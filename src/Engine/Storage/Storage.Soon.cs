using System.Collections.Concurrent;
using System.Text;
using System.Threading;
using System.Threading.Tasks;

namespace Nerrin.Engine;

// Writes files on another thread, so that no frame waits for the disk.
public static partial class Storage
{
    /// <summary>The shortest time between two writes, in seconds. While the player drags a slider, the settings change in every frame.</summary>
    const float Pause = 1;

    /// <summary>The newest contents of each file that isn't on the disk yet.</summary>
    static readonly ConcurrentDictionary<string, byte[]> waiting = new();

    /// <summary>Held while writing, so that older contents never replace newer ones.</summary>
    static readonly Lock disk = new();
    static readonly HashSet<string> failing = [];

    static Task writing = Task.CompletedTask;
    static float sinceWrite = Pause;

    /// <summary>
    /// Writes a file within about a second, while the game goes on. If the disk is full, the contents stay in memory, and writing is retried every second.
    /// </summary>
    public static void WriteSoon(string path, byte[] bytes) => waiting[path] = bytes;

    public static void WriteSoon(string path, string text) => WriteSoon(path, Encoding.UTF8.GetBytes(text));

    /// <summary>Returns once everything given to <see cref="WriteSoon(string, byte[])"/> is on the disk, or has failed. Any thread may call it.</summary>
    public static void Finish()
    {
        lock (disk)
            foreach (var file in waiting)
                // If the contents have changed in the meantime, the file stays in the list.
                if (TryWrite(file.Key, file.Value)) waiting.TryRemove(file);
    }

    static bool TryWrite(string path, byte[] bytes)
    {
        try
        {
            Write(path, bytes);
            failing.Remove(path);
            return true;
        }
        catch (Exception e)
        {
            if (failing.Add(path)) Log.Error($"'{path}' can't be saved", e);
            return false;
        }
    }

    /// <summary>Called at the end of every frame.</summary>
    internal static void Step()
    {
        sinceWrite += Clock.UnscaledDelta;
        if (waiting.IsEmpty || sinceWrite < Pause || !writing.IsCompleted) return;
        sinceWrite = 0;
        writing = Task.Run(Finish);
    }
}
