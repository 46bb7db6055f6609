using System;
using System.Collections.Generic;

namespace JqConfig;

/// <summary>A run of consecutive ids in consecutive rows; a table without gaps has one.</summary>
public readonly struct IdRange(uint id, int start, int count)
{
    public readonly uint id = id;
    public readonly int start = start;
    public readonly int count = count;

    public bool Contains(uint id) => id >= this.id && id < (long)this.id + count;

    public int GetIndex(uint id) => start + (int)(id - this.id);

    /// <summary>The runs of an id column, or null for a table without rows. The ids must rise from row to row.</summary>
    public static IdRange[]? Build(uint[] data)
    {
        if (data.Length == 0) return null;
        var runs = new List<IdRange>();
        var first = 0;
        for (var row = 1; row < data.Length; row++)
        {
            if (data[row] <= data[row - 1]) throw new InvalidOperationException("Id should be sorted first");
            if (data[row] == data[row - 1] + 1) continue;
            runs.Add(new(data[first], first, row - first));
            first = row;
        }
        runs.Add(new(data[first], first, data.Length - first));
        return [.. runs];
    }

    /// <summary>The row of an id, or -1.</summary>
    public static int GetIndex(IdRange[]? range, uint id)
    {
        if (range == null) return -1;
        var (lo, hi) = (0, range.Length);
        while (lo < hi)
        {
            var mid = (lo + hi) / 2;
            if (range[mid].Contains(id)) return range[mid].GetIndex(id);
            if (range[mid].id < id) lo = mid + 1;
            else hi = mid;
        }
        return -1;
    }
}
