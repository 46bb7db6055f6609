using System.IO;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Nerrin.Client.Tests.Net;

/// <summary>A disk that SQLite can't always read, through the hook that its Linux layer offers for such tests.</summary>
sealed unsafe partial class PoorDisk : IDisposable
{
    /// <summary>The system's error code for a sector that can't be read.</summary>
    const int InputOutputError = 5;

    static Func<string, long, bool> fails = (_, _) => false;

    /// <param name="fails">Whether a read from that file and position fails.</param>
    public PoorDisk(Func<string, long, bool> fails)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "SQLite's layer for Windows has no such hook");
        PoorDisk.fails = fails;
        Replace((nint)(delegate* unmanaged[Cdecl]<int, byte*, nint, long, nint>)&Read);
    }

    public void Dispose() => Replace(0);

    static void Replace(nint read)
    {
        var disk = Find(null);
        Assert.Equal(0, disk->SetSystemCall(disk, "pread"u8, read));
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static nint Read(int handle, byte* into, nint count, long from)
    {
        if (!fails(File.ResolveLinkTarget($"/proc/self/fd/{handle}", returnFinalTarget: false)!.FullName, from)) return ReadTruly(handle, into, count, from);
        Marshal.SetLastSystemError(InputOutputError);
        return -1;
    }

    [LibraryImport("libc", EntryPoint = "pread64")]
    private static partial nint ReadTruly(int handle, byte* into, nint count, long from);

    [LibraryImport("e_sqlite3", EntryPoint = "sqlite3_vfs_find")]
    private static partial Layer* Find(byte* name);

    /// <summary>SQLite's own record for such a layer, as far as it is needed here.</summary>
    [StructLayout(LayoutKind.Sequential)]
    struct Layer
    {
        readonly int version, fileSize, longestName;
        readonly nint next, name, data;
        readonly nint open, delete, access, fullName, openLibrary, libraryError, findSymbol, closeLibrary, randomness, sleep, time, lastError, exactTime;
        readonly delegate* unmanaged[Cdecl]<Layer*, byte*, nint, int> setSystemCall;

        public readonly int SetSystemCall(Layer* self, ReadOnlySpan<byte> name, nint call)
        {
            fixed (byte* text = name) return setSystemCall(self, text, call);
        }
    }
}
