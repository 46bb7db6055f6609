/*
 * Offers the step "approach", which hands its name on to Approach.
 */
namespace Nerrin.Play;

partial class Player
{
    [Step("approach")]
    void WalkToResource(string name) => Approach(name);
}
