/*
 * Carries an account's stored flags from version 1 or 2 up to 3, talking to the server in
 * coroutine steps. ExecuteConvert finds the version, runs FromSingleKeys below 2, then SplitModes,
 * and at the end loads both flag texts into Player.Tutorial. Answers gather in a Stored, whose
 * HasGaps must be checked before each round of writing. In both conversions the version is written
 * after the flags, so a run that breaks off in between is repeated from the same version.
 */
using System.Globalization;
using Vortan.Api;
using TUTORIAL_STEP_TYPE = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;
using UNLOCK_TYPE = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Tutorial;

/// <summary>
/// Brings what an old account knows of tutorials and game modes into the present form, once. First there was a key for each
/// tutorial, then two texts of 100 flags, and then events and versus got several modes each.
/// </summary>
public static class GameModeConverter
{
    /// <summary>
    /// The formats pad the number to three digits, so step 7 is looked up as tutorial_007.
    /// </summary>
    private const string GAMEMODE_UNLOCK_KEY = "gamemode_unlock",
        GAMEMODE_UNLOCK_FORMAT_KEY = "gamemode_unlock_{0:000}",
        TUTORIAL_FORMAT_KEY = "tutorial_{0:000}";
    private const string VersionKey = UserData.TutorialData.GAMEMODE_CONVERT_VERSION_KEY,
        StepsKey = UserData.TutorialData.TUTORIAL_END_KEY,
        ModesKey = UserData.TutorialData.GAMEMODE_INTRODUCTION_END_KEY;
    /// <summary>
    /// Both ends of the range of extra modes count: 14 to 21 are eight keys.
    /// </summary>
    private const int CONVERT_TUTORIAL_STEP_TYPE_END = 42,
        EXTRA_GAMEMODE_ID_START = 14,
        EXTRA_GAMEMODE_ID_END = 21,
        KeysAtOnce = 10,
        CurrentVersion = 3;

    /// <summary>
    /// Serves both as the length of a flag text and as the filling for one that is too short.
    /// </summary>
    private static readonly string noFlags = new('0', UserData.TutorialData.KVS_ALLOW_LENGTH);

    /// <summary>What the server has, as far as it was read. Writing after a gap would wipe flags that weren't read.</summary>
    private sealed class Stored : Dictionary<string, string>
    {
        public bool HasGaps { get; set; }
    }

    /// <summary>Without all answers nothing is written, and the next start tries again.</summary>
    public static IEnumerator ExecuteConvert()
    {
        var stored = new Stored();
        yield return Read([VersionKey], stored);
        // A missing version alone doesn't tell an old account from a new one; the older unlock key
        // decides between 1 and 3.
        if (!stored.ContainsKey(VersionKey))
            yield return Read([GAMEMODE_UNLOCK_KEY], stored);
        // An account with neither key began with the present form.
        var version = Number(stored, VersionKey) ?? (stored.ContainsKey(GAMEMODE_UNLOCK_KEY) ? 1 : CurrentVersion);
        // Gaps must stop it here too, since an unanswered request looks just like a missing key.
        if (version >= CurrentVersion || stored.HasGaps)
            yield break;

        if (version < 2)
            yield return FromSingleKeys(stored);
        // After a gap the single keys were not converted. Going on would store version 3, and they
        // would not be looked at again.
        if (!stored.HasGaps)
            yield return SplitModes();
        yield return Server.GetValue(
            new GetValueRequest(0, [new String30(ModesKey), new String30(StepsKey)]),
            answer => Player.Tutorial.UpdateTutorialAndGameModeUnlockKVSList(answer.EntryList)
        );
    }

    /// <summary>
    /// Turns version 1 into 2. It reads all keys before the first write and leaves the old ones as
    /// they are, so a repeat finds the same input.
    /// </summary>
    private static IEnumerator FromSingleKeys(Stored stored)
    {
        var tutorials = Enumerable.Range(1, CONVERT_TUTORIAL_STEP_TYPE_END).Select(static step => Key(TUTORIAL_FORMAT_KEY, step)).ToArray();
        // 42 keys make five requests, the last with two keys.
        foreach (var some in tutorials.Chunk(KeysAtOnce))
            yield return Read(some, stored);
        yield return Read(
            [
                .. Enumerable
                    .Range(EXTRA_GAMEMODE_ID_START, EXTRA_GAMEMODE_ID_END - EXTRA_GAMEMODE_ID_START + 1)
                    .Select(static mode => Key(GAMEMODE_UNLOCK_FORMAT_KEY, mode)),
            ],
            stored
        );
        if (stored.HasGaps)
            yield break;

        bool IsSet(string format, int number) => stored.GetValueOrDefault(Key(format, number)) == "1";
        yield return Write(StepsKey, Flags(step => step <= CONVERT_TUTORIAL_STEP_TYPE_END && IsSet(TUTORIAL_FORMAT_KEY, step)));

        // Without a readable number here the text of modes is left unwritten, while steps and
        // version are still stored.
        if (Number(stored, GAMEMODE_UNLOCK_KEY) is { } reached)
        {
            var rows = Master.game_mode_unlock_master;
            // The old key names one mode reached, and modes below 14 count as open up to its place
            // in the sort order, not by their ids. With a mark of 50, a story mode sorted at 40 is
            // open and one at 60 is not. From 14 on each has its own key.
            var mark = rows.GetData(reached)?.sort_param ?? 0;
            yield return Write(
                ModesKey,
                Flags(mode =>
                    (UNLOCK_TYPE)mode switch
                    {
                        UNLOCK_TYPE.PLENTY or UNLOCK_TYPE.CARGO => IsSet(GAMEMODE_UNLOCK_FORMAT_KEY, mode),
                        UNLOCK_TYPE.SOUL_BOOST => IsSet(TUTORIAL_FORMAT_KEY, (int)TUTORIAL_STEP_TYPE.SOUL_BOOST_PANEL)
                            && IsSet(TUTORIAL_FORMAT_KEY, (int)TUTORIAL_STEP_TYPE.SOUL_BOOST_CLASS_UP),
                        _ => rows.GetData(mode) is { unlock_condition: (short)UserData.TutorialData.UNLOCK_CONDITION.STORY } row
                            && (mode < EXTRA_GAMEMODE_ID_START ? mark >= row.sort_param : IsSet(GAMEMODE_UNLOCK_FORMAT_KEY, mode)),
                    }
                )
            );
        }
        yield return Write(VersionKey, "2");
    }

    private static IEnumerator SplitModes()
    {
        // Reads afresh, because FromSingleKeys may just have written these texts and its own
        // Stored doesn't hold them.
        var stored = new Stored();
        yield return Read([ModesKey, StepsKey], stored);
        if (stored.HasGaps)
            yield break;
        // Brings a text to full length, so that each flag can be reached by its number: "01" keeps
        // its two flags and gets zeros behind, a missing text becomes all zeros.
        char[] FlagsOf(string key) => (stored.GetValueOrDefault(key, "") + noFlags)[..noFlags.Length].ToCharArray();
        var (modes, steps) = (FlagsOf(ModesKey), FlagsOf(StepsKey));
        // Flags are only ever added here, and the old one stays set, so running this twice gives
        // the same texts.
        if (modes[(int)UNLOCK_TYPE.LEGACY_EVENT_STORY] == '1')
        {
            Set(
                modes,
                UNLOCK_TYPE.EVENT_STORY_BONUS,
                UNLOCK_TYPE.EVENT_STORY_CHALLENGE,
                UNLOCK_TYPE.EVENT_STORY_ORIGINAL,
                UNLOCK_TYPE.EVENT_STORY_SPECIAL
            );
            Set(
                steps,
                TUTORIAL_STEP_TYPE.EVENT_STORY_BONUS,
                TUTORIAL_STEP_TYPE.EVENT_STORY_CHALLENGE,
                TUTORIAL_STEP_TYPE.EVENT_STORY_ORIGINAL,
                TUTORIAL_STEP_TYPE.EVENT_STORY_HOWTOPLAY,
                TUTORIAL_STEP_TYPE.EVENT_STORY_SPECIAL
            );
        }
        if (modes[(int)UNLOCK_TYPE.PVP] == '1')
            Set(modes, UNLOCK_TYPE.PVP_BATTLE, UNLOCK_TYPE.PVP_RATING_MATCH);
        // Depends on the step alone, whether or not the versus mode is open.
        if (steps[(int)TUTORIAL_STEP_TYPE.RATING1] == '1')
            Set(steps, TUTORIAL_STEP_TYPE.PVP_RAREMEDAL);
        yield return Write(ModesKey, new string(modes));
        yield return Write(StepsKey, new string(steps));
        yield return Write(VersionKey, $"{CurrentVersion}");
    }

    /// <summary>
    /// Changes the array in place. A generic enum can't be cast to int directly, hence the
    /// conversion.
    /// </summary>
    private static void Set<T>(char[] flags, params ReadOnlySpan<T> places)
        where T : struct, Enum
    {
        foreach (var place in places)
            flags[Convert.ToInt32(place, CultureInfo.InvariantCulture)] = '1';
    }

    /// <summary>
    /// The position in the text is the number of the step or mode. Place 0 stays '0', as numbers
    /// begin at 1: with only 2 set, the text begins "0010".
    /// </summary>
    private static string Flags(Func<int, bool> isSet) =>
        string.Concat(Enumerable.Range(0, noFlags.Length).Select(place => place > 0 && isSet(place) ? '1' : '0'));

    private static string Key(string format, int number) => string.Format(CultureInfo.InvariantCulture, format, number);

    /// <summary>
    /// Null for a missing key as well as for text that is no number; "0" is a number.
    /// </summary>
    private static int? Number(Dictionary<string, string> stored, string key) =>
        int.TryParse(stored.GetValueOrDefault(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : null;

    /// <summary>Adds what the server has under these keys. Empty values count as none.</summary>
    private static IEnumerator Read(string[] keys, Stored stored)
    {
        // Set only by the answer, which tells a request that failed from one that found no
        // entries.
        var isRead = false;
        yield return Server.GetValue(
            new GetValueRequest(0, [.. keys.Select(static key => new String30(key))]),
            answer =>
            {
                isRead = true;
                foreach (var entry in answer.EntryList)
                    if (entry.Value.ToString() is { Length: > 0 } value)
                        stored[entry.Keyname.ToString()] = value;
            }
        );
        // One failed request marks the whole collection, and later successes don't clear it.
        stored.HasGaps |= !isRead;
    }

    private static IEnumerator Write(string key, string value)
    {
        yield return Server.SetValue(new SetValueRequest(0, key, value));
    }
}
