using System.Globalization;

namespace Nerrin.Server;

/// <summary>What a player carries. Only <see cref="Bags"/> and <see cref="Equipment"/> change it.</summary>
sealed class Bag
{
    /// <summary>
    /// The first id of a piece of equipment. It is higher than any blueprint's id and different from any item's, since a request to throw
    /// something away may name any of them.
    /// </summary>
    const int FirstPieceId = 3_000_001;

    /// <summary>What is in the bag, in the form that <see cref="ItemText"/> explains. A number on its own is the id of one of the <see cref="Pieces"/>.</summary>
    public string Items { get; set; } = "";

    /// <summary>All the player's equipment, including what his hero is wearing or has stored elsewhere.</summary>
    public List<UserEquipment> Pieces { get; set; } = [];
    public int PiecesMade { get; set; }

    public long FreeGold { get; set; }
    public long PaidGold { get; set; }

    public UserEquipment? Piece(int id) => Pieces.Find(piece => piece.equipId == id);

    /// <summary>The equipment in the bag, the most worn first.</summary>
    public IEnumerable<UserEquipment> Loose() =>
        ItemCount.Entries(Items, 1).Select(entry => Piece(entry[0])).OfType<UserEquipment>().OrderBy(piece => piece.durability);

    /// <summary>Makes a piece of equipment that belongs to the player, but is neither in the bag nor worn yet.</summary>
    public UserEquipment Make(int item, int durability)
    {
        Pieces.Add(new UserEquipment { equipId = FirstPieceId + PiecesMade++, itemId = item, durability = durability });
        return Pieces[^1];
    }

    public void PutIn(int pieceId) => Items = string.Join(';', Entries().Append(Text(pieceId)));

    /// <returns>Whether the piece was in the bag.</returns>
    public bool TakeOut(int pieceId)
    {
        var entries = Entries().ToList();
        var found = entries.Remove(Text(pieceId));
        Items = string.Join(';', entries);
        return found;
    }

    public void Destroy(UserEquipment piece)
    {
        TakeOut(piece.equipId);
        Pieces.Remove(piece);
    }

    string[] Entries() => Items.Split(';', StringSplitOptions.RemoveEmptyEntries);
    static string Text(int id) => id.ToString(CultureInfo.InvariantCulture);
}
