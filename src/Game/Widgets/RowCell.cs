using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Widgets;

/// <summary>
/// A thing with words: a picture, a title, a line below it, and what else a list wants to say. Whatever is not shown takes
/// no room: <c>ui.Rows&lt;Mission&gt;((mission, row) => row.Show(mission.Name, mission.Text).Share(.4f).Action("Collect"))</c>
/// </summary>
public sealed class RowCell : IconSelectableBase
{
    private const float Gap = 18,
        RightWidth = 240,
        LeastForNumbers = 90,
        CountedSize = 84;
    public const int TagHeight = 38,
        PlaceHeight = 46;

    private static readonly Blend2[] metals = [(0xFFF3B8, 0xF0A92A), (0xF6F9FF, 0xA3B1D2), (0xF8D3AC, 0xC57F45)];
    private static readonly Blend2 noMetal = (0xF1ECF6, 0xDED5EA);

    private Action<int>? onAction;
    private bool isOnlyRead,
        isHeading,
        isDone,
        isMarked,
        isStamped;

    public required FrameIcon icon { get; init; }
    public required Text title { get; init; }
    public required Text detail { get; init; }
    public required Text note { get; init; }
    public required Text count { get; init; }
    public required CommonGage gauge { get; init; }
    public required ButtonExpansion action { get; init; }
    public required Text actionWords { get; init; }
    public required Image tag { get; init; }
    public required Text tagWords { get; init; }
    public required Image place { get; init; }
    public required Text placeWords { get; init; }
    public required Image next { get; init; }
    public required SceneObject portrait { get; init; }
    public required Image wind { get; init; }
    public required ArtView face { get; init; }
    public required Image band { get; init; }
    public Action<int, RowCell>? Filling { get; init; }

    /// <summary>Makes the line below the words, in lists that have one.</summary>
    public required UiKit Kit { get; init; }
    private Component? below;
    private ArtView? counted;
    private ButtonExpansion? other;
    private Text otherWords = null!;
    private Action? onOther;
    private Routine? tickTurn;
    private Component? aside;

    /// <summary>Pictures of closed rows are pale.</summary>
    public float PortraitAlpha => look == Surfaces.Cell.Locked ? .45f : 1;

    private float Width => Owner.Rect.Width;
    private float Height => Owner.Rect.Height;

    public override void UpdateItem(int count)
    {
        var former = (m_count, title.Content, isDone, isMarked);
        base.UpdateItem(count);
        Filling?.Invoke(count, this);
        // A row that scrolls in shows another thing, and its tick is there at once.
        var isOther = former.m_count != count || former.Content != title.Content;
        if (isMarked || former.isMarked)
            icon.cursor.SetActive(isMarked, isNew: !former.isMarked && !isOther);
        if (isOther)
            PlaceTick();
        else if (former.isDone != isDone && Owner.ActiveInHierarchy)
            TurnTick(isDone);
        Arrange();
    }

    /// <summary>The tick pops up or falls onto the row, or shrinks before the row does without it.</summary>
    private void TurnTick(bool isComing)
    {
        const float Height = 2.2f;
        PlaceTick();
        isDone = true;
        var isFalling = isComing && isStamped;
        tickTurn = Tween.Between(
            this,
            isFalling ? Height
                : isComing ? 0
                : 1,
            isComing ? 1 : 0,
            isComing ? .25f : .1f,
            scale =>
            {
                ScaleTick(scale);
                if (isFalling)
                    next.Alpha = (Height - scale) / (Height - 1);
            },
            isFalling ? Eases.OutCubic
                : isComing ? Eases.OutBack
                : Eases.Linear,
            done: () =>
            {
                isDone = isComing;
                PlaceTick();
                Arrange();
            }
        );
    }

    /// <summary>Ends the tick's movement.</summary>
    public void PlaceTick()
    {
        tickTurn?.Stop();
        tickTurn = null;
        ScaleTick(1);
        next.Alpha = 1;
    }

    private void ScaleTick(float scale) => next.Owner.Transform.LocalScale = new(scale, scale, 1);

    protected override void OnDisable()
    {
        base.OnDisable();
        PlaceTick();
    }

    /// <summary>Begins a row: everything else is gone until it is asked for.</summary>
    public RowCell Show(string title, string detail = "", Surfaces.Cell look = Surfaces.Cell.Normal)
    {
        isMarked = false;
        this.title.Content = title;
        this.detail.Content = detail;
        note.Content = "";
        count.Content = "";
        icon.Owner.Active = portrait.Active = false;
        gauge.Owner.Active = false;
        action.Owner.Active = false;
        tag.Owner.Active = false;
        place.Owner.Active = band.Owner.Active = false;
        below?.Owner.Active = false;
        aside?.Owner.Active = false;
        other?.Owner.Active = false;
        counted?.Owner.Active = false;
        isOnlyRead = isHeading = isDone = isStamped = false;
        Explain = null;
        if (this.look != look)
            this.look = look;
        return this;
    }

    /// <summary>Nothing follows from a touch here, though others of the list lead on.</summary>
    public RowCell OnlyRead(bool isOnlyRead)
    {
        this.isOnlyRead = isOnlyRead;
        return this;
    }

    public override bool Leads => !isOnlyRead && base.Leads;

    /// <summary>A dark row that names what follows it in the list.</summary>
    public RowCell ShowHeading(string title, string detail = "")
    {
        Show(title, detail, Surfaces.Cell.Locked);
        isHeading = true;
        return this;
    }

    /// <summary>The picture, shown by the icon's own operations: <c>row.Picture(icon => icon.ShowFighter(id, level, stars))</c></summary>
    public RowCell Picture(Action<FrameIcon> show)
    {
        icon.Owner.Active = true;
        show(icon);
        // A low row's picture is too small for its number.
        if (icon.size < LeastForNumbers && icon.right.Content != "" && count.Content == "")
        {
            count.Content = icon.right.Content;
            icon.Numbers("");
        }
        return this;
    }

    /// <summary>An opponent's face over the row's whole left end, in front of the fighter's wind.</summary>
    public RowCell Portrait(int fighter)
    {
        var row = DataBaseRoot.IsExist ? Master.character_property_master.GetData(fighter) : null;
        var name = Emblem.Attribute(row?.character_attribute_id ?? -1).Name;
        var color = Emblem.GroundOf(name);
        portrait.Active = true;
        portrait.Get<CanvasGroup>()!.Alpha = PortraitAlpha;
        wind.Sprite = ArtViews.RowEnd((int)portrait.Rect.Width, (int)portrait.Rect.Height, color, name ?? "");
        face.Replace(PictureBundles.Face(fighter));
        return this;
    }

    /// <summary>Any other picture in that place.</summary>
    public RowCell Portrait(PictureKey picture)
    {
        portrait.Active = true;
        portrait.Get<CanvasGroup>()!.Alpha = PortraitAlpha;
        wind.Sprite = ArtViews.RowEnd((int)portrait.Rect.Width, (int)portrait.Rect.Height, (Tint.Night500, Tint.Night700), "");
        face.Replace(picture);
        return this;
    }

    /// <summary>A coloured edge between a large face and the words, or else at the row's left end. It tells the kind of thing.</summary>
    public RowCell Band(uint color)
    {
        (band.Owner.Active, band.Color) = (true, Style.Color(color));
        UiKit.TopLeft(band, portrait.Active ? portrait.Rect.Width - 6 : 3, 3);
        return this;
    }

    /// <summary>Other words below the title.</summary>
    public RowCell Detail(string words)
    {
        detail.Content = words;
        return this;
    }

    /// <summary>Small words at the upper right, such as the time that is left.</summary>
    public RowCell Note(string words)
    {
        note.Content = words;
        return this;
    }

    /// <summary>A number or value at the right.</summary>
    public RowCell Count(string words, uint color = Tint.Text)
    {
        (count.Content, count.Color) = (words, Style.Color(color));
        return this;
    }

    /// <summary>The same with a picture of what is counted.</summary>
    public RowCell Count(PictureKey thing, string words)
    {
        if (counted == null)
        {
            counted = Kit.Art(CountedSize, CountedSize);
            counted.Owner.SetParent(Owner);
        }
        counted.Owner.Active = true;
        counted.Show(thing);
        return Count(words);
    }

    public RowCell Share(float share)
    {
        gauge.Owner.Active = true;
        gauge.Setup(share);
        return this;
    }

    /// <summary>A button of the row's own. What it does is the same for all rows and was told to the list.</summary>
    public RowCell Action(string words, bool isEnabled = true)
    {
        action.Owner.Active = true;
        actionWords.Content = words;
        action.Enable(isEnabled);
        return this;
    }

    /// <summary>A second button, below that of <see cref="Action"/>. Both need a height of 244.</summary>
    public RowCell Other(string words, Action pressed)
    {
        if (other == null)
        {
            other = Kit.Button("", out var label, ButtonLook.Light, RightWidth, (int)action.Owner.Rect.Height);
            otherWords = label;
            other.onClick += () => onOther?.Invoke();
            other.Owner.SetParent(Owner);
        }
        other.Owner.Active = true;
        (otherWords.Content, onOther) = (words, pressed);
        return this;
    }

    /// <summary>A word on a leaning field next to the title: new, done, full.</summary>
    /// <param name="isGood">Good news that needs no action.</param>
    public RowCell Tag(string words, bool isGood = false)
    {
        tag.Owner.Active = words != "";
        tag.Sprite = TagGround(isGood);
        (tagWords.Content, tagWords.Color) = (words, Style.Color(isGood ? Tint.Ink : Tint.White));
        return this;
    }

    /// <summary>One slat for each step of rarity next to the title.</summary>
    public RowCell Rarity(int rarity)
    {
        tag.Owner.Active = true;
        (tag.Sprite, tagWords.Content) = (UiKit.RarityField(rarity, (int)tag.Owner.Rect.Width, TagHeight), "");
        return this;
    }

    /// <summary>A line of the list's own below the words. All rows of a list have the same: <c>row.Below(PlayerLine.Make).Show(player)</c></summary>
    public T Below<T>(Func<UiKit, T> make)
        where T : Component => Part(ref below, make);

    /// <summary>The same at the right end, below the note.</summary>
    public T Aside<T>(Func<UiKit, T> make)
        where T : Component => Part(ref aside, make);

    private T Part<T>(ref Component? part, Func<UiKit, T> make)
        where T : Component
    {
        if (part is not T line)
        {
            part = line = make(Kit);
            line.Owner.SetParent(Owner);
        }
        line.Owner.Active = true;
        return line;
    }

    /// <summary>A tick at the row's end: there is nothing left to do.</summary>
    /// <param name="isStamped">A new tick falls onto the row.</param>
    public RowCell Done(bool isStamped = false)
    {
        (isDone, this.isStamped) = (true, isStamped);
        return this;
    }

    /// <summary>A frame around the picture of what the player has chosen.</summary>
    public RowCell Mark(bool isChosen)
    {
        isMarked = isChosen;
        return this;
    }

    /// <summary>A place in a ranking, before the name. Those on the podium are of metal.</summary>
    public RowCell Place(int number)
    {
        place.Owner.Active = true;
        placeWords.Content = Numbers.Grouped(number);
        place.Sprite = PlaceGround(number);
        place.Owner.Rect.Width = MathF.Max(76, placeWords.PreferredSize.X + 40);
        placeWords.Owner.Rect.Width = place.Owner.Rect.Width - 24;
        return this;
    }

    public static Sprite PlaceGround(int number = 0) =>
        number >= 1 && number <= metals.Length
            ? Surfaces.Slat($"place {number}", PlaceHeight, metals[number - 1])
            : Surfaces.Slat("place", PlaceHeight, noMetal);

    public static Sprite TagGround(bool isGood = false) =>
        isGood
            ? Surfaces.Slat("row tag good", TagHeight, (Tint.LimeHigh, Tint.Lime))
            : Surfaces.Slat("row tag", TagHeight, (Tint.Coral, Tint.CoralDeep));

    internal static Sprite Tick =>
        Surfaces.Paint(
            "done",
            56,
            56,
            default,
            2,
            static (p, box) =>
            {
                using var shape = Shapes.Kite(box, 18, 5);
                p.Fill(shape, (Tint.LimeHigh, Tint.Lime));
                p.Icon("check", box.MidX, box.MidY, 44, Tint.Ink, Tint.Ink);
            }
        );

    internal static Sprite Sign(Surfaces.Cell look) =>
        look == Surfaces.Cell.Locked ? Surfaces.Icon("lock", 40, Tint.Mist, Tint.Night800) : Surfaces.Icon("next", 40, 0x7A4FD0);

    public void SetOnActionEvent(Action<int> pressed) => onAction = pressed;

    protected override void OnCreate()
    {
        base.OnCreate();
        action.onClick += () => onAction?.Invoke(m_count);
    }

    protected override void OnLookChanged(Surfaces.Cell look)
    {
        var isLocked = look == Surfaces.Cell.Locked;
        title.Color = Style.Color(isLocked ? 0xC9BCE4 : Tint.Text);
        detail.Color = note.Color = Style.Color(isLocked ? Tint.Mist : Tint.Soft);
    }

    private void Arrange()
    {
        var left =
            portrait.Active ? portrait.Rect.Width + 12
            : icon.Owner.Active ? Height + 6
            : 36;
        var hasRight = action.Owner.Active || count.Content != "" || note.Content != "";
        next.Sprite = isDone ? Tick : Sign(look);
        next.Owner.Rect.Width = next.Owner.Rect.Height = next.Sprite.Size.X;
        // A number stands before the tick.
        count.Owner.Rect.Width = RightWidth - (isDone ? next.Owner.Rect.Width + Gap : 0);
        next.Owner.Active =
            isDone
            || look == Surfaces.Cell.Locked && !action.Owner.Active && !isHeading
            || !hasRight && onPress && !isOnlyRead && !isHeading;
        // A short number leaves its room to the words.
        var isOnlyNumber = (isDone || !next.Owner.Active) && !action.Owner.Active && note.Content == "";
        var tickWidth = isDone ? next.Owner.Rect.Width + Gap : 0;
        var countedWidth = counted is { Owner.Active: true } ? CountedSize + 10 : 0;
        var right = isOnlyNumber ? Math.Min(RightWidth, count.PreferredSize.X + tickWidth + countedWidth) : RightWidth;
        var room =
            Width
            - left
            - (
                hasRight ? right + 28 + Gap
                : isDone ? 80 + Gap
                : 80
            );
        var tagRoom = tag.Owner.Active ? tag.Owner.Rect.Width + 14 : 0;
        var placeRoom = place.Owner.Active ? place.Owner.Rect.Width + 14 : 0;
        var hasDetail = detail.Content != "";
        // A long title has its line for itself, and the tag stands at the end of the next one.
        var isTagBelow = tag.Owner.Active && hasDetail && title.PreferredSize.X * .8f > room - tagRoom - placeRoom;
        title.Owner.Rect.Width = Math.Min(room - (isTagBelow ? 0 : tagRoom) - placeRoom, title.PreferredSize.X + 4);
        detail.Owner.Rect.Width = isTagBelow ? room - tagRoom : room;
        if (hasDetail)
            // Lines that are only a little too long become narrower, and not more.
            detail.Owner.Rect.Height = detail.PreferredHeight(
                detail.PreferredSize.X * .8f <= detail.Owner.Rect.Width ? float.MaxValue : detail.Owner.Rect.Width
            );

        // The lines that exist stand together in the middle of the height.
        var heights =
            title.Owner.Rect.Height
            + (hasDetail ? detail.Owner.Rect.Height + 4 : 0)
            + (gauge.Owner.Active ? gauge.Owner.Rect.Height + Gap * .7f : 0)
            + (below is { Owner: { Active: true } line } ? line.Rect.Height + 4 : 0);
        var y = (Height - heights) / 2;
        UiKit.TopLeft(title, left + placeRoom, y);
        if (place.Owner.Active)
            UiKit.TopLeft(place, left, y + (title.Owner.Rect.Height - place.Owner.Rect.Height) / 2);
        if (tag.Owner.Active && !isTagBelow)
            UiKit.TopLeft(tag, left + placeRoom + title.Owner.Rect.Width + 14, y + (title.Owner.Rect.Height - tag.Owner.Rect.Height) / 2);
        y += title.Owner.Rect.Height + 4;
        if (isTagBelow)
            UiKit.TopLeft(tag, left + room - tag.Owner.Rect.Width, y - 13);
        UiKit.TopLeft(detail, left, y);
        if (hasDetail)
            y += detail.Owner.Rect.Height;
        UiKit.TopLeft(gauge, left, y + Gap * .5f);
        if (below != null)
            UiKit.TopLeft(below, left, y + 4);

        var hasNote = note.Content != "";
        var middle = hasNote ? (Height + 30) / 2 : Height / 2;
        var isAlone = !action.Owner.Active && !next.Owner.Active && count.Content == "" && aside is not { Owner.Active: true };
        UiKit.TopLeft(note, Width - RightWidth - 28, hasNote && isAlone ? (Height - 36) / 2 : 16);
        if (aside != null)
            UiKit.TopLeft(aside, Width - 28 - aside.Owner.Rect.Width, Height - 14 - aside.Owner.Rect.Height);
        var actionTop = middle - action.Owner.Rect.Height / 2;
        if (other is { Owner.Active: true })
        {
            const float Between = 8;
            actionTop = middle - action.Owner.Rect.Height - Between / 2;
            UiKit.TopLeft(other, Width - RightWidth - 28, middle + Between / 2);
        }
        UiKit.TopLeft(action, Width - RightWidth - 28, actionTop);
        UiKit.TopLeft(count, Width - RightWidth - 28, middle - count.Owner.Rect.Height / 2);
        if (counted is { Owner.Active: true })
            UiKit.TopLeft(counted, Width - 28 - count.PreferredSize.X - 10 - CountedSize, middle - CountedSize / 2);
    }

    /// <summary>A press on the row leads somewhere, which the arrow at its end says.</summary>
    public bool onPress { get; set; }
}
