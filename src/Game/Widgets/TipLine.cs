using Vortan.Engine.Input;

namespace Vortan.Game.Widgets;

/// <summary>Something to read while the player waits. A touch brings the next one.</summary>
public sealed class TipLine : Component
{
    public const int Width = 900,
        Height = 180;
    private const int Basics = 3;
    private const float TipSeconds = 6,
        FadeSeconds = .25f;

    private readonly Text tip;
    private readonly CanvasGroup group;
    private Routine? telling;

    private TipLine(Text tip, CanvasGroup group) => (this.tip, this.group) = (tip, group);

    /// <summary>Whom tips are for.</summary>
    public enum Reader
    {
        Anybody = 0,
        Versus = 1,
        Downloads = 2,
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
            var left = GeneralRoot.Instance.TipsLeft.TryGetValue(reader, out var known)
                ? known
                : GeneralRoot.Instance.TipsLeft[reader] = [];
            while (true)
            {
                if (left.Count == 0)
                    left.AddRange(
                        DataBaseRoot.Original.tips_master.data.Where(row =>
                            row.type == (int)reader && TimeFunction.IsNow(row.begin_date, row.end_date)
                        )
                    );
                if (left.Count == 0)
                    yield break;
                // Beginners hear first how one fights: those tips are the first.
                var next = World.Random.Next(IsBeginner ? Math.Min(left.Count, Basics) : left.Count);
                tip.Content = Words.Of(World, Kind.TIPS, left[next].localize_id);
                left.RemoveAt(next);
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
