namespace Nerrin.Server;

/// <summary>Keeps heroes from standing inside each other or in a thing: the hero who comes later is moved aside.</summary>
sealed class ElbowRoom : Feature
{
    /// <summary>Metres from one hero's middle to the next. Heroes who arrive are kept further apart than those who work at one tree.</summary>
    const float OnArrival = 1.2f, Shoulders = 0.7f;

    /// <summary>A hero who stands too near to another one by less than so many metres is left where he is.</summary>
    const float Give = 0.15f;

    /// <summary>The search goes round the wished spot in steps of so many degrees, up to so many metres away.</summary>
    const float Turn = 30, Furthest = 4;

    /// <summary>A hero is moved aside only to where he could walk: nothing may stand in the way of a body of this radius.</summary>
    const float Slim = 0.2f;

    public override void Start() => Listen<HeroMoved>(move =>
    {
        var player = move.Player;
        // A host's client doesn't say whether he walks on, so his guests are moved aside, and not he.
        if (!player.FightsOnServer || player.IsWalking || Get<Vehicles>().IsRiding(player) || !IsCrowded(player, player.Position, Shoulders - Give)) return;
        if (Near(player, player.Position, Fights.Of(player).Radius, spot => !IsCrowded(player, spot, Shoulders)) is not { } beside) return;
        (player.Account.X, player.Account.Z) = (beside.X, beside.Y);
        Moves.PutBack(player);
    });

    public override void BeforeScene(Player player, S2C_sceneInfo scene)
    {
        if (player.HasArrived || player.Raid.Id == Rules.MapId) return;
        // Whoever has walked out over the edge comes back a few steps before it, or he would leave again at once.
        var wish = player.Raid.Inside(player.Position);
        if (wish == player.Position && !IsCrowded(player, wish, Shoulders) && Vehicles.LeaveFree(player.Place, wish, 0)) return;
        var spot = Near(player, wish, Fights.Of(player).Radius, spot => !IsCrowded(player, spot, OnArrival)) ?? wish;
        (player.Account.X, player.Account.Z) = (spot.X, spot.Y);
    }

    static bool IsCrowded(Player player, Vector2 spot, float apart) => player.Place.Players.Exists(other =>
        other != player && !other.IsWalking && Fights.Of(other).IsAlive && Vector2.Distance(other.Position, spot) < apart);

    /// <summary>
    /// The free spot nearest to the wished one for a body of that radius, to which the player's hero can walk straight; null when there is none.
    /// </summary>
    /// <param name="from">From where the spot can be reached, if not from where the hero stands.</param>
    public Vector2? Near(Player player, Vector2 wish, float radius, Predicate<Vector2> suits, Vector2? from = null)
    {
        var (place, start) = (player.Place, from ?? player.Position);
        var house = Get<Places>().Householder(place) is { } owner ? new HomePlan(Rules, owner.Saved<House>()) : null;
        Scenery[] obstacles = house == null ? [player.Raid.Scenery] : [player.Raid.Scenery, house.Walls];
        for (var away = 0f; away <= Furthest; away += Shoulders / 2)
            for (var turn = 0f; turn < (away == 0 ? 1 : 360); turn += Turn)
            {
                // The search begins in the east: heroes who arrive look north, so they stand side by side.
                var spot = wish + Fighter.Direction(90 + turn) * away;
                if (suits(spot) && Math.Max(Math.Abs(spot.X), Math.Abs(spot.Y)) < player.Raid.Field - 1
                    && Array.TrueForAll(obstacles, kind => kind.IsFree(spot, spot, radius) && kind.IsFree(start, spot, Slim))
                    && Get<Resources>().IsFree(place, spot, radius) && Vehicles.LeaveFree(place, spot, radius) && house?.HasFurniture(spot, radius) != true) return spot;
            }
        return null;
    }
}
