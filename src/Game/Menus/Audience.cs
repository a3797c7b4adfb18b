/*
 * Decides whether a film or banner row is shown to this player: its system flag must not be 2, and
 * its flag for the language in the saved options must not be 0.
 */
namespace Vortan.Game.Menus;

/// <summary>Films and announcements are for some systems and languages only.</summary>
public static class Audience
{
    private const int OtherSystem = 2;

    public static bool IsThisPlayer(movie_content_master.Data row) =>
        row.show_flag_os != OtherSystem
        && IsShown(row.show_flag_jp, row.show_flag_en, row.show_flag_fr, row.show_flag_ko, row.show_flag_zh, row.show_flag_de);

    public static bool IsThisPlayer(rectangle_banner_master.Data row) =>
        row.show_flag_os != OtherSystem
        && IsShown(row.show_flag_jp, row.show_flag_en, row.show_flag_fr, row.show_flag_ko, row.show_flag_zh, row.show_flag_de);

    /// <summary>
    /// A language without a flag of its own counts as 1, so the row is then shown.
    /// </summary>
    private static bool IsShown(int japanese, int english, int french, int korean, int chinese, int german) =>
        Saved.common.other.viewLanguage_ switch
        {
            LanguageKind.Japanese => japanese,
            LanguageKind.English => english,
            LanguageKind.French => french,
            LanguageKind.Korean => korean,
            LanguageKind.Chinese => chinese,
            LanguageKind.Deutschland => german,
            _ => 1,
        } != 0;
}
