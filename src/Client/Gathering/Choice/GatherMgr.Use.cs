namespace Mox.Manager;

// What E, and the Use button, mean in the world behind all windows: this list decides it, unless the hero rides.
partial class GatherMgr
{
    /// <summary>How many metres beside him the hero reaches what has no range of its own.</summary>
    internal const float ArmsLength = 1.2f;
    const float BarrelRadius = 0.5f, LootRadius = 0.8f;
    /// <summary>The ring lies around a plate by so much, since it would hide the signs on it.</summary>
    const float RimOfPlate = 0.2f;

    /// <summary>
    /// What is first here, and within reach, has the ring, shows its icon on the button, and is used. On the motorbike E gets off instead; where there is nothing
    /// of use, it says what stands there.
    /// </summary>
    IEnumerable<SceneEntityTFInfo?> Uses(PlayerUnit me, Vector3 at)
    {
        // Of several things it is the nearest, counted from a point a little before him.
        var before = at + me.Forward * Lean;
        // What the player has sent the hero to, or lets him work on until nothing is left.
        yield return Wished;
        // While the button is held, the hero goes on to the next bush, and doesn't begin to talk to people who stand nearer. But what he
        // has lost comes first here, too.
        if (IsPressingGatherBtn)
        {
            yield return Nearest(thing => thing.entityType == Usable.Resource && IsAskedFor(thing)) ?? Nearest(thing => thing.entityType == Usable.Resource);
            yield break;
        }
        // What the player has clicked, until the hero walks on.
        yield return Nearest(thing => isClicked && thing == CurrentOptEntityInfo);
        // The person whom the goal names, what a quest wants the hero to work on, and what the hero has lost where he died.
        yield return Nearest(IsAskedFor);
        // Loot that doesn't come by itself, and what somebody has laid down.
        yield return Loot(ArmsLength + LootRadius);
        // Bushes, trees and crates; people; furniture; damaged walls; the motorbike; the dog that waits at its house; loot from as far as a click takes it.
        yield return new[] { Nearest(thing => !IsCompanion(thing) && !IsEmptied(thing)), Loot(GameConfig.MaxPickLootDistance) }.OfType<SceneEntityTFInfo>()
            .MinBy(thing => BaseUnitUtils.GetXZDistance(before, thing.entityTransform!.Position));
        // The blueprint of a friend whom he visits.
        yield return WorldMapMgr.Instance.IsInNeighborHome() && BuildingBlueprintMgr.Instance.GetCurBuildBlueprint() is { } drawing && !IsHosts(drawing)
            && drawing.GetBuildingGO()?.Transform is { } plan && BaseUnitUtils.GetXZDistance(at, drawing.PlaceNear(at)) < BuildingBlueprint.Reach ? Spot(plan, "Mallet", () => BuildingBlueprintMgr.HelpWith(drawing)) : null;
        // A plate that carries the hero away.
        yield return RoomMgr.Instance.Plates.FirstOrDefault(plate => IsAtHand(plate.Middle, plate.Radius)) is { Place: { } place, Middle: var middle, Radius: var radius }
            ? Spot(place, "Hand", () => StepOn(middle), radius + RimOfPlate) : null;
        // A barrel or crate that a blow breaks.
        yield return BreakableObjects.Whole.FirstOrDefault(thing => IsAtHand(thing.Transform.Position, BarrelRadius)) is { } barrel
            ? Spot(barrel.Transform, "Sword", () => Break(barrel)) : null;
        // The dog that goes with him, if he faces it, since it is always near.
        yield return Nearest(thing => IsAhead(me, thing.entityTransform!.Position));
        // Tall grass, unless an enemy is after the hero.
        yield return !FightManager.IsHunted && CutGrassMgr.Instance.PatchAtHand(at) is { } grass ? Spot(grass, "Grass", () => Cut(grass.Position)) : null;
        // A box of which nothing is left, which the player is told.
        yield return Nearest(IsEmptied);

        SceneEntityTFInfo? Nearest(Predicate<SceneEntityTFInfo> isMeant) =>
            _sceneEntityTransform.Nearest(at, before, thing => isMeant(thing) && Counts(thing)) is { } thing ? FirstOfRemains(thing) : null;
        SceneEntityTFInfo? Loot(float within) => DropMgr.Instance.OnGround.Where(item => BaseUnitUtils.GetXZDistance(at, item.loot.Position) < within && item.Waits)
            .MinBy(item => BaseUnitUtils.GetXZDistance(before, item.loot.Position)) is { } loot ? Spot(loot.itemObj!.Transform, "Hand", () => Fetch(loot)) : null;
        bool IsAtHand(Vector3 thing, float radius = 0) => BaseUnitUtils.GetXZDistance(at, thing) < ArmsLength + radius;
    }

    /// <summary>
    /// To be called when the Use button is pressed and released. What can be gathered is gathered as long as the button is held; anything else is used once.
    /// </summary>
    /// <returns>Whether he gathers, or will as soon as he comes to something.</returns>
    public bool HoldUse(bool down)
    {
        // The hero may have come to something since the last look.
        if (down && CurrentOptEntityInfo == null && Data.myPlayerUnit is { CanUseRes: true } me) CheckOpt(me.LocalPosition);
        IsPressingGatherBtn = down && !showsRiding && CurrentOptEntityInfo is not { entityType: not Usable.Resource };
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
        // Who taps E on through a talk doesn't mean to begin it anew.
        else if (thing.entityType == Usable.Person && Sight.ReadsOn(KeyTwin.Acting)) return;
        else UseFromAfar(thing.id);
    }

    static bool Counts(SceneEntityTFInfo thing) => MayBeChosen(thing) && thing.entityType switch
    {
        Usable.Furniture => Data.myPlayerUnit is not { } me || !Room.IsWallBetween(me.LocalPosition, thing.entityTransform!.Position),
        // In a fight E doesn't open the dog's pack, since the hero couldn't strike behind that window. A click still opens it.
        Usable.Pet => !FightManager.IsHunted,
        _ => true,
    };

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

    /// <summary>Something that brings along what the hero does with it.</summary>
    static SceneEntityTFInfo Spot(Transform place, string icon, Action use, float ringRadius = 1) =>
        new() { entityType = Usable.Spot, entityTransform = place, icon = icon, use = use, ringRadius = ringRadius };
}
