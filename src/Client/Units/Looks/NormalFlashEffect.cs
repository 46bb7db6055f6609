namespace Mox.Effect;

/// <summary>A white rim that flashes when the unit is hit, and fades.</summary>
public class NormalFlashEffect
{
    static readonly int RimColor = Material.Property("_RimColor"), RimPower = Material.Property("_RimPower");

    public bool playing, init;
    /// <summary>The lower this is, the further the light reaches in from the rim.</summary>
    public float rimPower = 1;

    List<Renderer>? renders;
    double _effectStartTime;
    float _effectLastTime;
    Color _rimColor = Color.White;

    /// <param name="list">The renderers. This list itself is kept, so that parts added later flash too.</param>
    public void Init(List<Renderer> list) => (renders, init) = (list, true);

    /// <summary>Starts a flash. Hits in quick succession share one.</summary>
    public void PlayHurtEffect()
    {
        if (Clock.Time - _effectStartTime <= GameConfig.HurtShaderSpaceTime) return;
        _effectStartTime = Clock.Time;
        _effectLastTime = GameConfig.HurtShaderLastTime;
        _rimColor = Color.White;
        PlayEffect();
    }

    public void PlayEffect()
    {
        if (playing) return;
        playing = true;
        SetColor(_rimColor, rimPower);
    }

    public void SetColor(Color color, float Intensity)
    {
        if (renders == null) return;
        foreach (var renderer in renders)
        {
            if (!renderer.Alive()) continue;
            foreach (var material in renderer.MaterialsInUse())
            {
                // A material without a rim colour is drawn faster, so it shouldn't get one just to have it cleared.
                if (color.A == 0 && !material.Has("_RimColor")) continue;
                material.Set(RimColor, color);
                material.Set(RimPower, Intensity);
            }
        }
    }

    public void OnUpdate(float deltaTime)
    {
        if (!playing) return;
        _effectLastTime -= deltaTime;
        if (_effectLastTime <= 0) ClearHurtEffectColor();
        else SetColor(_rimColor = _rimColor.WithAlpha(_effectLastTime / GameConfig.HurtShaderLastTime), rimPower);
    }

    public void ClearHurtEffectColor()
    {
        playing = false;
        SetColor(Color.Clear, 0);
    }
}
