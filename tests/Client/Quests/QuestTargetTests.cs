/*
 * Plays the quest for Bert's creels from the talk that brings it to the last creel, and checks how
 * clicks on quests lead to their places. Most tests write the quests into the save, and those at
 * the creek start through BeginAtTheCreek, which also clears the creatures away. Dig begins the
 * work on a creel by a click and returns while it is still going on, so the caller has to wait for
 * the result. ReportInVain goes past the hero and sends the report directly, to see the server
 * refuse it.
 */
extern alias server;
using Jq.Game;
using Mox.Engine;
using Mox.Network;
using Mox.Units.Npc;
using request;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Quests;

/// <summary>Old Bert's creels, which lie at Dry Creek while his quest runs.</summary>
public sealed class QuestTargetTests : PlayedTests
{
    const uint Bert = 101, Creels = 60005201, First = 5201, Second = 5202, Third = 5203;
    /// <summary>
    /// Pieces of JSON that are pasted into the Quests array of a save.
    /// </summary>
    const string Firewood = """{ "Id": 60005101, "IsHandedIn": true }""", WolfKilled = """{ "Id": 60005102, "Counts": [1] }""";

    /// <summary>
    /// Null if the id is unknown or belongs to another kind of NPC; the tests take null to mean
    /// that no creel lies there.
    /// </summary>
    static TargetNpc? Creel(uint id) => GameMgr.Instance.NpcMgr.FindMgr[id]?.Value as TargetNpc;

    void BeginAtTheCreek(float x, float z, string quest)
    {
        // The invariant culture keeps the decimal point: where a comma is usual, -5.6 would become
        // -5,6 and spoil the JSON.
        game.Prepare(FormattableString.Invariant($$"""{ "RaidId": 23000104, "X": {{x}}, "Z": {{z}}, "Saved": { "Journal": { "Quests": [ {{quest}} ] } } }"""));
        // The note for a first raid would ask for a click of its own.
        Prefs.SetInt(Mox.Constants.PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.WalkIn();
        // Wandering creatures would only get in the way.
        game.OnServer((_, me) =>
        {
            // A time in the past makes each creature due to go at once, and without a successor
            // none takes its place.
            foreach (var dweller in Creatures.In(me.Place)) (dweller.GoesAt, dweller.Successor) = (DateTimeOffset.MinValue, null);
        });
    }

    void Dig(uint id)
    {
        // Both are awaited, the creel's own flag and the sparks below its object, so the click
        // doesn't come before it is ready.
        game.Until("the creel to flash", () => Creel(id) is { isWorking: true } creel && creel.PlayerObj.FindBelow("sparks") != null);
        game.Click(Creel(id)!.LocalPosition with { Y = 0.4f });
        game.UntilText("Digging");
    }

    /// <summary>
    /// Expects the refusal as a fault of command 7104, so it fits only where the report must not
    /// count.
    /// </summary>
    void ReportInVain(uint id)
    {
        PlayedGame.Data.SendData(new IdReq { id = (int)id }, ClientRequestId.LOCAL_QUESTS);
        game.UntilFault("Command Id: 7104");
    }

    [Fact]
    public void The_next_quest_follows_the_wolf_without_another_tap()
    {
        game.Prepare($$"""{ "Hero": { "level": 2 }, "Saved": { "Journal": { "Quests": [ {{Firewood}}, {{WolfKilled}} ] } } }""");
        game.WalkIn();
        game.TalkTo(Bert);
        game.ReadOn();
        game.Click("Dialog/Option1");
        // Reads Bert's reply. The next offer then has to open by itself, and the ReadOn after the
        // pause reads that one without a new TalkTo.
        game.ReadOn();
        game.Play(0.5);
        game.ReadOn();
        game.UntilText("Dry Creek  0/4", "Quests");
    }

    [Fact]
    public void Clicking_a_quest_on_the_map_selects_its_place()
    {
        game.Prepare($$"""{ "Saved": { "Journal": { "Quests": [ {{Firewood}}, { "Id": {{Creels}} } ] } } }""");
        Prefs.SetInt("player_first_goto_world", 1);
        game.WalkIn();
        RaidManager.Instance.TryEnterRaid(Jq.ConfigGen.RaidConfig.World);
        game.UntilHome();
        game.Click("MessageBox/Yes");
        game.Click("WorldHud/Quest1");
        game.UntilText("Dry Creek", "WorldHud/Card/Title");
    }

    [Fact]
    public void Clicking_a_wood_quest_leads_to_the_nearest_tree_or_on_the_map_to_home()
    {
        const int Tree = 10900802;
        game.Prepare("""{ "Saved": { "Journal": { "Quests": [ { "Id": 60005101 } ] } } }""");
        Prefs.SetInt("player_first_goto_world", 1);
        game.WalkIn();
        game.Play(1);
        game.Click("Hud/Quest1");
        var flash = game.Find("guide_flash").Transform;
        // Vectors from the hero to each tree, of which the shortest is kept.
        var way = Mox.Manager.GatherMgr.Instance.ResDicValues.Where(res => res.resource.configId == Tree)
            .Select(res => res._objTransform!.Position - Driver.Hero.LocalPosition).MinBy(way => way.Length());
        // Both vectors have length 1, so a product above 0.99 means that they differ by less than
        // about 8 degrees.
        Assert.True(Vector3.Dot(flash.Forward, Vector3.Normalize(way)) > 0.99f);
        game.UntilText("Cut wood  0/6", "Bubbles");

        RaidManager.Instance.TryEnterRaid(Jq.ConfigGen.RaidConfig.World);
        game.UntilHome();
        game.Click("MessageBox/Yes");
        game.Click("WorldHud/Quest1");
        game.UntilText("Home", "WorldHud/Card/Title");
    }

    [Fact]
    public void Clicking_a_quest_for_another_place_explains_the_way()
    {
        // All six pieces of wood are cut, so what remains is at Home while the hero stands at the
        // creek.
        BeginAtTheCreek(0, 0, """{ "Id": 60005101, "Counts": [6] }""");
        game.Play(1);
        game.Click("Hud/Quest1");
        game.UntilText("for the map and choose Home.", "Bubbles");
    }

    [Fact]
    public void A_creel_is_dug_up_once_and_the_arrows_lead_to_the_next()
    {
        BeginAtTheCreek(-5.6f, -27, $$"""{ "Id": {{Creels}} }""");
        // The quest is running, but the hero stands at the first creel and hasn't dug up the
        // second.
        ReportInVain(Second);
        Dig(First);
        game.Play(0.5);
        // Stepping away breaks off the digging. Three seconds later the count must still be 0, and
        // the short limit of 0.1 demands that the text is already there.
        game.Hold(Key.W, 0.3);
        game.Play(3);
        game.UntilText("0/4", "Quests", 0.1);

        game.WalkTo(new Vector3(-5.6f, 0, -27));
        Dig(First);
        game.UntilText("1/4", "Quests");
        game.Until("its end", () => Creel(First) == null);
        // Measured after the first creel has gone, so the second is the one to be led to.
        var way = Vector3.Normalize(Creel(Second)!.LocalPosition - Driver.Hero.LocalPosition);
        game.Until("the arrow at his feet", () => Driver.Hero.NormalGuideDirection is { IsShow: true } arrow && Vector3.Dot(arrow.moveTarget!.Transform.Forward, way) > 0.99f);
        // The product with a vector of length 1 is the distance along the way: the tip must be
        // more than 8 units ahead.
        game.Until("the arrow to run ahead", () => Scenes.Find("route tip") is { } tip && Vector3.Dot(tip.Transform.Position - Driver.Hero.LocalPosition, way) > 8);

        // The creels are set up anew after a login, and the one already dug up must stay away.
        game.LogInAgain();
        game.Until("the others", () => Creel(Second) is { isWorking: true } && Creel(Third) is { isWorking: true });
        Assert.Null(Creel(First));
    }

    [Fact]
    public void The_Use_button_prefers_a_creel_to_something_nearer()
    {
        BeginAtTheCreek(0, 0, $$"""{ "Id": {{Creels}} }""");
        // Pairs every creel with every resource and takes the closest pair, where the button is
        // most likely to choose wrongly.
        var (creel, res) = (from id in new[] { First, Second, Third }
                            from other in Mox.Manager.GatherMgr.Instance.ResDicValues
                            let at = Creel(id)!.LocalPosition
                            orderby Vector3.Distance(at, other._objTransform!.Position)
                            select (id, other)).First();
        // The hero will stand on the line between the two, one unit short of the resource but at
        // most 2.8 from the creel. If they are 3 apart, that is 2 from the creel and 1 from the
        // resource.
        var (goal, aside) = (Creel(creel)!.LocalPosition, res._objTransform!.Position);
        var hero = Driver.Hero;
        // Beside the bush or stone, and as far from the creel as the hero can still reach it.
        hero.LocalPosition = hero.ServerSyncPosition = goal + Vector3.Normalize(aside - goal) * Math.Min(2.8f, Vector3.Distance(goal, aside) - 1);
        // The creel must be the chosen target before E is pressed.
        game.Until("its ring", () => Mox.Manager.GatherMgr.Instance.CurrentNPCId == Creel(creel)!.Pid);
        game.Press(Key.E);
        game.UntilText("Digging");
    }

    [Fact]
    public void The_hero_does_not_hide_the_creel_being_clicked()
    {
        BeginAtTheCreek(15, 13, $$"""{ "Id": {{Creels}} }""");
        // The camera's direction, flattened to the ground. Standing 1.1 units back along it puts
        // the hero between the camera and the creel, where he covers it.
        var ahead = Vector3.Normalize(Driver.Data.MainCamera!.Transform.Forward with { Y = 0 });
        var hero = Driver.Hero;
        hero.LocalPosition = hero.ServerSyncPosition = Creel(Third)!.LocalPosition - ahead * 1.1f;
        game.Play(1);
        Dig(Third);
    }

    [Fact]
    public void The_last_creel_finishes_the_quest_and_removes_the_arrow()
    {
        // The first two counts are already full, so the third creel alone is missing.
        BeginAtTheCreek(15, 13, $$"""{ "Id": {{Creels}}, "Counts": [1, 1] }""");
        Dig(Third);
        game.UntilText("Tell Old Bert", "Quests");
        game.Play(0.5);
        Assert.Equal((QuestStateC.Finish, null, false), (PlayerQuestDataMgr.Instance.StateOf(Creels), Creel(Third), Driver.Hero.NormalGuideDirection!.IsShow));
    }

    [Fact]
    public void Without_the_quest_there_is_no_creel()
    {
        // The hero stands where the first creel would lie, so its absence and the refusal come
        // from the missing quest and not from the distance.
        BeginAtTheCreek(-5.6f, -27, Firewood);
        game.Play(1);
        Assert.Null(Creel(First));
        ReportInVain(First);
    }
}
