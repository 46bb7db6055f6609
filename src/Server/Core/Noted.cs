namespace Nerrin.Server;

/// <summary>An account, player or place on which each feature may keep a note of its own. Notes are not saved.</summary>
abstract class Noted
{
    readonly Dictionary<Type, object> notes = [];

    /// <summary>The note of that class. It is created when it is first asked for.</summary>
    public T Note<T>() where T : class, new() => (T)(notes.TryGetValue(typeof(T), out var note) ? note : notes[typeof(T)] = new T());

    /// <summary>Replaces the note of that class.</summary>
    public void Note<T>(T note) where T : class, new() => notes[typeof(T)] = note;

    public void Forget<T>() => notes.Remove(typeof(T));
}
