using System;
using common;
using JqClient.Utils;
using map;
using Mox.Constants;
using Mox.Network;
using Xunit;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Net;

public sealed class ScenePushTests : IDisposable
{
    readonly PlayedGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Units_that_make_no_sense_do_not_keep_the_others_away()
    {
        game.WalkIn();
        game.TakeFaults();
        Push(Data.pushDelegate.OnReceiveActorEnterScene, new S2C_actorEnterScene
        {
            units =
            {
                new() { actorId = 21, type = 1 },
                new() { actorId = 22, type = 4, configId = 9 },
                new() { actorId = 23, type = 10, configId = 9 },
                new() { actorId = 24, type = 12 },
                new() { actorId = 25, type = 2, configId = 123, x = 3, z = 4, hp = 10 },
                new() { actorId = 26, type = 1, hp = 50, mainHero = new UserHero { heroId = Data.myProfile!.mainHeroId, level = 1, hp = 50, name = "Ann" } },
            },
        });
        Assert.Equal(["Player 21 has no hero ", "NormalNpcConfig not found, ID =9 ", "VehicleConfig not found, ID =9 ", "EnemyConfig not found, ID =123 "], game.TakeFaults());

        game.Until("enemy and player", () => Data.GetPlayerUnit(25UL) != null && Data.GetPlayerUnit(26UL) != null);
        Assert.Equal(10700001u, Data.GetPlayerUnit(25UL)!.ClientData.SubType);

        Push(Data.pushDelegate.OnReceiveActorLeaveScene, new S2C_actorLeaveScene { actorIds = { 99, 25, 26 } });
        Assert.Null(Data.GetPlayerUnit(25UL));
        Assert.Null(Data.GetPlayerUnit(26UL));
    }

    [Fact]
    public void A_place_that_the_tables_do_not_know_is_named_and_does_not_load_for_ever()
    {
        game.WalkIn();
        game.TakeFaults();
        var loaded = false;
        EventConstants.LOAD_COMPLETE.Listen(_ => loaded = true);
        Push(Data.pushDelegate.OnReceiveSceneInfo, new S2C_sceneInfo { raidId = 999, actorId = (long)Data.myId });
        game.Until("end of loading", () => loaded);
        Assert.Contains("the tables have no scene for raid 999", game.TakeFaults()[0], StringComparison.Ordinal);
    }
}
