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
            return File.ReadAllBytes(Storage.Within(Storage.Packaged, $"LuaScript/{name}.lua"));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogUtils.Error("Cant read lua script", name, e.Message);
            return null;
        }
    }
}
