using Vortan.Data.Characters;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Draws.Production;
using Vortan.Game.Moments;
using Vortan.Game.Tutorial;

namespace Vortan.Game.Growth;

/// <summary>
/// A fighter has grown, and shows it at home: light gathers, a word tells what has happened, and the numbers run up at
/// the feet. A touch shows the end at once, the next one goes on.
/// </summary>
public abstract class GrowthMoment(GrowthMoment.Parts parts) : SceneBase, IPiled, IGreat
{
    public sealed record Parts(
        FigureView Figure,
        MomentStage Stage,
        SunFlash Rays,
        Confetti Confetti,
        Image Flash,
        TextExpansion Head,
        Text Name,
        Image Panel,
        CombatUpWindow Power,
        StatRise Rises,
        Element[] News,
        Text Tap
    );

    /// <summary>At home it is evening until the light breaks out.</summary>
    internal const uint Dim = 0x7E6CC4;
    protected const float Inner = 900;
    private const float PanelWidth = 1000,
        Border = 44,
        Gap = 20,
        PanelFoot = 150;

    /// <summary>Height in metres of a fighter who just fits below the words.</summary>
    private const float Tall = 1.95f;

    /// <summary>Metres from the eyes up to whatever just fits below the name while the camera is near.</summary>
    private const float AboveEyes = .44f;

    /// <summary>So far back does the camera go while the light gathers.</summary>
    private const float Gathered = .07f;

    /// <summary>Metres from the ground to the eyes.</summary>
    private float eyes = 1.5f;

    protected CharacterMasterProxy? Before { get; set; }
    protected CharacterMasterProxy? After { get; set; }

    /// <summary>The player has seen the end. What the guide says about it comes now.</summary>
    protected bool IsTold { get; private set; }

    /// <summary>What is heard when the light breaks out.</summary>
    protected abstract SystemCue Fanfare { get; }

    /// <summary>Seconds in which the light gathers. What happens often is short.</summary>
    protected abstract float Gathering { get; }
    protected abstract string Word { get; }

    /// <param name="news">What this moment tells beyond power and values, between them.</param>
    protected static SceneObject Build(UiKit ui, Func<AnimationContller, Parts, GrowthMoment> create, params Element[] news)
    {
        var (figure, rays, confetti) = (ui.Figure(1080, 1920), ui.SunFlash(1700), ui.Confetti(80));
        var ground = ui.Picture(MomentStage.Ground());
        figure.StandOn(ground, MomentStage.GroundOfOne);
        var head = ui.BigWord("", UiKit.WordLook.Gold, 940, 130);
        head.Alpha = 0;
        var name = ui.Label("", Style.Name with { Outline = 5 }, width: 1000, align: Align.Center);
        name.Overflow = Overflow.Fit;
        var flash = ui.Node("flash").Add(new Image { Color = Color.White.WithAlpha(0) });
        flash.Owner.Rect.Stretch();
        var (power, rises) = (ui.PowerUp(Inner), StatRise.Make(ui, Inner, Rise.Most, rowHeight: 42));
        var panel = ui.Surface(Surfaces.Paper(), PanelWidth, 400, [power, .. news, rises]);
        panel.Owner.Add(new CanvasGroup { Alpha = 0 });
        var tap = ui.Label(Texts.Com.TapToGoOn, Style.TapOn, Tint.White, 1000, Align.Center);
        tap.Enabled = false;
        var page = ui.Node(
            "page",
            1080,
            1920,
            UiKit.At(rays, .5f, .62f),
            UiKit.At(ground, .5f, .5f),
            UiKit.TopLeft(figure, 0, 0),
            UiKit.TopLeft(ui.DarkBelow(), 0, 1920),
            UiKit.At(confetti, .5f, .5f),
            UiKit.At(head, .5f, 1, 0, -196),
            UiKit.At(name, .5f, 1, 0, -84),
            panel,
            UiKit.At(tap, .5f, 0, 0, 84)
        );
        var stage = page.Add(new MomentStage { Figures = figure, Painted = [ground, rays] });
        return ui.Screen(
            animation =>
            {
                var moment = create(animation, new(figure, stage, rays, confetti, flash, head, name, panel, power, rises, news, tap));
                moment.sceneType = SceneType.Etc;
                return moment;
            },
            ui.Backdrop(Grounds.Night),
            page,
            flash
        );
    }

    /// <summary>The news as they are in the end.</summary>
    protected virtual void ShowNews() { }

    /// <summary>Lets the news run up from what was before.</summary>
    protected virtual Routine? PlayNews() => null;

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            var id = After?.character_id ?? CharacterID.Ondri_01_9000;
            parts.Name.Content = Words.OfFighter(World, id);
            parts.Head.Content = Word;
            ShowNumbers();
            parts.Figure.IsCarried = true;
            yield return parts.Figure.Show(id, "Grow", 8);
            yield return parts.Stage.Enter(FighterEntrance.HomeOf(id), Dim);
            // The pose is right only from this frame on.
            yield return null;
            eyes = parts.Figure.Neck + .1f;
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
            var (show, tap) = (Run(Show()), Run(this.WaitForTap()));
            while (!show.IsDone && !tap.IsDone)
                yield return null;
            if (!show.IsDone)
            {
                Stop(show);
                ShowEnd();
                tap = Run(this.WaitForTap(cue: SystemCue.sys_tap_xs));
            }
            parts.Tap.Enabled = true;
            yield return tap;
            IsTold = true;
            yield return Lessons.Teach(this);
            Root.CloseScene(closeTargetScene: this);
        }
    }

    /// <summary>From the eyes back to the whole fighter: above the numbers, or as large as there is room.</summary>
    private void Look(float way)
    {
        var (from, at) = parts.Panel.Owner.Active ? (new Vector3(0, .9f, 6), .7f) : (new Vector3(0, 1.1f, 4.9f), 1);
        // A tall one stands further away, below the words.
        var far = Math.Max(1, parts.Figure.Top / Tall);
        // The name stands above hats.
        var near = new Vector3(.45f, 0, 1.75f) * Math.Max(1, (parts.Figure.Top - eyes) / AboveEyes);
        parts.Figure.Look(Vector3.Lerp(near with { Y = eyes }, from * far, way), new(0, float.Lerp(eyes, at * far, way), 0), 34);
    }

    private IEnumerator Show()
    {
        World.Play(SystemCue.sys_soulboost_boosting);
        yield return Tween.Between(this, 0, Gathered, Gathering, Look);
        Break();
        yield return Tween.Between(
            this,
            Gathered,
            1,
            .45f,
            way =>
            {
                Look(way);
                parts.Head.Alpha = way;
            }
        );
        var news = PlayNews();
        if (Before != null && After != null)
            parts.Rises.Play(Rise.Between(Before, After));
        var panel = Tween.Between(this, 0, 1, .2f, alpha => parts.Panel.Get<CanvasGroup>()!.Alpha = alpha);
        // The number runs from the first moment in which it is seen.
        if (parts.Power.Owner.Active)
            yield return parts.Power.CountupCombatProc(hasSound: news == null);
        yield return panel;
        yield return news;
        yield return Wait.Seconds(.3f);
    }

    public override void Dispose()
    {
        parts.Stage.Leave();
        base.Dispose();
    }

    private void Break()
    {
        parts.Stage.Brighten();
        World.Play(Fanfare);
        parts.Figure.Play("DemoWin", "HomeIdle");
        parts.Figure.Say(FigureCall.Cheer);
        parts.Rays.PlayStart();
        parts.Confetti.Salute();
        Tween.Between(this, .5f, 0, .4f, alpha => parts.Flash.Color = Color.White.WithAlpha(alpha));
    }

    private void ShowEnd()
    {
        Tween.Stop(Owner);
        parts.Flash.Color = Color.White.WithAlpha(0);
        if (parts.Head.Alpha <= 0)
            Break();
        Look(1);
        parts.Head.Alpha = parts.Panel.Get<CanvasGroup>()!.Alpha = 1;
        ShowNumbers();
        parts.Power.addNumGroup.Alpha = 1;
    }

    /// <summary>The panel is as high as what it tells.</summary>
    private void ShowNumbers()
    {
        var changed = Before == null || After == null ? [] : Rise.Between(Before, After);
        parts.Rises.Owner.Active = changed.Length > 0;
        parts.Rises.Show(changed);
        parts.Power.Owner.Active = Before != null && After != null && Before.combat_power != After.combat_power;
        parts.Power.Setup(Before?.combat_power ?? 0, After?.combat_power ?? 0);
        ShowNews();
        var height = Border;
        foreach (var part in (Element[])[parts.Power, .. parts.News, parts.Rises])
        {
            if (!part.Object.Active)
                continue;
            UiKit.TopLeft(part, (PanelWidth - part.Object.Rect.Width) / 2, height);
            height += part.Object.Rect.Height + Gap;
        }
        parts.Panel.Owner.Active = height > Border;
        parts.Panel.Owner.Rect.Height = height - Gap + Border;
        UiKit.At(parts.Panel, .5f, 0, 0, PanelFoot + parts.Panel.Owner.Rect.Height / 2);
    }
}
