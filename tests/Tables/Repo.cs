using System;
using System.IO;

namespace Nerrin.Tables.Tests;

internal static class Repo
{
    /// <summary>The loaded tables are static, so the tests that load them take turns.</summary>
    public const string LoadedTables = "loaded tables";

    public static string Root { get; } = FindRoot();
    public static string Schema => Path.Combine(Root, "src/Tables/Tables.schema");

    private static string FindRoot()
    {
        var path = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(path, "Nerrin.slnx"))) path = Path.GetDirectoryName(path)!;
        return path;
    }
}
