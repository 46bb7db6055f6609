namespace Mox.Manager;

// The cells of the home that resources cover, so that nothing else can be placed there.
partial class GatherMgr
{
    const float HalfCell = 1;

    /// <summary>The first resource that covers each cell of the home, by the cell's number.</summary>
    readonly Dictionary<int, int> _resGridDiC = [];

    public bool IsPointEmpty(int pointId) => !_resGridDiC.ContainsKey(pointId);

    /// <summary>The resource on a cell; 0 when there is none.</summary>
    public int GetPointGatherResGlobalId(int x, int z) => _resGridDiC.GetValueOrDefault(BuildingUtils.GetPointId(x, z));

    /// <summary>Works out again which cells resources cover. Until then, the methods above don't notice any changes.</summary>
    public void ResetGatherResPosIdDic()
    {
        if (!IsAtHome) return;
        _resGridDiC.Clear();
        foreach (var (id, res) in _resDic)
            foreach (var (x, z) in CellsUnder(res)) _resGridDiC.TryAdd(BuildingUtils.GetPointId(x, z), id);
    }

    static List<(int X, int Z)> CellsUnder(GatherRes res)
    {
        var record = res.resource;
        if (record is { hp: < 1, type: ResourceKind.Worked }) return [];
        if (record.Row is not { } row)
        {
            LogUtils.Error("GatherConfig is null id : " + record.configId);
            return [];
        }
        var centre = new Vector3(record.x, 0, record.z);
        if (record.configId == GatherRes.FirstBoxConfigId)
            return res._objTransform.OrNull()?.Object.GetComponentInChildren<BoxCollider>() is { } box ? Cells(centre, box.Size / 2) : [];
        if (row.CollisionRadius <= 0) return [];
        return Cells(centre, new Vector3(row.CollisionRadius)).FindAll(cell =>
        {
            var middle = BuildingUtils.GetWorldPointByGridPt(cell.X, cell.Z, itemId: 0, rotation: 0);
            return checkOverlap(centre, row.CollisionRadius, middle - new Vector3(HalfCell), middle + new Vector3(HalfCell));
        });
    }

    static List<(int X, int Z)> Cells(Vector3 centre, Vector3 half)
    {
        var (from, to) = (BuildingUtils.GetGridPtFromHitPt(centre - half), BuildingUtils.GetGridPtFromHitPt(centre + half));
        List<(int, int)> cells = [];
        for (var x = (int)from.X; x <= to.X; x++)
            for (var z = (int)from.Z; z <= to.Z; z++) cells.Add((x, z));
        return cells;
    }

    /// <summary>Whether a circle and a rectangle on the ground overlap. Touching doesn't count.</summary>
    internal static bool checkOverlap(Vector3 oriPos, float radius, Vector3 bottomLeft, Vector3 topRight)
    {
        var (x, z) = (oriPos.X, oriPos.Z);
        var (left, right, bottom, top) = (bottomLeft.X, topRight.X, bottomLeft.Z, topRight.Z);
        return checkPointInRect(x, z, left - radius, right + radius, bottom, top)
            || checkPointInRect(x, z, left, right, bottom - radius, top + radius)
            || IsNear(left, bottom) || IsNear(left, top) || IsNear(right, bottom) || IsNear(right, top);

        bool IsNear(float cornerX, float cornerZ) => new Vector2(x - cornerX, z - cornerZ).LengthSquared() < radius * radius;
    }

    static bool checkPointInRect(float x, float y, float left, float right, float bottom, float top) =>
        left < x && x < right && bottom < y && y < top;
}
