extern alias server;
using Mox.Engine;
using Mox.GUI.HUD;
using Nerrin.Client.Tests.Combat;
using server::Nerrin.Server;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Hud;

/// <summary>When the plates with other units' names and health show.</summary>
public sealed class UnitPlateTests
{
    [Theory]
    [InlineData(180)]
    [InlineData(215)]
    [InlineData(270)]
    public void At_the_edge_of_the_screen_a_name_shows_whole_or_not_at_all(float degrees)
    {
        using var ring = new Ring();
        var shambler = ring.Add(Ring.Shambler, 2, degrees);
        var from = Hero.LocalPosition;
        var plate = default(WorldLabel);
        ring.Game.Until("his plate", () => (plate = Scenes.FindAll<WorldLabel>().FirstOrDefault(label => label.GetComponent<TargetPosition>()?.unit == shambler)) != null);
        var (shown, hidden) = (0, 0);
        for (var metres = 2f; metres < 20; metres += 0.5f)
        {
            shambler.LocalPosition = from + Angles.Direction(degrees) * metres;
            ring.Game.Play(0.1);
            var body = WorldLabel.BodyOf(shambler, Data.MainCamera!);
            if (plate!.Area is not { } name)
            {
                hidden++;
                continue;
            }
            shown++;
            Assert.True(body.High is { X: > 0, Y: > 0 }, $"only the name shows at {metres} m");
            Assert.True(name.Low.X >= 0, $"the name is cut off at {metres} m");
        }
        Assert.True(shown > 0 && hidden > 0);
    }

    /// <summary>It would cover the face of the enemy he fights with his back to the camera.</summary>
    [Fact]
    public void The_heros_own_name_is_hidden_for_the_whole_fight()
    {
        using var ring = new Ring();
        var plate = Scenes.FindAll<WorldLabel>().Single(label => label.GetComponent<TargetPosition>()?.unit == Hero);
        bool ShowsName() => plate.label.Object.ActiveInHierarchy;
        ring.Add(Ring.Bloater, 1.2f);
        ring.Game.Until("his name", ShowsName);

        ring.Game.Press(Key.Space);
        ring.Game.Until("a fight", () => FightManager.IsInFight);
        ring.Game.Frame();
        while (FightManager.IsInFight)
        {
            Assert.False(ShowsName());
            ring.Game.Frame();
        }
        ring.Game.Until("his name again", ShowsName, 0.5);

        ring.Game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        ring.Game.Until("his death", () => Hero.IsDead);
        for (var frame = 0; frame < 50; frame++)
        {
            ring.Game.Frame();
            Assert.False(ShowsName());
        }
    }

    [Fact]
    public void A_bosss_health_bar_replaces_the_targets_plate()
    {
        using var ring = new Ring();
        var (shaman, bloater) = (ring.Add(Ring.Shaman, 14), ring.Add(Ring.Bloater, 4));
        foreach (var (chosen, name) in new[] { (bloater, "Target"), (shaman, "Boss") })
        {
            CurrentTarget.Pick(chosen);
            ring.Game.Frame();
            Assert.Equal([name], Shown());
        }
        CurrentTarget.Pick(bloater);
        shaman.LocalPosition = Hero.LocalPosition + new Vector3(0, 0, 8);
        ring.Game.Until("his bar", () => Shown().Contains("Boss"), 2);
        ring.Game.Frame();
        Assert.Equal(["Boss"], Shown());

        static string[] Shown() => [.. new[] { "Boss", "Target" }.Where(name => Scenes.Find($"Hud/{name}") != null)];
    }
}
