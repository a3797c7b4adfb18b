/*
 * Keeps texts in a dictionary from kind to LanguageData, which in turn finds them by id. A lookup
 * runs from Text through GetData to GetInfo and ends in a readable placeholder instead of null or
 * an exception. Fill is separate from the lookup: it puts values into a text that was already
 * fetched. Write and Read are a pair and must keep the same order of fields. When texts meet,
 * those already present win, both in AddData and in AddMissing.
 */
using System.Globalization;
using System.Text;

namespace Vortan.Rules.Master;

/// <summary>The texts of one language, by kind and id. Masters hold ids; the code that shows a column knows the kind.</summary>
public sealed class LanguageMasterData
{
    /// <summary>The numbers are stored: add new kinds at the end only.</summary>
    public enum Kind
    {
        /// <summary>
        /// Members have no explicit numbers, so the position counts: None is 0, ADV 1, BTL 2.
        /// Taking one out would shift those after it, and stored texts would be read back under a
        /// neighbouring kind. The spelling matters as well, because LanguageData.name shows it in
        /// placeholders.
        /// </summary>
        None,
        ADV,
        BTL,
        CHA,
        CHARACTER_NAME,
        CHARACTER_STATNAME,
        COM,
        CUS,
        EXC,
        FRL,
        GAS,
        HOM,
        ITEM_SOUL_DETAIL,
        ITEM_SOUL_NAME,
        ITEM_TRAIN_DETAIL,
        ITEM_TRAIN_NAME,
        ITEM_ZPOWER_DETAIL,
        ITEM_ZPOWER_NAME,
        ITL,
        MIS,
        NO_NAME,
        ONL,
        OPT,
        PLS,
        PRB,
        SHP,
        SLB,
        STR,
        TIT,
        TRA,
        ITEM_ACC_DETAIL,
        ITEM_ACC_NAME,
        ITEM_COSTUME_DETAIL,
        ITEM_COSTUME_NAME,
        CHALLENGE_NAME,
        STORY_EPISODE_NAME,
        STORY_GROUP_NAME,
        TRAIN_SPOT_NAME,
        GASHA_PACK_DETAIL,
        GASHA_SERIES_NAME,
        ABILITY_DETAIL,
        ABILITY_NAME,
        EFFECT_DETAIL,
        EFFECT_NAME,
        ITEM_EQUIPMENT_DETAIL,
        ITEM_EQUIPMENT_NAME,
        CHARACTER_GROUPNAME,
        ADV_DETAIL,
        ADV_LINE_NAME,
        ADV_PLACE_NAME,
        ADV_TYPE_NAME,
        ARTS_DETAIL,
        ARTS_NAME,
        ARTSCARD_DETAIL,
        ARTSCARD_NAME,
        ELEMENT_NAME,
        EVENT_BUFF_NAME,
        ITEM_GASTICKET_DETAIL,
        ITEM_GASTICKET_NAME,
        ITEM_MEDAL_DETAIL,
        ITEM_MEDAL_NAME,
        LOGINBONUS_DETAIL,
        LOGINBONUS_NAME,
        MISSION_CONDITION,
        SEASON_NAME,
        SHOP_ITEM_DETAIL,
        SHOP_ITEM_NAME,
        HELP_DETAIL,
        HELP_NAME,
        HELP_TYPE_NAME,
        ITEM_WO_DETAIL,
        ITEM_WO_NAME,
        TIPS,
        TUTORIAL_DETAIL,
        TUTORIAL_NAME,
        MISSION_SET_NAME,
        STORY_CHARACTER_NAME,
        ADV_CATEGORY_NAME,
        ERR,
        STG,
        ITEM_GENERAL_DETAIL,
        ITEM_GENERAL_NAME,
        INF,
        TRL,
        ITEM_SKIPTICKET_DETAIL,
        ITEM_SKIPTICKET_NAME,
        TRAIN_SPOT_DETAIL,
        GAME_MODE_NAME,
        GASHA_SERIES_DISCLAIME,
        BANNER_DETAIL,
        RANKER,
        ITEM_ENERGY_DETAIL,
        ITEM_ENERGY_NAME,
        GASHA_BALLOON,
        MOVIE_MINI_TYPE_NAME,
        MOVIE_TYPE_NAME,
        RISING,
        ALERT_NAME,
        TOURNAMENT_DETAIL,
        TOURNAMENT_NAME,
        MESSAGE_CONTENT,
        TOTAL_BATTLE,
        TOTAL,
        ITEM_TOURNAMENT_TICKET_DETAIL,
        ITEM_TOURNAMENT_TICKET_NAME,
        MESSAGE_CATEGORY,
        ITEM_MESSAGE_DETAIL,
        ITEM_MESSAGE_NAME,
        ITEM_TITLE_DETAIL,
        ITEM_TITLE_NAME,
        ITEM_BLUEPRINT_NAME,
        SYE,
        ITEM_BLUEPRINT_DETAIL,
        ITEM_PIECE_DETAIL,
        ITEM_PIECE_NAME,
        ITEM_TITLE_CATEGORY,
        MISSION_DETAIL,
        MISSION_CATEGORY_NAME,
        RECOMMEND_DETAIL,
        WO_WISH,
        ITEM_MULTI_ZPOWER_DETAIL,
        ITEM_MULTI_ZPOWER_NAME,
        ITEM_AWAKEN_ZPOWER_DETAIL,
        ITEM_AWAKEN_ZPOWER_NAME,
        DOP,
        DOP_EPISODE_NAME,
        IMZ,
        CARGO_ICON_CATEGORY,
        CARGO_LOG_CATEGORY,
        CARGO_LOG_TEXT,
        CARGO_SEASON_NAME,
        CARGO_TIER,
        CARGO,
        PRIME_NAME,
        PRM,
        PRM_DETAIL,
        INV,
        ITEM_ENERGYTUNK_DETAIL,
        ITEM_ENERGYTUNK_NAME,
        MEDAL_GROUP_NAME,
        TAB_NAME,
        BPG,
        REM,
        ITEM_KEY_DETAIL,
        ITEM_KEY_NAME,
        RECMND_DETAIL,
        RECMND_NAME,
        EVTC,
        Next_Message,
        REM_DETAIL,
        REM_NAME,
    }

    private readonly Dictionary<Kind, LanguageData> dataList = [];

    /// <summary>Texts that the program itself brings along; they serve <see cref="Kind.TIT"/> and <see cref="Kind.COM"/> until <see cref="isLocalizeDataInitialize"/>.</summary>
    public LanguageMasterData? LocalLangage { get; set; }
    /// <summary>
    /// Starts as true, so LocalLangage is ignored unless someone sets this to false.
    /// </summary>
    public bool isLocalizeDataInitialize { get; set; } = true;

    public IEnumerable<Kind> Kinds => dataList.Keys;

    /// <summary>Texts of a kind. An unknown kind has none, and each of its ids reads as a visible placeholder.</summary>
    public LanguageData GetData(Kind kind)
    {
        // The "or" belongs to the pattern, so this reads as "not initialized, and kind is TIT or
        // COM". Without a LocalLangage the result is an empty LanguageData, even if dataList
        // already holds that kind.
        if (!isLocalizeDataInitialize && kind is Kind.TIT or Kind.COM)
            return LocalLangage?.GetData(kind) ?? new LanguageData(kind);
        // The empty LanguageData is not stored, so asking for an unknown kind neither adds to
        // Kinds nor blocks a later AddData.
        return dataList.TryGetValue(kind, out var data) ? data : new LanguageData(kind);
    }

    public string Text(Kind kind, int id) => GetData(kind).GetInfo(id).text;

    public string Text(TextId text) => Text(text.Kind, text.Id);

    /// <summary>
    /// Puts values into a text. Placeholders that have no value stay as they are, and so do braces in a value: names may hold them.
    /// <code>Fill("{0} {0|day|days}", [1]) == "1 day"</code>
    /// </summary>
    public static string Fill(string text, ReadOnlySpan<object> values)
    {
        var filled = new StringBuilder();
        var done = 0;
        // Each round copies the plain text before the next brace and then moves done past what it
        // has handled; the rest without a brace is appended at the end.
        while (text.IndexOf('{', done) is >= 0 and var start)
        {
            filled.Append(text, done, start - done);
            // The index is what stands between the brace and the first cut. NumberStyles.None
            // takes digits only, so "{-1}" and "{ 0}" stay as text and i cannot be negative.
            if (
                CutsOf(text, start) is not { } cuts
                || !int.TryParse(text.AsSpan(start + 1, cuts[0] - start - 1), NumberStyles.None, CultureInfo.InvariantCulture, out var i)
                || i >= values.Length
            )
            {
                // Only the brace is copied and the search goes on right behind it, so a
                // placeholder inside an unknown one is still filled: "{x{0}}" with 5 gives "{x5}".
                filled.Append('{');
                done = start + 1;
                continue;
            }
            // The singular is chosen by comparing this string with "1". In "{0|day|days}" the cuts
            // are 2, 6 and 11: "1" takes the part from 3 to 6, "day", and other values take the
            // last part, from 7 to 11, "days". With a single part, both cases take that one.
            var value = Convert.ToString(values[i], CultureInfo.InvariantCulture) ?? "";
            if (cuts.Count == 1)
                filled.Append(value);
            else
                filled.Append(Fill(value == "1" ? text[(cuts[0] + 1)..cuts[1]] : text[(cuts[^2] + 1)..cuts[^1]], values));
            done = cuts[^1] + 1;
        }
        return filled.Append(text, done, text.Length - done).ToString();
    }

    /// <summary>Where the parts of a placeholder end: at each bar and at its closing brace. The words in it may hold placeholders, too.</summary>
    private static List<int>? CutsOf(string text, int start)
    {
        // The character at start is the opening brace, so depth is 1 after the first step and
        // returns to 0 at the matching brace.
        var (cuts, depth) = (new List<int>(), 0);
        for (var at = start; at < text.Length; at++)
        {
            if (text[at] == '{')
                depth++;
            else if (text[at] == '}')
                depth--;
            // Bars count at depth 1 only. In "{0|a {1|b|c}|d}" those of the inner placeholder are
            // skipped here and handled when Fill calls itself on the chosen words.
            if (depth == 0 || depth == 1 && text[at] == '|')
                cuts.Add(at);
            if (depth == 0)
                return cuts;
        }
        // The brace is never closed; Fill then keeps it as plain text.
        return null;
    }

    /// <summary>The first data of a kind stays.</summary>
    public void AddData(LanguageData data) => dataList.TryAdd(data.kind, data);

    /// <summary>Takes over the texts that this one lacks.</summary>
    public void AddMissing(LanguageMasterData other)
    {
        foreach (var data in other.dataList.Values)
        {
            // Own texts come first and DistinctBy keeps the first of each id: own ids 1 and 2 with
            // other ids 2 and 3 give 1 and 2 from here and 3 from the other. An own text that is
            // empty still counts as present.
            var own = dataList.GetValueOrDefault(data.kind)?.info ?? [];
            // A new LanguageData is needed because its index by id is built once, at construction.
            dataList[data.kind] = new LanguageData(data.kind, [.. own.Concat(data.info).DistinctBy(static text => text.id)]);
        }
    }

    public void Clear() => dataList.Clear();

    public void Write(Stream stream)
    {
        // The caller keeps ownership of the stream, which stays open behind the last text.
        using var to = new BinaryWriter(stream, System.Text.Encoding.UTF8, leaveOpen: true);
        to.Write(dataList.Count);
        // Sorted by kind, so the order in which kinds were added does not change the bytes.
        foreach (var data in dataList.Values.OrderBy(d => d.kind))
        {
            to.Write((int)data.kind);
            to.Write(data.info.Count);
            foreach (var info in data.info)
            {
                to.Write(info.id);
                to.Write(info.text);
            }
        }
    }

    /// <exception cref="InvalidDataException"/>
    public static LanguageMasterData Read(Stream stream)
    {
        using var from = new BinaryReader(stream, System.Text.Encoding.UTF8, leaveOpen: true);
        var language = new LanguageMasterData();
        try
        {
            // Counts down, so a count of zero or less reads nothing.
            for (var kinds = from.ReadInt32(); kinds > 0; kinds--)
            {
                var kind = (Kind)from.ReadInt32();
                var info = new List<LanguageInfo>();
                // Arguments are evaluated from left to right, so the id is read before the text,
                // as Write puts them.
                for (var count = from.ReadInt32(); count > 0; count--)
                    info.Add(new LanguageInfo(from.ReadInt32(), from.ReadString()));
                language.AddData(new LanguageData(kind, info));
            }
        }
        catch (Exception error) when (error is EndOfStreamException or FormatException or ArgumentException)
        {
            // Cut off or malformed data surfaces as one exception type, and the partly filled
            // object is not returned.
            throw new InvalidDataException("The texts are damaged.", error);
        }
        return language;
    }
}

/// <summary>
/// The default id of -1 marks the placeholders that LanguageData.GetInfo makes, so the id that was
/// asked for appears in their text only.
/// </summary>
public sealed record LanguageInfo(int id = -1, string text = "")
{
    public override string ToString() => $"Id={id}, Text={text}";
}

/// <summary>
/// The texts of one kind, in their order and by id. The index is made at construction, so a later
/// change to the list passed in would show in info but not in GetInfo.
/// </summary>
public sealed class LanguageData(LanguageMasterData.Kind kind, IReadOnlyList<LanguageInfo>? texts = null)
{
    /// <summary>
    /// ToDictionary throws on a repeated id, so the first text of each id is picked beforehand.
    /// Repeated ones stay in info and are written with it.
    /// </summary>
    private readonly Dictionary<int, LanguageInfo> byId = (texts ?? []).DistinctBy(t => t.id).ToDictionary(t => t.id);

    public LanguageMasterData.Kind kind { get; } = kind;
    public IReadOnlyList<LanguageInfo> info { get; } = texts ?? [];
    /// <summary>
    /// Turns CHARACTER_NAME into "CHARACTER-NAME", so a missing text 5 of that kind reads
    /// "CHARACTER-NAME:5".
    /// </summary>
    public string name => kind.ToString().Replace('_', '-');

    /// <summary>Never nothing: a missing text reads as its kind and id, and as its id alone where <paramref name="isMainThread"/> is false.</summary>
    public LanguageInfo GetInfo(int id, bool isMainThread = true)
    {
        // These names are empty on purpose for some fighters.
        var mayBeEmpty = kind == LanguageMasterData.Kind.CHARACTER_STATNAME;
        // An empty text counts as missing, except for the one kind that may be empty.
        if (byId.TryGetValue(id, out var found) && (found.text != "" || mayBeEmpty))
            return found;
        return new LanguageInfo(
            text: !isMainThread ? $"{id}"
            : mayBeEmpty ? ""
            : $"{name}:{id}"
        );
    }
}
