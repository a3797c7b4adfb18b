using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Items;
using Vortan.Game.Moments;

namespace Vortan.Game.Growth;

/// <summary>
/// A fighter reaches a star that brings something new: the wind gathers and lifts the fighter up. A touch goes on to
/// the card, which tells what has changed.
/// </summary>
public sealed class RankUp : SceneBase, IPiled, IGreat
{
    /// <summary>The light until the new star comes: stars are won over the open water, at night.</summary>
    private const uint Dim = 0x6A5CB0;
    private const float Safe = .5f,
        EachStar = .05f;
    private const int MostStars = 14,
        StarSize = 66;

    private int charaId = FighterNews.SomebodyWhoAwakens;
    private FighterNews news = new(false, 6, 7, 0, 0);
    private bool isSkipped;

    /// <summary>Metres from the ground to the eyes.</summary>
    private float eyes = 1.5f;

    public required FigureView figure { get; init; }
    public required MomentStage stage { get; init; }
    public required SunFlash rays { get; init; }
    public required Confetti confetti { get; init; }
    public required Image flash { get; init; }
    public required Text head { get; init; }

    /// <summary>All stars of the fighter. The last one is new.</summary>
    public required Image[] stars { get; init; }

    [Screen("RankUp")]
    private static SceneObject View(UiKit ui)
    {
        var (figure, rays, confetti) = (ui.Figure(1080, 1920), ui.SunFlash(1700), ui.Confetti(80));
        var ground = ui.Picture(MomentStage.Ground());
        figure.StandOn(ground, MomentStage.GroundOfOne);
        var head = ui.BigWord(Texts.Com.RankUp, UiKit.WordLook.Gold, 1000, 150);
        head.Alpha = 0;
        var stars = Enumerable.Range(0, MostStars).Select(_ => ui.Icon("star", 2 * StarSize, Tint.Gold)).ToArray();
        foreach (var star in stars)
            star.Transform.LocalScale = default;
        var flash = ui.Node("flash").Add(new Image { Color = Color.White.WithAlpha(0) });
        flash.Owner.Rect.Stretch();
        var page = ui.Node(
            "page",
            1080,
            1920,
            UiKit.At(rays, .5f, .54f),
            UiKit.At(ground, .5f, .5f),
            UiKit.TopLeft(figure, 0, 0),
            UiKit.TopLeft(ui.DarkBelow(), 0, 1920),
            UiKit.At(confetti, .5f, .4f),
            UiKit.At(head, .5f, 1, 0, -210),
            ui.Node("stars", 1080, StarSize, [.. stars.Select(static star => (Element)star)])
        );
        UiKit.At(page.FindDeep("stars")!, .5f, 1, 0, -345);
        var stage = page.Add(new MomentStage { Figures = figure, Painted = [ground, rays] });
        return ui.Screen(
            animation => new RankUp
            {
                sceneType = SceneType.Etc,
                animationContller = animation,
                figure = figure,
                stage = stage,
                rays = rays,
                confetti = confetti,
                flash = flash,
                head = head,
                stars = stars,
            },
            ui.Backdrop(Grounds.Night),
            page,
            flash
        );
    }

    public void Setting(int id, FighterNews news) => (charaId, this.news) = (id, news);

    /// <summary>It closes by itself.</summary>
    protected override bool CanClose => false;

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            figure.Camera.Soften();
            figure.IsCarried = true;
            yield return figure.Show(charaId, "Grow", 8);
            yield return stage.Enter("Stage/Data/Stage_LanternPier", Dim, turn: 90);
            // The pose is right only from this frame on.
            yield return null;
            eyes = figure.Neck + .1f;
            Look(0);
            base.BeforeLoad(loadEvent);
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            var show = Run(Show());
            yield return Wait.Seconds(Safe);
            Run(this.WaitForTap(() => isSkipped = true));
            while (!show.IsDone && !isSkipped)
                yield return null;
            Stop(show);
            Tween.Stop(Owner);
            yield return Root.Over<RankUpCardProduction>(
                page => page.Setting(charaId, news),
                _ =>
                {
                    // Opened alone, this screen stays.
                    if (piledSceneIndex < 0)
                        return;
                    // The card still covers everything. This screen must not be seen again when it goes, nor dim the page below.
                    defalutCanvas!.Enabled = false;
                    stage.Leave();
                    Root.GetBackScene(this)?.SceneActive(true, true);
                },
                type: SceneRoot.SceneChangeProductionType.Dissolve
            );
            Root.CloseScene(closeTargetScene: this);
        }
    }

    public override void Dispose()
    {
        stage.Leave();
        base.Dispose();
    }

    private void Look(float way) =>
        figure.Look(new(1.1f * (1 - way), float.Lerp(1, eyes, way), 3.6f - 1.9f * way), new(0, float.Lerp(1.2f, eyes, way), 0), 34);

    private IEnumerator Show()
    {
        World.Play(SystemCue.sys_soulboost_boosting);
        // The camera comes nearer while the wind gathers.
        yield return Tween.Between(this, 0, 1, 1.5f, Look);
        figure.Play("DemoWin", "HomeIdle");
        figure.Say(FigureCall.Cheer);
        stage.Brighten();
        rays.PlayStart();
        confetti.Salute();
        Tween.Between(this, .5f, 0, .4f, alpha => flash.Color = Color.White.WithAlpha(alpha));
        Tween.Between(this, 0, 1, .25f, alpha => head.Alpha = alpha);
        yield return Tween.Between(
            this,
            0,
            1,
            .45f,
            way => figure.Look(new(0, float.Lerp(eyes, 1.25f, way), 1.7f + 3.4f * way), new(0, float.Lerp(eyes, 1, way), 0), 34)
        );
        yield return ShowStars();
        yield return Wait.Seconds(1.2f);
    }

    /// <summary>The earlier stars show first, then the new one comes.</summary>
    private IEnumerator ShowStars()
    {
        var all = Math.Clamp(news.NewRank, 1, MostStars);
        // A few are seen as large as there is room for.
        var size = Math.Min(1.5f, 1000f / StarSize / all);
        foreach (var (i, star) in stars.Take(all).Index())
        {
            UiKit.At(star, .5f, .5f, (i - (all - 1) / 2f) * StarSize * size, 0);
            var isNew = i == all - 1;
            if (isNew)
            {
                yield return Wait.Seconds(.25f);
                World.Play(SystemCue.sys_rankup_star);
                // From behind the new star, above the face.
                confetti.Burst(new((all - 1) / 2f * StarSize * size, 800));
            }
            Tween.Between(
                this,
                isNew ? 3 : .4f,
                1,
                isNew ? .3f : .16f,
                way => star.Transform.LocalScale = new(way * size / 2),
                Eases.OutBack
            );
            yield return Wait.Seconds(EachStar);
        }
    }
}
