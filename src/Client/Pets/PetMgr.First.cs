namespace Mox.Manager;

// The player's first pet, which joins a hero who has reached a certain level and has no pet. The server doesn't know about it.
public partial class PetMgr
{
    const string FirstPetName = "Miaomimi", TakenText = "1001530";

    /// <summary>The first pet's health and hunger. They never fall, so the player doesn't have to look after it.</summary>
    const int Plenty = 999;

    // The state of the first pet, saved in the settings: 0 it may come, 1 the player has taken it, 2 he has his own pet.
    const int Taken = 1, OwnsPet = 2;

    public bool m_AddFirstPetData;

    static int FirstPetProgress
    {
        get => Prefs.GetInt(PlayerPrefsKeyConstants.PICKUP_FIRST_PET);
        set => Prefs.SetInt(PlayerPrefsKeyConstants.PICKUP_FIRST_PET, value);
    }

    /// <summary>
    /// Brings the first pet when the hero is ready for it. Called whenever units enter the scene; does nothing once the pet is there.
    /// It doesn't come along to a friend's home: the friend wouldn't see it, and the guest would take it for his friend's.
    /// </summary>
    public void AddFirstPet()
    {
        if (FirstPetProgress > 0 || WorldMapMgr.Instance.IsInNeighborHome() || Data.myProfile is not { } profile) return;
        if (HeroMgr.Instance.GetHero(profile.mainHeroId) is not { } hero || hero.level < GameConfig.PetBtnUnlockLevel) return;
        if (Rows.Found(EnemyConfig.GetConfig(TempPetEnemyCfgId), TempPetEnemyCfgId) is not { } row) return;
        m_AddFirstPetData = true;
        profile.mainPetId = TempPetEnemyCfgId;
        AddPet(MyPetId, new UserPet
        {
            uid = (long)Data.myId, petId = TempPetEnemyCfgId, name = FirstPetName,
            hp = Plenty, hunger = Plenty, state = (int)PET_STATE.Follow,
        });
        if (Data.GetPlayerPet(Data.myId) != null) return;
        // The pet appears within the hero's reach, as if it had come along with him. His position is known even before his model has loaded.
        var place = Data.myPlayerUnit is { IsDestroy: false } me
            ? Enumerable.Range(0, 8).Select(i => me.LocalPosition - Angles.Direction(90 + i * 45) * row.FollowDistance / 2)
                .FirstOrDefault(beside => CollisionManager.Instance.IsFree(me, me.LocalPosition, beside), me.LocalPosition)
            : Vector3.Zero;
        Data.playerUnits.EnterAOI(new RaidBattleUnit
        {
            Id = MyPetId, Type = EntityType.Pet, SubType = TempPetEnemyCfgId, ConfigId = TempPetEnemyCfgId, Position = place,
            MovementDir = Vector3.UnitZ, Hp = Plenty, MaxHp = row.Hp, Speed = row.WalkSpeed,
        }, []);
    }

    /// <summary>
    /// Removes the first pet, because the player takes it or because his own pet comes. <c>isShowTips</c> also tells the player, who then sees
    /// the pet run off.
    /// </summary>
    public bool PickupFirstPet(bool isShowTips)
    {
        if (FirstPetProgress > 0) return false;
        FirstPetProgress = Taken;
        if (isShowTips) GuiUtils.ShowNotice(TakenText, LanguageString.GetLang($"{EnemyConfig.GetConfig(TempPetEnemyCfgId)?.Name}"));
        _myPetsMap.Remove(TempPetEnemyCfgId);
        if (Data.myProfile is { mainPetId: TempPetEnemyCfgId } profile) profile.mainPetId = 0;
        if (isShowTips && Data.GetPlayerPet(Data.myId) is PetUnit { CanUseRes: true, enemyConfig: { } row } puppy) CoroutineMgr.Instance.StartCoroutine(RunOff(puppy, row));
        else Data.playerUnits.GetUnit(MyPetId)?.DestroyUnit(false);
        return true;
    }

    static IEnumerator RunOff(PetUnit puppy, EnemyConfig row)
    {
        const float Seconds = 2.5f, Far = 14, Turn = 30;
        GatherMgr.Instance.RemoveSceneEntityTransform((long)puppy.Pid);
        puppy.PlayerObj.Object.GetComponent<PetAgent>()?.Enabled = false;
        var (from, hero) = (puppy.LocalPosition, Data.myPlayerUnit?.LocalPosition ?? Vector3.Zero);
        var hideouts = Enumerable.Range(0, 12).Select(i => from + Angles.Direction(Angles.Heading(from - hero) + (i % 2 == 0 ? i : -i - 1) / 2 * Turn) * Far).ToList();
        var hideout = hideouts.Find(place => CollisionManager.Instance.IsFree(puppy, from, place)) is var free && free != default ? free : hideouts[0];
        var legs = new PetAI(puppy, row);
        for (var end = Clock.Time + Seconds; Clock.Time < end && !puppy.IsDestroy; legs.MoveTo(hideout, row.RunSpeed)) yield return null;
        if (!puppy.IsDestroy) puppy.DestroyUnit(false);
    }

    public void ReminderFirstPet()
    {
        if (FirstPetProgress == Taken) FirstPetProgress = OwnsPet;
    }

    /// <summary>The player's own pet enters the scene. It has the same id as the first pet, which has to go.</summary>
    internal void WelcomeRealPet()
    {
        if (_myPetsMap.ContainsKey(TempPetEnemyCfgId)) PickupFirstPet(false);
        else if (Data.GetPlayerPet(Data.myId) is PetUnit { ClientData.SubType: TempPetEnemyCfgId } puppy) puppy.DestroyUnit(false);
        FirstPetProgress = OwnsPet;
    }
}
