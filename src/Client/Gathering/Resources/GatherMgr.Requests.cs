namespace Mox.Manager;

partial class GatherMgr
{
    public void SendStartGatherReq(int gatherResId) => SendWithPlace(gatherResId, ClientRequestId.SCENE_START_COLLECT);

    public void SendGatherReq(int gatherResId)
    {
        Yields.Instance.Add(GetGatherResByGlobalId(gatherResId)?._objTransform);
        SendWithPlace(gatherResId, ClientRequestId.SCENE_RES_COLLECT);
        struck = gatherResId;
        AwaitsCount = true;
        NetworkManager.Instance?.WhenAnswered(() => AwaitsCount = false);
    }

    /// <summary>Asks the server to open a box, once the time that this takes is up. In raids with other players the server itself keeps the time.</summary>
    public void SendType3GatherReq(int globalId) => Data.SendData(new IntInfo { value = globalId }, ClientRequestId.GATHER_INFO);

    /// <summary>Tells the server that a stranger has worked on a resource. A stranger looks like another player's hero, but this client moves him.</summary>
    public void SendSyncGatherData(int globalId, int decreaseHp) =>
        Data.SendData(new IntArrayInfo { array = { globalId, decreaseHp } }, ClientRequestId.GATHER_INFO2);

    /// <summary>Moves items between an open box and the bag.</summary>
    public void SendPickUpResourceReq(int gatherId, int action, object?[] pickItems)
    {
        var request = new PickUpResourceReq { globalId = gatherId, action = action };
        request.item.AddRange(pickItems.OfType<ItemSpec>());
        Data.SendData(request, ClientRequestId.SCENE_RES_PICK_DROP);
    }

    /// <summary>Where players meet, a goal may ask for a box that another player has already emptied. Looking into it is enough for the goal.</summary>
    internal void NoteLookInto(int gatherId)
    {
        const int LookIn = 2, LookAway = 3;
        if (!Data.IsInPvpRaid) return;
        SendPickUpResourceReq(gatherId, LookIn, []);
        SendPickUpResourceReq(gatherId, LookAway, []);
    }

    static void SendWithPlace(int globalId, ClientRequestId command)
    {
        if (Data.myPlayerUnit is not { LocalPosition: var at } me) return;
        var facing = BaseUnitUtils.GetAngleYByDirection(me.Motor.FacingDirection);
        Data.SendData(new CollectResourceReq { globalId = globalId, x = at.X, z = at.Z, angle = facing }, command);
    }
}
