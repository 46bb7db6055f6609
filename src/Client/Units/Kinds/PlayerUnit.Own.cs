namespace Mox.Units;

// What only the player's own hero has: a light in dark scenes, and an arrow at his feet, which QuestCompass or a script shows and turns.
public partial class PlayerUnit
{
    public EffectData? NormalGuideDirection;
    JqPointLight? headLight;

    public void AddPlayerPointLight()
    {
        // The light is switched off while its values are set, since it takes them over only when it is switched on.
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

    void RenewGuideDirection()
    {
        if (NormalGuideDirection != null) EffectMgr.Instance.StopEffectAndSetCache(NormalGuideDirection);
        NormalGuideDirection = null;
        EffectMgr.Instance.PlayEffectNoAutoDestryAddCallBack(EffectConfig.NormalGuideDirection, Vector3.Zero, Pid, LoadGuideDirection, null, false);
    }

    public void LoadGuideDirection(object sender, object? args)
    {
        var arrow = (EffectData)sender;
        if (!CanUseRes)
        {
            EffectMgr.Instance.StopEffectAndSetCache(arrow);
            return;
        }
        NormalGuideDirection = arrow;
        arrow.SetEffectParent(PlayerObj);
        (arrow.LocalPosition, arrow.LocalEuler, arrow.LocalScale) = (Vector3.Zero, Vector3.Zero, Vector3.One);
        arrow.ShowEffect(false);
    }
}
