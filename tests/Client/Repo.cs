using System.IO;

namespace Nerrin.Client.Tests;

static class Repo
{
    public static string File(string path)
    {
        var folder = AppContext.BaseDirectory;
        while (!System.IO.File.Exists(Path.Combine(folder, "Nerrin.slnx"))) folder = Path.GetDirectoryName(folder) ?? throw new FileNotFoundException("outside the repository");
        return Path.Combine(folder, path);
    }
}
