/*
 * Checks the lists of what a raid loads in advance, written as text and read back, and the cache
 * that drops what a new scene didn't ask for.
 */
using Mox.Engine;

namespace Nerrin.Client.Tests.Assets;

public sealed class PreloadTests
{
    [Fact]
    public void Lists_are_read_back_from_their_file_and_invalid_entries_are_skipped()
    {
        var first = new PreloadRaidDataEntry(1001) { enemyModelIdDict = { [5] = 105, [6] = 106 }, effectIdSet = { 11, 12 } };
        var lists = PreloadRaidDataMgr.Instance;
        // The second 1001 doesn't replace the first, the empty 1002 is kept, and in 1003 only
        // 5|105 and 3 can be read.
        lists.Read((first + "1002\n\n\n" + "1001\n9|9,\n9,\n" + "1003\n5|105,x|7,8,\nnone,3,\n").Split('\n'));
        Assert.Equal([1001u, 1002u, 1003u], lists.GetAllRaidDatas().Select(r => r.raidId));
        Assert.Equal(first.ToString(), lists.GetRaidData(1001).ToString());
        Assert.Equal("1003\n5|105,\n3,\n", lists.GetRaidData(1003).ToString());
        Singletons.Reset();
    }

    [Fact]
    public void After_a_scene_switch_only_what_the_new_scene_used_is_kept()
    {
        var cache = new PreloadDataEntry();
        foreach (var name in new[] { "tree", "rock" }) cache.AddResCache(0, name, Load(name));
        // Clears the marks of use: rock is added again and so stays, while tree isn't and gets
        // freed.
        cache.ResetResCacheFlags();
        cache.AddResCache(0, "rock", Load("rock"));
        cache.AddResCache(0, "wolf", Load("wolf"));
        cache.TryFreeResCache();
        Assert.Equal(["rock", "wolf"], cache.dynamicResCache.Keys.Order());
    }

    sealed class Loaded : WaitForResourceLoad { public override bool isDone => true; }

    static Loaded Load(string path) => new() { Path = path };
}
