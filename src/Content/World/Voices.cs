using Vortan.Content.Fighters;
using Vortan.Rules.Master;
using Vortan.Sound;

namespace Vortan.Content.World;

/// <summary>All cue sheets by name: music, places, the system's sounds, and each fighter's calls and blows.</summary>
public static class Voices
{
    private const string SystemVoice = "reed";
    private static readonly string[] people = [.. Cast.All.Select(static member => member.Name).Distinct()],
        rivals = ["Kesh", "Wren"],
        // They step in once in a battle, in their own way.
        rescuers = ["Bram", "Wherry"];

    /// <summary>Sheets are made when first asked for; they hold recipes, so that making one costs next to nothing.</summary>
    public static IReadOnlyDictionary<string, Func<CueSheet>> Sheets { get; } = Create();

    /// <summary>The calls of a fighter in battle.</summary>
    public static string Calls(string fighter) => $"btl_vc_{fighter.ToLowerInvariant()}";

    /// <summary>What fighters sound like when they strike, shoot, jump and walk, by their soles.</summary>
    public static string Effects(Tread tread) => tread == Tread.Leather ? "btl_se" : $"btl_se_{tread.ToString().ToLowerInvariant()}";

    /// <summary>A fighter's words on entering.</summary>
    internal static string Line(string fighter, string line) => $"{Calls(fighter)}_{line}";

    /// <summary>
    /// All fighters have words for the beginning, for taking over and for covering a friend, and others for fighters from the same home.
    /// Kesh and Wren know each other, too.
    /// </summary>
    public static void AddTo(OriginalMasterData master)
    {
        foreach (var member in Cast.All.Where(member => member == Cast.Get(member.Name)))
        {
            void Say(VoiceCategory category, string line, int home = -1, int fighter = -1) =>
                master.character_voice_correlation_master.data.Add(
                    new()
                    {
                        id = master.character_voice_correlation_master.Count + 1,
                        category = (short)category,
                        character_group_id = member.Id,
                        target_character_group_id = fighter,
                        voice_asset_name = Line(member.Name, line),
                        cond_element_id_a1 = -1,
                        cond_element_id_a2 = -1,
                        cond_element_id_a3 = -1,
                        cond_element_id_b1 = -1,
                        cond_element_id_b2 = -1,
                        cond_element_id_b3 = -1,
                        cond_element_id_c1 = -1,
                        cond_element_id_c2 = -1,
                        cond_element_id_c3 = -1,
                        target_cond_element_id_a1 = home,
                        target_cond_element_id_a2 = -1,
                        target_cond_element_id_a3 = -1,
                        target_cond_element_id_b1 = -1,
                        target_cond_element_id_b2 = -1,
                        target_cond_element_id_b3 = -1,
                        target_cond_element_id_c1 = -1,
                        target_cond_element_id_c2 = -1,
                        target_cond_element_id_c3 = -1,
                    }
                );

            Say(VoiceCategory.Intro, "intro");
            Say(VoiceCategory.Intro, "meet", home: (int)member.Home);
            if (Array.IndexOf(rivals, member.Name) is >= 0 and var rival)
                Say(VoiceCategory.Intro, "meet", fighter: Cast.Get(rivals[1 - rival]).Id);
            Say(VoiceCategory.Change, "change");
            Say(VoiceCategory.Change, "greet", home: (int)member.Home);
            Say(VoiceCategory.CoverChange, "cover");
            if (rescuers.Contains(member.Name))
                Say(VoiceCategory.ExtraCoverChange, "rescue");
        }
    }

    /// <summary>The numbers by which the battle knows them.</summary>
    private enum VoiceCategory
    {
        Change,
        Intro,
        CoverChange,
        ExtraCoverChange,
    }

    /// <summary>A few per cent up or down, so that no two people sound the same.</summary>
    private static (string Voice, double Pitch, double Size) TimbreOf(string fighter)
    {
        var index = Array.IndexOf(people, fighter);
        return (Person.Get(fighter).Voice, 1 + (index * 7 % 9 - 4) * .02, 1 + (index * 5 % 9 - 4) * .01);
    }

    private static Dictionary<string, Func<CueSheet>> Create()
    {
        var sheets = new Dictionary<string, Func<CueSheet>>
        {
            ["sys"] = CueSheets.System,
            ["btl_cmn"] = CueSheets.BattleCommon,
            ["sys_vc"] = () => CueSheets.SystemVoice("sys_vc", SystemVoice, Versus.Speakers.Select(TimbreOf)),
        };
        foreach (var tread in Enum.GetValues<Tread>())
            sheets.Add(Effects(tread), () => CueSheets.FighterEffects(Effects(tread), tread));
        foreach (var name in CueSheets.Music)
            sheets.Add(name, () => CueSheets.OfMusic(name));
        foreach (var name in CueSheets.Places)
            sheets.Add(name, () => CueSheets.OfPlace(name));
        foreach (var fighter in people)
        {
            var (kind, pitch, size) = TimbreOf(fighter);
            foreach (var line in new[] { "intro", "meet", "change", "greet", "cover", "rescue" })
                sheets.Add(Line(fighter, line), () => CueSheets.Line(Line(fighter, line), line, kind, pitch, size));
            sheets.Add(Calls(fighter), () => CueSheets.Voice(Calls(fighter), kind, pitch, size));
            var greeting = $"gacha_card_vc_{fighter.ToLowerInvariant()}";
            sheets.Add(greeting, () => CueSheets.Line(greeting, "greet", kind, pitch, size));
        }
        return sheets;
    }
}
