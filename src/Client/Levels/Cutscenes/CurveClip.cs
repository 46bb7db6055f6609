namespace Mox.Cutscenes;

public enum CutsceneClipUpdateMode { Action = 0 }

/// <summary>A track of a cutscene: for a span of time it hands its curve's value to the method <see cref="updateEvent"/> of its target's components.</summary>
[Data]
public sealed class CurveClip
{
    public string name = "curveclip";
    public SceneObject? target;
    public Component? targetComponent;
    public CutsceneAction? targetAction;
    /// <summary>A camera that is switched on for the clip's span, and off afterwards.</summary>
    public Camera? activeCamera;
    public bool hideUI = true;
    public float startTime, length = 1;
    public string updateEvent = "";
    public float lastValue = float.NegativeInfinity;
    /// <summary>Outside of its span the clip hands over no value; otherwise it goes on with its first or last one.</summary>
    public bool activeCalculateOnly;
    public CurveClipCustomProperty?[] customProperties = [];
    /// <summary>The clip's value, by the seconds since its start.</summary>
    public Nerrin.Engine.Curve animCurve = Nerrin.Engine.Curve.Through((0, 0), (1, 1));

    // These are for a level editor. Playing the clip ignores them.
    public bool smoothKeys, usePreValue, usePostValue, ignoreTarget;
    public string expression = "";
    public float preValue, postValue;
    public CutsceneClipUpdateMode updateMode;
    public int colorIndex;

    public void Init() { }
    public float GetValue(float pos) => animCurve.Evaluate(pos);

    public string GetCustomProperty(string propName) => Property(propName)?.value ?? "";
    public void ClearCustomProperties() => customProperties = [];

    public void SetCustomProperty(string propName, string value)
    {
        if (Property(propName) is { } known) known.value = value;
        else customProperties = [.. customProperties, new() { name = propName, value = value }];
    }

    CurveClipCustomProperty? Property(string propName) => Array.Find(customProperties, property => property?.name == propName);
}

[Data]
public sealed class CurveClipCustomProperty
{
    public string name = "", value = "";
}

/// <summary>An editor's handle on one key.</summary>
public sealed class CurveClipKey : Component
{
    public float time, value;
    public CurveClip? owner;
}

/// <summary>Marks where another cutscene belongs. Nothing starts it.</summary>
[Data]
public sealed class CutsceneEventClip
{
    public string name = "externalCutscene", cutsceneName = "Cutscene";
    public float startTime;
}

public record struct CutsceneEventInfo(float value, string tag = "");

[AttributeUsage(AttributeTargets.All)]
public sealed class HideCutsceneAttribute : Attribute;
