using Vortan.Data.Save;
using Vortan.Engine.Animation;

namespace Vortan.Game.Versus;

/// <summary>
/// Who stands where: now and in the last season, from the top or around the player, and the best of the seasons before. A page says what a
/// place shows, and asks the servers.
/// </summary>
public abstract class RankingSceneBase<TPlace>(PageFrame frame) : MenuPage(frame)
    where TPlace : class
{
    protected enum ViewType
    {
        Top,
        Prev,
        Old,
    }

    private const int AboveOwn = 2;

    /// <param name="Place">Without one, the line names its season, says why it is empty, or loads more.</param>
    private sealed record Line(int Season, TPlace? Place = null, bool IsMore = false, string? WhyEmpty = null);

    /// <param name="WhyEmpty">Stands there when there are no places.</param>
    protected sealed record OldSeason(int Season, IEnumerable<TPlace> Places, string WhyEmpty);

    public required ThingList<object> list { get; init; }

    protected ViewType viewType { get; private set; }

    /// <summary>The season that is shown, if it is not one of the old ones.</summary>
    protected abstract int SeasonId { get; }
    protected abstract bool IsAroundPlayer { get; }
    protected abstract RankingInfo<TPlace> Ranking { get; }

    /// <summary>The latest first.</summary>
    protected abstract IEnumerable<OldSeason> OldSeasons { get; }

    /// <summary>Stands in an empty list.</summary>
    protected abstract string WhyEmpty { get; }

    /// <summary>From former seasons the way back leads to the present one.</summary>
    protected override Action? ViewBefore => viewType == ViewType.Top ? null : () => Run(ChangeView(ViewType.Top));

    protected abstract bool IsOwn(TPlace place);
    protected abstract (string Name, string Dates) NameOf(int season);
    protected abstract void Fill(TPlace place, RowCell row);
    protected abstract void Open(TPlace place, int season);

    /// <summary>Asks for what is missing in the present view.</summary>
    protected abstract IEnumerator LoadShown();

    /// <summary>Asks for the first or the next page of the present view.</summary>
    protected abstract IEnumerator LoadNext();

    protected static ThingList<object> Rows(UiKit ui, Func<RankingSceneBase<TPlace>> page)
    {
        var list = ui.Rows<object>((line, row) => page().Fill((Line)line, row), line => page().Press((Line)line), height: 140);
        list.Owner.Add(new CanvasGroup());
        ui.States(
            list.Owner,
            ("out", Move.Fade(1, 0, .12f).With(Move.Scale(1, .94f, .12f))),
            ("in", Move.Fade(0, 1, .2f).With(Move.Scale(1.06f, 1, .2f, Eases.OutCubic)))
        );
        return list;
    }

    protected override IEnumerator Load()
    {
        viewType = ViewType.Top;
        return LoadShown();
    }

    /// <summary>The places leave, and come in again with those of another view.</summary>
    protected virtual IEnumerator ChangeView(ViewType next)
    {
        var movement = list.Owner.Get<AnimationContller>()!;
        using (General.UIRay.ActiveScope())
        {
            movement.Play("out");
            while (movement.animatorIsPlaying)
                yield return null;
        }
        viewType = next;
        // Outside the scope above: loading may have something to tell, which the player has to press.
        yield return Change();
        PlayTitle();
        movement.Play("in");
    }

    protected virtual IEnumerator Change()
    {
        yield return LoadShown();
        Show();
    }

    /// <summary>Shows the places of the present view. The player's own stands in the middle of those around it.</summary>
    protected void ShowPlaces()
    {
        var lines = Lines();
        list.Show(lines, WhyEmpty);
        var own = viewType != ViewType.Old && IsAroundPlayer ? lines.FindIndex(line => line.Place is { } place && IsOwn(place)) : -1;
        if (own > AboveOwn)
            list.ScrollTo(lines[own - AboveOwn]);
    }

    private List<Line> Lines() =>
        viewType == ViewType.Old
            ?
            [
                .. OldSeasons.SelectMany(static season =>
                    season
                        .Places.Select(place => new Line(season.Season, place))
                        .DefaultIfEmpty(new Line(season.Season, WhyEmpty: season.WhyEmpty))
                        .Prepend(new Line(season.Season))
                ),
            ]
            :
            [
                .. Ranking.list.Select(place => new Line(SeasonId, place)),
                .. Ranking.isNextPage ? new Line[] { new(SeasonId, IsMore: true) } : [],
            ];

    private void Fill(Line line, RowCell row)
    {
        if (line.IsMore)
            row.Show(Words.Of(World, Texts.Com.ShowMore, Ranking.pageSize));
        else if (line.WhyEmpty is { } reason)
            row.Show(reason).OnlyRead(true);
        else if (line.Place is { } place)
            Fill(place, row);
        else
        {
            var (name, dates) = NameOf(line.Season);
            row.ShowHeading(name, dates).OnlyRead(true);
        }
    }

    private void Press(Line line)
    {
        if (line.IsMore)
            Run(More());
        else if (line.Place is { } place)
            Open(place, line.Season);
    }

    private IEnumerator More()
    {
        yield return LoadNext();
        list.Update(Lines());
    }
}
