/*
 * Shows a bought pass as a large picture with a message above a single OK button. View lays out
 * the widgets and passes the same instances to the dialog, so that Show can fill them. Setting has
 * to come before Show, which reads what it stored.
 */
using Vortan.Api;

namespace Vortan.Game.Shop;

/// <summary>Hands a pass over. What it brings is collected day by day.</summary>
public sealed class PassBoughtDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int PictureSize = 300;

    private ShopProduct product = new();
    private string message = "";

    public required ArtView picture { get; init; }
    public required Text words { get; init; }

    /// <summary>
    /// Only stores the values; a call after Show leaves the displayed picture and text as they are.
    /// </summary>
    public void Setting(ShopProduct product, string message) => (this.product, this.message) = (product, message);

    [Screen("PassBoughtDialog")]
    private static SceneObject View(UiKit ui)
    {
        var (picture, words) = (
            ui.Art(PictureSize, PictureSize, 44),
            ui.Paragraph("", BoxDialogs.Inner, Style.Cell with { Outline = 4 }, Tint.White, Align.Center)
        );
        var ok = ui.Button(Texts.Com.Ok, width: 420, height: 112);
        return ui.Prize(
            Texts.Hom.ForYou,
            frame => new PassBoughtDialog(frame)
            {
                picture = picture,
                words = words,
                buttons = [ok],
            },
            ui.Row(0, picture),
            words,
            ui.Row(0, ok)
        );
    }

    protected override void Show()
    {
        picture.Show(PictureBundles.Large(product.Icon.ToString()));
        words.Content = message;
    }
}
