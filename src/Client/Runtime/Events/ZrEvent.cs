/*
 * Carries one typed value to event handlers; it is default(T) until set.
 */
namespace JqClient.Utils;

public class ZrDataEventArgs<T> : EventArgs
{
    public T data = default!;
}

public static class ZrEvent
{
    public delegate void OnEvent<T>(object sender, ZrDataEventArgs<T> args);
}
