using System;
using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Threading.Tasks;
using Mox.Engine;
using Mox.GUI;
using Nerrin.Engine;

namespace Nerrin;

/// <summary>
/// Repacks the files in "world" while the game is running, for developers who change them. F5, or "Hot" on the GM panel, starts it. It does nothing
/// unless the game was started from the build folder of its sources.
/// </summary>
sealed class HotReload : IDisposable
{
    readonly Options options;
    readonly string? root;
    Task<string[]>? packing;
    bool isAsked;

    public HotReload(Options options)
    {
        this.options = options;
        // A folder given with --world belongs to the user, so nothing in it is replaced.
        var isOwnCopy = options.World == Options.WorldBesideProgram;
        for (root = isOwnCopy ? options.World : null; root != null && !File.Exists(Path.Combine(root, "Nerrin.slnx"));) root = Path.GetDirectoryName(root);
        GmPanel.HotPressed += Ask;
        GameLoop.FrameBegins += CheckKey;
    }

    // The options are checked first, since a start that failed may not have got as far as the profile.
    bool ServesDeveloper => options.IsDeveloper || GameDataMgr.Instance.devProfile.isTestAttribute;

    string Packed => Path.Combine(root!, "artifacts", "world");

    void Ask() => isAsked = true;

    void CheckKey(float seconds) => isAsked |= Keys.Pressed(Key.F5) && ServesDeveloper;

    /// <summary>Whether the changed world is ready for a restart. Call this between two frames. Faults are reported, and leave everything unchanged.</summary>
    public bool IsDone()
    {
        if (isAsked && packing == null && root != null) packing = Task.Run(Pack);
        isAsked = false;
        if (packing is not { IsCompleted: true } ended) return false;
        packing = null;
        var faults = ended.GetAwaiter().GetResult();
        foreach (var fault in faults) Log.Error(fault);
        if (faults.Length == 0) Copy();
        return faults.Length == 0;
    }

    /// <summary>Packs the world. Returns the faults, each with its file and line.</summary>
    async Task<string[]> Pack()
    {
        try
        {
            // "dotnet run -r win-x64" adds the system to the folder's name, but not to that of the packer, which always runs on this machine.
            var build = Path.GetFileName(AppContext.BaseDirectory.TrimEnd(Path.DirectorySeparatorChar)).Split('_')[0];
            var packer = Path.Combine(root!, "artifacts", "bin", "World", build, "Nerrin.World.dll");
            var start = new ProcessStartInfo("dotnet", [packer, "world", Path.Combine("src", "Tables", "Tables.schema"), Packed])
            {
                WorkingDirectory = root,
                RedirectStandardError = true,
            };
            using var process = Process.Start(start)!;
            var faults = await process.StandardError.ReadToEndAsync();
            await process.WaitForExitAsync();
            return process.ExitCode == 0 ? [] : [.. faults.Split('\n', StringSplitOptions.RemoveEmptyEntries).DefaultIfEmpty("the world can't be packed")];
        }
        catch (Exception e)
        {
            return [$"the world can't be packed: {e.Message}"];
        }
    }

    /// <summary>Copies the packed world to the folder that the game reads from, so that the running game's files stay intact during packing.</summary>
    void Copy()
    {
        foreach (var copy in Directory.GetFiles(options.World, "*", SearchOption.AllDirectories))
            if (!File.Exists(Path.Combine(Packed, Path.GetRelativePath(options.World, copy)))) File.Delete(copy);
        foreach (var file in new DirectoryInfo(Packed).EnumerateFiles("*", SearchOption.AllDirectories))
        {
            var copy = new FileInfo(Path.Combine(options.World, Path.GetRelativePath(Packed, file.FullName)));
            if (copy.Exists && copy.Length == file.Length && copy.LastWriteTimeUtc == file.LastWriteTimeUtc) continue;
            copy.Directory!.Create();
            file.CopyTo(copy.FullName, overwrite: true);
        }
    }

    public void Dispose()
    {
        GmPanel.HotPressed -= Ask;
        GameLoop.FrameBegins -= CheckKey;
    }
}
