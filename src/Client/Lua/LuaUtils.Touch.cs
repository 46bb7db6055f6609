namespace Mox.Utils;

// Lets scripts listen for touches. Each Listen function returns a handler; pass it to the matching Remove function to stop listening.
static partial class LuaUtils
{
    public static Action<Touch> ListenTouchStart(Action<Touch> func) { Touches.Started += func; return func; }
    public static void RemoveTouchStartListener(Action<Touch> de) => Touches.Started -= de;

    public static Action<Touch> ListenTouchDown(Action<Touch> func) { Touches.Held += func; return func; }
    public static void RemoveTouchDownListener(Action<Touch> de) => Touches.Held -= de;

    public static Action<Touch> ListenTouchUp(Action<Touch> func) { Touches.Ended += func; return func; }
    public static void RemoveTouchUpListener(Action<Touch> de) => Touches.Ended -= de;

    public static Action<Touch> ListenUIElementTouchStart(Action<Touch> func) => ListenTouchStart(OnUI(func));
    public static void RemoveUIElementTouchStartListener(Action<Touch> de) => RemoveTouchStartListener(de);

    public static Action<Touch> ListenUIElementTouchUp(Action<Touch> func) => ListenTouchUp(OnUI(func));
    public static Action<Touch> TouchUpUI(Action<Touch> func) => ListenUIElementTouchUp(func);
    public static void RemoveUIElementTouchUpListener(Action<Touch> de) => RemoveTouchUpListener(de);
    public static void RemoveUITouchUpEvent(Action<Touch> de) => RemoveTouchUpListener(de);

    static Action<Touch> OnUI(Action<Touch> func) => touch => { if (touch.OverUI) func(touch); };

    /// <summary>Where the finger touches the screen; (-1, -1) when it doesn't.</summary>
    public static Vector2 GetTouchPosition(int touchId)
    {
        foreach (var touch in Touches.All)
            if (touch.Finger == touchId) return touch.Position;
        return new Vector2(-1, -1);
    }

    public static Vector2 GetFirstTouchPosition() => Touches.All.Count > 0 ? Touches.All[0].Position : new Vector2(-1, -1);
}
