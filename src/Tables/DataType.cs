namespace JqConfig.Db;

/// <summary>The type of a column, as the table file numbers it.</summary>
public enum DataType
{
    Unknown = 0,
    Bool, Int, UInt, Long, ULong, Float, Str, Vector,
    BoolArray, IntArray, UIntArray, LongArray, ULongArray, FloatArray, StrArray, VectorArray,
    Formula, Script, Explain, Struct, StructArray,
}
