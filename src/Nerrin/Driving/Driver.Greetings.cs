using Mox.GUI;
using Mox.Manager;

namespace Nerrin.Driving;

partial class Driver
{
    /// <summary>Clicks away the panels that follow a log-in. On an account's first day there are none, and no frame passes.</summary>
    public void CloseGreetings()
    {
        while (LoginOpenPanelsManager.Instance.Awaited is { } panel)
        {
            Click(panel == PanelId.SEVEN_DAY_PANEL ? "SevenDays/Window/Close" : "Welcome/Window/Close");
            Until($"end of the greeting {panel}", () => LoginOpenPanelsManager.Instance.Awaited != panel);
        }
    }
}
