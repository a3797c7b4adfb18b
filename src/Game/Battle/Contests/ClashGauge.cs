using System.Globalization;
using Vortan.Battle.Btl;
using Vortan.Battle.Contests;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle.Contests;

/// <summary>A clash on the screen: a gauge that fills again and again, one tap that stops it, and then both values.</summary>
public sealed class ClashGauge : Component
{
    private const int Width = 860,
        Height = 84;
    private const float Aside = 260;

    /// <summary>Seconds. So long touches still belong to the fight's rhythm. Nobody needs them: the gauge is not full before.</summary>
    private const float Notice = 1,
        Quiet = .4f;

    /// <summary>The last seconds press.</summary>
    private const float Hurry = 1;

    /// <summary>Seconds. The winner's blow turns the picture round, so the result has left by then.</summary>
    private const float Arrives = .16f,
        Leaves = .15f;

    private float seen;

    private readonly BattleRing ring;
    private readonly QuietHands hands = new(Quiet);
    private readonly DokabakiManager clash;
    private readonly Text[] scores = new Text[2],
        times = new Text[2];
    private readonly float[] seconds = new float[2];
    private readonly Image[] faces = new Image[2];
    private SceneObject gauge = null!,
        result = null!;
    private Image fill = null!,
        gold = null!,
        closing = null!,
        early = null!;
    private Text call = null!,
        verdict = null!,
        secondsLeft = null!;
    private Animator calling = null!,
        stopping = null!,
        showing = null!;
    private Func<FighterSheet, BattleCast> castOf = null!;

    private ClashGauge(BattleRing ring) => (this.ring, clash) = (ring, ring.Battle.dokabakiManager);

    public static void Build(UiKit ui, SceneObject parent, BattleHud hud, BattleRing ring, Func<FighterSheet, BattleCast> castOf)
    {
        var shown = new ClashGauge(ring)
        {
            castOf = castOf,
            gauge = ui.Node("clash", Width, 320),
            result = ui.Node("clash result", 1080, 420),
        };
        T Put<T>(T element, SceneObject into, float x, float y)
            where T : Graphic
        {
            element.Owner.SetParent(into, keepWorld: false);
            return UiKit.At(element, .5f, .5f, x, y);
        }

        shown.call = Put(
            ui.Label("", new TextStyle(60, 900) { Lean = .16f, Outline = 8 }, Tint.White, Width, Align.Center),
            shown.gauge,
            0,
            110
        );
        shown.call.Overflow = Overflow.Fit;
        shown.calling = shown.call.Owner.Add(new Animator());
        shown.calling.AddState("call", Move.Scale(1.25f, 1, .3f, Eases.OutCubic));
        var (bar, fill, lost) = ui.Gauge(Width, Height, (Tint.LimeHigh, Tint.Lime));
        lost.Enabled = false;
        shown.fill = fill;
        bar.SetParent(shown.gauge, keepWorld: false);
        UiKit.At(bar, .5f, .5f);
        // Whoever one meets has it in another place.
        shown.gold = Put(ui.Picture(BattleLooks.FullPart(GoldOf(shown.clash.bar), Height)), bar, 0, 0);
        shown.early = Put(ui.Picture(BattleLooks.EarlyMark(Height + 28)), bar, 0, 0);
        shown.stopping = bar.Add(new Animator());
        shown.stopping.AddState("stop", Move.Scale(1.16f, 1, .22f, Eases.OutCubic));
        var disc = Put(ui.Picture(BattleLooks.TimeDisc, 150, 150), shown.gauge, 0, -150).Owner;
        shown.closing = Put(ui.Picture(BattleLooks.TimeRing, 150, 150), disc, 0, 0);
        (shown.closing.Type, shown.closing.FillMethod) = (ImageType.Filled, FillMethod.Radial360);
        shown.secondsLeft = Put(ui.Label("", new TextStyle(72, 900) { Lean = .1f }, width: 130, align: Align.Center), disc, 0, 0);
        shown.gauge.Add(new CanvasGroup { Alpha = 0 });
        shown.gauge.SetParent(parent, keepWorld: false);
        UiKit.At(shown.gauge, .5f, 0, 0, 380);

        shown.verdict = Put(
            ui.Label("", new TextStyle(60, 900) { Lean = .16f, Outline = 8 }, Tint.White, 1000, Align.Center),
            shown.result,
            0,
            222
        );
        shown.verdict.Overflow = Overflow.Fit;
        for (var i = 0; i < 2; i++)
        {
            var x = i == 0 ? -Aside : Aside;
            shown.faces[i] = Put(ui.Picture(BattleLooks.CardOrder, 220, 220), shown.result, x, 60);
            shown.scores[i] = Put(
                ui.Label(
                    "",
                    new TextStyle(116, 900)
                    {
                        Lean = .2f,
                        Spacing = -.02f,
                        Outline = 11,
                    },
                    Tint.White,
                    480,
                    Align.Center
                ),
                shown.result,
                x,
                -110
            );
            shown.times[i] = Put(
                ui.Label("", new TextStyle(40, 800) { Lean = .14f, Outline = 6 }, Tint.Mist, 300, Align.Center),
                shown.result,
                x,
                -188
            );
        }
        shown.result.Add(new CanvasGroup { Alpha = 0 });
        shown.result.SetParent(parent, keepWorld: false);
        UiKit.At(shown.result, .5f, 0, 0, 400);
        shown.showing = shown.result.Add(new Animator());
        shown.showing.AddState(
            "show",
            Move.Fade(0, 1, .08f)
                .With(Move.Scale(1.4f, 1, Arrives, Eases.OutCubic))
                .Then(Move.Hold(shown.clash.timeSettings.resultTime - Arrives - Leaves))
                .Then(Move.Fade(1, 0, Leaves))
        );
        parent.Add(shown);

        var clash = shown.clash;
        var sounds = ring.HudSounds;
        clash.onBeginDokabaki += _ =>
        {
            shown.early.Enabled = false;
            // Two people have the same time.
            clash.isNew =
                ring.Battle is { isNetwork: false, playerTeam.inputSource: null }
                && UserDataRoot.Instance.localSaveData.toldTips.Count(Texts.Btl.TapWhenFull.Id, most: 1);
            shown.PlaceGold(clash.bar);
            shown.call.Content = Words.Of(
                ring.World,
                ring.Battle.playerTeam.inputSource == null ? Texts.Btl.TapWhenFull : Texts.Btl.AutoTaps
            );
            hud.Announce(Words.Of(ring.World, Texts.Btl.Clash), CommonHudCue.DokabakiCutIn);
            // Both come before the gauge does.
            foreach (var (team, fromTop) in new[] { (ring.Battle.playerTeam, CutIn.BelowFaces), (ring.Battle.enemyTeam, CutIn.AboveFaces) })
                if (ring.ViewOf(team) is { } view)
                    CutIn.Play(ui, parent, view.Cast, "", !team.isLocalTeam, fromTop, clash.timeSettings.cutinTime - .2f);
        };
        clash.onGaugeIn += () => sounds.PlayCommonHudSound(CommonHudCue.DokabakiOpponentGaugeIn);
        clash.onDeclareScore += shown.OnDeclare;
        clash.onDisplayResult += shown.ShowResult;
        hud.Hands.Tapped += shown.Stop;
    }

    private static int GoldOf(ClashBar bar) => (int)(Width * bar.Width);

    private void PlaceGold(ClashBar bar)
    {
        gold.Sprite = BattleLooks.FullPart(GoldOf(bar), Height);
        (gold.Owner.Rect.SizeDelta, gold.Owner.Rect.AnchoredPosition) = (
            new(GoldOf(bar), Height),
            new((bar.Gold + bar.Width / 2 - .5f) * Width, 0)
        );
    }

    /// <summary>
    /// Every touch leaves its mark on the bar at once. Whoever was too early may try again.
    /// </summary>
    private void Stop()
    {
        if (!clash.isForPlayer || ring.Battle.IsPaused(PauseFlag.Logic) || !clash.isGaugeRunning)
            return;
        if (!clash.isChallenge || seen < Notice)
            return;
        if (hands.HaveRested && clash.currentGauge > DokabakiManager.Least)
            clash.StopGauge();
        else
            TellOfEarly();
    }

    private void TellOfEarly()
    {
        early.Enabled = true;
        early.Owner.Rect.AnchoredPosition = new((clash.way - .5f) * Width, 0);
        call.Content = Words.Of(World, Texts.Btl.TooEarly);
        calling.Play("call");
        stopping.Play("stop");
        ring.HudSounds.PlayCommonHudSound(CommonHudCue.DokabakiGaugeStop);
    }

    private void OnDeclare(int score, float time, bool isPlayer, bool isPerfect)
    {
        seconds[isPlayer ? 0 : 1] = time;
        if (!isPlayer)
            return;
        stopping.Play("stop");
        ring.HudSounds.PlayCommonHudSound(isPerfect ? CommonHudCue.DokabakiGaugeStopPerfect : CommonHudCue.DokabakiGaugeStop);
    }

    private void ShowResult(int own, int other, bool isWin)
    {
        var teams = new[] { ring.Battle.playerTeam, ring.Battle.enemyTeam };
        var digits = DigitsThatTell(own, other);
        for (var i = 0; i < 2; i++)
        {
            var team = teams[i];
            var isBetter = i == 0 == isWin;
            faces[i].Sprite = BattleLooks.Portrait(castOf(team.activeChara.charaMaster), 220);
            faces[i].Color = isBetter ? Color.White : Color.Hex(0x6A6488);
            scores[i].Content = $"{Share(i == 0 ? own : other, digits)} %";
            // Between equals the faster one wins.
            times[i].Content = own == other ? TimeOf(seconds[i], isBetter && Hundredths(seconds[0]) != Hundredths(seconds[1])) : "";
            scores[i].Color = Color.Hex(isBetter ? Tint.LimeHigh : Tint.Mist);
        }
        verdict.Content = Words.Of(World, clash.isMissed ? Texts.Btl.ClashMissed : VerdictOf(own == other, isWin));
        verdict.Color = Color.Hex(isWin ? Tint.LimeHigh : Tint.Coral);
        StandBelowFighters();
        showing.Play("show");
        ring.HudSounds.PlayCommonHudSound(isWin ? CommonHudCue.DokabakiWin : CommonHudCue.DokabakiLose);
    }

    /// <summary>Everybody's result stands below himself.</summary>
    private void StandBelowFighters()
    {
        var own = PlaceOf(ring.Battle.playerTeam);
        var other = PlaceOf(ring.Battle.enemyTeam);
        for (var i = 0; i < 2; i++)
        {
            var x = i == 0 == own < other ? -Aside : Aside;
            foreach (var element in new Graphic[] { faces[i], scores[i], times[i] })
                element.Owner.Rect.AnchoredPosition = element.Owner.Rect.AnchoredPosition with { X = x };
        }
    }

    private float PlaceOf(TeamManager team) => ring.ViewOf(team) is { } view ? ring.Camera.Place(view.Chara.chest).X : 0;

    /// <summary>Between equals the faster one wins, and between equally fast ones whose turn it is.</summary>
    private TextId VerdictOf(bool isEqual, bool isWin) =>
        !isEqual
            ? isWin
                ? Texts.Btl.ClashWon
                : Texts.Btl.ClashLost
            : Hundredths(seconds[0]) != Hundredths(seconds[1])
                ? isWin
                    ? Texts.Btl.ClashWonByTime
                    : Texts.Btl.ClashLostByTime
                : isWin
                    ? Texts.Btl.ClashWonByTurn
                    : Texts.Btl.ClashLostByTurn;

    private string TimeOf(float seconds, bool isFaster)
    {
        var time = (Hundredths(seconds) / 100f).ToString("f2", CultureInfo.InvariantCulture);
        return isFaster ? Words.Of(World, Texts.Btl.Faster, time) : Words.Of(World, Kind.BTL, 1502, time);
    }

    /// <summary>As they are compared.</summary>
    private static int Hundredths(float seconds) => (int)MathF.Ceiling(seconds * 100);

    /// <summary>Nobody loses to the same number: as many digits as it takes to see who was better.</summary>
    private static int DigitsThatTell(int own, int other)
    {
        const int most = 2;
        var digits = 0;
        while (own != other && digits < most && Share(own, digits) == Share(other, digits))
            digits++;
        return digits;
    }

    /// <param name="score">In hundredths of a percent, from 0 to 9999. What is not full is never called full.</param>
    private static string Share(int score, int digits) =>
        decimal.Round((score + 1) / 100m, digits, MidpointRounding.ToZero).ToString($"f{digits}", CultureInfo.InvariantCulture);

    private void ShowTime()
    {
        var color = Color.Hex(clash.timeLeft > Hurry ? Tint.Lime : Tint.Coral);
        (closing.FillAmount, closing.Color, secondsLeft.Color) = (clash.timeLeft / clash.challengeTime, color, color);
        var seconds = Counts.Of((int)MathF.Ceiling(clash.timeLeft));
        if (secondsLeft.Content != seconds)
            secondsLeft.Content = seconds;
    }

    protected override void OnUpdate()
    {
        var group = gauge.Get<CanvasGroup>()!;
        var isWanted = clash.isActive && clash.isGaugeShown;
        group.Alpha = Math.Clamp(group.Alpha + (isWanted ? 10 : -6) * World.Clock.Delta, 0, 1);
        // The touch that ends a guide's words is no try either.
        seen = isWanted && !ring.Battle.IsPaused(PauseFlag.Logic) ? seen + World.Clock.Delta : 0;
        if (!isWanted)
        {
            hands.Forget();
            return;
        }
        fill.FillAmount = clash.way;
        fill.Color = clash.currentGauge >= ClashBar.Perfect ? Color.Hex(Tint.Gold) : Color.White;
        if (clash.isGaugeRunning)
            ShowTime();
        var input = InputQueue.Of(World);
        if (input.WasPressed(Key.J) || input.WasPressed(Key.Space) || input.WasPressed(Key.Enter))
            Stop();
        hands.Watch(World, isSeen: true);
    }
}
