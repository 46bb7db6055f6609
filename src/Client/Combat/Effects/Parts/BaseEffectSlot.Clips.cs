namespace JqClient.Effect;

// The animations of an effect's template: one to appear, one while it lasts, one to disappear.
public partial class BaseEffectSlot
{
    const float ShortestFadeIn = 0.2f, CrossFadeOut = 0.1f;

    public AnimationPlayer? animationControl;
    public string fadeOutAnimationName = "", fadeInAnimationName = "", loopAnimationName = "";

    public void SetFadeInAndPlay(float animationScaleTime)
    {
        if (Play(fadeInAnimationName, WrapMode.Once) is not { } clip) return;
        clip.Speed = animationScaleTime != 0 ? clip.Length / animationScaleTime : 1;
        if (clip.Length < ShortestFadeIn) clip.Time = clip.Length;
        // A carrier from the cache is still in the pose in which its last effect disappeared.
        animationControl!.Sample();
        effectData.FadeInTime = clip.Length;
    }

    public void SetFadeOut()
    {
        if (animationControl.OrNull()?[fadeOutAnimationName] is { Length: > 0 } clip) effectData.FadeOutTime = clip.Length;
    }

    public void PlayLoopAnimation() => Play(loopAnimationName, WrapMode.Loop);

    public void FadeOut()
    {
        ShowBodies(false);
        if (Find(fadeOutAnimationName) is not { } clip) return;
        clip.Wrap = WrapMode.HoldLast;
        animationControl!.CrossFade(clip.Name, CrossFadeOut);
    }

    AnimState? Play(string name, WrapMode wrap)
    {
        if (Find(name) is not { } clip) return null;
        if ((clip.Wrap == WrapMode.Default ? clip.Clip.Wrap : clip.Wrap) != WrapMode.HoldLast) clip.Wrap = wrap;
        clip.Time = 0;
        animationControl!.Play(name);
        return clip;
    }

    AnimState? Find(string name)
    {
        if (!animationControl.Alive() || name == "") return null;
        var clip = animationControl[name];
        if (clip == null) LogUtils.Debug($"the effect {effectData.SelectRes} has no clip '{name}'");
        return clip;
    }
}
