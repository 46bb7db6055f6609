using System.Collections;

namespace Mox.World;

// What marks a city: the frame around the chosen one, and the light over a place where something was left behind.
public sealed partial class WorldCity
{
    /// <summary>Loaded when it is first shown; hidden, it waits for the next time.</summary>
    sealed class Mark(string path, string name)
    {
        SceneObject? shown;
        bool wanted, isLoading;

        public void Show(Transform? city)
        {
            wanted = true;
            if (shown.Alive()) shown.SetActive(true);
            else if (!isLoading && city.Alive()) CoroutineMgr.Instance.StartCoroutine(Load(city));
        }

        public void Hide()
        {
            wanted = false;
            shown.OrNull()?.SetActive(false);
        }

        IEnumerator Load(Transform city)
        {
            isLoading = true;
            var load = ResourceMgr.Instance.Load<SceneObject>(path);
            yield return load;
            isLoading = false;
            if (!city.Alive() || load.Resource is not SceneObject template) yield break;
            shown = template.Clone(city);
            (shown.Name, shown.Transform.LocalPosition) = (name, Vector3.Zero);
            // It may have been hidden while it was on its way.
            shown.SetActive(wanted);
            // TODO FurnitureSelectAni.Init: offset 0.1, turned by 45 degrees
        }
    }

    readonly Mark frame = new(BundleConsts.WORLD_SELECT_BUNDLE_PATH, "World_select"),
        light = new(BundleConsts.WORLD_PICK_BODY_LIGHT_BUNDLE_PATH, "World_Pick_Body_Light");

    public void ShowSelectObj() => frame.Show(cityTransform);
    public void HideSelectObj() => frame.Hide();
    internal void ShowPickBodyLightEffect() => light.Show(cityTransform);
    public void HidePickBodyLightEffect() => light.Hide();
}
