using System.Collections;
using System.Globalization;

namespace Mox.Manager
{
    public enum WorldMoveLineType
    {
        None, WorldMoveLineTypeRun, WorldMoveLineTypeWalk, OtherWorldMoveLineTypeRun, OtherWorldMoveLineTypeWalk,
        WorldMoveLineTypeLoginAct, WorldMoveLineTypeZombie, WorldMoveLineTypeMotor, OtherWorldMoveLineTypeMotor,
    }
}

namespace Mox.World
{
    /// <summary>A march on the map: a strip whose pattern runs from start to end, and a marker that goes along it, for a widget to hang on.</summary>
    public abstract class WorldMoveLineBase : Component
    {
        const string MaterialPath = "Res/Material/WorldMaterial/{0}.mat";

        [NotData] public Manager.WorldMoveLineType lineType;
        /// <summary>In seconds of the server's clock.</summary>
        [NotData] public double startTs, endTs;
        [NotData] public Vector3 startPos, endPos;

        SceneObject? _lineGo, _hudTarget;
        Mesh? strip;
        float _deltaY;
        int left = -1;

        /// <summary>Material, width of the strip, length of one pattern, patterns a second.</summary>
        protected abstract (string Material, float Width, float Length, float Speed) Look { get; }

        protected Transform Marker => _hudTarget!.Transform;
        /// <summary>Changes once a second.</summary>
        protected string TimeLeft { get; private set; } = "";

        protected abstract void OnUpdateNotice();
        protected abstract void OnArrivingNotice();
        protected virtual void OnNextSecond() { }

        protected void Begin()
        {
            _hudTarget = new SceneObject("_hudTarget", Transform);
            Advance(GameDataMgr.Instance.GetClientSeconds());
            CoroutineMgr.Instance.StartCoroutine(BuildStrip());
        }

        /// <summary>From 0 to 1. A march of no length is over.</summary>
        public float Progress(double now) => endTs <= startTs ? 1 : (float)Math.Clamp((now - startTs) / (endTs - startTs), 0, 1);

        void Advance(double now)
        {
            Marker.Position = Vector3.Lerp(startPos, endPos, Progress(now));
            var seconds = (int)Math.Ceiling(endTs - now);
            if (seconds == left) return;
            left = seconds;
            TimeLeft = TimeUtils.GetTimeDesc(Math.Max(0, seconds));
            OnNextSecond();
        }

        public override void FrameStep()
        {
            if (_hudTarget == null) return;
            RunPattern();
            var now = GameDataMgr.Instance.GetClientSeconds();
            if (endTs <= now) { OnArrivingNotice(); return; }
            Advance(now);
            OnUpdateNotice();
        }

        IEnumerator BuildStrip()
        {
            var load = ResourceMgr.Instance.Load<Material>(string.Format(CultureInfo.InvariantCulture, MaterialPath, Look.Material));
            yield return load;
            if (!this.Alive()) yield break;
            var (half, length) = (Look.Width / 2, Vector3.Distance(startPos, endPos));
            strip = new Mesh
            {
                Name = Name, Positions = [new(-half, 0, 0), new(-half, 0, length), new(half, 0, length), new(half, 0, 0)],
                Normals = [Vector3.UnitY, Vector3.UnitY, Vector3.UnitY, Vector3.UnitY], Uv = new Vector2[4], Indices = [0, 1, 2, 0, 2, 3],
            };
            _lineGo = new SceneObject("_lineGo", Transform);
            (_lineGo.Transform.Position, _lineGo.Transform.Forward) = (startPos, endPos - startPos);
            var renderer = _lineGo.AddComponent<MeshRenderer>();
            (renderer.Mesh, renderer.CastsShadow) = (strip, false);
            if (load.Resource is Material material) renderer.SharedMaterials = [material];
        }

        void RunPattern()
        {
            if (strip == null || !_lineGo.Alive()) return;
            var isSeen = Manager.WorldMapMgr.IsLineOnScreen(startPos, endPos);
            _lineGo.SetActive(isSeen);
            if (!isSeen) return;
            _deltaY += Clock.Delta * Look.Speed;
            if (_deltaY >= 1) _deltaY -= 1;
            var end = Vector3.Distance(startPos, endPos) / Look.Length - _deltaY;
            (strip.Uv[0], strip.Uv[1], strip.Uv[2], strip.Uv[3]) = (new(0, -_deltaY), new(0, end), new(1, end), new(1, -_deltaY));
            strip.Changed();
        }
    }
}
