using System.Collections;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Engine;

namespace Vortan.Matches;

/// <summary>
/// Tells the server how a battle ended. When pages of mission progress are missing there, everything is sent again if the player
/// wants to.
/// </summary>
public sealed class BattleReport<TAnswer> : IWait
    where TAnswer : Response
{
    private const int PagesMissing = (short)Status.PageRefused;

    /// <summary>Sends the mission progress of the battle, and tells whether all of it arrived, and in how many pages.</summary>
    public Func<Action<bool, int>, IEnumerator>? Upload { get; init; }

    /// <summary>Sends the result with the number of pages, and hears of the answer or the refusal.</summary>
    public required Func<int, Action<TAnswer>, Func<TAnswer, bool>, IWait> Send { get; init; }

    /// <summary>Asks whether to try again.</summary>
    public required Func<Action<bool>, IEnumerator> Ask { get; init; }

    /// <summary>Null until the server has taken the result, and after the player has given up.</summary>
    public TAnswer? Answer { get; private set; }
    public bool IsDone { get; private set; }

    public IEnumerator Run()
    {
        try
        {
            for (var isWanted = true; isWanted && Answer == null; )
            {
                var (isWhole, pages) = (true, 0);
                if (Upload != null)
                    yield return Upload((isAccepted, count) => (isWhole, pages) = (isAccepted, count));
                if (isWhole)
                {
                    yield return Send(pages, answer => Answer = answer, refusal => isWhole = refusal.ResultStatus != PagesMissing);
                    // The request itself has told the player of any other refusal.
                    if (isWhole)
                        yield break;
                }
                yield return Ask(isYes => isWanted = isYes);
            }
        }
        finally
        {
            IsDone = true;
        }
    }
}
