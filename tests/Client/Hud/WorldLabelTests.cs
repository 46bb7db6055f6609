using System.Text.Json.Nodes;
using System.Threading.Tasks;
using Mox.Engine;
using Mox.GUI;
using Mox.GUI.HUD;
using Mox.Units.Npc;
using Nerrin.Client.Tests.Net;

namespace Nerrin.Client.Tests.Hud;

public sealed class WorldLabelTests : PlayedTests
{
    [Fact]
    public void A_name_never_shows_through_a_button()
    {
        game.WalkIn();
        game.Until("the hero's name", () => Scenes.FindAll<WorldLabel>().Any());
        var layer = Scenes.FindAll<WorldLabel>().First().Transform.Parent!;
        var button = Driver.PlaceOf(game.Find("BagButton"));
        Assert.False(IsSeen(button));
        Assert.True(IsSeen(button - new Vector2(100, 200)));
        var goal = new HudAreas(PanelId.HUD).Now.Where(area => area.Low.Y > Screen.Height / 2).MinBy(area => area.Low.X);
        var beside = new Vector2(goal.High.X + 50, (goal.Low.Y + goal.High.Y) / 2);
        Assert.True(IsSeen(beside));
        Assert.False(IsSeen(beside, width: 160));

        bool IsSeen(Vector2 point, int width = 0)
        {
            var name = new SceneObject("name", layer);
            name.Transform.LocalPosition = PanelSpace.OfScreen(layer, point);
            name.AddComponent<WorldLabel>().label = name.AddComponent<Widget>();
            name.GetComponent<Widget>()!.Width = width;
            game.Play(0.3);
            return name.Transform.LocalPosition.Z >= 0;
        }
    }

    [Fact]
    public void A_name_does_not_flicker_at_the_edge_of_a_button()
    {
        game.WalkIn();
        game.Until("the hero's name", () => Scenes.FindAll<WorldLabel>().Any());
        var layer = Scenes.FindAll<WorldLabel>().First().Transform.Parent!;
        var button = Driver.PlaceOf(game.Find("BagButton"));
        var name = new SceneObject("name", layer);
        name.AddComponent<WorldLabel>().label = name.AddComponent<Widget>();
        var (seen, changes) = (true, 0);
        for (var frame = 0; frame < 100; frame++)
        {
            name.Transform.LocalPosition = PanelSpace.OfScreen(layer, button - (frame / 5 % 2 == 0 ? new(100, 200) : Vector2.Zero));
            game.Frame();
            if (seen == name.Transform.LocalPosition.Z >= 0) continue;
            seen = !seen;
            changes++;
        }
        Assert.Equal(1, changes);
    }

    /// <summary>Its empty frame is just above the hero, where the enemies he fights have their health.</summary>
    [Fact]
    public void A_call_that_has_faded_out_hides_nothing()
    {
        game.WalkIn();
        game.Until("the hero's name", () => Scenes.FindAll<WorldLabel>().Any());
        var layer = Scenes.FindAll<WorldLabel>().First().Transform.Parent!;
        var call = Scenes.FindAll<NearbyDialog>().First();
        var name = new SceneObject("name", layer);
        name.AddComponent<WorldLabel>().label = name.AddComponent<Widget>();
        name.Transform.LocalPosition = PanelSpace.OfScreen(layer, PanelSpace.ToScreen(call.Transform, Vector2.Zero));
        game.Play(0.1);
        Assert.Equal(0, name.Transform.LocalPosition.Z);
    }

    [Fact]
    public void Things_behind_the_buttons_are_not_named()
    {
        game.WalkIn();
        var thing = new SceneObject("thing").Transform;
        thing.Position = Driver.Hero.LocalPosition + Vector3.UnitX;
        Driver.Lua("require('Mox/GUI/Hud/Follower').New('LootPlate', Engine.Scenes.Find('thing').transform, function() end)");
        game.Until("its name", IsNamed);
        Driver.Data.MainCamera!.ScreenRay(Driver.PlaceOf(game.Find("Hud/Hands/Attack"))).HitsPlane(Vector3.UnitY * 1.3f, Vector3.UnitY, out var behind);
        thing.Position = behind - Vector3.UnitY * 1.3f;
        game.Play(0.2);
        Assert.False(IsNamed());
        // Beside the screen the thing isn't named either, not even at the edge.
        foreach (var metres in new[] { 14, 20, -14, -20 })
        {
            thing.Position = Driver.Hero.LocalPosition + Driver.Data.MainCamera!.Transform.Right * metres;
            game.Play(0.2);
            Assert.False(IsNamed());
        }

        bool IsNamed() => Scenes.FindAll<TargetPosition>().Any(place => place.target == thing && place.Transform.LocalPosition.Z == 0);
    }

    [Fact]
    public void A_thing_at_somebodys_feet_is_named_beside_his_own_name()
    {
        game.WalkIn();
        Driver.Lua("require('Mox/GUI/Hud/Follower').New('CorpsePlate', Mox.Engine.GameDataMgr.Instance.myPlayerUnit.PlayerObj, function() end)");
        game.Until("both names", () => AreaOf(MakesRoom.ByMoving) != null && AreaOf(MakesRoom.ByHiding) != null);
        game.Play(0.1);
        Assert.False(AreaOf(MakesRoom.ByMoving)!.Value.Meets(AreaOf(MakesRoom.ByHiding)!.Value));
        Assert.False(AreaOf(MakesRoom.ByMoving)!.Value.Meets(WorldLabel.BodyOf(Driver.Hero, Driver.Data.MainCamera!)));

        static ScreenArea? AreaOf(MakesRoom way) => Scenes.FindAll<WorldLabel>()
            .FirstOrDefault(label => label.way == way && label.GetComponent<TargetPosition>() is var place && (place!.target ?? place.unit?.PlayerObj) == Driver.Hero.PlayerObj)?.Area;
    }

    [Fact]
    public void The_name_of_a_place_covers_no_other_name()
    {
        game.WalkIn();
        var title = game.Find("StateMsg/Place/Body/Name");
        Driver.Data.MainCamera!.ScreenRay(Driver.PlaceOf(title)).HitsPlane(Vector3.UnitY * 2.6f, Vector3.UnitY, out var below);
        new SceneObject("thing").Transform.Position = below - Vector3.UnitY * 2.6f;
        Driver.Lua("require('Mox/GUI/Hud/Follower').New('CorpsePlate', Engine.Scenes.Find('thing').transform, function() end)");
        ScreenArea? area = null;
        game.Until("its name", () => (area = Scenes.FindAll<WorldLabel>().Find(label => label.GetComponent<TargetPosition>()?.target?.Object.Name == "thing")?.Area) != null, 1);
        Assert.True(title.ActiveInHierarchy);
        Assert.False(ScreenArea.OfVisible(title)!.Value.Meets(area!.Value));
    }

    [Fact]
    public void A_speech_bubble_never_overlaps_its_speakers_name()
    {
        game.WalkIn();
        BaseNpc? bert = null;
        game.Until("Old Bert", () => (bert = GameMgr.Instance.NpcMgr.FindMgr[101u]?.SingleOrDefault()) is { CanUseRes: true, hudController: not null });
        Driver.Hero.LocalPosition = Driver.Hero.ServerSyncPosition = bert!.LocalPosition - Driver.Data.MainCamera!.Transform.Right * 2;
        game.Play(0.5);
        game.Until("his name", ShowsOwnName);
        Mox.Utils.LuaUtils.CallLuaFunctionWithSelf("ShowChat", bert.hudController!, "Good to see a new face around here!", 3f);
        game.Play(0.2);
        Assert.False(ShowsOwnName());
        game.Until("his name again", ShowsOwnName);
    }

    [Fact]
    public void The_HUD_covers_nothing_that_anybody_says()
    {
        game.WalkIn();
        BaseNpc? bert = null;
        game.Until("Old Bert", () => (bert = GameMgr.Instance.NpcMgr.FindMgr[101u]?.SingleOrDefault()) is { CanUseRes: true, hudController: not null });
        Mox.Utils.LuaUtils.CallLuaFunctionWithSelf("ShowChat", bert!.hudController!, "The shaman in the hollow has three cards up his sleeve.", 60f);
        var hud = new HudAreas(PanelId.HUD);
        var status = hud.Now.MaxBy(area => area.High.Y - area.Low.X);
        // Bert walks down beside the hero's health, which would cover the left part of what he says.
        var moved = 0;
        for (var below = 0; below < 200; below += 20)
        {
            Driver.Data.MainCamera!.ScreenRay(new(status.High.X + 70, status.Low.Y - below)).HitsPlane(Vector3.Zero, Vector3.UnitY, out var ground);
            bert.LocalPosition = bert.ServerSyncPosition = ground;
            game.Play(0.1);
            if (Scenes.Find("Speech")?.GetComponent<Widget>() is not { } words || MathF.Abs(words.Transform.Position.Z) > 1000) continue;
            Assert.False(ScreenArea.Of(words.Transform, words.Rectangle.Min, words.Rectangle.Max).MeetsAny(hud.Now));
            if (words.Transform.LocalPosition.X != 0) moved++;
        }
        Assert.NotEqual(0, moved);
    }

    static bool ShowsOwnName() => Scenes.FindAll<WorldLabel>().Any(label => label.GetComponent<TargetPosition>()?.unit == Driver.Hero && label.label.Object.ActiveInHierarchy);

    [Fact]
    public void The_bar_of_a_damaged_fence_is_not_drawn_over_the_heros_name()
    {
        game.Prepare("""{ "Saved": { "House": { "Pieces": [ { "buildingId": 61, "unitId": 3000000061, "itemId": 40031, "x": 3, "z": -4, "side": 1, "level": 1, "hp": 20 } ] } } }""");
        game.WalkIn();
        var hidden = 0;
        for (var z = -12f; z < -5; z += 0.2f)
        {
            Driver.Hero.LocalPosition = Driver.Hero.ServerSyncPosition = new(7, 0, z);
            game.Play(0.1);
            var plates = Scenes.FindAll<WorldLabel>().Where(label => label.way == MakesRoom.ByHiding).ToLookup(label => label.GetComponent<TargetPosition>()!.unit == null);
            var bar = Assert.Single(plates[true]).Object.GetComponentsInChildren<Widget>().Select(part => ScreenArea.Of(part.Transform, part.Rectangle.Min, part.Rectangle.Max)).ToList();
            var name = plates[false].Single(label => label.GetComponent<TargetPosition>()!.unit == Driver.Hero).Area;
            if (name == null) hidden++;
            else Assert.False(name.Value.MeetsAny(bar), $"{z}");
        }
        Assert.InRange(hidden, 1, 20);
    }

    [Fact]
    public async Task The_names_of_heroes_standing_together_are_stacked_in_the_order_they_stand()
    {
        const uint DryCreek = 23000104;
        long[] friends = [50, 51];
        game.WalkIn();
        foreach (var friend in friends) game.Server.PatchAccount(friend, new() { ["RaidId"] = DryCreek, ["X"] = 1, ["Z"] = -40 });
        using var one = await Peer.Enter(game.Server.Port, friends[0]);
        using var other = await Peer.Enter(game.Server.Port, friends[1]);
        game.TravelTo(DryCreek);
        game.Until("the friends", () => friends.All(friend => Driver.Data.GetPlayerUnit((ulong)friend) is { CanUseRes: true }));
        BaseUnit[] heroes = [Driver.Hero, .. friends.Select(friend => Driver.Data.GetPlayerUnit((ulong)friend)!)];
        var back = Vector3.Normalize(Driver.Data.MainCamera!.Transform.Forward with { Y = 0 });
        foreach (var (first, second) in new[] { (0.5f, 1), (1, 0.5f), (-0.5f, 0.5f), (-1, -0.5f) })
        {
            for (var i = 0; i < friends.Length; i++)
                heroes[i + 1].LocalPosition = heroes[i + 1].ServerSyncPosition = Driver.Hero.LocalPosition + back * (i == 0 ? first : second);
            game.Play(0.5);
            game.Until("all names", () => heroes.All(unit => NameOf(unit) != null));
            var names = heroes.OrderBy(unit => Vector3.Dot(unit.LocalPosition, back)).Select(unit => NameOf(unit)!.Value).ToArray();
            for (var i = 1; i < names.Length; i++) Assert.True(names[i].Low.Y >= names[i - 1].High.Y, $"{first} m, {second} m: {string.Join(", ", names)}");
        }
        // The names of friends behind the goals move aside, and not to the same place.
        var goals = new HudAreas(PanelId.HUD).Now.Where(area => area.High.Y < Screen.Height - 100).MaxBy(area => area.High.Y - area.Low.X);
        for (var x = goals.Low.X; x < goals.High.X; x += 60)
        {
            Driver.Data.MainCamera!.ScreenRay(new(x, goals.Low.Y - 40)).HitsPlane(Vector3.Zero, Vector3.UnitY, out var ground);
            for (var i = 1; i < heroes.Length; i++) heroes[i].LocalPosition = heroes[i].ServerSyncPosition = ground + back * i * 0.5f;
            game.Play(0.1);
            var (nearer, farther) = (NameOf(heroes[1])!.Value, NameOf(heroes[2])!.Value);
            Assert.False(nearer.Meets(farther) || nearer.Meets(goals) || farther.Meets(goals), $"{x}: {nearer}, {farther}, {goals}");
        }

        static ScreenArea? NameOf(BaseUnit unit) => Scenes.FindAll<WorldLabel>().Find(label => label.GetComponent<TargetPosition>()?.unit == unit)?.Area;
    }

    [Fact]
    public async Task Of_two_names_at_the_same_place_the_one_that_the_player_needs_more_stays()
    {
        const uint DryCreek = 23000104;
        const long Friend = 50;
        const string Dog = """{ "Saved": { "Kennel": { "Pet": { "petId": 10700009, "name": "Rex", "hp": 80, "hunger": 100, "state": 2 } } } }""";
        game.Prepare(Dog);
        game.WalkIn();
        game.Server.PatchAccount(Friend, JsonNode.Parse(Dog)!.AsObject());
        game.Server.PatchAccount(Friend, new() { ["RaidId"] = DryCreek, ["X"] = 1, ["Z"] = -40 });
        using var friend = await Peer.Enter(game.Server.Port, Friend);
        game.TravelTo(DryCreek);
        var plates = new Dictionary<string, WorldLabel>();
        game.Until("all units", () => (plates = Plates()).Count == 5);
        Driver.Lua("require('Mox/GUI/Hud/Follower').New('LootPlate', Mox.Engine.GameDataMgr.Instance.myPlayerUnit.PlayerObj, function() end)");
        game.Until("loot", () => (plates = Plates()).Count == 6);
        foreach (var plate in Scenes.FindAll<WorldLabel>()) plate.GetComponent<TargetPosition>()!.Enabled = false;

        foreach (var (first, second) in new[]
        {
            ("friend", "enemy"), ("friend", "dog"), ("enemy", "loot"), ("enemy", "hero"), ("enemy", "dog"), ("loot", "hero"), ("loot", "dog"), ("hero", "dog"),
            ("friend's dog", "dog"),
        })
            Assert.Equal((first, true, false), (first, ShowsBeside(first, second), ShowsBeside(second, first)));
        // During a fight, only his health bar shows.
        plates["hero"].label.Object.GetComponentInChildren<Label>(includeInactive: true)!.Text = "";
        Assert.False(ShowsBeside("dog", "hero"));

        bool ShowsBeside(string name, string other)
        {
            for (var frame = 0; frame < 20; frame++)
            {
                foreach (var plate in Scenes.FindAll<WorldLabel>())
                    plate.Transform.LocalPosition = plate == plates[name] || plate == plates[other] ? new(-150, 0, 0) : new(0, 0, -10000);
                game.Frame();
            }
            return plates[name].Area != null;
        }

        static Dictionary<string, WorldLabel> Plates() => Scenes.FindAll<WorldLabel>().GroupBy(plate => plate.GetComponent<TargetPosition>()!.unit switch
        {
            null => "loot",
            PetUnit dog => dog == Driver.Data.GetPlayerPet(Driver.Data.myId) ? "dog" : "friend's dog",
            EnemyUnit => "enemy",
            var unit => unit == Driver.Hero ? "hero" : "friend",
        }).ToDictionary(kind => kind.Key, kind => kind.First());
    }

    [Fact]
    public void Names_in_a_crowd_all_find_a_place()
    {
        List<ScreenArea> taken = [];
        for (var i = 0; i < 8; i++)
        {
            var name = new ScreenArea(new Vector2(600, 300), new Vector2(700, 336)).ClearOf(taken);
            Assert.DoesNotContain(taken, name.Meets);
            taken.Add(name);
        }
    }
}
