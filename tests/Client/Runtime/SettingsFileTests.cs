using System.Globalization;
using System.IO;
using Mox.Game;

namespace Nerrin.Client.Tests.Runtime;

public sealed class SettingsFileTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("nerrin").FullName;
    readonly CultureInfo culture = CultureInfo.CurrentCulture;

    string FilePath => Path.Combine(folder, "profile");

    public void Dispose()
    {
        CultureInfo.CurrentCulture = culture;
        GameLoop.Reset();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_profile_can_be_read_back_whatever_the_systems_decimal_point()
    {
        CultureInfo.CurrentCulture = new("") { NumberFormat = { NumberDecimalSeparator = "," } };
        PropertiesFileUtils.Save(new DevelopProfile { inBattleFocusFactor = 0.25f, modelHidingMax = 7, isShowBubble = false }, FilePath);
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        var back = new DevelopProfile();
        PropertiesFileUtils.Load(back, FilePath);
        Assert.Equal((0.25f, 7u, false, -1f), (back.inBattleFocusFactor, back.modelHidingMax, back.isShowBubble, back.cameraDistance));
    }

    [Theory]
    [InlineData("bgmVolume=0.5\nisEffectOn=False\n", 0.5f, false)]
    [InlineData("bgmVolume=0.5\nnonsense\nisEffectOn=False\n", 0.5f, true)]
    [InlineData("strange=1\nbgmVolume=0.5\n", 1f, true)]
    [InlineData("bgmVolume=loud\nisEffectOn=False\n", 1f, true)]
    public void Reading_stops_at_the_first_line_that_does_not_fit(string text, float volume, bool effects)
    {
        File.WriteAllText(FilePath, text);
        var profile = new GameProfile();
        PropertiesFileUtils.Load(profile, FilePath);
        Assert.Equal((volume, effects), (profile.bgmVolume, profile.isEffectOn));
    }

    [Fact]
    public void Packed_bytes_can_be_read_back_and_a_truncated_text_keeps_what_came_before()
    {
        var record = new GameProfileOnServer();
        PropertiesFileUtils.LoadOnBytes(record, [2, (byte)'a', (byte)'b', 0, 1, 0, 0, 0]);
        Assert.Equal(("ab", "", 1u), (record.hostName, record.familyName, record.sex));
        Assert.Equal([2, (byte)'a', (byte)'b', 0, 1, 0, 0, 0], PropertiesFileUtils.SaveOnBytes(record));

        PropertiesFileUtils.LoadOnBytes(record, [1, (byte)'c', 9, (byte)'d']);
        Assert.Equal(("c", ""), (record.hostName, record.familyName));
    }

    [Fact]
    public void A_null_text_keeps_its_place_among_the_packed_bytes() =>
        Assert.Equal([0, 0, 1, 0, 0, 0], PropertiesFileUtils.SaveOnBytes(new GameProfileOnServer { hostName = null!, sex = 1 }));

    [Fact]
    public void The_copy_of_a_packaged_file_follows_the_package()
    {
        var package = Directory.CreateDirectory(Path.Combine(folder, "package")).FullName;
        Storage.Open(Path.Combine(folder, "own"), package);
        File.WriteAllText(Path.Combine(package, "info.txt"), "1\n2\n");
        Assert.Equal(1, FileUtils.LoadLocalInfo().svnNum);

        File.WriteAllText(Path.Combine(package, "info.txt"), "7\nnext\n");
        var info = FileUtils.LoadLocalInfo();
        Assert.Equal((7, "next", 0), (info.svnNum, info.ressvn, info.bundlesvn));

        File.Delete(Path.Combine(package, "info.txt"));
        Assert.Empty(FileUtils.LoadFile("info.txt")!);
    }

    [Fact]
    public void Stored_settings_survive_a_restart_and_a_damaged_file_is_set_aside()
    {
        Storage.Open(folder, Storage.Packaged);
        Prefs.SetString("LoginIP", "127.0.0.1");
        Prefs.SetFloat("volume", 0.5f);
        Prefs.Save();
        Storage.Open(folder, Storage.Packaged);
        Assert.Equal(("127.0.0.1", 0.5f, 3), (Prefs.GetString("LoginIP"), Prefs.GetFloat("volume"), Prefs.GetInt("none", 3)));

        File.WriteAllText(Path.Combine(folder, "settings.json"), "{ half");
        Storage.Open(folder, Storage.Packaged);
        Assert.False(Prefs.HasKey("LoginIP"));
        Assert.Equal("{ half", File.ReadAllText(Path.Combine(folder, "settings.json.damaged")));
    }

    [Fact]
    public void If_nothing_can_be_written_the_game_says_so_and_still_finds_its_scripts()
    {
        File.WriteAllText(Path.Combine(folder, "LuaScript"), "in the way of the copies");
        Storage.Open(folder, Path.Combine(AppContext.BaseDirectory, "world"));
        Assert.NotEmpty(FileUtils.LoadLuaFile("Mox/ClientConfig.lua")!);
        var blocked = Path.Combine(folder, "LuaScript", "own");
        var fault = Assert.Throws<NotKeptException>(() => Storage.Open(blocked, Storage.Packaged));
        Assert.Equal(("The game can't write its files: your progress can't be saved", blocked), (fault.Message, fault.Place));
    }

    [Fact]
    public void No_packaged_name_leads_out_of_its_folder() =>
        Assert.Throws<IOException>(() => FileUtils.GetStreamingAsset("../elsewhere"));
}
