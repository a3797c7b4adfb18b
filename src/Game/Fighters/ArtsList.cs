/*
 * Builds a block of equally high rows, each with an icon, a name and a detail text, and fills them
 * for a fighter. OfArts and OfAbilities lay the rows out with empty texts; ShowArts and
 * ShowAbilities later write the words by position. A list therefore has to be filled by the method
 * that belongs to its factory, and the ids there must stand in the order of the rows.
 */
using Vortan.Data.Characters;

namespace Vortan.Game.Fighters;

/// <summary>What a fighter can do: his arts, or the abilities that he has beside them. Each has its name and tells in a sentence what it does.</summary>
public sealed class ArtsList : Component
{
    /// <summary>
    /// The rows divide Height among them, so another row makes all of them lower.
    /// </summary>
    private const int Height = 424, Sign = 68, Indent = 96;
    private static readonly string[] kinds = ["strike", "shot", "special", "extra"];

    /// <summary>
    /// In the order of the AddRow calls, which is what pairs a row with its id.
    /// </summary>
    private readonly List<(Text Name, Text Detail)> rows = [];

    public static ArtsList OfArts(UiKit ui, float width)
    {
        var list = Empty(ui, "arts", width);
        // Four rows of 106 each, with tops at 0, 106, 212 and 318.
        foreach (var (i, kind) in kinds.Index()) list.AddRow(ui, width, i * Height / kinds.Length, Height / kinds.Length, kind, Emblem.Arts[kind]);
        return list;
    }

    /// <summary>What he does when his button is pressed, what he does by himself, and what he gives the team, even from behind it.</summary>
    public static ArtsList OfAbilities(UiKit ui, float width)
    {
        var list = Empty(ui, "abilities", width);
        (string Icon, Blend2 Color, Phrase What)[] abilities = [("power", (Tint.Aqua, 0x0E7A78), Texts.Cha.Ability), ("burst", (0xFF8A5C, 0xC8402A), Texts.Cha.OwnAbility), ("heart", (0x6FD08C, 0x23804A), Texts.Cha.FriendsAbility)];
        // Whole-number division gives three rows of 141 with tops at 0, 141 and 282, which leaves
        // 1 unit free at the bottom.
        foreach (var (i, (icon, color, what)) in abilities.Index())
            list.AddRow(ui, width, i * Height / abilities.Length, Height / abilities.Length, icon, color, what);
        return list;
    }

    public void ShowArts(CharacterMasterProxy fighter)
    {
        // Must keep the order of kinds, because Zip pairs by position alone.
        int[] arts = [fighter.strike_arts_spec_id, fighter.shot_arts_spec_id, fighter.special_arts_spec_id, fighter.extra_arts_spec_id];
        foreach (var (row, id) in rows.Zip(arts))
        {
            // An id without an entry gives null, and the texts are then looked up with -1.
            var spec = DataBaseRoot.Original.character_arts_spec_master.GetData(id);
            row.Name.Content = Words.Of(World, Kind.ARTS_NAME, spec?.arts_name_id ?? -1);
            row.Detail.Content = Words.Of(World, Kind.ARTS_DETAIL, spec?.arts_detail_id ?? -1);
        }
    }

    public void ShowAbilities(CharacterMasterProxy fighter)
    {
        int[] abilities = [fighter.main_ability_id, fighter.support_ability_id, fighter.z_ability_id];
        foreach (var (row, id) in rows.Zip(abilities))
        {
            var ability = DataBaseRoot.Original.ability_master.GetData(id);
            // A missing ability empties both texts, so that nothing of the fighter shown before
            // stays in the row.
            row.Name.Content = ability == null ? "" : Words.Of(World, Kind.ABILITY_NAME, ability.ability_name_id);
            row.Detail.Content = ability == null ? "" : Words.Of(World, Kind.ABILITY_DETAIL, ability.ability_detail_id);
        }
    }

    private static ArtsList Empty(UiKit ui, string name, float width) => ui.Node(name, width, Height).Add(new ArtsList());

    /// <param name="what">The kind of ability, at the right end of the name.</param>
    private void AddRow(UiKit ui, float width, int top, int height, string icon, Blend2 color, Phrase? what = null)
    {
        // The detail starts 40 below the row's top and is 48 lower than the row, so it ends 8
        // above the next one: 58 high for arts, 93 for abilities.
        var (name, detail) = (ui.Label("", Style.Cell, Tint.Text, width - Indent), ui.Label("", Style.Caption, Tint.Soft, width - Indent, height: height - 48));
        detail.Overflow = Overflow.Fit;
        Put(0, 2, ui.Surface(Surfaces.Slat($"arts {icon}", Sign, color), 78, Sign, ui.Icon(icon, 46, Tint.White, Tint.White)));
        Put(Indent, -4, name);
        Put(Indent, 40, detail);
        if (what != null) Put(width - 320, 4, ui.Label(what, Style.Caption, Tint.Aqua, 320, Align.Right));
        rows.Add((name, detail));

        // Takes positions within the row and adds the row's top. With keepWorld off, the position
        // set just before counts from the list's own node.
        void Put(float x, float y, Element element)
        {
            UiKit.TopLeft(element, x, top + y);
            element.Object.SetParent(Owner, keepWorld: false);
        }
    }
}
