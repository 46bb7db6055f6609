namespace Mox.Units.Npc;

/// <summary>The actions of an NPC who stays where he is: he appears, does something now and then, and reacts to a tap.</summary>
public sealed class NpcAction : Component
{
    public enum ActionType { AppearAction, FunAction, ResponseAction }

    const float FADE_IN_TIME = 0.2f, BlendTime = 0.1f, ShortestBreak = 8, LongestBreak = 12;

    BaseNpc npc = null!;
    uint[] actions = [0, 0, 0];

    [NotData] public bool canResponse;

    public event ZrEvent.OnEvent<ActionType>? OnAppear, OnAppearDone;

    /// <param name="actions">The action for each <see cref="ActionType"/>; 0 for none.</param>
    public void OnStart(BaseNpc npc, uint[] actions)
    {
        this.npc = npc;
        this.actions = actions;
        StartRoutine(InitNPC());
    }

    /// <summary>Plays an action. Returns how many seconds it takes; 0 if the NPC has none of that type.</summary>
    public float Play(ActionType type)
    {
        var id = actions[(int)type];
        // An NPC who has just been removed no longer has animations, but this component lasts until the end of the frame.
        if (id == 0 || npc.IsDestroy) return 0;
        npc.AnimationControl.Play(id, false, BlendTime, false, false);
        return npc.AnimationControl.GetAnimationTime(id);
    }

    IEnumerator InitNPC()
    {
        var appearance = Play(ActionType.AppearAction);
        OnAppear?.Invoke(this, new() { data = ActionType.AppearAction });
        if (appearance > 0) yield return new WaitSeconds(appearance);
        else if (npc is not GatherNpc { cfg.ActiveVehicleId: not 0 }) yield return new WaitSeconds(FADE_IN_TIME);
        npc.SpawnActionComplete();
        OnAppearDone?.Invoke(this, new() { data = ActionType.AppearAction });
        canResponse = true;
        while (actions[(int)ActionType.FunAction] != 0)
            yield return new WaitSeconds(Play(ActionType.FunAction) + Chance.Between(ShortestBreak, LongestBreak));
    }
}
