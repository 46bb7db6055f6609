using System;
using System.Collections.Generic;
using System.IO;
using Xunit;

namespace Nerrin.Engine.Tests;

public sealed class LogTests
{
    sealed class ClosedTerminal : StringWriter
    {
        public override void WriteLine(string? value) => throw new IOException("Input/output error");
    }

    [Fact]
    public void Whoever_closes_the_terminal_can_play_on()
    {
        var (console, heard) = (Console.Out, new List<string>());
        void Hear(LogLevel level, string text, Exception? e) => heard.Add(text);
        Log.Written += Hear;
        Console.SetOut(new ClosedTerminal());
        try
        {
            Log.Info("a player has come");
        }
        finally
        {
            Console.SetOut(console);
            Log.Written -= Hear;
        }
        Assert.Equal(["a player has come"], heard);
    }
}
