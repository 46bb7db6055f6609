using Raylib_cs;

namespace Nerrin.Engine;

public static partial class Window
{
    /// <summary>The system's clipboard as text; without a window it is empty and takes nothing.</summary>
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
