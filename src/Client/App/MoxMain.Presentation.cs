using System.Collections;

namespace Mox;

// Logo, login screen, touch.
partial class MoxMain
{
    IEnumerator LoadLogin()
    {
        // TODO LogoFadeout: when the first scene has a logo
        yield return CoroutineMgr.Instance.StartCoroutine(LoadingUtils.LoadLogin());
        // TODO TouchPickMgr.InitTouch
        var camera = new SceneObject("HardwareCameraMgr");
        camera.KeepAcrossScenes();
        camera.AddComponent<Manager.HardwareCameraManager>();
    }
}
