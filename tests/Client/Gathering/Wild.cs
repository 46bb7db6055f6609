extern alias server;
using server::Nerrin.Server;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Gathering;

/// <summary>Shortcuts for tests that are not about walking or fighting.</summary>
static class Wild
{
    /// <summary>Removes the creatures of the hero's place for good.</summary>
    public static void Pacify(this PlayedGame game)
    {
        game.OnServer((world, me) =>
        {
            foreach (var dweller in Creatures.In(me.Place)) (dweller.GoesAt, dweller.Successor) = (world.Now.AddDays(-1), null);
        });
        game.Until("peace", () => game.Ask((_, me) => Creatures.In(me.Place).Count == 0));
    }

    public static void StandAt(this PlayedGame game, Vector3 place)
    {
        Hero.LocalPosition = Hero.ServerSyncPosition = place;
        Hero.ForceStopUnitMove();
        game.OnServer((_, me) => (me.Account.X, me.Account.Z) = (place.X, place.Z));
        GatherMgr.Instance.OnPlayerMove(place);
    }

    /// <summary>Holds the Use button at that resource until its contents show.</summary>
    public static void Search(this PlayedGame game, string resource)
    {
        game.Reach("Use");
        game.Approach(resource);
        game.HoldUntil(Engine.Key.E, "its contents", () => Engine.Scenes.Find("Crate") != null);
    }

    public static void DieAndWake(this PlayedGame game)
    {
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        HeroMgr.Instance.SendReviveMessage();
        game.UntilHome();
    }
}
