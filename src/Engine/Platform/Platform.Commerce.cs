namespace Nerrin.Engine;

// Money and adverts. A desktop has neither service: while these are null, the game uses stand-ins of its own.
public static partial class Platform
{
    public static IStore? Store { get; set; }
    public static IAdverts? Adverts { get; set; }

    /// <summary>A store that takes the player's money. It answers on the main thread, and never during the call.</summary>
    public interface IStore
    {
        /// <summary>Reports the prices, and repeats every purchase that hasn't been consumed.</summary>
        void Init(string publicKey, IStoreListener listener);
        void Buy(string productId, int exchangeId, string toUid);
        /// <summary>Tells the store what the game's server has decided about that order.</summary>
        void Consume(string orderId, int result);
    }

    public interface IStoreListener
    {
        /// <summary>Products and their local prices, for example "gold_1:$4.99;gold_2:$9.99".</summary>
        void NativeCallPayInfo(string skuDetails);
        /// <summary>The store's own record of a purchase, which names its order.</summary>
        void NativeCallPaySuccess(string payInfoJson);
        void NativeCallPayFailed(string failedType);
    }

    /// <summary>Adverts that the player watches for a reward, one at a time.</summary>
    public interface IAdverts
    {
        /// <param name="tell">May be called on any thread.</param>
        void Init(string appId, Action<AdvertNews> tell);
        void Load(string unitId);
        void Show();
    }

    public enum AdvertStep { Loaded, FailedToLoad, Opening, Started, Rewarded, Closed, LeavingApplication }

    /// <param name="Text">Why it failed, or the type of the reward.</param>
    public readonly record struct AdvertNews(AdvertStep Step, string Text = "", double Amount = 0);
}
