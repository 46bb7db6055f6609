namespace Mox.Manager;

// What E and the Use button do in the world, when no window takes the press: this list decides, unless the hero is riding.
partial class GatherMgr
{
    /// <summary>How many metres the hero can reach, for things that have no range of their own.</summary>
    internal const float ArmsLength = 1.2f;
    const float BarrelRadius = 0.5f, LootRadius = 0.8f;
    /// <summary>By how much the ring is larger than a plate, since it would hide the signs on it.</summary>
    const float RimOfPlate = 0.2f;

    /// <summary>
    /// The first entry within reach has the ring and its icon on the button, and is what E uses. On the motorbike, E gets off instead. If there is nothing to use, E
    /// says what is there.
    /// </summary>
    IEnumerable<SceneEntityTFInfo?> Uses(PlayerUnit me, Vector3 at)
    {
        // Of several things the nearest counts, measured from a point a little in front of him.
        var before = at + me.Forward * Lean;
        // Something that the player has sent the hero to, or has told him to work on until nothing is left.
        yield return Wished;
        // While the player holds the button, the hero goes on to the next bush, and doesn't start talking to people who stand nearer. But things
        // that he has lost come first here, too.
        if (IsPressingGatherBtn)
        {
            yield return Nearest(thing => thing.entityType == Usable.Resource && IsAskedFor(thing)) ?? Nearest(thing => thing.entityType == Usable.Resource);
            yield break;
        }
        // Something that the player has clicked, until the hero walks on.
        yield return Nearest(thing => isClicked && thing == CurrentOptEntityInfo);
        // The person named by the goal, things that a quest wants the hero to work on, and things that he lost when he died.
        yield return Nearest(IsAskedFor);
        // Loot that doesn't come by itself, and things that somebody has dropped.
        yield return Loot(ArmsLength + LootRadius);
        // Bushes, trees and crates; people; furniture; damaged walls; the motorbike; the dog waiting at its house; loot that is as far away as a click would reach.
        yield return new[] { Nearest(thing => !IsCompanion(thing) && !IsEmptied(thing)), Loot(GameConfig.MaxPickLootDistance) }.OfType<SceneEntityTFInfo>()
            .MinBy(thing => BaseUnitUtils.GetXZDistance(before, thing.entityTransform!.Position));
        // The blueprint of a friend, in his home.
        yield return WorldMapMgr.Instance.IsInNeighborHome() && BuildingBlueprintMgr.Instance.GetCurBuildBlueprint() is { } drawing && !IsHosts(drawing)
            && drawing.GetBuildingGO()?.Transform is { } plan && BaseUnitUtils.GetXZDistance(at, drawing.PlaceNear(at)) < BuildingBlueprint.Reach ? Spot(plan, "Mallet", () => BuildingBlueprintMgr.HelpWith(drawing)) : null;
        // A plate that takes the hero elsewhere.
        yield return RoomMgr.Instance.Plates.FirstOrDefault(plate => IsAtHand(plate.Middle, ArmsLength + plate.Radius)) is { Place: { } place, Middle: var middle, Radius: var radius }
            ? Spot(place, "Hand", () => StepOn(middle), radius + RimOfPlate) : null;
        // A barrel or crate that a blow breaks.
        yield return BreakableObjects.Whole.FirstOrDefault(thing => IsAtHand(thing.Transform.Position, ArmsLength + BarrelRadius)) is { } barrel
            ? Spot(barrel.Transform, "Sword", () => Break(barrel)) : null;
        // The dog that is following him, but only if he faces it, since it is always near.
        yield return Nearest(thing => IsAhead(me, thing.entityTransform!.Position));
        // Tall grass, unless an enemy is hunting the hero.
        yield return !FightManager.IsHunted && CutGrassMgr.Instance.PatchAtHand(at) is { } grass ? Spot(grass, "Grass", () => Cut(grass.Position)) : null;
        // An empty box, so that the player is told that nothing is left.
        yield return Nearest(IsEmptied);

        SceneEntityTFInfo? Nearest(Predicate<SceneEntityTFInfo> isMeant) =>
            _sceneEntityTransform.Nearest(at, before, thing => isMeant(thing) && Counts(thing) && Room.CanReach(at, thing.entityTransform!.Position)) is { } thing ? FirstOfRemains(thing) : null;
        SceneEntityTFInfo? Loot(float within) => DropMgr.Instance.OnGround.Where(item => IsAtHand(item.loot.Position, within) && item.Waits)
            .MinBy(item => BaseUnitUtils.GetXZDistance(before, item.loot.Position)) is { } loot ? Spot(loot.itemObj!.Transform, "Hand", () => Fetch(loot)) : null;
        bool IsAtHand(Vector3 thing, float within) => BaseUnitUtils.GetXZDistance(at, thing) < within && Room.CanReach(at, thing);
    }

    /// <summary>
    /// Call this when the Use button is pressed and released. The hero goes on gathering as long as the button is held; anything else is used once.
    /// </summary>
    /// <returns>Whether the hero is gathering, or will as soon as he comes to something.</returns>
    public bool HoldUse(bool down)
    {
        // The hero may have come to something since the last check.
        if (down && CurrentOptEntityInfo == null && Data.myPlayerUnit is { CanUseRes: true } me) CheckOpt(me.LocalPosition);
        IsPressingGatherBtn = down;
        if (!down || Wished != null) return IsPressingGatherBtn;
        if (CurrentGatherId != 0) Doing.WishOn(new Gathering(CurrentGatherId, untilEmpty: false), press);
        else UseChosen();
        return IsPressingGatherBtn;
    }

    void UseChosen()
    {
        if (showsRiding) Doing.Wish(new Deed(_ => null, () => EventConstants.BC_MESSAGE_CLICK_OBJ.Send(), whileRiding: true));
        else if (CurrentOptEntityInfo is not { } thing) SayWhatIsBeside();
        else if (thing.use is { } use) use();
        // A player who taps E to get through a conversation doesn't want to start it again.
        else if (thing.entityType == Usable.Person && Sight.ReadsOn(KeyTwin.Acting)) return;
        else UseFromAfar(thing.id);
    }

    /// <summary>In a fight E doesn't open the dog's pack, since the hero couldn't attack behind that window. A click still opens it.</summary>
    static bool Counts(SceneEntityTFInfo thing) => MayBeChosen(thing) && !(thing.entityType == Usable.Pet && FightManager.IsHunted);

    static bool IsAskedFor(SceneEntityTFInfo thing) => thing.entityType switch
    {
        Usable.Resource => Instance.GetGatherResByGlobalId((int)thing.id) is { HoldsLostThings: true },
        Usable.Person => Data.GetUnit((ulong)thing.id) is TargetNpc || Data.GetUnit((ulong)thing.id) is BaseUnit { ClientData.SubType: var who }
            && Controller.GuideController.Instance.GetCurrentGuideData() is { guideType: GoalKind.Talk } goal && goal.configId == who,
        _ => false,
    };

    static bool IsEmptied(SceneEntityTFInfo thing) => thing.entityType == Usable.Resource && Instance.GetGatherResByGlobalId((int)thing.id)?.IsEmptied == true;

    static bool IsCompanion(SceneEntityTFInfo thing) => thing.entityType == Usable.Pet && Data.GetUnit((ulong)thing.id) is not PetUnit { StaysAtHouse: true };

    static bool IsAhead(BaseUnit me, Vector3 place)
    {
        const float WidestAngle = 50;
        return MathF.Abs(Angles.Turn(Angles.Heading(me.Forward), Angles.Heading(place - me.LocalPosition))) < WidestAngle;
    }

    /// <summary>Makes an entry for something that has its own action.</summary>
    static SceneEntityTFInfo Spot(Transform place, string icon, Action use, float ringRadius = 1) =>
        new() { entityType = Usable.Spot, entityTransform = place, icon = icon, use = use, ringRadius = ringRadius };
}
