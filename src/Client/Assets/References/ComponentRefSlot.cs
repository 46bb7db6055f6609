namespace Mox.Engine;

/// <summary>
/// Loads the detached assets that a scene needs from its start, and announces when all of them are there. Then it destroys itself and the references.
/// </summary>
public sealed class ComponentRefSlot : Component
{
    public ComponentRef?[]? compRefs;

    List<AnimationPlayer>? aniList;

    IEnumerable<ComponentRef> References => (compRefs ?? []).OfType<ComponentRef>().Where(reference => reference.Alive());

    public override void Awake() => EventConstants.START_UP_SCENE_DONE.Listen(DelayPlayAnimations);

    public void RebuildRefs()
    {
        if (compRefs == null) return;
        aniList = [];
        foreach (var reference in References)
        {
            if (reference.GetComponent<AnimationPlayer>() is { PlayAutomatically: true } player) aniList.Add(player);
            reference.RebuildRef(0);
        }
    }

    public void DelayPlayAnimations(Message? msg)
    {
        // The routine ends with this object, so that it can't report the next scene as complete.
        if (aniList != null) StartRoutine(PlayAnimations());
        else Announce("after ComponentRefSlot.DelayPlayAnimations aniList null");
    }

    public IEnumerator PlayAnimations()
    {
        foreach (var reference in References)
        {
            while (!reference.IsLoadingDone) yield return null;
            reference.DestroyNow();
        }
        // Starts the animations that should have played from the beginning of the scene, but whose clips weren't loaded then.
        foreach (var player in aniList ?? [])
            if (player.OrNull()?.Default is { } clip) player.Play(clip.Name);
        if (Scenes.FindAll<Scene.LightSettings>() is [var lights, ..]) lights.Enabled = true;
        Announce("after ComponentRefSlot.PlayAnimations");
        if (RaidConfig.GetConfig(Data.CurrentRaidId) is { } raid) MoxMain.Instance.NoticeServerLoadComplete(raid.SceneId, 0);
        DestroyNow();
    }

    static void Announce(string step)
    {
        EventConstants.PLAYER_AND_SCENE_LOADED.Send();
        TimeUtils.LogDuringTime(step);
    }
}
