namespace Mox.Manager;

public enum PET_STATE { Null, Idle, Follow, Tasking }

/// <summary>The pets that the client knows: the player's own by kind, others in the scene by the ids of their units.</summary>
public sealed partial class PetMgr : Singleton<PetMgr>
{
    /// <summary>The kind of the first pet, which the server doesn't know, and the kind that is used when a player has pets but no main pet.</summary>
    public const int TempPetEnemyCfgId = 10712125, TruePetEnemyCfgId = 10700009;

    const string Owner = nameof(PetMgr);

    readonly Dictionary<int, UserPet> _myPetsMap = [];
    readonly Dictionary<ulong, UserPet> _petsMap = [];

    public PackItem? BowlItem { get; private set; }
    public List<PackItem> PackItems { get; } = [];

    public PetMgr() => PlayerChange.Clears(ForgetLoad);

    static ulong MyPetId => UnitId(Data.myId);
    static ulong UnitId(ulong owner) => owner + (ulong)GameConfig.PetIdMinusUserId;

    public void LoginReceive(LoginResponse loginResponse)
    {
        _myPetsMap.Clear();
        if (loginResponse.userPetList.Count > 0) FirstPetProgress = OwnsPet;
        foreach (var pet in loginResponse.userPetList) _myPetsMap[pet.petId] = pet;
        ChangePet();
    }

    public List<int> GetAllMyPetId() => [.. _myPetsMap.Keys];

    public UserPet? GetMyPet(int petConfigId)
    {
        // Between two scenes, the first pet can exist without being the main pet. That isn't an error.
        var realPets = _myPetsMap.Count - (_myPetsMap.ContainsKey(TempPetEnemyCfgId) ? 1 : 0);
        if (petConfigId == 0 && realPets > 0 && Data.myProfile is { } profile)
        {
            LogUtils.Error("the player has a pet, but the server hasn't said which one is with him");
            petConfigId = profile.mainPetId = TruePetEnemyCfgId;
        }
        return _myPetsMap.GetValueOrDefault(petConfigId);
    }

    /// <summary>Whether a pet of one of these kinds follows the player everywhere.</summary>
    internal bool IsFollowedByAny(int[] kinds)
    {
        foreach (var kind in kinds) if (GetMyPet(kind) is { state: (int)PET_STATE.Follow }) return true;
        return false;
    }

    /// <summary>The record of the pet whose unit has this id. The unit of the player's own pet always stands for his main pet.</summary>
    public UserPet? GetPet(ulong petId)
    {
        if (_petsMap.TryGetValue(petId, out var pet)) return pet;
        return petId == MyPetId && Data.myProfile is { } profile ? GetMyPet(profile.mainPetId) : null;
    }

    public void AddPet(ulong petId, UserPet pet)
    {
        if ((ulong)pet.uid == Data.myId) _myPetsMap.TryAdd(pet.petId, pet);
        else if (!_petsMap.TryAdd(petId, pet)) UpdatePet(pet);
    }

    /// <summary>Updates a pet from a pushed record. Records of unknown pets are ignored.</summary>
    public void UpdatePet(UserPet? pet)
    {
        if (pet != null) GetPet(UnitId((ulong)pet.uid))?.Update(pet);
    }

    public void SwitchScene()
    {
        _petsMap.Clear();
        if (Data.myProfile is { mainPetId: TempPetEnemyCfgId } profile) profile.mainPetId = 0;
    }

    /// <summary>Reads the bowl and the pack from the main pet's record. Without a main pet nothing changes.</summary>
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
