using System.Collections;

namespace Mox.Units;

public enum GuideLineType { None, GuideToNpc, GuideToFurniture, GuideToGather, GuideToOutMap, GuideToEnemy }

/// <summary>A strip of arrows that run along the ground from the hero to an end, which the kinds name. It shows while both are known.</summary>
public class GuideLineBase : Component
{
    const string materialName = "World_Guide";
    /// <summary>Repeats of the pattern that pass in a second.</summary>
    const float updateSpeed = 1;
    /// <summary>The strip's width, and the length of one repeat.</summary>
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

    /// <summary>The unit, if it lives and can be seen.</summary>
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

    /// <summary>False while there is no end.</summary>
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
