/*
 * Drives AudioManager without a played game and checks how it numbers, reuses, places, fades and
 * stops sounds. The constructor lets the frames drive the clock, so a test moves time on with Run
 * or UntilLoaded. Sounds load while frames run, which is why a test waits with UntilLoaded before
 * it judges what happens to a playing sound. The manager and the asset root are shared by the
 * whole process, so Dispose resets them.
 */
using System.IO;
using System.Runtime.CompilerServices;
using Mox.Engine;

namespace Nerrin.Client.Tests.Assets;

public sealed class AudioManagerTests : IDisposable
{
    static AudioManager Audio => AudioManager.Instance;

    // Half a second of silence would do, but the world's own sounds test more.
    public AudioManagerTests()
    {
        Clock.DriveByFrames();
        AssetStore.Root = Path.Combine(AppContext.BaseDirectory, "world");
    }

    public void Dispose()
    {
        GameLoop.Reset();
        Singletons.Reset();
        AssetStore.Root = "";
    }

    static void Run(float seconds) { for (var t = 0f; t < seconds; t += 0.05f) GameLoop.RunFrame(0.05f); }

    static void UntilLoaded(SoundInstance sound)
    {
        // Frames of a millisecond keep a short sound from ending before its state is seen; if 2000
        // of them aren't enough, the check below fails.
        for (var i = 0; i < 2000 && sound.State == SoundState.Starting; i++) GameLoop.RunFrame(0.001f);
        Assert.Equal(SoundState.Playing, sound.State);
    }

    [Fact]
    public void A_finished_sound_is_reused()
    {
        for (var i = 0; i < 3; i++) Audio.PlayUIAudio("click");
        Assert.Equal(["click_0", "click_1", "click_2"], Audio.UISoundInstance.Keys);
        UntilLoaded(Audio.UISoundInstance["click_0"]);
        Run(0.3f);
        Assert.All(Audio.UISoundInstance.Values, s => Assert.Equal(SoundState.Stopped, s.State));
        Audio.PlayUIAudio("click");
        Assert.Equal(3, Audio.UISoundInstance.Count);
        // The fourth click takes over the first stopped entry instead of adding click_3.
        Assert.Equal(SoundState.Starting, Audio.UISoundInstance["click_0"].State);
    }

    [Fact]
    public void A_sound_is_heard_from_where_its_object_stood_even_if_that_goes_while_it_loads()
    {
        new SceneObject("eye") { Tag = "MainCamera" }.AddComponent<Nerrin.Engine.Camera>();
        var tree = new SceneObject("tree").Transform;
        tree.Position = new Vector3(0, 0, 80);
        using var ear = new Ear();
        Audio.PlayPlaced("tree_fall", tree);
        tree.Object.DestroyNow();
        UntilLoaded(Audio.OtherSoundInstance["tree_fall_0"]);
        // At 80 from the camera the sound is silent, which shows that the place was kept after its
        // object had gone.
        Assert.Equal(("tree_fall", 0), (ear.Heard[0].Name, ear.Heard[0].Loudness));
    }

    [Fact]
    public void A_missing_sound_does_not_keep_its_object_in_memory()
    {
        var unit = PlayAtOneWhoGoes();
        GameLoop.RunFrame(0.05f);
        GC.Collect();
        Assert.False(unit.IsAlive);

        // Kept out of line so that no local of the caller still refers to the unit when the
        // collector runs.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static WeakReference PlayAtOneWhoGoes()
        {
            var unit = new SceneObject("unit");
            Audio.PlayPlaced("nothing", unit.Transform);
            unit.DestroyNow();
            return new WeakReference(unit);
        }
    }

    [Fact]
    public void Music_loops_until_the_next_scene_and_then_fades()
    {
        // Semicolons separate the names and the empty one is skipped, but a sound without a file
        // still gets its entry.
        Audio.PlaySceneAudio("music_home", "ambient_home;;nothing");
        Assert.Equal(["music_home_0", "ambient_home_0", "nothing_0"], Audio.SceneSoundInstance.Keys);
        var music = Audio.SceneSoundInstance["music_home_0"];
        UntilLoaded(music);
        Run(60);
        Audio.PlaySceneAudio("", null);
        Assert.Equal(SoundState.Playing, music.State);
        Audio.PlaySceneAudio("music_field", "");
        Assert.Equal(SoundState.Stopping, music.State);
        Run(1);
        Assert.Equal(SoundState.Stopped, music.State);
    }

    [Fact]
    public void A_volume_affects_only_its_own_sounds_and_is_stored()
    {
        Audio.PlayUIAudio("click");
        Audio.PlaySceneAudio("music_home", "");
        // The 2 picks the UI sounds, whose volume is stored in the preferences under AudioVolume.
        Audio.ChangeVolume(2, 0.5f);
        Assert.Equal((0.5f, 1f), (Audio.UISoundInstance["click_0"].Volume, Audio.SceneSoundInstance["music_home_0"].Volume));
        Assert.Equal((1f, 0.5f, 1f), (Audio.MusicVolume, Prefs.GetFloat("AudioVolume", 0), Audio.PlayerVolume));
    }

    /// <summary>
    /// With two names a hit plays the second and a miss the first; with three, a hit plays the
    /// first here. The key is made of the owner, the name and a number.
    /// </summary>
    [Theory]
    [InlineData("swing;hit", true, "7_hit_0")]
    [InlineData("swing;hit", false, "7_swing_0")]
    [InlineData("swing;hit;step", true, "7_swing_0")]
    public void A_strike_sounds_like_what_it_hits(string names, bool hits, string key)
    {
        Audio.PlayActionAudio(names, "7", hits);
        Assert.Equal(key, Audio.ActionSoundInstance.Keys.Single());
        // Stopping takes the key without its number, such as 7_hit.
        Audio.StopActionAudio(key[..^2]);
        Assert.Equal(SoundState.Stopped, Audio.ActionSoundInstance[key].State);
    }
}
