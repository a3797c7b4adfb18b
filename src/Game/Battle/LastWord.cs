/*
 * Plays the end of a battle as a coroutine: a big word slides, swings, strikes or falls in, with
 * praise or a saying beside it and, after a victory, rays, sound and confetti. Play builds
 * everything under one root, then counts time frame by frame until the word has had its time or a
 * tap has come, and until the routine handed in has ended. Throw sends up each burst, while Praise
 * and Say add texts that animate by themselves. The root is left standing when Play ends.
 */
using Vortan.Battle.Btl;
using Vortan.Engine.Animation;
using Vortan.Game.Moments;

namespace Vortan.Game.Battle;

/// <summary>How the fight ended, in one word across the ring. It passes by itself, and a tap goes on.</summary>
internal static class LastWord
{
    /// <summary>
    /// All in seconds. SecondBurst is the gap between any two bursts, not only before the second: a
    /// word of 1.3 seconds gets bursts at 0, .6 and 1.2.
    /// </summary>
    private const float Lasts = 1.3f,
        LastsForTriumph = 3,
        LastsForSaying = 2.4f,
        SayingAfter = .45f,
        SecondBurst = .6f,
        PraiseAfter = .3f,
        Readable = .7f;

    /// <summary>Share of the picture's height.</summary>
    private const float WordAt = .81f,
        PraiseAt = .735f;
    /// <summary>
    /// The papers are used in turn, so burst 3 takes up paper 0 again, 1.8 seconds after its first
    /// flight.
    /// </summary>
    private const int FirstSaying = 20000,
        Papers = 3;

    /// <summary>How the word comes.</summary>
    private static readonly Dictionary<string, Move> entrances = new()
    {
        ["Strikes"] = Move.Scale(2.6f, 1, .3f, Eases.OutBack),
        ["Slides"] = Move.Slide(new(-900, 0), default, .34f, Eases.OutBack),
        ["Swings"] = Move.Turn(-50, 0, .38f, Eases.OutBack).With(Move.Scale(.3f, 1, .3f, Eases.OutBack)),
        ["Falls"] = Move.Slide(new(0, 520), default, .34f, Eases.OutBack),
    };

    /// <param name="triumph">What a victory is called that the player will remember.</param>
    /// <param name="next">It lasts at least until this has ended.</param>
    public static IEnumerator Play(BattleScene scene, UiKit ui, SceneObject parent, BattleRing ring, TextId? triumph, Routine? next)
    {
        var result = ring.Battle.battleResult;
        var isWon = result == Result.Win;
        var root = ui.Node("last word", 0, 0);
        root.SetParent(parent, keepWorld: false);
        root.Rect.Stretch();
        // A triumph names the word only after a victory; otherwise the result alone decides.
        var word = ui.BigWord(
            isWon && triumph is { } name ? ui.Of(name) : WordOf(ui, result),
            isWon ? UiKit.WordLook.Gold : UiKit.WordLook.Silver,
            940,
            190
        );
        var rays = ui.SunFlash(760);
        // One flies while the others still come down.
        Confetti[] papers = [.. Enumerable.Range(0, Papers).Select(_ => ui.Confetti(70))];
        // The word stands in the sky, and the winners below it.
        ring.Camera.HasWord = true;
        // The word hangs in a node of its own so that the entrance moves it without the rays or
        // the papers.
        var banner = ui.Node("banner", 1080, 240, UiKit.At(word, .5f, .5f));
        banner
            .Add(new Animator())
            .AddState("in", Move.Fade(0, 1, .08f).With(entrances[ring.Variety.Next("Word", entrances.Keys)]))
            .Play("in");
        foreach (var part in (SceneObject[])[rays.Owner, banner, .. papers.Select(static paper => paper.Owner)])
            part.SetParent(root, keepWorld: false);
        UiKit.At(rays.Owner, .5f, WordAt);
        UiKit.At(banner, .5f, WordAt);
        foreach (var paper in papers)
            UiKit.At(paper.Owner, .5f, .5f);
        if (isWon)
        {
            rays.PlayStart();
            scene.World.FindService<ISystemSound>()?.Play(MomentStage.Crowd);
        }
        // A named triumph already says what was special, so a feat is looked for only without one.
        if (isWon && triumph == null && Feat.Of(scene.World, ring.Battle, ring.Variety) is { Length: > 0 } feat)
            Praise(ui, root, feat);
        // Throw compares these names, and whatever it does not know becomes a Burst. Flare joins
        // the choice only on stages that count as late.
        string[] ways =
        [
            nameof(Confetti.Burst),
            nameof(Confetti.Salute),
            .. BeforeBattleLoad.IsLate(ring.Setting.stage.id) ? [nameof(Confetti.Flare)] : Array.Empty<string>(),
        ];
        var way = ring.Variety.Next("Feast", ways);

        // This does not ask who won: after a defeat the winner on the other side speaks too. With
        // a triumph it stays empty, which the choice of time below relies on.
        var saying = triumph == null ? SayingOf(scene.World, ring) : "";
        if (saying != "")
            Say(ui, root, saying);
        // A triumph handed in with a battle that was not won gets only the short time, since no
        // saying is shown then either.
        var lasts =
            isWon && triumph != null ? LastsForTriumph
            : saying != "" ? LastsForSaying
            : Lasts;
        Routine? tap = null;
        // A tap cuts short the word's own time but never the wait for next. The tap routine starts
        // once, after .7 seconds, so earlier touches do not count; it is stopped after the loop
        // because time may run out before anybody taps.
        for (
            var (time, bursts) = (0f, 0);
            (time < lasts && tap is not { IsDone: true }) || next is { IsDone: false };
            time += scene.World.Clock.Delta
        )
        {
            // Fingers that still fight would sweep it away unread.
            if (time >= Readable)
                tap ??= scene.Run(scene.WaitForTap(cueId: (int)ButtonExpansion.SeType.Tap));
            // Bursts go on as long as the loop does, so a long next brings more of them.
            if (isWon && time >= SecondBurst * bursts)
            {
                Throw(papers[bursts % Papers], way, bursts);
                ring.Cheer();
                bursts++;
            }
            yield return null;
        }
        // The word stays: the next screen dissolves out of it.
        if (tap != null)
            scene.Stop(tap);
    }

    private static void Throw(Confetti paper, string way, int number)
    {
        // Even numbers go left, odd ones right. Flares 0, 1 and 2 get x = -140, 250 and -360, with
        // y = 420, 550 and 420.
        var side = number % 2 == 0 ? -1 : 1;
        if (way == nameof(Confetti.Salute))
            paper.Salute();
        else if (way == nameof(Confetti.Flare))
            paper.Flare(new(side * (140 + 110 * (number % 3)), 420 + 130 * (number % 2)));
        else
            paper.Burst(new(side * number % 3 * 300, -380), 3);
    }

    /// <summary>Under the word.</summary>
    private static void Praise(UiKit ui, SceneObject parent, string feat)
    {
        var tag = ui.Tag(feat, (Tint.LimeHigh, Tint.Lime), height: 74).Owner;
        tag.SetParent(parent, keepWorld: false);
        UiKit.At(tag, .5f, PraiseAt);
        // Hidden from the start, and the first fade holds it at zero for .3 seconds, so the tag
        // comes after the word.
        tag.Add(new CanvasGroup { Alpha = 0 });
        tag.Add(new Animator())
            .AddState("come", Move.Fade(0, 0, PraiseAfter).Then(Move.Fade(0, 1, .08f).With(Move.Scale(1.8f, 1, .24f, Eases.OutBack))))
            .Play("come");
    }

    /// <summary>Everybody has something to say to whom he has beaten, and each time something else.</summary>
    private static string SayingOf(World world, BattleRing ring)
    {
        // Without a lined-up winner nobody speaks.
        if (ring.LinedUp?.Winner.Cast.Id is not { } fighter)
            return "";
        // Each fighter has a block of ten numbers, of which the first five are used: fighter 12
        // with "3" gives 20123. The variety key holds the fighter's id, so each has a choice of
        // his own.
        var place = FirstSaying + 10 * fighter + int.Parse(ring.Variety.Next($"Saying {fighter}", ["0", "1", "2", "3", "4"]));
        // Giants and straw men are silent.
        return world.FindService<LanguageMasterData>()?.GetData(Kind.BTL).GetInfo(place) is { id: > 0 } saying ? saying.text : "";
    }

    /// <summary>At their feet: higher up it would cut their legs in two.</summary>
    private static void Say(UiKit ui, SceneObject parent, string saying)
    {
        const int Width = 980,
            Height = 104;
        var words = ui.Label(saying, Style.Name with { Size = 44 }, Tint.Text, Width - 120, Align.Center);
        // Sayings differ in length; a long one is fitted into the 860 units left between the
        // margins.
        words.Overflow = Overflow.Fit;
        var paper = ui.Surface(
            Surfaces.Slat("winner's words", Height, (Tint.Paper, Tint.Paper2)),
            Width,
            Height,
            UiKit.At(words, .5f, .5f)
        ).Owner;
        paper.SetParent(parent, keepWorld: false);
        UiKit.At(paper, .5f, .052f);
        paper.Add(new CanvasGroup { Alpha = 0 });
        paper
            .Add(new Animator())
            .AddState(
                "come",
                Move.Fade(0, 0, SayingAfter).Then(Move.Fade(0, 1, .12f).With(Move.Slide(new(-90, 0), default, .26f, Eases.OutBack)))
            )
            .Play("come");
    }

    /// <summary>
    /// Every result other than Win and Draw reads as a defeat.
    /// </summary>
    public static Phrase WordOf(UiKit ui, Result result) =>
        ui.Of(
            result switch
            {
                Result.Win => Texts.Btl.Victory,
                Result.Draw => Texts.Btl.Draw,
                _ => Texts.Btl.Defeat,
            }
        );
}
