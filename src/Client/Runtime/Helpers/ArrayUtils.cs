/*
 * Tests, searches and converts arrays, treating null as empty except in Conv, which throws on it.
 */
using System.Diagnostics.CodeAnalysis;

namespace JqClient.Utils;

public static class ArrayUtils
{
    public static bool IsEmptyOrNull([NotNullWhen(false)] Array? array) => array == null || array.Length == 0;
    /// <summary>
    /// Gives the first match's index, or -1 if nothing matches.
    /// </summary>
    public static int IndexOf<T>(T[]? array, Predicate<T> predicate) => array == null ? -1 : Array.FindIndex(array, predicate);
    public static T[] Conv<T, U>(U[] src, Converter<U, T> converter) => Array.ConvertAll(src, converter);
}
