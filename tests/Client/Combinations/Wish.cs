using Nerrin.Client.Tests.Gathering;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Combinations;

/// <summary>A column of the table: a key, a click or an event that comes upon the hero.</summary>
/// <param name="Brings">What shows that the wish has been granted, as <see cref="Sight"/> names it: any of these words.</param>
/// <param name="Needs">Whether there is anything to which the wish could refer. If not, it may go unanswered.</param>
sealed record Wish(string Name, Action<PlayedGame> Do, string Brings = "", Func<bool>? Needs = null, string Costs = "", bool IsEvent = false)
{
    const string Work = "Gathering Errand Digging Dialog Crate Chest Workbench Pet Motor Resting rides";

    /// <summary>Escape ends one of these, or asks whether to leave.</summary>
    const string Ends = "MessageBox Errand Gathering Digging SkillUse Resting";

    public static readonly Wish[] All =
    [
        Hold(Key.W, "walks") with { Name = "W A S D" },
        Tap(Key.Space, "Striking strikes"), Hold(Key.Space, "Striking strikes"),
        Tap('1', "SkillUse strikes"), Hold('1', "SkillUse strikes"), Tap('2', "SkillUse strikes"), Tap('3', "SkillUse strikes"),
        Tap('4', "SkillUse strikes"), Tap('5', "SkillUse strikes"),
        Tap(Key.Tab, "means", () => Mox.Engine.FightManager.IsInFight), Tap(Key.C, "sneaks"),
        Tap(Key.I, "Bag"), Tap(Key.K, "Recipes"), Tap(Key.Q, "carries") with { Costs = "1 of 1701" }, Tap(Key.X, "wields"), Tap(Key.T, "AutoPlay"),
        Tap(Key.E, Work, () => HasRing), Hold(Key.E, Work, () => HasRing), Tap(Key.F), Tap(Key.R),
        Tap(Key.G, "Shop"), Tap(Key.M, "map"), Tap(Key.Enter, "ChatWindow"), Tap(Key.B, "BuildList"), Tap(Key.F11),
        Tap(Key.Escape, Ends), Twice(Key.Escape, Ends), Twice(Key.I, "Bag"), Twice(Key.E, Work), Twice(Key.T, "AutoPlay"),
        Click("a bush", () => Thing("Berry bush")), Click("a crate", () => Thing("Old Bert's tools")),
        Click("Old Bert", () => Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[101u]?.Value?.LocalPosition + Vector3.UnitY),
        Click("the dog", () => Data.GetPlayerPet(Data.myId)?.LocalPosition + Vector3.UnitY * 0.3f),
        Click("the motorbike", () => Data.GetPlayerUnit((ulong)VehicleManager.Instance.GetVehicleByDBId(1)!.actorId)?.LocalPosition + Vector3.UnitY * 0.6f),
        Click("the ground", () => Hero.LocalPosition + new Vector3(1.5f, 0, -1.5f)) with { Brings = "" },

        new("the line is cut", game => game.LogInAgain(), IsEvent: true),
        new("the game is closed", game => { game.Restart(); game.WalkIn(); }, "place", IsEvent: true),
    ];

    public override string ToString() => Name;

    static bool HasRing => GatherMgr.Instance is { } all
        && (all.CurrentGatherId | all.CurrentOptFurnitureId | all.CurrentOptBuildingId) != 0 | (all.CurrentPetId | all.CurrentVehicleId | all.CurrentNPCId) != 0;

    static string NameOf(Key key) => key is >= (Key)'1' and <= (Key)'5' ? $"{(char)key}" : $"{key}";

    static Wish Tap(char key, string brings) => Tap((Key)key, brings);
    static Wish Hold(char key, string brings) => Hold((Key)key, brings);
    static Wish Tap(Key key, string brings = "", Func<bool>? needs = null) => new(NameOf(key), game => game.Press(key), brings, needs);
    static Wish Hold(Key key, string brings, Func<bool>? needs = null) => new($"{NameOf(key)} held", game => game.Hold(key, 0.6), brings, needs);

    static Wish Twice(Key key, string brings) => new($"{NameOf(key)} twice", game =>
    {
        game.Press(key);
        game.Play(0.1);
        game.Press(key);
    }, brings, () => false);

    static Wish Click(string what, Func<Vector3?> place) => new($"a click on {what}", game => game.Click(OnScreen(place()!.Value)), Work, () => place() is { } at && IsInSight(at));

    static Vector3? Thing(string name) =>
        GatherMgr.Instance.ResDicValues.FirstOrDefault(res => res.resource.Row?.Name == name && res.CanOpt())?._objTransform?.Position + Vector3.UnitY * 0.4f;

    static bool IsInSight(Vector3 place) => OnScreen(place) is var at && at.X > 0 && at.Y > 0 && at.X < Screen.Width && at.Y < Screen.Height && WidgetEvents.Hit(at) == null;
}
