using Vortan.Api;
using Vortan.Net;

namespace Vortan.Game.Presents;

/// <summary>Presents as the server hands them out, page by page, with the words that belong to them.</summary>
/// <param name="ask">Asks for a page, and gives what is on it and whether more follow.</param>
public sealed class PresentPages(World world, Func<int, Action<List<PresentBox>, bool>, ICommand> ask)
{
    /// <summary>The words of a present stand in the tables, or were written for this player alone.</summary>
    private const int FromTexts = 1,
        WrittenForPlayer = 2;

    private int page;

    public List<PresentBox> All { get; } = [];
    public bool HasNext { get; private set; }
    public bool IsLoaded => page > 0;

    private static Data.Save.LocalSaveData.Message Messages => UserDataRoot.Instance.localSaveData.message;

    public void Forget() => (page, HasNext) = (0, false);

    /// <summary>Starts anew.</summary>
    public IEnumerator LoadFirst()
    {
        Forget();
        yield return LoadNext();
    }

    /// <summary>Whoever has turned pages finds as many of them as before.</summary>
    public IEnumerator LoadAgain()
    {
        var more = page - 1;
        yield return LoadFirst();
        for (; more > 0 && HasNext; more--)
            yield return LoadNext();
    }

    public IEnumerator LoadNext()
    {
        if (page > 0 && !HasNext)
            yield break;
        var wanted = page + 1;
        yield return ask(
            wanted,
            (presents, hasNext) =>
            {
                if (wanted == 1)
                    All.Clear();
                (page, HasNext) = (wanted, hasNext);
                // While the player reads, others may have come, which moves some from page to page.
                All.AddRange(presents.Where(present => !All.Exists(known => known.PresentBoxId == present.PresentBoxId)));
            }
        );
        var written = All.SelectMany(static present =>
            new[] { (present.TitleDefType, present.TitleId), (present.DescriptionDefType, present.DescriptionId) }
        );
        foreach (
            var id in written.Where(static text => text.Item1 == WrittenForPlayer).Select(static text => text.Item2).Distinct().ToArray()
        )
            if (!Messages.isContain(id))
                yield return ClientRequest.Instance.GetCustomMessage(
                    new GetCustomMessageRequest(0, id),
                    answer => Messages.UpdateData(id, SceneRoot.GetCustomeMessage(answer.Message.ToString()))
                );
    }

    public string TitleOf(PresentBox present) => TextOf(present.TitleDefType, present.TitleId);

    public string DescriptionOf(PresentBox present) => TextOf(present.DescriptionDefType, present.DescriptionId);

    private string TextOf(int type, int id) => type == FromTexts ? Words.Of(world, Kind.PRB, id) : Messages.GetText(id);

    /// <summary>How long a present can still be taken.</summary>
    public string RestOf(PresentBox present)
    {
        var rest = TimeFunction.FromUnixTime(present.LimitDate) - TimeFunction.NowDateTime;
        return rest.Days >= 1 ? Words.Of(world, Texts.Prb.DaysLeft, rest.Days)
            : rest.Hours >= 1 ? Words.Of(world, Texts.Prb.HoursLeft, rest.Hours)
            : Words.Of(world, Texts.Prb.MinutesLeft, Math.Max(0, rest.Minutes));
    }
}
