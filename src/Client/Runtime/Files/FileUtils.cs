using System.IO;
using System.Security.Cryptography;

namespace Mox.Utils;

/// <summary>Reads and writes files in the folder of the player's profile. Files that come with the game are copied there before they are read.</summary>
public static partial class FileUtils
{
    const string PreloadFile = "preload_info.txt";

    public sealed class LocalInfo
    {
        public string name = "Mox", svn = "", ressvn = "";
        public int bundlesvn, svnNum;
    }

    public static string getFilePath(string fileName) => $"{Storage.Folder}/{fileName}";

    /// <summary>
    /// The path of an up-to-date copy of a packaged file, or of the file itself if no copy can be made. If the file can't be read, the error is
    /// logged and the copy is empty.
    /// </summary>
    public static string GetStreamingAsset(string fileName)
    {
        var source = Storage.Within(Storage.Packaged, fileName);
        var copy = Storage.Within(Storage.Folder, fileName);
        LogUtils.Debug($"FromJar:{fileName}");
        byte[] bytes = [];
        try { bytes = File.ReadAllBytes(source); }
        catch (Exception e) when (IsFileFault(e)) { Log.Error($"{fileName} can't be read: {e.Message}"); }
        LogUtils.Debug($"Done: {fileName}");

        try
        {
            var upToDate = copy == source || File.Exists(copy) && bytes.AsSpan().SequenceEqual(File.ReadAllBytes(copy));
            if (!upToDate) Storage.Write(copy, bytes, lasts: false);
            return copy;
        }
        catch (Exception e) when (IsFileFault(e))
        {
            LogUtils.Warn($"there is no copy of {fileName}", e.Message);
            return source;
        }
    }

    public static byte[]? LoadFile(string fileName)
    {
        var path = GetStreamingAsset(fileName);
        LogUtils.Debug("Loading Banks");
        try { return File.ReadAllBytes(path); }
        catch (Exception e) when (IsFileFault(e))
        {
            LogUtils.Debug($"Cannot read {path}: {e.Message} : No banks loaded.");
            return null;
        }
    }

    /// <summary>Reads the revisions of the program and of its data, from a file with two lines.</summary>
    public static LocalInfo LoadLocalInfo()
    {
        var lines = File.ReadAllLines(GetStreamingAsset("info.txt"));
        var info = new LocalInfo();
        if (lines.Length > 0) info.svn = lines[0];
        if (lines.Length > 1) info.ressvn = lines[1];
        _ = int.TryParse(info.svn, out info.svnNum);
        _ = int.TryParse(info.ressvn, out info.bundlesvn);
        return info;
    }

    /// <summary>Reads, once, which resources each raid needs before it begins.</summary>
    public static void LoadRaidPreloadInfo()
    {
        if (PreloadRaidDataMgr.Instance.IsInitialized) return;
        PreloadRaidDataMgr.Instance.Read(File.ReadAllLines(GetStreamingAsset(PreloadFile)));
    }

    public static void WriteRaidPreloadInfo()
    {
        try { Storage.Write(getFilePath(PreloadFile), string.Concat(PreloadRaidDataMgr.Instance.GetAllRaidDatas())); }
        catch (Exception e) when (IsFileFault(e)) { Log.Error($"{PreloadFile} can't be written", e); }
    }

    public static string ComputeMD5(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));

    static bool IsFileFault(Exception e) => e is IOException or UnauthorizedAccessException;
}
