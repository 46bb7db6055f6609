using JqClient.Effect;

namespace Mox.Units;

// An arrow at the own hero's feet. It waits hidden, for QuestCompass or a script to show and turn it.
partial class PlayerUnit
{
    public EffectData? NormalGuideDirection;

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
