namespace Nerrin.Engine;

/// <summary>A shader by name with its values by property name ("_Color", "_MainTex" …). Names become numbers once.</summary>
public sealed partial class Material : EngineObject
{
    public Material(string shader, string name = "") { Shader = shader; Name = name == "" ? shader : name; }

    public string Shader { get; set; }

    /// <summary>2000 opaque, 2450 cut-out, 3000 transparent; lower is drawn earlier.</summary>
    public int Queue { get; set; } = 2000;
}
