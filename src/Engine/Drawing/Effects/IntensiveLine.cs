namespace Vortan.Engine.Drawing.Effects;

/// <summary>
/// Lines as in comics, in the object's own plane and therefore between other things: they point at its middle and
/// reach beyond every corner of the picture, or run side by side as streaks of speed.
/// </summary>
public sealed class IntensiveLine : FreeRenderer
{
    /// <summary>Angles are degrees, everything else the object's units.</summary>
    public readonly record struct Data()
    {
        public int _lineNum { get; init; } = 40;

        /// <summary>Half the width of a line at its far end.</summary>
        public float _lineAngle { get; init; } = 2;
        public float _lineAngleRand { get; init; }

        /// <summary>From the middle, or from the line on which streaks begin, to the tips.</summary>
        public float _radius { get; init; } = .1f;
        public float _radiusRand { get; init; }
        public float _spanRand { get; init; }

        /// <summary>Seconds until the lines jump; 0 for never.</summary>
        public float _rebuildTime { get; init; }
        public bool _isSpeedLine { get; init; }

        /// <summary>Turn of the streaks, and the way from one to the next.</summary>
        public float _rot { get; init; }
        public float _span { get; init; } = 1;
    }

    private const int MostLines = 720;

    private ulong _intSeed,
        _seed;
    private float passed;

    public Data _data { get; set; } = new();
    public Color _color { get; set; } = Color.White;

    protected internal override void OnStart() => NewSeed();

    protected internal override void OnUpdate()
    {
        if (_data._rebuildTime <= 0 || (passed += World.Clock.Delta) < _data._rebuildTime)
            return;
        passed = 0;
        NewSeed();
    }

    public override void Build(FreeMesh mesh, Camera camera)
    {
        // The same seed gives the same lines, so that they stand still until it changes.
        _seed = _intSeed;
        var reach = Reach(camera);
        if (_data._isSpeedLine)
        {
            var x = -_data._span * _data._lineNum / 2;
            for (var n = 0; n < _data._lineNum; n++)
            {
                var more = Any(_data._spanRand);
                Line(mesh, new(x, -reach / 2), _data._rot, reach);
                x += _data._span + more;
            }
        }
        else
        {
            var step = 360f / Math.Clamp(_data._lineNum, 1, MostLines);
            for (var turn = 0f; turn < 360; turn += step + Any(_data._spanRand))
                Line(mesh, default, turn, reach);
        }
    }

    private void Line(FreeMesh mesh, Vector2 from, float turn, float reach)
    {
        var tip = Place(0, _data._radius + Any(_data._radiusRand));
        var left = Place(-(_data._lineAngle + Any(_data._lineAngleRand)), reach);
        var right = Place(_data._lineAngle + Any(_data._lineAngleRand), reach);
        mesh.Triangle(new(tip, default, _color), new(left, default, _color), new(right, default, _color));

        Vector3 Place(float angle, float length)
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
            var (turnSin, turnCos) = MathF.SinCos(float.DegreesToRadians(turn));
            var (x, y) = (from.X + length * sin, from.Y + length * cos);
            return Transform.TransformPoint(new(x * turnCos + y * turnSin, y * turnCos - x * turnSin, 0));
        }
    }

    /// <summary>To the farthest corner of what the camera sees at this distance.</summary>
    private float Reach(Camera camera)
    {
        var (distance, reach) = (Vector3.Distance(Transform.Position, camera.Transform.Position), 0f);
        for (var corner = 0; corner < 4; corner++)
            reach = Math.Max(reach, Vector3.Distance(Transform.Position, camera.ViewportToWorld(new(corner & 1, corner >> 1, distance))));
        return reach;
    }

    private void NewSeed() => _intSeed = (ulong)(World.Random.NextDouble() * (1L << 31));

    /// <summary>From 0 up to this.</summary>
    private float Any(float most)
    {
        _seed = _seed * 1103515245 + 12345;
        return most * ((_seed & 0x7FFFFFFF) / (float)(1L << 31));
    }
}
