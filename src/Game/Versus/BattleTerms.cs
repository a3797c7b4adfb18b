/*
 * Turns the terms of a battle into titled blocks of text and shows them in three dialogs.
 * CustomSettingData carries the words, built from plain values by CreateSync or from a BattleLimit
 * by CreateByBattleLimit and Describe. TermsParts owns a fixed set of text places and fills or
 * hides them from such data, so each dialog makes its parts in View and calls terms.Show in its
 * own Show. The dialogs that take data through a Setting method need that call before they are
 * shown.
 */
using Vortan.Api;
using Vortan.Data.Rules;

namespace Vortan.Game.Versus;

/// <summary>The terms of a battle in words: an opening line, and what it says about level, class and stars.</summary>
public sealed record CustomSettingData(IReadOnlyList<CustomSettingData.ContentData> contents, string topText = "")
{
    public sealed record ContentData(string titleText, string contentText);

    /// <summary>
    /// Marks a value that is not set. Zero is a real value, so tests compare with this and not with
    /// 0.
    /// </summary>
    private const int None = -1;

    /// <summary>Values that all fighters get; a negative one changes nothing.</summary>
    public static CustomSettingData CreateSync(World world, int level, int classId, int rank, string topText = "")
    {
        List<ContentData> contents = [];
        // Each value adds its own block, in the order level, class, stars. Level 50, class -1 and
        // rank 0 give two blocks: level and stars.
        if (level > None)
            contents.Add(new(Words.Of(world, Texts.Com.LevelTitle), Words.Of(world, Texts.Onl.AllAtLevel, Numbers.Grouped(level))));
        if (classId > None)
            contents.Add(new(Words.Of(world, Texts.Com.ClassTitle), StoryFunction.Mine.GetClassName(classId)));
        if (rank > None)
            contents.Add(new(Words.Of(world, Texts.Com.SortStars), StarLine(world, rank)));
        return new(contents, topText);
    }

    /// <param name="characterIds">Members of the party who are above them.</param>
    public static CustomSettingData CreateByBattleLimit(World world, BattleLimit limit, IEnumerable<int> characterIds)
    {
        var lines = Describe(world, limit);
        // Both kinds of limit use the same description, and Sync_flag decides what goes around it.
        // With equal terms for all, characterIds is not read.
        if (limit.Sync_flag != 0)
            return new([new(Words.Of(world, Texts.Onl.SameTerms), lines)], Words.Of(world, Texts.Onl.AllOnSameTerms));
        var names = characterIds.Select(id => NumberAndName(world, id));
        return new(
            [new(Words.Of(world, Texts.Onl.Limits), lines), new(Words.Of(world, Texts.Onl.WhoIsTooStrong), string.Join('\n', names))],
            Words.Of(world, Texts.Onl.FightWithinLimits)
        );
    }

    /// <summary>One limit, line by line: the fighters that it is for, and what it changes or forbids.</summary>
    public static string Describe(World world, BattleLimit limit)
    {
        var isSync = limit.Sync_flag != 0;
        // The ranks always make the first line. Equal bounds such as 5 and 5 name one rank, while
        // 5 and 8 name a range.
        List<string> lines =
        [
            limit.Battle_rank_lower == limit.Battle_rank_upper
                ? Words.Of(world, Texts.Onl.RankN, limit.Battle_rank_lower)
                : Words.Of(world, Texts.Onl.RanksFromTo, limit.Battle_rank_lower, limit.Battle_rank_upper),
        ];
        // The same number reads as a fixed level when all are made equal, and as an upper bound
        // otherwise.
        if (limit.Level_limit != None)
            lines.Add(Words.Of(world, isSync ? Texts.Onl.AllAtLevel : Texts.Onl.UpToLevel, Numbers.Grouped(limit.Level_limit)));
        if (limit.Boost_board_limit != None)
            lines.Add(
                isSync
                    ? StoryFunction.Mine.GetClassName(limit.Boost_board_limit)
                    : Words.Of(world, Texts.Onl.UpToClass, StoryFunction.Mine.GetClassName(limit.Boost_board_limit))
            );
        // Stars have a line only under equal terms. Without the flag, Breakthrough_sync is ignored
        // even when it is set.
        if (isSync && limit.Breakthrough_sync != None)
            lines.Add(StarLine(world, limit.Breakthrough_sync));
        return string.Join('\n', lines);
    }

    /// <summary>A fighter as lists of rules name them.</summary>
    public static string NumberAndName(World world, int fighter) =>
        $"{NumberOf(fighter)} {Words.Of(world, Kind.CHARACTER_NAME, fighter)}".Trim();

    /// <summary>
    /// A fighter without master data or card number gives an empty string. NumberAndName then trims
    /// the space that would be left before the name.
    /// </summary>
    public static string NumberOf(int fighter) => Master.character_property_master.GetData(fighter)?.character_card_number ?? "";

    /// <summary>
    /// Ranks up to PLENTY_ABLE_RANK are put in words with their number. Higher ones get a star sign
    /// and the text from GetRankString.
    /// </summary>
    private static string StarLine(World world, int rank) =>
        rank <= PlentyFunction.PLENTY_ABLE_RANK ? Words.Of(world, Texts.Cha.AsksRank, rank) : $"★{PlentyFunction.GetRankString(rank)}";
}

/// <summary>The places in which dialogs show such terms.</summary>
public sealed record TermsParts(Text Top, (SceneObject Title, Text TitleText, Text Content)[] Slots)
{
    /// <summary>
    /// Number of places made once by Make. CreateSync can fill all three. A block beyond the last
    /// place would not be shown, so a fourth kind of term needs a higher number here.
    /// </summary>
    private const int MostContents = 3;

    /// <summary>
    /// Dialogs spread these into their layout, so the order here is the order on the page: each
    /// title directly above its content.
    /// </summary>
    public Element[] Elements => [Top, .. Slots.SelectMany(static slot => new Element[] { slot.Title, slot.Content })];

    public static TermsParts Make(UiKit ui) =>
        new(
            ui.Paragraph("", BoxDialogs.Inner),
            [
                .. Enumerable
                    .Range(0, MostContents)
                    .Select(_ =>
                    {
                        var title = ui.Label("", Style.Cell, Tint.LimeText, BoxDialogs.Inner);
                        return (title.Owner, (Text)title, (Text)ui.Paragraph("", BoxDialogs.Inner));
                    }),
            ]
        );

    public void Show(CustomSettingData? data)
    {
        // Null data fails the pattern just as an empty opening line does, and the line then takes
        // no place.
        Top.Owner.Active = data is { topText: not "" };
        Top.Content = data?.topText ?? "";
        foreach (var (place, (title, titleText, content)) in Slots.Index())
        {
            // A place beyond the last block gets null. Its title and content are hidden and
            // emptied, so words from an earlier showing don't stay behind.
            var shown = data?.contents.ElementAtOrDefault(place);
            title.Active = content.Owner.Active = shown != null;
            (titleText.Content, content.Content) = (shown?.titleText ?? "", shown?.contentText ?? "");
        }
    }
}

/// <summary>Shows the special terms of a battle and asks whether to go on.</summary>
public sealed class OnlineBattleAbilityRestrictionDialog(BoxFrame frame) : BoxDialog(frame)
{
    private CustomSettingData? data;
    private TextId going = Texts.Onl.Fight;

    public required TermsParts terms { get; init; }
    public required CheckBoxExpansion check { get; init; }
    public required Text yesText { get; init; }
    public bool isYes { get; private set; }
    public bool isCheck => check.Checked;

    [Screen("OnlineBattleAbilityRestrictionDialog")]
    private static SceneObject View(UiKit ui)
    {
        OnlineBattleAbilityRestrictionDialog dialog = null!;
        var (terms, check) = (TermsParts.Make(ui), ui.Check(Texts.Onl.DontShowAgain, color: Tint.Text));
        var (no, yes) = (ui.CancelButton(), ui.Button("", out var yesText, width: 400, height: 112));
        // Only notes the answer. The caller reads isYes afterwards, and it stays false when the
        // dialog ends in another way.
        yes.onClick += () => dialog.isYes = true;
        return ui.Box(
            Texts.Onl.Rules,
            frame =>
                dialog = new OnlineBattleAbilityRestrictionDialog(frame)
                {
                    terms = terms,
                    check = check,
                    yesText = yesText,
                    buttons = [no, yes],
                },
            [.. terms.Elements, check, ui.Answers(no, yes)]
        );
    }

    /// <param name="going">What happens after a yes.</param>
    public void Setting(CustomSettingData data, TextId going) => (this.data, this.going) = (data, going);

    protected override void Show()
    {
        // Answer and check mark start afresh at each showing, so the caller has to read both
        // before the dialog is shown again.
        isYes = false;
        yesText.Content = Words.Of(World, going);
        check.SetupCheckBox(false);
        terms.Show(data);
    }
}

/// <summary>The limits of this season: what is made equal, and what is lowered.</summary>
public sealed class OnlineBattleNotesDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>How battles go, for seasons without limits.</summary>
    public required Text dateText { get; init; }
    public required TermsParts terms { get; init; }

    [Screen("OnlineBattleNotesDialog")]
    private static SceneObject View(UiKit ui)
    {
        var (terms, close) = (TermsParts.Make(ui), ui.CloseButton());
        var dates = ui.Label("", Style.Caption, Tint.Soft, BoxDialogs.Inner);
        dates.Overflow = Overflow.Fit;
        return ui.Box(
            Texts.Onl.Rules,
            frame => new OnlineBattleNotesDialog(frame)
            {
                dateText = dates,
                terms = terms,
                buttons = [close],
            },
            [dates, .. terms.Elements, close]
        );
    }

    /// <summary>
    /// Picks the dialog by the season: with at least one limit the terms open, and with none the
    /// general match rules do.
    /// </summary>
    public static SceneRequest Open(SceneRoot root) =>
        Player.Rating.SyncParam.battleLimits.Count > 0
            ? root.Open<OnlineBattleNotesDialog>()
            : root.Open<CommonTextScrollDialog>(static dialog => dialog.Setting(Texts.Onl.HowItGoesTitle, Texts.Onl.MatchRules));

    protected override void Show()
    {
        var limits = Player.Rating.SyncParam.battleLimits;
        // The period comes from the first limit alone and stands for the whole list. Without
        // limits the line is empty.
        dateText.Content = limits is [var first, ..] ? VersusTimes.Period(World, first.Begin_date, first.End_date) : "";
        terms.Show(
            new([
                .. Section(Texts.Onl.SameTerms, limits.Where(static limit => limit.Sync_flag != 0)),
                .. Section(Texts.Onl.Limits, limits.Where(static limit => limit.Sync_flag == 0)),
            ])
        );
    }

    /// <summary>
    /// Makes one block from all limits of a kind, with a blank line between them. No limits join to
    /// an empty string, which gives no block and so no lonely title.
    /// </summary>
    private IEnumerable<CustomSettingData.ContentData> Section(TextId title, IEnumerable<BattleLimit> limits)
    {
        var lines = string.Join("\n\n", limits.Select(limit => CustomSettingData.Describe(World, limit)));
        return lines == "" ? [] : [new(Words.Of(World, title), lines)];
    }
}

/// <summary>The cup's rules: who stays at home, or what is made equal.</summary>
public sealed class OnlineTournamentRuleDialog(BoxFrame frame) : BoxDialog(frame)
{
    private CustomSettingData? custom;
    private List<int> fighters = [];
    private string title = "";

    public required TermsParts terms { get; init; }
    public required ThingList<object> characterIconScrollList { get; init; }

    [Screen("OnlineTournamentRuleDialog")]
    private static SceneObject View(UiKit ui)
    {
        var (terms, close) = (TermsParts.Make(ui), ui.CloseButton());
        // The rows hold boxed ints, and unboxing works only to the exact type. Show therefore has
        // to box the ids as int.
        var list = ui.Rows<object>(
            (id, row) =>
                row.Show(Words.Of(ui.World, Kind.CHARACTER_NAME, (int)id))
                    .Note(CustomSettingData.NumberOf((int)id))
                    .Picture(icon => icon.ShowFace((int)id)),
            height: 150,
            width: BoxDialogs.Inner - 56
        );
        return ui.Box(
            Texts.Onl.Rules,
            frame => new OnlineTournamentRuleDialog(frame)
            {
                terms = terms,
                characterIconScrollList = list,
                buttons = [close],
            },
            [.. terms.Elements, list, close]
        );
    }

    /// <summary>
    /// Clearing custom is what chooses the list of fighters, as Show looks at nothing else to
    /// decide between list and terms.
    /// </summary>
    public void SettingCharacterList(string title, List<int> fighters) => (this.title, this.fighters, custom) = (title, fighters, null);

    /// <summary>
    /// Leaves the fighters as they were. They do no harm, because the list is hidden while custom
    /// is set.
    /// </summary>
    public void SettingCustom(string title, CustomSettingData data) => (this.title, custom) = (title, data);

    protected override void Show()
    {
        // An empty title keeps the heading that the dialog already has.
        if (title != "")
            Title = title;
        terms.Show(custom);
        characterIconScrollList.Owner.Active = custom == null;
        characterIconScrollList.Show(fighters.Select(static id => (object)id), "");
    }
}
