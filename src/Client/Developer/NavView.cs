using Mox.Manager.Collision;

namespace Mox.GUI;

/// <summary>Colours the ground that a unit can reach from where it is standing.</summary>
static class NavView
{
    const float Step = 0.5f, Tile = 0.42f, AboveGround = 0.06f;
    static readonly Color free = new(0.3f, 0.9f, 1, 0.35f);
    static readonly (int X, int Z)[] around = [(1, 0), (0, 1), (-1, 0), (0, -1)];

    public static SceneObject Around(BaseUnit unit, float metres)
    {
        var middle = unit.LocalPosition with { Y = 0 };
        var (tiles, open, seen) = (new MeshBuilder { Color = free }, new Queue<(int X, int Z)>([(0, 0)]), new HashSet<(int, int)> { (0, 0) });
        while (open.TryDequeue(out var tile))
        {
            var at = Place(tile);
            tiles.Quad(Corner(-1, -1), Corner(-1, 1), Corner(1, 1), Corner(1, -1));
            foreach (var (x, z) in around)
                if ((tile.X + x, tile.Z + z) is var next && Vector3.Distance(Place(next), middle) <= metres && !seen.Contains(next) && IsFree(at, Place(next)))
                {
                    seen.Add(next);
                    open.Enqueue(next);
                }

            Vector3 Corner(int x, int z) => at + new Vector3(x * Tile / 2, AboveGround, z * Tile / 2);
        }
        var view = new SceneObject("NavView");
        var renderer = view.AddComponent<MeshRenderer>();
        (renderer.Mesh, renderer.SharedMaterials) = (tiles.Build(view.Name), [new Material(ColliderView.Display.Shader)]);
        return view;

        Vector3 Place((int X, int Z) tile) => middle + new Vector3(tile.X, 0, tile.Z) * Step;
        bool IsFree(Vector3 from, Vector3 to) => CollisionManager.Instance.IsFree(unit, from, to) && CollisionManager.Instance.IsFree(unit, to, to);
    }
}
