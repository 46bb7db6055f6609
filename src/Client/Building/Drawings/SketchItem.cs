using Mox.Game;

namespace Mox.Manager
{
    public enum DRAWING_STATE { STATE_PUT, STATE_FINISH, STATE_DAMAGED }

    /// <summary>What has happened to a piece or furniture.</summary>
    public enum BUILD_OPTION { PLACE, RETRIEVE, UPGRADE, MOVE, DAMAGED, REPAIR }

    /// <summary>One thing that a blueprint asks for; the cell counts from its lower left one.</summary>
    public sealed record SketchItem
    {
        public int GridX, GridZ, Side, ItemId;

        public SketchItem() { }

        public SketchItem(string entry)
        {
            if (ItemText.Numbers(entry) is [var x, var z, var side, var item, ..]) (GridX, GridZ, Side, ItemId) = (x, z, side, item);
            else LogUtils.Error(entry + " 配置长度应该为4");
        }
    }

    /// <summary>How many of an item a blueprint asks for, and how many stand in their places.</summary>
    public sealed class SketchItemCondition
    {
        public int ItemId, NeedCnt, OwnCnt;
    }
}

namespace response
{
    public partial class PlayerBluePrintsBuilding
    {
        /// <summary>The owned blueprint that is being laid out; -1 for one that the server has told of.</summary>
        public int EquipUUID = -1;
        /// <summary>Its entry of the bag, until the server has answered.</summary>
        public PackItem? CachePackItem;
        public int width, length;
        /// <summary>The status that the scene shows.</summary>
        public int LastState;
    }
}
