using System.Collections;

namespace Mox.Units;

public enum GuideLineType { None, GuideToNpc, GuideToFurniture, GuideToGather, GuideToOutMap, GuideToEnemy }

/// <summary>A strip of arrows on the ground, from the hero to an end that the derived class gives. It shows while there are both.</summary>
public class GuideLineBase : Component
{
    const string materialName = "World_Guide";
    /// <summary>How many repeats of the arrow pass by in a second.</summary>
    const float updateSpeed = 1;
    /// <summary>The width of the strip, and the length of one repeat.</summary>
    static readonly Vector2 materialSize = new(0.4f);

    readonly Mesh strip = new()
    {
        Positions = new Vector3[4], Uv = new Vector2[4], Indices = [0, 1, 2, 0, 2, 3], Normals = [Vector3.UnitY, Vector3.UnitY, Vector3.UnitY, Vector3.UnitY],
    };

    [NotData] public GuideLineType lineType;
    protected Vector3 startPos, endPos;
    SceneObject? lineGo;
    float deltaY;

    protected static GameDataMgr Data => GameDataMgr.Instance;

    /// <summary>The unit itself, if it is alive and has a model; else null.</summary>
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

    public override void FrameStep() => OnUpdate();

    public virtual void OnUpdate()
    {
        if (!lineGo.Alive()) return;
        var me = Standing(Data.myPlayerUnit);
        var isKnown = me != null && UpdateEndPos();
        lineGo.SetActive(isKnown);
        if (!isKnown) return;
        startPos = me!.LocalPosition;
        Stretch(lineGo.Transform);
    }

    /// <summary>Finds the strip's end. False while there is none.</summary>
    public virtual bool UpdateEndPos() => false;

    void Stretch(Transform line)
    {
        var way = (endPos - startPos) with { Y = 0 };
        line.Position = startPos with { Y = GameConfig.GuideArrowHeight };
        line.LocalEulerAngles = new Vector3(0, BaseUnitUtils.GetAngleYByDirection(way), 0);
        deltaY = (deltaY + Clock.Delta * updateSpeed) % 1;
        for (var corner = 0; corner < 4; corner++)
        {
            var (across, along) = (corner / 2, corner is 1 or 2 ? way.Length() : 0);
            strip.Positions[corner] = new Vector3((across - 0.5f) * materialSize.X, 0, along);
            strip.Uv[corner] = new Vector2(across, along / materialSize.Y - deltaY);
        }
        strip.Changed();
    }

    public void DestroySelf() => lineGo.OrNull()?.Destroy();
    public bool CanShowGuideEffect() => lineGo.Alive() && lineGo.ActiveSelf;
    public Vector3 GetEndPos() => endPos;
}
