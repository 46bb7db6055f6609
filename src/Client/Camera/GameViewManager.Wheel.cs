namespace Mox.Manager;

// The wheel brings the view nearer to the hero. The player's profile keeps how near, for all places.
public partial class GameViewManager
{
    /// <summary>The wheel stands for two fingers. A notch moves them apart by so many pixels.</summary>
    const float PixelsPerNotch = 60;

    /// <summary>As far away as the player likes it, within the limits of the place.</summary>
    static float Chosen(CameraParameterConfig row) =>
        Data.devProfile.cameraDistance is > 0 and var liked ? Within(row, liked) : row.CsDistance.ElementAtOrDefault(currentIndex);

    static float Within(CameraParameterConfig row, float distance) => Math.Clamp(distance, row.CsDistance.Min(), row.CsDistance.Max());

    void OnPinch(float notches)
    {
        if (Data.cameraManager is not { } camera || Data.CurrentRaidId == 0 || GetCameraParamsConfig(false) is not { } row || !IsConfigValid(row)) return;
        var (before, distance) = (Chosen(row), Within(row, Chosen(row) - notches * PixelsPerNotch * GameConfig.ScreenZoom));
        if (distance == before) return;
        Data.devProfile.cameraDistance = distance;
        Data.SaveDevProperty();
        camera.ChangeDistance(distance);
    }
}
