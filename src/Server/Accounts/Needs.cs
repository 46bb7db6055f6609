namespace Nerrin.Server;

/// <summary>Lowers hunger and thirst while a hero plays, as fast as his scene says. Once one of them is at 0, he loses health instead.</summary>
sealed class Needs : Feature
{
    /// <summary>Hit points that each empty need costs whenever it would fall further.</summary>
    const int Harm = 5;

    /// <summary>
    /// How close the hero's hunger and thirst are to their next fall. This is kept on the account, or players could dodge hunger by travelling or logging in again.
    /// </summary>
    sealed class Appetite
    {
        public double Share;
    }

    public static void Change(UserHero hero, int hunger, int thirst)
    {
        hero.hunger = Math.Clamp(hero.hunger + hunger, 0, Jobs.AtLevel(hero, job => job.Hunger));
        hero.thirst = Math.Clamp(hero.thirst + thirst, 0, Jobs.AtLevel(hero, job => job.Thirst));
    }

    public override void Tick()
    {
        foreach (var player in World.Players.Where(player => player is { HasArrived: true, Hero.hp: > 0, Place.StandsStill: false }).ToArray())
        {
            if (SceneConfig.GetConfig((uint)player.Raid.SceneId) is not { HungerFrequency: > 0 } scene) continue;
            var appetite = player.Account.Note<Appetite>();
            appetite.Share += Rules.PushInterval.TotalSeconds / scene.HungerFrequency;
            if (appetite.Share < 1) continue;
            appetite.Share = 0;
            LowerNeeds(player, scene);
        }
    }

    void LowerNeeds(Player player, SceneConfig scene)
    {
        var hero = player.Hero;
        var harm = (hero.hunger == 0 ? Harm : 0) + (hero.thirst == 0 ? Harm : 0);
        Change(hero, -(int)scene.Hunger, -(int)scene.Thirst);
        if (harm > 0) Get<Fights>().Harm(player, harm);
        if (hero.hp > 0) Get<Heroes>().Tell(player);
    }
}
