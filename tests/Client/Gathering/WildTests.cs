/*
 * Plays visits to Dry Creek through the client, with the running server at hand for setting up and
 * checking. Begin writes the account, enters, confirms the message box and removes the creatures,
 * so that nothing disturbs the hero. After that, input goes through the client, while Count asks
 * the server what the bag really holds. The test of the full place does without Begin, because its
 * hero has to be outside while others fill it.
 */
extern alias server;
using System.Threading.Tasks;
using Mox.Engine;
using Mox.Gather;
using Mox.Loot;
using Nerrin.Client.Tests.Net;
using server::Nerrin.Server;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Gathering;

/// <summary>What lies about in Dry Creek besides wood and stone, and how a visit there ends.</summary>
public sealed class WildTests : PlayedTests
{
    const int DryCreek = 23000104, Torch = 2531, RustyKey = 1531, Plank = 1703, Hide = 1707, Moonwort = 1801;

    /// <summary>
    /// The coordinates are formatted with the invariant culture, so that 9.5 keeps its point in the
    /// JSON on a machine that writes decimals with a comma. The text in saved goes in as it is, so
    /// it has to be a complete JSON object.
    /// </summary>
    void Begin(float x, float z, string saved = "{}")
    {
        game.Prepare(FormattableString.Invariant($$"""{ "RaidId": {{DryCreek}}, "X": {{x}}, "Z": {{z}}, "Saved": {{saved}} }"""));
        game.WalkIn();
        game.Click("MessageBox/Yes");
        game.Pacify();
    }

    int Count(int item) => game.Ask((world, me) => world.Get<Bags>().Count(me, item));
    void Give(int item) => game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(item)));
    static bool Shows(GatherRes res, string part) => res._objTransform!.FindChild(part)!.Object.ActiveSelf;

    [Fact]
    public void A_torch_burns_hay_and_what_was_hidden_in_it_falls_out()
    {
        Begin(9.5f, -42.5f);
        var (hay, gold) = (game.Approach("Haystack"), Data.GetTotalGold());
        game.Click("FirePlate/Back");
        game.UntilText("You need: Torch");
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Parse("1001,1;1702,2")));
        game.HoldUntil(Key.E, "the advice", () => Scenes.Find("MissingTool") != null);
        game.Click("MissingTool/Recipe");
        game.Click("Recipes/Main");
        game.Until("a torch", () => Count(Torch) == 1);
        game.Click("Recipes/Close");
        game.HoldUntil(Key.E, "a fire", () => hay.resource.hp == 0);
        // The hay is used up before it looks burnt: hp is 0 already while the hay still shows, and
        // the ashes replace it a little later.
        Assert.True(Shows(hay, "hay"));
        game.Until("the ashes", () => Shows(hay, "ashes") && !Shows(hay, "hay") && Scenes.Find("FirePlate") == null);
        foreach (var item in Scenes.FindAll<DroppedItem>().ToArray()) game.WalkTo(item.loot.Position, 2.5f);
        game.Until("the key and the gold", () => Count(RustyKey) == 1 && Data.GetTotalGold() == gold + 3);
    }

    [Fact]
    public void The_strongbox_keeps_its_key_and_the_guides_hand_leaves_an_open_crate()
    {
        Begin(-7, -27.4f);
        var box = game.Approach("The carter's strongbox").resource;
        // The request is sent without the Use button, so the fault answers the request itself and
        // not a press of the key.
        GatherMgr.Instance.SendStartGatherReq(box.globalId);
        game.UntilFault("Error Code: 1702");
        Give(RustyKey);
        // An opened container has an hp of -1, unlike the burnt hay, which ends at 0.
        game.HoldUntil(Key.E, "an open box", () => box.hp == -1);
        game.Click("Crate/TakeAll");
        game.Until("an empty box", () => Scenes.Find("Crate") == null);
        Assert.Equal((0, 6), (Count(RustyKey), Count(Plank)));

        game.WalkTo(new Vector3(-9.5f, 0, -29.4f));
        var crate = game.Approach("Forgotten supplies").resource;
        game.Find("GuideHand");
        game.HoldUntil(Key.E, "an open crate", () => crate.hp == -1);
        game.Press(Key.Escape);
        game.Play(1.1);
        Assert.Null(Scenes.Find("GuideHand"));
    }

    [Theory]
    [InlineData(2, 1)]
    [InlineData(1, 0)]
    public void Only_a_dog_at_heel_digs_up_a_burrow(int state, int hides)
    {
        Begin(7.4f, -43.4f, $$"""{ "Kennel": { "Pet": { "uid": 1, "petId": 10700009, "name": "Rex", "hp": 80, "hunger": 50, "state": {{state}} } } }""");
        var burrow = game.Approach("Burrow").resource;
        game.Hold(Key.E, 2);
        GatherMgr.Instance.SendStartGatherReq(burrow.globalId);
        // The request after the hold is refused in both cases, and the code tells them apart: 1706
        // once the burrow has given up its hide, 1702 when nothing was dug up, as with the
        // strongbox without its key.
        game.UntilFault(hides > 0 ? "Error Code: 1706" : "Error Code: 1702");
        Assert.Equal(hides, Count(Hide));
    }

    [Fact]
    public void Loot_that_needs_a_click_lies_there_until_it_is_clicked()
    {
        Begin(0, -38);
        game.OnServer((world, me) => world.Get<Loots>().Drop(me, [new(Moonwort, 2)], me.Position));
        game.Play(3);
        var herb = Assert.Single(Scenes.FindAll<DroppedItem>());
        var (at, label) = (herb.loot.Position, game.Find("LootPlate"));
        // Neither standing close to the herb nor walking away from it may collect it. The last
        // stop is six metres off, so the click below is made from there.
        foreach (var metres in new[] { 1, 6 })
        {
            game.StandAt(at - Vector3.UnitZ * metres);
            game.Play(1);
        }
        Assert.Equal(0, Count(Moonwort));
        game.Click(at + Vector3.UnitY * 0.4f);
        game.Until("the herb", () => Count(Moonwort) == 2);
        game.Play(1);
        Assert.False(label.Alive());
    }

    [Fact]
    public void A_round_ends_on_the_map_and_the_next_begins_when_somebody_enters()
    {
        Begin(0, -40);
        // The times fit a round of 3600 seconds: 55 are left after the skip and about 25 after
        // thirty more, which the text shows as 0:2 and a last digit that varies.
        game.Skip(3545);
        game.UntilText("The round ends in under a minute");
        game.Play(30);
        game.UntilText("Everyone has to leave in 0:2");
        game.Until("the map", () => Data.CurrentRaidId == Jq.ConfigGen.RaidConfig.World, 70);
        game.UntilText("The round is over");
        Assert.Null(WorldMapMgr.Instance.GetRaidTimer(DryCreek));

        RaidManager.Instance.TryEnterRaid(DryCreek);
        game.UntilHome();
        RaidManager.Instance.TryEnterRaid(Jq.ConfigGen.RaidConfig.World);
        // A player who looks at the map still counts among those in the place.
        game.UntilText("1/8 players, 59:");
    }

    [Fact]
    public async Task A_ninth_player_finds_the_place_full()
    {
        game.WalkIn();
        var crowd = new List<Peer>();
        // Eight peers, 70 to 77, take the eight places. The account is patched before its peer
        // enters, so that the peer starts out in Dry Creek.
        for (var uid = 70; uid < 78; uid++)
        {
            game.Server.PatchAccount(uid, new() { ["RaidId"] = DryCreek });
            crowd.Add(await Peer.Enter(game.Server.Port, uid));
        }
        RaidManager.Instance.TryEnterRaid(Jq.ConfigGen.RaidConfig.World);
        game.UntilHome();
        game.UntilText("8/8");
        game.OnServer((_, me) => me.Account.Saved<Journey>().ArriveAt(DryCreek));
        RaidManager.Instance.TryEnterRaid(DryCreek);
        game.UntilFault("Error Code: 5301");
        // The peers stay connected until the refusal has come, since they are what keeps the place
        // full.
        crowd.ForEach(peer => peer.Dispose());
    }
}
