using Vortan.Engine.Animation;

namespace Vortan.Game.StartUp;

public sealed partial class Title
{
    /// <summary>A fighter at one side of the title, who comes in from there and then sways.</summary>
    public sealed record Side(ArtView Picture, AnimationContller Animator, CanvasGroup Group)
    {
        private const string Sways = "sway";

        /// <param name="way">-1 for the left one, 1 for the right one.</param>
        internal static Side Make(UiKit ui, int way)
        {
            const float Width = 820,
                Height = 1230,
                Comes = .5f,
                Away = 700;
            var picture = ui.Art(Width, Height);
            var holder = ui.Node("side", Width, Height, picture);
            var (sway, seconds) = (new Vector2(way * 9, 14), 3.1f + way * .3f);
            var animator = ui.States(
                picture.Owner,
                // Each sky has an entrance of its own: a step, a leap, and a glide down.
                ("0", Move.Slide(new(way * Away, 0), default, Comes, Eases.OutCubic)),
                (
                    "1",
                    Move.Slide(new(way * Away, -320), default, Comes, Eases.OutBack).With(Move.Turn(way * -10, 0, Comes, Eases.OutCubic))
                ),
                ("2", Move.Slide(new(way * Away, 260), default, Comes, Eases.OutCubic).With(Move.Fade(0, 1, Comes))),
                (
                    Sways,
                    Move.Slide(default, sway, seconds, Eases.InOutSine).Then(Move.Slide(sway, default, seconds, Eases.InOutSine)).Repeat()
                )
            );
            return new(picture, animator, holder.Add(new CanvasGroup { Alpha = 0 }));
        }

        public void Hide() => Group.Alpha = 0;

        public IEnumerator ComeIn(int type)
        {
            yield return Wait.Until(() => !Picture.IsAwaited);
            Group.Alpha = 1;
            yield return Animator.PlayToEnd($"{type}");
            Animator.Play(Sways, isLoop: true);
        }
    }
}
