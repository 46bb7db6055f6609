/*
 * Offers steps that pass straight on to WalkToPet and WalkToVehicle.
 */
namespace Nerrin.Play;

partial class Player
{
    [Step("go to pet")]
    void GoToPet() => WalkToPet();

    [Step("go to vehicle")]
    void GoToVehicle() => WalkToVehicle();
}
