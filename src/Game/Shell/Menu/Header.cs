using System.Globalization;
using Vortan.Engine.Animation;
using Vortan.Game.Items;
using Vortan.Game.Missions;

namespace Vortan.Game.Shell;

/// <summary>The player's level, stamina and money over every menu.</summary>
public sealed partial class Header : Component
{
    /// <summary>Which sections are shown. Coins come on top of the full bar, on pages that take them.</summary>
    [Flags]
    public enum Type
    {
        None,
        Zlv,
        Stamina,
        ZlvStamina,
        Stone,
        ZlvStone,
        StaminaStone,
        Full,
        Coin,
        FullCoin = Full | Coin,
    }

    /// <summary>A part of the bar that comes and goes on its own.</summary>
    public sealed record Section(Type Type, CanvasGroup Group, AnimationContller Animator);

    private const int MostLevel = 999;

    public required Text zLvText { get; init; }

    public required Image levelProgress { get; init; }
    public required Text stones { get; init; }
    public required ButtonExpansion stonePlusButton { get; init; }
    public required Text quib { get; init; }
    public required LifeView lifeView { get; init; }
    public required Section[] sections { get; init; }
    public required SceneObject levelPlace { get; init; }

    /// <summary>Darkens the bright sky over home.</summary>
    public required SceneObject shade { get; init; }
    public required CanvasGroup canvasGroup { get; init; }
    public required AnimationContller animator { get; init; }

    public bool isActive { get; private set; }

    /// <summary>Slides in for a screen that has a header. If it is shown already, only its numbers change.</summary>
    /// <param name="isHome">Elsewhere the way back has the corner.</param>
    public void In(Type viewType = Type.Full, bool isHome = false)
    {
        Refresh();
        UiKit.TopLeft(levelPlace, isHome ? LevelAtHome : LevelBesideStamina, LevelTop);
        shade.Active = isHome;
        // The shop would end a result before all of it was told.
        stonePlusButton.Enable(SceneRoot.Instance.activeScene is not IGoesOn);
        var isCovered = GeneralRoot.Instance.UIFade.IsCovered;
        foreach (var section in sections)
        {
            var isShown = viewType.HasFlag(section.Type);
            if (section.Group.BlocksTouches == isShown)
                continue;
            section.Group.BlocksTouches = isShown;
            // Disappears with the covered page instead of sliding away over the next one.
            section.Group.Alpha = isShown || !isCovered ? 1 : 0;
            section.Animator.Play(isShown ? "in" : "out");
        }
        if (isActive)
            return;
        isActive = true;
        canvasGroup.Alpha = 1;
        canvasGroup.BlocksTouches = true;
        animator.Play("in");
    }

    public void Out()
    {
        if (!isActive)
            return;
        isActive = false;
        canvasGroup.BlocksTouches = false;
        animator.Play("out");
        if (GeneralRoot.Instance.UIFade.IsCovered)
            canvasGroup.Alpha = 0;
    }

    public void SetZLvText(int level) => zLvText.Content = Math.Min(level, MostLevel).ToString(CultureInfo.InvariantCulture);

    public void Refresh()
    {
        if (!UserDataRoot.IsExist)
            return;
        stones.Content = Numbers.Grouped(Player.Item.Stones);
        quib.Content = Numbers.Short(Player.Item.quib);
        levelProgress.FillAmount = MissionManager.Instance.LevelShare;
        lifeView.Refresh();
    }

    /// <summary>The bar stands in its place with the player's stamina.</summary>
    private bool ShowsStamina =>
        isActive
        && !animator.animatorIsPlaying
        && !GeneralRoot.Instance.UIFade.display
        && Array.Exists(
            sections,
            static section => section.Type == Type.Stamina && section.Group.BlocksTouches && !section.Animator.animatorIsPlaying
        );

    protected override void OnCreate()
    {
        lifeView.IsSeen = () => ShowsStamina;
        canvasGroup.Alpha = 0;
        canvasGroup.BlocksTouches = false;
        SetZLvText(1);
        lifeView.plusButton.onClick += () => Visit(static root => root.Ask<StaminaRecoveryFlow>());
        // Players without enough prisms are there already; another visit would close what they wanted to buy.
        stonePlusButton.onClick += () =>
        {
            if (SceneRoot.Instance.CurrentSceneTag != "Shop")
                Visit(static root => root.Visit("Shop"));
        };
        var events = PlayerEvents.Current;
        events.On((StonesChanged _) => Refresh());
        events.On((EnergyTankChanged _) => Refresh());
        events.On((StaminaChanged _) => Refresh());
        events.On(
            (FlarionPointsChanged player) =>
            {
                SetZLvText(player.ZLevel);
                Refresh();
            }
        );
    }

    private void Visit(Func<SceneRoot, IEnumerator> steps) => Run(steps(SceneRoot.Instance));
}

/// <summary>Ten points of stamina, the time to the next one, and the tank.</summary>
public sealed class LifeView : Component
{
    private const int Unknown = int.MaxValue;
    private const float Dim = .22f,
        GoesIn = .25f,
        AllGoIn = .6f;

    private Routine? updating,
        going;
    private Animator[] recovering = [];
    private int current,
        shown = Unknown;

    /// <summary>Spent points wait with their movement until it can be seen.</summary>
    public Func<bool> IsSeen { get; set; } = static () => true;

    public required Image[] points { get; init; }
    public required Text lifeLimitText { get; init; }
    public required Text tankBarText { get; init; }
    public required ButtonExpansion plusButton { get; init; }

    protected override void OnCreate() =>
        recovering = [
            .. points.Select(static point =>
                point
                    .Owner.Add(new Animator())
                    .AddState("recovery", Move.Scale(1.9f, 1, .34f, Eases.OutBack))
                    .AddState(
                        "off",
                        Move.Fade(1, Dim, GoesIn)
                            .With(Move.Scale(1, .4f, GoesIn * .7f, Eases.InCubic).Then(Move.Scale(.4f, 1, GoesIn * .3f)))
                    )
            ),
        ];

    protected override void OnUpdate()
    {
        if (current >= shown || shown == Unknown || going is { IsDone: false } || !IsSeen())
            return;
        var (from, to) = (Math.Min(shown, points.Length), current);
        shown = current;
        going = Run(Go());

        // The last one first.
        IEnumerator Go()
        {
            var pause = Math.Min(GoesIn / 2, (AllGoIn - GoesIn) / Math.Max(1, from - to - 1));
            for (var i = from - 1; i >= to; i--)
            {
                recovering[i].Play("off");
                yield return Wait.Seconds(i > to ? pause : GoesIn);
            }
        }
    }

    public void Refresh()
    {
        Stop(updating);
        if (IsActiveAndEnabled)
            updating = Run(LifeUpdateProc());
    }

    private IEnumerator LifeUpdateProc()
    {
        while (true)
        {
            var stamina = Player.common.stamina;
            current = stamina.GetCurrentStaminaValue();
            if (current >= shown || shown == Unknown)
                ShowPoints();
            var isFull = current >= stamina.GetMaxStaminaValue();
            var untilNext = isFull ? TimeSpan.Zero : stamina.GetNextStaminaSpan();
            lifeLimitText.Content = Words.Of(World, Texts.Com.Next, untilNext.ToString(@"mm\:ss", CultureInfo.InvariantCulture));
            var capacity = Master.common_setting.Number("st_tank_limit", 0);
            tankBarText.Content = Words.Of(World, Texts.Com.Tank, $"{Numbers.Grouped(stamina.tankValue)}/{Numbers.Grouped(capacity)}");
            plusButton.Enable(!isFull);
            plusButton.Owner.GetOrAdd<CanvasGroup>().Alpha = isFull ? .45f : 1;
            if (isFull)
                yield break;
            yield return Wait.Seconds(1);
        }
    }

    /// <summary>At once; only those that are new spring up.</summary>
    private void ShowPoints()
    {
        if (current > shown)
        {
            Stop(going);
            going = null;
        }
        if (going is { IsDone: false })
            return;
        for (var i = 0; i < points.Length; i++)
            points[i].Alpha = i < current ? 1 : Dim;
        for (var i = shown; i < Math.Min(current, points.Length); i++)
            recovering[i].Play("recovery");
        shown = current;
    }
}
