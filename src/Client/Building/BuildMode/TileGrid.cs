namespace Mox.Build;

/// <summary>The grid of cells on the ground at home. It is made once for each visit.</summary>
sealed class TileGrid
{
    internal const string Shader = "Mox/Other/BuildTile", Fragment = """
        in vec2 vUv;
        out vec4 color;
        uniform vec4 _Color = vec4(1);
        uniform vec4 _BlockedColor = vec4(0);
        uniform sampler2D _MainTex;
        void main()
        {
            vec2 pixels = (0.5 - abs(fract(vUv) - 0.5)) / fwidth(vUv);
            float line = 1.0 - smoothstep(0.4, 1.3, min(pixels.x, pixels.y));
            float blocked = 1.0 - texelFetch(_MainTex, min(ivec2(vUv), textureSize(_MainTex, 0) - 1), 0).r;
            color = mix(vec4(_Color.rgb, _Color.a * line), _BlockedColor, blocked);
        }
        """;

    const float Height = 0.01f;

    SceneObject? tiles;

    public bool Exists => tiles.Alive();

    public void Show(bool show) => tiles.OrNull()?.SetActive(show);

    public IEnumerator Build(Func<bool> isWanted)
    {
        var load = ResourceMgr.Instance.Load("Res/Material/BuildTile.mat", typeof(Material), false);
        yield return load;
        if (Exists || !isWanted()) yield break;
        float half = GameConfig.HomeLength / 2f, cells = GameConfig.HomeLength / GameConfig.GridLength;
        tiles = new SceneObject("TileNode");
        tiles.Transform.SetParent(Data.BuildGridLayer?.Transform);
        tiles.Transform.LocalPosition = tiles.Transform.LocalPosition with { Y = Height };
        tiles.AddComponent<HeldGround>();
        var renderer = tiles.AddComponent<MeshRenderer>();
        renderer.Mesh = new Mesh
        {
            Positions = [new(-half, 0, -half), new(-half, 0, half), new(half, 0, half), new(half, 0, -half)],
            Uv = [new(0, 0), new(0, cells), new(cells, cells), new(cells, 0)],
            Indices = [0, 1, 2, 0, 2, 3],
        };
        renderer.Mesh.Changed();
        if (load.Resource is not Material material) yield break;
        renderer.SharedMaterials = [material];
        renderer.Materials[0].MainTexture = FreeCells((int)cells);
    }

    /// <summary>A picture with a pixel for each cell, black where scenery stands.</summary>
    static Texture FreeCells(int side)
    {
        var rgba = new byte[side * side * 4];
        for (var i = 0; i < side * side; i++)
            if (Yard.IsFree(BuildingUtils.GetMinGrid() + i % side, BuildingUtils.GetMaxGrid() - i / side, BUILDING_SIDE.BOTTOM)) rgba[i * 4] = 255;
        return new Texture(side, side, rgba, "free cells");
    }
}
