/*
 * Shows one clash from its cut-ins to its result, driven by the callbacks of DokabakiManager.
 * Build lays out two nodes, the gauge and the result, both hidden by a CanvasGroup with Alpha 0,
 * and then subscribes to the clash and to the hands' taps. While the clash is active and its gauge
 * shown, OnUpdate copies the manager's values into the bar, and a tap or key goes through Stop.
 * The score comes back through OnDeclare; ShowResult then hides the gauge and plays the result.
 * The clash itself is decided in the manager: this class only asks for the stop and displays what
 * it is told.
 */
using System.Globalization;
using Vortan.Battle.Btl;
using Vortan.Battle.Contests;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle.Contests;

/// <summary>Display of a clash: the gauge, the tap that stops it, and both scores and times.</summary>
public sealed class ClashGauge : Component
{
    private const int Width = 860,
        Height = 84;
    private const float Aside = 260,
        Arrives = .16f,
        Leaves = .15f;

    /// <summary>Seconds from one fighter's cut-in to the other's, and from there to the gauge.</summary>
    private const float DokabakiCutInWaitTime = .6f;

    private readonly BattleRing ring;
    private readonly DokabakiManager clash;
    /// <summary>
    /// Index 0 is the player's side and index 1 the opponent's, here and in faces, whichever of
    /// them stands on the left.
    /// </summary>
    private readonly Text[] scores = new Text[2],
        times = new Text[2];
    private readonly Image[] faces = new Image[2];
    /// <summary>
    /// The constructor leaves these empty; Build is its only caller and fills them before it adds
    /// the component to the parent, so OnUpdate can use them without a check.
    /// </summary>
    private SceneObject gauge = null!,
        result = null!;
    private Image fill = null!;
    private Text call = null!,
        verdict = null!;
    private Animator stopping = null!,
        showing = null!;
    private Func<FighterSheet, BattleCast> castOf = null!;
    private BattleHands hands = null!;
    /// <summary>
    /// Set by the first touch that Stop accepts and cleared when the next clash begins; if it
    /// stayed set, no later clash could be stopped from here.
    /// </summary>
    private bool isTouchFlag;

    private ClashGauge(BattleRing ring) => (this.ring, clash) = (ring, ring.Battle.dokabakiManager);

    public static void Build(UiKit ui, SceneObject parent, BattleHud hud, BattleRing ring, Func<FighterSheet, BattleCast> castOf)
    {
        var shown = new ClashGauge(ring)
        {
            castOf = castOf,
            hands = hud.Hands,
            gauge = ui.Node("clash", Width, 320),
            result = ui.Node("clash result", 1080, 420),
        };
        T Put<T>(T element, SceneObject into, float x, float y)
            where T : Graphic
        {
            element.Owner.SetParent(into);
            return UiKit.At(element, .5f, .5f, x, y);
        }

        Text Label(int size, SceneObject into, float x, float y, float width) =>
            Put(ui.Label("", new TextStyle(size, 900) { Lean = .16f, Outline = 8 }, Tint.White, width, Align.Center), into, x, y);

        shown.call = Label(60, shown.gauge, 0, 110, Width);
        shown.call.Overflow = Overflow.Fit;
        var (bar, fill, lost) = ui.Gauge(Width, Height, (Tint.LimeHigh, Tint.Lime));
        lost.Enabled = false;
        shown.fill = fill;
        bar.SetParent(shown.gauge);
        UiKit.At(bar, .5f, .5f);
        // The golden part covers the share from PerfectFrom to the full bar and is moved until it
        // ends at the right edge. Were PerfectFrom .75, it would be 215 wide with its centre at
        // 322.5, and so end at 430, half of Width.
        var golden = (int)(Width * (1 - DokabakiManager.PerfectFrom));
        Put(ui.Picture(BattleLooks.FullPart(golden, Height)), bar, (Width - golden) / 2f, 0);
        shown.stopping = bar.Add(new Animator());
        shown.stopping.AddState("stop", Move.Scale(1.16f, 1, .22f, Eases.OutCubic));
        shown.stopping.AddState("perfect", Move.Scale(1.25f, 1, .4f, Eases.OutCubic));
        shown.gauge.Add(new CanvasGroup { Alpha = 0 });
        shown.gauge.SetParent(parent);
        UiKit.At(shown.gauge, .5f, 0, 0, 380);

        shown.verdict = Label(60, shown.result, 0, 222, 1000);
        for (var i = 0; i < 2; i++)
        {
            var x = i == 0 ? -Aside : Aside;
            shown.faces[i] = Put(ui.Picture(BattleLooks.CardOrder, 220, 220), shown.result, x, 60);
            shown.scores[i] = Label(116, shown.result, x, -110, 480);
            shown.times[i] = Label(44, shown.result, x, -188, 480);
            shown.times[i].Overflow = Overflow.Fit;
        }
        shown.result.Add(new CanvasGroup { Alpha = 0 });
        shown.result.SetParent(parent);
        UiKit.At(shown.result, .5f, 0, 0, 400);
        shown.showing = shown.result.Add(new Animator());
        // Both states end at alpha 0. The hold is what remains of resultTime after coming and
        // leaving, so that the whole takes resultTime: 2 seconds would leave 1.69 to hold. The
        // setting is read once, while building.
        foreach (
            var (name, comes, leaves) in new[]
            {
                ("won", Move.Scale(1.4f, 1, Arrives, Eases.OutCubic), Move.Scale(1, 1.2f, Leaves)),
                ("lost", Move.Scale(.7f, 1, Arrives, Eases.OutCubic), Move.Scale(1, .8f, Leaves)),
            }
        )
            shown.showing.AddState(
                name,
                Move.Fade(0, 1, .08f)
                    .With(comes)
                    .Then(Move.Hold(shown.clash.timeSettings.resultTime - Arrives - Leaves))
                    .Then(Move.Fade(1, 0, Leaves).With(leaves))
            );
        parent.Add(shown);

        var clash = shown.clash;
        var sounds = ring.HudSounds;
        clash.onBeginDokabaki += _ =>
        {
            shown.isTouchFlag = false;
            shown.call.Content = Words.Of(ring.World, Texts.Btl.TapWhenFull);
            sounds.PlayCommonHudSound(CommonHudCue.DokabakiStart);
        };
        clash.onShowCutIn += () =>
        {
            // The fighters' plates need the place of an earlier announcement.
            hud.StopAnnounce();
            shown.Run(CutIns());
        };
        clash.onGaugeIn += () => sounds.PlayCommonHudSound(CommonHudCue.DokabakiOpponentGaugeIn);
        clash.onDeclareScore += shown.OnDeclare;
        clash.onDisplayResult += shown.ShowResult;
        // Jumping to the end of "won" clears the result after a defeat too, since its last frame
        // is as invisible as that of "lost".
        clash.onEndDokabaki += (_, _) => shown.showing.Play("won", normalizedTime: 1);
        hud.Hands.Tapped += shown.Stop;

        // The player's fighter first, then the opponent's, each from where it stands.
        IEnumerator CutIns()
        {
            // Read once, so that both plates keep opposite sides even if the camera moves during
            // the wait.
            var isOwnLeft = shown.IsOwnLeft;
            Show(ring.Battle.playerTeam, !isOwnLeft, CutIn.BelowFaces, 2 * DokabakiCutInWaitTime);
            for (var time = 0f; time < DokabakiCutInWaitTime; time += CutIn.Delta(ring.Battle, ring.World))
                yield return null;
            Show(ring.Battle.enemyTeam, isOwnLeft, CutIn.AboveFaces, DokabakiCutInWaitTime);
        }

        // The first plate is given 1.2 - .2 = 1 second and the second, which starts .6 later, .6 -
        // .2 = .4, so both times run out together. The sound is heard even when the team has no
        // view and no plate appears.
        void Show(TeamManager team, bool isRight, float height, float stays)
        {
            sounds.PlayCommonHudSound(CommonHudCue.DokabakiCutIn);
            if (ring.ViewOf(team) is { } view)
                CutIn.Play(ui, parent, view.Cast, "", team, isRight, height, stays - .2f);
        }
    }

    /// <summary>Only the first touch counts.</summary>
    private void Stop()
    {
        // A touch refused here does not set the flag, so one made too early or during a pause does
        // not use up the player's only try.
        if (!clash.isChallenge || isTouchFlag || ring.Battle.IsPaused(PauseFlag.Logic))
            return;
        isTouchFlag = true;
        // With an inputSource on the player's team, the touch is only noted and heard; StopGauge
        // is not called from here.
        if (ring.Battle.playerTeam.inputSource == null)
            clash.StopGauge();
        ring.HudSounds.PlayCommonHudSound(CommonHudCue.DokabakiGaugeStop);
    }

    /// <summary>
    /// The opponent's score is passed over here and first appears in ShowResult, beside the
    /// player's own.
    /// </summary>
    private void OnDeclare(int score, float time, bool isPlayer, bool isPerfect)
    {
        if (!isPlayer)
            return;
        stopping.Play(isPerfect ? "perfect" : "stop");
        if (isPerfect)
            ring.HudSounds.PlayCommonHudSound(CommonHudCue.DokabakiGaugeStopPerfect);
        call.Content = $"{Words.Of(World, Texts.Onl.PointsN, score)}  {TimeText(time)}";
    }

    private string TimeText(float seconds) => Words.Of(World, Texts.Btl.StoppedAfter, seconds.ToString("f2", CultureInfo.CurrentCulture));

    private void ShowResult(int ownScore, float ownSeconds, int otherScore, float otherSeconds, bool isWin)
    {
        var teams = new[] { ring.Battle.playerTeam, ring.Battle.enemyTeam };
        for (var i = 0; i < 2; i++)
        {
            // Reads as (i == 0) == isWin: after a defeat it is false for the player at 0 and true
            // for the opponent at 1, who then gets the bright colours.
            var isBetter = i == 0 == isWin;
            faces[i].Sprite = BattleLooks.Portrait(castOf(teams[i].activeChara.charaMaster), 220);
            faces[i].Color = isBetter ? Color.White : Color.Hex(0x6A6488);
            scores[i].Content = (i == 0 ? ownScore : otherScore).ToString(CultureInfo.InvariantCulture);
            scores[i].Color = Color.Hex(isBetter ? Tint.LimeHigh : Tint.Mist);
            times[i].Content = TimeText(i == 0 ? ownSeconds : otherSeconds);
        }
        verdict.Content = Words.Of(World, isWin ? Texts.Btl.ClashWon : Texts.Btl.ClashLost);
        verdict.Color = Color.Hex(isWin ? Tint.LimeHigh : Tint.Coral);
        StandBelowFighters();
        // The result takes the gauge's place.
        gauge.Get<CanvasGroup>()!.Alpha = 0;
        showing.Play(isWin ? "won" : "lost");
        ring.HudSounds.PlayCommonHudSound(isWin ? CommonHudCue.DokabakiWin : CommonHudCue.DokabakiLose);
    }

    /// <summary>
    /// Only X is set, so the heights given in Build remain. It runs for each result because the
    /// fighters may stand the other way round than last time.
    /// </summary>
    private void StandBelowFighters()
    {
        var isOwnLeft = IsOwnLeft;
        for (var i = 0; i < 2; i++)
            foreach (var element in new Graphic[] { faces[i], scores[i], times[i] })
                element.Owner.Rect.AnchoredPosition = element.Owner.Rect.AnchoredPosition with { X = i == 0 == isOwnLeft ? -Aside : Aside };
    }

    /// <summary>
    /// If the places are equal, as when neither team has a view, the player's side counts as the
    /// right one.
    /// </summary>
    private bool IsOwnLeft => PlaceOf(ring.Battle.playerTeam) < PlaceOf(ring.Battle.enemyTeam);

    private float PlaceOf(TeamManager team) => ring.ViewOf(team) is { } view ? ring.Camera.Place(view.Chara.chest).X : 0;

    protected override void OnUpdate()
    {
        var group = gauge.Get<CanvasGroup>()!;
        var isWanted = clash.isActive && clash.isGaugeShown;
        // Comes before the return, so that the gauge goes on fading out once it is no longer
        // wanted. Delta keeps the speed independent of the frame rate.
        group.Fade((isWanted ? 10 : -6) * World.Clock.Delta);
        if (!isWanted)
            return;
        fill.FillAmount = clash.way;
        fill.Color = clash.currentGauge >= DokabakiManager.Perfect ? Color.Hex(Tint.Gold) : Color.White;
        var input = InputQueue.Of(World);
        // The keys take the same way as a tap and so meet the same conditions in Stop, but they
        // are only read while the gauge is wanted and the hands are not off.
        if (!hands.IsOff && (input.WasPressed(Key.J) || input.WasPressed(Key.Space)))
            Stop();
    }
}
