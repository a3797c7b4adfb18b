/*
 * Builds and fills a view of a fighter with four faces under tabs. Make lays the faces out once,
 * ties the tabs to the Turned event, which switches the visible face, and keeps the changing texts
 * and bars in values and ways. Show then fills them and can be called again for another fighter:
 * the first three faces come from the fighter passed in, the growth face from that fighter and the
 * player's own record together. Growth rows are written through Set, with shares between two
 * bounds worked out by Share.
 */
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using ParamType = Vortan.Data.Rules.BoostFunction.ParamType;
using Unit = Vortan.Data.Player.UserData.UserUnit.UnitInfo;

namespace Vortan.Game.Fighters;

/// <summary>
/// A fighter on four faces: values, arts, abilities, and growth. Others' fighters
/// have no last face. The page and the dialog of a fighter both show it.
/// </summary>
public sealed class FighterSheet : Component
{
    public const float Height = 424;

    /// <summary>Its faces behind the first one, by their tabs.</summary>
    public const int Arts = 1,
        Abilities = 2,
        Growth = 3;
    private const int NumberWidth = 186;

    /// <summary>The ways in which a fighter grows.</summary>
    public enum Step
    {
        /// <summary>
        /// The steps number the growth rows, so the kinds in Make have to stand in this same order.
        /// </summary>
        Level,
        Stars,
        Awakening,
        Boards,
        Friendship,
    }

    /// <summary>
    /// One row of the first face. Most is the figure at which its bar is full, and Of reads the
    /// value from a fighter.
    /// </summary>
    private sealed record Value(Text Number, Text Boards, Image Bar, int Most, Func<CharacterMasterProxy, int> Of);

    /// <summary>
    /// One row of the growth face; Go is null where the row has no button.
    /// </summary>
    private sealed record Way(SceneObject Row, Text Words, CommonGage Gauge, ButtonExpansion? Go);

    private Value[] values = [];
    private Way[] ways = [];
    private SkillList arts = null!,
        abilities = null!;

    /// <summary>Stand wherever the screen wants them.</summary>
    public required TabButtonGroup tabs { get; init; }

    /// <param name="jump">Leads to the boards or the ribbons.</param>
    public static FighterSheet Make(UiKit ui, float width, Action<Step>? jump = null)
    {
        var tabs = ui.TabGroup(width, 76, Texts.Com.Strength, Texts.Com.Arts, Texts.Cha.Ability, Texts.Cha.Growth);
        var (numbers, growth) = (ui.Node("numbers", width, Height), ui.Node("growth", width, Height));
        var (arts, abilities) = (SkillList.Make(ui, width, Height), SkillList.Make(ui, width, Height));

        (TextId Words, string Icon, uint Color, int Most, Func<CharacterMasterProxy, int> Of)[] rows =
        [
            (Texts.Com.Health, "heart", 0x24B36C, 1_200_000, static f => f.ValueOf(ParamType.Health)),
            (Texts.Com.StrikeAttack, "fist", 0xF0562E, 140_000, static f => f.ValueOf(ParamType.StrikeAtk)),
            (Texts.Com.StrikeDefence, "shield", 0xE0A020, 90_000, static f => f.ValueOf(ParamType.StrikeDef)),
            (Texts.Com.ShotAttack, "shot", 0x2F9BFF, 140_000, static f => f.ValueOf(ParamType.ShotAtk)),
            (Texts.Com.ShotDefence, "cloak", 0x7A4FD0, 90_000, static f => f.ValueOf(ParamType.ShotDef)),
            (Texts.Com.Critical, "burst", 0xE04070, 9_000, static f => f.ValueOf(ParamType.Critical)),
            (Texts.Com.SortEnergy, "bolt", 0x12A09A, 9_000, static f => f.ValueOf(ParamType.EnergyGaugeRecovery)),
            (Texts.Cha.PieceSlots, "ring", 0x6BA010, 3, static f => f.equipment_count),
        ];
        var half = (width - 40) / 2;
        var values = rows.Select(
                (row, i) =>
                {
                    // Whole-number division puts two values side by side: the fourth, i = 3,
                    // stands in the right column at y = 108.
                    var (x, y) = (i % 2 * (half + 40), i / 2 * 108f);
                    var (number, boards) = (
                        ui.Label("", new TextStyle(35, 900) { Lean = .12f }, Tint.Text, NumberWidth, Align.Right),
                        ui.Label("", new TextStyle(24, 800), Tint.LimeText, half, Align.Right)
                    );
                    var bar = ui.Node("bar", half, 12).Add(new Image { Color = Style.Color(row.Color), Type = ImageType.Filled });
                    Put(numbers, x, y, ui.Icon(row.Icon, 44, row.Color, row.Color));
                    Put(numbers, x + 54, y + 4, ui.Label(row.Words, Style.Caption, Tint.Soft, half - NumberWidth - 58));
                    Put(numbers, x + half - NumberWidth, y - 4, number);
                    Put(numbers, x, y + 50, ui.Node("back", half, 12).Add(new Image { Color = Style.Color(Tint.Paper3) }));
                    Put(numbers, x, y + 50, bar);
                    Put(numbers, x, y + 64, boards);
                    boards.Overflow = Overflow.Fit;
                    return new Value(number, boards, bar, row.Most, row.Of);
                }
            )
            .ToArray();

        (string Icon, Blend2 Color)[] kinds =
        [
            ("fist", (0x8CF0FF, 0x1F9FE6)),
            ("star", (Tint.GoldHigh, Tint.Gold)),
            ("crown", (Tint.GoldHigh, 0xD08A10)),
            ("up", (Tint.LimeHigh, Tint.Lime)),
            ("heart", (0xFFB0C4, 0xE04070)),
        ];
        var ways = kinds
            .Select(
                (kind, i) =>
                {
                    // Only the friendship gauge is given the levels of a lap, because
                    // ShowFriendship works out its share over the whole lap.
                    var (words, gauge) = (
                        ui.Label("", new TextStyle(30, 800), Tint.Text, width - 200),
                        ui.GaugeBar(width - 200, 24, kind.Color, 0, (Step)i == Step.Friendship ? Rules.Friendship.LevelsPerLap : 0)
                    );
                    words.Overflow = Overflow.Fit;
                    var row = ui.Node("step", width, 106);
                    Put(growth, 0, i * 106, row);
                    Put(row, 0, 12, ui.Icon(kind.Icon, 56, kind.Color.Bottom, kind.Color.Bottom));
                    Put(row, 78, 4, words);
                    Put(row, 78, 52, gauge);
                    ButtonExpansion? go = null;
                    // The "or" belongs to the pattern, so the null check covers both steps.
                    if (jump != null && (Step)i is Step.Stars or Step.Boards)
                    {
                        go = ui.IconButton("next", size: 72);
                        go.onClick += () => jump((Step)i);
                        Put(row, width - 84, 6, go);
                    }
                    return new Way(row, words, gauge, go);
                }
            )
            .ToArray();

        var root = ui.Node("sheet", width, Height, numbers, arts, abilities, growth);
        var sheet = root.Add(
            new FighterSheet
            {
                tabs = tabs,
                values = values,
                ways = ways,
                arts = arts,
                abilities = abilities,
            }
        );
        // In the order of the tabs and of Arts, Abilities and Growth, since a face is shown when
        // its index matches.
        SceneObject[] faces = [numbers, arts.Owner, abilities.Owner, growth];
        sheet.Turned += face =>
        {
            foreach (var (i, part) in faces.Index())
                part.Active = i == face;
        };
        tabs.SetOnTabChangeEvent(face => sheet.Turned?.Invoke(face));
        // Brings out the first face and hides the others before any tab is pressed. Handlers added
        // after Make don't hear this call.
        sheet.Turned(0);
        return sheet;

        static void Put(SceneObject into, float x, float y, Element element) => UiKit.TopLeft(element, x, y).SetParent(into);
    }

    /// <summary>Another face is shown.</summary>
    public event Action<int>? Turned;

    /// <param name="own">Null when the player doesn't have the fighter.</param>
    public void Show(CharacterMasterProxy fighter, Unit? own)
    {
        // The fighter without boards gives the base: 50,000 against 42,000 leaves 8,000 for the
        // boards' line, which is blank at 0.
        var plain = fighter.WithoutBoards();
        foreach (var value in values)
        {
            var whole = value.Of(fighter);
            var ofBoards = whole - value.Of(plain);
            value.Number.Content = Numbers.Grouped(whole);
            value.Boards.Content = ofBoards > 0 ? Words.Of(World, Texts.Cha.OfBoards, Numbers.Grouped(ofBoards)) : "";
            // 600,000 health fills half of the bar, whose Most is 1,200,000.
            value.Bar.FillAmount = (float)whole / value.Most;
        }
        arts.ShowArts(fighter);
        abilities.ShowAbilities(fighter);
        tabs.SetupActiveTabButton(own == null ? [0, 1, 2] : [0, 1, 2, Growth]);
        // Growth needs the player's record, so without one its face keeps its old content. If that
        // face was open, the sheet goes back to the values.
        if (own == null)
        {
            if (tabs.currentIndex == Growth)
                tabs.Choose(0);
            return;
        }

        var (player, rarity) = (UserDataRoot.Instance.characterParameter, fighter.character_rarity);
        // Experience at the start of this level and of the next, 0 where the table has no row.
        // With bounds of 1,000 and 1,500, an exp of 1,200 gives a share of 0.4 and a rest of 300.
        var (level, next) = (ExpTable.RowOf(rarity, fighter.level)?.exp_num ?? 0, ExpTable.RowOf(rarity, fighter.level + 1)?.exp_num ?? 0);
        // A cup gives fighters another level and other stars: they have just reached them.
        var exp = fighter.level == own.level ? own.exp : level;
        // The player's own count fits only while the shown stars are the player's. Otherwise the
        // count belonging to the shown stars is used, or 0 if no step matches.
        var ribbons =
            fighter.rank == player.GetRank(own.id)
                ? own.shardCount
                : Ranks.StepsOf(Master, rarity).FirstOrDefault(step => step.chara_rank == fighter.rank)?.shard_num ?? 0;
        // A missing next row counts as the limit too; the rest would otherwise be taken from 0 and
        // come out negative.
        var isAtLimit = fighter.level >= fighter.level_max || next == 0;
        var (levelNow, limit) = (Numbers.Grouped(fighter.level), Numbers.Grouped(fighter.level_max));
        Set(
            Step.Level,
            isAtLimit
                ? Words.Of(World, Texts.Cha.LevelOf, levelNow, limit)
                : Words.Of(World, Texts.Cha.LevelAndRest, levelNow, limit, Numbers.Grouped(next - exp)),
            isAtLimit ? 1 : Share(exp, level, next)
        );

        // With all stars, the number of the last one stays.
        var last = player.GetShardMasterData(own.id, ribbons, isNext: false)?.shard_num ?? 0;
        // Null at the highest rank or when no further star is found; the gauge is then full.
        var star = fighter.rank < PlentyFunction.Z_RANK_MAX ? player.NextStar(own.id, ribbons)?.shard_num : null;
        Set(
            Step.Stars,
            Words.Of(
                World,
                Texts.Cha.StarsAndRibbons,
                PlentyFunction.GetRankString(fighter.rank),
                Numbers.Grouped(ribbons),
                Numbers.Grouped(star ?? last)
            ),
            star is { } needed ? Share(ribbons, last, needed) : 1
        );

        // Without a jump there is no button, and the check isn't run.
        ways[(int)Step.Stars].Go?.Owner.Active = CanUseRibbons(own.id, fighter.rank);

        // Gold ribbons also count before the fighter has the stars for awakening.
        var held =
            fighter.plentyRank == player.GetPlentyRank(own.id)
                ? own.plentyShardCount
                : PlentyFunction.GetRequiredPlentyShard(own.id, fighter.plentyRank);
        // Taken from the ribbons held, so the gauge can run ahead of the rank in the text. With
        // bounds of 100 and 300, 150 held gives a share of 0.25.
        var reached = PlentyFunction.GetPlentyRank(own.id, held);
        var isLast = reached >= PlentyFunction.PLENTY_RANK_MAX;
        var gold = PlentyFunction.GetRequiredPlentyShard(own.id, isLast ? reached : reached + 1);
        Set(
            Step.Awakening,
            Words.Of(World, Texts.Cha.AwakeningAndGold, fighter.plentyRank, Numbers.Grouped(held), Numbers.Grouped(gold)),
            isLast ? 1 : Share(held, PlentyFunction.GetRequiredPlentyShard(own.id, reached), gold)
        );

        // A stage's limits can leave no board at all.
        var number = Math.Max(1, fighter.boostSkills.Count);
        // Only the last board is counted, with what is released on it. Where no board is found,
        // the row reads 0 of 0 with an empty gauge.
        var board = BoardPlan.Of(Master, own.id, number, fighter.boostSkills.LastOrDefault()?.Released ?? 0, isAwakened: false);
        var (open, all) = (board?.OpenCount ?? 0, board?.CountWithCore ?? 0);
        Set(Step.Boards, Words.Of(World, Texts.Cha.BoardsAndPanels, number, open, all), Share(open, 0, all));

        ShowFriendship(own);

        // Beyond being a fighter that can awaken, it takes a gold ribbon held or a high enough
        // rank to bring the row out.
        ways[(int)Step.Awakening].Row.Active =
            PlentyFunction.IsPlentySettingChara(own.id) && (own.plentyShardCount > 0 || PlentyFunction.IsAvailablePlentyRank(fighter.rank));
        // The hero stands for the player and has no friendship.
        ways[(int)Step.Friendship].Row.Active = own.id != CharacterID.Ondri_01_9000;
        // Hidden rows leave no gap. Up to four keep the spacing of 106 they were built with; five
        // are squeezed to 84.8 each.
        Way[] shown = [.. ways.Where(static way => way.Row.Active)];
        foreach (var (i, way) in shown.Index())
            UiKit.TopLeft(way.Row, 0, i * Height / Math.Max(4, shown.Length));
    }

    /// <summary>The player has a blank ribbon for the fighter, and isn't looking at what a draw has brought.</summary>
    private static bool CanUseRibbons(int fighter, int stars) =>
        SceneRoot.Instance.activeScene is not Draws.GachaResult
        && Master.item_multi_shard.data.Exists(ribbon =>
            Things.GetItemNum(ItemCategory.Type.MULTI_SHARD, ribbon.item_id) > 0
            && MultiZPowerFunction.IsTargetCharacter(Master, ribbon, fighter, stars)
        );

    /// <summary>The lap, how far each of its levels is, and what is left to the next one.</summary>
    private void ShowFriendship(Unit own)
    {
        // A lap of 0 is treated as the first.
        var lap = Math.Max(1, own.friendshipLap);
        friendship_point_master.Table? Row(bool isNext) =>
            UserDataRoot.Instance.characterParameter.GetFriendshipPointData(own.id, lap, own.friendshipPoint, isNext);
        // Either is 0 where no row is found. With no next level, the rest is then held at 0
        // instead of turning negative.
        var (needed, reached) = (Row(isNext: true)?.friendship_point ?? 0, Row(isNext: false)?.friendship_point ?? 0);
        // Finished levels count whole and the running one in part: level 2 and halfway makes 2.5
        // levels of the lap. The part is clamped before it is added, so it can't spill over into
        // another level.
        Set(
            Step.Friendship,
            Words.Of(World, Texts.Cha.LapAndRest, lap, Numbers.Grouped(Math.Max(0, needed - own.friendshipPoint))),
            (own.friendshipLevel + Math.Clamp(Share(own.friendshipPoint, reached, needed), 0, 1)) / Rules.Friendship.LevelsPerLap
        );
    }

    /// <summary>
    /// How far now lies between two bounds; the result can fall outside 0 to 1, so it is clamped
    /// where it is used. The divisor is at least 1, because equal bounds would otherwise divide by
    /// zero.
    /// </summary>
    private static float Share(long now, long from, long to) => (now - from) / (float)Math.Max(1, to - from);

    /// <summary>
    /// The share is clamped here, so a count beyond the next bound shows as a full gauge.
    /// </summary>
    private void Set(Step step, string words, float share)
    {
        ways[(int)step].Words.Content = words;
        ways[(int)step].Gauge.Setup(Math.Clamp(share, 0, 1));
    }
}
