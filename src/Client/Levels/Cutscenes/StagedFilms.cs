using System.IO;

namespace Mox.Cutscenes;

/// <summary>
/// Plays the game's own films. Each is a scene with a <see cref="Cutscene"/>, and is named after the film's file: "Movies/Lens.mp4" is the scene "lens". It
/// replaces the previous scene while it is playing.
/// </summary>
sealed class StagedFilms : Platform.IFilms
{
    WaitForResourceLoad? load;
    SceneObject? stage, hidden;

    public IWait Load(string file)
    {
        var name = Path.GetFileNameWithoutExtension(file).ToLowerInvariant();
        return load = ResourceMgr.Instance.Load<SceneObject>($"Res/Scenes/{name}/Scene/{name}.scene");
    }

    public float Play(string file, Action ended)
    {
        var before = GameMgr.Instance.lightSettings.OrNull()?.Transform.Parent?.Object;
        stage = load == null ? null : ResourceMgr.Instance.Instantiate(load);
        if (stage?.GetComponentInChildren<Cutscene>() is not { } film) return 0;
        (hidden = before)?.SetActive(false);
        film.Destroyed += ended;
        AudioManager.Instance.PlaySceneAudio("music_lens", "");
        return film.GetTotalTime();
    }

    public void Stop()
    {
        stage.OrNull()?.Destroy();
        hidden.OrNull()?.SetActive(true);
        (load, stage, hidden) = (null, null, null);
    }
}
