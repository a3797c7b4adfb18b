using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Contests;
using Vortan.Battle.Coop;
using Vortan.Battle.Opponents;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Game.Battle;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;

namespace Vortan.Game.Tutorial;

/// <summary>
/// Teaches in a real fight, one thing at a time, as a table of lessons says. First the fight rests and the guide shows what it is
/// about; then the player does it, and the lesson waits for him. Meanwhile the clock stands still and nobody can go down.
/// </summary>
public sealed class BattleCoach : Component
{
    private const float Rest = .5f,
        Patience = 12,
        FarewellSeconds = 3;
    private const int Farewell = 800;

    /// <param name="Words">What he shall do.</param>
    /// <param name="IsDoing">He does it now.</param>
    /// <param name="Seconds">For so long it has to be seen.</param>
    public sealed record Lesson(int Words, Func<TeamManager, bool> IsDoing, float Seconds)
    {
        /// <summary>Something that the battle counts, so many times, in place of something that can be seen.</summary>
        public Lesson(int words, int times, params Counter[] counters)
            : this(words, static _ => false, 0)
        {
            Times = times;
            Counters = counters;
        }

        public int Times { get; }
        public IReadOnlyList<Counter> Counters { get; } = [];

        /// <summary>What is said before, while the fight rests.</summary>
        public (int Words, HudPart About)[] Pages { get; init; } = [];

        /// <summary>What comes of his try and has to be explained before he can go on, and since when it can be seen.</summary>
        public (Func<BattleManager, bool> IsSeen, (int Words, HudPart About)[] Pages)? Turn { get; init; }

        /// <summary>What it takes; the hand points there.</summary>
        public HudPart? Part { get; init; }

        /// <summary>The opponent fights meanwhile.</summary>
        public bool IsAttacked { get; init; }

        /// <summary>Plays the opponent and the partner in a way that lets him try.</summary>
        public Func<TeamManager, IPhaseInputSource>? Sparring { get; init; }

        /// <summary>What has to happen first; his hands rest until then.</summary>
        public Func<BattleManager, bool>? Opening { get; init; }

        /// <summary>Makes sure that it can be tried, as often as that takes.</summary>
        public Action<TeamManager>? Prepare { get; init; }

        /// <summary>He has no use for it any more, as he has found out by himself.</summary>
        public Func<TeamManager, bool>? IsKnown { get; init; }

        public int CountOf(TeamManager team) => Counters.Sum(counter => team.statsMgr.GetCount(counter));
    }

    /// <summary>The first fight: the hands alone.</summary>
    public static readonly Lesson[] Hands =
    [
        new(0, static team => team.requestMove != default, 1),
        new(1, static team => team.status.currentConditionFlag.Has(Condition.NormalAttack), .1f),
        new(501, static team => team.status.isCharging, .7f)
        {
            Pages = [(500, HudPart.Energy)],
            Part = HudPart.Energy,
            Prepare = Drain,
        },
        new(100, static team => team.status.currentConditionFlag.Has(Condition.Arts), .1f) { Part = HudPart.Cards, Prepare = Fill },
        new(600, static team => team.status.currentConditionFlag.Has(Condition.Step), .05f)
        {
            Pages = [(200, HudPart.Fighters)],
            IsAttacked = true,
        },
    ];

    /// <summary>Cards in a row, and friends who take over.</summary>
    public static readonly Lesson[] Cards =
    [
        new(103, 3, Counter.StrikeArtsStart, Counter.ShotArtsStart, Counter.SpecialArtsStart, Counter.ExtraArtsStart)
        {
            Pages = [(1700, HudPart.Energy), (1701, HudPart.Energy)],
            Part = HudPart.Cards,
            Prepare = Fill,
        },
        new(1401, 1, Counter.ExtraArtsStart)
        {
            Pages = [(1400, HudPart.Cards)],
            Part = HudPart.Cards,
            Prepare = static team =>
            {
                Fill(team);
                if (HandOf(team) is [var (slot, _), ..] hand && !hand.Any(static card => card.Type == ArtsType.Extra))
                    team.status.DisguiseArtsCardHand(slot, ArtsType.Extra);
            },
        },
        new(702, 1, Counter.DokabakiWin)
        {
            Pages = [(1402, HudPart.Fighters)],
            Part = HudPart.Cards,
            Prepare = Strikes,
            Sparring = static team => new Sparring(team, isMet: true),
            Turn = (static battle => battle.dokabakiManager.isChallenge, [(700, HudPart.Clash), (701, HudPart.Clash)]),
        },
        new(902, 1, Counter.CharaChange, Counter.CoverChange)
        {
            Pages = [(900, HudPart.Fighters), (1900, HudPart.Fighters)],
            Part = HudPart.Fighters,
        },
    ];

    /// <summary>How to get away, and what a fighter can do only now and then.</summary>
    public static readonly Lesson[] Tricks =
    [
        new(600, 1, Counter.SideStep, Counter.DodgeSucceeded) { Pages = [(602, HudPart.Evade)], IsAttacked = true },
        new(1004, 1, Counter.MainAbility)
        {
            Part = HudPart.Ability,
            Prepare = static team => team.status.ProgressMainAbilityGauge(team.activeCharaIndex, float.MaxValue),
            IsKnown = static team => !team.hasMainAbility || !team.status.CanUseMainAbility(),
        },
        new(1204, 1, Counter.RisingRushStart)
        {
            Pages = [(1003, HudPart.Ability), (1600, HudPart.Finisher)],
            Part = HudPart.Finisher,
            Prepare = static team => team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls,
        },
    ];

    /// <summary>Two against a giant: who is who, how he is cooled, and what happens when his heat is back.</summary>
    public static readonly Lesson[] Heat =
    [
        new(9212, static team => !GiantIs(team, DopEnemyHeatState.Heated), .3f)
        {
            Pages = [(9210, HudPart.Partner), (9211, HudPart.Heat)],
            Part = HudPart.Cards,
            Prepare = static team =>
            {
                Fill(team);
                // His partner may have been faster.
                if (!GiantIs(team, DopEnemyHeatState.Heated))
                    team.battle.enemyTeam.status.ResetDopEnemyHeat();
            },
        },
        new(9221, static team => GiantIs(team, DopEnemyHeatState.Heated), .5f)
        {
            Pages = [(9220, HudPart.Heat)],
            Prepare = static team =>
            {
                team.battle.enemyTeam.status.SubDopEnemyHeat(float.MinValue);
                team.battle.enemyTeam.status.SetDopEnemyHeatState(DopEnemyHeatState.Inflamed);
            },
        },
    ];

    /// <summary>Whom the giant goes for, and how one draws him away from the other.</summary>
    public static readonly Lesson[] Targets =
    [
        new(9214, 1, Counter.DopProvocation)
        {
            Pages = [(9213, HudPart.Partner)],
            Part = HudPart.Taunt,
            Prepare = static team => team.status.SetDopCoolTime(DopAction.Provocation, 0),
        },
        new(9216, 1, Counter.DopCover)
        {
            Part = HudPart.Partner,
            Sparring = static team => new Sparring(team.SubTeam!, isMet: false),
            Prepare = static team => team.status.SetDopCoolTime(DopAction.Cover, 0),
        },
    ];

    /// <summary>What only two can do: hold him for each other, and rush at him together.</summary>
    public static readonly Lesson[] Holds =
    [
        new(9218, 1, Counter.DopDokabakiFinish)
        {
            Pages = [(9217, HudPart.Heat)],
            Part = HudPart.Cards,
            Prepare = Strikes,
            Sparring = static team => new Sparring(team, isMet: true),
        },
        new(9219, 1, Counter.DopDokabakiFinish)
        {
            Part = HudPart.Cards,
            Sparring = static team => new Sparring(team.SubTeam!, isMet: true),
            Prepare = Strikes,
            Opening = static battle => battle.sequenceManager.currentDopDokabakiInfo != null,
        },
        new(1204, 1, Counter.RisingRushStart)
        {
            Pages = [(9215, HudPart.Partner)],
            Part = HudPart.Finisher,
            Prepare = static team => team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls,
        },
    ];

    private readonly BattleScene scene;
    private readonly IReadOnlyList<Lesson> lessons;
    private readonly Action? onTaught;
    private readonly bool isSafe;
    private IPhaseInputSource? opponent,
        partner;
    private bool isAuto;

    private BattleCoach(BattleScene scene, IReadOnlyList<Lesson> lessons, Action? onTaught, bool isSafe) =>
        (this.scene, this.lessons, this.onTaught, this.isSafe) = (scene, lessons, onTaught, isSafe);

    private BattleManager Battle => scene.Ring!.Battle;
    private bool IsFighting => Battle.currentFlowRole == FlowRole.Round;

    /// <summary>The very first fight, for <see cref="BattleOrder.OnBegin"/>. Nobody loses that.</summary>
    public static void Join(BattleScene scene) => scene.content.Add(new BattleCoach(scene, Hands, onTaught: null, isSafe: true));

    /// <param name="onTaught">Called after the last lesson, in place of a fight to the end.</param>
    public static void Join(BattleScene scene, IReadOnlyList<Lesson> lessons, Action? onTaught = null) =>
        scene.content.Add(new BattleCoach(scene, lessons, onTaught, isSafe: false));

    protected override void OnStart() => Run(Teach());

    protected override void OnDestroy() => HideGuide();

    /// <summary>From here on it is a fight like any other.</summary>
    public void Dismiss()
    {
        StopAll();
        Free();
    }

    /// <summary>He knows it all already.</summary>
    public void Pass()
    {
        Dismiss();
        onTaught?.Invoke();
    }

    private void Free()
    {
        HideGuide();
        Battle.SetPause(false, PauseFlag.All, PauseOwner.Guide);
        Protect(false);
        Play(opponent, partner);
        if (isAuto)
            scene.Hud.SetAuto(isOn: true);
    }

    private IEnumerator Teach()
    {
        yield return Wait.Until(() => scene.Ring is { Session: not null });
        var (player, enemy) = (Battle.playerTeam, Battle.enemyTeam);
        (opponent, partner) = (enemy.inputSource, Battle.playerSubTeam?.inputSource);
        Play(null, partner);
        // Nobody learns from watching. Afterwards it is as he has left it.
        isAuto = player.inputSource != null;
        scene.Hud.SetAuto(isOn: false);
        Protect(true);
        yield return Wait.Until(() => IsFighting);
        foreach (var lesson in lessons)
        {
            yield return Wait.Seconds(Rest);
            lesson.Prepare?.Invoke(player);
            if (lesson.IsKnown?.Invoke(player) == true)
                continue;
            Play(null, partner);
            yield return Explain(lesson.Pages);
            if (lesson.Sparring?.Invoke(player) is { } sparring)
                Play(sparring, sparring);
            else
                Play(lesson.IsAttacked ? opponent : null, partner);
            if (lesson.Opening is { } opening)
                yield return Watch(opening);
            yield return Learn(lesson, player);
            if (!IsFighting)
                break;
        }
        Free();
        if (!IsFighting)
            yield break;
        // The last words fall while they fight already.
        Say(Farewell, null);
        yield return Wait.Seconds(FarewellSeconds);
        HideGuide();
        onTaught?.Invoke();
    }

    /// <summary>Decides who plays the others from now on. Nobody leaves them standing.</summary>
    private void Play(IPhaseInputSource? enemy, IPhaseInputSource? friend)
    {
        Battle.enemyTeam.inputSource = enemy;
        if (Battle.playerSubTeam is { } team)
            team.inputSource = friend;
    }

    /// <summary>The fight rests while the guide shows parts of the display.</summary>
    private IEnumerator Explain((int Words, HudPart About)[] pages)
    {
        if (pages.Length == 0)
            yield break;
        Battle.SetPause(true, PauseFlag.All, PauseOwner.Guide);
        foreach (var (words, about) in pages)
            yield return TutorialFunction.PlayNaviAndMask(words, PositionType.Center, () => PlaceOf(about));
        // The key that has turned the last page is no blow yet.
        yield return null;
        Battle.SetPause(false, PauseFlag.All, PauseOwner.Guide);
    }

    /// <summary>Nothing that he has begun before comes in between.</summary>
    private IEnumerator Watch(Func<BattleManager, bool> isOpen)
    {
        Battle.playerTeam.arts.CancelReservation();
        GeneralRoot.Instance.uiTutorial.Show();
        for (var left = Patience; IsFighting && !isOpen(Battle) && left > 0; left -= World.Clock.Delta)
            yield return null;
    }

    private IEnumerator Learn(Lesson lesson, TeamManager player)
    {
        Say(lesson.Words, lesson.Part);
        var (before, done, waited, turn) = (lesson.CountOf(player), 0f, 0f, lesson.Turn);
        while (IsFighting && !(lesson.Times > 0 ? lesson.CountOf(player) - before >= lesson.Times : done >= lesson.Seconds))
        {
            yield return null;
            if (turn is { } next && next.IsSeen(Battle))
            {
                turn = null;
                yield return Explain(next.Pages);
            }
            if (lesson.IsDoing(player))
                done += World.Clock.Delta;
            waited += World.Clock.Delta;
            if (waited < Patience)
                continue;
            // Nothing that he has used up meanwhile may keep him from it.
            waited = 0;
            lesson.Prepare?.Invoke(player);
        }
        HideGuide();
    }

    private void Protect(bool isOn)
    {
        foreach (var team in Battle.Players())
            team.status.isImmortal = isOn || isSafe;
        Battle.enemyTeam.status.isImmortal = Battle.isTimeStop = isOn;
        Battle.dokabakiManager.forceResult = isOn ? DokabakiManager.ForceResult.WIN : DokabakiManager.ForceResult.OFF;
    }

    private void Say(int words, HudPart? part)
    {
        var mask = GeneralRoot.Instance.uiTutorial;
        mask.Show();
        mask.navi.Show(PositionType.Up);
        mask.navi.UpdateTextMessage(words);
        mask.Point(part == null ? null : () => PlaceOf(part));
    }

    /// <summary>Nowhere while he holds the giant himself, as the display steps aside then.</summary>
    private RectTransform? PlaceOf(HudPart? part) =>
        part is { } wanted && Battle.sequenceManager.currentDopDokabakiInfo?.holder.team != Battle.playerTeam
            ? scene.Hud.Parts[wanted].Rect
            : null;

    private static void HideGuide()
    {
        if (GeneralRoot.IsExist)
            GeneralRoot.Instance.uiTutorial.Hide();
    }

    private static bool GiantIs(TeamManager team, DopEnemyHeatState state) =>
        team.battle.enemyTeam.status.varDopTeamStatus is { heatState: var now } && now == state;

    private static void Fill(TeamManager team) => team.status.AddEnergy(float.MaxValue);

    /// <summary>A full gauge would not show that it grows.</summary>
    private static void Drain(TeamManager team) => team.status.AddEnergy(-.7f * team.status.varTeamStatus.energy);

    /// <summary>Nothing but strikes in his hand, and the energy for them.</summary>
    private static void Strikes(TeamManager team)
    {
        Fill(team);
        foreach (var (slot, type) in HandOf(team))
            if (type != ArtsType.Strike)
                team.status.DisguiseArtsCardHand(slot, ArtsType.Strike);
    }

    private static (int Slot, ArtsType Type)[] HandOf(TeamManager team) =>
        [
            .. Enumerable
                .Range(0, team.status.varTeamStatus.artsCardHandIndexes.Length)
                .Select(slot => (slot, team.status.GetArtsCardHand(slot).type))
                .Where(static card => card.type != ArtsType._Invalid),
        ];
}
