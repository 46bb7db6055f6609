namespace Mox.Build;

/// <summary>A rectangle of cells, given by the cells at two opposite corners.</summary>
readonly record struct Block(int LeastX, int LeastZ, int MostX, int MostZ)
{
    public int Width => MostX - LeastX + 1;
    public int Depth => MostZ - LeastZ + 1;

    public IEnumerable<(int X, int Z)> Cells()
    {
        for (var x = LeastX; x <= MostX; x++)
            for (var z = LeastZ; z <= MostZ; z++) yield return (x, z);
    }
}
