namespace Mox.Engine;

// Scene nodes that each hold all objects of one kind. Loading a scene destroys them, and the next use creates new ones.
partial class GameDataMgr
{
    public SceneObject? unitLayer, destroyLayer, drawLayer, buildGridLayer, furnitureLayer, _worldCityLayer, _worldLineLayer, _homeLineLayer;

    public SceneObject UnitLayer => Layer(ref unitLayer, "UnitLayer");
    public SceneObject DestroyLayer => Layer(ref destroyLayer, "DestroyLayer");
    public SceneObject DrawLayer => Layer(ref drawLayer, "DrawLayer");
    public SceneObject WorldCityLayer => Layer(ref _worldCityLayer, "WorldCityLayer");
    public SceneObject WorldLineLayer => Layer(ref _worldLineLayer, "WorldLineLayer");
    public SceneObject HomeLineLayer => Layer(ref _homeLineLayer, "HomeLineLayer");

    /// <summary>The node for furniture, if <see cref="FurnitureLayer"/> has already made it.</summary>
    public SceneObject? BuildGridLayer => buildGridLayer;

    public SceneObject FurnitureLayer
    {
        get
        {
            Layer(ref buildGridLayer, "BuildGridLayer");
            return Layer(ref furnitureLayer, "FurnitureLayer");
        }
    }

    static SceneObject Layer(ref SceneObject? cached, string name) => cached.Alive() ? cached : cached = new SceneObject(name);
}
