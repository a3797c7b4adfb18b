/*
 * Shows a star and, on request, a count of finished tasks. Make lays a gold and a grey star on the
 * same spot, and Setup enables exactly one of them. Width depends on what Setup last wrote, so a
 * caller that lays things out reads it afterwards.
 */
namespace Vortan.Game.Stories;

/// <summary>How many tasks are done. The star shines when all of them are.</summary>
public sealed class UIStoryPanelChallenge : Component
{
    private const int StarSize = 40;
    private const float WithCount = 250,
        Gap = 12;

    public required Image allCompleteObject { get; init; }
    public required Image notAllCompleteObject { get; init; }
    public required Text challengeCountText { get; init; }

    public static UIStoryPanelChallenge Make(UiKit ui)
    {
        var (gold, grey) = (ui.Icon("star", StarSize, Tint.GoldHigh, Tint.White), ui.Icon("star", StarSize, Tint.Mist, Tint.Night800));
        var count = ui.Label("", new TextStyle(28, 800) { Outline = 2 }, Tint.White, WithCount - StarSize - Gap);
        count.Overflow = Overflow.Fit;
        return ui.Node(
                "challenge",
                WithCount,
                StarSize,
                UiKit.TopLeft(gold, 0, 0),
                UiKit.TopLeft(grey, 0, 0),
                UiKit.TopLeft(count, StarSize + Gap, 0)
            )
            .Add(
                new UIStoryPanelChallenge
                {
                    allCompleteObject = gold,
                    notAllCompleteObject = grey,
                    challengeCountText = count,
                }
            );
    }

    /// <summary>The room that it takes now.</summary>
    public float Width =>
        !Owner.Active ? 0
        : challengeCountText.Content == "" ? StarSize + Gap
        : WithCount;

    /// <summary>Nothing is left of it without tasks.</summary>
    public void Setup(int clears, int most, bool isViewChallengeCount)
    {
        // With most at 0 the whole node goes, and Width gives 0.
        Owner.Active = most >= 1;
        // Three of three shows gold, two of three grey.
        allCompleteObject.Enabled = clears >= most;
        notAllCompleteObject.Enabled = clears < most;
        // An empty text is also the mark by which Width falls from 250 to 40 + 12 = 52.
        challengeCountText.Content = isViewChallengeCount ? Words.Of(World, Texts.Str.TasksDone, clears, most) : "";
    }
}
