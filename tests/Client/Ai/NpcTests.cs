extern alias server;
using Mox.Engine;
using Mox.GUI;
using Mox.Lua;
using Mox.Spawn;
using Mox.Units.Npc;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Ai;

public sealed class NpcTests : PlayedTests
{
    const uint Villager = 101;
    const double LongerThanARest = 60;

    static NpcMgr Npcs => GameMgr.Instance.NpcMgr;
    static BaseNpc? Bert => Npcs.FindMgr[Villager]?.Value;

    bool Moves(BaseNpc npc)
    {
        var from = npc.LocalPosition;
        game.Play(0.1);
        return npc.LocalPosition != from;
    }

    static bool Shows(string part) => Scenes.Find(part) != null;

    [Fact]
    public void In_the_Walled_Garden_one_NPC_does_his_rounds_one_roams_and_one_gestures()
    {
        const uint WalledGarden = 23005201, Gardener = 5101, Dog = 5102, Hare = 5103, Gesture = 7003, Answer = 7001;
        game.WalkIn();
        game.TravelTo(WalledGarden);
        game.Until("the animals", () => Npcs.FindMgr[Dog]?.Value is { npcPatroller: not null } && Npcs.FindMgr[Hare]?.Value is { npcPatroller: not null });
        var (dog, hare) = (Npcs.FindMgr[Dog]!.Value, Npcs.FindMgr[Hare]!.Value);
        var (lair, start, farthest) = (dog.LocalPosition, hare.LocalPosition, 0f);
        game.Until("the hare to go its round", () =>
        {
            farthest = Math.Max(farthest, Vector3.Distance(start, hare.LocalPosition));
            Assert.InRange(Vector3.Distance(lair, dog.LocalPosition), 0, 1.5f);
            return farthest > 3 && Vector3.Distance(start, hare.LocalPosition) < 0.2f;
        }, 60);
        Assert.NotEqual(lair, dog.LocalPosition);

        var gardener = (NormalNpc)Data.playerUnits.CreateNpcUncheck(new Jq.Game.SceneNpcInfo { Id = 77, NpcId = Gardener, Position = Data.myPlayerUnit!.LocalPosition + Vector3.UnitX })!;
        game.Until("a gesture", () => gardener.AnimationControl.MainAnimation?.CheckIsPlay(Gesture) == true);
        game.Until("the end of the gardener's entrance", () => gardener.npcAction is { canResponse: true });
        gardener.OnHit();
        Assert.True(gardener.AnimationControl.MainAnimation?.CheckIsPlay(Answer) == true);

        // The gardener's next gesture is due in the very frame in which he disappears.
        var warnings = new List<string>();
        void Hear(LogLevel level, string text, Exception? e) { if (level >= LogLevel.Warning) warnings.Add(text); }
        Log.Written += Hear;
        gardener.DestroyUnit(false);
        GameLoop.RunFrame(30);
        Log.Written -= Hear;
        Assert.DoesNotContain(warnings, text => text.Contains($"{Gesture}", StringComparison.Ordinal));
    }

    [Fact]
    public void A_villager_does_his_rounds_at_home_and_speaks_to_a_hero_who_comes_near()
    {
        game.WalkIn();
        game.Until("the villager", () => Bert is { CanUseRes: true, hudController: not null });
        var hero = Data.myPlayerUnit!;
        hero.LocalPosition = hero.ServerSyncPosition = new Vector3(-15, 0, -15);
        game.Play(1);
        Assert.False(Shows("Speech"));
        NpcHelper.CheckAssistButtonDistance(Bert!);
        Assert.False(Bert!.IsShowAssistIcon);

        hero.LocalPosition = hero.ServerSyncPosition = Bert.LocalPosition + Vector3.UnitX;
        game.Until("the villager to speak", () => Shows("Speech"));
        NpcHelper.CheckAssistButtonDistance(Bert);
        Assert.True(Bert.IsShowAssistIcon);
        Assert.Same(Bert, Data.GetUnit(Bert.Pid));

        // The villager walks there and back, with a rest at both ends.
        var rests = new List<Vector3>();
        var (last, stood) = (Bert.LocalPosition, 0);
        for (var i = 0; i < 2000; i++)
        {
            Bert.npcPatroller!.OnUpdate(0.1f);
            stood = Bert.LocalPosition == last ? stood + 1 : 0;
            if (stood == 20) rests.Add(last);
            last = Bert.LocalPosition;
        }
        Assert.True(rests.Count >= 4);
        Assert.Equal(2, rests.Distinct().Count());
        Assert.All(rests.Zip(rests.Skip(1)), pair => Assert.NotEqual(pair.First, pair.Second));

        // He walks round anybody who stands in his way.
        game.Until("the villager to walk", () => Moves(Bert), LongerThanARest);
        hero.LocalPosition = hero.ServerSyncPosition = Bert.LocalPosition + Angles.Direction(Bert.FacingDirection + 5);
        GameLoop.RunFrame(0.02f);
        for (var i = 0; i < 40; i++)
        {
            Bert.npcPatroller!.OnUpdate(0.1f);
            Assert.True(Vector3.Distance(hero.LocalPosition, Bert.LocalPosition) > 0.69f);
        }
        Assert.NotEqual(last, Bert.LocalPosition);

        // Talking to him holds him up.
        game.Until("the villager to walk", () => Moves(Bert), LongerThanARest);
        GuiMgr.Instance.ActiveNpc = Bert;
        EventConstants.DIALOG_SHOW.Send(7u);
        hero.LocalPosition = hero.ServerSyncPosition = Bert.LocalPosition - Vector3.UnitX;
        Assert.False(Moves(Bert));
        GuiMgr.Instance.ActiveNpc = null;
        EventConstants.DIALOG_HIDE.Send(7u);
        game.Until("the villager to walk again", () => Moves(Bert), LongerThanARest); // he may have come to a resting place
        Assert.Empty(game.TakeFaults());
    }

    /// <summary>Old Bert once did, with one leg in the berry bush.</summary>
    [Theory]
    [InlineData(0u)]
    [InlineData(23005201u)]
    public void Nobody_rests_in_a_bush(uint place)
    {
        const float Body = 0.3f, Flowers = 0.5f;
        game.WalkIn();
        if (place != 0) game.TravelTo(place);
        game.Play(1);
        Vector3[] rests = [.. from npc in Npcs.FindMgr.OfType<NormalNpc>()
            let round = Jq.ConfigGen.WayPointsConfig.GetConfig(npc.cfg!.WayPonitId)
            where round != null
            from point in round.Sequence
            select (Vector3)round.Points[point - 1]];
        Assert.NotEmpty(rests);
        Assert.Empty(from rest in rests
            from turn in Enumerable.Range(0, 12)
            from thing in Renderer.Along(new(rest + Vector3.UnitY + Body * Angles.Direction(turn * 30), -Vector3.UnitY))
            where thing.Bounds.Max.Y > Flowers && !thing.Object.Path.Contains("UnitLayer", StringComparison.Ordinal)
            select $"{thing.Object.Path} at {rest}");
    }

    [Fact]
    public void A_villager_gets_out_of_a_house_built_around_him()
    {
        const int Floor = 40001, Wall = 40011, Door = 40021;
        game.WalkIn();
        // Two cells with a door, around the place where the villager begins.
        game.OnServer((_, me) =>
        {
            foreach (var (item, z, side) in new[] { (Floor, 0, 0), (Floor, -1, 0), (Wall, -1, 1), (Wall, -1, 2), (Wall, 0, 2), (Wall, 0, 3), (Wall, 0, 4), (Door, -1, 4) })
                Buildings.SetUp(me.Account, item, 4, z, side);
        });
        game.LogInAgain();
        game.Until("the villager", () => Bert is { CanUseRes: true, hudController: not null });
        game.Play(1);
        Assert.False(Mox.Build.Room.ClosesIn(Bert!.LocalPosition));
        game.Until("the villager to walk", () => Moves(Bert), LongerThanARest);
    }

    [Fact]
    public void The_Use_key_talks_to_the_person_beside_the_hero()
    {
        game.WalkIn();
        game.Until("the villager", () => Bert is { CanUseRes: true, hudController: not null });
        game.Reach("Hud/Use");
        game.Press(Key.E);
        game.Play(0.5);
        Assert.False(Shows("Dialog"));
        game.WalkTo(() => Bert!.LocalPosition, 2);
        game.Play(0.5);
        game.Press(Key.E);
        game.Find("Dialog");
    }

    [Fact]
    public void A_selected_villager_stands_in_a_circle_and_scripts_can_renumber_and_remove_him()
    {
        game.WalkIn();
        game.Until("the villager", () => Bert is { CanUseRes: true, hudController: not null });
        var (bert, oldPid) = (Bert!, Bert!.Pid);
        GuiMgr.Instance.ActiveNpc = bert;
        game.Until("a circle", () => Shows("EffectItem/ring_friend"));
        GuiMgr.Instance.ActiveNpc = null;
        Assert.False(Shows("EffectItem/ring_friend"));

        Script("bert.EffectRadius = 0; bert:SelectLingNpc(true); bert:ReplacePid(10100); assert(bert.IsNotAOI and bert.EffectRadius == 3)");
        Assert.Equal((null, bert), (Npcs.FindMgr[oldPid], Npcs.FindMgr[10100ul]));
        Assert.Equal(10100ul, Assert.Single(Npcs.SpawnMgr.GetSpawn(Villager)).pid);
        Assert.NotNull(bert.hudController);

        Script("bert:OnDead()");
        NpcHelper.RefreshNpcVisible(Villager);
        GameLoop.RunFrame(0.02f);
        Assert.Equal((null, 0), (Bert, Npcs.ChatList.Count));

        static void Script(string text) => ScriptState.Current!.RunText($"local bert = Mox.Utils.LuaUtils.GetNpc({Villager}); {text}");
    }

    [Fact]
    public void A_quest_can_send_a_villager_away_and_he_returns_to_his_place()
    {
        game.WalkIn();
        var (home, pid) = (Npcs.SpawnMgr.GetSpawn(Villager)[0].position, Bert!.Pid);
        Npcs.QuestMgr.SetNpcVisible(Villager, 5, false, 100);
        Assert.NotNull(Bert);
        game.Play(0.1);
        Assert.Null(Bert);

        // A later quest overrides this, whichever came first.
        Npcs.QuestMgr.SetNpcVisible(Villager, 7, true, 90);
        game.Play(0.1);
        Assert.Equal((pid, home), (Bert!.Pid, Bert.ClientData.position));
        Npcs.QuestMgr.SetNpcVisible(Villager, 6, false, 120);
        game.Play(0.1);
        Assert.NotNull(Bert);
        Npcs.QuestMgr.RemoveNpcVisible(Villager, 90);
        game.Play(0.1);
        Assert.Null(Bert);

        Npcs.QuestMgr.Clear();
        Data.playerUnits.CreateNpcUncheck(Npcs.SpawnMgr.GetSpawn(Villager)[0].Describe());
        ScriptState.Current!.RunText($"Data.playerUnits:RemoveNpc({Villager})");
        Assert.Equal((null, 0), (Bert, Npcs.SpawnMgr.GetSpawn(Villager).Count));
    }

    [Fact]
    public void An_NPC_who_dies_twice_takes_nobody_else_along()
    {
        game.WalkIn();
        const uint Moonwort = 801;
        var herb = Data.playerUnits.CreateNpcUncheck(new() { Id = 5, NpcId = Moonwort })!;
        var villager = Data.playerUnits.CreateNpcUncheck(new() { Id = Moonwort, NpcId = Villager })!;
        villager.OnDead();
        villager.OnDead();
        Assert.Equal((true, false), (villager.IsDestroy, herb.IsDestroy));
    }

    [Fact]
    public void A_level_places_people_at_its_marks()
    {
        game.WalkIn();
        Npcs.Clear();
        var list = new SceneObject("npcList");
        list.SetActive(false);
        Mark(Villager, 3, 90);
        Mark(9999, 5, 0);
        Mark(Villager, 7, 180);
        NpcHelper.AddNonAOINpc(list);

        Assert.False(list.ActiveSelf);
        Assert.Equal([10100, 10101], Npcs.FindMgr.Select(npc => npc.Pid));
        Assert.All(Npcs.FindMgr, npc => Assert.True(npc.IsNotAOI));
        Assert.Equal((3, 90), (Npcs.FindMgr[10100ul]!.LocalPosition.X, MathF.Round(Npcs.FindMgr[10100ul]!.LocalEulerAngles.Y)));
        Assert.True(Npcs.SpawnMgr.TryGetSpawnPos(Villager, out var first) && first.X == 3);
        Assert.Same(Npcs.FindMgr[10101ul], Npcs.FindMgr.FindNonAOI(Villager, new Vector3(7.05f, 4, 0)));
        Assert.Null(Npcs.FindMgr.FindNonAOI(Villager, new Vector3(7.2f, 0, 0)));

        void Mark(uint npc, float x, float yaw)
        {
            var mark = new SceneObject("mark", list.Transform);
            (mark.Transform.LocalPosition, mark.Transform.LocalEulerAngles) = (new Vector3(x, 0, 0), new Vector3(0, yaw, 0));
            mark.AddComponent<NpcSpawnPosition>().npcId = (int)npc;
        }
    }
}
