using System.IO;

namespace Mox.Engine;

public sealed partial class BundleMgr
{
    /// <summary>The path as bundles write it: with forward slashes, without white space, and with '_' for '#'.</summary>
    public static string LegalizePath(string oldPath) =>
        BundleConsts.WHITE_SPACE_REGEX.Replace(oldPath.Replace('#', '_').Replace('\\', '/'), "");

    /// <summary>Turns the path of a source file ("Assets/Res/…") into the path of the packed asset.</summary>
    public static string GetBundlePath(string assetPath)
    {
        var path = LegalizePath(assetPath)[BundleConsts.ASSET_FOLDER_NAME.Length..];
        var ending = Path.GetExtension(path);
        return path[..^ending.Length] + PackedEnding(ending.ToLowerInvariant());
    }

    public static string GetBundlePath(string assetPath, string subName, string suf) =>
        LegalizePath($"{assetPath[BundleConsts.ASSET_FOLDER_NAME.Length..]}/{subName}{PackedEnding(suf)}");

    public static string GetBundleFullPath(string assetPath) => Full(GetBundlePath(assetPath));
    public static string GetBundleFullPath(string assetPath, string subName, string suf) => Full(GetBundlePath(assetPath, subName, suf));

    /// <summary>The folder that actually holds the bundles: that of the packed game data.</summary>
    public static string GetBundleFolderPath() => Storage.Packaged.Replace('\\', '/');

    public static string? GetTempBundleFolderPath() => null;

    static string Full(string bundlePath) => GetBundleFolderPath() + "/" + bundlePath + BundleConsts.BUNDLE_FILE_EXT;
    static string PackedEnding(string ending) => BundleConsts.EXT_SUFFIX_DICT.GetValueOrDefault(ending, ending);
}
