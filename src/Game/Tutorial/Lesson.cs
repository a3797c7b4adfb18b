using System.Reflection;
using Vortan.Game.Items;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Place = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Tutorial;

/// <summary>Marks a class whose fields are lessons. It stands beside the screens that they are about.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class LessonsAttribute : Attribute;

/// <summary>What the guide teaches on one screen. <see cref="Lessons"/> begins it when it is due.</summary>
/// <param name="step">Stored when the lesson is over, so that it doesn't come again. Without it, only the condition counts.</param>
/// <param name="opens">A game mode that the lesson opens.</param>
public abstract class Lesson(Step? step, Unlock? opens)
{
    public Step? Step => step;
    public abstract Type Screen { get; }

    public bool IsOver =>
        step is { } learnt ? Player.Tutorial.isStepClear(learnt) : opens is { } mode && Player.Tutorial.isGameModeUnlockClear(mode);

    internal abstract bool IsDue(SceneBase screen);
    internal abstract IEnumerator Play(SceneBase screen);

    protected IEnumerator Store()
    {
        // The step ends the lesson for ever, so the mode must be open before.
        if (opens is { } mode)
        {
            yield return SceneRoot.Instance.UpdateGameModeUnlockProc((int)mode);
            if (!Player.Tutorial.isCompleteIntroduction((int)mode))
                yield break;
        }
        if (step is { } learnt && !Player.Tutorial.isStepClear(learnt))
            yield return SceneRoot.Instance.UpdateTutorialStepProc(learnt);
    }
}

/// <summary>
/// A lesson as a table of steps:
/// <code>private static readonly Lesson bench = new Lesson&lt;EquipPowerup&gt;(Step.EQUIP_LIST)
///     .Say(Texts.Trl.ThisIsTheWorkbench).Read(Category.EquipmentPowerUp).Press(Texts.Trl.EquipmentBook, page => page.archive).Say(Texts.Trl.ChoosePieceAndTry);</code>
/// </summary>
public sealed class Lesson<T>(Step? step = null, Unlock? opens = null) : Lesson(step, opens)
    where T : SceneBase
{
    private readonly List<(Func<T, IEnumerator> Routine, bool IsOver)> steps = [];
    private Func<T, bool> isDue = static _ => true;
    private bool goesOn;

    public override Type Screen => typeof(T);

    internal override bool IsDue(SceneBase screen) => isDue((T)screen);

    /// <summary>Begins only then.</summary>
    public Lesson<T> When(Func<T, bool> condition)
    {
        isDue = condition;
        return this;
    }

    /// <summary>The guide says something; a touch goes on.</summary>
    public Lesson<T> Say(TextId words, Place place = Place.Center) => Do(_ => TutorialFunction.PlayNavi(words, place));

    /// <summary>The guide speaks about some parts, which stay bright; a touch goes on.</summary>
    public Lesson<T> Show(TextId words, Place place, params Func<T, SceneObject?>[] parts) =>
        Do(screen => TutorialFunction.PlayNaviAndMask(words, place, PartsOf(screen, parts)));

    /// <summary>The same about one part, at which the hand points.</summary>
    public Lesson<T> Point(TextId words, Func<T, SceneObject?> part, Place place = Place.Center) =>
        Do(screen => TutorialFunction.PlayNaviAndMask(words, place, isArrowVisible: true, PartsOf(screen, [part])));

    /// <summary>The player has to press a button, which does nothing else this time.</summary>
    public Lesson<T> Press(TextId words, Func<T, ButtonExpansion> button, Place place = Place.Center) =>
        Do(screen => PressProc(screen, button(screen), words, place));

    /// <summary>
    /// The player has to use a part of the screen. The step ends when that has happened: without a condition, when something has opened.
    /// </summary>
    /// <param name="words">None when the hand says enough.</param>
    public Lesson<T> Use(TextId? words, Func<T, SceneObject?> part, Func<T, bool>? until = null, Place place = Place.Center) =>
        Do(screen =>
            TutorialFunction.PlayNaviAndMask(
                words,
                () => part(screen)?.Rect,
                place,
                () => HasLeft(screen) || (until?.Invoke(screen) ?? SceneRoot.Instance.currentScene != screen)
            )
        );

    /// <summary>Pages with pictures explain these subjects.</summary>
    public Lesson<T> Read(params Category[] subjects) => Do(_ => TutorialFunction.OpenTutorialDialog(subjects));

    /// <summary>Waits for something that the player or the screen does.</summary>
    public Lesson<T> Await(Func<T, bool> condition) => Add(screen => Until(() => condition(screen) || HasLeft(screen)), isOver: true);

    /// <summary>Points at the answer to a question that has come over the screen, also to one about a price. No other can be given.</summary>
    /// <param name="words">None when the question says enough.</param>
    public Lesson<T> Answer(TextId? words, bool isYes = true) => Add(screen => AnswerProc(screen, words, isYes), isOver: true);

    public Lesson<T> Do(Func<T, IEnumerator> routine) => Add(routine, isOver: false);

    /// <param name="isOver">Something else may lie over the screen.</param>
    private Lesson<T> Add(Func<T, IEnumerator> routine, bool isOver)
    {
        steps.Add((routine, isOver));
        return this;
    }

    public Lesson<T> Do(Action<T> action) =>
        Do(screen =>
        {
            action(screen);
            return Array.Empty<object>().GetEnumerator();
        });

    /// <summary>What follows is no longer needed to have learnt it.</summary>
    public Lesson<T> Keep() => Do(_ => Store());

    /// <summary>Another screen ends the lesson.</summary>
    public Lesson<T> GoOn()
    {
        goesOn = true;
        return this;
    }

    internal override IEnumerator Play(SceneBase screen)
    {
        foreach (var (routine, isOver) in steps)
        {
            // A step may have opened something over the screen.
            if (!isOver)
                yield return Until(() => HasLeft(screen) || screen.isSceneEnable && SceneRoot.Instance.currentScene == screen);
            if (HasLeft(screen))
                yield break;
            yield return routine((T)screen);
        }
        screen.World.BeginPage();
        if (!goesOn)
            yield return Store();
    }

    private static Func<RectTransform?>[] PartsOf(T screen, Func<T, SceneObject?>[] parts) =>
        [.. parts.Select(part => (Func<RectTransform?>)(() => part(screen)?.Rect))];

    private static IEnumerator PressProc(T screen, ButtonExpansion button, TextId words, Place place)
    {
        var isPressed = false;
        button.Instead = () => isPressed = true;
        try
        {
            yield return TutorialFunction.PlayNaviAndMask(words, () => button.Owner.Rect, place, () => isPressed || HasLeft(screen));
        }
        finally
        {
            button.Instead = null;
            // The guide had led the keys here, and the next Enter would really press it.
            if (screen.World.FindService<PointerInput>() is { } keys && keys.Focus == button.Owner)
                keys.Focus = null;
        }
    }

    private static IEnumerator Until(Func<bool> condition)
    {
        yield return Wait.Until(condition);
    }

    private static IEnumerator AnswerProc(T screen, TextId? words, bool isYes)
    {
        ButtonExpansion? answer = null;
        yield return Wait.Until(() =>
            HasLeft(screen)
            || SceneRoot.Instance.currentScene is { isSceneEnable: true } question
                && (
                    answer = question switch
                    {
                        CommonDialog dialog => (isYes ? dialog.Right : dialog.Left).Button,
                        ItemConfirmationDialog dialog => dialog.buttons[isYes ? 1 : 0],
                        _ => null,
                    }
                ) != null
        );
        if (answer == null)
            yield break;
        var asked = SceneRoot.Instance.currentScene;
        yield return TutorialFunction.PlayNaviAndMask(
            words,
            () => answer.Owner.Rect,
            Place.Up,
            () => SceneRoot.Instance.currentScene != asked
        );
    }

    private static bool HasLeft(SceneBase screen) => Lessons.HasLeft(screen);
}

/// <summary>Brings lessons to their screens. Screens know nothing of it.</summary>
public static class Lessons
{
    /// <summary>Seconds without anything new after which a screen counts as quiet.</summary>
    private const float Silence = .3f;

    private static readonly Lesson[] all =
    [
        .. typeof(Lessons)
            .Assembly.GetTypes()
            .Where(static type => type.IsDefined(typeof(LessonsAttribute), inherit: false))
            .SelectMany(static type => type.GetFields(BindingFlags.Static | BindingFlags.NonPublic | BindingFlags.Public))
            .Select(static field => field.GetValue(null))
            .OfType<Lesson>(),
    ];

    /// <summary>Of each screen in the order in which they come.</summary>
    public static IReadOnlyList<Lesson> All => all;

    /// <summary>Watches an open screen for lessons that are due, as long as there are any left.</summary>
    internal static void Attend(SceneBase screen)
    {
        if (UserDataRoot.IsExist && all.Any(lesson => lesson.Screen == screen.GetType()))
            screen.Run(Steps());

        IEnumerator Steps()
        {
            var left = all.Where(lesson => lesson.Screen == screen.GetType()).ToList();
            while (left.RemoveAll(static lesson => lesson.IsOver) >= 0 && left.Count > 0)
            {
                yield return null;
                yield return Quiet(screen);
                if (!HasLeft(screen))
                    yield return Teach(screen, left);
            }
        }
    }

    /// <summary>All lessons that are due now, for screens on which something else has to wait for them.</summary>
    /// <param name="only">Just the lesson about this.</param>
    public static IEnumerator Teach(SceneBase screen, Step? only = null) =>
        Teach(
            screen,
            [.. all.Where(lesson => lesson.Screen == screen.GetType() && !lesson.IsOver && (only == null || lesson.Step == only))]
        );

    /// <summary>What the guide teaches now. A screen that waits for a lesson and the watcher of all screens may both find it due.</summary>
    private sealed class UnderWay
    {
        public HashSet<Lesson> Lessons { get; } = [];
    }

    /// <summary>Each lesson comes once in a visit, even if it could not be stored.</summary>
    private static IEnumerator Teach(SceneBase screen, List<Lesson> left)
    {
        var underWay = SceneRoot.Instance.State<UnderWay>().Lessons;
        while (
            !HasLeft(screen) && Player.Tutorial.isEndFirstTutorial && left.Find(lesson => !lesson.IsOver && lesson.IsDue(screen)) is { } due
        )
        {
            left.Remove(due);
            if (!underWay.Add(due))
            {
                yield return Wait.Until(() => !underWay.Contains(due));
                continue;
            }
            try
            {
                yield return due.Play(screen);
            }
            finally
            {
                underWay.Remove(due);
            }
        }
    }

    internal static bool HasLeft(SceneBase screen) =>
        SceneRoot.Instance is var root
        && (root is { isChange: true, isOpenSceneNow: false } || root.activeScene != screen && !root.Piled.Contains(screen));

    /// <summary>Waits until the player could use the screen, or has left it.</summary>
    internal static IEnumerator Quiet(SceneBase screen, float seconds = Silence)
    {
        var general = GeneralRoot.Instance;
        for (var quiet = 0f; quiet < seconds && !HasLeft(screen); quiet += screen.World.Clock.Delta)
        {
            if (!screen.isSceneEnable || SceneRoot.Instance.currentScene != screen || general.IsBusy || general.SubCast.display)
                quiet = 0;
            yield return null;
        }
    }
}
