namespace Mox.Utils;

// Lists of values by style, for the orientation components.
public static partial class GuiUtils
{
    public static T GetValueListAt<T>(T[]? list, int index, T defaultValue) =>
        list != null && index >= 0 && index < list.Length ? list[index] : defaultValue;

    /// <summary>Writes into the list, or into a longer one whose new places before the index hold the default.</summary>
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
