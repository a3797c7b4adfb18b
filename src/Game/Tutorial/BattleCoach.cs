using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Opponents;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Engine.Input;
using Vortan.Game.Battle;
using Gesture = Vortan.Game.Tutorial.UIMenuMask.Gesture;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;

namespace Vortan.Game.Tutorial;

/// <summary>
/// Teaches in the fights that are made for it, one thing at a time, while both fight on. Only what is over in a moment stops the fight,
/// once. Nobody of the player's can go down meanwhile, and the Finisher ends it. Whoever touches AUTO has heard enough.
/// </summary>
public sealed class BattleCoach : Component
{
    private const int PraiseSound = 801,
        DoneForHim = 802;

    /// <summary>So long he may find out by himself what needs no words.</summary>
    private const float Discovery = 1;

    /// <summary>For so long pennants have to come with his cards. Then the guide gives him the rest.</summary>
    private const float GatherSeconds = 40;

    /// <summary>From a touched card until it has hit.</summary>
    private const float Blow = 3;

    /// <summary>After his last blow nobody strikes back for so long.</summary>
    private const float Calm = 1;

    /// <summary>So long the first attack may come by itself.</summary>
    private const float LetsHimStrike = 4;

    /// <summary>Until an attack is over.</summary>
    private const float Passes = 1;

    /// <summary>So long the guide says that he does it himself, before he does.</summary>
    private const float HelpsIn = 3;

    /// <summary>What he has used up meanwhile comes back so often.</summary>
    private const float Lack = 1.5f;
    private const int LastSeconds = 30;

    /// <summary>For a moment that does not come nobody waits longer.</summary>
    private const float Unseen = 15;

    /// <summary>Metres from the hips up to the head. Whoever has less lies there, or flies.</summary>
    private const float Upright = .12f;

    /// <summary>How much of each blow an opponent feels, what he keeps for the end, and how much of that he feels then.</summary>
    /// <remarks>The greatest card hurts more than any other, however little is left.</remarks>
    private const float Felt = .5f,
        Left = .4f,
        FeltAtEnd = .05f,
        FeltOfGold = .12f;

    /// <param name="Words">What he shall do.</param>
    /// <param name="Ways">The battle counts when he has done it.</param>
    public sealed record Lesson(int Words, params Counter[] Ways)
    {
        /// <summary>What it takes; the hand points there.</summary>
        public HudPart? Part { get; init; }

        /// <summary>The very card, where not any one will do.</summary>
        public ArtsType? Card { get; init; }

        /// <summary>What the hand shows where nothing is to be pressed.</summary>
        public Gesture Gesture { get; init; }

        /// <summary>Something else than what the battle counts.</summary>
        public Func<TeamManager, bool>? IsDone { get; init; }

        /// <summary>It takes an attack, and stops the fight.</summary>
        public bool IsDodge { get; init; }

        /// <summary>Makes sure that it can be tried, as often as that takes.</summary>
        public Action<TeamManager>? Prepare { get; init; }

        /// <summary>It waits until it was done: in the end the guide does it for him, and says so.</summary>
        public Action<TeamManager>? Help { get; init; }

        /// <summary>So long he has to read words and follow them.</summary>
        public float TrySeconds { get; init; } = 12;

        public int CountOf(TeamManager team) => Ways.Sum(way => team.statsMgr.GetCount(way));

        /// <param name="before">How often he had done it when the lesson began.</param>
        public bool IsDoneSince(int before, TeamManager team) => IsDone?.Invoke(team) ?? CountOf(team) > before;

        /// <summary>It happens at this moment, and counts as soon as the phase is over.</summary>
        public bool IsUnderWay(TeamManager team) => Ways.Any(way => team.statsMgr.GetCurrentPhaseLogCount(way) > 0);
    }

    private static readonly Counter[] cards =
    [
        Counter.StrikeArtsStart,
        Counter.ShotArtsStart,
        Counter.SpecialArtsStart,
        Counter.ExtraArtsStart,
    ];

    /// <summary>The first fight: what wins fights, and what loses them.</summary>
    public static readonly Lesson[] Hands =
    [
        new(100, cards)
        {
            Part = HudPart.Cards,
            Card = ArtsType.Strike,
            Prepare = static team => Hold(team, ArtsType.Strike),
            Help = static team => PlayFirst(team, ArtsType.Strike),
            TrySeconds = 60,
        },
        new(600, Counter.DodgeSucceeded)
        {
            Gesture = Gesture.Swipe,
            IsDodge = true,
            Help = static team => team.RequestActionTrigger(Trigger.Type.RightStep),
            TrySeconds = 60,
        },
        new(700, Counter.NormalAttackStart) { Help = static team => team.RequestActionTrigger(Trigger.Type.Attack), TrySeconds = 60 },
    ];

    /// <summary>The end of such a fight.</summary>
    private static readonly Lesson finisher = new(1204, Counter.RisingRushStart)
    {
        Part = HudPart.Finisher,
        Prepare = static team => team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls,
        Help = static team => team.OnStartRisingRush(),
        TrySeconds = 60,
    };

    /// <summary>Two against a giant: how he is cooled, and how one helps the other.</summary>
    public static readonly Lesson[] Pair =
    [
        new(9212)
        {
            Part = HudPart.Cards,
            IsDone = static team => !team.battle.enemyTeam.status.IsDopEnemyHeatState(DopEnemyHeatState.Heated),
            Prepare = static team => team.status.AddEnergy(float.MaxValue),
            Help = static team => team.battle.enemyTeam.status.SubDopEnemyHeat(float.MaxValue),
        },
        new(9214, Counter.DopProvocation, Counter.DopCover)
        {
            Part = HudPart.Taunt,
            Prepare = static team => team.status.SetDopCoolTime(DopAction.Provocation, 0),
        },
    ];

    private readonly BattleScene scene;
    private readonly IReadOnlyList<Lesson> lessons;
    private readonly Lesson ending;
    private IPhaseInputSource? opponent;

    /// <summary>How much each opponent feels of a blow after the lessons.</summary>
    private float[] usual = [];
    private int said = -1;
    private bool isHard,
        isEnded;

    /// <summary>His blow hits for sure.</summary>
    private bool isUnopposed;

    /// <summary>The next blow that can be evaded stops the fight.</summary>
    private bool holdsBlows;

    /// <summary>Nobody strikes him while he learns something else than to step aside, nor evades him.</summary>
    private bool isSpared;

    private BattleCoach(BattleScene scene, IReadOnlyList<Lesson> lessons, Lesson ending) =>
        (this.scene, this.lessons, this.ending) = (scene, lessons, ending);

    private BattleManager Battle => scene.Ring!.Battle;
    private bool IsFighting => Battle.currentFlowRole == FlowRole.Round;

    /// <summary>He can see and use what words speak about: there is no great attack, and nobody is felled or coming in.</summary>
    private bool IsFree =>
        IsFighting
        && scene.Hud.IsHandShown
        && !IsShown
        && !Battle.enemyTeam.IsActiveCharaOut
        && !Battle.IsPausedBy(PauseOwner.Menu)
        && scene.content.GetInChildren<CutIn>() == null;

    private bool TeachesDodge => lessons.Any(static lesson => lesson.IsDodge);

    private bool IsStriking => IsPlayingCard || Battle.playerTeam.status.currentConditionFlag.Has(Condition.NormalAttack);
    private bool IsPlayingCard =>
        Battle.playerTeam.arts.HasReservedArts() || Battle.playerTeam.status.currentConditionFlag.Has(Condition.Arts);
    private bool IsFinishing =>
        Battle.playerTeam.status is var status
        && (status.varTeamStatus.isRisingRushReserved || status.currentConditionFlag.Has(Condition.RisingRushLaunchAttack));

    /// <summary>He watches what he has done. Plain blows are no reason to take words away that lead him to something else.</summary>
    private bool IsShown => IsFinishing || isSpared && IsPlayingCard;

    /// <summary>He has all that the last lesson takes.</summary>
    private bool IsFinisherDue => TeachesDodge && !isSpared && !holdsBlows && Battle.playerTeam.CanUseRisingRush();

    /// <summary>The next step evades it. Whoever steps aside at the first sign of a blow that is still to come is too early.</summary>
    private bool IsBlowHeld =>
        holdsBlows && Threat.CanBeEvaded(Battle.playerTeam) && Battle.enemyTeam.status.currentConditionFlag.Has(Condition.AttackWarning);

    /// <summary>Somebody has fallen, and nobody comes in for him.</summary>
    private bool IsOver =>
        !IsFighting && Battle is not { currentFlowRole: > FlowRole.Round and < FlowRole.Finish, battleResult: Result.Undecided };

    /// <summary>The very first fight, for <see cref="BattleOrder.OnBegin"/>.</summary>
    public static void Join(BattleScene scene) => Join(scene, Hands);

    public static void Join(BattleScene scene, IReadOnlyList<Lesson> lessons) =>
        scene.content.Add(new BattleCoach(scene, lessons, finisher));

    /// <summary>The first one beside a partner.</summary>
    public static void JoinPair(BattleScene scene) => scene.content.Add(new BattleCoach(scene, Pair, finisher with { TrySeconds = 16 }));

    protected override void OnStart() => Run(Teach());

    protected override void OnUpdate()
    {
        if (isEnded || scene.Ring is not { Session: not null } || !IsFighting)
            return;
        if (Battle.playerTeam.inputSource != null)
        {
            Dismiss();
            return;
        }
        if (isHard)
            Harden();
        // Nobody is struck while he reads what to touch.
        if (isSpared || IsFinisherDue)
            (opponent as AIController)?.HoldOff();
        // It is what he has waited for, or one of his very first blows: nobody steps or walks out of its way.
        var isNow = IsFinishing || isSpared && (said >= 0 || IsStriking);
        if (isNow != isUnopposed)
        {
            Battle.enemyTeam.inputSource = (isUnopposed = isNow) ? null : opponent;
            Battle.enemyTeam.MoveChara(Vector2.Zero);
        }
        // Nobody loses a lesson on the time. Where he learns alone, it does not count at all.
        Battle.isTimeStop = Battle.battleTimer <= LastSeconds || Battle.playerSubTeam == null;
        // The Finisher is the player's: nobody else gets the last pennant.
        foreach (var other in new[] { Battle.enemyTeam, Battle.playerSubTeam })
            if (other != null)
                other.status.varTeamStatus.risingRushBallFlag &= VarTeamStatus.AllRisingRushBalls >> 1;
    }

    protected override void OnDestroy() => HideGuide();

    /// <summary>From here on it is a fight like any other, except that the player cannot lose it.</summary>
    public void Dismiss()
    {
        StopAll();
        (isEnded, holdsBlows) = (true, false);
        HideGuide();
        Resume();
        Soften();
        Battle.isTimeStop = Battle.enemyTeam.status.isImmortal = false;
        Battle.comboModeManager.onActivateComboMode -= Yield;
        Battle.comboModeManager.patience = 0;
        Battle.sequenceManager.onBeginPhase -= HoldBlow;
        Battle.enemyTeam.inputSource = opponent ?? Battle.enemyTeam.inputSource;
    }

    private IEnumerator Teach()
    {
        yield return Wait.Until(() => scene.Ring is { Session: not null });
        var (player, enemy) = (Battle.playerTeam, Battle.enemyTeam);
        opponent = enemy.inputSource;
        enemy.status.isImmortal = true;
        foreach (var team in Battle.Players())
            team.status.isImmortal = true;
        usual = [.. Enumerable.Range(0, enemy.charaCount).Select(i => enemy.status.BaseOf(i).status.receivingDamageAdjustmentCoef.rate)];
        (isHard, isSpared) = (true, TeachesDodge);
        Battle.comboModeManager.onActivateComboMode += Yield;
        Battle.sequenceManager.onBeginPhase += HoldBlow;
        // Before he sees his hand, it holds what the lessons take.
        while (!IsFighting)
        {
            if (!scene.Hud.IsShown)
                foreach (var lesson in lessons)
                    if (lesson.Card is { } card)
                        Deal(player, card);
            yield return null;
        }
        foreach (var lesson in lessons)
        {
            isSpared = TeachesDodge;
            yield return lesson.IsDodge ? TeachDodge(lesson, player) : Teach(lesson, player);
        }
        isSpared = false;
        if (TeachesDodge)
            player.status.onChangeStatus += ExplainBlow;
        SignTeacher.NoteDone(player);
        yield return Gather(player);
        (Battle.comboModeManager.isResultControl, Battle.comboModeManager.successPercentage) = (true, [100, 100, 100, 100]);
        while (!IsOver)
        {
            Battle.comboModeManager.patience = ending.TrySeconds;
            yield return Teach(ending, player);
            yield return null;
        }
    }

    /// <summary>The first blow that hits him after the lessons says how he would have got away.</summary>
    private void ExplainBlow(SChangeStatusEvent change)
    {
        if (change is not { type: SChangeStatusEvent.Type.ComboDamage, after: > 0 })
            return;
        Battle.playerTeam.status.onChangeStatus -= ExplainBlow;
        if (!isEnded)
            scene.Hud.Happenings.Teach(Words.Of(World, Texts.Btl.HitHow), BattleLooks.Arrows(isToStrike: false), static () => false);
    }

    /// <summary>Says what he may try, and waits beside the fight until he has.</summary>
    private IEnumerator Teach(Lesson lesson, TeamManager player)
    {
        var (before, spent, unseen, lacks, alone) = (lesson.CountOf(player), 0f, 0f, 0f, Discovery);
        var (others, isPraised) = (CountOthers(), lesson == ending);
        while (!IsOver && !lesson.IsDoneSince(before, player))
        {
            var isTime = IsTimeFor(lesson);
            var isShown = isTime && alone <= 0 && (lesson.Card is not { } kind || scene.Hud.PlaceOf(kind) != null);
            Tell(lesson, isShown, spent);
            yield return null;
            var seconds = World.Clock.Delta;
            alone -= isTime ? seconds : 0;
            if (isShown)
                (spent, unseen) = (spent + seconds, 0);
            else if (!Battle.IsContestActive)
                unseen += seconds;
            // Whoever tries something else has learnt that, and is led back.
            if (!isPraised && CountOthers() > others)
            {
                isPraised = true;
                Praise();
            }
            if (lesson != ending && unseen > Unseen || lesson.Help == null && spent > lesson.TrySeconds)
                break;
            spent = HelpAfter(spent, lesson);
            if ((lacks -= seconds) > 0)
                continue;
            lacks = Lack;
            if (!lesson.IsUnderWay(player))
                lesson.Prepare?.Invoke(player);
        }
        HideGuide();
        if (!isPraised && spent < lesson.TrySeconds && lesson.IsDoneSince(before, player))
            Praise();
        // Many touch twice: both blows hit before anybody answers them.
        var calm = 0f;
        for (var left = Blow; isSpared && left > 0 && calm < Calm && !IsOver; left -= World.Clock.Delta)
        {
            calm = IsStriking ? 0 : calm + World.Clock.Delta;
            yield return null;
        }

        int CountOthers() => lessons.Where(other => other != lesson).Sum(other => other.CountOf(player));
    }

    private void Praise()
    {
        scene.Hud.Announce(Words.Of(World, Texts.Trl.WellDone));
        World.FindService<ISystemSound>()?.Play(PraiseSound);
    }

    /// <summary>The opponent strikes, and in the moment in which a step aside pays everything waits for it.</summary>
    private IEnumerator TeachDodge(Lesson lesson, TeamManager player)
    {
        // What he has just begun hits first. Whoever never stops is not waited for.
        for (var left = Blow; left > 0 && !IsOver && IsStriking; left -= World.Clock.Delta)
            yield return null;
        var (before, spent, unseen) = (lesson.CountOf(player), 0f, 0f);
        (holdsBlows, isSpared) = (true, false);
        // The first step was his try, whatever came of it.
        while (!IsOver && holdsBlows && !lesson.IsDoneSince(before, player))
        {
            var isShown = IsTimeFor(lesson) && IsBlowHeld;
            WaitForStep(isShown);
            Tell(lesson, isShown, spent);
            yield return null;
            var seconds = World.Clock.Delta;
            if (isShown)
                spent += seconds;
            else if (!Battle.IsContestActive)
            {
                // Whoever strikes without a pause is never struck at: his cards rest for the moment that the other one needs.
                if (unseen < LetsHimStrike && unseen + seconds >= LetsHimStrike)
                {
                    player.LimitTo(Trigger.Flag.LeftStep | Trigger.Flag.RightStep);
                    Battle.enemyTeam.inputSource = new Sparring(player, isMet: false);
                }
                unseen += seconds;
            }
            if (unseen > Unseen)
                break;
            spent = HelpAfter(spent, lesson);
        }
        holdsBlows = false;
        HideGuide();
        Resume();
        Battle.enemyTeam.inputSource = opponent;
        // Before the blow has passed, nobody knows whether it has hit.
        for (var left = Passes; left > 0 && !lesson.IsDoneSince(before, player); left -= World.Clock.Delta)
            yield return null;
        if (lesson.IsDoneSince(before, player))
            Praise();
    }

    /// <summary>Words begin when nobody is thrown or about to be, and then stay until they are read.</summary>
    private bool IsTimeFor(Lesson lesson) =>
        IsFree
        && (said >= 0 || !scene.Ring!.Seen.Any(IsThrown) && (lesson.IsDodge || !TeachesDodge || !Threat.IsAnnounced(Battle.playerTeam)))
        && !lesson.IsUnderWay(Battle.playerTeam);

    /// <param name="spent">Seconds for which he has known it.</param>
    private void Tell(Lesson lesson, bool isShown, float spent)
    {
        var words = lesson.Help != null && spent >= lesson.TrySeconds ? DoneForHim : lesson.Words;
        if (isShown && said != words)
            Say(words, lesson.Part == null ? null : () => PlaceOf(lesson), lesson.Gesture);
        else if (!isShown && said >= 0)
            HideGuide();
    }

    /// <returns>The seconds that count from now on.</returns>
    private float HelpAfter(float spent, Lesson lesson)
    {
        if (lesson.Help is not { } help || spent <= lesson.TrySeconds + HelpsIn)
            return spent;
        help(Battle.playerTeam);
        return lesson.TrySeconds;
    }

    /// <summary>Everything waits for a step, and nothing else that he touches counts.</summary>
    private void WaitForStep(bool isDue)
    {
        var player = Battle.playerTeam;
        Battle.SetPause(isDue, PauseFlag.Battle, PauseOwner.Guide);
        if (!isDue)
            return;
        if (said < 0)
        {
            player.LimitTo(Trigger.Flag.LeftStep | Trigger.Flag.RightStep);
            player.onReceiveTriggerRequest -= Answer;
            player.onReceiveTriggerRequest += Answer;
        }
        // A calm drag to the side means the same.
        if (MathF.Abs(player.requestMove.X) > MathF.Abs(player.requestMove.Y))
            scene.Hud.Hands.Controller.OnFlick(player.requestMove);
    }

    private void Answer(Trigger.Type trigger) => holdsBlows &= trigger is not (Trigger.Type.LeftStep or Trigger.Type.RightStep);

    private void Resume()
    {
        Battle.playerTeam.onReceiveTriggerRequest -= Answer;
        Battle.SetPause(false, PauseFlag.All, PauseOwner.Guide);
        Battle.playerTeam.LimitTo(Trigger.Flag.All);
    }

    /// <summary>Between two pictures of a slow machine it would be too late to step aside.</summary>
    private void HoldBlow(int phase)
    {
        if (IsBlowHeld)
            Battle.SetPause(true, PauseFlag.Battle, PauseOwner.Guide);
    }

    /// <summary>Nothing is said about pennants: he sees them come with his cards, only quicker than in other fights.</summary>
    private IEnumerator Gather(TeamManager player)
    {
        const int forEachCard = 2;
        var played = Played();
        for (var left = GatherSeconds; !IsOver && !player.CanUseRisingRush() && left > 0; left -= World.Clock.Delta)
        {
            var now = Played();
            player.status.GainRisingRushBallAtRandom(forEachCard * (now - played));
            played = now;
            yield return null;
        }

        int Played() => cards.Sum(card => player.statsMgr.GetCount(card));
    }

    /// <summary>From here on the opponent can be beaten, and no heat shields him.</summary>
    private void Yield(TeamManager attacker)
    {
        var enemy = Battle.enemyTeam.status;
        enemy.isImmortal = false;
        enemy.SubDopEnemyHeat(float.MaxValue);
        enemy.SetDopEnemyHeatState(DopEnemyHeatState.Cooleddown);
        Soften();
    }

    private void Soften()
    {
        isHard = false;
        LetFeel(1);
    }

    /// <summary>
    /// Nobody falls before something could be learnt from him: he feels every blow, and the less the nearer he is to his end.
    /// The figures over the fight say the same as his health.
    /// </summary>
    private void Harden() =>
        LetFeel(
            Battle.playerTeam.status.currentConditionFlag.Has(Condition.ArtsUltimate)
                ? FeltOfGold
                : Felt * Math.Max(FeltAtEnd, (Battle.enemyTeam.status.activeCharaVarStatusRef.healthRate - Left) / (1 - Left))
        );

    /// <param name="share">Of what a blow would do.</param>
    private void LetFeel(float share)
    {
        var enemy = Battle.enemyTeam;
        for (var i = 0; i < usual.Length; i++)
            enemy.status.BaseOf(i).status.receivingDamageAdjustmentCoef = new SPermyriad(share * usual[i]);
    }

    private static bool IsThrown(FighterView fighter) =>
        fighter.Chara.GetNodePosition(CharacterNode.Id.b_C_Head).Y - fighter.Chara.GetNodePosition(CharacterNode.Id.b_C_Pelvis).Y < Upright;

    private void Say(int words, Func<RectTransform?>? place, Gesture gesture)
    {
        var mask = GeneralRoot.Instance.uiTutorial;
        mask.Show();
        mask.navi.Show(PositionType.Hint);
        mask.navi.UpdateTextMessage(words);
        mask.Point(place, gesture);
        (said, scene.Hud.Hint) = (words, mask.navi.group.Owner);
    }

    private RectTransform? PlaceOf(Lesson lesson) => lesson.Card is { } kind ? scene.Hud.PlaceOf(kind)?.Rect : PlaceOf(lesson.Part);

    /// <summary>Nowhere while he holds the giant himself, as the display steps aside then.</summary>
    private RectTransform? PlaceOf(HudPart? part) =>
        part is { } wanted && Battle.sequenceManager.currentDopDokabakiInfo?.holder.team != Battle.playerTeam
            ? scene.Hud.Parts[wanted].Rect
            : null;

    private void HideGuide()
    {
        said = -1;
        if (scene.Hud is { } hud)
            hud.Hint = null;
        if (GeneralRoot.IsExist)
            GeneralRoot.Instance.uiTutorial.Hide();
    }

    /// <summary>A card of this kind in his hand, and the energy for it.</summary>
    private static void Hold(TeamManager team, ArtsType type)
    {
        if (!team.status.CanReserveEnergy(team.status.GetArtsCost(type)))
            team.status.AddEnergy(float.MaxValue);
        Deal(team, type);
    }

    /// <summary>The card comes like any other one. In a full hand it first takes the place of one that he has twice, or could spare.</summary>
    private static void Deal(TeamManager team, ArtsType type)
    {
        var (status, hand) = (team.status, HandOf(team));
        if (hand.Length == 0 || hand.Any(card => card.Type == type))
            return;
        // A golden one may be on its way.
        if (status.varTeamStatus.nextArtsCardFakeType == ArtsType._Invalid)
            status.varTeamStatus.nextArtsCardFakeType = type;
        if (hand.Length < status.varTeamStatus.artsCardHandIndexes.Length)
        {
            status.DrawArtsCard(ArtsCardDrawSituationFlag.OnTutorial);
            return;
        }
        // His great cards are what he looks forward to, and a stage may ask for the rare ones.
        status.DisposeArtsCardHand(
            hand.OrderByDescending(card => hand.Count(other => other.Type == card.Type))
                .ThenBy(static card => card.Type is ArtsType.Strike or ArtsType.Shot ? 0 : 1)
                .First()
                .Slot
        );
    }

    private static void PlayFirst(TeamManager team, ArtsType type)
    {
        foreach (var (slot, kind) in HandOf(team))
            if (kind == type && team.arts.ReserveArtsSlot(slot))
                return;
    }

    private static (int Slot, ArtsType Type)[] HandOf(TeamManager team) =>
        [
            .. Enumerable
                .Range(0, team.status.varTeamStatus.artsCardHandIndexes.Length)
                .Select(slot => (slot, team.status.GetArtsCardHand(slot).type))
                .Where(static card => card.type != ArtsType._Invalid),
        ];
}
