namespace JqClient;

// The effects on the unit. The effect manager owns them; these lists only refer to them.
public partial class Unit
{
    /// <summary>All effects on the unit, those of its current action, those that belong to its model, and those waiting for the model to load.</summary>
    public List<EffectData> EffectList = [], ActionEffectList = [], ModelEffectList = [], LoadCompleteAddEffect = [];
    /// <summary>The effects that count towards <see cref="playEffectMax"/>. Null for a unit without such a limit.</summary>
    public List<EffectData>? canDestroyEffectList;

    internal void AddActionEffect(EffectData effect)
    {
        // Effects that have ended are removed here. Only the end of a cast clears this list, but other actions have effects too.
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
