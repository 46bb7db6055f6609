namespace Nerrin.Server;

/// <summary>What the shop remembers of a customer. Times are seconds since 1970.</summary>
sealed class Purchases
{
    /// <summary>The player's first visit. Timed offers are counted from it.</summary>
    public int Since { get; set; }

    public Dictionary<int, int> Bought { get; set; } = [];

    /// <summary>What the player has bought and not taken yet.</summary>
    public List<PayInfo> Waiting { get; set; } = [];
    public int RecordsMade { get; set; }

    /// <summary>
    /// Decides what the next boxes contain, until some are opened. If their contents were drawn again after each refusal, a player with a full bag
    /// could wait for something that fits.
    /// </summary>
    public int Luck { get; set; }

    /// <summary>The offer that the player sees now. Another one replaces it every hour.</summary>
    public int Gift { get; set; }
    public int GiftEnds { get; set; }
    public bool HasBoughtGift { get; set; }

    /// <summary>The monthly card that the player has bought, until when it runs, and when it pays next.</summary>
    public int Card { get; set; }
    public int CardEnds { get; set; }
    public int CardPaysAt { get; set; }
}
