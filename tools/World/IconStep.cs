using System;
using System.Buffers.Binary;
using System.IO;

namespace Nerrin.World;

/// <summary>Creates the program's icon from the hero's face: for the window, for Windows and for macOS. For the last two, it adds a header to the image.</summary>
public static class IconStep
{
    const string Portrait = "res/portraits/hero_dressed.png.bundle";

    public static string Run(Job job)
    {
        if (job.Faults.Count > 0) return "";
        var png = File.ReadAllBytes(Path.Combine(job.Output, Portrait));
        job.Write("icon.png", png);
        job.Write("icon.ico", Ico(png));
        job.Write("icon.icns", Icns(png));
        return $"{png.Length} bytes";
    }

    /// <summary>The icon file for Windows, with a single image. In its header, 0 stands for 256 pixels.</summary>
    static byte[] Ico(ReadOnlySpan<byte> png)
    {
        byte[] head = [0, 0, 1, 0, 1, 0, /* the entry: */ 0, 0, 0, 0, 1, 0, 32, 0, 0, 0, 0, 0, 22, 0, 0, 0];
        BinaryPrimitives.WriteInt32LittleEndian(head.AsSpan(14), png.Length);
        return [.. head, .. png];
    }

    static byte[] Icns(ReadOnlySpan<byte> png)
    {
        var head = new byte[16];
        "icns"u8.CopyTo(head);
        BinaryPrimitives.WriteInt32BigEndian(head.AsSpan(4), png.Length + 16);
        "ic08"u8.CopyTo(head.AsSpan(8));
        BinaryPrimitives.WriteInt32BigEndian(head.AsSpan(12), png.Length + 8);
        return [.. head, .. png];
    }
}
