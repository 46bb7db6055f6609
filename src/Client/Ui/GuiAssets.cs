using System.IO;

namespace Mox.GUI;

static class GuiAssets
{
    /// <summary>A panel's template; a failed load is done without a resource.</summary>
    public static LoadHandle LoadTemplate(string? path)
    {
        // TODO ResourceMgr.Load<SceneObject>
        var handle = new LoadHandle(path ?? "");
        return handle;
    }
}
