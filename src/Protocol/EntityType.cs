namespace Jq.Game;

/// <summary>The kinds of units, as messages, tables and scripts number them.</summary>
public enum EntityType
{
    Unknown = 0,
    Player = 1,
    Enemy = 2,
    EnemyPiece = 3,
    Npc = 4,
    Creation = 6,
    Robot = 7,
    Pet = 8,
    GeneralBuilding = 9,
    Vehicle = 10,
    Trap = 11,
}
