using Mox.Units.Npc;

namespace Mox.Manager;

// What a click on the world means, and the Use button where nothing has the ring. Whatever looks as if it were of use answers: the hero goes and uses it,
// or the player is told what it is.
partial class GatherMgr
{
    const string BreaksText = "3800002", OwnerText = "3800004", AbsentOwnerText = "3800010";

    /// <summary>Finds what the player has clicked, and lets it answer. Through a door of his own the hero goes.</summary>
    internal void UseAt(Vector2 screen)
    {
        if (Data.MainCamera is not { } eye || Data.myPlayerUnit is not { } me) return;
        if (DropMgr.Instance.OnGround.FirstOrDefault(item => item.HasSignAt(screen)) is { } named)
        {
            Fetch(named);
            return;
        }
        // A wall that stands before the furniture hides it, unless the wall has been lowered.
        SceneEntityTFInfo? built = null;
        if (Queries.Raycast(eye.ScreenRay(screen), eye.Far, 1 << LayerConstants.Furniture | 1 << LayerConstants.Building, out var hit))
        {
            built = _sceneEntityTransform.All.FirstOrDefault(entity => entity.entityTransform == hit.Collider.Transform);
            if (built is { entityType: Usable.Furniture })
            {
                if (WorldMapMgr.Instance.IsInNeighborHome()) TellOwner();
                else UseFromAfar(built.id);
                return;
            }
            if (BuildingDoor.With(hit.Collider) is { } door)
            {
                Doing.Wish(Deed.At(door.Behind(me), BuildingDoor.Step / 2, () => { }));
                return;
            }
        }
        if (Clickable.At(screen, eye, Clickables) is { } clicked) clicked.Answer();
        else if (built != null && MayBeChosen(built)) UseFromAfar(built.id);
    }

    /// <summary>The player has pressed the Use button, and nothing is of use.</summary>
    void SayWhatIsBeside()
    {
        if (Data.myPlayerUnit is { } me && Clickable.Beside(me, Things.Where(thing => thing.OnlyTells)) is { } thing) thing.Answer();
        else Doing.Wish(new Deed(_ => Refusal.Of(MessageConfig.NothingToUse), () => { }));
    }

    IEnumerable<Clickable> Clickables => [.. Things, .. Grass];

    IEnumerable<Clickable> Things => [.. Resources, .. Drops, .. Plates, .. Breakables, .. Scenery, .. Gates, .. Animals];

    IEnumerable<Clickable> Resources
    {
        get
        {
            foreach (var entity in _sceneEntityTransform.All)
                if (entity is { entityType: Usable.Resource, entityTransform: { } place } && place.Alive() && MayBeChosen(entity))
                    yield return Clickable.Of(place, () => GatherFromAfar(entity.id));
            foreach (var res in ResDicValues.Append(homePickBodyGather))
                if (res?._objTransform.OrNull() is { } place && res.Remark is { } remark) yield return Clickable.Telling(place, remark);
        }
    }

    static IEnumerable<Clickable> Drops =>
        DropMgr.Instance.OnGround.Select(item => Clickable.Of(item.itemObj!.Transform, () => Fetch(item)));

    /// <summary>Among foes the player means these.</summary>
    static IEnumerable<Clickable> Grass => FightManager.IsHunted ? [] : CutGrassMgr.Instance.Patches.Select(patch => Clickable.Of(patch, () => Cut(patch.Position)));

    /// <summary>The plates that carry away whoever stands on them.</summary>
    static IEnumerable<Clickable> Plates =>
        RoomMgr.Instance.Plates.Select(plate => new Clickable(plate.Middle, 0, plate.Radius, () => StepOn(plate.Middle)));

    static IEnumerable<Clickable> Breakables =>
        Scenes.FindAll<Share.BreakableObjects>().Where(thing => !thing.broken).Select(thing => Clickable.Telling(thing.Transform, () => GuiUtils.ShowNotice(BreaksText)));

    /// <summary>Rocks are everywhere, so among foes nothing is said about them.</summary>
    static IEnumerable<Clickable> Scenery => FightManager.IsHunted ? [] : Scenes.FindAll<Gather.Remark>().Where(thing => thing.Shows).Select(thing => thing.Look);

    static IEnumerable<Clickable> Gates =>
        Scenes.FindAll<Share.SceneDoorController>().Where(gate => gate.IsShut).Select(gate => Clickable.Telling(gate.Transform, gate.SayWhyShut));

    /// <summary>Those to whom the hero can't talk. A click may also just miss one, since they stroll about.</summary>
    static IEnumerable<Clickable> Animals =>
        GameMgr.Instance.NpcMgr.FindMgr.Where(npc => npc is { CanUseRes: true, generalCfg.CanChoose: false }).Select(npc => Clickable.Telling(npc.PlayerObj, npc.Greet));

    static void StepOn(Vector3 plate) => Doing.Wish(Deed.At(plate, 0.3f, () => { }));

    static void Cut(Vector3 patch)
    {
        if (CutGrassMgr.Instance.GetCutGrassSkillCfg() is not { CutGrassRadius: var reach }) return;
        Doing.Wish(new Deed(hero => BaseUnitUtils.GetXZDistance(hero.LocalPosition, patch) > reach * 0.8f ? new TooFar(patch) : FightManager.CanStrike ? null : new InAStroke(),
            () => FightManager.CutGrass(patch)));
    }

    /// <summary>Sends the hero to the loot, which comes to him when he is near. If his bag has no room for it, he is told so.</summary>
    static void Fetch(Mox.Loot.DroppedItem item) => Doing.Wish(new Deed(
        hero => !item.Lies ? Refusal.Plain : BaseUnitUtils.GetXZDistance(hero.LocalPosition, item.loot.Position) < item.Reach ? null : new TooFar(item.loot.Position),
        item.AskAsWished));

    /// <param name="name">If nobody of that name is here, it belongs to the neighbour whose home this is, or to somebody who has left.</param>
    internal static void TellOwner(string? name = null)
    {
        if (string.IsNullOrEmpty(name)) name = WorldMapMgr.Instance.GetNeighborName(Data.CurrentRaidId);
        if (name == "") GuiUtils.ShowNotice(AbsentOwnerText);
        else GuiUtils.ShowNotice(OwnerText, name);
    }
}
