namespace Mox.DataModel;

/// <summary>One purchase at a store.</summary>
public class PayInfoModel
{
    public string orderId = "";
    public long purchaseTime;
    public string productId = "", signData = "", signature = "";
}
