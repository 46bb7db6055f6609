namespace Mox.GUI;

/// <summary>The places of the screen at which a panel can be fixed: nine in the main layer, and the same nine in the front layer.</summary>
public enum AnchorType
{
    Center, Top, TopRight, Right, BottomRight, Bottom, BottomLeft, Left, TopLeft,
    CenterFront, TopFront, TopRightFront, RightFront, BottomRightFront, BottomFront, BottomLeftFront, LeftFront, TopLeftFront,
}

/// <summary>Who asks to hide parts of the interface. If several do, the one with the highest number decides.</summary>
public enum UIVisibleModeState { Normal = 0, CircleMenu = 90, ScreenPanelDisplay = 100 }
