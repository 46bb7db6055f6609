using System.Globalization;
using System.Linq;
using JqConfig;
using JqConfig.Db;

namespace Mox.Engine;

/// <summary>The three functions by which scripts read tables. All scripts share one selected table.</summary>
public sealed partial class ConfigMgr
{
    // Script tables are made by scripts.
    const string Helpers = """
        return function(load, index, value)
          rawset(JqConfig, 'TableLoadTable', load)
          rawset(JqConfig, 'TableGetIndex', index)
          rawset(JqConfig, 'TableGetValue', value)
        end,
        function(...) return {...} end,
        function(x, y, z) return { x = x, y = y, z = z } end
        """;

    Table? activeTable;
    ScriptFunction? newList;
    ScriptFunction? newVector;

    Table ActiveTable => activeTable ?? throw new InvalidOperationException("no table is selected: call JqConfig.TableLoadTable first");

    public void Register()
    {
        var made = ScriptState.Current!.RunText(Helpers, "ConfigMgr")!;
        (newList, newVector) = ((ScriptFunction)made[1]!, (ScriptFunction)made[2]!);
        using var register = (ScriptFunction)made[0]!;
        register.Call((Func<object?, object?>)TableLoadTable, (Func<object?, object?>)TableGetIndex, (Func<object?, object?, object?, object?>)TableGetValue);
    }

    /// <summary>Selects a table by its full name: true, or nil when there is none of that name.</summary>
    public static object? TableLoadTable(object? name)
    {
        Instance.activeTable = Instance.tableDict?.GetValueOrDefault(Convert.ToString(name, CultureInfo.InvariantCulture) ?? "");
        return Instance.activeTable == null ? null : true;
    }

    /// <summary>The row of an id, counted from 0, or -1.</summary>
    public static object? TableGetIndex(object? id) => Instance.ActiveTable.GetIndex((uint)Number(id));

    /// <summary>One cell by data type, pool index and row.</summary>
    public static object? TableGetValue(object? type, object? poolIndex, object? row) =>
        Instance.GetValue((DataType)Number(type), Number(poolIndex), Number(row));

    object? GetValue(DataType type, int poolIndex, int row)
    {
        switch (type)
        {
            case DataType.Bool: return ActiveTable.GetBool(poolIndex, row);
            case DataType.Int: return ActiveTable.GetInt(poolIndex, row);
            case DataType.UInt: return ActiveTable.GetUInt(poolIndex, row);
            case DataType.ULong: return ActiveTable.GetULong(poolIndex, row).ToString(CultureInfo.InvariantCulture);
            case DataType.Float: return ActiveTable.GetFloat(poolIndex, row);
            case DataType.Str: return ActiveTable.GetStr(poolIndex, row);
            case DataType.Vector: return NewVector(ActiveTable.GetVector(poolIndex, row));
            case DataType.BoolArray: return NewList(ActiveTable.GetBoolArray(poolIndex, row));
            case DataType.IntArray: return NewList(ActiveTable.GetIntArray(poolIndex, row));
            case DataType.UIntArray: return NewList(ActiveTable.GetUIntArray(poolIndex, row));
            case DataType.FloatArray: return NewList(ActiveTable.GetFloatArray(poolIndex, row));
            case DataType.StrArray: return NewList(ActiveTable.GetStrArray(poolIndex, row));
            case DataType.VectorArray: return newList!.Call([.. ActiveTable.GetVectorArray(poolIndex, row).ToArray().Select(NewVector)])![0];
            default:
                LogUtils.Error($"lua config unsupport type: {type}");
                return null;
        }
    }

    object? NewVector(Zr.Game.Vector3 v) => newVector!.Call(v.X, v.Y, v.Z)![0];

    object? NewList<T>(JqArray<T> values) => newList!.Call([.. values.ToArray().Select(v => (object?)v)])![0];

    // Scripts know whole and broken numbers; an id above 2^31 is taken bit for bit.
    static int Number(object? value) => unchecked((int)Convert.ToInt64(value, CultureInfo.InvariantCulture));
}
