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

    [Theory]
    [InlineData("killed")]
    [InlineData("restarted")]
    [InlineData("opens another profile")]
    public void Settings_changed_while_others_are_being_written_are_saved_when_the_game_is(string ended)
    {
        Storage.Open(folder, Storage.Packaged);
        var volumes = new GameProfile();
        for (var change = 1; change <= 50; change++)
        {
            Prefs.SetInt("change", change);
            volumes.bgmVolume = change;
            PropertiesFileUtils.Save(volumes, FilePath);
            GameLoop.RunFrame(1);
        }
        if (ended == "killed") Window.TellKilled();
        else if (ended == "restarted") GameLoop.Reset();
        else Storage.Open(Path.Combine(folder, "other"), Storage.Packaged);
        Assert.Contains("\"50\"", File.ReadAllText(Path.Combine(folder, "settings.json")));
        Assert.Contains("bgmVolume=50\n", File.ReadAllText(FilePath));
        Assert.Equal(ended == "killed", Prefs.HasKey("change"));
    }

    [Fact]
    public void Settings_are_saved_as_soon_as_a_failing_disk_works_again_and_no_frame_waits_for_it()
    {
        Storage.Open(folder, Storage.Packaged);
        var complaints = new System.Collections.Concurrent.ConcurrentQueue<int>();
        void Listen(LogLevel level, string text, Exception? e)
        {
            if (level == LogLevel.Error) complaints.Enqueue(Environment.CurrentManagedThreadId);
        }
        var inTheWay = Directory.CreateDirectory(Path.Combine(folder, "settings.json"));
        Log.Written += Listen;
        try
        {
            Prefs.SetInt("old", 1);
            GameLoop.RunFrame(1);
            Assert.True(System.Threading.SpinWait.SpinUntil(() => !complaints.IsEmpty, TimeSpan.FromMinutes(1)));
            Prefs.SetInt("new", 2);
            Prefs.Save();
        }
        finally { Log.Written -= Listen; }
        Assert.NotEqual(Environment.CurrentManagedThreadId, Assert.Single(complaints));

        inTheWay.Delete();
        bool IsSaved()
        {
            GameLoop.RunFrame(1);
            return File.Exists(inTheWay.FullName);
        }
        Assert.True(System.Threading.SpinWait.SpinUntil(IsSaved, TimeSpan.FromMinutes(1)));
        Storage.Open(folder, Storage.Packaged);
        Assert.Equal((1, 2), (Prefs.GetInt("old"), Prefs.GetInt("new")));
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
