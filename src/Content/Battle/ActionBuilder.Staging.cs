using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using static Vortan.Battle.Actions.TimelineKey;
using Ease = Vortan.Content.Motions.Ease;
using Keys = Vortan.Battle.Actions.Keys;

namespace Vortan.Content.Battle;

// Staging of great attacks: places of the fighters, speed and colours.
public sealed partial class ActionBuilder
{
    private const int HasHit = 1,
        HasOpponents = 9,
        HasWon = 10,
        IsCharged = 11,
        IsAnswered = 12,
        HasMissed = 13,
        GoesOn = 14;

    /// <summary>Keys that run only if the attack hits.</summary>
    public ActionBuilder WhenHit(int at, int until, Action<ActionBuilder> show) =>
        When(
            new()
            {
                id = HasHit,
                method = Keys.Evaluator.EvaluatorMethod.ActionSucceed,
                isSucceeded = true,
            },
            at,
            until,
            show
        );

    /// <summary>Goes on with another action, from one of its frames, if the attack misses.</summary>
    /// <param name="hit">The frame at which the attack's phase begins.</param>
    public ActionBuilder ThenIfMissed(int hit, int at, string next, int from) =>
        When(
            new()
            {
                id = HasMissed,
                method = Keys.Evaluator.EvaluatorMethod.HitResult,
                intValue = (int)HitResult.Flag.Miss,
            },
            hit,
            at + 2,
            show =>
            {
                var branch = show.Add<Keys.Branch>(TimelineKey.Type.Branch, at, at + 1);
                branch.action.actionName = next;
                branch.actionFrame = from;
            }
        );

    /// <summary>Keys that run only if a teammate with this tag still stands.</summary>
    public ActionBuilder WhenWith(int tag, int at, int until, Action<ActionBuilder> show)
    {
        const int HasFriend = 20;
        return When(
            new()
            {
                id = HasFriend,
                method = Keys.Evaluator.EvaluatorMethod.TeamCharaElements,
                intValue = tag,
                boolValue = true,
            },
            at,
            until,
            show
        );
    }

    /// <summary>Parts of a film that follow one another without a gap, for an attack that reaches its target.</summary>
    public ActionBuilder Film(int at, params FilmPart[] parts) =>
        WhenHit(
            at,
            parts[^1].Until,
            show =>
            {
                var from = at;
                foreach (var (film, until, fromSeconds, alone) in parts)
                {
                    show.Camera(film, from, until, fromSeconds, alone);
                    from = until;
                }
            }
        );

    /// <summary>Keys that don't run after the last hit of a battle, when the loser's fall is shown.</summary>
    public ActionBuilder UnlessWon(int at, int until, Action<ActionBuilder> show) =>
        When(
            new()
            {
                id = HasOpponents,
                method = Keys.Evaluator.EvaluatorMethod.AliveCharaCount,
                boolValue = true,
                sign = Keys.EvaluatorExpressionSign.Greater,
            },
            at,
            until,
            show
        );

    /// <summary>Prolongs the last film until the film of the loser's fall begins, so that the usual view doesn't appear in between.</summary>
    public ActionBuilder HoldFilm(int until)
    {
        var from = (int)action.timeline.keys.Last(static key => key.data is Keys.Camera).frameRange.end;
        var (film, seconds) = LastFilm;
        return When(
            new()
            {
                id = HasWon,
                method = Keys.Evaluator.EvaluatorMethod.AliveCharaCount,
                boolValue = true,
                sign = Keys.EvaluatorExpressionSign.LessEqual,
            },
            from,
            until,
            show => show.Camera(film, from, until, seconds)
        );
    }

    /// <summary>After the last hit of a battle another action follows. Not in Tandem, where a partner celebrates, too.</summary>
    public ActionBuilder LeadsTo(string triumph, int at)
    {
        var until = at + 2;
        var others = Test(at, until);
        (others.id, others.method, others.boolValue, others.sign) = (
            GoesOn,
            Keys.Evaluator.EvaluatorMethod.AliveCharaCount,
            true,
            Keys.EvaluatorExpressionSign.Greater
        );
        var tandem = Test(at, until);
        (tandem.id, tandem.method, tandem.boolValue) = (GoesOn, Keys.Evaluator.EvaluatorMethod.IsDopMode, true);
        Add<Keys.Branch>(TimelineKey.Type.Branch, at, until).action.actionName = triumph;
        return OnlyIf(GoesOn, EvaluationMethod.Exclude);
    }

    /// <summary>The last film and the second at which it stops, so that a later one can continue there.</summary>
    public (string Clip, float Seconds) LastFilm
    {
        get
        {
            var film = (Keys.Camera)action.timeline.keys.Last(static key => key.data is Keys.Camera).data!;
            return (film.animationClip.reference!, film.endFrame / 60);
        }
    }

    /// <summary>Only with full energy.</summary>
    public ActionBuilder WhenCharged(int at, int until, Action<ActionBuilder> show) =>
        When(
            new()
            {
                id = IsCharged,
                method = Keys.Evaluator.EvaluatorMethod.Energy,
                value = 100,
                sign = Keys.EvaluatorExpressionSign.GreaterEqual,
            },
            at,
            until,
            show
        );

    /// <summary>Keys that run only if the Finisher answers a question with yes. An action can ask one.</summary>
    /// <param name="question">For example "IsSuperSuccess", or "CharaNum" with the number of those who strike together.</param>
    public ActionBuilder WhenFinisher(string question, int at, int until, Action<ActionBuilder> show, int number = 0) =>
        When(
            new()
            {
                id = IsAnswered,
                method = Keys.Evaluator.EvaluatorMethod.Delegate,
                stringValue = question,
                intValue = number,
            },
            at,
            until,
            show
        );

    private ActionBuilder When(Keys.Evaluator test, int at, int until, Action<ActionBuilder> show)
    {
        action.timeline.keys.Add(
            new TimelineKey(TimelineKey.Type.Evaluator)
            {
                frameRange = new(at, until),
                slot = slot++,
                data = test,
                terminationTrigger = TimelineKey.TerminationTrigger.KeyEnd,
            }
        );
        var first = action.timeline.keys.Count;
        show(this);
        foreach (var key in action.timeline.keys.Skip(first))
            (key.evaluationMethod, key.evaluatorId) = (EvaluationMethod.Include, test.id);
        return this;
    }

    /// <summary>Puts the opponent at a fixed distance before the fighter, as films expect it.</summary>
    public ActionBuilder Face(int at, int until, float metres, float above = 0)
    {
        var key = Add<Keys.Lock>(TimelineKey.Type.Lock, at, until);
        key.forOpponent = true;
        key.offsetPos = key.releasePos = new(0, above, metres);
        key.offsetRot = key.releaseRot = new(0, 180, 0);
        return this;
    }

    /// <summary>The fighter holds the opponent with one hand.</summary>
    /// <param name="turn">Degrees against the fighter.</param>
    public ActionBuilder Hold(int at, int until, CharacterNode.Id hand, CharacterNode.Id held, Vector3 turn)
    {
        var key = Add<Keys.Lock>(TimelineKey.Type.Lock, at, until);
        (key.forOpponent, key.baseNodeId, key.targetNodeId) = (true, hand, held);
        (key.offsetRot, key.releasePos, key.releaseRot) = (turn, new(0, 0, 1.3f), new(0, 180, 0));
        return this;
    }

    /// <summary>Puts the fighter before the opponent, facing away.</summary>
    public ActionBuilder TurnBack(int at, int until, float metres)
    {
        var key = Add<Keys.Lock>(TimelineKey.Type.Lock, at, until);
        key.offsetPos = key.releasePos = new(0, 0, metres);
        return this;
    }

    /// <summary>Puts the fighter behind the opponent, facing the opponent's back.</summary>
    public ActionBuilder Behind(int at, int until, float metres) => TurnBack(at, until, -metres);

    /// <summary>Hides the display, or all of it but the health.</summary>
    public ActionBuilder Undisturbed(int at, int until, bool withHealth = false) =>
        Script(at, until, new HideHud { range = withHealth ? HideHud.Range.ExceptForHealthGauge : HideHud.Range.All });

    /// <summary>Prolongs all keys that end at a frame.</summary>
    public ActionBuilder Prolong(int end, int until)
    {
        foreach (var key in action.timeline.keys.Where(key => key.frameRange.end == end))
            key.frameRange = new(key.frameRange.start, until);
        return this;
    }

    /// <summary>Slows both fighters down.</summary>
    public ActionBuilder Slow(int at, int until, float speed) => Script(at, until, new ChangePlaybackSpeed { speedMultiplier = speed });

    /// <summary>Flames around the body.</summary>
    public ActionBuilder Flames(int at, int until, Color color)
    {
        var key = Add<Keys.Material>(TimelineKey.Type.Material, at, until);
        (key.type, key.isEnableAura, key.auraColor, key.auraRimColor) = (
            Keys.Material.MaterialType.Aura,
            Keys.Material.EnableAura.ENABLE,
            color,
            Color.Lerp(color, Color.White, .65f)
        );
        (key.auraOutLineWidth, key.auraOutLineZ, key.auraNoiseScale, key.auraNoiseOpacity, key.auraSpeedY) = (
            new Curve(new CurveKey(0, 0), new CurveKey(.25f, 2.6f), new CurveKey(1, 3.2f)),
            Curve.Constant(2),
            Curve.Constant(6),
            Curve.Constant(.7f),
            Curve.Constant(1.7f)
        );
        (key.auraBrightness, key.auraRimEdge, key.auraRimPower, key.auraThreshold) = (
            Curve.Constant(1.1f),
            Curve.Constant(.95f),
            Curve.Constant(.7f),
            Curve.Constant(.7f)
        );
        return this;
    }

    /// <summary>A coloured light on the body, beside the usual one.</summary>
    /// <param name="add">Its strength, over the time.</param>
    /// <param name="turn">Degrees from the sun: at 135 it comes from below.</param>
    public ActionBuilder Light(int at, int until, Color color, Curve add, Curve turn)
    {
        var key = Add<Keys.Material>(TimelineKey.Type.Material, at, until);
        (key.lightToonColor, key.addBlendRateOffset, key.lightToonRotOffsetX) = (color, add, turn);
        return this;
    }

    /// <summary>Wind from the front that blows hair and scarf back.</summary>
    /// <param name="degree">0 blows straight backwards, higher values to the fighter's right.</param>
    public ActionBuilder Storm(int at, int until, int degree)
    {
        var key = Add<Keys.Wind>(TimelineKey.Type.Wind, at, until);
        (key.degree, key.power) = (degree, Curve.Constant(22));
        return this;
    }

    /// <summary>Tints the corners of the picture.</summary>
    public ActionBuilder Frame(int at, int until, Color color, float strength = .8f)
    {
        var key = Add<Keys.Filter>(TimelineKey.Type.Filter, at, until);
        (key.filterType, key.gradientColor, key.centerX, key.centerY) = (
            Keys.Filter.FilterType.Gradation,
            new Gradient(color.WithAlpha(0), color),
            Curve.Constant(.5f),
            Curve.Constant(.55f)
        );
        (key.start, key.end, key.fade) = (
            Curve.Constant(.22f),
            Curve.Constant(.78f),
            new Curve(new CurveKey(0, 0), new CurveKey(.15f, strength), new CurveKey(.85f, strength), new CurveKey(1, 0))
        );
        return this;
    }

    /// <summary>Light that comes into the picture from one side, and reaches further and further.</summary>
    /// <param name="degrees">0 from below, 90 from the right.</param>
    public ActionBuilder Shine(int at, int until, Color color, float degrees)
    {
        var key = Add<Keys.Filter>(TimelineKey.Type.Filter, at, until);
        (key.filterType, key.calcMode, key.blendMode, key.gradientColor) = (
            Keys.Filter.FilterType.Gradation,
            Keys.Filter.CalcMode.Linear,
            Keys.Filter.BlendMode.Screen,
            new Gradient(color, color.WithAlpha(0))
        );
        (key.centerX, key.centerY, key.rotation) = (Curve.Constant(.5f), Curve.Constant(.5f), Curve.Constant(degrees));
        (key.start, key.end, key.fade) = (
            Curve.Linear(0, -.3f, 1, .1f),
            Curve.Linear(0, .1f, 1, .9f),
            new Curve(new CurveKey(0, 0), new CurveKey(.2f, 1), new CurveKey(.8f, 1), new CurveKey(1, 0))
        );
        return this;
    }

    /// <summary>An effect at the opponent's place, or at one of the opponent's joints.</summary>
    public ActionBuilder EffectOnOpponent(
        int at,
        int until,
        string template,
        CharacterNode.Id node = CharacterNode.Id.Null,
        bool attached = false
    )
    {
        Effect(at, until, template, node, attached);
        ((Keys.Effect)action.timeline.keys[^1].data!).fromOpponent = true;
        return this;
    }

    /// <summary>Metres from the last effect's node, to the fighter's left, up and front.</summary>
    public ActionBuilder Offset(float left, float up, float front)
    {
        ((Keys.Effect)action.timeline.keys[^1].data!).offsetPosition = new(left, up, front);
        return this;
    }

    /// <summary>Something solid comes into the ring and goes its way: one of the <see cref="Finales.Finale.Things"/>.</summary>
    /// <param name="ofOpponent">It begins at the opponent's place. Front is still where the fighter looks.</param>
    /// <param name="isSky">It surrounds all fighters and hides the place meanwhile.</param>
    public ActionBuilder Thing(
        string name,
        int until,
        Waypoint[] way,
        bool ofOpponent = false,
        bool isSky = false,
        CharacterNode.Id node = CharacterNode.Id.Null,
        int keepsake = -1
    )
    {
        Curve Along(Func<Waypoint, float> value) => Waypoint.Curve(way, value);
        return Script(
            way[0].Frame,
            until,
            new ShowThing
            {
                thing = name,
                fromOpponent = ofOpponent,
                isSky = isSky,
                keepsakeCueId = keepsake,
                node = node,
                left = Along(static spot => spot.Left),
                up = Along(static spot => spot.Up),
                front = Along(static spot => spot.Front),
                pitch = Along(static spot => spot.Turn.X),
                turn = Along(static spot => spot.Turn.Y),
                roll = Along(static spot => spot.Turn.Z),
                width = Along(static spot => spot.Size * spot.Stretch.X),
                height = Along(static spot => spot.Size * spot.Stretch.Y),
                depth = Along(static spot => spot.Size * spot.Stretch.Z),
            }
        );
    }
}

/// <summary>Where a thing is at a frame, in metres to the fighter's left, up and front. The ease rules the way into it.</summary>
public readonly record struct Waypoint(int Frame, float Left, float Up, float Front, float Size = 1, Ease Ease = Ease.Sine)
{
    /// <summary>Degrees.</summary>
    public Vector3 Turn { get; init; }
    public Vector3 Stretch { get; init; } = Vector3.One;

    internal static Curve Curve(Waypoint[] way, Func<Waypoint, float> value)
    {
        if (Array.TrueForAll(way, spot => value(spot) == value(way[0])))
            return Engine.Animation.Curve.Constant(value(way[0]));
        float Slope(int from, float share) =>
            from < 0 || from + 1 >= way.Length
                ? 0
                : share * (value(way[from + 1]) - value(way[from])) / ((way[from + 1].Frame - way[from].Frame) / 60f);
        return new Curve([
            .. way.Select(
                (spot, i) =>
                    new CurveKey(
                        (spot.Frame - way[0].Frame) / 60f,
                        value(spot),
                        Slope(
                            i - 1,
                            spot.Ease is Ease.Linear ? 1
                                : spot.Ease is Ease.Fall ? 2
                                : 0
                        ),
                        i + 1 < way.Length
                            ? Slope(
                                i,
                                way[i + 1].Ease is Ease.Linear ? 1
                                    : way[i + 1].Ease is Ease.Strike ? 3
                                    : 0
                            )
                            : 0
                    )
            ),
        ]);
    }
}

/// <summary>Part of a film, up to a frame of the action.</summary>
/// <param name="Alone">Without the opponent.</param>
public readonly record struct FilmPart(string Film, int Until, float FromSeconds = 0, bool Alone = false);
