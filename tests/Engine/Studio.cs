using System;
using System.Collections.Concurrent;
using System.Linq;
using System.Runtime.InteropServices;
using System.Threading;
using System.Threading.Tasks;
using Xunit;

namespace Nerrin.Engine.Tests;

/// <summary>A small window shared by all tests of a class. A program can open only one, and only the thread that opened it may draw.</summary>
public sealed partial class Studio : IDisposable
{
    public const int Width = 320, Height = 180;

    readonly BlockingCollection<Task> work = [];
    readonly Thread thread;

    public Studio()
    {
        thread = new Thread(() =>
        {
            foreach (var task in work.GetConsumingEnumerable()) task.RunSynchronously();
            Window.Close();
            GameLoop.Reset();
        });
        thread.Start();
    }

    public async Task Run(Action test)
    {
        Assert.SkipWhen(OperatingSystem.IsMacOS(), "on this system only a program's first thread can open a window");
        var task = new Task(() =>
        {
            BeStrict();
            Assert.SkipUnless(Window.Open("test", Width, Height), "there is no display for tests");
            Window.FrameRate = 0;
            ScreenEffects.SmoothEdges = false; // so that all graphics cards give the same pixels
            try { test(); }
            finally { GameLoop.Reset(); }
        }, TaskCreationOptions.RunContinuationsAsynchronously);
        work.Add(task);
        await task;
    }

    /// <summary>Makes Linux drivers refuse whatever those on macOS refuse. They read the system's own variables, which .NET doesn't change.</summary>
    static void BeStrict()
    {
        if (OperatingSystem.IsLinux()) SetVariable("MESA_EXTENSION_OVERRIDE", "-GL_ARB_ES2_compatibility", 1);
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int replaces);

    public void Dispose()
    {
        work.CompleteAdding();
        thread.Join();
    }
}

/// <summary>A finished frame. Positions are fractions of the picture, measured from its lower left corner.</summary>
public sealed class Shot
{
    byte[] rgba = [];

    public byte[] Pixels => rgba;

    public static Shot Take()
    {
        var shot = new Shot();
        Window.Capture((_, _, rgba) => shot.rgba = rgba);
        GameLoop.RunFrame(0.01f);
        return shot;
    }

    public string At(float x, float y) => Name(Index(x, y));

    /// <summary>From 0 to 255.</summary>
    public int Light(float x, float y)
    {
        var i = Index(x, y);
        return (rgba[i] + rgba[i + 1] + rgba[i + 2]) / 3;
    }

    /// <summary>The number of pixels of a colour.</summary>
    public int Count(string color)
    {
        var count = 0;
        for (var i = 0; i < rgba.Length; i += 4) if (Name(i) == color) count++;
        return count;
    }

    /// <summary>The red of each pixel in the middle row.</summary>
    public byte[] MiddleRow() => [.. Enumerable.Range(Studio.Height / 2 * Studio.Width, Studio.Width).Select(pixel => rgba[pixel * 4])];

    static int Index(float x, float y) => ((int)((1 - y) * Studio.Height) * Studio.Width + (int)(x * Studio.Width)) * 4;

    string Name(int i)
    {
        var (r, g, b) = (rgba[i], rgba[i + 1], rgba[i + 2]);
        if (r > 150 && g > 150 && b > 150) return "white";
        if (r > g + 40 && r > b + 40) return "red";
        if (g > r + 40 && g > b + 40) return "green";
        return b > r + 40 && b > g + 40 ? "blue" : "dark";
    }
}
