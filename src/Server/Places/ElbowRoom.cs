namespace Nerrin.Server;

/// <summary>Keeps heroes from standing inside each other or inside things: the one who comes later is moved aside.</summary>
sealed class ElbowRoom : Feature
{
    /// <summary>Metres between two heroes' centres. Heroes who are just arriving are kept further apart than those working at the same tree.</summary>
    const float OnArrival = 1.2f, Shoulders = 0.7f;

    /// <summary>A hero who is too close to another by less than this many metres is left where he is.</summary>
    const float Give = 0.15f;

    /// <summary>The search circles the desired spot in steps of this many degrees, up to this many metres away.</summary>
    const float Turn = 30, Furthest = 4;

    /// <summary>A hero is moved aside only to where he could walk. The way must be clear for a body of this radius.</summary>
    const float Slim = 0.2f;

    public override void Start() => Listen<HeroMoved>(move =>
    {
        var player = move.Player;
        // A host's client doesn't say whether he is still walking, so his guests are moved aside instead.
        if (!player.FightsOnServer || player.IsWalking || Get<Vehicles>().IsRiding(player) || !IsCrowded(player, player.Position, Shoulders - Give)) return;
        if (Near(player, player.Position, Fights.Of(player).Radius, spot => !IsCrowded(player, spot, Shoulders)) is not { } beside) return;
        (player.Account.X, player.Account.Z) = (beside.X, beside.Y);
        Moves.PutBack(player);
    });

    public override void BeforeScene(Player player, S2C_sceneInfo scene)
    {
        if (player.HasArrived || player.Raid.Id == Rules.MapId) return;
        // A hero who walked out over the edge returns a few steps inside it, or he would leave again at once.
        var wish = player.Raid.Inside(player.Position);
        if (wish == player.Position && !IsCrowded(player, wish, Shoulders) && Vehicles.LeaveFree(player.Place, wish, 0)) return;
        var spot = Near(player, wish, Fights.Of(player).Radius, spot => !IsCrowded(player, spot, OnArrival)) ?? wish;
        (player.Account.X, player.Account.Z) = (spot.X, spot.Y);
    }

    static bool IsCrowded(Player player, Vector2 spot, float apart) => player.Place.Players.Exists(other =>
        other != player && !other.IsWalking && Fights.Of(other).IsAlive && Vector2.Distance(other.Position, spot) < apart);

    /// <summary>
    /// The free spot nearest to the desired one that has room for a body of that radius and can be reached in a straight line; null if there is none.
    /// </summary>
    /// <param name="from">Where the straight line starts; by default, where the player's hero is.</param>
    public Vector2? Near(Player player, Vector2 wish, float radius, Predicate<Vector2> suits, Vector2? from = null)
    {
        var (place, start) = (player.Place, from ?? player.Position);
        var house = Get<Places>().Householder(place) is { } owner ? new HomePlan(Rules, owner.Saved<House>()) : null;
        Scenery[] obstacles = house == null ? [player.Raid.Scenery] : [player.Raid.Scenery, house.Walls];
        for (var away = 0f; away <= Furthest; away += Shoulders / 2)
            for (var turn = 0f; turn < (away == 0 ? 1 : 360); turn += Turn)
            {
                // The search begins to the east: arriving heroes look north, so this puts them side by side.
                var spot = wish + Fighter.Direction(90 + turn) * away;
                if (suits(spot) && Math.Max(Math.Abs(spot.X), Math.Abs(spot.Y)) < player.Raid.Field - 1
                    && Array.TrueForAll(obstacles, kind => kind.IsFree(spot, spot, radius) && kind.IsFree(start, spot, Slim))
                    && Get<Resources>().IsFree(place, spot, radius) && Vehicles.LeaveFree(place, spot, radius) && house?.HasFurniture(spot, radius) != true) return spot;
            }
        return null;
    }
}
