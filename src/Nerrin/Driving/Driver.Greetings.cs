using Mox.GUI;
using Mox.Manager;

namespace Nerrin.Driving;

partial class Driver
{
    /// <summary>Clicks away the panels that appear after a log-in. There are none on an account's first day; then this takes no frame.</summary>
    public void CloseGreetings()
    {
        while (LoginOpenPanelsManager.Instance.Awaited is { } panel)
        {
            Click(panel == PanelId.SEVEN_DAY_PANEL ? "SevenDays/Window/Close" : "Welcome/Window/Close");
            Until($"end of the greeting {panel}", () => LoginOpenPanelsManager.Instance.Awaited != panel);
        }
    }
}
