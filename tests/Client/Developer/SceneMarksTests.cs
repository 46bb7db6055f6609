/*
 * Plays a real game and checks the developer's aids in it: the marks over rooms and obstacles, the
 * panel with its script runner, and the view of walkable ground. Each test makes its own
 * PlayedGame and disposes of it at the end. The panel tests work through static members of
 * GmPanel, which outlive a single game, so the script test puts the usual path back in a finally
 * block.
 */
using System.IO;
using ColliderView;
using Mox.GUI;
using Mox.Manager.Collision;
using Mox.Share;
using Nerrin.Client.Tests.Gathering;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Developer;

/// <summary>What a developer can see and select in a scene.</summary>
public sealed class SceneMarksTests
{
    [Fact]
    public void Clicking_a_room_makes_it_less_transparent_and_obstacles_have_an_outline()
    {
        const uint MoonlitHollow = 23000202;
        using var game = new PlayedGame();
        game.Prepare("""{ "Hero": { "level": 5 } }""");
        game.WalkIn();
        game.TravelTo(MoonlitHollow);
        Data.cameraManager!.ShowColliderView(true);
        var room = RoomMgr.Instance.Find("Blossoms")!;
        Assert.Equal(0.35f, SceneMarks.Of(room)!.Value.Color.A);
        game.StandAt(new Vector3(0, 0, -6));
        game.Play(1);
        game.Click(Data.MainCamera!.WorldToScreen(room.Transform.Position).AsVector2());
        Assert.Equal(0.75f, SceneMarks.Of(room)!.Value.Color.A);
        game.Click(new Vector2(640, 700));
        Assert.Equal(0.35f, SceneMarks.Of(room)!.Value.Color.A);

        var tree = Scenes.FindAll<Obstacle>().First(bar => bar.Radius > 0);
        // A circular outline has the start of each line exactly one radius from the obstacle's
        // centre. The centre is lifted to the line's own height first, so that only the distance
        // along the ground counts.
        Assert.All(Faces.Flat(tree), line => Assert.Equal(tree.Radius, Vector3.Distance(line.A, tree.Transform.Position with { Y = line.A.Y }), 3));
    }

    [Fact]
    public void The_panel_ends_a_drag_of_the_stick_and_opens_only_if_it_is_allowed_to()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        Mox.Manager.PanelManager.CheckShow(PanelId.GM, null);
        var panel = game.Find("Gm").GetComponent<GmPanel>()!;
        panel.panel!.SetActive(false);
        var (may, asked) = (GmPanel.AboutToOpen!, 0);
        // The first request is refused, because asked becomes 1 and 1 > 1 is false, so may isn't
        // even called. The second makes it 2 and passes the decision on to the usual rule. Close
        // on a hidden panel asks to open it, hence the two calls below.
        GmPanel.AboutToOpen = () => ++asked > 1 && may();
        panel.Close();
        Assert.False(panel.panel.ActiveSelf);
        panel.Close();
        Assert.True(panel.panel.ActiveSelf);
    }

    [Fact]
    public void A_developer_can_run_a_script_and_see_where_the_hero_can_walk()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        Mox.Manager.PanelManager.CheckShow(PanelId.GM, null);
        var panel = game.Find("Gm").GetComponent<GmPanel>()!;
        var (usual, file) = (GmPanel.gmFilePath, Path.GetTempFileName());
        GmPanel.gmFilePath = file;
        try
        {
            Assert.Equal("3, nil", Output("return 1 + 2, nil"));
            Assert.Contains("no such thing", Output("error('no such thing')"), StringComparison.Ordinal);
        }
        finally
        {
            GmPanel.gmFilePath = usual;
            File.Delete(file);
        }

        List<int> tiles = [];
        for (var i = 0; i < 5; i++)
        {
            panel.ShowNav();
            tiles.Add(Scenes.Find("NavView")?.GetComponent<MeshRenderer>()!.Mesh!.Positions.Length ?? 0);
        }
        // The first four calls must show a mesh that never shrinks, and the fifth must remove the
        // view, which counts as 0. Counts of 40, 40, 60, 90, 0 would pass, while 40, 60, 50, 90, 0
        // would not.
        Assert.Equal([.. tiles[..4].Order(), 0], tiles);
        Assert.True(tiles[0] > 0);

        string Output(string script)
        {
            // The panel reads its script from this file, so the text has to be written before Run.
            File.WriteAllText(file, script);
            panel.panel!.SetActive(false);
            game.Press(Key.Comma);
            panel.Run();
            return panel.content!.Text;
        }
    }
}
