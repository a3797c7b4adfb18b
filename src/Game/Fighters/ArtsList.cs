using Vortan.Data.Characters;

namespace Vortan.Game.Fighters;

/// <summary>A fighter's arts: what they are called, and what they do besides damage.</summary>
public sealed class ArtsList : Component
{
    private const int Height = 104;
    private static readonly string[] kinds = ["strike", "shot", "special", "extra"];

    private readonly (Text Name, Text Detail)[] rows = new (Text, Text)[kinds.Length];

    public static ArtsList Build(UiKit ui, float width)
    {
        var root = ui.Node("arts", width, Height * kinds.Length);
        var list = root.Add(new ArtsList());
        foreach (var (i, kind) in kinds.Index())
        {
            void Put(float x, float y, Element element) { UiKit.TopLeft(element, x, i * Height + y); element.Object.SetParent(root, keepWorld: false); }
            var color = Emblem.Arts[kind];
            var (name, detail) = (ui.Label("", Style.Cell, Tint.Text, width - 100), ui.Label("", Style.Caption, Tint.Soft, width - 100));
            detail.Overflow = Overflow.Fit;
            Put(0, 4, ui.Surface(Surfaces.Slat($"arts {kind}", 76, color), 84, 76, ui.Icon(kind, 52, Tint.White, Tint.White)));
            Put(100, 0, name);
            Put(100, 48, detail);
            list.rows[i] = (name, detail);
        }
        return list;
    }

    public void Show(CharacterMasterProxy fighter)
    {
        int[] arts = [fighter.strike_arts_spec_id, fighter.shot_arts_spec_id, fighter.special_arts_spec_id, fighter.extra_arts_spec_id];
        foreach (var (row, id) in rows.Zip(arts))
        {
            var spec = DataBaseRoot.Original.character_arts_spec_master.GetData(id);
            (row.Name.Content, row.Detail.Content) = (Words.Of(World, Kind.ARTS_NAME, spec?.arts_name_id ?? -1), Words.Of(World, Kind.ARTS_DETAIL, spec?.arts_detail_id ?? -1));
        }
    }
}
