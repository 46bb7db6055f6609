using Mox.Build;

namespace Mox.GUI.HUD;

/// <summary>Draws the floors, walls and furniture of the home on the map. Every piece reports itself when the map asks for that, and when it changes.</summary>
sealed class HomePlan
{
    /// <summary>The least thickness of a wall on the map, in metres, since a thinner one would hardly be visible.</summary>
    const float Thinnest = 0.5f;

    /// <summary>The pieces in the order in which they are drawn, with their table rows, which name their signs.</summary>
    readonly List<(BuildingBase Piece, GeneralBuildingConfig Row)> pieces = [];

    public void Watch()
    {
        EventConstants.ADD_FURNITURE.Listen(Add);
        EventConstants.REMOVE_FURNITURE.Listen(Remove);
        EventConstants.AFTER_MINI_MAP_INITED.Send();
    }

    public void Forget()
    {
        MessageManager.RemoveMessageListener(EventConstants.ADD_FURNITURE, Add);
        MessageManager.RemoveMessageListener(EventConstants.REMOVE_FURNITURE, Remove);
        pieces.Clear();
    }

    void Add(Message message)
    {
        // The outline of a house that hasn't been built yet also reports itself, but isn't shown.
        if (message.Body is not BuildingBase piece || piece.GetBuildingBaseType() == BuildingBaseType.None) return;
        pieces.RemoveAll(known => known.Piece == piece);
        if (ItemConfig.GetConfig((uint)piece.GetItemId()) is not { } item) return;
        if (GeneralBuildingConfig.GetConfig(item.RelatedId) is not { MiniMapIcon: [_, ..] } row) return;
        var at = pieces.FindIndex(other => other.Row.MiniMapIconOrder > row.MiniMapIconOrder);
        pieces.Insert(at < 0 ? pieces.Count : at, (piece, row));
    }

    void Remove(Message message)
    {
        if (message.Body is { } id) pieces.RemoveAll(known => known.Piece.GetGlobalId() == Convert.ToInt64(id, CultureInfo.InvariantCulture));
    }

    public void Draw(Chart chart)
    {
        foreach (var (piece, row) in pieces)
        {
            if (piece.GetBuildingGO()?.Transform is not { } model) continue;
            // The pieces of the house say how to turn them on the map; furniture is turned as it stands in the room.
            var turn = piece.GetMiniMapRotationY() + (piece.GetBuildingBaseType() == BuildingBaseType.Furniture ? model.LocalEulerAngles.Y : 0);
            var size = row.CollisionX > 0 ? Vector2.Max(new(row.CollisionX, row.CollisionZ), new(Thinnest)) : FloorSize;
            chart.Add(row.MiniMapIcon!, new(model.Position.X, model.Position.Z), size * chart.Zoom, Color.White, turn);
        }
    }

    /// <summary>A floor's sign stands on its corner, so its size is the floor's diagonal. Floors overlap a little, or the ground would show between them.</summary>
    static Vector2 FloorSize => new(GameConfig.GridLength * MathF.Sqrt(2) * 1.05f);
}
