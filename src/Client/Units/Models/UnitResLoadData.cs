namespace JqClient.Units;

/// <summary>One part of a unit's model that is being loaded, stored by its resource path.</summary>
public class UnitResLoadData(string resId, uint type)
{
    public const uint MAIN_MODEL = 99, AVATAR_HELM = 1, AVATAR_BODY = 2, LEFT_HAND = 3, RIGHT_HAND = 4, BACK = 5, AVATAR_BMP = 20;

    public uint LoadType = type;
    public string ResId = resId;
    public SceneObject? LoadRes;
    public string? BmpResPack, BmpResId;
    public Texture? LoadResBmp;
    /// <summary>Whether the unit has this part already, so that it isn't loaded again.</summary>
    public bool noChange;

    internal bool HasArrived => LoadType == AVATAR_BMP ? LoadResBmp != null : LoadRes != null;

    public override string ToString() =>
        $"ResId ={ResId} LoadType ={LoadType} LoadRes ={LoadRes} LoadResBmp ={LoadResBmp}"
        + $" BmpResId ={BmpResId} BmpResPack ={BmpResPack} noChange={noChange}";
}
