using JqClient.Effect;

namespace JqClient;

// The effects on the unit. They belong to the effect manager; these lists only know them.
public partial class Unit
{
    /// <summary>All that play; those of the present action; those of the model's row; those that wait for a bone.</summary>
    public List<EffectData> EffectList = [], ActionEffectList = [], ModelEffectList = [], LoadCompleteAddEffect = [];
    /// <summary>Those that count toward <see cref="playEffectMax"/>. Without the list there is no cap.</summary>
    public List<EffectData>? canDestroyEffectList;

    internal void AddActionEffect(EffectData effect)
    {
        // An action that is no cast never clears the list.
        ActionEffectList.RemoveAll(static e => e.IsDestroy);
        ActionEffectList.Add(effect);
    }

    public void ClearActionEffect() => EndAll(ActionEffectList);
    public void ClearLoadEffect() => EndAll(LoadCompleteAddEffect);
    public void CheckCanDestroyEffectList() => canDestroyEffectList?.RemoveAll(static e => e.IsDestroy);

    static void EndAll(List<EffectData> effects)
    {
        foreach (var effect in effects) effect.DestroyNow = true;
        effects.Clear();
    }
}
