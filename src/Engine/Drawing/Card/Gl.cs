using System.Runtime.InteropServices;

namespace Nerrin.Engine;

/// <summary>The numbers and the few calls of OpenGL that raylib doesn't offer. They work only while a window is open.</summary>
static unsafe class Gl
{
    public const int Floats = 0x1406, Halves = 0x140B, Bytes = 0x1401;
    public const int One = 1, SourceAlpha = 0x0302, RestOfSourceAlpha = 0x0303, Add = 0x8006;
    public const int WrapS = 0x2802, WrapT = 0x2803, Repeat = 0x2901, ClampToEdge = 0x812F;
    public const int Magnify = 0x2800, Minify = 0x2801, Linear = 0x2601, Nearest = 0x2600, LinearOfSmaller = 0x2703;
    public const uint Greater = 0x0204, LessOrEqual = 0x0203, DepthBits = 0x0100, Renderer = 0x1F01;

    public const uint Texture = 0x0DE1;

    /// <summary>Stands for no texture where a framebuffer's attachments are named.</summary>
    public const uint None = 0;

    static readonly nint library = NativeLibrary.Load(
        OperatingSystem.IsWindows() ? "opengl32.dll"
        : OperatingSystem.IsMacOS() ? "/System/Library/Frameworks/OpenGL.framework/OpenGL"
        : "libGL.so.1");

    public static readonly delegate* unmanaged<uint, void> DepthFunc = (delegate* unmanaged<uint, void>)Find("glDepthFunc");
    public static readonly delegate* unmanaged<uint, void> Clear = (delegate* unmanaged<uint, void>)Find("glClear");
    public static readonly delegate* unmanaged<uint, void> DrawBuffer = (delegate* unmanaged<uint, void>)Find("glDrawBuffer");
    public static readonly delegate* unmanaged<uint, void> ReadBuffer = (delegate* unmanaged<uint, void>)Find("glReadBuffer");
    public static readonly delegate* unmanaged<uint, nint> GetString = (delegate* unmanaged<uint, nint>)Find("glGetString");

    /// <summary>Copies part of the open framebuffer into the texture in the active slot: kind, level, x and y there, x and y here, width, height.</summary>
    public static readonly delegate* unmanaged<uint, int, int, int, int, int, int, int, void> CopyToTexture =
        (delegate* unmanaged<uint, int, int, int, int, int, int, int, void>)Find("glCopyTexSubImage2D");

    static nint Find(string name) => NativeLibrary.GetExport(library, name);
}
