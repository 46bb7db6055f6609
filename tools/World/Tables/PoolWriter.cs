using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Linq;

namespace Nerrin.World;

using Vector3 = Zr.Game.Vector3;

/// <summary>Collects the values that the cells of one table refer to; equal values and equal lists are stored once.</summary>
internal sealed class PoolWriter
{
    private const int NoValue = -1;

    // The types of the values, in the order of the file. No cell refers to a double, but the file has a place for them.
    private static readonly Type[] types =
    [
        typeof(uint), typeof(int), typeof(long), typeof(ulong), typeof(float), typeof(double),
        typeof(bool), typeof(Vector3), typeof(string),
    ];

    private readonly Dictionary<Type, List<object>> lists = types.ToDictionary(type => type, _ => new List<object>());
    private readonly Dictionary<(Type, string), int> starts = [];

    /// <summary>Where a text or a vector is in the pool.</summary>
    public int Single(object? value) => value == null ? NoValue : Place([value]);

    /// <summary>Where the values of a list are in the pool, side by side.</summary>
    public (int Start, ushort Length) Run(Array? values) =>
        values is { Length: > 0 } ? (Place([.. values.Cast<object>()]), checked((ushort)values.Length)) : default;

    public void Write(BinaryWriter file)
    {
        foreach (var type in types)
        {
            file.Write(lists[type].Count);
            foreach (var value in lists[type]) Write(file, value);
        }
    }

    private int Place(object[] values)
    {
        var type = values[0].GetType();
        var key = (type, string.Concat(values.Select(Key)));
        if (starts.TryGetValue(key, out var start)) return start;
        start = starts[key] = lists[type].Count;
        lists[type].AddRange(values);
        return start;
    }

    // Represents a value as exact text, since vectors that are very close count as equal. Each text starts with its length, to tell "a", "b" from "ab".
    private static string Key(object value)
    {
        var text = Convert.ToString(value, CultureInfo.InvariantCulture)!;
        return $"{text.Length}:{text}";
    }

    private static void Write(BinaryWriter file, object value)
    {
        switch (value)
        {
            case uint number: file.Write(number); break;
            case int number: file.Write(number); break;
            case long number: file.Write(number); break;
            case ulong number: file.Write(number); break;
            case float number: file.Write(number); break;
            case bool flag: file.Write(flag); break;
            case string text: file.Write(text); break;
            case Vector3 vector:
                file.Write(vector.X);
                file.Write(vector.Y);
                file.Write(vector.Z);
                break;
        }
    }
}
