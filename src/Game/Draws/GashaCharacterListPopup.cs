using System.Globalization;
using Vortan.Game.Menus;

namespace Vortan.Game.Draws;

/// <summary>Who can come with a draw, and how likely each of them is.</summary>
public sealed class GashaCharacterListPopup : PiledPage
{
    private const int CellWidth = 1024, CellHeight = 136, MostTables = 2;

    private gasha_table.Data[] tables = [];
    private gasha_table_item.Data[] shown = [];
    private float all;

    public required TabButtonGroup tabGroup { get; init; }
    /// <summary>The part of each rarity.</summary>
    public required Text[] rarityRates { get; init; }
    public required ScrollView Scroll { get; init; }
    public required IconScrollList ItemIcon { get; init; }

    [Screen("GashaCharacterListPopup", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        GashaCharacterListPopup popup = null!;
        var rates = new Text[Emblem.Rarities.Length];
        var parts = new Element[rates.Length];
        for (var i = 0; i < rates.Length; i++)
        {
            rates[i] = ui.Label("", new TextStyle(40, 900), width: 190, align: Align.Center);
            parts[i] = ui.Surface(Surfaces.Glass(24), 328, 96, UiKit.At(ui.Picture(UiKit.RarityTicks(i)), 0, .5f, 76), UiKit.At(rates[i], 1, .5f, -116));
        }
        var tabs = ui.TabGroup(CellWidth, 88, Texts.GashaBalloon.EveryDraw, Texts.GashaBalloon.TenthDraw);
        var (view, list) = ui.List(1080, 1410, () => LineUpCell.Make(ui, CellWidth, CellHeight, i => popup.shown[i], item => popup.RateOf(item)));
        return ui.Page(20056, (animation, back) => popup = new GashaCharacterListPopup { animationContller = animation, backButton = back, tabGroup = tabs, rarityRates = rates, Scroll = view, ItemIcon = list },
            UiKit.TopLeft(ui.Row(20, parts), 28, 190), UiKit.TopLeft(ui.Label(Texts.GashaSeriesDisclaime.RatesNote, Style.Caption, Tint.Mist, CellWidth, Align.Center), 28, 304), UiKit.TopLeft(tabs, 28, 364), UiKit.TopLeft(view, 0, 470));
    }

    public void Setting(int packId) => tables = [.. DataBaseRoot.Original.gasha_table.Rows(static row => row.gasha_pack_id, packId).Take(MostTables)];

    public override void BeforeLoad(Action loadEvent)
    {
        tabGroup.SetVisible(tables.Length > 1);
        UiKit.TopLeft(Scroll, 0, tables.Length > 1 ? 470 : 364);
        tabGroup.SetOnTabChangeEvent(Show);
        tabGroup.Setup(0);
        Show(0);
        base.BeforeLoad(loadEvent);
    }

    private string RateOf(float weight) => string.Create(CultureInfo.InvariantCulture, $"{(all > 0 ? 100 * weight / all : 0):0.00} %");
    private string RateOf(gasha_table_item.Data item) => RateOf(item.weight);

    private void Show(int tab)
    {
        var items = tab < tables.Length ? DataBaseRoot.Original.gasha_table_item.Rows(static row => row.gasha_table_id, tables[tab].gasha_table_id) : [];
        shown = [.. items.OrderByDescending(static item => item.featured_flag).ThenByDescending(static item => LineUpCell.RarityOf(item)).ThenBy(static item => item.item_id)];
        all = shown.Sum(static item => (float)item.weight);
        for (var i = 0; i < rarityRates.Length; i++) rarityRates[i].Content = RateOf(shown.Where(item => LineUpCell.RarityOf(item) == i).Sum(static item => (float)item.weight));
        ItemIcon.Fill(shown.Length);
        Scroll.NormalizedPosition = default;
    }
}

/// <summary>One fighter of a draw, with his part in it.</summary>
public sealed class LineUpCell : IconSelectableBase
{
    public required FrameIcon icon { get; init; }
    public required Text ItemName { get; init; }
    public required Text ItemDetail { get; init; }
    public required Text Probability { get; init; }
    public required SceneObject featured { get; init; }
    public required Func<int, gasha_table_item.Data> ItemAt { get; init; }
    public required Func<gasha_table_item.Data, string> RateOf { get; init; }

    internal static int RarityOf(gasha_table_item.Data item) => Math.Clamp((int)(DataBaseRoot.Original.character_property_master.GetData(item.item_id)?.character_rarity ?? 0), 0, Emblem.Rarities.Length - 1);

    public static LineUpCell Make(UiKit ui, int width, int height, Func<int, gasha_table_item.Data> itemAt, Func<gasha_table_item.Data, string> rateOf)
    {
        var left = height + 16f;
        var icon = ui.FrameIcon(height - 24);
        icon.button!.raycastField!.IsTouchTarget = false;
        var (name, detail) = (ui.Label("", new TextStyle(38, 900), Tint.Text, 420), ui.Label("", new TextStyle(28, 700), Tint.Soft, 420));
        var (rate, featured) = (ui.Label("", new TextStyle(40, 900), Tint.Text, 220, Align.Right), ui.Tag(Texts.Com.Featured, (Tint.GoldHigh, Tint.Gold), height: 40));
        return ui.Cell(new LineUpCell { icon = icon, ItemName = name, ItemDetail = detail, Probability = rate, featured = featured.Owner, ItemAt = itemAt, RateOf = rateOf }, width, height,
            UiKit.TopLeft(icon, 12, 12), UiKit.At(name, 0, .5f, left + 210, 24), UiKit.At(detail, 0, .5f, left + 210, -26), UiKit.At(featured, 1, .5f, -360), UiKit.At(rate, 1, .5f, -146));
    }

    public override void UpdateItem(int count)
    {
        base.UpdateItem(count);
        var item = ItemAt(count);
        icon.ShowFace(item.item_id);
        (ItemName.Content, ItemDetail.Content) = (Words.Of(World, Kind.CHARACTER_NAME, item.item_id), Words.Of(World, Texts.Com.Ribbons, item.item_num));
        (Probability.Content, featured.Active) = (RateOf(item), item.featured_flag != 0);
    }
}
