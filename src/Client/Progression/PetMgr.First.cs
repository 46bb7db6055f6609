using common;

namespace Mox.Manager;

// The first pet: it joins a hero who has come far enough and owns none. The server does not know it.
public partial class PetMgr
{
    const string FirstPetName = "Miaomimi";

    // How far the player has come with it, remembered in the settings: 0 it may come, 1 taken, 2 over.
    const int Taken = 1, OwnsPet = 2;

    public bool m_AddFirstPetData;

    /// <summary>Called with everybody who enters the scene; once it is there it stays where it is.</summary>
    public void AddFirstPet()
    {
        if (Prefs.GetInt(PlayerPrefsKeyConstants.PICKUP_FIRST_PET) > 0 || Data.myProfile is not { } profile) return;
        if (HeroMgr.Instance.GetHero(profile.mainHeroId) is not { } hero || hero.level < GameConfig.PetBtnUnlockLevel) return;
        if (EnemyConfig.GetConfig(TempPetEnemyCfgId) is not { } row) { LogUtils.Error("EnemyConfig not found, ID =", TempPetEnemyCfgId); return; }
        m_AddFirstPetData = true;
        profile.mainPetId = TempPetEnemyCfgId;
        AddPet(MyPetId, new UserPet { uid = (long)Data.myId, petId = TempPetEnemyCfgId, name = FirstPetName, hp = 999, hunger = 999, state = (int)PET_STATE.Follow });
        if (Data.GetPlayerPet(Data.myId) != null) return;
        Data.playerUnits.EnterAOI(new RaidBattleUnit
        {
            Id = MyPetId, Type = EntityType.Pet, SubType = TempPetEnemyCfgId, ConfigId = TempPetEnemyCfgId,
            MovementDir = Vector3.UnitZ, Hp = 999, MaxHp = row.Hp, Speed = row.WalkSpeed,
        }, []);
    }

    /// <summary>The player takes it, or his real pet comes instead.</summary>
    public bool PickupFirstPet(bool isShowTips)
    {
        if (Prefs.GetInt(PlayerPrefsKeyConstants.PICKUP_FIRST_PET) > 0) return false;
        Prefs.SetInt(PlayerPrefsKeyConstants.PICKUP_FIRST_PET, Taken);
        if (isShowTips) GuiUtils.ShowNotice("1001530", Language.LanguageString.GetLang($"{EnemyConfig.GetConfig(TempPetEnemyCfgId)?.Name}"));
        _myPetsMap.Remove(TempPetEnemyCfgId);
        Data.playerUnits.GetUnit(MyPetId)?.DestroyUnit(false);
        if (Data.myProfile is { mainPetId: TempPetEnemyCfgId } profile) profile.mainPetId = 0;
        return true;
    }

    public void ReminderFirstPet()
    {
        if (Prefs.GetInt(PlayerPrefsKeyConstants.PICKUP_FIRST_PET) == Taken) Prefs.SetInt(PlayerPrefsKeyConstants.PICKUP_FIRST_PET, OwnsPet);
    }

    /// <summary>The player's own pet enters, under the same id as the first one.</summary>
    internal void WelcomeRealPet()
    {
        if (_myPetsMap.ContainsKey(TempPetEnemyCfgId)) PickupFirstPet(false);
        Prefs.SetInt(PlayerPrefsKeyConstants.PICKUP_FIRST_PET, OwnsPet);
    }
}
