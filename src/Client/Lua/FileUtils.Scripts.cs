using System.IO;

namespace Mox.Utils;

public static partial class FileUtils
{
    /// <summary>Reads the text of a script; null if that fails. The name may use slashes or dots, with or without the extension.</summary>
    public static byte[]? LoadLuaFile(string fileName)
    {
        var name = fileName.EndsWith(".lua", StringComparison.OrdinalIgnoreCase) ? fileName[..fileName.LastIndexOf('.')] : fileName;
        name = name.Replace('.', '/').Replace('\\', '/');
        try
        {
            var asset = $"LuaScript/{name}.lua";
            // Without this check, a missing file would count as an empty script, which runs without complaint.
            if (!File.Exists(Storage.Within(Storage.Packaged, asset))) throw new FileNotFoundException($"there is no '{asset}'");
            return File.ReadAllBytes(GetStreamingAsset(asset));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogUtils.Error($"the script '{name}' can't be read: {e.Message}");
            return null;
        }
    }
}
