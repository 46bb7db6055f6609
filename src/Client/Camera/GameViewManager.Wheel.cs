namespace Mox.Manager;

// The wheel brings the view nearer to the hero. The player's profile keeps how near, for all places; build mode has a distance of its own.
public partial class GameViewManager
{
    /// <summary>The wheel stands for two fingers. A notch moves them apart by so many pixels.</summary>
    const float PixelsPerNotch = 60;

    ref float Liked => ref isBuilding ? ref Data.devProfile.buildDistance : ref Data.devProfile.cameraDistance;

    /// <summary>As far away as the player likes it, within the limits of the place.</summary>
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
