namespace Nerrin.Server;

/// <summary>What the shop remembers of a customer. Times are seconds since 1970.</summary>
sealed class Purchases
{
    /// <summary>The player's first visit, from which timed offers count.</summary>
    public int Since { get; set; }

    public Dictionary<int, int> Bought { get; set; } = [];

    /// <summary>What the player has bought and not taken yet.</summary>
    public List<PayInfo> Waiting { get; set; } = [];
    public int RecordsMade { get; set; }

    /// <summary>
    /// From this number follows what the next boxes hold, until some are opened. If they were drawn anew after each refusal, a player with a full bag
    /// could wait for what still fits.
    /// </summary>
    public int Luck { get; set; }

    /// <summary>The offer that the player sees now. Each hour another one takes its place.</summary>
    public int Gift { get; set; }
    public int GiftEnds { get; set; }
    public bool HasBoughtGift { get; set; }

    /// <summary>The monthly card that the player has bought, until when it runs, and when it pays next.</summary>
    public int Card { get; set; }
    public int CardEnds { get; set; }
    public int CardPaysAt { get; set; }
}
