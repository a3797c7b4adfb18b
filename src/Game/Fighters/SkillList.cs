using Vortan.Battle.Teams;
using Vortan.Data.Characters;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Fighters;

/// <summary>A fighter's arts with level, cost and reach, or the abilities with what opens them.</summary>
public sealed class SkillList : Component
{
    private const int Most = 16,
        Sign = 68,
        Indent = 96,
        RowHeight = 138,
        DetailHeight = 74,
        DetailMargin = 12,
        NoteMargin = 10,
        NoteGap = 24,
        Ranges = 3,
        PointerMark = 8,
        Lanes = 3,
        ReachHeight = 60;
    internal const int ReachWidth = 98;

    /// <summary>By the categories of the tables.</summary>
    private static readonly string[] cardKinds = ["strike", "shot", "special", "extra", "ultimate"];

    /// <param name="Reach">Four bits for each distance: three lanes, and a mark on the middle one. Negative for abilities.</param>
    private sealed record Skill(string Icon, Blend2 Color, string Name, string Detail, string Note, int Reach = -1, bool IsOpen = true);

    private sealed record Row(SceneObject Root, Image Sign, Text Name, Text Detail, Text Note, Image Reach);

    private Row[] rows = [];
    private ScrollView scroll = null!;

    public static SkillList Make(UiKit ui, float width, float height)
    {
        var rows = Enumerable
            .Range(0, Most)
            .Select(_ =>
            {
                var sign = ui.Node("sign", 78, Sign).Add(new Image());
                var (name, note) = (
                    ui.Label("", new TextStyle(34, 800), Tint.Text, width),
                    ui.Label("", Style.Caption, 0x0E7A78, width, Align.Right)
                );
                var detail = ui.Label("", new TextStyle(26, 600), Tint.Soft, width - Indent - ReachWidth - 16, height: DetailHeight);
                var reach = ui.Node("reach", ReachWidth, ReachHeight).Add(new Image());
                name.Overflow = note.Overflow = Overflow.Fit;
                detail.Overflow = Overflow.Wrap;
                return new Row(
                    ui.Node(
                        "skill",
                        width,
                        RowHeight,
                        UiKit.TopLeft(sign, 0, 4),
                        name,
                        note,
                        UiKit.TopLeft(detail, Indent, 46),
                        UiKit.TopLeft(reach, width - ReachWidth - 10, 56)
                    ),
                    sign,
                    name,
                    detail,
                    note,
                    reach
                );
            })
            .ToArray();
        var scroll = ui.Scroll(width, height, 8, [.. rows.Select(static row => (Element)row.Root)]);
        return scroll.Owner.Add(new SkillList { rows = rows, scroll = scroll });
    }

    public void ShowArts(CharacterMasterProxy fighter)
    {
        var cards = fighter
            .artscard_ids.Select(static id => Master.artscard_master.GetData(id)?.artscard_category)
            .CountBy(static kind => (int)(kind ?? -1))
            .ToDictionary();
        Show([
            Art("strike", fighter.strike_arts_spec_id, fighter.strike_arts_level, cards.GetValueOrDefault((int)ArtsType.Strike)),
            Art("shot", fighter.shot_arts_spec_id, fighter.shot_arts_level, cards.GetValueOrDefault((int)ArtsType.Shot)),
            Art(
                "special",
                fighter.special_arts_spec_id,
                fighter.special_arts_level,
                cards.GetValueOrDefault((int)ArtsType.Special),
                isLent: fighter.Spec.inherit_arts_id >= 0
            ),
            Art("extra", fighter.extra_arts_spec_id, fighter.extra_arts_level, cards.GetValueOrDefault((int)ArtsType.Extra)),
            Art("ultimate", fighter.ultimate_arts_spec_id, fighter.ultimate_arts_level, 0),
            .. fighter.artscard_ids.Select(static id => Master.artscard_master.GetData(id)).Select(Card),
        ]);
    }

    public void ShowAbilities(CharacterMasterProxy fighter) =>
        Show(
            FighterAbilities
                .Of(fighter, Player.Story.GetStoryInfoList(StoryType.Event).Select(static story => (int)story.StoryGroupId))
                .Select(Ability)
        );

    /// <param name="isLent">The hero can borrow it.</param>
    private Skill? Art(string kind, int id, int level, int cards, bool isLent = false)
    {
        if (Master.character_arts_spec_master.GetData(id) is not { } spec)
            return null;
        var levels = Master.character_arts_level_table.GetData(spec.arts_level_table_id)?.table ?? [];
        var cost = levels.Find(row => row.arts_level == level)?.cost ?? levels.FirstOrDefault()?.cost ?? 0;
        return new(
            kind,
            Emblem.Arts[kind],
            Words.Of(World, Kind.ARTS_NAME, spec.arts_name_id) + (cards > 1 ? $" ×{cards}" : ""),
            Words.Of(World, Kind.ARTS_DETAIL, spec.arts_detail_id),
            Words.Of(World, Texts.Cha.ArtLevelAndCost, level, levels.Count, cost)
                + (isLent ? $" · {Words.Of(World, Texts.Cus.CanBeLent)}" : ""),
            ReachBits(spec)
        );
    }

    /// <summary>One of the cards that the fighter brings into the deck.</summary>
    private Skill? Card(artscard_master.Data? card) =>
        card == null || card.artscard_category < 0 || card.artscard_category >= cardKinds.Length
            ? null
            : new(
                cardKinds[card.artscard_category],
                Emblem.Arts[cardKinds[card.artscard_category]],
                Words.Of(World, Kind.ARTSCARD_NAME, card.artscard_name_id),
                Words.Of(World, Kind.ARTSCARD_DETAIL, card.artscard_detail_id),
                Words.Of(World, Texts.Com.ArtsCard)
            );

    private Skill? Ability(FighterAbility ability)
    {
        if (Master.ability_master.GetData(ability.Id) is not { } row)
            return null;
        (string Icon, Blend2 Color, TextId Kind) look = ability.Type switch
        {
            AbilityType.Main => ("power", (Tint.Aqua, 0x0E7A78), Texts.Cha.Ability),
            AbilityType.Support => ("party", (0x6FD08C, 0x23804A), Texts.Cha.SupportAbility),
            AbilityType.Z => ("heart", (0x6FD08C, 0x23804A), Texts.Cha.FriendsAbility),
            AbilityType.Plenty => ("crown", (Tint.GoldHigh, 0xD08A10), Texts.Cha.AwakeningAbility),
            _ => ("burst", (0xFF8A5C, 0xC8402A), Texts.Cha.OwnAbility),
        };
        var (name, detail) = (
            Words.Of(World, Kind.ABILITY_NAME, row.ability_name_id),
            SceneRoot.GetCustomeMessage(Words.Of(World, Kind.ABILITY_DETAIL, row.ability_detail_id))
        );
        if (ability.Condition is { } condition)
        {
            var words = ability.Value is TextId value
                ? Words.Of(World, condition, Words.Of(World, value))
                : Words.Of(World, condition, ability.Value ?? "");
            // Own abilities say what opens them below the description, the others beside the name.
            var isOwn = ability.Type == AbilityType.Uniqe;
            name += $" <color=#80221D>{(isOwn ? Words.Of(World, Texts.Cha.Locked) : words)}</color>";
            if (isOwn)
                detail += $"\n<color=#871212>{words}</color>";
        }
        return new(
            ability.IsOpen ? look.Icon : "lock",
            ability.IsOpen ? look.Color : (Tint.Mist, Tint.Soft),
            name,
            detail,
            Words.Of(World, look.Kind),
            IsOpen: ability.IsOpen
        );
    }

    private void Show(IEnumerable<Skill?> skills)
    {
        var shown = skills.OfType<Skill>().Take(Most).ToArray();
        foreach (var (i, row) in rows.Index())
        {
            row.Root.Active = i < shown.Length;
            if (i >= shown.Length)
                continue;
            var skill = shown[i];
            row.Sign.Sprite = Surfaces.Paint(
                $"skill {skill.Icon} {skill.Color.Top:X6}",
                78,
                Sign,
                default,
                4,
                (p, box) =>
                {
                    using var slat = Shapes.Slat(box, 8);
                    p.Fill(slat, skill.Color);
                    p.Icon(skill.Icon, box.MidX, box.MidY, 46, Tint.White, Tint.White);
                }
            );
            (row.Name.Content, row.Detail.Content, row.Note.Content) = (skill.Name, skill.Detail, skill.Note);
            UiKit.ShareLine(row.Name, row.Note, row.Root.Rect.Width - Indent - NoteMargin - NoteGap);
            UiKit.TopLeft(row.Name, Indent, 0);
            UiKit.TopLeft(row.Note, row.Root.Rect.Width - NoteMargin - row.Note.Owner.Rect.Width, 6);
            var detail = row.Detail.Owner.Rect;
            detail.Height = Math.Max(skill.Reach < 0 ? 0 : DetailHeight, row.Detail.PreferredHeight(detail.Width) + DetailMargin);
            UiKit.TopLeft(row.Detail, Indent, 46);
            row.Root.Rect.Height = RowHeight - DetailHeight + detail.Height;
            row.Name.Color = Style.Color(skill.IsOpen ? Tint.Text : Tint.Soft);
            row.Reach.Enabled = skill.Reach >= 0;
            if (row.Reach.Enabled)
                row.Reach.Sprite = ReachOf(skill.Reach);
        }
        scroll.NormalizedPosition = default;
    }

    internal static int ReachBits(character_arts_spec_master.Data spec) =>
        (spec.attack_area_close & 15) | (spec.attack_area_middle & 15) << 4 | (spec.attack_area_far & 15) << 8;

    /// <summary>The fighter, and the places that the blow reaches: three distances with three lanes each.</summary>
    internal static Sprite ReachOf(int reach, int height = ReachHeight) =>
        Surfaces.Paint(
            $"reach {reach} {height}",
            ReachWidth,
            height,
            default,
            1,
            (p, box) =>
            {
                var top = (height - ReachHeight) / 2;
                p.Icon("fighter", 17, box.MidY, 34, Tint.Soft, Tint.Soft);
                for (var range = 0; range < Ranges; range++)
                for (var lane = 0; lane < Lanes; lane++)
                {
                    p.Box(
                        39 + range * 21,
                        top + lane * 21,
                        17,
                        17,
                        (reach >> (4 * range) >> (Lanes - 1 - lane) & 1) != 0 ? Tint.Coral : Tint.Paper3
                    );
                    if (lane == 1 && (reach >> (4 * range) & PointerMark) != 0)
                        p.Box(39 + range * 21 + 5, top + lane * 21 + 5, 7, 7, Tint.Ink);
                }
            }
        );
}
