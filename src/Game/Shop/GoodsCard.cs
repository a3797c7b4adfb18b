using Vortan.Engine.Animation;

namespace Vortan.Game.Shop;

/// <summary>A card for something on sale, with its contents, name, and a button with its price.</summary>
public sealed class GoodsCard : IconSelectableBase
{
    private const int Most = 4,
        WindSize = 44;
    private const float Margin = 16,
        Rise = 14,
        Edge = 8;

    /// <summary>Height that the tag covers.</summary>
    private const float TagDepth = 26;

    /// <summary>Height that the remaining time covers.</summary>
    private const float ClockDepth = 38;

    /// <summary>One of the things in it.</summary>
    public sealed record Part(ArtView Picture, Text Count);

    private const int PinSize = 52;
    private const string PinSpace = "\u2003\u2003";

    /// <summary>Movements of the tag.</summary>
    private const string Loop = nameof(Loop),
        Still = nameof(Still);

    private Action<int>? onBuy;

    public required Part[] parts { get; init; }
    public required SceneObject ground { get; init; }
    public required Text title { get; init; }
    public required Text detail { get; init; }
    public required Text note { get; init; }

    /// <summary>What the player needs before this can be bought.</summary>
    public required FrameIcon need { get; init; }

    /// <summary>Tells apart things with the same picture.</summary>
    public required Image wind { get; init; }
    public required Text rest { get; init; }
    public required Image tag { get; init; }
    public required Text tagWords { get; init; }
    public required AnimationContller tagAnimation { get; init; }

    /// <summary>Crosses the picture of a product on sale.</summary>
    public required PassingLight gleam { get; init; }
    public required ButtonExpansion buy { get; init; }

    /// <summary>What the price is paid with, where that isn't money.</summary>
    public required ArtView priceIcon { get; init; }
    public required Text price { get; init; }
    private Action<int, GoodsCard>? Filling { get; init; }

    /// <summary>Half as wide as the page.</summary>
    public static GoodsCard Make(UiKit ui, Action<int, GoodsCard> fill)
    {
        const int Width = 502,
            Height = 348,
            PictureWidth = Width - 2 * (int)Margin,
            PictureHeight = 174;
        var parts = Enumerable
            .Range(0, Most)
            .Select(_ => new Part(
                ui.Art(PictureHeight, PictureHeight),
                ui.Label("", new TextStyle(32, 900) { Outline = 5 }, Tint.White, 150, Align.Center)
            ))
            .ToArray();
        var ground = ui.Picture(Stalls.Goods(PictureWidth, PictureHeight));
        foreach (var part in parts)
        {
            part.Picture.Owner.SetParent(ground.Owner);
            part.Count.Owner.SetParent(ground.Owner);
            part.Count.Overflow = Overflow.Fit;
        }
        const float DetailWidth = PictureWidth - PictureHeight - 30;
        var detail = ui.Paragraph("", DetailWidth, new TextStyle(28, 800), Tint.Ink);
        (detail.Owner.Rect.Height, detail.Overflow) = (PictureHeight - 2 * Edge, Overflow.Fit);
        UiKit.At(detail, 1, .5f, -DetailWidth / 2 - 14).Owner.SetParent(ground.Owner);
        var gleam = PassingLight.Make(ui, PictureWidth, PictureHeight);
        UiKit.At(gleam, .5f, .5f).Owner.SetParent(ground.Owner);
        var wind = ui.Node("wind", WindSize, WindSize).Add(new Image());
        UiKit.At(wind, .5f, .5f, 54, -30).Owner.SetParent(parts[0].Picture.Owner);
        var need = ui.FrameIcon(84);
        need.button!.raycastField!.IsTouchTarget = false;
        UiKit.At(need, 0, 0, PictureHeight - 40, 46).Owner.SetParent(ground.Owner);
        var (title, note) = (
            ui.Label("", new TextStyle(34, 900), Tint.Text, 310),
            ui.Label("", new TextStyle(28, 700), Tint.Soft, 140, Align.Right)
        );
        title.Overflow = note.Overflow = Overflow.Fit;
        var tagWords = ui.Label("", new TextStyle(26, 900), Tint.White, 190, Align.Center);
        tagWords.Overflow = Overflow.Fit;
        var tag = UiKit.TopLeft(ui.Surface(RowCell.TagGround(), 220, 46, tagWords), -10, -8);
        tag.SetParent(ground.Owner);
        var beat = ui.States(
            tag,
            (Loop, Move.Scale(1, 1.07f, .7f, Eases.InOutSine).Then(Move.Scale(1.07f, 1, .7f, Eases.InOutSine)).Repeat()),
            (Still, Move.Scale(1, 1, 0))
        );
        var rest = ui.Label("", new TextStyle(26, 800), Tint.White, 150, Align.Center);
        rest.Overflow = Overflow.Fit;
        var clock = UiKit.At(ui.Surface(Surfaces.Slat("rest of an offer", 42, Tint.Night600), 180, 42, rest), 1, 1, -84, -15);
        clock.Owner.SetParent(ground.Owner);
        var buy = ui.Button("", out var price, ButtonLook.Night, PictureWidth, 78);
        var pin = ui.Art(PinSize, PinSize);
        pin.Owner.SetParent(price.Owner);
        var card = ui.Cell(
            new GoodsCard
            {
                parts = parts,
                ground = ground.Owner,
                title = title,
                detail = detail,
                note = note,
                need = need,
                wind = wind,
                rest = rest,
                tag = tag.Get<Image>()!,
                tagWords = tagWords,
                tagAnimation = beat,
                gleam = gleam,
                buy = buy,
                priceIcon = pin,
                price = price,
                Filling = fill,
            },
            Width,
            Height,
            UiKit.TopLeft(ground, Margin, Margin),
            UiKit.TopLeft(title, Margin + 10, Margin + PictureHeight + 10),
            UiKit.TopLeft(note, Width - Margin - 150, Margin + PictureHeight + 16),
            UiKit.TopLeft(buy, Margin, Height - Margin - 82)
        );
        card.Owner.Add(new LastFocus());
        return card;
    }

    public void SetOnBuyEvent(Action<int> pressed) => onBuy = pressed;

    public override void UpdateItem(int count)
    {
        base.UpdateItem(count);
        Filling?.Invoke(count, this);
    }

    /// <param name="note">How many are left.</param>
    /// <param name="rest">How long it is still there.</param>
    /// <param name="tag">Why it is worth a look; nothing for what always lies here.</param>
    public GoodsCard Show(string title, string note = "", string rest = "", string tag = "", Surfaces.Cell look = Surfaces.Cell.Normal)
    {
        (this.title.Content, this.note.Content, this.rest.Content, tagWords.Content) = (title, note, rest, tag);
        this.tag.Owner.Active = tag != "";
        this.rest.Owner.Parent!.Active = rest != "";
        need.Owner.Active = gleam.Owner.Active = false;
        if (tagAnimation.NowState == Loop)
            tagAnimation.Play(Still);
        if (this.look != look)
            this.look = look;
        return this;
    }

    /// <summary>Light passes over the picture now and then.</summary>
    /// <param name="isForBeginners">The tag beats slowly.</param>
    public GoodsCard OnSale(bool isForBeginners)
    {
        gleam.Owner.Active = true;
        gleam.Turn = m_count;
        if (isForBeginners)
            tagAnimation.Play(Loop, isLoop: true);
        return this;
    }

    /// <summary>One picture, with a count or a text beside it.</summary>
    public GoodsCard Contains(PictureKey picture, string count = "", string words = "")
    {
        Contains([(picture, count)]);
        detail.Content = words;
        if (words == "")
            return this;
        var top = rest.Content == "" ? Edge : ClockDepth;
        var use = detail.Owner.Rect;
        (use.Height, use.AnchoredPosition) = (ground.Rect.Height - top - Edge, use.AnchoredPosition with { Y = (Edge - top) / 2 });
        // Below the tag.
        var covered = tagWords.Content == "" ? 0 : TagDepth;
        parts[0].Picture.Owner.Rect.SizeDelta = new(ground.Rect.Height - covered);
        UiKit.At(parts[0].Picture, 0, .5f, ground.Rect.Height / 2, -covered / 2);
        UiKit.At(parts[0].Count, 0, 0, ground.Rect.Height / 2, 26);
        return this;
    }

    /// <summary>One thing, with a text beside it.</summary>
    public GoodsCard Contains(ItemParamData thing, string words)
    {
        Contains(PictureBundles.Icon(thing.ItemType, thing.ItemId), words: words);
        wind.Sprite = FrameIcon.WindOf(thing.ItemType, thing.ItemId, WindSize);
        wind.Enabled = wind.Sprite != null;
        return this;
    }

    public GoodsCard Contains(IEnumerable<ItemParamData> things) =>
        Contains([
            .. things
                .Take(Most)
                .Select(static thing => (PictureBundles.Icon(thing.ItemType, thing.ItemId), $"×{Numbers.Grouped(thing.Count)}")),
        ]);

    private GoodsCard Contains((PictureKey Picture, string Count)[] things)
    {
        var (width, height) = (ground.Rect.Width, ground.Rect.Height);
        // A single picture may be taller than the field.
        var size = things.Length == 1 ? height + 2 * Rise : MathF.Min(height - 14, (width - 30) / things.Length);
        (detail.Content, wind.Enabled) = ("", false);
        foreach (var (i, part) in parts.Index())
        {
            part.Picture.Owner.Active = part.Count.Owner.Active = i < things.Length;
            if (i >= things.Length)
                continue;
            var middle = (i - (things.Length - 1) / 2f) * size;
            part.Picture.Owner.Rect.SizeDelta = new(size);
            UiKit.At(part.Picture, .5f, .5f, middle, things.Length == 1 ? Rise : 4);
            UiKit.At(part.Count, .5f, 0, middle, 26);
            part.Picture.Replace(things[i].Picture);
            part.Count.Content = things[i].Count;
        }
        return this;
    }

    /// <param name="isShort">The player has too little for it.</param>
    /// <param name="pin">Stands before the number.</param>
    public GoodsCard Costs(string words, bool isEnabled = true, bool isShort = false, PictureKey? pin = null)
    {
        // The button gives its words a colour and a place of its own, so the picture stands on spaces before them. A pale red can be
        // read on its grey.
        words = (pin == null ? "" : PinSpace) + words;
        price.Content = isShort ? Style.Colored(words, Tint.Mix(Tint.Coral, Tint.White, .6f)) : words;
        buy.Enable(isEnabled);
        priceIcon.Owner.Active = pin != null;
        if (pin is { } picture)
        {
            priceIcon.Show(picture);
            UiKit.At(priceIcon, .5f, .5f, (PinSize - price.PreferredSize.X) / 2);
        }
        return this;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        buy.onClick += () => onBuy?.Invoke(m_count);
    }

    protected override void OnLookChanged(Surfaces.Cell look)
    {
        var isLocked = look == Surfaces.Cell.Locked;
        title.Color = Style.Color(isLocked ? 0xC9BCE4 : Tint.Text);
        note.Color = Style.Color(isLocked ? Tint.Mist : Tint.Soft);
    }
}

public static class GoodsCards
{
    /// <summary>A list of such cards. A press on a card buys, unless <paramref name="press"/> is given: then only its button does.</summary>
    public static ThingList<T> Goods<T>(this UiKit ui, Action<T, GoodsCard> show, Action<T> buy, Action<T>? press = null)
        where T : notnull
    {
        ThingList<T> things = null!;
        things = ui.Things<T>(
            () =>
            {
                var card = GoodsCard.Make(ui, (i, card) => show(things[i], card));
                card.SetOnBuyEvent(i => buy(things[i]));
                // The price would be a second step for keys, and do the same.
                if (press == null)
                    (card.buy.raycastField!.IsTouchTarget, card.buy.raycastField) = (false, null);
                return card;
            },
            press ?? buy,
            columns: 2,
            gap: 20
        );
        // Arrows begin there, not at the way back.
        things.Owner.Add(new FirstFocus());
        return things;
    }
}
