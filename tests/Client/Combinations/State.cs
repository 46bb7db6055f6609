/*
 * Lists the situations in which each wish or event is tried, and tells whether one of them still
 * holds. Row runs Begin, waits until Lasts is true and hands the state to Cell, which plays the
 * wish and reads Lasts again to find out whether the hero was interrupted. Does and Shows are what
 * Lasts checks; Place decides where Row starts the account, and GoesOn what Cell expects after a
 * wish that leads back. The helpers that Begin calls are in the other half of this record.
 */
using Mox.Engine;
using Nerrin.Client.Tests.Gathering;

namespace Nerrin.Client.Tests.Combinations;

/// <summary>A row of the table: what the hero is doing when a wish or an event comes.</summary>
/// <param name="Begin">Gets a hero who has just arrived into this state.</param>
/// <param name="Does">The activity that is going on; a wish that is refused leaves it alone.</param>
/// <param name="Shows">The window that is open, or whatever else the player sees; a key that does nothing there leaves it alone.</param>
/// <param name="Place">The raid in which this happens; 0 for the hero's home.</param>
/// <param name="GoesOn">Whether the hero goes on with it when he is back, whatever took him out of the place.</param>
sealed partial record State(string Name, Action<PlayedGame> Begin, Type? Does = null, string? Shows = null, uint Place = 0, bool GoesOn = false)
{
    /// <summary>
    /// These are raids for Place, and Hollow and Creek are also destinations. A row that travels
    /// there itself, such as "entering a field", keeps Place at 0 because it has to begin at home.
    /// If the hero is still away after the wish, Row ends that game instead of tidying it, and the
    /// next wish starts with a new account.
    /// </summary>
    const uint Garden = 23005201, Hollow = 23000201, Creek = 23000104;
    /// <summary>
    /// A digit key has the code of its character, so '1' is 49. One is held down to aim; Five is
    /// pressed once, and the row then waits 3.4 until the hero is conjuring.
    /// </summary>
    const Key One = (Key)'1', Five = (Key)'5';

    /// <summary>
    /// Row may run the same Begin many times in one game, with only Tidy in between, so it has to
    /// work on an account that earlier wishes have changed. Order within a Begin matters: "under
    /// attack and weak" reads the hero's health after the blow, so with 140 left it does 95 of harm
    /// and leaves 45. A new row should name an activity or something visible if it has one. With
    /// neither, as in "standing", Row doesn't wait for the state and Cell can't notice that it was
    /// interrupted.
    /// </summary>
    public static readonly State[] All =
    [
        new("standing", _ => { }),
        new("walking", game => Keep(game, Key.W), typeof(Walking)),
        new("on an errand", GoToBert, typeof(Errand), GoesOn: true),
        new("gathering by a click", game => { GoToTrees(game); Click(game, "Tree"); }, typeof(Mox.Engine.Gathering), GoesOn: true),
        new("gathering by E", game => { GoToTrees(game); game.Approach("Tree"); Keep(game, Key.E); }, typeof(Mox.Engine.Gathering)),
        new("opening a crate", game => { game.Approach(Crate); Keep(game, Key.E); }, typeof(Mox.Engine.Gathering)),
        new("holding Space", game => Keep(game, Key.Space), typeof(Striking)),
        new("on Auto", game => game.Press(Key.T), typeof(AutoPlay), GoesOn: true),
        new("aiming", game => Keep(game, One), typeof(SkillUse)),
        new("calling down fire", game => { game.Press(Five); game.Play(3.4); }, typeof(Conjuring)),
        new("riding", Ride, Shows: "rides"),
        new("in bed", Sleep, typeof(Resting)),
        new("sneaking", game => game.Press(Key.C), Shows: "sneaks", GoesOn: true),
        new("under a draught", game => Drink(game, 1601), Shows: "is under 602", GoesOn: true),
        new("a wolf", game => Drink(game, 1603), Shows: "is under 604", GoesOn: true),

        new("in a dialogue", game => GuiUtils.ShowDialog(52021), Shows: "Dialog"),
        new("shown where to build", game => { GuiUtils.ShowDialog(52012); game.Play(1.5); }),
        new("at a choice", game => { game.TalkTo(Bert); game.ReadOn(); }, Shows: "Dialog", GoesOn: true),
        new("at a crate", game => OpenCrate(game), Shows: "Crate"),
        new("at a chest", game => Open(game, Chest, 11, -7.6f), Shows: "Chest"),
        new("in the bag", game => game.Press(Key.I), Shows: "Bag"),
        new("in the recipes", game => game.Press(Key.K), Shows: "Recipes"),
        new("in the shop", game => game.Press(Key.G), Shows: "Shop"),
        new("on the map", game => game.Press(Key.M), Shows: "WorldHud"),
        new("travelling on the map", March, Shows: "WorldHud"),
        new("in the chat", game => game.Press(Key.Enter), Shows: "ChatWindow"),
        new("typing a message", game => { game.Press(Key.Enter); game.Type("hel"); }, Shows: "ChatWindow"),
        new("told something", game => { game.Play(5); GuiUtils.ShowNotice("3500002"); game.Play(0.3); }),
        new("reading a notice", game => Mox.Controller.GuideController.Instance.ShowMessage("1000266", "1001854"), Shows: "MessageBox"),
        new("asked about quitting", game => { game.Press(Key.Escape); game.Play(0.5); }, Shows: "MessageBox"),
        new("asked about logging out", game => { PanelManager.CheckShow(Mox.GUI.PanelId.SYSTEMSETTING); game.Click("Settings/LogOut"); game.Play(0.6); }, Shows: "MessageBox"),
        new("in a lesson", Learn),
        new("at the dog's pack", game => { game.StandAt(new(3, 0, -11)); game.Play(2); game.WalkToPet(); game.Press(Key.E); }, Shows: "Pet"),
        new("at the workbench while it works", Make, Shows: "Workbench"),
        new("at the motorbike's window", game => { game.StandAt(new(-2.6f, 0, -2.6f)); game.WalkToVehicle(); game.Press(Key.E); }, Shows: "Motor"),

        new("building", Build, Shows: "BuildList", GoesOn: true),
        new("holding a floor over the well", game => TakeFloor(game, 7.9f, -5.3f), Shows: "BuildList"),
        new("holding furniture", TakeBasket, Shows: "BuildList"),
        new("with a piece selected", game => { TakeFloor(game, 9, -9); game.Drop(); }, Shows: "BuildMenu"),
        new("moving a piece", game => { TakeFloor(game, 7, -9); game.Drop(); game.Play(1); MoveFloor(game, 7, -9); }, Shows: "BuildList"),

        new("just closed the bag with I", game => OpenAndClose(game, Key.I, Key.I)),
        new("just closed the bag with Escape", game => OpenAndClose(game, Key.I, Key.Escape)),
        new("just closed the bag with its cross", game => { OpenAndClose(game, Key.I); game.Click("Bag/Close"); }),
        new("just closed a crate with Escape", game => { OpenCrate(game); game.Press(Key.Escape); }),
        new("just closed a crate with E", game => { OpenCrate(game); game.Press(Key.E); }),
        new("just after a dialogue", game => { GuiUtils.ShowDialog(52021); game.Find("Dialog"); game.ReadOn(); }),

        new("entering a field", game => game.TravelTo(Hollow), Shows: "place"),
        new("in the wild", _ => { }, Place: Hollow),
        new("digging", Dig, typeof(Digging), Place: Hollow, GoesOn: true),
        new("waiting on Auto", game => { game.Pacify(); game.Press(Key.T); }, typeof(AutoPlay), Place: Hollow, GoesOn: true),
        new("with an enemy selected", ChooseFromAfar, Place: Hollow),
        new("under attack", BeStruck, Place: Hollow),
        new("under attack and weak", game => { BeStruck(game); Hurt(game, Hero.ClientData.Hp - 45); }, Place: Hollow),
        new("under attack while aiming", game => { BeStruck(game); Keep(game, One); }, typeof(SkillUse), Place: Hollow),
        new("under attack on Auto", game => { BeStruck(game); game.Press(Key.T); }, typeof(AutoPlay), Place: Hollow, GoesOn: true),
        new("fighting", game => { BeStruck(game); Keep(game, Key.Space); }, typeof(Striking), Place: Hollow),
        new("in the bag during a fight", game => { BeStruck(game); game.Press(Key.I); }, Shows: "Bag", Place: Hollow),
        new("thrown out of the bag by a blow", game => { OpenAndClose(game, Key.I); BeStruck(game); }, Place: Hollow),
        new("calling down fire in a fight", game => { BeStruck(game); game.Press(Five); game.Play(3.4); }, typeof(Conjuring), Place: Hollow),
        new("dead", game => Hurt(game, 1000), Shows: "Death", Place: Hollow),

        new("among players", _ => { }, Place: Creek),
        new("striking among players", game => Keep(game, Key.Space), typeof(Striking), Place: Creek),
        new("on Auto among players", game => game.Press(Key.T), typeof(AutoPlay), Place: Creek, GoesOn: true),
        new("aiming among players", game => Keep(game, One), typeof(SkillUse), Place: Creek),
        new("gathering among players", game => { GoTo(game, "Tree"); game.Approach("Tree"); Keep(game, Key.E); }, typeof(Mox.Engine.Gathering), Place: Creek),
        new("at a crate among players", game => { GoTo(game, "Forgotten supplies"); OpenCrate(game, "Forgotten supplies"); }, Shows: "Crate", Place: Creek),
        new("riding among players", game => { Ride(game); game.TravelTo(Creek); }, Shows: "rides"),
        new("in a cutscene", game => { Cutscene.Play("garden"); game.Play(0.5); }, Shows: "film", Place: Garden),
    ];

    /// <summary>
    /// Both conditions have to hold, and one that is null is met. The activity must be of exactly
    /// this type, so a derived one doesn't count, nor does having none. Shows is compared with the
    /// whole string that Sight gives: "is under 602" fits that draught alone. For "in the bag",
    /// Does is null and the state lasts as long as the window "Bag" is open and not leaving.
    /// </summary>
    public bool Lasts => (Does == null || Mox.Engine.Doing.Now?.GetType() == Does) && (Shows == null || Sight.Shows(Shows));

    /// <summary>
    /// Replaces the text a record would generate from all its public members, so that Row's wait
    /// reads "the hero to be standing".
    /// </summary>
    public override string ToString() => Name;
}
