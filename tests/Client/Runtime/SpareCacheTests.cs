using JqClient.Engine;

namespace Nerrin.Client.Tests.Runtime;

public sealed class SpareCacheTests
{
    readonly List<string> givenUp = [];
    readonly MoreSameCacheMgr<char, string> cache;

    public SpareCacheTests() => cache = new(givenUp.Add, max: 2);

    [Fact]
    public void A_key_keeps_its_newest_thirty_spares_and_returns_the_newest_first()
    {
        for (var i = 1; i <= 31; i++) cache.Add('a', $"spare {i}", noClear: false);
        Assert.Equal(["spare 1"], givenUp);
        Assert.Equal(("spare 31", "spare 30", null), (cache.Get('a'), cache.Get('a'), cache.Get('b')));
    }

    [Fact]
    public void The_least_recently_used_key_is_dropped_unless_it_must_be_kept()
    {
        cache.Add('k', "kept", noClear: true);
        cache.Add('a', "a1", noClear: false);
        cache.Add('b', "b1", noClear: false);
        cache.Get('a');
        cache.Add('b', "b2", noClear: false);
        cache.Add('c', "c1", noClear: false);
        Assert.Equal(["b2", "b1"], givenUp);
        Assert.Equal("kept", cache.Get('k'));
    }
}
