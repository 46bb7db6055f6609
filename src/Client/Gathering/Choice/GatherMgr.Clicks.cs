using Mox.GUI.HUD;

namespace Mox.Manager;

// What a click on the world does. Everything that looks useful answers: the hero goes there and uses it, or the player is told what it is.
partial class GatherMgr
{
    const string OwnerText = "3800004", AbsentOwnerText = "3800010", MasterText = "3800020", FallenText = "3800030", OwnPlanText = "3800023";

    /// <summary>What a click at that point of the screen means: the owner of the name or sign there, or else the frontmost thing.</summary>
    internal Clickable? MeantAt(Vector2 screen)
    {
        if (Data.MainCamera is not { } eye || Data.myPlayerUnit == null) return null;
        List<Clickable> all = [.. Everybody, .. Things, .. Home, .. Grass];
        var meant = all.Where(thing => thing.Sign.OrNull() is { ActiveInHierarchy: true, Transform.LocalPosition.Z: 0 } sign && ScreenArea.IsAt(screen, sign))
            .MinBy(thing => Vector3.Distance(eye.Transform.Position, thing.Foot)) ?? Clickable.At(screen, eye, all) ?? Clickable.At(screen, eye, [.. Fallen]);
        // A click on a basket means its contents.
        return meant is { OnlyTells: true, Unit: null } ? all.Find(thing => thing.Unit is GatherNpc && Vector3.Distance(thing.Foot, meant.Foot) < meant.Radius) ?? meant : meant;
    }

    /// <summary>Called when the player presses the Use button and there is nothing to use. He is told about the thing that the hero is facing.</summary>
    void SayWhatIsBeside()
    {
        if (Data.myPlayerUnit is { } me && MuteAt(me.LocalPosition + me.Forward * Lean) is { } thing) thing.Answer();
        else Doing.Wish(new Deed(_ => Refusal.NothingToUse, () => { }));
    }

    Clickable? MuteAt(Vector3 place)
    {
        return Clickable.Beside(place, [.. Everybody.Where(IsMute), .. Things.Where(IsMute), .. Home.Where(IsMute)]) ?? Clickable.Beside(place, Fallen);

        static bool IsMute(Clickable thing) => thing.OnlyTells;
    }

    IEnumerable<Clickable> Things => [.. Resources, .. Drops, .. Plates, .. Breakables, .. Scenery, .. Gates];

    /// <summary>The names and signs that stay over units and things.</summary>
    static IEnumerable<TargetPosition> Signs =>
        GuiMgr.Instance.centerAnchor.OrNull()?.Children.Select(sign => sign.Object.GetComponent<TargetPosition>()).OfType<TargetPosition>() ?? [];

    static IEnumerable<Clickable> Everybody
    {
        get
        {
            var plates = Signs.ToLookup(sign => sign.unit);
            return from unit in Data.playerUnits.GetUnits().Concat(GameMgr.Instance.NpcMgr.FindMgr).OfType<BaseUnit>()
                where unit is { CanUseRes: true, HitCollider.Enabled: true, HitBox.ActiveInHierarchy: true } && unit.Pid != Data.myId
                select new Clickable(unit.LocalPosition, unit.modelHeight, unit.HitCollider.Radius,
                    () => { if (!FightManager.Introduces(unit)) TouchPickMgr.Instance.OnHit(unit.HitBox.GetComponent<ColliderSource>()!); }, unit is BaseNpc { generalCfg.CanChoose: false } || IsOfOthers(unit))
                    { Picture = unit.PlayerObj, Unit = unit, Sign = plates[unit].FirstOrDefault()?.Object };
        }
    }

    /// <summary>Whether it is another player's dog or motorbike: the hero's own are among what he can use.</summary>
    static bool IsOfOthers(BaseUnit unit) => unit is PetUnit or VehicleUnit && Instance._sceneEntityTransform[(long)unit.Pid] == null;

    /// <summary>Other players' dead heroes. A click prefers the things that they have left.</summary>
    static IEnumerable<Clickable> Fallen => from unit in Data.playerUnits.GetUnits().OfType<PlayerUnit>()
        where unit is { IsDead: true, CanUseRes: true, State.IsMe: false }
        select Clickable.Telling(unit.PlayerObj, () => GuiUtils.ShowNotice(FallenText, unit.ClientData.Name));

    /// <summary>Everything built at home. An undamaged wall or roof only hides what is behind it, and a click on it says nothing.</summary>
    static IEnumerable<Clickable> Home
    {
        get
        {
            foreach (var placed in FurnitureAndBuildingMgr.Instance._allFurnitureAndBuildings.Values)
                if (placed is not BuildingFloor && placed.GetBuildingGO()?.Transform is { } model) yield return placed switch
                {
                    BuildingBlueprint drawing when WorldMapMgr.Instance.IsInNeighborHome() =>
                        new Clickable(model.Position, 0, GameConfig.GridLength, () => BuildingBlueprintMgr.HelpWith(drawing), IsHosts(drawing)),
                    BuildingBlueprint => new Clickable(model.Position, 0, GameConfig.GridLength, () => GuiUtils.ShowNotice(OwnPlanText), OnlyTells: true),
                    BuildingDoor { Opens: true } door => Clickable.Of(model, () => GoThrough(door)),
                    Furniture or BuildingDoor when IsHosts(placed) => Clickable.Telling(model, () => TellOwner()),
                    Building piece when !piece.CanOpt() || IsHosts(piece) => Clickable.Hiding(model),
                    _ => Clickable.Of(model, () => Instance.UseFromAfar(placed.GetGlobalId())),
                };
            foreach (var roof in Scenes.FindAll<Roof>()) if (roof.Model.OrNull() is { } tiles) yield return Clickable.Hiding(tiles.Transform);
        }
    }

    IEnumerable<Clickable> Resources
    {
        get
        {
            var plates = Signs.ToLookup(sign => sign.target);
            foreach (var entity in _sceneEntityTransform.All)
                if (entity is { entityType: Usable.Resource, entityTransform: { } place } && place.Alive() && MayBeChosen(entity))
                    yield return Clickable.Of(place, () => GatherFromAfar(FirstOfRemains(entity).id)) with { Sign = plates[place].FirstOrDefault()?.Object };
            foreach (var res in ResDicValues.Append(homePickBodyGather))
                if (res?._objTransform.OrNull() is { } place && res.Remark is { } remark) yield return Clickable.Telling(place, remark);
        }
    }

    /// <summary>Loot on the ground. A click on the sign over it counts as a click on the item.</summary>
    static IEnumerable<Clickable> Drops =>
        DropMgr.Instance.OnGround.Select(item => Clickable.Of(item.itemObj!.Transform, () => Fetch(item)) with { Sign = item.dropUI });

    /// <summary>Tall grass. While an enemy hunts the hero, a click there is meant for the enemy.</summary>
    static IEnumerable<Clickable> Grass => FightManager.IsHunted ? [] : CutGrassMgr.Instance.Uncut.Select(static patch =>
        WorldMapMgr.Instance.IsInNeighborHome() ? Clickable.Telling(patch, () => TellOwner()) : Clickable.Of(patch, () => Cut(patch.Position)));

    /// <summary>The plates that take a hero elsewhere when he steps on them.</summary>
    static IEnumerable<Clickable> Plates =>
        RoomMgr.Instance.Plates.Select(plate => new Clickable(plate.Middle, 0, plate.Radius, () => StepOn(plate.Middle)));

    static IEnumerable<Clickable> Breakables =>
        Share.BreakableObjects.Whole.Select(thing => Clickable.Of(thing.Transform, () => Break(thing)));

    /// <summary>Rocks and the like. They are everywhere, so clicks on them say nothing while enemies are hunting the hero.</summary>
    static IEnumerable<Clickable> Scenery => FightManager.IsHunted ? [] : Scenes.FindAll<Gather.Remark>().Select(thing => thing.Look);

    static IEnumerable<Clickable> Gates =>
        Scenes.FindAll<Share.SceneDoorController>().Where(gate => gate.IsShut).Select(gate => Clickable.Telling(gate.Transform, gate.SayWhyShut));

    static void GoThrough(BuildingDoor door)
    {
        const float Touch = 0.05f;
        if (Data.myPlayerUnit is not { } me) return;
        var step = door.StepThrough(me);
        Doing.Wish(new Deed(hero => door.Behind(hero, step) is var place && BaseUnitUtils.GetXZDistance(hero.LocalPosition, place) < Touch ? null : new TooFar(place), () => { }));
    }

    static void StepOn(Vector3 plate) => Doing.Wish(Deed.At(plate, 0.3f, () => { }));

    static void Break(Share.BreakableObjects thing) => Doing.Wish(new Deed(
        hero => !thing.Alive() || thing.broken ? Refusal.Plain
            : TooFar.ToReach(thing.Transform.Position, ArmsLength, hero) ?? (FightManager.CanStrike ? null : new MidAttack()),
        () => FightManager.StrikeAt(thing.Transform.Position)));

    static void Cut(Vector3 patch)
    {
        if (CutGrassMgr.Instance.GetCutGrassSkillCfg() is not { CutGrassRadius: var reach }) return;
        Doing.Wish(new Deed(hero => BaseUnitUtils.GetXZDistance(hero.LocalPosition, patch) > reach * 0.8f ? new TooFar(patch) : FightManager.CanStrike ? null : new MidAttack(),
            () => FightManager.StrikeAt(patch)));
    }

    /// <summary>Sends the hero to the loot, which comes to him when he is near. If his bag has no room for it, he is told so.</summary>
    static void Fetch(Mox.Loot.DroppedItem item) => Doing.Wish(new Deed(
        hero => item.Lies ? TooFar.ToReach(item.loot.Position, item.Reach, hero) : Refusal.Plain, item.AskAsWished));

    /// <param name="name">The owner. If nobody of that name is here, the thing belongs to the neighbour who lives here, or to somebody who has left.</param>
    internal static void TellOwner(string? name = null, string text = OwnerText)
    {
        if (string.IsNullOrEmpty(name)) name = WorldMapMgr.Instance.GetNeighborName(Data.CurrentRaidId);
        if (name == "") GuiUtils.ShowNotice(AbsentOwnerText);
        else GuiUtils.ShowNotice(text, name);
    }
}
