using Mox.Network;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Units;

public sealed class FirstWalkTests : PlayedTests
{
    static Vector3 Walk(PlayedGame game, Key key)
    {
        var from = Data.myPlayerUnit!.LocalPosition;
        Keys.Feed(key, true);
        game.Play(1);
        Keys.Feed(key, false);
        game.Play(0.2);
        return Data.myPlayerUnit.LocalPosition - from;
    }

    [Fact]
    public void A_hero_who_died_at_home_can_walk_in_the_next_place_with_the_camera_following()
    {
        game.WalkIn();
        var hero = Data.myPlayerUnit!;
        game.Until("the hero's body", () => hero.CanUseRes);
        var way = Walk(game, Key.D);
        Assert.True(way.Length() > 2);
        Assert.Equal(1, Vector3.Dot(Vector3.Normalize(way), Data.MainCamera!.Transform.Right), 2);
        Assert.NotNull(hero.hudController);

        hero.State.EnterDead(true);
        Assert.False(hero.HitCollider.Enabled);
        Assert.Equal(Vector3.Zero, Walk(game, Key.D));
        Push(Data.pushDelegate.OnSyncPlayerRevive, new map.S2C_syncRevive { mainHero = hero.userHeroData });
        Assert.True(hero.HitCollider.Enabled);
        Assert.True(Walk(game, Key.A) is { X: < -2 });

        hero.State.EnterDead(true);
        game.TravelTo(23000104);
        Assert.Same(hero, Data.myPlayerUnit);
        game.Until("the hero's body", () => hero.CanUseRes);
        Assert.False(hero.IsDead);
        Assert.True(hero.HitCollider.Enabled);
        game.Until("the tip for a first field", () => Mox.Manager.PanelManager.IsPanelOpened(Mox.GUI.PanelId.MESSAGE));
        Mox.Manager.PanelManager.Close(Mox.GUI.PanelId.MESSAGE);
        var entrance = hero.LocalPosition;
        game.HoldUntil(Key.W, "the hero to get up and walk", () => hero.LocalPosition.Z > entrance.Z + 2, seconds: 5);
        Assert.Same(hero.PlayerObj, Data.cameraManager!.viewTarget);
        Assert.InRange(Vector3.Distance(Data.MainCamera!.Transform.Position, hero.LocalPosition), 20, 26);
        Assert.Empty(game.TakeFaults());
    }

    [Fact]
    public void People_in_the_way_let_the_hero_through()
    {
        const ulong OldBert = 4000000101;
        game.WalkIn();
        game.Until("Old Bert", () => Data.GetPlayerUnit(OldBert) is { CanUseRes: true });
        game.WalkTo(() => Data.GetPlayerUnit(OldBert)!.LocalPosition, 0.9f);
        game.WalkTo(() => Data.GetPlayerUnit(OldBert)!.LocalPosition, 0.2f);
        Assert.Empty(game.TakeFaults());
    }
}
