/*
 * Builds the full-screen announcements of the crew races: a start, a meeting with the week's
 * rival, and a result. The base class sets the course: BeforeLoad calls Show to fill in the words,
 * DoneStart plays sound and confetti, Enter runs what must be seen first, and only then does a tap
 * close the dialog. Subclasses supply the sound, decide about the confetti and override Show or
 * Enter where they need to. Where a dialog has a Setting method, it must be called before loading,
 * because Show, Sound and HasEffect read what it stored.
 */
using Vortan.Api;
using Vortan.Engine.Animation;
using Vortan.Game.Stories;

namespace Vortan.Game.Crews;

/// <summary>Something that fills the screen until the player taps: a race begins, a rival comes, a race is over.</summary>
public abstract class CargoAnnouncement : DialogBase
{
    /// <summary>What rings when it appears.</summary>
    protected abstract SystemCue Sound { get; }
    /// <summary>
    /// May be null, in which case DoneStart skips the burst even when HasEffect is true.
    /// </summary>
    public Confetti? effectParent { get; init; }
    public required TapHint tap { get; init; }

    /// <summary>There is something to celebrate.</summary>
    protected virtual bool HasEffect => true;

    public override void DoneStart()
    {
        base.DoneStart();
        World.Play(Sound);
        if (HasEffect)
            effectParent?.Burst();
        Run(Steps());

        IEnumerator Steps()
        {
            // The hint and the wait for a tap follow Enter, so a tap during the entrance can't
            // close the dialog through this routine.
            yield return Enter();
            tap.Come();
            yield return this.WaitForTap(() => Root.CloseScene(closeTargetScene: this), SystemCue.sys_tap_xs);
        }
    }

    public override void FadeoutStart()
    {
        tap.Leave();
        base.FadeoutStart();
    }

    /// <summary>What the player sees before a tap can end it.</summary>
    protected virtual IEnumerator Enter()
    {
        yield break;
    }

    public override void BeforeLoad(Action loadEvent)
    {
        // Filled before the base goes on to load, so an override can use what Setting stored but
        // nothing that loadEvent is yet to bring.
        Show();
        base.BeforeLoad(loadEvent);
    }

    protected virtual void Show() { }

    /// <summary>
    /// Starts empty because the words are known only later. Overflow.Fit is set for texts of
    /// unknown length, such as crew names.
    /// </summary>
    protected static Text Line(UiKit ui, TextStyle style, uint color = Tint.White, float width = 960)
    {
        var text = ui.Label("", style, color, width, Align.Center);
        text.Overflow = Overflow.Fit;
        return text;
    }
}

/// <summary>A new race begins.</summary>
public sealed class CargoContentsStartDialog : CargoAnnouncement
{
    protected override SystemCue Sound => SystemCue.sys_guild_Ranking_SeasonStart;

    [Screen("CargoContentsStartDialog")]
    private static SceneObject View(UiKit ui)
    {
        var (title, contents, confetti) = (
            Line(ui, Style.Name, Tint.LimeHigh),
            ui.Paragraph("", 960, Style.Cell, Tint.White, Align.Center),
            ui.Confetti(70)
        );
        var tap = ui.TapHint(Texts.Cargo.TapClose);
        var sign = UiKit.At(ui.Icon("guild", 150), .5f, 1, 0, -130);
        // Grows to 1.12 and shrinks back in .6 each, so one beat lasts 1.2. It ends at the scale
        // it began with and loops without a jump.
        ui.States(
                sign.Owner,
                ("beat", Move.Scale(1, 1.12f, .6f, Eases.InOutSine).Then(Move.Scale(1.12f, 1, .6f, Eases.InOutSine)).Repeat())
            )
            .Play("beat", isLoop: true);
        var page = ui.Node(
            "page",
            1080,
            700,
            UiKit.At(ui.Band(700, (0x0F4C6E, Tint.Night900), Tint.Aqua), .5f, .5f),
            sign,
            UiKit.At(title, .5f, 1, 0, -280),
            UiKit.At(contents, .5f, 1, 0, -420),
            UiKit.At(tap, .5f, 0, 0, 70),
            UiKit.At(confetti.Owner, .5f, .5f)
        );
        return ui.Dialog(
            page,
            new CargoContentsStartDialog
            {
                animationContller = ui.DialogStates(page),
                dialogTitle = title,
                dialogText = contents,
                effectParent = confetti,
                tap = tap,
            }
        );
    }
}

/// <summary>The rival of the week comes in from the other side.</summary>
public sealed class CargoRankingMatchPlay : CargoAnnouncement
{
    /// <summary>
    /// Shared by both kinds of entrance and both bands, so the two sides come to rest together.
    /// </summary>
    private const float InTime = .45f;

    /// <summary>
    /// A null rival means a week without one. It changes sound, confetti, entrance and words, so
    /// each of those places checks it.
    /// </summary>
    private GuildBasicInfo? player,
        rival;

    public required Side playerViewInfo { get; init; }
    public required Side rivalViewInfo { get; init; }
    public required Text versusText { get; init; }
    protected override SystemCue Sound =>
        rival == null ? SystemCue.sys_Other_RatingMuch_SeasonStart_2 : SystemCue.sys_guild_PointMatch_start;

    public sealed record Side(FrameIcon Icon, Text Name, Text Facts, AnimationContller Animation);

    protected override bool HasEffect => rival != null;

    /// <param name="rival">Null when the crew has no rival this week.</param>
    public void Setting(GuildBasicInfo player, GuildBasicInfo? rival) => (this.player, this.rival) = (player, rival);

    [Screen("CargoRankingMatchPlay")]
    private static SceneObject View(UiKit ui)
    {
        // The last argument is the side a band comes from, and it mirrors the layout too. With 1
        // the band starts at 1080, its icon sits at -330 and its words at 150; with -1 these
        // become -1080, 330 and -150.
        var (upper, rival) = Make("rival", (0x8E1F4A, 0x3A0F2A), Tint.Coral, 1);
        var (lower, own) = Make("own", (0x3F6E10, 0x16300E), Tint.Lime, -1);
        var (versus, confetti, tap) = (
            UiKit.At(Line(ui, Style.Result, Tint.Gold), .5f, .5f),
            ui.Confetti(),
            ui.TapHint(Texts.Cargo.TapClose)
        );
        versus.Owner.Name = "versus";
        // Only defined here; Enter plays it once the bands have arrived.
        ui.States(versus.Owner, ("beat", Move.Scale(1, 1.15f, .35f).Then(Move.Scale(1.15f, 1, .35f)).Repeat()));
        var page = ui.Node(
            "page",
            1080,
            1200,
            UiKit.At(upper, .5f, 1, 0, -250),
            UiKit.At(lower, .5f, 0, 0, 250),
            versus,
            UiKit.At(tap, .5f, 0, 0, -70),
            UiKit.At(confetti.Owner, .5f, .5f)
        );
        return ui.Dialog(
            page,
            new CargoRankingMatchPlay
            {
                animationContller = ui.DialogStates(page),
                playerViewInfo = own,
                rivalViewInfo = rival,
                versusText = versus,
                effectParent = confetti,
                tap = tap,
            }
        );

        (SceneObject Band, Side Side) Make(string name, Blend2 color, uint line, int from)
        {
            var (icon, words, facts) = (
                ui.FrameIcon(260),
                Line(ui, Style.Name, width: 600),
                ui.Paragraph("", 600, Style.Body, Tint.White, Align.Center)
            );
            var band = ui.Node(
                name,
                1080,
                480,
                UiKit.At(ui.Band(480, color, line), .5f, .5f),
                UiKit.At(icon, .5f, .5f, from * -330),
                UiKit.At(words, .5f, .5f, from * 150, 70),
                UiKit.At(facts, .5f, .5f, from * 150, -50)
            );
            // Both entrances are prepared for each band, since whether there is a rival is known
            // only when FadeinStart chooses between them.
            return (
                band,
                new(
                    icon,
                    words,
                    facts,
                    ui.States(
                        band,
                        ("in", Move.Slide(new(from * 1080, 0), default, InTime, Eases.OutCubic)),
                        ("alone", Move.Scale(.6f, 1, InTime, Eases.OutCubic))
                    )
                )
            );
        }
    }

    protected override void Show()
    {
        // Both sides are filled before the check for a rival, because Fill writes an empty name
        // for a missing crew and would wipe out the words that say so.
        Fill(playerViewInfo, player);
        Fill(rivalViewInfo, rival);
        if (rival == null)
            rivalViewInfo.Name.Content = Words.Of(World, Texts.Cargo.NoRivalThisTime);
        versusText.Content = Words.Of(World, Texts.Cargo.Against);
        // Hidden until Enter shows it, so it doesn't stand between bands that are still moving.
        versusText.Owner.Active = false;
    }

    public override void FadeinStart()
    {
        base.FadeinStart();
        // Both bands play the same entrance, which is why Enter can wait for the player's band
        // alone.
        var entrance = rival == null ? "alone" : "in";
        playerViewInfo.Animation.Play(entrance);
        rivalViewInfo.Animation.Play(entrance);
    }

    protected override IEnumerator Enter()
    {
        while (playerViewInfo.Animation.animatorIsPlaying)
            yield return null;
        // Without a rival the entrance is all there is: the versus text stays hidden and the tap
        // hint follows at once.
        if (rival == null)
            yield break;
        versusText.Owner.Active = true;
        versusText.Owner.Get<AnimationContller>()!.Play("beat");
        World.Play(SystemCue.sys_Rush_Boss_2);
    }

    private void Fill(Side side, GuildBasicInfo? crew)
    {
        // Each part is set for a missing crew as well: icon off, name and facts empty. Only the
        // emblem needs a crew to be drawn from.
        side.Icon.Owner.Active = crew != null;
        side.Name.Content = crew?.GuildName.ToString() ?? "";
        side.Facts.Content = crew == null ? "" : CargoFunction.Describe(World, crew);
        if (crew != null)
            side.Icon.ShowEmblem(CargoIcon.Info.Of(crew));
    }
}

/// <summary>How the race against the rival ended.</summary>
public sealed class CargoRankingMatchingResultDialog : CargoAnnouncement
{
    /// <summary>
    /// The order carries meaning: MatchResult is cast straight to these values, and the first three
    /// are also indexes into RESULT_WORDS. Moving an entry would show the wrong outcome.
    /// </summary>
    private enum ResultType
    {
        LOSE,
        WIN,
        DRAW,
        AUTO_WIN,
    }

    private ReceiveGuildRewardResponse? result;

    public required SceneObject[] RESULT_WORDS { get; init; }
    public required Text SEASON_TITLE { get; init; }
    public required Text[] NAMES { get; init; }
    public required Text[] POINTS { get; init; }
    public required Text BONUS_TEXT { get; init; }

    /// <summary>
    /// Reads as LOSE while no response is set, because a missing MatchResult becomes 0.
    /// </summary>
    private ResultType Type => (ResultType)(result?.MatchResult ?? 0);
    /// <summary>
    /// Both kinds of win share the last arm, as would a value outside the enum.
    /// </summary>
    protected override SystemCue Sound =>
        Type switch
        {
            ResultType.LOSE => SystemCue.sys_result_pvp_lose_2,
            ResultType.DRAW => SystemCue.sys_result_pvp_draw_2,
            _ => SystemCue.sys_result_pvp_win_2,
        };

    protected override bool HasEffect => Type is ResultType.WIN or ResultType.AUTO_WIN;

    public void Setting(ReceiveGuildRewardResponse response) => result = response;

    [Screen("CargoRankingMatchingResultDialog")]
    private static SceneObject View(UiKit ui)
    {
        // In the order of LOSE, WIN and DRAW, since Show picks a word by its index. AUTO_WIN has
        // no word of its own.
        SceneObject[] words =
        [
            Word(Texts.Cargo.Lost, UiKit.WordLook.Silver),
            Word(Texts.Cargo.Won, UiKit.WordLook.Gold),
            Word(Texts.Cargo.Draw, UiKit.WordLook.Lime),
        ];
        var season = UiKit.At(Line(ui, Style.Cell, Tint.Mist), .5f, 1, 0, -70);
        // Index 0 is the player's crew at -280 and index 1 the rival at 280; Show fills names and
        // points in the same order.
        Text[] names = [Column(Style.Cell, 0, 20), Column(Style.Cell, 1, 20)],
            points = [Column(Style.Name, 0, -56), Column(Style.Name, 1, -56)];
        var (bonus, confetti, tap) = (
            UiKit.At(Line(ui, Style.Cell, Tint.LimeHigh), .5f, 0, 0, 180),
            ui.Confetti(),
            ui.TapHint(Texts.Cargo.TapClose)
        );
        var page = ui.Node(
            "page",
            1080,
            900,
            UiKit.At(ui.Band(900, (0x43276E, Tint.Night900), Tint.Gold), .5f, .5f),
            season,
            bonus,
            UiKit.At(ui.Label(Texts.Cargo.Against, Style.Cell, Tint.Gold, 100, Align.Center), .5f, .5f, 0, -56),
            UiKit.At(tap, .5f, 0, 0, 70)
        );
        // Attached afterwards because these parts sit in arrays, while the others go to the node
        // as single arguments. The confetti comes last, as it does in the other announcements.
        foreach (var part in words.Concat(names.Concat(points).Select(static text => text.Owner)))
            part.SetParent(page);
        UiKit.At(confetti.Owner, .5f, .5f).SetParent(page);
        return ui.Dialog(
            page,
            new CargoRankingMatchingResultDialog
            {
                animationContller = ui.DialogStates(page),
                RESULT_WORDS = words,
                SEASON_TITLE = season,
                NAMES = names,
                POINTS = points,
                BONUS_TEXT = bonus,
                effectParent = confetti,
                tap = tap,
            }
        );

        SceneObject Word(Phrase text, UiKit.WordLook look) => UiKit.At(ui.BigWord(text, look, 900, 170), .5f, 1, 0, -230).Owner;
        Text Column(TextStyle style, int side, float y) => UiKit.At(Line(ui, style, width: 440), .5f, .5f, side == 0 ? -280 : 280, y);
    }

    protected override void Show()
    {
        // Without a response the texts keep the empty content they were built with.
        if (result == null)
            return;
        var season = result.CompletionAggregateSeasonId;
        SEASON_TITLE.Content = StoryWords.Line(CargoFunction.SeasonName(World, season), CargoFunction.SeasonDate(World, season));
        // Exactly one word stays active for the four known outcomes. WIN is 1 and lights index 1;
        // AUTO_WIN is 3, beyond the three words, and is mapped to 1 as well. Its rival points are
        // left blank below, as there was no rival to score.
        foreach (var (index, word) in RESULT_WORDS.Index())
            word.Active = index == (Type == ResultType.AUTO_WIN ? (int)ResultType.WIN : (int)Type);
        (NAMES[0].Content, NAMES[1].Content) = (result.GuildName.ToString(), result.RivalGuildName.ToString());
        (POINTS[0].Content, POINTS[1].Content) = (
            Numbers.Grouped(result.GuildPointAll),
            Type == ResultType.AUTO_WIN ? "" : Numbers.Grouped(result.RivalGuildPointAll)
        );
        // Only a win against a rival names bonus points, and a season without data counts as 0. A
        // loss or a draw clears the line.
        BONUS_TEXT.Content = Type switch
        {
            ResultType.WIN => Words.Of(
                World,
                Texts.Cargo.PointsGained,
                Numbers.Grouped(CargoFunction.SeasonData(season)?.win_reward_point ?? 0)
            ),
            ResultType.AUTO_WIN => Words.Of(World, Texts.Cargo.WonWithoutRival),
            _ => "",
        };
    }
}
