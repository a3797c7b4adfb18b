/*
 * Shows the hero with three rows that name her current outfit, form and special art and open the
 * pages for changing them. View builds the rows and the figure, and connects them to the page once
 * the frame makes it. Load asks the server for the avatar, and Show fills the rows and sets the
 * camera. Show also stores in the view field how she was last seen, and FadeinStart uses that up
 * to glide back to the whole figure, so Show has to run first.
 */
using Vortan.Game.Fighters;
using Vortan.Game.Home;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Avatar;

/// <summary>The hero's menu: outfit, form and special art.</summary>
public sealed class AvatorCustomizeTop(PageFrame frame) : MenuPage(frame)
{
    /// <summary>Opacity of a locked row.</summary>
    private const float Shut = .55f;

    /// <summary>
    /// Open chooses the page by these, and View uses their numbers as indexes into its list of
    /// rows, so the order counts there.
    /// </summary>
    private enum Way
    {
        Costume,
        Form,
        Arts,
    }

    public required FigureView figure { get; init; }
    public required SceneObject formRow { get; init; }
    public required FigureHand hand { get; init; }

    /// <summary>
    /// Filled in View as the page is made, with an entry for each Way, so Show can read it without
    /// a check.
    /// </summary>
    private readonly Dictionary<Way, Text> values = [];

    /// <summary>How the hero is seen when the page comes to light.</summary>
    private (FigureAim Aim, float Turn) view = (AvatorPage.Whole, 0);

    [Screen("AvatorCustomizeTop")]
    private static SceneObject View(UiKit ui)
    {
        // The press handlers capture this variable and not its value. It is null while the rows
        // are built and gets set by the factory at the end, before a row can be pressed.
        AvatorCustomizeTop page = null!;
        var (stage, figure, hand) = AvatorPage.Stand(ui, 860);
        var rows = new List<(Way Way, Text Value, SceneObject Row)>();
        foreach (
            var (way, name, icon) in new[]
            {
                (Way.Costume, Texts.Com.Outfits, "cloak"),
                (Way.Form, Texts.Com.Forms, "up"),
                (Way.Arts, Texts.Slb.SpecialArt, "ultimate"),
            }
        )
        {
            var (title, value) = (ui.Label(name, Style.Cell, Tint.Soft, 400), ui.Label("", new TextStyle(40, 900), Tint.Text, 740));
            value.Overflow = Overflow.Fit;
            var surface = ui.Surface(
                Surfaces.ListCell(Surfaces.Cell.Normal),
                1024,
                136,
                UiKit.At(ui.Icon(icon, 84, Tint.Ink, Tint.Violet), 0, .5f, 84),
                UiKit.TopLeft(title, 164, 20),
                UiKit.TopLeft(value, 164, 62),
                UiKit.At(ui.Picture(RowCell.Sign(Surfaces.Cell.Normal)), 1, .5f, -48)
            );
            ui.Pressable(surface).onClick += () => page.Open(way);
            rows.Add((way, value, surface.Owner));
        }
        // Works because the rows were added in the order of Way: Costume is 0 and Form is 1.
        rows[(int)Way.Costume].Row.Add(new FirstFocus());
        return ui.Page(
            Texts.GameModeName.WrensOutfits,
            frame =>
            {
                page = new AvatorCustomizeTop(frame)
                {
                    figure = figure,
                    hand = hand,
                    formRow = rows[(int)Way.Form].Row,
                };
                foreach (var (way, value, _) in rows)
                    page.values[way] = value;
                return page;
            },
            [stage, .. rows.Select(static row => (Element)row.Row)]
        );
    }

    protected override IEnumerator Load()
    {
        if (!UserDataRoot.IsExist)
            yield break;
        yield return Server.GetAvatar();
    }

    protected override void Show()
    {
        if (!UserDataRoot.IsExist)
            return;
        var look = HeroLook.Now;
        // A costume number of 0 or less means that none is worn, and the row then shows the plain
        // word for it.
        values[Way.Costume].Content =
            look.Costume > 0 ? Things.GetItemName(ItemCategory.Type.AVATAR_COSTUME, look.Costume) : Words.Of(World, Texts.Com.Plain);
        values[Way.Form].Content = AvatorFormSelect.NameOf(World, look.Form);
        // A locked row only looks faded. It can still be pressed, and Open then explains how it is
        // unlocked.
        formRow.GetOrAdd<CanvasGroup>().Alpha = IsFormOpen ? 1 : Shut;
        values[Way.Arts].Content = CustomizeSpecialArtsSetting.NameOf(World, look.Arts);
        // The view left by the previous page counts only when the player returns and no lesson is
        // due. Otherwise the start is the whole figure at turn 0, which leaves FadeinStart nothing
        // to glide.
        var last = Root.State<AvatorPage.LastView>();
        // The guide begins at once.
        view = Root.IsReturning && !AvatarLessons.IsDue && last.Left is { } left ? left : (AvatorPage.Whole, 0);
        // Cleared even if it was not used, so an old view cannot turn up on a later visit.
        last.Left = null;
        hand.Reset(view.Turn);
        // Reads the view field at each call, not now. After FadeinStart has reset the field, the
        // same function aims at the whole figure.
        hand.Aim = () => figure.Look(view.Aim.From, view.Aim.At, view.Aim.FieldOfView);
        hand.Aim();
        // Her own shape, whatever form she fights in.
        figure.Form = 0;
        figure.Show(CharacterID.Ondri_01_9000, "HomeIdle");
    }

    /// <summary>She was seen differently on the page that the player comes from.</summary>
    public override void FadeinStart()
    {
        base.FadeinStart();
        // Copied before the reset, since the glide needs the old values while hand.Aim must
        // already find the new ones.
        var (aim, turn) = view;
        view = (AvatorPage.Whole, 0);
        // IEEERemainder brings the turn to between -180 and 180, so she turns back the short way:
        // 270 becomes -90, and 370 becomes 10.
        if ((aim, turn) != view)
            Run(AvatorPage.Glide(figure, aim, AvatorPage.Whole, MathF.IEEERemainder(turn, 360)));
    }

    /// <summary>The menu above this page can change the picture quality.</summary>
    public override void SceneUpdate()
    {
        base.SceneUpdate();
        figure.Camera.Soften();
    }

    /// <summary>
    /// Open once the unlock is cleared, and also while its tutorial is required, because the player
    /// has to get in to play it.
    /// </summary>
    private static bool IsFormOpen =>
        Player.Tutorial is var modes
        && (modes.isGameModeUnlockClear(Unlock.AVATOR_FORMSELECT) || modes.isRequireTutorial((int)Unlock.AVATOR_FORMSELECT));

    /// <summary>
    /// The form's lock is checked at the press and not taken from the row's look. If it is shut,
    /// the unlock dialog opens in place of the page.
    /// </summary>
    private void Open(Way way)
    {
        if (way == Way.Costume)
            Root.Open<AvatorCustomize>();
        else if (way == Way.Arts)
            Root.Open<CustomizeSpecialArtsSetting>();
        else if (IsFormOpen)
            Root.Open<AvatorFormSelect>();
        else
            Run(Root.OpenUnlockDialog(Unlock.AVATOR_FORMSELECT));
    }
}
