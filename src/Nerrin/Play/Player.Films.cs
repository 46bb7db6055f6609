using System;
using System.IO;
using System.Linq;
using System.Numerics;
using Mox.Units;
using Nerrin.Driving;
using Nerrin.Engine;

namespace Nerrin.Play;

partial class Player
{
    Film? film;

    /// <summary>Films someone during the next steps. There is only one film at a time: the next one begins when this one is over.</summary>
    /// <param name="who">"hero", "pet", or a part of a name.</param>
    [Step("film")]
    void StartFilm(string name, string who, double seconds, int every = 3)
    {
        FinishFilm();
        Until(() => Star(who) != null, () => $"there is no '{who}'");
        var star = Star(who);
        // In a new place the hero is a new unit, so he is looked up each time. Others are filmed for as long as the film lasts, even if they die.
        film = new Film(Path.Combine(options.Shots, name + ".png"), () => who == "hero" ? Data.myPlayerUnit : star, seconds, every);
    }

    void FinishFilm()
    {
        while (film != null) Frame();
    }

    void SaveFilm()
    {
        film?.Save();
        film = null;
    }

    /// <summary>The nearest one of that name.</summary>
    static BaseUnit? Star(string who) => who switch
    {
        "hero" => Data.myPlayerUnit,
        "pet" => Data.GetPlayerPet(Data.myId),
        _ => Data.playerUnits.GetUnits().OfType<BaseUnit>().Concat(Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr)
            .Where(unit => unit.CanUseRes && unit.ClientData.Name?.Contains(who, StringComparison.OrdinalIgnoreCase) == true)
            .MinBy(unit => Vector3.Distance(unit.LocalPosition, Hero.LocalPosition)),
    };
}
