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
    public void A_text_from_a_server_cannot_send_commands_to_the_terminal_and_is_not_kept_in_memory()
    {
        var (console, shown) = (Console.Error, new StringWriter());
        Console.SetError(shown);
        try
        {
            Log.Warning("\e[2J\u009b5mfire\nand ice");
            var before = GC.GetTotalMemory(forceFullCollection: true);
            for (var i = 0; i < 20; i++)
            {
                Log.Warning(i + new string('W', 1_000_000));
                shown.GetStringBuilder().Length = Math.Min(shown.GetStringBuilder().Length, 100);
            }
            shown.GetStringBuilder().Capacity = 200;
            Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - before, long.MinValue, 10_000_000);
        }
        finally
        {
            Console.SetError(console);
        }
        Assert.Contains("?[2J?5mfire\nand ice", shown.ToString());
    }

    [Fact]
    public void Closing_the_terminal_does_not_stop_the_game()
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
