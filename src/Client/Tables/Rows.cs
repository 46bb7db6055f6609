namespace Jq.ConfigGen;

static class Rows
{
    /// <summary>Returns a row that was looked up in a table. If it wasn't found, logs the table's name and the id.</summary>
    public static T? Found<T>(T? row, long id) where T : class
    {
        if (row == null) LogUtils.Error($"{typeof(T).Name} not found, ID ={id}");
        return row;
    }
}
