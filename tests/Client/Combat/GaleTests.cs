extern alias server;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Combat;

public sealed class GaleTests
{
    const int Gale = 1532;
    const uint DryCreek = 23000104;

    [Theory]
    [InlineData(Ring.Shambler, false, true)]
    [InlineData(Ring.Bloater, false, false)]
    [InlineData(Ring.Shambler, true, true)]
    public void A_creature_caught_in_the_gale_neither_moves_nor_strikes_until_it_ends(uint row, bool isShared, bool rises)
    {
        using var ring = new Ring();
        var game = ring.Game;
        if (isShared) game.TravelTo(DryCreek);
        game.Pacify();
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(Gale)));
        var foe = ring.Add(row, 3.5f, degrees: 200, thinks: true);
        game.Until("its approach", () => System.Numerics.Vector3.Distance(foe.LocalPosition, Hero.LocalPosition) < 3);
        var (body, hp) = (foe.ModelSlot!.body!, Hero.ClientData.Hp);
        var rest = body.LocalPosition;

        Mox.Game.PlayerItemManager.Instance.UseSupplyItem(Gale, Data.myProfile!.mainHeroId, 0, 0);
        game.Play(1.2);
        var held = foe.LocalPosition;
        game.Play(1.5);
        Assert.Equal((held, hp), (foe.LocalPosition, Hero.ClientData.Hp));
        Assert.Equal((rises, !rises), (body.LocalPosition.Y - rest.Y > 1.9f, foe.State.IsFreezeActionTime > 0));
        Assert.Equal(!rises, Engine.Scenes.Find("HeldSign") != null);
        game.Until("its blow", () => Hero.ClientData.Hp < hp);
        Assert.Null(Engine.Scenes.Find("HeldSign"));
        Assert.Equal(rest, body.LocalPosition);
    }

    [Theory]
    [InlineData(Ring.Shambler, false)]
    [InlineData(Ring.Bloater, false)]
    [InlineData(Ring.Shambler, true)]
    public void The_gale_also_stops_a_blow_that_has_begun(uint row, bool isShared)
    {
        using var ring = new Ring();
        var game = ring.Game;
        if (isShared) game.TravelTo(DryCreek);
        game.Pacify();
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(Gale)));
        var foe = ring.Add(row, 2, degrees: 90, thinks: true);
        game.Until("its swing", () => foe.State.InSkill());
        var hp = Hero.ClientData.Hp;
        Mox.Game.PlayerItemManager.Instance.UseSupplyItem(Gale, Data.myProfile!.mainHeroId, 0, 0);
        game.Play(3);
        Assert.Equal(hp, Hero.ClientData.Hp);
    }
}
