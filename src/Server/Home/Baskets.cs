namespace Nerrin.Server;

sealed class Basket
{
    /// <summary>The day on which a guest last emptied the basket.</summary>
    public int EmptiedOn { get; set; }

    /// <summary>How many gifts guests have left for the owner since he last looked.</summary>
    public int Gifts { get; set; }
}

/// <summary>The basket in a player's home. Once a day a guest finds something in it, and leaves as much for the owner.</summary>
sealed class Baskets : Feature
{
    const int ForGuests = 811, FromGuests = 812;

    public static bool Is(Spot spot) => spot.Herb == ForGuests;

    /// <summary>What is in the basket for the player, as a row of the table GatherNpc; 0 for nothing.</summary>
    public int Contents(Player player) => Of(player.Place) is not { } basket ? 0
        : player.Raid.IsNeighborHome ? basket.EmptiedOn == Today ? 0 : ForGuests
        : basket.Gifts > 0 ? FromGuests : 0;

    /// <summary>How many portions are in the basket. The owner takes those from all his guests at once.</summary>
    public int Portions(Player player) => player.Raid.IsNeighborHome ? 1 : Of(player.Place)?.Gifts ?? 0;

    /// <summary>If another guest has already emptied the basket today, seeing it empty counts as looking into it.</summary>
    public override void AfterReady(Player player)
    {
        if (player.Raid.IsNeighborHome && Contents(player) == 0) Announce(new ResourceGathered(player, ForGuests, []));
    }

    public void Empty(Player player)
    {
        if (Of(player.Place) is not { } basket) return;
        if (player.Raid.IsNeighborHome) (basket.EmptiedOn, basket.Gifts) = (Today, basket.Gifts + 1);
        else basket.Gifts = 0;
    }

    Basket? Of(Place place) => Get<Places>().Householder(place)?.Saved<Basket>();
}
