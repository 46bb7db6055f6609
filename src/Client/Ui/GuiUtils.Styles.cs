namespace Mox.Utils;

// Reads and writes lists that have one value for each style of the interface.
public static partial class GuiUtils
{
    public static T GetValueListAt<T>(T[]? list, int index, T defaultValue) =>
        list != null && index >= 0 && index < list.Length ? list[index] : defaultValue;

    /// <summary>Writes a value into the list. If the list is too short, returns a longer copy, with the default value in the other new places.</summary>
    public static T[] CopyValueToListAt<T>(T[]? list, T newValue, int index, T defaultValue)
    {
        if (list == null || index >= list.Length)
        {
            var longer = new T[index + 1];
            Array.Fill(longer, defaultValue);
            list?.CopyTo(longer, 0);
            list = longer;
        }
        list[index] = newValue;
        return list;
    }
}
