namespace Mox.Manager;

// Lets the player zoom with the mouse wheel. His profile stores one distance for all places, and another one for build mode.
public partial class GameViewManager
{
    /// <summary>The wheel stands in for a pinch of two fingers. Each notch moves them apart by this many pixels.</summary>
    const float PixelsPerNotch = 60;

    ref float Liked => ref isBuilding ? ref Data.devProfile.buildDistance : ref Data.devProfile.cameraDistance;

    /// <summary>The distance that the player has chosen, within the limits of the place.</summary>
    float Chosen(CameraParameterConfig row) => Liked is > 0 and var liked ? Within(row, liked) : row.CsDistance.ElementAtOrDefault(currentIndex);

    static float Within(CameraParameterConfig row, float distance) => Math.Clamp(distance, row.CsDistance.Min(), row.CsDistance.Max());

    void OnPinch(float notches)
    {
        if (Data.cameraManager is not { } camera || Data.CurrentRaidId == 0 || InUse is not { } row || !IsConfigValid(row)) return;
        var (before, distance) = (Chosen(row), Within(row, Chosen(row) - notches * PixelsPerNotch * GameConfig.ScreenZoom));
        if (distance == before) return;
        Liked = distance;
        Data.SaveDevProperty();
        camera.ChangeDistance(distance);
    }
}
