namespace Mox.GUI;

/// <summary>Where on the screen a panel can be anchored: nine places in the main layer, and the same nine in the front layer.</summary>
public enum AnchorType
{
    Center, Top, TopRight, Right, BottomRight, Bottom, BottomLeft, Left, TopLeft,
    CenterFront, TopFront, TopRightFront, RightFront, BottomRightFront, BottomFront, BottomLeftFront, LeftFront, TopLeftFront,
}

/// <summary>What can ask to hide parts of the interface. If several do at once, the highest number decides.</summary>
public enum UIVisibleModeState { Normal = 0, CircleMenu = 90, ScreenPanelDisplay = 100 }
