namespace Mox.Loot;

/// <summary>Throws its object in an arc, spinning, and removes itself when the object has landed.</summary>
public sealed class DropOnFloor : Component
{
    const float UsualTime = 0.6f;

    float a;
    float degreesPerSecond;
    Vector3 speed, endPos;
    Quaternion quaternionRecord;
    bool isBegin;

    /// <param name="maxH">How high above the start the top of the arc is.</param>
    /// <param name="round">How often the object spins on its way.</param>
    public void BeginThrow(Vector3 startPos, Vector3 endPos, float maxH, float t, float round)
    {
        this.endPos = endPos;
        quaternionRecord = Transform.LocalRotation;
        var rise = endPos.Y - startPos.Y;
        maxH = Math.Max(maxH, rise);
        if (maxH <= 0)
        {
            Land();
            return;
        }
        if (t == 0) t = UsualTime;
        Transform.Position = startPos;
        speed = (endPos - startPos) / t;
        speed.Y = 2 * maxH / t + (float)Math.Sqrt(maxH * (maxH - rise) * 4.0 / t / t);
        a = -speed.Y * speed.Y / (2 * maxH);
        degreesPerSecond = round * 360 / t;
        isBegin = true;
    }

    public override void FrameStep()
    {
        var dt = Clock.Delta;
        if (!isBegin || dt == 0) return;
        var next = Transform.Position + speed * dt + new Vector3(0, a * 0.5f * dt * dt, 0);
        speed.Y += a * dt;
        Transform.Position = next;
        Transform.Rotate(new Vector3(degreesPerSecond * dt, 0, 0));
        if (next.Y <= endPos.Y) Land();
    }

    void Land()
    {
        isBegin = false;
        Transform.Position = endPos;
        Transform.LocalRotation = quaternionRecord;
        Destroy();
    }
}
