namespace Mox.Utils;

// Lists that hold a value for each style, as the orientation components keep them.
public static partial class GuiUtils
{
    public static T GetValueListAt<T>(T[]? list, int index, T defaultValue) =>
        list != null && index >= 0 && index < list.Length ? list[index] : defaultValue;

    /// <summary>Writes a value into the list, or into a longer copy if the list is too short; places in between hold the default.</summary>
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
