using System;
using System.Diagnostics;
using System.IO;
using Xunit;

namespace Nerrin.Tables.Tests;

public sealed class BuildTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("nerrin-build-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_build_copies_only_what_has_changed_in_the_world()
    {
        Write("artifacts/world/kept", "old");
        Write("artifacts/world/gone", "old");
        Build();
        // Marks the program's copy. The mark is lost if the file is copied again.
        var (copy, time) = (Path.Combine(folder, "bin/world/kept"), File.GetLastWriteTimeUtc(Path.Combine(folder, "artifacts/world/kept")));
        File.WriteAllText(copy, "own");
        File.SetLastWriteTimeUtc(copy, time);
        File.Delete(Path.Combine(folder, "artifacts/world/gone"));
        Write("artifacts/world/new/one", "new");
        Build();
        Assert.Equal("own", File.ReadAllText(copy));
        Assert.False(File.Exists(Path.Combine(folder, "bin/world/gone")));
        Assert.Equal("new", File.ReadAllText(Path.Combine(folder, "bin/world/new/one")));
    }

    private void Write(string name, string text)
    {
        var path = Path.Combine(folder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    /// <summary>Copies the world next to a program, into a path with one slash too many, because Windows paths mix both kinds of slashes.</summary>
    private void Build()
    {
        using var build = Process.Start("dotnet",
            ["msbuild", $"{Repo.Root}/tools/World/World.targets", "-t:CopyWorld", $"-p:RepoRoot={folder}/", $"-p:OutDir={folder}//bin/", "-nr:false", "-v:q", "-nologo"]);
        build.WaitForExit();
        Assert.Equal(0, build.ExitCode);
    }
}
