using System.IO;
using Mox.Lua;

namespace Nerrin.Client.Tests.Lua;

/// <summary>Reading scripts, and the services offered to them.</summary>
public sealed class LuaUtilsTests : IDisposable
{
    public void Dispose()
    {
        Singletons.Reset();
        GameLoop.Reset();
    }

    [Theory]
    [InlineData("Mox/LuaBaseUnit.lua")]
    [InlineData("Mox/LuaBaseUnit.LUA")]
    [InlineData("Mox.LuaBaseUnit")]
    [InlineData(@"Mox\LuaBaseUnit")]
    public void A_script_is_found_however_its_name_is_written(string name)
    {
        var source = File.ReadAllBytes(Repo.File("world/scripts/Mox/LuaBaseUnit.lua"));
        Assert.Equal(source, FileUtils.LoadLuaFile(name));
        Assert.Equal(source, File.ReadAllBytes(Path.Combine(Storage.Folder, "LuaScript/Mox/LuaBaseUnit.lua")));
    }

    [Fact]
    public void A_missing_script_is_an_error_and_does_not_count_as_empty()
    {
        ScriptState.Start();
        Assert.Contains("Mox/Nothing", Assert.Throws<ScriptException>(() => LuaUtils.LoadLuaFile("Mox/Nothing")).Message);
        Assert.Contains("Mox/Nothing", Assert.Throws<ScriptException>(() => LuaUtils.RequireLuaFile("Mox.Nothing")).Message);
    }

    [Theory]
    [InlineData("abcdefghijklmnopqrst", "abcdefghijklmnopqrst")]
    [InlineData("abcdefghijklmnopqrstu", "abcdefghijklmnop\nqrstu")]
    [InlineData("[ff0000]abcdefghijklmnopqrst[-]", "[ff0000]abcdefghijklmnop[-]\n[ff0000]qrst[-]")]
    [InlineData("[ff0000]abcdefghijklm[-]", "[ff0000]abcdefghijklm[-]")]
    [InlineData("abcdefghijklmnopqrstuvwxyz0123456", null)]
    public void A_text_is_split_into_two_lines_that_keep_their_colour(string text, string? broken) =>
        Assert.Equal(broken, LuaUtils.MakeContent(text));
}
