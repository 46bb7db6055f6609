using System.Diagnostics;
using JqConfig;
using JqConfig.Db;

namespace Mox.Engine;

/// <summary>Owns the tables of the game: loads them for the client's records and opens them to the scripts.</summary>
public sealed partial class ConfigMgr : Singleton<ConfigMgr>
{
    /// <summary>The table library's messages in the client's log.</summary>
    public sealed class ClientLogOutput(int level) : LogOutput(level)
    {
        // A missing column stops the start, so a person must be able to read which one.
        public override void DoPrint(int level, string message) => LogUtils.Warn(message);
    }

    /// <summary>The library's warnings are level 4.</summary>
    const int LoggedLevels = 2 | 4 | 8;

    Dictionary<string, Table>? tableDict;
    ScriptFunction? clearConfigCacheFun;

    /// <summary>Scripts first: their module defines its accessors, and may read no table while it runs.</summary>
    public void Reload()
    {
        LoadLuaConfigData();
        LoadConfigData();
    }

    public void LoadLuaConfigData()
    {
        Register();
        LuaUtils.LoadLuaFile("Mox/ClientConfig.lua");
        clearConfigCacheFun = ScriptState.Current!.Globals.Function("ClearConfigCache");
    }

    public void LoadConfigData() =>
        LoadConfigData(FileUtils.GetStreamingAsset(TableFiles.DataName), FileUtils.GetStreamingAsset(TableFiles.InfoName));

    /// <summary>Fails when a file is damaged or lacks a column that the client needs; the message names it.</summary>
    public void LoadConfigData(string dataPath, string infoPath)
    {
        var clock = Stopwatch.StartNew();
        Logger.output = new ClientLogOutput(LoggedLevels);
        tableDict = TableFiles.Load(dataPath, infoPath);
        LanguageString.Forget();
        Log.Info($"{tableDict.Count} tables loaded in {clock.ElapsedMilliseconds} ms");
    }

    /// <summary>All texts of all languages, each with the number of its row.</summary>
    public IEnumerable<(uint Row, string Text)> Texts()
    {
        if (tableDict?.GetValueOrDefault("LanguageConfig") is not { } table) yield break;
        int Pool(string column) => table.columnList.Find(c => c.name == column)!.poolIndex;
        var (ids, contents) = (table.GetUIntPool(Pool("Id")), Pool("Content"));
        for (var i = 0; i < ids.Length; i++) yield return (ids[i], table.GetStr(contents, i) ?? "");
    }

    /// <summary>Empties the record caches of scripts and client; each scene load calls it.</summary>
    public void ResetCache()
    {
        if (clearConfigCacheFun.Alive()) clearConfigCacheFun.Call();
        ConfigLoader.ResetCache();
    }
}
