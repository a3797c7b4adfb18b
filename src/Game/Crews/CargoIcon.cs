using Vortan.Api;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Crews;

/// <summary>A crew's emblem: the face of a fighter or a thing, on the ground and in the frame of the crew's tier.</summary>
public static class CargoIcon
{
    private const int Fighter = -1;

    /// <summary>What a crew has that hasn't chosen an emblem, or whose emblem has no picture any more.</summary>
    public static readonly Info Plain = new(Fighter, CharacterID.Ondri_01_9000);

    private static readonly uint[][] tiers =
    [
        [0xE9CFA6, 0xB07A48, 0x6E4423],
        [0xB8F7EC, 0x35DCD2, 0x118A92],
        [0xBFE0FF, 0x2F9BFF, 0x1456B8],
        [0xE7CCFF, 0xA574FF, 0x5B2BB0],
        [0xFFF6C8, 0xFFC83D, 0xC9780E],
    ];

    /// <param name="iconCategory">A kind of things, or -1 for fighters.</param>
    public sealed record Info(int iconCategory, int id, int tier = 0)
    {
        /// <summary>On the wire a kind is one byte without a sign.</summary>
        public byte Wire => unchecked((byte)(sbyte)iconCategory);

        public static Info Of(byte category, int id, int tier) => new(unchecked((sbyte)category), id, tier);

        public static Info Of(GuildBasicInfo crew) => Of(crew.IconCategory, crew.IconId, crew.TierId);

        /// <summary>Tiers come and go; the emblem stays the same.</summary>
        public bool IsSame(Info? other) => other != null && (iconCategory, id) == (other.iconCategory, other.id);
    }

    public static bool HasCargoIcon(Info emblem) =>
        emblem.iconCategory == Fighter
            ? Master.character_property_master.GetData(emblem.id) != null
            : emblem.id >= 0 && Master.guild_icon.data.Exists(row => row.icon_category_id == emblem.iconCategory);

    public static void ShowEmblem(this FrameIcon icon, Info emblem)
    {
        var (category, id, _) = HasCargoIcon(emblem) ? emblem : Plain;
        // The hero looks the same to all players here.
        if (category == Fighter && emblem.tier > 0)
            icon.ShowPicture(PictureBundles.CrewFace(id));
        else if (category == Fighter)
            icon.ShowFighter(id, level: null, stars: 0);
        else
            icon.ShowThing((ItemCategory.Type)category, id);
        icon.sign.Enabled = false;
        if (emblem.tier > 0)
            icon.Surround(emblem.tier, isFighter: category == Fighter);
        icon.Explain = null;
    }

    /// <summary>Only ground and frame, with the boat that gives the tier its name.</summary>
    public static void ShowTier(this FrameIcon icon, guild_tier.Data tier)
    {
        icon.ShowPicture(PictureBundles.Large(tier.asset_name));
        icon.Surround(tier.tier_id, isFighter: false);
    }

    /// <summary>The emblems of a kind. They needn't be owned.</summary>
    /// <param name="target">A single one, or -1 for all.</param>
    public static IEnumerable<Info> Choices(int category, int target = -1)
    {
        IEnumerable<int> ids = (ItemCategory.Type)category switch
        {
            (ItemCategory.Type)Fighter => Master
                .character_property_master.data.Where(static row =>
                    row is { character_release_flag: 1, character_disable_flag: 0 } && (row.show_flag != 1 || HasBegun(row.begin_date))
                )
                .Select(static row => (int)row.character_id),
            ItemCategory.Type.SOUL => Master
                .item_soul.data.Where(static row => row is { item_disable_flag: 0, show_flag: not 0, release_flag: not 0 })
                .OrderBy(static row => row.size_id)
                .ThenBy(static row => row.item_id)
                .Select(static row => row.item_id),
            ItemCategory.Type.TRAINING => Master
                .item_training.data.Where(static row => row is { item_disable_flag: 0, show_flag: not 0, release_flag: not 0 })
                .Select(static row => row.item_id),
            ItemCategory.Type.EQUIPMENT => Master
                .item_equipment.data.Where(static row =>
                    row is { item_disable_flag: 0, release_flag: not 0, archive_show_flag: not 0, super_equipment: not 1 }
                )
                .Select(static row => row.item_id),
            ItemCategory.Type.EXCHANGE => Master
                .item_medal.data.Where(static row =>
                    row is { item_disable_flag: 0, show_flag: not 0, release_flag: not 0 }
                    && (row.span_type == 0 || HasBegun(row.begin_date))
                )
                .Select(static row => row.item_id),
            ItemCategory.Type.GASHA_TICKET => Master
                .item_gasha_ticket.data.Where(static row =>
                    row is { item_disable_flag: 0, show_flag: not 0, release_flag: not 0 } && HasBegun(row.begin_date)
                )
                .Select(static row => row.item_id),
            ItemCategory.Type.WISHORB => Master
                .item_wishorb.data.Where(static row => row is { item_disable_flag: 0, release_flag: not 0 })
                .Select(static row => row.item_id),
            ItemCategory.Type.ENERGY_TICKET => Master
                .item_energy.data.Where(static row => row is { item_disable_flag: 0, show_flag: not 0, release_flag: not 0 })
                .Select(static row => row.item_id),
            ItemCategory.Type.PIECE => Master
                .item_piece.data.Where(static row => row is { item_disable_flag: 0, show_flag: not 0, release_flag: not 0 })
                .OrderBy(static row => row.size_id)
                .ThenBy(static row => row.item_id)
                .Select(static row => row.item_id),
            ItemCategory.Type.MULTI_SHARD => Master
                .item_multi_shard.data.Where(static row => row is { item_disable_flag: 0, release_flag: not 0 })
                // Those of the winds differ by a sign only, which emblems don't show.
                .DistinctBy(static row => row.icon_asset_name)
                .Select(static row => row.item_id),
            ItemCategory.Type.DISPATCH => Master
                .dispatch_master.data.Where(static row => row.release_flag != 0)
                .Select(static row => (int)row.dispatch_id),
            // Of these the tables name each emblem.
            ItemCategory.Type.STONE
            or ItemCategory.Type.QUIB
            or ItemCategory.Type.AVATAR_COSTUME
            or ItemCategory.Type.AVATAR_ACCESSORY
            or ItemCategory.Type.SKIP_TICKET
            or ItemCategory.Type.GENERAL
            or ItemCategory.Type.TITLE
            or ItemCategory.Type.PVP_MESSAGE when target >= 0 => [target],
            _ => [],
        };
        return ids.Where(id => target < 0 || id == target).Select(id => new Info(category, id));

        static bool HasBegun(string date) => TimeFunction.IsNow(date, "");
    }

    /// <summary>Ground and frame of a tier.</summary>
    private static void Surround(this FrameIcon icon, int tier, bool isFighter)
    {
        var colors = tiers[Math.Clamp(tier - 1, 0, tiers.Length - 1)];
        // Darker than the frame, so that fighters and things stand out.
        icon.ground.Sprite = FrameIcon.Ground(
            icon.size,
            (Tint.Mix(colors[1], colors[2], .45f), Tint.Mix(colors[2], Tint.Night900, .35f)),
            null
        );
        icon.frame.Sprite = Frame(colors, icon.size, isFighter);
    }

    /// <summary>Around fighters it has a second line inside.</summary>
    private static Sprite Frame(uint[] colors, int size, bool isFighter) =>
        Surfaces.Paint(
            $"crew frame {colors[0]:X6} {size} {isFighter}",
            size,
            size,
            default,
            16,
            (p, box) =>
            {
                using var shape = Shapes.Kite(box, size * .2f, size * .06f);
                p.EdgeAcross(shape, size * .06f, colors);
                if (!isFighter)
                    return;
                using var inner = Shapes.Kite(
                    Shapes.Area(box.Left + size * .08f, box.Top + size * .08f, size * .84f, size * .84f),
                    size * .17f,
                    size * .05f
                );
                p.Edge(inner, size * .015f, (colors[0], colors[0]));
            }
        );
}
