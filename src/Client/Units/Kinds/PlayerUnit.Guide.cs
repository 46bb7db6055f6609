using JqClient.Effect;

namespace Mox.Units;

// The arrow at the own hero's feet. It stays hidden until QuestCompass or a script shows and turns it.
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
