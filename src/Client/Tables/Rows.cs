namespace Jq.ConfigGen;

static class Rows
{
    /// <summary>Passes on what a look-up has given; when that is nothing, it names table and id in the log.</summary>
    public static T? Found<T>(T? row, long id) where T : class
    {
        if (row == null) LogUtils.Error($"{typeof(T).Name} not found, ID ={id}");
        return row;
    }
}
