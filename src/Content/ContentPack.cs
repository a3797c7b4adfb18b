using Vortan.Content.Battle;
using Vortan.Content.Pictures;
using Vortan.Content.World;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Rules.Master;
using Vortan.Sound;

namespace Vortan.Content;

/// <summary>Everything that the game downloads, made from declarations. The same program makes the same bytes.</summary>
public sealed class ContentPack
{
    private readonly Lazy<OriginalMasterData> master = new(CreateMaster);

    public OriginalMasterData Master => master.Value;

    /// <summary>Painted when asked for.</summary>
    public PictureBook Pictures => field ??= new PictureBook(Master);

    /// <summary>Cue sheets by name, made when asked for.</summary>
    public static IReadOnlyDictionary<string, Func<CueSheet>> CueSheets => Voices.Sheets;

    public static TextBook Book { get; } = new(typeof(ContentPack).Assembly);

    /// <summary>The texts of one language, with all kinds. Those of abilities follow from what these do, those of titles' missions from the titles.</summary>
    public static LanguageMasterData Texts(LanguageKind language)
    {
        var (written, texts) = (Book.Texts(language), new LanguageMasterData());
        foreach (var kind in written.Kinds)
            texts.AddData(
                new LanguageData(
                    kind,
                    [.. written.GetData(kind).info, .. AbilityBook.Texts(kind, language), .. Missions.Texts(kind, written)]
                )
            );
        return texts;
    }

    private static OriginalMasterData CreateMaster()
    {
        var master = new OriginalMasterData();
        WorldSettings.AddTo(master);
        Items.AddTo(master);
        Abilities.AddTo(master);
        Equipment.AddTo(master);
        FighterTables.AddTo(master);
        Growth.AddTo(master);
        Voices.AddTo(master);
        Stories.AddTo(master);
        Unlocks.AddTo(master);
        Draws.AddTo(master);
        Missions.AddTo(master);
        TeamTasks.AddTo(master);
        Errands.AddTo(master);
        Offers.AddTo(master);
        Tailwinds.AddTo(master);
        Notices.AddTo(master);
        Company.AddTo(master);
        Offers.WaysToGet(master);
        Movies.AddTo(master);
        Favours.AddTo(master);
        Versus.AddTo(master);
        return master;
    }
}
