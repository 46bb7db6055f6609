namespace Mox.Effect;

/// <summary>Passes the scene's four most important lights to the shaders in every frame. It is destroyed together with the scene.</summary>
public sealed class JqPointLightManager : Component
{
    internal const string Keyword = "_JqPOINTLIGHT_ON";
    /// <summary>How quickly light fades with distance. This is divided by the square of the light's range.</summary>
    const float Falloff = 25;

    static readonly string[] colorNames = ["Jq_PointColor0", "Jq_PointColor1", "Jq_PointColor2", "Jq_PointColor3"];
    static JqPointLightManager? m_instance;

    readonly List<JqPointLight> lightList = [];
    Vector4 Jq_4LightAtten, Jq_LightPosX, Jq_LightPosY, Jq_LightPosZ;

    public static JqPointLightManager Instance => m_instance = Existing ?? new SceneObject("JqPointLightManager").AddComponent<JqPointLightManager>();
    internal static JqPointLightManager? Existing => m_instance.OrNull();

    public void AddPointLight(JqPointLight light)
    {
        if (lightList.Contains(light)) return;
        lightList.Add(light);
        lightList.RemoveAll(other => !other.Alive() || !other.Enabled);
        lightList.Sort(sortLight);
    }

    public void RemovePointLight(JqPointLight light) => lightList.Remove(light);

    public int sortLight(JqPointLight a, JqPointLight b) =>
        a.Priority != b.Priority ? b.Priority - a.Priority : b.createTime.CompareTo(a.createTime);

    // Runs after everything has moved. Otherwise, a light carried by a unit would lag behind it.
    public override void LateStep()
    {
        Jq_4LightAtten = Vector4.One;
        Jq_LightPosX = Jq_LightPosY = Jq_LightPosZ = Vector4.Zero;
        var slots = 0;
        foreach (var light in lightList)
            if (slots < colorNames.Length && light.Alive() && light.Range != 0) Fill(slots++, light);
        Switch(slots);
        if (slots == 0) return;
        ShaderValues.Set(nameof(Jq_LightPosX), Jq_LightPosX);
        ShaderValues.Set(nameof(Jq_LightPosY), Jq_LightPosY);
        ShaderValues.Set(nameof(Jq_LightPosZ), Jq_LightPosZ);
        ShaderValues.Set(nameof(Jq_4LightAtten), Jq_4LightAtten);
    }

    void Fill(int slot, JqPointLight light)
    {
        ShaderValues.Set(colorNames[slot], light.color * light.Intensity);
        var at = light.Transform.Position;
        (Jq_LightPosX[slot], Jq_LightPosY[slot], Jq_LightPosZ[slot]) = (at.X, at.Y, at.Z);
        Jq_4LightAtten[slot] = Falloff / (light.Range * light.Range);
    }

    /// <summary>Tells the shaders how many lights are in use, so that they don't calculate the rest.</summary>
    static void Switch(int slots) => ShaderValues.Set(Keyword, slots);

    public override void OnDestroy() => Switch(0);
}
