using Mox.Pay;
using static Nerrin.Engine.Platform;

namespace Mox.GUI.GoogleMobileAds;

/// <summary>Shows a window that only pretends to be an advert. The player earns the reward by waiting until it ends.</summary>
sealed class PretendAdverts : IAdverts
{
    static readonly OutsideScreen Card = new("6200006", "6200007") { Seconds = 5 };

    Action<AdvertNews> tell = null!;

    public void Init(string appId, Action<AdvertNews> tell) => this.tell = tell;

    public void Load(string unitId) => tell(Pretence.IsAllowed ? new(AdvertStep.Loaded) : new(AdvertStep.FailedToLoad, "there is no advert service"));

    public void Show()
    {
        tell(new(AdvertStep.Opening));
        tell(new(AdvertStep.Started));
        Pretence.Ask(Card, answer =>
        {
            if (answer != OutsideScreen.Cancelled) tell(new(AdvertStep.Rewarded, "gold", 1));
            tell(new(AdvertStep.Closed));
        });
    }
}
