namespace Mox.Pay;

/// <summary>The server's possible decisions about a purchase.</summary>
public enum PayResult { PAY_SUCCESS = 1, CHECK_FAIL, ORDER_EXIST, PLATFORM_CONNECT_ERROR, ORDER_OVERDUE, ORDER_REFUND, ORDER_TRANSFER, ORDER_NEED_CHOOSE }
