using Vortan.Data.Rules;
using Vortan.Engine.Animation;
using Title = Vortan.Rules.Master.item_title_param.Data;

namespace Vortan.Game.Profile;

/// <summary>A title's name on its plate.</summary>
public sealed class Cmn_TitlePlate : Component
{
    /// <summary>Height of a plate as a share of its width.</summary>
    private const float HeightShare = 120f / 640;

    public required ArtView plateImage { get; init; }
    public required Text titleNameText { get; init; }

    public static Cmn_TitlePlate Make(UiKit ui, float width)
    {
        var height = width * HeightShare;
        var (plate, name) = (
            ui.Art(width, height),
            ui.Label("", new TextStyle(height * .5f, 900) { Lean = .14f, Outline = 3 }, Tint.White, width * .86f, Align.Center)
        );
        name.Overflow = Overflow.Fit;
        return ui.Node("title plate", width, height, plate, name).Add(new Cmn_TitlePlate { plateImage = plate, titleNameText = name });
    }

    /// <param name="itemId">0 and less for no title: then there is no plate.</param>
    public void Setup(int itemId)
    {
        titleNameText.Content = TitleWords.NameOf(itemId);
        var plate = Master.item_title_param.GetData(itemId)?.title_plate_id ?? 0;
        plateImage.Owner.Active = itemId > 0;
        if (itemId > 0 && Master.item_title_plate.GetData(plate) is { } row)
            plateImage.Replace(new PictureKey(PictureBundles.TitlePlates, row.plate_asset_name));
    }
}

/// <summary>A title in a list: its plate, what wearing it adds or how it is earned, and whether it is worn or new.</summary>
public sealed class TitlePlateItem : IconSelectableBase
{
    private const float PlateWidth = 580,
        Right = 340,
        Line = 36;

    public required Cmn_TitlePlate cmnTitlePlate { get; init; }
    public required Text detail { get; init; }
    public required Text note { get; init; }
    public required ButtonExpansion action { get; init; }
    public required Image next { get; init; }
    private AnimationContller pointer { get; init; } = null!;

    /// <summary>The player has the best grade of this title.</summary>
    public required Image maximunIcon { get; init; }
    public required CursorAnimationController cursor { get; init; }
    private int shown;
    private Action<int, TitlePlateItem> Filling { get; init; } = null!;

    /// <param name="explain">A button of the row's own; without it there is none.</param>
    /// <param name="lines">Room for the words below the plate. A row with more than one leads nowhere.</param>
    public static TitlePlateItem Make(
        UiKit ui,
        Action<int, TitlePlateItem> fill,
        Action<int>? explain = null,
        float width = 1024,
        int lines = 1
    )
    {
        var plate = Cmn_TitlePlate.Make(ui, PlateWidth);
        var (detail, note) = (
            ui.Label("", new TextStyle(29, 700), Tint.Soft, explain == null ? width - 100 : PlateWidth, height: lines * Line),
            ui.Label("", new TextStyle(28, 800), Tint.CoralDeep, Right, Align.Center)
        );
        detail.Overflow = note.Overflow = Overflow.Fit;
        note.Owner.Rect.Width = Math.Min(Right, width - PlateWidth - 44);
        var best = ui.Picture(Surfaces.Icon("crown", 52, Tint.GoldHigh, Tint.Gold));
        var action = ui.Button(Texts.Com.Details, ButtonLook.Night, 240, 84);
        var cursor = ui.Cursor((int)(plate.Owner.Rect.Width * .95f), (int)(plate.Owner.Rect.Height * .82f));
        UiKit.At(cursor, .5f, .5f).Owner.SetParent(plate.Owner);
        var next = ui.Picture(RowCell.Sign(Surfaces.Cell.Normal));
        (action.Owner.Active, next.Owner.Active) = (explain != null, explain == null && lines == 1);
        var cell = ui.Cell(
            new TitlePlateItem
            {
                cmnTitlePlate = plate,
                detail = detail,
                note = note,
                pointer = ui.States(
                    note.Owner,
                    ("next", Move.Scale(1, 1.08f, .5f, Eases.InOutSine).Then(Move.Scale(1.08f, 1, .5f, Eases.InOutSine)).Repeat()),
                    ("none", Move.Scale(1, 1, 0))
                ),
                action = action,
                next = next,
                maximunIcon = best,
                cursor = cursor,
                Filling = fill,
            },
            width,
            140 + lines * Line,
            UiKit.TopLeft(plate, 18, 14),
            UiKit.TopLeft(best, 8, 4),
            UiKit.TopLeft(detail, 36, 126),
            UiKit.TopLeft(note, width - note.Owner.Rect.Width - 24, explain == null ? 48 : 122),
            UiKit.TopLeft(action, width - 240 - 74, 30),
            UiKit.At(next, 1, .5f, -48)
        );
        action.onClick += () => explain?.Invoke(cell.m_count);
        return cell;
    }

    /// <summary>Down and up again, over and over.</summary>
    public static Move Nod(float way) =>
        Move.Between(default, new(0, -way), .5f, Eases.InOutSine).Then(Move.Between(new(0, -way), default, .5f, Eases.InOutSine)).Repeat();

    /// <summary>The words at the right name what comes next, and move.</summary>
    public void Point(bool isNext)
    {
        if (isNext)
            pointer.Play("next", isLoop: true);
        else
            pointer.Play("none");
    }

    public void Show(Title title, string words, string state, Surfaces.Cell look)
    {
        var (isChosen, wasChosen) = (look == Surfaces.Cell.Selected, this.look == Surfaces.Cell.Selected);
        // A row that scrolls in has its mark at once.
        cursor.SetActive(isChosen, isNew: isChosen && !wasChosen && shown == title.title_id);
        shown = title.title_id;
        cmnTitlePlate.Setup(title.title_id);
        cmnTitlePlate.plateImage.Image.Alpha = look == Surfaces.Cell.Locked ? .45f : 1;
        maximunIcon.Owner.Active = look != Surfaces.Cell.Locked && TitlePlateUtility.IsBestGrade(title);
        (detail.Content, note.Content, this.look) = (words, state, look);
        // Green for the selected title.
        note.Color = Style.Color(look == Surfaces.Cell.Selected ? Tint.LimeText : Tint.CoralDeep);
    }

    public override void UpdateItem(int count)
    {
        base.UpdateItem(count);
        Filling(count, this);
    }

    protected override void OnLookChanged(Surfaces.Cell look)
    {
        detail.Color = Style.Color(look == Surfaces.Cell.Locked ? Tint.Mist : Tint.Soft);
        next.Sprite = RowCell.Sign(look);
    }
}
