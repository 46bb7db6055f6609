namespace Mox.Manager;

/// <summary>All equipment that the player owns, worn or not, by the id of each piece. Only the server changes it.</summary>
public sealed partial class EquipmentMgr : Singleton<EquipmentMgr>
{
    readonly Dictionary<int, UserEquipment> _UserUserEquipmentDic = [];

    public bool isEquipInited;

    public UserEquipment? GetEquipById(int equipId) => _UserUserEquipmentDic.GetValueOrDefault(equipId);

    public void LoginReceive(LoginResponse reply)
    {
        _UserUserEquipmentDic.Clear();
        HandleEquipmentAdd(reply.userEquipment);
        isEquipInited = true;
    }

    public void HandleEquipmentAdd(List<UserEquipment> pieces) => pieces.ForEach(piece => _UserUserEquipmentDic[piece.equipId] = piece);
    public void HandleEquipmentRemove(List<int> ids) => ids.ForEach(id => _UserUserEquipmentDic.Remove(id));

    public void HandleEquipmentUpdate(UserEquipment? rec)
    {
        if (rec == null) return;
        if (!_UserUserEquipmentDic.TryAdd(rec.equipId, rec)) _UserUserEquipmentDic[rec.equipId].Update(rec);
        EventConstants.MESSAGE_HERO_EQUIP_DURABILITY_UPDATE.Send();
    }

    public static int SortEquipment(UserEquipment a, UserEquipment b) => (a.order, a.equipId).CompareTo((b.order, b.equipId));
}
