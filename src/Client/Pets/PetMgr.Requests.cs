namespace Mox.Manager;

public partial class PetMgr
{
    /// <summary>The number that stands for the pet's bowl where a request names a store.</summary>
    const int FromBowl = -2;

    static bool IsHere => Data.GetPlayerPet(Data.myId) != null;
    static int OrMain(int petId) => petId != 0 ? petId : Data.myProfile?.mainPetId ?? 0;

    /// <param name="petId">The pet's kind; 0 for the main pet.</param>
    public void SendChangeNameMessage(int petId, string name)
    {
        if (!IsHere) return;
        var kind = OrMain(petId).ToString(CultureInfo.InvariantCulture);
        Data.SendData(new StringList { stringList = { kind, name } }, ClientRequestId.CHANGE_PET_NAME);
    }

    /// <param name="state">One of <see cref="PET_STATE"/>.</param>
    public void SendChangeStateMessage(int petId, int state)
    {
        if (!IsHere) return;
        LogUtils.Debug("SendChangeStateMessage ::: petId :", petId, "-- state :", state);
        Data.SendData(new ChangePetActReq { petId = OrMain(petId), actionType = state }, ClientRequestId.CHANGE_PET_ACT);
    }

    public void SendEatMessage() => Data.SendData(new UseItemReq { itemSource = FromBowl }, ClientRequestId.USE_ITEM);
}
