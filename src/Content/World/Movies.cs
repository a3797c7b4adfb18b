using System.Globalization;
using Vortan.Content.Battle;
using Vortan.Rules.Master;

namespace Vortan.Content.World;

/// <summary>Films to look at again: the opening one, and fighters who show what they can do.</summary>
internal static class Movies
{
    private const short Tales = 1,
        People = 3;

    /// <summary>A short fight that introduces a fighter, from one of the sheets for such fights.</summary>
    internal sealed record Introduction(string Fighter, string Opponent, short Stage, string Sheet)
    {
        public string Poster => $"movie_{Fighter.ToLowerInvariant()}";
    }

    /// <summary>
    /// Their draws are news: the film also opens by itself on the way home, once. It takes half a minute and can't be left there, so there are few.
    /// </summary>
    private static readonly Dictionary<string, (int Draw, short Type)> news = new()
    {
        ["Ione"] = (Draws.Harbour, New),
        ["Cicely"] = (Draws.Latecomers, Returns),
    };

    private const short New = 1,
        Returns = 2;

    /// <summary>They share a draw, and a film with two fights.</summary>
    internal const string PosterOfTwo = "movie_kesh_maro";

    /// <summary>Films written by hand.</summary>
    private static readonly Introduction[] first =
    [
        Meet("Ione", "Dax"),
        Meet("Kesh", "Tovi"),
        Meet("Maro", "Rook") with
        {
            Stage = 3,
        },
        Meet("Bram", "Brill"),
        Meet("Okka", "Sela"),
        Meet("Sabeth", "Vane"),
        Meet("Sumac", "Alder"),
    ];

    /// <summary>All fighters that can be drawn have one.</summary>
    public static IReadOnlyList<Introduction> Introductions { get; } =
    [
        .. first,
        .. Cast
            .Playable.Where(static member => member.IsDrawn && !first.Any(film => film.Fighter == member.Name))
            .Select(static member => Meet(member.Name, Beaten(member))),
    ];

    /// <summary>At home.</summary>
    private static Introduction Meet(string fighter, string opponent) =>
        new(
            fighter,
            opponent,
            Cast.Get(fighter).Home switch
            {
                Home.Harbour => 1,
                Home.Meadow => 2,
                Home.Quarry => 4,
                Home.Lantern => 5,
                Home.Frost => 6,
                _ => 7,
            },
            ShowFights.Meeting(Cast.Get(fighter))
        );

    /// <summary>An opponent with a weaker wind, used by as few other films as possible.</summary>
    private static string Beaten(CastMember member)
    {
        var weaker = Of(Cast.Beaten[member.Wind]);
        return weaker[Of(member.Wind).IndexOf(member) % weaker.Count].Name;

        static List<CastMember> Of(Wind wind) => [.. Cast.Playable.Where(one => one.Wind == wind)];
    }

    public static void AddTo(OriginalMasterData master)
    {
        foreach (var kind in new[] { Tales, People })
            master.movie_list_master.data.Add(
                new()
                {
                    id = kind,
                    movie_type_id = kind,
                    movie_type_name = kind,
                }
            );
        // The name of a scene stands where a film's address would.
        AddMovie(master, Tales, "OpeningMovieScene", "movie_opening", (Dates.Start, Dates.End));
        foreach (var (i, introduction) in Introductions.Index())
        {
            Add(master, (short)(i + 1), introduction);
            foreach (var period in PeriodsOf(i))
                AddMovie(master, People, $"HomeDirectionFlow_{i + 1}", introduction.Poster, period);
        }
        Introduction Of(string fighter) => Introductions.First(film => film.Fighter == fighter);
        // Far above the others, whose numbers players have seen.
        const short OfTwo = 1000;
        Add(master, OfTwo, Of("Kesh"), Of("Maro"));
        AddMovie(master, People, $"HomeDirectionFlow_{OfTwo}", PosterOfTwo, ("2027/01/04 00:00:00", Dates.End));
    }

    /// <summary>Each week another film is new again: its next period begins.</summary>
    private static IEnumerable<(string Begin, string End)> PeriodsOf(int film)
    {
        const int Week = 7,
            LastYear = 2031;
        var next = new DateTime(2026, 1, 5).AddDays(Week * film);
        yield return (Dates.Start, Date(next));
        for (var begin = next; begin.Year <= LastYear; begin = next)
        {
            next = begin.AddDays(Week * Introductions.Count);
            yield return (Date(begin), next.Year <= LastYear ? Date(next) : Dates.End);
        }

        static string Date(DateTime day) => day.ToString("yyyy/MM/dd HH:mm:ss", CultureInfo.InvariantCulture);
    }

    private static void AddMovie(OriginalMasterData master, short kind, string scene, string poster, (string Begin, string End) period) =>
        master.movie_content_master.data.Add(
            new()
            {
                movie_id = master.movie_content_master.data.Count + 1,
                movie_type_id = kind,
                movie_url = scene,
                rect_type = 1,
                show_flag_jp = 1,
                show_flag_en = 1,
                show_flag_fr = 1,
                show_flag_ko = 1,
                show_flag_zh = 1,
                show_flag_de = 1,
                banner_resource = poster,
                begin_date = period.Begin,
                end_date = period.End,
                cm_begin_date = Dates.Start,
                cm_end_date = Dates.End,
                // Home advertises none of them: new players have just seen the opening, and introductions open by themselves.
                rectangle_flag = 0,
            }
        );

    private static void Add(OriginalMasterData master, short id, Introduction introduction, Introduction? second = null)
    {
        const int Nothing = -1;
        const string Nobody = "none",
            Music = "bgm_btl_npc_boss_a";
        var isNow = news.TryGetValue(introduction.Fighter, out var draw) && second == null;
        master.battleprevieworder_master.data.Add(
            new()
            {
                battleprevieworder_master_id = id,
                sort_id = id,
                gasha_pack_id = isNow ? Draws.FirstPackOf(draw.Draw) : Nothing,
                gasha_creative_aseet_name = isNow ? $"gasha_{Draws.CreativeOf(draw.Draw)}" : Nobody,
                gasha_text_id = isNow ? draw.Draw : Nothing,
                demo_type = draw.Type,
                preview1_player_chara_id = Cast.Get(introduction.Fighter).Id,
                preview1_enemy_chara_id = Cast.Get(introduction.Opponent).Id,
                preview1_bgm = Music,
                preview1_stage_id = introduction.Stage,
                preview1_preview_asset_name = introduction.Sheet,
                preview1_voice_name = Voices.Line(introduction.Fighter, "greet"),
                preview2_player_chara_id = second == null ? 0 : Cast.Get(second.Fighter).Id,
                preview2_enemy_chara_id = second == null ? 0 : Cast.Get(second.Opponent).Id,
                preview2_bgm = second == null ? Nobody : Music,
                preview2_stage_id = second?.Stage ?? 0,
                preview2_preview_asset_name = second?.Sheet ?? Nobody,
                preview2_voice_name = second == null ? Nobody : Voices.Line(second.Fighter, "greet"),
                preview3_bgm = Nobody,
                preview3_preview_asset_name = Nobody,
                preview3_voice_name = Nobody,
                preview4_bgm = Nobody,
                preview4_preview_asset_name = Nobody,
                preview4_voice_name = Nobody,
                preview5_bgm = Nobody,
                preview5_preview_asset_name = Nobody,
                preview5_voice_name = Nobody,
                dl_list = "",
                start_date = Dates.Start,
                end_date = isNow ? Dates.End : Dates.Start,
            }
        );
    }
}
