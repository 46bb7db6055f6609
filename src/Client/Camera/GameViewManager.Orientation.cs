namespace Mox.Manager;

public enum ScreenOrientation { Portrait = 1, PortraitUpsideDown = 2, LandscapeLeft = 3, LandscapeRight = 4, AutoRotation = 5 }

// A window counts as upright when it is taller than it is wide. The player may reshape it at any time; the game itself only turns it upright, and back.
public partial class GameViewManager
{
    const float ChatSwitchTime = 0.1f;

    bool wasUpright, isTurnedByGame;

    [NotData] public ScreenOrientation ScreenOrientation { get; set; } = ScreenOrientation.LandscapeLeft;

    bool IsPortrait => IsUpright(ScreenOrientation);
    static bool IsWindowUpright => Screen.Height > Screen.Width;
    static bool IsUpright(ScreenOrientation held) => held is ScreenOrientation.Portrait or ScreenOrientation.PortraitUpsideDown;

    public override void FrameStep()
    {
        if (IsWindowUpright == wasUpright) return;
        wasUpright = IsWindowUpright;
        if (wasUpright != IsPortrait) TurnView(wasUpright, GameConfig.ScreenSwitchTime);
    }

    void TurnView(bool upright, float duration)
    {
        ScreenOrientation = upright ? ScreenOrientation.Portrait : ScreenOrientation.LandscapeLeft;
        if (Data.CurrentRaidId != 0) ChangeGameView(duration, changeOrientation: true, forceChangeCamera: false, isBuilding);
    }

    public void UpdateAutoRotationFlag(ScreenOrientation target)
    {
        if (target != ScreenOrientation.AutoRotation) CheckSreenResolution(IsUpright(target));
    }

    public void ChangeOrientationForSimpleChat() => TurnForChat(upright: true);

    public void ResetOrientationFromSimpleChat()
    {
        LogUtils.Debug($"ResetOrientationFromSimpleChat {ScreenOrientation}");
        TurnForChat(upright: false);
    }

    void TurnForChat(bool upright)
    {
        if (CheckSreenResolution(upright) || IsWindowUpright == upright) TurnView(upright, ChatSwitchTime);
    }

    /// <summary>Turns the window. False if it stays as it is. A window that the player has made upright isn't turned back.</summary>
    bool CheckSreenResolution(bool isVertical)
    {
        var swaps = isVertical != IsWindowUpright && !Window.FullScreen && (isVertical || isTurnedByGame);
        if (swaps) Window.Turn(isVertical);
        isTurnedByGame = isVertical && (swaps || isTurnedByGame);
        return swaps;
    }
}
