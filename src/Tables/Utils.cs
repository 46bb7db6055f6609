/*
 * Parses the text of a constant as a single value or as a list. The list methods split the text
 * and pass each piece, with the same dictionary, to the matching single-value method, so both
 * follow the same number rules. Numbers are read with the invariant culture, so the machine's
 * language settings don't change a result.
 */
using System;
using System.Collections.Generic;
using System.Globalization;

namespace JqConfig;

/// <summary>Turns the texts of the constants into values.</summary>
public static class Utils
{
    public delegate T ParseFunc<T>(Dictionary<string, T>? dict, string input);

    private static readonly char[] separators = [',', ';', '|'];

    public static uint ParseUInt(Dictionary<string, uint>? dict, string? input)
    {
        if (string.IsNullOrEmpty(input)) return 0;
        // Whole numbers are tried first because TryRound goes through a float, which would turn
        // 16777217 into 16777216. Other numbers are rounded and clamped: "2.6" gives 3, "-3" gives
        // 0 and "5000000000" gives 4294967295. The dictionary comes last, so a name that reads as
        // a number is never looked up. The lookup uses the text untrimmed.
        if (uint.TryParse(input.AsSpan().Trim(), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value)) return value;
        if (TryRound(input, out var rounded)) return (uint)Math.Clamp(rounded, uint.MinValue, uint.MaxValue);
        if (dict != null && dict.TryGetValue(input, out value)) return value;
        throw new Error($"uint 格式不正确: [{input}]");
    }

    public static int ParseInt(Dictionary<string, int>? dict, string? input)
    {
        if (string.IsNullOrEmpty(input)) return 0;
        if (int.TryParse(input.AsSpan().Trim(), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value)) return value;
        // As with uint, but with the limits of int: "3000000000" gives 2147483647, and "-2.6"
        // gives -3.
        if (TryRound(input, out var rounded)) return (int)Math.Clamp(rounded, int.MinValue, int.MaxValue);
        if (dict != null && dict.TryGetValue(input, out value)) return value;
        throw new Error($"int 输入格式不正确: [{input}]");
    }

    /// <summary>
    /// Case doesn't matter, but spaces do: "y" is true, while " Y" throws. An empty text is false.
    /// </summary>
    public static bool ParseBool(Dictionary<string, Zr.Game.Vector3>? dict, string? input) =>
        string.IsNullOrEmpty(input) ? false : input.ToUpperInvariant() switch
        {
            "Y" or "TRUE" => true,
            "N" or "FALSE" => false,
            _ => throw new Error($"bool 输入格式不正确: {input}"),
        };

    /// <summary>
    /// An empty text gives 0. Names aren't looked up here, and a failure is a FormatException, not
    /// an Error as for the whole numbers.
    /// </summary>
    public static float ParseFloat(Dictionary<string, float>? dict, string? input) =>
        string.IsNullOrEmpty(input) ? 0
        : TryFloat(input, out var value) ? value
        : throw new FormatException($"'{input}' is not a number");

    public static string ParseStr(Dictionary<string, string>? dict, string input) => input.Trim();

    public static uint[] ParseUIntArray(Dictionary<string, uint>? dict, string input) => ParsePrimitiveArray(dict, input, ParseUInt);
    public static int[] ParseIntArray(Dictionary<string, int>? dict, string input) => ParsePrimitiveArray(dict, input, ParseInt);
    public static float[] ParseFloatArray(Dictionary<string, float>? dict, string input) => ParsePrimitiveArray(dict, input, ParseFloat);
    public static string[] ParseStrArray(Dictionary<string, string>? dict, string input) => ParsePrimitiveArray(dict, input, ParseStr);

    public static string[] SplitPrimitiveArray(string input) => input.Split(separators);

    public static T[] ParsePrimitiveArray<T>(Dictionary<string, T>? dict, string input, ParseFunc<T> fun)
    {
        var values = new List<T>();
        // Blank pieces are dropped and not read as 0, so later values move up: "1;;2| 3" gives 1,
        // 2, 3. An empty text gives an empty array, and one unreadable piece fails the whole list.
        foreach (var piece in SplitPrimitiveArray(input))
            if (piece.Trim() is { Length: > 0 } text) values.Add(fun(dict, text));
        return [.. values];
    }

    private static bool TryRound(string input, out double value)
    {
        var ok = TryFloat(input, out var single);
        // Halves go to the even neighbour: 2.5 gives 2 and 3.5 gives 4. The result stays a double
        // so that the callers can clamp it before the cast.
        value = Math.Round((double)single, MidpointRounding.ToEven);
        return ok;
    }

    // The framework also reads "Infinity" and "NaN" as numbers, which no table may hold.
    private static bool TryFloat(string input, out float value) =>
        float.TryParse(input.AsSpan().Trim(), NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out value)
        && input.AsSpan().ContainsAnyInRange('0', '9');
}
