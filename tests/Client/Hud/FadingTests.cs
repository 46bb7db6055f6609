/*
 * Plays the real game and samples the alpha of widgets and panels over time, so that a jump or a
 * gap between two fades shows up as a number out of range. Each test walks the hero in first,
 * because the HUD objects it looks up exist only in a running game. Timing is part of what is
 * checked: the steps of play between two assertions bound how early or late a fade may happen.
 */
using Mox.Engine;
using Mox.GUI;
using Mox.GUI.HUD;

namespace Nerrin.Client.Tests.Hud;

/// <summary>What comes and goes on the screen does so smoothly, without a flash or a gap.</summary>
public sealed class FadingTests : PlayedTests
{
    /// <summary>
    /// A panel that isn't in the scene, or has no Panel component, counts as 0, so the sum with
    /// another alpha still works before the bag has loaded.
    /// </summary>
    static float AlphaOf(string panel) => Scenes.Find(panel)?.GetComponent<Panel>()?.Alpha ?? 0;

    [Fact]
    public void Health_stays_in_sight_while_the_bag_opens_and_closes()
    {
        game.WalkIn();
        game.Reach("BagButton");
        game.Play(1);
        var health = game.Find("Condition").GetComponent<Widget>()!;
        for (var times = 0; times < 4; times++)
        {
            game.Press(Key.I);
            for (var frame = 0; frame < 30; frame++)
            {
                game.Frame();
                // At 30 frames a second, one may be a frame ahead of the other.
                Assert.InRange(health.Alpha + AlphaOf("Bag"), 0.7f, 1.3f);
            }
        }
    }

    [Fact]
    public void The_name_of_a_place_fades_in_without_a_flash()
    {
        game.WalkIn();
        game.Until("the name", () => Scenes.Find("StateMsg/Place") != null);
        Assert.InRange(Scenes.Find("StateMsg/Place")!.GetComponent<Widget>()!.Alpha, 0, 0.1f);
    }

    [Fact]
    public void A_quick_answer_shows_no_sign_of_waiting()
    {
        game.WalkIn();
        EventConstants.SHOW_WAITING_PANEL.Send("Connecting…");
        var plate = game.Find("Waiting/Plate").GetComponent<Widget>()!;
        // After 0.2 seconds the plate must still be invisible; at 0.6 seconds in all it must have
        // faded in completely.
        game.Play(0.2);
        Assert.Equal(0, plate.Alpha);
        game.Play(0.4);
        Assert.Equal(1, plate.Alpha);
        EventConstants.HIDE_WAITING_PANEL.Send();
    }

    [Fact]
    public void The_ring_over_a_crate_hides_the_heros_plate_and_moves_no_notice()
    {
        game.WalkIn();
        game.Play(6);
        game.Approach("Old Bert's tools");
        var notices = game.Find("Bubbles/Notices").Transform;
        var (place, plate) = (notices.LocalPosition, Scenes.FindAll<WorldLabel>().Find(static label => label.GetComponent<TargetPosition>()?.unit == Driver.Hero)!);
        // The plate has an area before the key is held, so its loss below can only come from the
        // ring.
        Assert.NotNull(plate.Area);
        game.HoldUntil(Key.E, "the ring", () => Scenes.Find("GatherProgress") != null && plate.Area == null, 1);
        Assert.Equal(place, notices.LocalPosition);
    }
}
