// TODO each of these goes when its class is here.
namespace Mox.Network;

public partial class ClientRequestImpl;
public partial class ServerPushImpl;
