using Vortan.Api;
using Vortan.Net;

namespace Vortan.Game.Presents;

/// <summary>Presents as the server hands them out, with the words that belong to them.</summary>
public sealed class PresentPages(World world, Func<int, Action<IEnumerable<PresentBox>, bool>, ICommand> ask)
    : TurnedPages<PresentBox>(ask, static present => present.PresentBoxId)
{
    /// <summary>The words of a present stand in the tables, or were written for this player alone.</summary>
    private const int FromTexts = 1,
        WrittenForPlayer = 2;

    public override IEnumerator LoadNext()
    {
        yield return base.LoadNext();
        var written = All.SelectMany(static present =>
            new[] { (present.TitleDefType, present.TitleId), (present.DescriptionDefType, present.DescriptionId) }
        );
        foreach (
            var id in written.Where(static text => text.Item1 == WrittenForPlayer).Select(static text => text.Item2).Distinct().ToArray()
        )
            if (!Saved.message.isContain(id))
                yield return Server.GetCustomMessage(
                    new GetCustomMessageRequest(0, id),
                    answer => Saved.message.UpdateData(id, SceneRoot.GetCustomeMessage(answer.Message.ToString()))
                );
    }

    public string TitleOf(PresentBox present) => TextOf(present.TitleDefType, present.TitleId);

    public string DescriptionOf(PresentBox present) => TextOf(present.DescriptionDefType, present.DescriptionId);

    private string TextOf(int type, int id) => type == FromTexts ? Words.Of(world, Kind.PRB, id) : Saved.message.GetText(id);

    /// <summary>How long a present can still be taken.</summary>
    public string RestOf(PresentBox present)
    {
        var rest = TimeFunction.FromUnixTime(present.LimitDate) - TimeFunction.NowDateTime;
        return rest.Days >= 1 ? Words.Of(world, Texts.Prb.DaysLeft, rest.Days)
            : rest.Hours >= 1 ? Words.Of(world, Texts.Prb.HoursLeft, rest.Hours)
            : Words.Of(world, Texts.Prb.MinutesLeft, Math.Max(0, rest.Minutes));
    }
}
