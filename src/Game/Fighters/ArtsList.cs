using Vortan.Data.Characters;

namespace Vortan.Game.Fighters;

/// <summary>A fighter's arts and his ability: what they are called, and what they do.</summary>
public sealed class ArtsList : Component
{
    private const int Height = 84, Sign = 68;
    private static readonly string[] kinds = ["strike", "shot", "special", "extra"];

    private readonly (Text Name, Text Detail)[] rows = new (Text, Text)[kinds.Length + 1];

    public static ArtsList Build(UiKit ui, float width)
    {
        var root = ui.Node("arts", width, Height * (kinds.Length + 1));
        var list = root.Add(new ArtsList());
        foreach (var (i, kind) in kinds.Index()) list.rows[i] = Row(i, kind, Emblem.Arts[kind]);
        list.rows[^1] = Row(kinds.Length, "power", (Tint.Aqua, 0x0E7A78));
        return list;

        (Text, Text) Row(int i, string icon, Blend2 color)
        {
            void Put(float x, float y, Element element) { UiKit.TopLeft(element, x, i * Height + y); element.Object.SetParent(root, keepWorld: false); }
            var (name, detail) = (ui.Label("", Style.Cell, Tint.Text, width - 96), ui.Label("", Style.Caption, Tint.Soft, width - 96));
            detail.Overflow = Overflow.Fit;
            Put(0, 2, ui.Surface(Surfaces.Slat($"arts {icon}", Sign, color), 78, Sign, ui.Icon(icon, 46, Tint.White, Tint.White)));
            Put(96, -4, name);
            Put(96, 40, detail);
            return (name, detail);
        }
    }

    public void Show(CharacterMasterProxy fighter)
    {
        int[] arts = [fighter.strike_arts_spec_id, fighter.shot_arts_spec_id, fighter.special_arts_spec_id, fighter.extra_arts_spec_id];
        foreach (var (row, id) in rows.Zip(arts))
        {
            var spec = DataBaseRoot.Original.character_arts_spec_master.GetData(id);
            (row.Name.Content, row.Detail.Content) = (Words.Of(World, Kind.ARTS_NAME, spec?.arts_name_id ?? -1), Words.Of(World, Kind.ARTS_DETAIL, spec?.arts_detail_id ?? -1));
        }
        var ability = DataBaseRoot.Original.ability_master.GetData(fighter.main_ability_id);
        (rows[^1].Name.Content, rows[^1].Detail.Content) = (Words.Of(World, Kind.ABILITY_NAME, ability?.ability_name_id ?? -1), Words.Of(World, Kind.ABILITY_DETAIL, ability?.ability_detail_id ?? -1));
    }
}
