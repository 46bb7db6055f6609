using System.Diagnostics;
using JqConfig;
using JqConfig.Db;

namespace Mox.Engine;

/// <summary>Owns the game's tables: loads them, and lets both client and scripts read them.</summary>
public sealed partial class ConfigMgr : Singleton<ConfigMgr>
{
    /// <summary>Writes the messages of the library that reads the tables to the client's log.</summary>
    public sealed class ClientLogOutput(int level) : LogOutput(level)
    {
        // If a column is missing, the game can't start, so the log must say which one.
        public override void DoPrint(int level, string message) => LogUtils.Warn(message);
    }

    /// <summary>Which levels of the library's messages are logged. 4 means warnings.</summary>
    const int LoggedLevels = 2 | 4 | 8;

    Dictionary<string, Table>? tableDict;
    ScriptFunction? clearConfigCacheFun;

    /// <summary>Reloads all tables. The scripts' module comes first, since it can't read tables while it is being loaded.</summary>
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

    /// <summary>Loads the tables. Fails if a file is damaged or lacks a column that the client needs; the message names it.</summary>
    public void LoadConfigData(string dataPath, string infoPath)
    {
        var clock = Stopwatch.StartNew();
        Logger.output = new ClientLogOutput(LoggedLevels);
        tableDict = TableFiles.Load(dataPath, infoPath);
        LanguageString.Forget();
        ZrServerScriptAuto.ConfigScriptAuto.Load();
        Log.Info($"{tableDict.Count} tables loaded in {clock.ElapsedMilliseconds} ms");
    }

    /// <summary>All texts in all languages, each with its row number.</summary>
    public IEnumerable<(uint Row, string Text)> Texts()
    {
        if (tableDict?.GetValueOrDefault("LanguageConfig") is not { } table) yield break;
        int Pool(string column) => table.columnList.Find(c => c.name == column)!.poolIndex;
        var (ids, contents) = (table.GetUIntPool(Pool("Id")), Pool("Content"));
        for (var i = 0; i < ids.Length; i++) yield return (ids[i], table.GetStr(contents, i) ?? "");
    }

    /// <summary>Clears the rows that scripts and the client have cached. This happens at every change of scene.</summary>
    public void ResetCache()
    {
        if (clearConfigCacheFun.Alive()) clearConfigCacheFun.Call();
        ConfigLoader.ResetCache();
    }
}
