namespace Mox.GUI;

/// <summary>An invitation to a team. The game has no teams, but scripts may still use this class.</summary>
public sealed class InviteInfo;
