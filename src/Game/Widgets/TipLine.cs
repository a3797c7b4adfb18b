using Vortan.Engine.Input;

namespace Vortan.Game.Widgets;

/// <summary>Something to read while the player waits. A touch brings the next one.</summary>
public sealed class TipLine : Component
{
    public const int Width = 900,
        Height = 180;
    private const float TipSeconds = 6,
        FadeSeconds = .25f;

    private readonly Text tip;
    private readonly CanvasGroup group;
    private Routine? telling;

    private TipLine(Text tip, CanvasGroup group) => (this.tip, this.group) = (tip, group);

    /// <summary>What the player waits for. The tips are about that.</summary>
    public enum Reader
    {
        Battle = 0,
        Versus = 1,
        Game = 2,
        Tandem = 4,
    }

    public static TipLine Make(UiKit ui)
    {
        var tip = ui.Label("", new TextStyle(36, 700) { Shadow = new(0, 3) }, width: Width - 20, align: Align.Center, height: 120);
        tip.Overflow = Overflow.Wrap;
        var root = ui.Node("tip", Width, Height, UiKit.At(ui.Heading(Texts.Com.Tip, Width), .5f, 1, 0, -20), UiKit.At(tip, .5f, 0, 0, 60));
        return root.Add(new TipLine(tip, root.Add(new CanvasGroup { Alpha = 0 })));
    }

    private static bool IsBeginner => UserDataRoot.IsExist && !UserDataRoot.Instance.UserData.Tutorial.isEndFirstTutorial;

    public void Show(Reader reader)
    {
        telling?.Stop();
        telling = Run(Tell());

        IEnumerator Tell()
        {
            // The page before may still be fading, with a tip of its own.
            yield return Wait.Until(static () => !GeneralRoot.IsExist || !GeneralRoot.Instance.UIFade.display);
            while (Next(reader)?.localize_id is { } next)
            {
                tip.Content = Words.Of(World, Kind.TIPS, next);
                yield return Fade(0, 1);
                // Fast readers touch the screen.
                var until = World.Clock.UnscaledTime + TipSeconds;
                yield return Wait.Until(() =>
                    World.Clock.UnscaledTime > until || InputQueue.Of(World).Touches.Any(static touch => touch.Phase == TouchPhase.Began)
                );
                yield return Fade(1, 0);
            }
        }
    }

    /// <summary>None comes twice until all have been told, on whatever page. Beginners hear them in the order in which they need them.</summary>
    private tips_master.Data? Next(Reader reader)
    {
        var all = DataBaseRoot.Original.tips_master.data.FindAll(row =>
            row.type == (int)reader && TimeFunction.IsNow(row.begin_date, row.end_date)
        );
        if (all.Count == 0)
            return null;
        var told = UserDataRoot.Instance.localSaveData.toldTips;
        if (all.TrueForAll(row => told.IsTold(row.localize_id)))
            told.Forget(all.Select(static row => row.localize_id).ToHashSet());
        var left = all.FindAll(row => !told.IsTold(row.localize_id));
        var next = left[IsBeginner ? 0 : World.Random.Next(left.Count)];
        told.Add(next.localize_id);
        return next;
    }

    private IEnumerator Fade(float from, float to)
    {
        for (var time = 0f; time < FadeSeconds; time += World.Clock.Delta)
        {
            group.Alpha = float.Lerp(from, to, time / FadeSeconds);
            yield return null;
        }
        group.Alpha = to;
    }
}
