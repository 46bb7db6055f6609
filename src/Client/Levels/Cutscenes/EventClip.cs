namespace Mox.Cutscenes;

/// <summary>Calls a public method of a component, once each time the cutscene plays.</summary>
[Data]
public sealed class EventClip
{
    public string name = "eventclip";
    public float startTime;
    public SceneObject? target;
    public Component? component;
    public string targetFunction = "";
    /// <summary>If several methods are called <see cref="targetFunction"/>, the number of the right one.</summary>
    public int paramVariationIndex;
    public EventParam[] param = [];
    public bool guiExpanded = true;

    internal void Fire()
    {
        if (!target.Alive() || !component.Alive() || Cutscene.GetIndexedMethod(component, targetFunction, paramVariationIndex) is not { } method) return;
        var wanted = method.GetParameters();
        method.Invoke(component, [.. param.Select((value, i) => Fit(value.GetValue(), wanted.ElementAtOrDefault(i)?.ParameterType))]);
    }

    /// <summary>A level's file can only name an object, but the method may expect the object's transform or one of its components. This finds them.</summary>
    static object? Fit(object? value, Type? wanted) => value is not SceneObject thing ? value
        : wanted == typeof(Transform) ? thing.Transform
        : wanted?.IsSubclassOf(typeof(Component)) == true ? thing.GetComponent(wanted)
        : thing;
}

/// <summary>A value that an event clip passes to its method. The flags say which of the fields holds it; if several are set, the first one counts.</summary>
[Data]
public sealed class EventParam
{
    public bool isBoolean, isColor, isFloat, isInt, isUInt64, isVector2, isVector3, isVector4, isString, isObject;
    public bool booleanValue;
    public Color colorValue;
    public float floatValue;
    public int intValue;
    /// <summary>Holds only 32 bits, although the name says 64.</summary>
    public uint UInt64Value;
    public Vector2 vector2Value;
    public Vector3 vector3Value;
    public Vector4 vector4Value;
    public string? stringValue;
    public EngineObject? objectValue;
    public string type = "";

    public void DisableAllTypeFlags() => isBoolean = isColor = isFloat = isInt = isUInt64 = isVector2 = isVector3 = isVector4 = isString = isObject = false;

    /// <summary>Stores a value by its type. For an object, the type has to be <see cref="EngineObject"/> rather than the object's own class.</summary>
    public void SetValue(object? value, Type valueType)
    {
        if (value == null) return;
        DisableAllTypeFlags();
        if (valueType == typeof(bool)) (isBoolean, booleanValue) = (true, (bool)value);
        else if (valueType == typeof(Color)) (isColor, colorValue) = (true, (Color)value);
        else if (valueType == typeof(float)) (isFloat, floatValue) = (true, (float)value);
        else if (valueType == typeof(int)) (isInt, intValue) = (true, (int)value);
        else if (valueType == typeof(uint)) (isUInt64, UInt64Value) = (true, (uint)value);
        else if (valueType == typeof(Vector2)) (isVector2, vector2Value) = (true, (Vector2)value);
        else if (valueType == typeof(Vector3)) (isVector3, vector3Value) = (true, (Vector3)value);
        else if (valueType == typeof(Vector4)) (isVector4, vector4Value) = (true, (Vector4)value);
        else if (valueType == typeof(string)) (isString, stringValue) = (true, (string)value);
        else if (valueType == typeof(EngineObject)) (isObject, objectValue) = (true, (EngineObject)value);
    }

    public object? GetValue() => this switch
    {
        { isBoolean: true } => booleanValue,
        { isColor: true } => colorValue,
        { isFloat: true } => floatValue,
        { isInt: true } => intValue,
        { isUInt64: true } => UInt64Value,
        { isVector2: true } => vector2Value,
        { isVector3: true } => vector3Value,
        { isVector4: true } => vector4Value,
        { isString: true } => stringValue,
        { isObject: true } => objectValue,
        _ => null,
    };

    public Type? GetParamType() => GetValue()?.GetType() ?? (isString ? typeof(string) : null);
}
