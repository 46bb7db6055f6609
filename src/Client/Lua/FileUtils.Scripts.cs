using System.IO;

namespace Mox.Utils;

public static partial class FileUtils
{
    /// <summary>The text of a script, named with slashes or dots, with or without its extension; null when it can't be read.</summary>
    public static byte[]? LoadLuaFile(string fileName)
    {
        var name = fileName.EndsWith(".lua", StringComparison.OrdinalIgnoreCase) ? fileName[..fileName.LastIndexOf('.')] : fileName;
        name = name.Replace('.', '/').Replace('\\', '/');
        try
        {
            // TODO FileUtils.GetStreamingAsset
            return File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "LuaScript", name + ".lua"));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // TODO LogUtils.Error
            Log.Error($"Cant read lua script {name} {e.Message}");
            return null;
        }
    }
}
