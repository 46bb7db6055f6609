extern alias server;
using Jq.ConfigGen;
using Jq.Game;
using Mox.Engine;
using Mox.Share;
using server::Nerrin.Server;
using static Nerrin.Driving.Driver;
using Sight = Nerrin.Client.Tests.Combinations.Sight;

namespace Nerrin.Client.Tests.Gathering;

/// <summary>Everything that looks useful responds to a click, and to the Use button nearby: the hero uses it, or the player is told about it.</summary>
public sealed class ClickTests : PlayedTests
{
    const uint Home = 23000001, Garden = 23005201, Creek = 23000104, Hollow = 23000201;
    const int Moonwort = 1801;

    void Begin(uint place)
    {
        Prefs.SetInt(Mox.Constants.PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.Prepare($$"""{ "RaidId": {{place}}, "Hero": { "level": 6 } }""");
        game.WalkIn();
        if (place == Garden) game.Click("Skip");
        if (place != RaidConfig.Home) game.Pacify();
        game.Play(1);
    }

    static Vector3 Place(uint npc) => GameMgr.Instance.NpcMgr.FindMgr[npc]!.Value.LocalPosition;

    static Vector3 Grass => CutGrassMgr.Instance.NearestGrass(Hero.LocalPosition, 100)!.Value;

    /// <summary>What the player is told, or what the hero begins to do.</summary>
    string Answer(Func<Vector3> place, bool clicks)
    {
        // The dog barks at anybody who comes, and is then silent for a while.
        game.StandAt(place() - Vector3.UnitZ * 3);
        game.Play(5);
        game.StandAt(place() - Vector3.UnitZ * (clicks ? 3 : 1));
        game.Play(0.2);
        using var sight = new Sight();
        if (clicks) game.Click(place() + Vector3.UnitY * 0.2f);
        else game.Press(Key.E);
        game.Play(1);
        return string.Join(" ", sight.Changes) + Scenes.FindAll<Label>().Aggregate("", (all, label) => $"{all}|{label.Text}");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Everything_in_the_garden_responds(bool clicks)
    {
        Begin(Garden);
        // Beside the dog, E means the berries.
        if (clicks) Assert.Contains("Woof!", Answer(() => Place(5102), clicks));
        Assert.Contains("The gardener's hare takes no notice", Answer(() => Place(5103), clicks));
        // The gate has opened because nobody guards it.
        TriggerManager.Instance.GetDoor(1)!.SetDoorState(DoorState.Locked, isPlayAni: false);
        Assert.Contains("The gate stays shut", Answer(() => new(0, 0, -4), clicks));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Clicking_the_plate_or_pressing_E_at_its_rim_carries_the_hero_along(bool clicks)
    {
        Begin(Garden);
        RoomMgr.Instance.uxtool.CastSkillAndTeleport(new Vector3(0, 0, 4), 1);
        game.Play(1);
        game.WalkTo(new Vector3(0, 0, clicks ? 4.4f : 6.9f));
        game.Play(1);
        if (clicks) game.Click(new Vector3(0.6f, 0, 8.9f));
        else game.Press(Key.E);
        game.Until("the other bank", () => Hero.LocalPosition.Z > 16, 8);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Grass_is_cut_and_an_empty_bush_says_so(bool clicks)
    {
        Begin(RaidConfig.Home);
        var patches = CutGrassMgr.Instance.Patches.Count();
        game.StandAt(new Vector3(-3, 0, -12.4f));
        Answer(() => Grass, clicks);
        game.Until("a cut", () => CutGrassMgr.Instance.Patches.Count() < patches, 3);

        var bush = Resource("Berry bush");
        var place = bush._objTransform!.Position;
        game.StandAt(place - Vector3.UnitZ);
        game.HoldUntil(Key.E, "an empty bush", () => bush.resource.hp == 0);
        Assert.Contains("Nothing left for now", Answer(() => place, clicks));
    }

    [Fact]
    public void E_cuts_grass_from_as_far_away_as_the_attack()
    {
        Begin(RaidConfig.Home);
        game.StandAt(new Vector3(-3, 0, -12.4f));
        var patch = Grass;
        game.StandAt(patch - Vector3.UnitX * 2);
        game.Until("its icon", () => Scenes.Find("Hud/Use/Sign")!.GetComponent<Sprite>()!.SpriteName == "Grass");
        game.Press(Key.E);
        game.Until("a cut", () => CutGrassMgr.Instance.NearestGrass(patch, 0.1f) == null, 3);
    }

    [Theory]
    [InlineData(Home, 4.7f, 1.7f, "Nothing in it worth taking", true)]
    [InlineData(Creek, 3.3f, -37.9f, "Nothing in it worth taking", false)]
    [InlineData(Creek, -10.4f, -27.4f, "Nice and warm", true)]
    [InlineData(Creek, -9.5f, -40.2f, "Too hard to break", false)]
    [InlineData(Creek, -4.8f, -37.4f, "To leave this place", true)]
    [InlineData(Home, 9.4f, 4.6f, "The tent has no bed", true)]
    [InlineData(Home, -10.4f, -4, "You can't drink this", true)]
    [InlineData(Creek, 5.3f, -23.4f, "You can't drink from a cactus", true)]
    [InlineData(Creek, 10.2f, -18.6f, "Too hard to break", true)]
    [InlineData(Hollow, -12, -2, "A deep hole", true)]
    [InlineData(Home, -8, 5.6f, "Too thick to fell", false)]
    public void Mere_scenery_says_what_it_is(uint place, float x, float z, string words, bool clicks)
    {
        Begin(place);
        Assert.Contains(words, Answer(() => new(x, 0, z), clicks));
    }

    /// <summary>A click on a tree's crown selects the tree, even with a rock behind the crown.</summary>
    [Fact]
    public void The_crown_of_a_tree_belongs_to_the_tree()
    {
        Begin(Home);
        game.StandAt(new Vector3(-9.6f, 0, -1));
        game.Play(1);
        using var sight = new Sight();
        game.Click(new Vector3(-8, 3, 5.6f));
        game.UntilText("Too thick to fell", seconds: 1);
    }

    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 2501)]
    [InlineData(false, 2502)]
    [InlineData(true, 2502)]
    [InlineData(false, 2503)]
    public void A_barrel_can_be_broken_whatever_else_is_targeted(bool clicks, int weapon)
    {
        const int Hare = 10702008;
        Begin(Hollow);
        game.OnServer((world, me) =>
        {
            Outfit.Set(me.Hero, Outfit.Weapon, weapon == 0 ? null : Bags.Of(me).Make(weapon, durability: 1000));
            world.Get<Heroes>().Tell(me);
        });
        var crate = BreakableObjects.Whole.First(thing => thing.Name == "keg");
        var place = crate.Transform.Position;
        game.StandAt(place + Vector3.UnitZ * (clicks ? 4 : 1));
        game.Ask((world, me) => world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Hare)!, new(place.X, place.Z + 8), 0));
        game.Until("the ring", () => Data.AutoCheckLockUnitId != 0);
        for (var i = 0; i < 3 && !crate.broken; i++)
        {
            if (clicks) game.Click(place + Vector3.UnitY * 0.5f);
            else game.Press(Key.E);
            game.Play(2);
        }
        Assert.True(crate.broken);
    }

    /// <param name="turn">How far the hero turns away from the crate in front of him.</param>
    /// <param name="x">How far to the side of him his dog stands.</param>
    /// <param name="z">How far towards the crate it stands.</param>
    [Theory]
    [InlineData(0, 0.5f, 0.9f, "+Pet")]
    [InlineData(0, 1, -0.3f, "Nothing in it worth taking")]
    [InlineData(180, 0, -1, "+Pet")]
    public void E_reaches_the_heros_own_dog_only_if_he_faces_it(float turn, float x, float z, string answer)
    {
        Begin(Creek);
        game.OnServer((_, me) => me.Account.Saved<Kennel>().Pet = new() { petId = 10700009, name = "Rex", hp = 80, hunger = 50, state = 2 });
        game.LogInAgain();
        var place = new Vector3(3.3f, 0, -38.9f);
        game.StandAt(place);
        game.Play(4);
        Hero.SetFacing(turn);
        var dog = Data.GetPlayerPet(Data.myId)!;
        dog.LocalPosition = dog.ServerSyncPosition = place + new Vector3(x, 0, z);
        game.Play(0.25);
        using var sight = new Sight();
        game.Press(Key.E);
        game.Play(0.5);
        Assert.Contains(sight.Changes, change => change.Contains(answer, StringComparison.Ordinal));
    }

    [Fact]
    public void The_Use_button_works_on_a_thing_the_hero_has_only_just_reached()
    {
        Begin(Hollow);
        var herb = Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr.OfType<Mox.Units.Npc.GatherNpc>().First();
        game.StandAt(herb.LocalPosition + Vector3.UnitX * 4);
        game.Play(0.3);
        Assert.Null(GatherMgr.Instance.CurrentOptEntityInfo);
        Hero.LocalPosition = Hero.ServerSyncPosition = herb.LocalPosition + Vector3.UnitX;
        GatherMgr.Instance.HoldUse(true);
        GatherMgr.Instance.HoldUse(false);
        Assert.Same(herb, SingManager.Instance.singNpc);
    }

    [Fact]
    public void A_click_takes_the_nearer_of_two_things_on_the_ground_and_fetches_it_from_afar()
    {
        Begin(Creek);
        game.OnServer((world, me) => world.Get<Loots>().Drop(me, [new(Moonwort, 1), new(Moonwort, 2)], me.Position));
        game.Play(3);
        var herbs = Scenes.FindAll<Mox.Loot.DroppedItem>();
        Assert.Equal(2, herbs.Count);
        var wanted = herbs[^1];
        // The other herb must not lie on the hero's way, or he would pick it up first.
        game.StandAt(wanted.loot.Position + 6 * Vector3.Normalize(wanted.loot.Position - herbs[0].loot.Position));
        game.Play(1);
        game.Click(wanted.loot.Position + Vector3.UnitY * 0.3f);
        game.Until("the herb", () => Scenes.FindAll<Mox.Loot.DroppedItem>().Count == 1);
        Assert.Equal((int)wanted.loot.ItemCount, game.Ask((world, me) => world.Get<Bags>().Count(me, Moonwort)));
    }

    [Fact]
    public void E_picks_up_things_marked_with_a_hand_from_as_far_away_as_a_click()
    {
        Begin(Creek);
        game.OnServer((world, me) => world.Get<Loots>().Drop(me, [new(Moonwort, 2)], me.Position));
        game.Play(3);
        var herb = Assert.Single(Scenes.FindAll<Mox.Loot.DroppedItem>());
        game.StandAt(herb.loot.Position + Vector3.UnitX * 3);
        game.Play(0.5);
        game.Press(Key.E);
        game.Until("the herb", () => !herb.Alive(), 3);
        Assert.Equal(2, game.Ask((world, me) => world.Get<Bags>().Count(me, Moonwort)));
    }

    [Fact]
    public void Clicking_its_sign_fetches_a_herb_out_of_an_empty_bush()
    {
        Begin(RaidConfig.Home);
        var bush = Resource("Berry bush");
        var place = bush._objTransform!.Position;
        game.StandAt(place - Vector3.UnitZ);
        game.HoldUntil(Key.E, "an empty bush", () => bush.resource.hp == 0);
        game.StandAt(place - Vector3.UnitZ * 5);
        game.OnServer((world, me) => world.Get<Loots>().Drop(me, [new(Moonwort, 1)], new(place.X, place.Z)));
        game.Play(3);
        var herb = Scenes.FindAll<Mox.Loot.DroppedItem>()[^1];
        herb.itemObj!.Transform.Position = herb.loot.Position = herb.pickCom!.targetPosition = place;
        game.Play(0.5);
        game.Click(PlaceOf(herb.dropUI!.GetComponentInChildren<Label>()!.Object));
        game.Until("the herb", () => !herb.Alive(), 6);
    }

    [Fact]
    public void Every_word_of_a_goal_can_be_clicked_and_areas_without_buttons_let_clicks_through()
    {
        game.Prepare("""{ "Hero": { "level": 3 }, "Saved": { "Guide": { "Step": 12700014 }, "Journal": { "Quests": [ { "Id": 60005101 } ] } } }""");
        game.WalkIn();
        game.Play(2);
        Assert.Equal("NoviceCollectionPanel", WidgetEvents.Hit(PlaceOf(game.Find("NoviceCollectionPanel/How")))?.Name);
        Assert.Equal("Words", WidgetEvents.Hit(PlaceOf(game.Find("Quests/Quest1/Progress")))?.Name);
        Assert.Equal([], Mute("Hud"));
        GameDataMgr.Instance.SendData(new request.EnterRaidReq { raidId = (int)RaidConfig.World }, Mox.Network.ClientRequestId.SCENE_ENTER_RAID);
        game.UntilHome();
        Assert.Equal([], Mute("WorldHud"));

        IEnumerable<string> Mute(string panel) =>
            game.Find(panel).GetComponentsInChildren<TouchArea>().Where(area => area.Object.GetComponentInChildren<Button>(includeInactive: true) == null).Select(area => area.Object.Path);
    }
}
