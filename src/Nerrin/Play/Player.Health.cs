/*
 * Waits until the server's account and the client, both cast to whole numbers, give equal hit
 * points.
 */
using System.Globalization;

namespace Nerrin.Play;

partial class Player
{
    [Step("wait same health")]
    void WaitSameHealth() => Until(
        () => (int?)Account("Hero.hp") == (int)Hero.ClientData.Hp,
        () => string.Create(CultureInfo.InvariantCulture, $"the server gives the hero {Account("Hero.hp")} hit points, the client {Hero.ClientData.Hp}"));
}
