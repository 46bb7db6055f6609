extern alias server;
using System.Text.Json.Nodes;
using System.Threading.Tasks;
using Mox.Manager.Collision;
using Mox.Network;
using JqClient.Actions;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;
using Event = JqConfig.TwoDimConfig.UnitState;

namespace Nerrin.Client.Tests.Net;

/// <summary>How the player sees a hero who was in Dry Creek before him.</summary>
public sealed class LateComerTests : IDisposable
{
    const uint DryCreek = 23000104, Wolf = 3601;
    const long Rival = 50;

    readonly PlayedGame game = new();
    Peer? peer;

    public void Dispose()
    {
        peer?.Dispose();
        game.Dispose();
    }

    async Task<PlayerUnit> Meet(Func<Peer, Task> before)
    {
        game.WalkIn();
        game.Server.PatchAccount(Rival, new JsonObject { ["RaidId"] = DryCreek, ["X"] = 1, ["Z"] = -40 });
        peer = await Peer.Enter(game.Server.Port, Rival);
        await before(peer);
        game.TravelTo(DryCreek);
        game.Until("the rival", () => Data.GetPlayerUnit(Rival) is { CanUseRes: true });
        game.Play(1);
        return (PlayerUnit)Data.GetPlayerUnit(Rival)!;
    }

    [Fact]
    public async Task A_hero_who_is_already_sneaking_is_seen_sneaking()
    {
        var rival = await Meet(peer => peer.Send(ClientRequestId.SCENE_UNIT_STATE_CHANGE, new common.IntInfo { value = (int)Event.CanSneak }));
        Assert.Equal(ActionGroups.Sneak, rival.State.ActionGroupId);
        // The same goes for another shape.
        rival.LoadModel(Wolf, false);
        game.Until("the wolf", () => rival is { CanUseRes: true, GeneralModelId: Wolf });
        Assert.Equal(ActionGroups.Sneak, rival.State.ActionGroupId);
    }

    [Fact]
    public async Task A_hero_who_is_already_fighting_is_seen_with_his_weapon_raised()
    {
        var rival = await Meet(_ =>
        {
            game.OnServer((world, _) => Keep(world.Find(Rival)!, true));
            return Task.CompletedTask;
        });
        Assert.Equal(ActionGroups.Skill, rival.State.ActionGroupId);
        // It is still raised after he has taken another shape and his own again.
        rival.LoadModel(Wolf, false);
        game.Until("the wolf", () => rival is { CanUseRes: true, GeneralModelId: Wolf });
        rival.LoadModel(1001, false);
        game.Until("his own shape", () => rival is { CanUseRes: true, GeneralModelId: 1001 });
        Assert.Equal(ActionGroups.Skill, rival.State.ActionGroupId);
        game.OnServer((world, _) => Keep(world.Find(Rival)!, false));
        game.Play(0.5);
        Assert.Equal(ActionGroups.Normal, rival.State.ActionGroupId);

        static void Keep(Player rival, bool fights)
        {
            Fights.Of(rival).CalmAt = DateTimeOffset.MaxValue;
            Fights.Set(Fights.Of(rival), server::Jq.ConfigGen.UnitStateConfig.TwoDimRow.FightS, fights);
        }
    }

    [Fact]
    public async Task A_hero_who_is_already_dead_lies_there_and_cannot_be_targeted()
    {
        var rival = await Meet(_ =>
        {
            game.OnServer((world, _) => world.Get<Fights>().Harm(world.Find(Rival)!, 1000));
            return Task.CompletedTask;
        });
        Assert.Equal((true, false), (rival.IsDead, rival.CanBeLocked));
        Assert.InRange(rival.ModelSlot!.head!.Position.Y, 0, 0.8f);
        var over = rival.LocalPosition + new Vector3(0.1f, 0, 0);
        Assert.Equal(over, CollisionManager.Instance.CheckPlayerCollision(Data.myPlayerUnit!, over, over));
    }

    [Fact]
    public async Task A_hero_who_has_changed_shape_is_seen_that_way_until_it_wears_off()
    {
        const int MoonRoot = 1603;
        var rival = await Meet(peer =>
        {
            game.OnServer((world, _) => world.Get<Bags>().Give(world.Find(Rival)!, Goods.Of(MoonRoot)));
            return peer.Send(ClientRequestId.USE_ITEM, new request.UseItemReq { item = { new common.ItemSpec { itemId = MoonRoot, itemCount = 1 } } });
        });
        Assert.Equal(Wolf, rival.GeneralModelId);
        game.Until("his own shape", () => rival is { CanUseRes: true, GeneralModelId: 1001 }, 30);
        Assert.Empty(rival.Buffs);
    }
}
