/*
 * Shows one banner from the master data as a dialog: a picture, a text and, where the row asks for
 * them, a check box and a go button. View builds the parts, and Setting fills them for one banner
 * and clears the answers to the last. The player's choices stay in isCheck and isGo for others to
 * read; nothing here stores them or changes the scene.
 */
namespace Vortan.Game.Home;

/// <summary>An announcement that opens by itself, with a way to what it is about.</summary>
public sealed class RectangleBannerDialog : DialogBase
{
    /// <summary>
    /// Compared by number with display_type of the master row: Daily is 0, Ones 1, Check 2.
    /// Reordering the names would give the check box to other banners.
    /// </summary>
    public enum DisplayType
    {
        Daily,
        Ones,
        Check,
    }

    public required ArtView bannerImage { get; init; }
    public required CheckBoxExpansion checkBox { get; init; }
    public required ButtonExpansion goButton { get; init; }

    /// <summary>The player does not want to see it again.</summary>
    public bool isCheck => checkBox.Checked;
    public bool isGo { get; private set; }

    [Screen("RectangleBannerDialog")]
    private static Engine.SceneObject View(UiKit ui)
    {
        const float Width = 960;
        var picture = ui.Art(Width - 8, 304);
        var text = ui.Label("", new TextStyle(42, 900), Tint.Text, Width - 120, Align.Center, 120);
        text.Overflow = Overflow.Wrap;
        var check = ui.Check(Texts.Com.DoNotShowAgain, color: Tint.Text);
        var (close, go) = (
            ui.Button(Texts.Com.Close, ButtonLook.Night, 400, 112),
            ui.Button(Texts.Hom.GoThere, ButtonLook.Primary, 400, 112)
        );
        // It comes unasked, while the player may still be pressing Enter for something else.
        go.Owner.Add(new LastFocus());
        // The picture's centre lies 288 below the top: 132 for the title band, then half its
        // height of 304 and a gap of 4.
        var (box, title) = ui.DialogBox(
            Width,
            900,
            UiKit.At(picture, .5f, 1, 0, -132 - 156),
            UiKit.At(text, .5f, 1, 0, -520),
            UiKit.At(check, .5f, 0, 0, 250),
            UiKit.At(ui.Row(36, close, go), .5f, 0, 0, 112)
        );
        return ui.Dialog(
            box,
            new RectangleBannerDialog
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                dialogText = text,
                buttons = [close, go],
                bannerImage = picture,
                checkBox = check,
                goButton = go,
            }
        );
    }

    public void Setting(int bannerId)
    {
        var row = Master.rectangle_banner_master.GetData(bannerId)!;
        // A detail id of -1 marks a banner without a text of its own, so no words are looked up
        // for it.
        var detail =
            row.banner_detail_id == -1 ? "" : SceneRoot.GetCustomeMessage(Words.Of(World, Kind.BANNER_DETAIL, row.banner_detail_id));
        Setting(Words.Of(World, Texts.Hom.News), detail);
        bannerImage.Show(PictureBundles.Large(row.banner_resource));
        checkBox.Owner.Active = row.display_type == (int)DisplayType.Check;
        checkBox.SetupCheckBox(false);
        goButton.Owner.Active = row.action_type != (int)SceneRoot.ActionType.None;
        isGo = false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Only notes the wish. Setting takes it back before the next banner.
        goButton.onClick += () => isGo = true;
    }
}
