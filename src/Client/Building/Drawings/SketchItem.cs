namespace Mox.Manager
{
    public enum DRAWING_STATE { STATE_PUT, STATE_FINISH, STATE_DAMAGED }

    public enum BUILD_OPTION { PLACE, RETRIEVE, UPGRADE, MOVE, DAMAGED, REPAIR }

    /// <summary>One thing that a blueprint needs. Its cell is counted from the lower left cell of the blueprint.</summary>
    public sealed record SketchItem
    {
        public int GridX, GridZ, Side, ItemId;

        public SketchItem() { }

        public SketchItem(string entry)
        {
            if (ItemText.Numbers(entry) is [var x, var z, var side, var item, ..]) (GridX, GridZ, Side, ItemId) = (x, z, side, item);
            else LogUtils.Error($"the table Sketch: 'List' needs four numbers for each piece (cell x, cell z, side, item), not '{entry}'");
        }
    }

    public sealed class SketchItemCondition
    {
        public int ItemId, NeedCnt, OwnCnt;
    }
}

namespace response
{
    public partial class PlayerBluePrintsBuilding
    {
        /// <summary>The number of the owned blueprint that is being laid out; -1 for one that came from the server.</summary>
        public int EquipUUID = -1;
        /// <summary>The blueprint's entry in the bag, which is taken out until the server has answered.</summary>
        public PackItem? CachePackItem;
        public int width, length;
        public int LastState;
    }
}
