/*
 * Decides which equipment a stored filter lets through, and lets the player edit that filter.
 * EquipFilter turns a filter into a test, once for owned pieces and once for the archive, with the
 * shared part in OfKind. The popup shows the hidden bits as chips that are on when something is
 * shown, and Section translates between the two. Its controls hold the edit until OK; then Edited
 * builds a new filter and OnChange hands it to the caller.
 */
using Vortan.Data.Rules;
using Vortan.Data.Save;
using Vortan.Game.Fighters;
using Vortan.Game.Items;
using FilterBase = Vortan.Data.Save.LocalSaveData.Equip.FilterBase;
using FilterParam = Vortan.Data.Save.LocalSaveData.Equip.FilterParam;
using Given = Vortan.Data.Save.LocalSaveData.Equip.MasterDataFilterParam;

namespace Vortan.Game.Equipment;

/// <summary>What the stored filters of equipment let through. A bit that is set hides something; with none set everything is shown.</summary>
public static class EquipFilter
{
    /// <summary>The modes that players can choose. Others never hide anything.</summary>
    public static readonly BattleMode[] Modes =
    [
        BattleMode.Rating,
        BattleMode.Casual,
        BattleMode.Friend,
        BattleMode.Tournament,
        BattleMode.MaineStory,
        BattleMode.OriginalStory,
        BattleMode.Scout,
        BattleMode.Bonus,
        BattleMode.Rising,
        BattleMode.Mythara,
        BattleMode.Dop,
    ];

    /// <summary>The place of a mode among the bits.</summary>
    public static int BitOf(BattleMode mode) => (int)mode % 32;

    /// <summary>
    /// The query and the tag are worked out once, and the returned test then runs for each piece. A
    /// piece without a known kind never passes. Once an ability bit is set, pieces without
    /// abilities fall out; 2 abilities are looked up at bit 1. For power-ups, bit 0 stands for
    /// ready and bit 1 for not ready, and the costs are reckoned only if that filter is in use.
    /// </summary>
    public static Func<EquipPiece, bool> Of(World world, FilterParam param)
    {
        var isWanted = OfKind(world, param);
        return piece =>
            piece.Kind is { } kind
            && isWanted(kind)
            && Shows(param.rank, piece.Item.rank)
            && (param.ability == 0 || piece.Abilities > 0 && Shows(param.ability, piece.Abilities - 1))
            && (param.powerup == 0 || Shows(param.powerup, IsReady(piece) ? 0 : 1));

        // A slot is left, and the player has what it costs.
        static bool IsReady(EquipPiece piece) =>
            piece.NextSlot != EquipmentCosts.NoSlot && !SlotFunds.CostsOf([piece]).Exists(Purse.IsShort);
    }

    public static Func<item_equipment.Data, bool> Of(World world, Given param, Func<item_equipment.Data, bool> isKnown)
    {
        var isWanted = OfKind(world, param);
        // Bit 0 hides known kinds and bit 1 unknown ones. With neither set, isKnown isn't called.
        return kind => isWanted(kind) && (param.given == 0 || Shows(param.given, isKnown(kind) ? 0 : 1));
    }

    private static Func<item_equipment.Data, bool> OfKind(World world, FilterBase param)
    {
        // A negative element means that no tag is asked for.
        var element = TagSelectDialog.ElementOf(param.settingOption);
        var isNamed = TextQuery.Parse<item_equipment.Data>(world, param.regular, word => Wish(world, word));
        // The modes that are still wanted. A kind passes if it works in at least one of them; if
        // all are hidden, nothing passes. The bit is the mode's value % 32, so 35 would use bit 3,
        // and a mode added to the list needs a remainder of its own.
        BattleMode[] modes = [.. Modes.Where(mode => Shows(param.mode, BitOf(mode)))];
        return kind =>
            Shows(param.rarity, kind.rarity)
            && (param.limit == 0 || Shows(param.limit, kind.cond_limit_break))
            && (param.mode == 0 || modes.Any(mode => !EquipmentModes.CheckNoEffectEquip(Master, kind.item_id, mode)))
            && (element < 0 || EquipConditions.TagsOf(kind).Contains(element))
            && isNamed(kind);
    }

    /// <summary>A part of the name, or after an @ the whole name of a tag that the piece asks for.</summary>
    private static Func<item_equipment.Data, bool> Wish(World world, string word)
    {
        // The first character is read directly, so the word must not be empty. The wide ＠ counts
        // like the plain one.
        if (word[0] is not ('@' or '＠'))
            return kind => TextQuery.Holds(EquipWords.Name(world, kind.item_id), word);
        var tag = word[1..];
        return kind =>
            tag == ""
            || EquipConditions.TagsOf(kind).Any(id => TextQuery.Same(Words.Of(world, Kind.ELEMENT_NAME, id).Replace(" ", ""), tag));
    }

    /// <summary>
    /// With hidden = 5, binary 101, bits 0 and 2 are hidden and bit 1 is shown.
    /// </summary>
    private static bool Shows(int hidden, int bit) => (hidden >> bit & 1) == 0;
}

/// <summary>Which equipment should be shown? Everything is, until the player chooses something. Only OK changes the list.</summary>
public sealed class EquipFilterPopup(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Numbers of chips for quality and for the asked stars; their bits run from 0 to one less.
    /// </summary>
    private const int Ranks = 9,
        Limits = 15;

    /// <summary>Some chips, and the bits in which they are kept.</summary>
    private sealed record Section(
        TextId Title,
        int[] Bits,
        Func<World, int, string> WordOf,
        Func<FilterBase, int> Read,
        Action<FilterBase, int> Write
    )
    {
        /// <summary>
        /// Turns hidden bits into chips that are on. With bits 0, 1, 2 and hidden = 2, chips 0 and
        /// 2 are on, which gives 5. The result counts by the place of the chip, not by its bit, and
        /// for the modes these differ.
        /// </summary>
        public ulong On(FilterBase param) =>
            Bits.Index().Where(bit => (Read(param) >> bit.Item & 1) == 0).Aggregate(0ul, static (on, bit) => on | 1ul << bit.Index);

        /// <summary>
        /// The way back from On: chips 0 and 2 on, as 5, give hidden = 2 again. Bits without a chip
        /// are written as 0, so they hide nothing.
        /// </summary>
        public void Keep(FilterBase param, ulong on) =>
            Write(
                param,
                Bits.Index().Where(bit => (on >> bit.Index & 1) == 0).Aggregate(0, static (hidden, bit) => hidden | 1 << bit.Item)
            );
    }

    /// <summary>
    /// WordOf gets the place of the chip, not the bit, which is why the modes are looked up by i.
    /// The rarity is stored in a byte, so its bits must stay within 0 to 7; the same holds for the
    /// other sections that cast to byte.
    /// </summary>
    private static readonly Section[] forAll =
    [
        new(
            Texts.Com.SortRarity,
            Bits(EquipWords.Rarities),
            EquipWords.Rarity,
            static param => param.rarity,
            static (param, hidden) => param.rarity = (byte)hidden
        ),
        new(
            Texts.Cha.WorksIn,
            [.. EquipFilter.Modes.Select(EquipFilter.BitOf)],
            static (world, i) => EquipWords.Mode(world, EquipFilter.Modes[i]),
            static param => param.mode,
            static (param, hidden) => param.mode = hidden
        ),
        new(
            Texts.Cha.AsksStars,
            Bits(Limits),
            static (_, i) => $"★{PlentyFunction.GetRankString(i)}",
            static param => param.limit,
            static (param, hidden) => param.limit = hidden
        ),
    ];
    /// <summary>
    /// These casts hold only for the filter of owned pieces. Sections keeps this group away from an
    /// archive filter.
    /// </summary>
    private static readonly Section[] forOwn =
    [
        new(
            Texts.Cha.Abilities,
            Bits(3),
            static (_, i) => $"{i + 1}",
            static param => ((FilterParam)param).ability,
            static (param, hidden) => ((FilterParam)param).ability = (byte)hidden
        ),
        new(
            Texts.Cha.PowerUp,
            Bits(2),
            static (world, i) => Words.Of(world, i == 0 ? Texts.Cha.CanNow : Texts.Cha.CannotNow),
            static param => ((FilterParam)param).powerup,
            static (param, hidden) => ((FilterParam)param).powerup = (byte)hidden
        ),
        new(
            Texts.Cha.Quality,
            Bits(Ranks),
            EquipWords.Rank,
            static param => ((FilterParam)param).rank,
            static (param, hidden) => ((FilterParam)param).rank = hidden
        ),
    ];
    /// <summary>
    /// Casts to the archive's filter, so it may be used only when param is one.
    /// </summary>
    private static readonly Section[] forArchive =
    [
        new(
            Texts.Cha.Collection,
            Bits(2),
            static (world, i) => Words.Of(world, i == 0 ? Texts.Com.HadBefore : Texts.Com.NeverHad),
            static param => ((Given)param).given,
            static (param, hidden) => ((Given)param).given = (byte)hidden
        ),
    ];

    private FilterBase param = new FilterParam();
    private Action<FilterBase> decide = static _ => { };
    /// <summary>
    /// The tag chosen in the edit, null for none. It has a field of its own because the dialog
    /// shows only its name, from which it couldn't be read back.
    /// </summary>
    private SettingOption? settingOption;

    public required TabButtonGroup tabButton { get; init; }
    public required ChipSections wishes { get; init; }
    public required InputField textField { get; init; }
    public required Text hint { get; init; }
    public required ButtonExpansion tagButton { get; init; }
    public required Text tagText { get; init; }

    /// <summary>
    /// The type of param picks the middle group; rarity stays first. Edit shows the chips in this
    /// order and Edited pairs them with it again, so the order must not change in between.
    /// </summary>
    private Section[] Sections =>
        param is Given ? [forAll[0], .. forArchive, .. forAll.Skip(1)] : [forAll[0], .. forOwn, .. forAll.Skip(1)];

    [Screen("EquipFilterPopup")]
    private static SceneObject View(UiKit ui)
    {
        EquipFilterPopup dialog = null!;
        var tabs = ui.TabGroup(BoxDialogs.Inner, 84, Texts.Com.Filter, Texts.Cha.SearchNow);
        var wishes = ui.ChipSections();
        var field = ui.Field(Texts.Cha.EquipSearchHint, BoxDialogs.Inner, 112, "search");
        var hint = ui.Paragraph(Texts.Cha.EquipSearchHelp, BoxDialogs.Inner, Style.Caption, Tint.Soft);
        var tag = ui.Button("", out var tagText, ButtonLook.Light, BoxDialogs.Inner, 92);
        tag.onClick += () => dialog.Run(dialog.OpenTagSelectDialog());
        var (reset, yes) = (ui.Button(Texts.Com.ShowAll, ButtonLook.Night, 400, 112), ui.Button(Texts.Com.Ok, width: 400, height: 112));
        reset.onClick += () => dialog.ResetFilter();
        yes.onClick += () => dialog.OnChange();
        return ui.Box(
            Texts.Com.Filter,
            frame =>
                dialog = new EquipFilterPopup(frame)
                {
                    buttons = [yes],
                    tabButton = tabs,
                    wishes = wishes,
                    textField = field,
                    hint = hint,
                    tagButton = tag,
                    tagText = tagText,
                },
            tabs,
            wishes,
            field,
            hint,
            tag,
            ui.Answers(reset, yes)
        );
    }

    /// <param name="param">The stored filter, of the player's equipment or of the archive.</param>
    /// <param name="decide">Hears of another one.</param>
    public void Setup(FilterBase param, Action<FilterBase> decide) => (this.param, this.decide) = (param, decide);

    protected override void OnCreate()
    {
        base.OnCreate();
        tabButton.SetOnTabChangeEvent(_ => ShowTab());
    }

    protected override void Show() => Edit(param);

    /// <summary>
    /// Fills the controls from a filter without touching param. ResetFilter relies on this: its
    /// blank filter is only shown, and counts after OK.
    /// </summary>
    private void Edit(FilterBase shown)
    {
        wishes.Show(
            [
                .. Sections.Select(section =>
                    (Words.Of(World, section.Title), section.Bits.Select((_, i) => section.WordOf(World, i)).ToArray())
                ),
            ],
            Sections.Select(section => section.On(shown))
        );
        textField.Text = shown.regular;
        settingOption = shown.settingOption;
        ShowTab();
    }

    private void ShowTab()
    {
        // Tab 0 holds the chips and tab 1 the search. The text field and its hint also need
        // HasWords; without it the search offers just the tag.
        var isSearch = tabButton.currentIndex == 1;
        wishes.Owner.Active = !isSearch;
        tagButton.Owner.Active = isSearch;
        textField.Owner.Active = hint.Owner.Active = isSearch && CharacterSearchPopup.HasWords;
        tagText.Content = Words.Named(World, Texts.Cha.WindOrTag, TagSelectDialog.NameOf(World, settingOption));
        // The visible parts have changed, so the box is fitted last.
        Fit();
    }

    private IEnumerator OpenTagSelectDialog()
    {
        // A selectType of 0 is the choice of no tag and is kept as null. ShowTab then renews the
        // name on the button.
        yield return Root.ChooseTag(settingOption, chosen => settingOption = chosen.selectType == 0 ? null : chosen);
        ShowTab();
    }

    private void ResetFilter() => Edit(param is Given ? new Given() : new FilterParam());

    private FilterBase Edited
    {
        get
        {
            // A new object of the same type, so that param stays as it was for the comparison in
            // OnChange and the casts in the sections hold.
            FilterBase edited = param is Given ? new Given() : new FilterParam();
            foreach (var (section, on) in Sections.Zip(wishes.Chosen))
                section.Keep(edited, on);
            edited.regular = textField.Text.Trim();
            edited.settingOption = settingOption;
            return edited;
        }
    }

    private void OnChange()
    {
        // Each read of Edited builds another filter, so it is read once and that same object is
        // compared and handed on.
        if (Edited is var edited && edited != param)
            decide(edited);
    }

    /// <summary>
    /// For sections in which the place of a chip is also its bit: Bits(3) gives 0, 1, 2.
    /// </summary>
    private static int[] Bits(int count) => [.. Enumerable.Range(0, count)];
}
