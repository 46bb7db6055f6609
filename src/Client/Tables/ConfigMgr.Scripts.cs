using JqConfig.Db;

namespace Mox.Engine;

/// <summary>The three functions with which scripts read the game's tables. A script first selects a table; the selection applies to all scripts.</summary>
public sealed partial class ConfigMgr
{
    Table? activeTable;

    // Script functions that create a list and a vector, since only a script can create such objects.
    ScriptFunction? newList, newVector;

    Table ActiveTable => activeTable ?? throw new InvalidOperationException("no table is selected: call JqConfig.TableLoadTable first");

    /// <summary>Puts the three functions into the scripts' table JqConfig, which Boot.lua has made.</summary>
    public void Register()
    {
        newList = Compile("function(...) return { ... } end");
        newVector = Compile("function(x, y, z) return { x = x, y = y, z = z } end");
        using var offer = Compile("function(name, f) rawset(JqConfig, name, f) end");
        offer.Call(nameof(TableLoadTable), new Func<object?, object?>(TableLoadTable));
        offer.Call(nameof(TableGetIndex), new Func<object?, object?>(TableGetIndex));
        offer.Call(nameof(TableGetValue), new Func<object?, object?, object?, object?>(TableGetValue));

        static ScriptFunction Compile(string function) =>
            (ScriptFunction)ScriptState.Current!.RunText($"return {function}", nameof(ConfigMgr))![0]!;
    }

    /// <summary>Selects a game table by its full name. Returns true, or nil when there is no such table.</summary>
    public static object? TableLoadTable(object? name)
    {
        Instance.activeTable = Instance.tableDict?.GetValueOrDefault(Convert.ToString(name, CultureInfo.InvariantCulture) ?? "");
        return Instance.activeTable == null ? null : true;
    }

    /// <summary>The index of the row with this id, counted from 0; -1 if there is none.</summary>
    public static object? TableGetIndex(object? id) => Instance.ActiveTable.GetIndex((uint)Number(id));

    /// <summary>
    /// The value of one cell in the selected table. The cell is identified by its data type, its position among the columns of that type, and its
    /// row.
    /// </summary>
    public static object? TableGetValue(object? type, object? poolIndex, object? row) =>
        Instance.GetValue((DataType)Number(type), Number(poolIndex), Number(row));

    object? GetValue(DataType type, int poolIndex, int row) => type switch
    {
        DataType.Bool => ActiveTable.GetBool(poolIndex, row),
        DataType.Int => ActiveTable.GetInt(poolIndex, row),
        DataType.UInt => ActiveTable.GetUInt(poolIndex, row),
        DataType.ULong => ActiveTable.GetULong(poolIndex, row).ToString(CultureInfo.InvariantCulture),
        DataType.Float => ActiveTable.GetFloat(poolIndex, row),
        DataType.Str => ActiveTable.GetStr(poolIndex, row),
        DataType.Vector => NewVector(ActiveTable.GetVector(poolIndex, row)),
        DataType.BoolArray => NewList(ActiveTable.GetBoolArray(poolIndex, row).ToArray()),
        DataType.IntArray => NewList(ActiveTable.GetIntArray(poolIndex, row).ToArray()),
        DataType.UIntArray => NewList(ActiveTable.GetUIntArray(poolIndex, row).ToArray()),
        DataType.FloatArray => NewList(ActiveTable.GetFloatArray(poolIndex, row).ToArray()),
        DataType.StrArray => NewList(ActiveTable.GetStrArray(poolIndex, row).ToArray()),
        DataType.VectorArray => NewList(ActiveTable.GetVectorArray(poolIndex, row).ToArray().Select(NewVector)),
        _ => Unsupported(type),
    };

    object? NewVector(Zr.Game.Vector3 v) => newVector!.Call(v.X, v.Y, v.Z)![0];

    object? NewList<T>(IEnumerable<T> values) => newList!.Call([.. values])![0];

    static object? Unsupported(DataType type)
    {
        LogUtils.Error($"scripts can't read columns of the type {type}");
        return null;
    }

    // Scripts may pass ids of 2^31 and above. The client keeps such an id as the negative number with the same bits.
    static int Number(object? value) => unchecked((int)Convert.ToInt64(value, CultureInfo.InvariantCulture));
}
