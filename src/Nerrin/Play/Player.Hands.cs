/*
 * Gives a play the hero's login, mouse, keys, walking and talking as steps, nearly all of which
 * pass their words straight on to a helper. Where a step name has several methods, they differ in
 * the number or kind of their words. Ground places get height 0 before they are used. "note place"
 * stores where the hero stands, and "wait moved" measures from there.
 */
using System;
using System.Numerics;
using Mox.Manager;
using Nerrin.Driving;
using Nerrin.Engine;

namespace Nerrin.Play;

// Steps for the mouse and the keyboard. Two numbers are a place on the ground, x and z, unless they are said to be pixels.
partial class Player
{
    Vector3 notedPlace;

    /// <summary>Logs in and waits until the hero is in the world. The account is the one that the profile remembers, or else a new one.</summary>
    [Step("login")]
    void LogIn()
    {
        LogInToBeGreeted();
        CloseGreetings();
    }

    /// <summary>
    /// Stops short of closing the greetings, so that a play can look at them.
    /// </summary>
    [Step("login greeted")]
    void LogInToBeGreeted()
    {
        Find("Login");
        Data.InitLoginUid();
        // A remembered id of 0 means no account, so InitLoginUid has to run before this choice.
        Click(Data.LoginUid == 0 ? "Login/Card/NewPlayer" : "Login/Card/Enter");
        // The loading screen must be seen first: WaitGone alone would succeed at once if it had
        // not appeared yet.
        Find("Loading");
        WaitGone("Loading");
    }

    /// <summary>Enters a raid without the world map.</summary>
    [Step("enter")]
    static void Enter(uint raid) => RaidManager.Instance.TryEnterRaid(raid);

    [Step("click")]
    void ClickOn(string name) => Click(name);

    [Step("click")]
    void ClickOn(float x, float z) => Click(new Vector3(x, 0, z));

    [Step("tap")]
    void Tap(float right, float up) => Click(new Vector2(right, up));

    [Step("drag")]
    void DragBy(string name, float right, float up) => Drag(name, new Vector2(right, up));

    [Step("drag")]
    void DragOnto(string name, string onto) => Drag(name, onto);

    [Step("grab")]
    void GrabIt(string name) => Grab(Reach(name));

    [Step("grab")]
    void GrabAt(float x, float z) => Grab(OnScreen(new Vector3(x, 0, z)));

    [Step("point")]
    void PointAt(string name) => MoveMouse(PlaceOf(Find(name)));

    [Step("point")]
    void PointAt(float x, float z) => MoveMouse(OnScreen(new Vector3(x, 0, z)));

    [Step("drop")]
    void LetGo() => Drop();

    [Step("scroll")]
    void ScrollOver(string name, float notches) => Scroll(name, notches);

    [Step("key")]
    void PressKey(Key key) => Press(key);

    [Step("hold")]
    void HoldFor(Key key, double seconds) => Hold(key, seconds);

    /// <summary>
    /// The condition becomes a "wait" step that runs while the key is down: "gone Gate" runs "wait
    /// gone Gate".
    /// </summary>
    [Step("hold")]
    void HoldWhileWaiting(Key key, string until, string condition) =>
        Holding(key, () => Do(until == "until" ? "wait " + condition : throw new PlayException("hold a key for some seconds, or \"until\" something is true")));

    [Step("type")]
    void TypeText(string text) => Type(text);

    [Step("write")]
    void WriteText(string text) => Write(text);

    [Step("walk to")]
    void WalkToThing(string name, float near = NearThing) => WalkTo(name, near);

    [Step("walk to")]
    void WalkToPlace(float x, float z, float near = NearPlace) => WalkTo(new Vector3(x, 0, z), near);

    [Step("talk to")]
    void TalkToNpc(uint npc) => TalkTo(npc);

    [Step("read on")]
    void ReadDialogue() => ReadOn();

    [Step("hear the guide")]
    void Hear() => HearTheGuide();

    [Step("note place")]
    void NotePlace() => notedPlace = Hero.LocalPosition;

    [Step("wait moved")]
    void WaitMoved(float metres) => Until(() => Went >= metres, () => FormattableString.Invariant($"the hero went only {Went:F2} m"));

    /// <summary>
    /// The straight distance, not the way walked: 3 m out and 3 m back give 0.
    /// </summary>
    float Went => Vector3.Distance(notedPlace, Hero.LocalPosition);
}
