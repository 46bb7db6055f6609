using Raylib_cs;

namespace Nerrin.Engine;

public static partial class Window
{
    /// <summary>The system's clipboard as text. Without a window it is always empty.</summary>
    public static unsafe string Clipboard
    {
        get
        {
            if (!IsOpen) return "";
            var text = Raylib.GetClipboardText();
            return text == null ? "" : System.Runtime.InteropServices.Marshal.PtrToStringUTF8((nint)text) ?? "";
        }
        set { if (IsOpen) Raylib.SetClipboardText(value); }
    }
}
