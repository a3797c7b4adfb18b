using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Unit = Vortan.Data.Player.UserData.UserUnit.UnitInfo;

namespace Vortan.Game.Fighters;

/// <summary>
/// Everything about a fighter on four faces: what he is worth, his arts, his abilities, and how far he has grown. Others' fighters
/// have no last face. The page and the dialog of a fighter both show it.
/// </summary>
public sealed class FighterSheet : Component
{
    public const float Height = 424;
    private const int Growth = 3;

    /// <param name="Piece">Equipment of this kind raises the value.</param>
    private sealed record Value(
        Text Number,
        Text Boards,
        Text Worn,
        Image Bar,
        int Most,
        string Piece,
        Func<CharacterMasterProxy, (int Whole, int OfBoards)> Of
    );

    private sealed record Step(SceneObject Row, Text Words, CommonGage Gauge);

    private Value[] values = [];
    private Step[] steps = [];
    private SkillList arts = null!,
        abilities = null!;

    /// <summary>Stand wherever the screen wants them.</summary>
    public required TabButtonGroup tabs { get; init; }

    /// <param name="jump">Hears which of the steps of growth was touched: level, stars, boards or friendship.</param>
    public static FighterSheet Make(UiKit ui, float width, Action<int>? jump = null)
    {
        var tabs = ui.TabGroup(width, 76, Texts.Com.Strength, Texts.Com.Arts, Texts.Cha.Ability, Texts.Cha.Growth);
        var (numbers, growth) = (ui.Node("numbers", width, Height), ui.Node("growth", width, Height));
        var (arts, abilities) = (SkillList.Make(ui, width, Height), SkillList.Make(ui, width, Height));

        (int Words, string Icon, uint Color, int Most, string Piece, Func<CharacterMasterProxy, (int, int)> Of)[] rows =
        [
            (20042, "heart", 0x24B36C, 1_200_000, "Pendant", static f => (f.health, f.health_boostonly)),
            (20043, "fist", 0xF0562E, 140_000, "Blade", static f => (f.strike_atk, f.strike_atk_boostonly)),
            (20044, "shield", 0xE0A020, 90_000, "Cape", static f => (f.strike_def, f.strike_def_boostonly)),
            (20045, "shot", 0x2F9BFF, 140_000, "Ring", static f => (f.shot_atk, f.shot_atk_boostonly)),
            (20046, "cloak", 0x7A4FD0, 90_000, "Cape", static f => (f.shot_def, f.shot_def_boostonly)),
            (20047, "burst", 0xE04070, 9_000, "Ring", static f => (f.cri, f.cri_boostonly)),
        ];
        var half = (width - 40) / 2;
        var values = rows.Select(
                (row, i) =>
                {
                    var (x, y) = (i % 2 * (half + 40), i / 2 * 134f);
                    var (number, boards) = (
                        ui.Label("", new TextStyle(38, 900) { Lean = .12f }, Tint.Text, 230, Align.Right),
                        ui.Label("", new TextStyle(24, 800), Tint.LimeText, half, Align.Right)
                    );
                    var bar = ui.Node("bar", half, 12).Add(new Image { Color = Style.Color(row.Color), Type = ImageType.Filled });
                    Put(numbers, x, y, ui.Icon(row.Icon, 44, row.Color, row.Color));
                    Put(numbers, x + 54, y + 4, ui.Label(Kind.COM, row.Words, Style.Caption, Tint.Soft, half - 280));
                    Put(numbers, x + half - 230, y - 4, number);
                    Put(numbers, x, y + 54, ui.Node("back", half, 12).Add(new Image { Color = Style.Color(Tint.Paper3) }));
                    Put(numbers, x, y + 54, bar);
                    Put(numbers, x, y + 70, boards);
                    var worn = ui.Label("", new TextStyle(24, 800), 0x1A6FB0, half);
                    Put(numbers, x, y + 70, worn);
                    return new Value(number, boards, worn, bar, row.Most, row.Piece, row.Of);
                }
            )
            .ToArray();

        (string Icon, Blend2 Color)[] kinds =
        [
            ("fist", (0x8CF0FF, 0x1F9FE6)),
            ("star", (Tint.GoldHigh, Tint.Gold)),
            ("up", (Tint.LimeHigh, Tint.Lime)),
            ("heart", (0xFFB0C4, 0xE04070)),
        ];
        var steps = kinds
            .Select(
                (kind, i) =>
                {
                    var (words, gauge) = (
                        ui.Label("", new TextStyle(30, 800), Tint.Text, width - 200),
                        ui.GaugeBar(width - 200, 24, kind.Color, 0)
                    );
                    words.Overflow = Overflow.Fit;
                    var row = ui.Node("step", width, 106);
                    Put(growth, 0, i * 106, row);
                    Put(row, 0, 12, ui.Icon(kind.Icon, 56, kind.Color.Bottom, kind.Color.Bottom));
                    Put(row, 78, 4, words);
                    Put(row, 78, 52, gauge);
                    if (jump != null)
                    {
                        var go = ui.IconButton("next", size: 84);
                        go.onClick += () => jump(i);
                        Put(row, width - 92, 4, go);
                    }
                    return new Step(row, words, gauge);
                }
            )
            .ToArray();

        var root = ui.Node("sheet", width, Height, numbers, arts, abilities, growth);
        var sheet = root.Add(
            new FighterSheet
            {
                tabs = tabs,
                values = values,
                steps = steps,
                arts = arts,
                abilities = abilities,
            }
        );
        SceneObject[] faces = [numbers, arts.Owner, abilities.Owner, growth];
        sheet.Turned += face =>
        {
            foreach (var (i, part) in faces.Index())
                part.Active = i == face;
        };
        tabs.SetOnTabChangeEvent(face => sheet.Turned?.Invoke(face));
        sheet.Turned(0);
        return sheet;

        static void Put(SceneObject into, float x, float y, Element element) =>
            UiKit.TopLeft(element, x, y).SetParent(into, keepWorld: false);
    }

    /// <summary>Another face is shown.</summary>
    public event Action<int>? Turned;

    /// <param name="own">Null for somebody whom the player does not have.</param>
    public void Show(CharacterMasterProxy fighter, Unit? own)
    {
        foreach (var value in values)
        {
            var (whole, ofBoards) = value.Of(fighter);
            value.Number.Content = Numbers.Grouped(whole);
            value.Boards.Content = ofBoards > 0 ? Words.Of(World, Texts.Cha.OfBoards, Numbers.Grouped(ofBoards)) : "";
            value.Bar.FillAmount = (float)whole / value.Most;
            var rise = EquipFunction.RiseBy(fighter.equipments, value.Piece);
            value.Worn.Content = rise > 0 ? Words.Of(World, Texts.Cha.WithPieces, Numbers.Grouped((int)(whole * (1 + rise)))) : "";
        }
        arts.ShowArts(fighter);
        abilities.ShowAbilities(fighter);
        tabs.SetupActiveTabButton(own == null ? [0, 1, 2] : [0, 1, 2, Growth]);
        if (own == null)
        {
            if (tabs.currentIndex == Growth)
                tabs.Choose(0);
            return;
        }

        var (player, rarity) = (UserDataRoot.Instance.characterParameter, fighter.character_rarity);
        var (level, next) = (ExpTable.RowOf(rarity, own.level)?.exp_num ?? 0, ExpTable.RowOf(rarity, own.level + 1)?.exp_num ?? 0);
        Set(
            0,
            Words.Of(World, Texts.Cha.LevelOf, own.level, fighter.level_max),
            own.level >= fighter.level_max ? 1 : (own.exp - level) / (float)Math.Max(1, next - level)
        );

        var (held, rank) = (own.shardCount, player.GetShardMasterData(own.id, own.shardCount, isNext: true));
        Set(
            1,
            rank == null || fighter.rank >= PlentyFunction.Z_RANK_MAX
                ? $"★{fighter.rank}"
                : Words.Of(World, Texts.Cha.StarsAndRibbons, fighter.rank, held, rank.shard_num),
            rank == null ? 1 : held / (float)Math.Max(1, rank.shard_num)
        );

        // Whoever has all stars of the first row grows on by gold ribbons.
        if (
            PlentyFunction.IsPlentySettingChara(own.id)
            && PlentyFunction.IsAvailablePlentyRank(fighter.rank)
            && fighter.plentyRank < PlentyFunction.PLENTY_RANK_MAX
        )
        {
            var gold = PlentyFunction.GetRequiredPlentyShard(own.id, fighter.plentyRank + 1);
            Set(
                1,
                Words.Of(World, Texts.Cha.StarsAndGold, fighter.rank, fighter.plentyRank, own.plentyShardCount, gold),
                own.plentyShardCount / (float)Math.Max(1, gold)
            );
        }

        var (open, all) = (own.totalBoostReleaseCount, own.totalBoostMaxCount(isAll: true));
        Set(2, Words.Of(World, Texts.Cha.BoardsAndPanels, own.boost.Count, open, all), open / (float)Math.Max(1, all));

        // The hero is the player himself.
        steps[3].Row.Active = own.id != CharacterID.Ondri_01_9000;
        var friendship = player.GetFriendshipPointData(own.id, own.friendshipLap, own.friendshipPoint, isNext: true)?.friendship_point ?? 0;
        Set(
            3,
            Words.Of(World, Texts.Cha.FriendshipOf, own.friendshipLap, own.friendshipLevel),
            own.friendshipPoint / (float)Math.Max(1, friendship)
        );
    }

    private void Set(int step, string words, float share)
    {
        steps[step].Words.Content = words;
        steps[step].Gauge.Setup(Math.Clamp(share, 0, 1));
    }
}
