namespace Mox.GUI;

/// <summary>What the message box of the scripts is given: a list of 16, counted from 0. Texts may be numbers of texts.</summary>
public static class MessageBox
{
    /// <summary>Two buttons; the function hears which one was pressed.</summary>
    public static object?[] Question(string title, string text, string yes, string no, Action<bool> answered)
    {
        var data = new object?[16];
        (data[1], data[2], data[3], data[9], data[10], data[15]) = (title, false, text, yes, no, answered);
        return data;
    }
}
