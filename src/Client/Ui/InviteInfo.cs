namespace Mox.GUI;

/// <summary>An invitation into a team. Scripts may name and make one; the client has no teams, and neither fills nor reads it.</summary>
public sealed class InviteInfo;
