namespace Mox.Manager;

// The content of the pet's bowl and pack.
public partial class PetMgr
{
    const string Owner = nameof(PetMgr);

    public PackItem? BowlItem { get; private set; }
    public List<PackItem> PackItems { get; } = [];

    /// <summary>Reads both from the main pet's record. Without a main pet nothing changes.</summary>
    public void ChangePet()
    {
        if (Data.myProfile is not { } profile || GetMyPet(profile.mainPetId) is not { } pet) return;
        UpdateBowl(pet.bowl);
        UpdatePack(pet.pack);
    }

    public void UpdateBowl(string? bowl) => BowlItem = ItemText.Cell(bowl, Owner);

    public void UpdatePack(string? pack)
    {
        PackItems.Clear();
        PackItems.AddRange(ItemText.Parse(pack, Owner));
    }

    void ForgetLoad()
    {
        BowlItem = null;
        PackItems.Clear();
    }
}
