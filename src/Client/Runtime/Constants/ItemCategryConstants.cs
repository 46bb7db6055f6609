/*
 * Names five item category numbers; 5 and 6 have none.
 */
namespace Mox.Constants;

public static class ItemCategryConstants
{
    public const int ItemCategry_1 = 1, ItemCategry_2 = 2, ItemCategry_3 = 3, ItemCategry_4 = 4, ItemCategry_7 = 7;
}
