using Vortan.Api;
using Vortan.Game.Versus;

namespace Vortan.Game.Profile;

/// <summary>The line below a player's name: their title, and the praise that they get most.</summary>
public sealed class PlayerLine : Component
{
    private const int Height = 44,
        PlateWidth = Height * 640 / 120,
        IconSize = 40;

    public required Cmn_TitlePlate cmn_TitlePlate { get; init; }
    public required ArtView praiseIcon { get; init; }
    public required Text praise { get; init; }

    public static PlayerLine Make(UiKit ui)
    {
        var (plate, icon) = (Cmn_TitlePlate.Make(ui, PlateWidth), ui.Art(IconSize, IconSize));
        var praise = ui.Label("", new TextStyle(26, 700), Tint.Soft, 230);
        praise.Overflow = Overflow.Fit;
        // The pictures are white.
        icon.Tone = Style.Color(Tint.Soft);
        return ui.Node("player", 520, Height, UiKit.TopLeft(plate, 0, 0), icon, praise)
            .Add(
                new PlayerLine
                {
                    cmn_TitlePlate = plate,
                    praiseIcon = icon,
                    praise = praise,
                }
            );
    }

    /// <param name="praises">Null where nobody knows them.</param>
    public void Show(int title, IReadOnlyCollection<GoodFightPoint>? praises = null)
    {
        var best = praises == null ? null : UserData.Common.BestOf(praises);
        Show(title, best?.PraiseCategoryId ?? -1, best == null ? "" : $" {Numbers.Grouped(best.Point)}");
    }

    /// <param name="praiseCategory">-1 for none.</param>
    public void Show(int title, int praiseCategory, string count = "")
    {
        cmn_TitlePlate.Setup(title);
        var category = Master.message_category.GetData(praiseCategory);
        praiseIcon.Owner.Active = praise.Owner.Active = category != null;
        if (category == null)
            return;
        var left = title > 0 ? PlateWidth + 12 : 0;
        UiKit.TopLeft(praiseIcon, left, (Height - IconSize) / 2);
        UiKit.TopLeft(praise, left + IconSize + 8, (Height - praise.Owner.Rect.Height) / 2);
        praiseIcon.Replace(new PictureKey(PictureBundles.Cheers, category.message_category_icon));
        praise.Content = PvPMessageFunction.CategoryOf(World, praiseCategory) + count;
    }
}

public static class PlayerRows
{
    /// <summary>
    /// Another player, the same in all lists: leader, name, rank, title, best praise and last login. Ranks begin at 1; where nobody knows
    /// the rank, it is 0.
    /// </summary>
    public static RowCell Show(this RowCell row, UserInfo player, Surfaces.Cell look = Surfaces.Cell.Normal)
    {
        row.Show($"{player.PlayerName}", player.PlayerRank < 1 ? "" : Words.Of(row.World, Texts.Onl.RankN, player.PlayerRank), look)
            .Picture(icon =>
                icon.ShowFighter(player.CharacterId, player.CharaLevel, player.CharaRank).Awakened((sbyte)player.CharaAwakenRank)
            )
            .Note(GeneralFunction.LastLoginStr(row.World, TimeFunction.NowDateTime - TimeFunction.FromUnixTime(player.LastAccess)))
            .Below(PlayerLine.Make)
            .Show(player.TitleItemId, player.GoodFightPointList);
        return row;
    }

    /// <summary>The plate of a player's title, where a list says other things about them.</summary>
    public static RowCell ShowTitle(this RowCell row, int title)
    {
        if (title > 0)
            row.Below(PlayerLine.Make).Show(title);
        return row;
    }
}
