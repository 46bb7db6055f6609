using System.IO;
using System.Linq;
using System.Text;

namespace Nerrin.Engine;

/// <summary>
/// A file that is being turned into an asset. <see cref="Decode"/> may run on any thread. <see cref="Finish"/> runs on the main thread once the
/// assets that this one names have loaded.
/// </summary>
sealed class AssetFile(string path, byte[] data)
{
    Func<Func<string, Type, object?>, object>? finish;

    /// <summary>The paths of the assets that this one names.</summary>
    public IEnumerable<string> Parts { get; private set; } = [];

    /// <summary>Decodes the file according to its first bytes, since its name may mislead: a template may be a model file.</summary>
    public void Decode()
    {
        if (data.AsSpan().StartsWith("glTF"u8))
        {
            var model = GlbImport.Load(new MemoryStream(data), Path.GetFileNameWithoutExtension(path));
            finish = _ => model;
            return;
        }
        switch (Path.GetExtension(path))
        {
            case ".prefab" or ".scene" or ".panel":
                var text = Encoding.UTF8.GetString(data);
                Parts = SceneText.AssetPaths(text).ToArray();
                finish = part => SceneText.Build(text, path, part);
                break;
            case ".mat":
                var values = Encoding.UTF8.GetString(data);
                Parts = SceneText.AssetPaths(values).ToArray();
                finish = part => MaterialText.Build(values, path, part);
                break;
            case ".anim":
                var clip = ClipText.Build(Encoding.UTF8.GetString(data), Path.GetFileNameWithoutExtension(path));
                finish = _ => clip;
                break;
            case ".font":
                var weight = Enum.Parse<FontWeight>(Encoding.UTF8.GetString(data));
                finish = _ => new Typeface(weight);
                break;
            case ".sprites":
                var sheet = new SpriteSheet();
                sheet.Add(Encoding.UTF8.GetString(data), path);
                finish = _ => sheet;
                break;
            case ".tex" when data is [(byte)'{' or (byte)'/', ..]:
                var painted = SpriteSheet.Paint(Encoding.UTF8.GetString(data), Path.GetFileNameWithoutExtension(path));
                finish = _ => painted;
                break;
            case ".png" or ".jpg" or ".bmp" or ".tex":
                var texture = Texture.Decode(data, Path.GetFileNameWithoutExtension(path));
                finish = _ => texture;
                break;
            case ".wav" or ".ogg" or ".mp3":
                var sound = SoundClip.Decode(Path.GetFileNameWithoutExtension(path), Path.GetExtension(path), data);
                finish = _ => sound;
                break;
            default:
                finish = _ => data;
                break;
        }
    }

    public object Finish(Func<string, Type, object?> part) => finish!(part);
}
