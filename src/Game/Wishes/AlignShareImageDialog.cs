/*
 * Shows a photo in a box and hands it to the album service at the same moment. View builds the
 * elements and the dialog around them. The caller must pass the texture to Setup before Show runs,
 * because Show sizes the picture, saves it, and picks the message and the share button's state by
 * the result.
 */
using System.Globalization;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Wishes;

/// <summary>A photo that was just taken. It lies in the player's album already.</summary>
public sealed class AlignShareImageDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const float PictureHeight = 800;

    private Texture? pictureTexture;
    private bool isKept;

    public required LiveImage pictureImage { get; init; }
    public required Text message { get; init; }
    public required ButtonExpansion shareButton { get; init; }

    [Screen("AlignShareImageDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The click handler captures this variable, not its value: it stays null until the factory
        // below has run.
        AlignShareImageDialog dialog = null!;
        var (picture, words) = (
            ui.Node("photo", PictureHeight * 9 / 16, PictureHeight).Add(new LiveImage()),
            ui.Paragraph(Texts.Hom.PhotoKept, BoxDialogs.Inner, align: Align.Center)
        );
        var (close, share) = (ui.CloseButton(), ui.Button(Texts.Hom.OpenAlbum, width: 400, height: 112, icon: "film"));
        share.onClick += () => dialog.OnShareImageButton();
        return ui.Box(
            Texts.Hom.YourPhoto,
            frame =>
                dialog = new AlignShareImageDialog(frame)
                {
                    pictureImage = picture,
                    message = words,
                    shareButton = share,
                    buttons = [close],
                },
            picture,
            words,
            ui.Answers(close, share)
        );
    }

    public void Setup(Texture picture) => pictureTexture = picture;

    protected override void Show()
    {
        if (pictureTexture is not { } picture)
            return;
        pictureImage.Source = picture;
        // The height stays 800 and the width follows the photo's shape: 1080 by 1920 gives 450.
        pictureImage.Owner.Rect.Width = PictureHeight * picture.Width / picture.Height;
        var name = TimeFunction.LocalDateTime(TimeFunction.NowDateTime).ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture);
        // Without an album service the result is null too and counts as not kept.
        isKept = World.FindService<IAlbum>()?.Keep(picture, $"{name}.png") != null;
        message.Content = Words.Of(World, isKept ? Texts.Hom.PhotoKept : Texts.Hom.PhotoNotKept);
        shareButton.Owner.Active = isKept;
    }

    /// <summary>Copies a text for friends and opens the album.</summary>
    private void OnShareImageButton()
    {
        if (World.FindService<IPlatform>() is { } platform)
            platform.Clipboard = Words.Of(World, Texts.Hom.ShareWords);
        // Only a plain false brings the notice; without an album service the value is null and
        // nothing is shown.
        if (World.FindService<IAlbum>()?.Open() == false)
            Run(Root.Notice(Texts.Hom.AlbumStaysShut));
    }
}
