using Mox.Controller;

namespace Mox.Units;

public enum GuideLineType { None, GuideToNpc, GuideToFurniture, GuideToGather, GuideToOutMap, GuideToEnemy }

/// <summary>A strip of arrows on the ground that leads the hero around all obstacles. The derived class decides where the strip ends.</summary>
public class GuideLineBase : Component
{
    const string materialName = "World_Guide";
    /// <summary>How many arrows pass a point of the strip per second.</summary>
    const float updateSpeed = 1;
    /// <summary>The width of the strip, and the length of one arrow on it.</summary>
    static readonly Vector2 materialSize = new(0.4f);

    readonly Mesh strip = new();
    readonly GuideTrail trail = new();
    /// <summary>Where the strip begins, turns and ends. The list is reused, since it is filled in every frame.</summary>
    readonly List<Vector3> points = [];

    [NotData] public GuideLineType lineType;
    protected Vector3 startPos, endPos;
    SceneObject? lineGo;
    float deltaY;
    bool isKnown;

    /// <summary>Returns the unit if it is alive and has a model, and otherwise null.</summary>
    internal static T? Standing<T>(T? unit) where T : BaseUnit => unit is { CanUseRes: true, IsDead: false } && unit.PlayerObj.Alive() ? unit : null;

    public virtual void OnInit(GuideLineType lineType, object[] param)
    {
        this.lineType = lineType;
        CoroutineMgr.Instance.StartCoroutine(BuildStrip());
    }

    IEnumerator BuildStrip()
    {
        var load = ResourceMgr.Instance.Load<Material>($"Res/Material/WorldMaterial/{materialName}.mat");
        yield return load;
        if (!this.Alive()) yield break;
        lineGo = new SceneObject("lineGo", Transform);
        lineGo.SetActive(false);
        var renderer = lineGo.AddComponent<MeshRenderer>();
        (renderer.Mesh, renderer.CastsShadow) = (strip, false);
        if (load.Resource is Material material) renderer.SharedMaterials = [material];
    }

    /// <summary>
    /// Whether this line leads to the player's current goal. If the goal is elsewhere, it doesn't, even if there is a thing of the right kind here. But if the
    /// goal is to visit a place, the line may lead to somebody or something here first.
    /// </summary>
    protected virtual bool LeadsToGoal => Goal.RaidOfLostThings == 0 && (Goal.IsToVisit || !Goal.IsElsewhere);

    public override void FrameStep() => OnUpdate();

    public virtual void OnUpdate()
    {
        if (!lineGo.Alive()) return;
        var me = Standing(Data.myPlayerUnit);
        isKnown = me != null && !Cutscene.HoldsHero && LeadsToGoal && UpdateEndPos();
        if (isKnown) trail.Follow(startPos = me!.LocalPosition, endPos);
        // The arrows belong to the HUD, and are hidden with it.
        lineGo.SetActive(isKnown && trail.Turns != null && GuiMgr.Instance.uiTrans.OrNull() is { Object.ActiveSelf: true });
        if (lineGo.ActiveSelf) Stretch(lineGo.Transform);
    }

    /// <summary>Finds the end of the strip. False while there is none.</summary>
    public virtual bool UpdateEndPos() => false;

    void Stretch(Transform line)
    {
        points.Clear();
        points.Add(startPos);
        points.AddRange(trail.Turns!);
        points.Add(endPos);
        line.Position = startPos with { Y = GameConfig.GuideArrowHeight };
        deltaY = (deltaY + Clock.Delta * updateSpeed) % 1;
        if (strip.Positions.Length != (points.Count - 1) * 4) MakeRoom(points.Count - 1);
        var begin = 0f;
        for (var part = 0; part < points.Count - 1; part++)
        {
            var (from, way) = ((points[part] - startPos) with { Y = 0 }, (points[part + 1] - points[part]) with { Y = 0 });
            var (length, right) = (way.Length(), way == default ? default : Vector3.Normalize(new(way.Z, 0, -way.X)));
            for (var corner = 0; corner < 4; corner++)
            {
                var (across, along) = (corner / 2, corner is 1 or 2 ? 1 : 0);
                strip.Positions[part * 4 + corner] = from + way * along + right * ((across - 0.5f) * materialSize.X);
                strip.Uv[part * 4 + corner] = new Vector2(across, (begin + length * along) / materialSize.Y - deltaY);
            }
            begin += length;
        }
        strip.Changed();
    }

    void MakeRoom(int parts)
    {
        (strip.Positions, strip.Uv, strip.Normals) = (new Vector3[parts * 4], new Vector2[parts * 4], new Vector3[parts * 4]);
        Array.Fill(strip.Normals, Vector3.UnitY);
        strip.Indices = new ushort[parts * 6];
        for (var i = 0; i < strip.Indices.Length; i++) strip.Indices[i] = (ushort)(i / 6 * 4 + (i % 6) switch { 0 or 3 => 0, 1 => 1, 2 or 4 => 2, _ => 3 });
    }

    public void DestroySelf() => lineGo.OrNull()?.Destroy();
    public bool CanShowGuideEffect() => lineGo.Alive() && lineGo.ActiveSelf;
    public Vector3 GetEndPos() => endPos;
    /// <summary>Where the line ends; null while it leads nowhere.</summary>
    internal Vector3? KnownEnd => isKnown ? endPos : null;
    /// <summary>Where the first straight part of the strip ends.</summary>
    internal Vector3 NextTurn => trail.Turns is [var first, ..] ? first : endPos;
}
