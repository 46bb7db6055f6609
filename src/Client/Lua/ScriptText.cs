using System.Runtime.InteropServices;
using System.Text;
using LuaStack = KeraLua.Lua;

namespace Mox.Lua;

/// <summary>Passes texts to and from scripts. KeraLua would create an array for each of them, and there are many in every frame.</summary>
static partial class ScriptText
{
    const string Library = "lua54";
    const int MostBytes = 256;

    public static void Push(LuaStack l, string text)
    {
        Span<byte> bytes = stackalloc byte[MostBytes];
        if (Encoding.UTF8.TryGetBytes(text, bytes, out var length)) PushBytes(l.Handle, bytes, (nuint)length);
        else l.PushString(text);
    }

    /// <summary>The text at a place of the scripts' stack. If a number is there, it is turned into its text.</summary>
    public static string Read(LuaStack l, int index) => Marshal.PtrToStringUTF8(BytesAt(l.Handle, index, out var length), (int)length);

    [LibraryImport(Library, EntryPoint = "lua_pushlstring")]
    private static partial nint PushBytes(nint l, ReadOnlySpan<byte> text, nuint length);

    [LibraryImport(Library, EntryPoint = "lua_tolstring")]
    private static partial nint BytesAt(nint l, int index, out nuint length);
}
