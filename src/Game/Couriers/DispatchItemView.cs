/*
 * Builds and fills the card for one job that several delivery pages share. Build lays out the
 * widgets once, for a given width, and returns the component; Setup then fills them from
 * DispatchFunction and can be called again for another job. Until Setup has run, the texts are
 * empty.
 */
namespace Vortan.Game.Couriers;

/// <summary>A delivery at a glance: its place, its slip, what is to be done, and what it takes.</summary>
public sealed class DispatchItemView : Component
{
    private const float Height = 300,
        Slip = 150,
        Left = 204;

    public required ArtView dispatchCreativeImage { get; init; }
    public required FrameIcon dispatchIconImage { get; init; }
    public required DeliveryMark mark { get; init; }
    public required Text dispatchPlaceNameText { get; init; }
    public required Text dispatchDetailText { get; init; }

    public static DispatchItemView Build(UiKit ui, float width = 1024)
    {
        var (picture, slip) = (ui.Art(width, Height, 40), ui.FrameIcon((int)Slip));
        // The icon brings a button with it. On this card it is just a picture, so it must not take
        // touches.
        slip.button!.raycastField!.IsTouchTarget = false;
        var mark = DeliveryMark.Make(ui, 232, Height - 52, place: 14);
        // The text runs from Left to 36 short of the right edge, which is 784 at the usual width
        // of 1024. A narrower card takes the loss from the texts, not from the slip.
        var name = ui.Label("", new TextStyle(48, 900) { Lean = .2f, Outline = 3 }, Tint.White, width - Left - 36);
        name.Overflow = Overflow.Fit;
        var detail = ui.Label("", Style.Caption with { Outline = 2 }, Tint.White, width - Left - 36, height: 84);
        detail.Overflow = Overflow.Wrap;
        // Offsets count from the top left corner. Slip and name share the top edge at 300 - 150 -
        // 24 = 126, and the detail starts at 194, so a change of Height or Slip moves all three
        // together.
        return ui.Node(
                "delivery",
                width,
                Height,
                picture,
                ui.Shade(width, Height),
                UiKit.TopLeft(mark, width - 248, 4),
                UiKit.TopLeft(slip, 32, Height - Slip - 24),
                UiKit.TopLeft(name, Left, Height - Slip - 24),
                UiKit.TopLeft(detail, Left, Height - Slip + 44)
            )
            .Add(
                new DispatchItemView
                {
                    dispatchCreativeImage = picture,
                    dispatchIconImage = slip,
                    mark = mark,
                    dispatchPlaceNameText = name,
                    dispatchDetailText = detail,
                }
            );
    }

    /// <param name="terms">What else there is to say about it.</param>
    public void Setup(int job, string terms = "")
    {
        mark.Show(job);
        dispatchIconImage.ShowThing(ItemCategory.Type.DISPATCH, job);
        dispatchPlaceNameText.Content = DispatchFunction.NameOf(job);
        // Without terms the task stands alone, so no empty second line is left behind it.
        dispatchDetailText.Content = terms == "" ? DispatchFunction.TaskOf(World, job) : $"{DispatchFunction.TaskOf(World, job)}\n{terms}";
        dispatchCreativeImage.Show(DispatchFunction.PictureOf(job));
    }
}
