using System.IO;
using Microsoft.Data.Sqlite;

namespace Nerrin.Server;

/// <summary>Why nothing can be saved. Each reason is the number of the text that explains it to the player; the texts are in world/texts.</summary>
public enum SaveFault
{
    None,
    DiskIsFull = 5300003,
    CannotBeWritten = 5300030,
    IsInUse = 5300031,
    IsDamaged = 5300032,
    IsTooNew = 5300033,
    CannotBeRead = 5300039,
}

/// <summary>Thrown when the server can't start because nothing could be saved.</summary>
public sealed class SaveException(SaveFault fault, string file, Exception? inner = null) : IOException($"{file}: {fault}. {inner?.Message}", inner)
{
    const int Busy = 5, Locked = 6, Failing = 10, Damaged = 11, Full = 13, NotADatabase = 26;

    /// <summary>The errors for a part of the file that the disk can't read. The last one means a broken file system.</summary>
    const int CannotRead = Failing | 1 << 8, EndsTooSoon = Failing | 2 << 8, LiesNowhere = Failing | 33 << 8;

    public SaveFault Fault => fault;
    public string File => file;

    /// <summary>A file that SQLite calls damaged may only be unreadable at the moment; <see cref="Database.Examine"/> finds out.</summary>
    internal static SaveFault FaultOf(SqliteException e) => (e.SqliteErrorCode & 0xff) switch
    {
        Damaged or NotADatabase => SaveFault.IsDamaged,
        Failing when e.SqliteExtendedErrorCode is CannotRead or EndsTooSoon or LiesNowhere => SaveFault.CannotBeRead,
        Full => SaveFault.DiskIsFull,
        Busy or Locked => SaveFault.IsInUse,
        _ => SaveFault.CannotBeWritten,
    };
}
