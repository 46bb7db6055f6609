using Mox.Effect;

namespace Mox.Units;

public partial class PlayerUnit
{
    JqPointLight? headLight;

    /// <summary>In a dark scene a light moves with the own hero.</summary>
    public void AddPlayerPointLight()
    {
        // The light is switched off while its values are set, and joins the scene's lights with the new ones when it is switched on.
        headLight.OrNull()?.Object.SetActive(false);
        if (!PlayerObj.Alive() || GameMgr.Instance.lightSettings.OrNull() is not { UseHeroHeadLight: true } settings) return;
        if (!headLight.Alive())
        {
            var holder = new SceneObject("headLightObj");
            holder.SetActive(false);
            holder.Transform.SetParent(PlayerObj, keepWorld: false);
            headLight = holder.AddComponent<JqPointLight>();
        }
        headLight.Transform.LocalPosition = new Vector3(0, settings.HeadLightHight, 0);
        (headLight.Range, headLight.Intensity, headLight.color) = (settings.HeadLightRange, settings.HeadLightIntensity, settings.HeadLightColor);
        headLight.Priority = JqPointLight.Jq_LightPriorityType.VeryHigh;
        headLight.Object.SetActive(true);
    }
}
