namespace Mox.Cutscenes;

public enum CutsceneClipUpdateMode { Action = 0 }

/// <summary>
/// A track of a cutscene. While it is playing, it reads a value from its curve in every frame, and passes it to the method <see cref="updateEvent"/> of its
/// target's components.
/// </summary>
[Data]
public sealed class CurveClip
{
    public string name = "curveclip";
    public SceneObject? target;
    public Component? targetComponent;
    public CutsceneAction? targetAction;
    /// <summary>A camera that is on while the clip is playing, and off afterwards.</summary>
    public Camera? activeCamera;
    public bool hideUI = true;
    public float startTime, length = 1;
    public string updateEvent = "";
    public float lastValue = float.NegativeInfinity;
    /// <summary>
    /// Whether the clip passes on values only while it is playing. Otherwise, it passes on its first value before that, and its last one afterwards.
    /// </summary>
    public bool activeCalculateOnly;
    public CurveClipCustomProperty?[] customProperties = [];
    /// <summary>The value that the clip passes to its target, depending on the seconds since its start.</summary>
    public Nerrin.Engine.Curve animCurve = Nerrin.Engine.Curve.Through((0, 0), (1, 1));

    // Only a level editor uses these fields. Playing the clip ignores them.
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

/// <summary>Lets a level editor show and move a point of a clip's curve.</summary>
public sealed class CurveClipKey : Component
{
    public float time, value;
    public CurveClip? owner;
}

/// <summary>Marks the moment when another cutscene should begin. The game doesn't start it.</summary>
[Data]
public sealed class CutsceneEventClip
{
    public string name = "externalCutscene", cutsceneName = "Cutscene";
    public float startTime;
}

public record struct CutsceneEventInfo(float value, string tag = "");

[AttributeUsage(AttributeTargets.All)]
public sealed class HideCutsceneAttribute : Attribute;
