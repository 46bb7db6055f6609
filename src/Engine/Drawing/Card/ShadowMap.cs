namespace Nerrin.Engine;

/// <summary>The texture that shadows are calculated from: what the main light sees around the centre of the view.</summary>
static class ShadowMap
{
    // Without a graphics card there are fewer and coarser shadows.
    static readonly int Size = Gpu.DrawsInSoftware ? 1024 : 2048;
    static readonly int matrix = Material.Property("uShadowMatrix"), settings = Material.Property("uShadow");
    static readonly RenderTexture map = new(Size, Size, depthOnly: true) { Name = "shadow" };

    public static void Draw(DrawList list)
    {
        var strength = Camera.Main != null && Lighting.WithShadows ? Lighting.ShadowStrength : 0;
        ShaderValues.Set(settings, new Vector4(strength, 1f / Size, Gpu.DrawsInSoftware ? 0.0012f : 0.0005f, Gpu.DrawsInSoftware ? 0 : 2));
        if (strength <= 0) return;

        var view = View(Lighting.ShadowCenter ?? Camera.Main!.Middle, Lighting.ShadowRadius * (Gpu.DrawsInSoftware ? 0.7f : 1));
        ShaderValues.Set(matrix, view);
        ShaderValues.Set("uShadowMap", map);
        map.Begin();
        Gpu.ClearDepth();
        Pass.Shadow(list, view);
        RenderTexture.End();
    }

    static Matrix4x4 View(Vector3 middle, float radius)
    {
        var placed = Matrix4x4.CreateFromQuaternion(Angles.Look(Lighting.Direction, Vector3.UnitY));
        // The shadow map moves only by whole pixels, or the edges of shadows would tremble while the camera moves.
        var texel = radius * 2 / Size;
        var local = Vector3.Transform(middle, Matrix4x4.Transpose(placed));
        local = new Vector3(MathF.Round(local.X / texel) * texel, MathF.Round(local.Y / texel) * texel, local.Z);
        placed.Translation = Vector3.Transform(local, placed) - Vector3.Normalize(Lighting.Direction) * 40;
        Matrix4x4.Invert(placed, out var view);
        return view * Matrix4x4.CreateScale(1, 1, -1) * Camera.Ortho(radius, radius, 1, 90);
    }
}
