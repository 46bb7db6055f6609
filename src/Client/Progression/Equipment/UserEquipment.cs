namespace response;

// What the tables say about a piece of equipment. If its row is missing, the item's id is shown instead of the texts.
public partial class UserEquipment
{
    const uint DefaultDurability = 100;

    ItemConfig? Item => Rows.Found(ItemConfig.GetConfig((uint)itemId), itemId);
    EquipConfig? Equip => relatedId is not 0 and var id ? EquipConfig.GetConfig(id) : null;

    /// <summary>The position where the piece is worn.</summary>
    public uint pos => Item?.Type ?? 0;
    public string name => Text(item => item.Name);
    public string desc => Text(item => item.Desc);
    public string icon => Text(item => item.Icon);
    public string modelName => Text(item => item.ModelName);
    public uint order => Item?.Order ?? (uint)itemId;
    public uint quality => Item?.Quality ?? (uint)itemId;
    public uint relatedId => Item?.RelatedId ?? 0;
    public uint durableMax => Equip?.Durable ?? DefaultDurability;
    public uint skillId => Equip?.SkillId ?? 0;

    string Text(Func<ItemConfig, string?> column) => Item is { } item ? column(item) ?? "" : itemId.ToString(CultureInfo.InvariantCulture);

    public void Update(UserEquipment rec)
    {
        durability = rec.durability;
        if (rec.itemId == itemId) return;
        LogUtils.Warn($"equipment {rec.equipId} has changed from item {itemId} to {rec.itemId}");
        itemId = rec.itemId;
    }
}
