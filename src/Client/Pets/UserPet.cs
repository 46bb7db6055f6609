namespace common;

// Updates a pet's record from a push, and shows the player what has changed.
public partial class UserPet
{
    bool IsMine => (ulong)uid == Data.myId;
    PetUnit? Unit => Data.GetPlayerPet((ulong)uid) as PetUnit;

    /// <summary>Takes over a newer record. Events are raised only for the player's own pet.</summary>
    public void Update(UserPet pet)
    {
        var old = (hunger, state, bowl, pack);
        petId = pet.petId;
        hp = pet.hp;
        name = pet.name;
        hunger = pet.hunger;
        state = pet.state;
        bowl = pet.bowl;
        pack = pet.pack;
        if (hunger != old.hunger) Tell(EventConstants.MESSAGE_PET_REFRESH_PET_INFO);
        if (state != old.state) Tell(EventConstants.MESSAGE_PET_REFRESH_PET_STATE, true);
        if (IsMine && bowl != old.bowl) PetMgr.Instance.UpdateBowl(bowl);
        if (IsMine && pack != old.pack) PetMgr.Instance.UpdatePack(pack);
        if (bowl != old.bowl) Tell(EventConstants.MESSAGE_PET_RESET_FOOD_CELL);
        if (pack != old.pack) PlayerItemManager.Instance.AddNewCD(pet.useItemId);
        if (pack != old.pack) Tell(EventConstants.MESSAGE_PET_RESET_CELL);
        SyncAttributes();
    }

    void Tell(EventConstants what, object? body = null)
    {
        if (IsMine) what.Send(body);
    }

    /// <summary>Gives the pet's unit in the scene its hunger and name.</summary>
    public void SyncAttributes()
    {
        if (Unit is not { } unit) return;
        if (unit.hunger == hunger && unit.ClientData.Name == name) return;
        unit.hunger = hunger;
        unit.ClientData.Name = name;
        if (IsMine) UpdateHud();
    }

    public void UpdateHud()
    {
        if (Unit is not { } unit) return;
        if (unit.hudController == null) GuiMgr.Instance.CallLuaUIMgrParamFunction("hudPanel", "CreatePet", [unit]);
        if (unit.hudController is { } hud) LuaUtils.CallLuaFunctionWithSelf("RefreshPetHud", hud);
    }

    public void UpdateState(int state) => this.state = state;

    public int hpMax => Row is { } row ? (int)row.Hp : 1;
    public int getTotalWeight() => JobState is { Weight: [var weight, ..] } ? (int)weight : 0;
    public int getMaxHungry(int petLevel) => JobState is { } job ? (int)job.Hunger[petLevel] : -1;

    EnemyConfig? Row => Rows.Found(EnemyConfig.GetConfig((uint)petId), petId);
    JobStateConfig? JobState => Row is { } row ? Rows.Found(JobStateConfig.GetConfig(row.JobStateId), row.JobStateId) : null;
}
