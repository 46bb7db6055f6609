namespace Nerrin.Server;

/// <summary>What the shop remembers of a customer. Times are seconds since 1970.</summary>
sealed class Purchases
{
    /// <summary>His first visit: timed offers count from here.</summary>
    public int Since { get; set; }

    /// <summary>How often he has bought each offer.</summary>
    public Dictionary<int, int> Bought { get; set; } = [];

    /// <summary>What he has bought and not taken yet.</summary>
    public List<PayInfo> Waiting { get; set; } = [];
    public int RecordsMade { get; set; }

    /// <summary>The offer of the hour.</summary>
    public int Gift { get; set; }
    public int GiftEnds { get; set; }
    public bool HasBoughtGift { get; set; }

    /// <summary>The monthly card.</summary>
    public int Card { get; set; }
    public int CardEnds { get; set; }
    public int CardPaysAt { get; set; }
}
