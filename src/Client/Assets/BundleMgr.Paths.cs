using System.IO;
using System.Text.RegularExpressions;

namespace Mox.Engine;

public sealed partial class BundleMgr
{
    static string? bundleFolerPath;

    /// <summary>Forward slashes, no white space, no '#'.</summary>
    public static string LegalizePath(string oldPath) => WhiteSpace().Replace(oldPath.Replace('#', '_').Replace('\\', '/'), "");

    /// <summary>From a path in the sources ("Assets/Res/…") to the packed asset's.</summary>
    public static string GetBundlePath(string assetPath)
    {
        var ext = Path.GetExtension(assetPath).ToLowerInvariant();
        ext = BundleConsts.EXT_SUFFIX_DICT.GetValueOrDefault(ext, ext);
        var path = LegalizePath(assetPath)[BundleConsts.ASSET_FOLDER_NAME.Length..];
        return Path.GetDirectoryName(path)!.Replace('\\', '/') + "/" + Path.GetFileNameWithoutExtension(path) + ext;
    }

    public static string GetBundlePath(string assetPath, string subName, string suf) =>
        LegalizePath(assetPath[BundleConsts.ASSET_FOLDER_NAME.Length..] + "/" + subName + BundleConsts.EXT_SUFFIX_DICT.GetValueOrDefault(suf, suf));

    public static string GetBundleFullPath(string assetPath) => Full(GetBundlePath(assetPath));
    public static string GetBundleFullPath(string assetPath, string subName, string suf) => Full(GetBundlePath(assetPath, subName, suf));

    public static string GetBundleFolderPath() => bundleFolerPath ??= LegalizePath(Path.GetDirectoryName(Storage.Packaged) + BundleConsts.BUNDLE_FOLDER_NAME);

    public static string? GetTempBundleFolderPath() => null;

    static string Full(string bundlePath) => GetBundleFolderPath() + "/" + bundlePath + BundleConsts.BUNDLE_FILE_EXT;

    [GeneratedRegex(@"\s+")]
    private static partial Regex WhiteSpace();
}
