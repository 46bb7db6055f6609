/*
 * Carries one purchase's order, product, time and signed data, without logic.
 */
namespace Mox.DataModel;

public class PayInfoModel
{
    public string orderId = "";
    public long purchaseTime;
    public string productId = "", signData = "", signature = "";
}
