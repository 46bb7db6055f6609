namespace Mox.GUI;

/// <summary>Where a panel hangs: nine places of the main layer, then the same nine of the front layer.</summary>
public enum AnchorType
{
    Center, Top, TopRight, Right, BottomRight, Bottom, BottomLeft, Left, TopLeft,
    CenterFront, TopFront, TopRightFront, RightFront, BottomRightFront, BottomFront, BottomLeftFront, LeftFront, TopLeftFront,
}

/// <summary>Depths at which requests for a visibility mode are made; the highest one decides.</summary>
public enum UIVisibleModeState { Normal = 0, CircleMenu = 90, ScreenPanelDisplay = 100 }
