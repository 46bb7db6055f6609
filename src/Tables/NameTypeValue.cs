using System;

namespace JqConfig;

/// <summary>One entry of the sidecar, the text file beside the tables: <c>name:type=value</c>. Spaces are kept.</summary>
public struct NameTypeValue
{
    public string name;
    public string type;
    public string value;

    public static NameTypeValue Parse(string line0)
    {
        var i = line0.IndexOf(':');
        var j = i < 0 ? -1 : line0.IndexOf('=', i);
        if (j < 0) throw new ArgumentOutOfRangeException(null, $"'{line0}' must look like name:type=value");
        return new() { name = line0[..i], type = line0[(i + 1)..j], value = line0[(j + 1)..] };
    }
}
