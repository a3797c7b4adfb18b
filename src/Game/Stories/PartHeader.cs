/*
 * Shows the banner above a part of the main story. Build lays it out once; afterwards one of the
 * two Setting methods fills it. The one for a list of episodes adds up their challenges and calls
 * the one for a name and picture, which also serves alone for parts without challenges or bonuses
 * to show.
 */
using Vortan.Assets.Holders;

namespace Vortan.Game.Stories;

/// <summary>What a part of the main story is called, how hard it is, how much of it is done, and what helps there these days.</summary>
public sealed class PartHeader : Component
{
    private const float Width = 1024,
        Height = 216;

    public required ArtView picture { get; init; }
    public required Text title { get; init; }

    /// <summary>Nothing while the way is the usual one.</summary>
    public required UIDifficultyAnimationObject difficulty { get; init; }
    public required UIStoryPanelChallenge challenge { get; init; }
    public required BuffController buffController { get; init; }

    public static PartHeader Build(UiKit ui)
    {
        var picture = ui.Art(Width, Height, 40);
        var title = ui.Label("", Style.Banner, Tint.White, 600);
        title.Overflow = Overflow.Fit;
        // The name is looked up through StoryFunction.Mine whenever the badge asks, not through
        // the stories that Setting receives.
        var difficulty = ui.DifficultyBadge(static difficulty => StoryFunction.Mine.GetDifficultyName(difficulty));
        var challenge = UIStoryPanelChallenge.Make(ui);
        var bonuses = ui.Ticker(360, 58, size: 23);
        return ui.Node(
                "part header",
                Width,
                Height,
                picture,
                ui.Shade(Width, Height),
                UiKit.TopLeft(title, 36, 92),
                UiKit.TopLeft(challenge, 36, 156),
                UiKit.TopLeft(difficulty, 760, 148),
                UiKit.TopLeft(bonuses, 36, 22)
            )
            .Add(
                new PartHeader
                {
                    picture = picture,
                    title = title,
                    difficulty = difficulty,
                    challenge = challenge,
                    buffController = bonuses,
                }
            );
    }

    /// <param name="part">Its episodes, on the way that the player has chosen.</param>
    public void Setting(StoryFunction stories, IReadOnlyList<StoryFunction.Number> part)
    {
        // An empty part leaves the banner unchanged; otherwise its first episode stands for the
        // whole part and gives name, picture and difficulty.
        if (part is not [var first, ..])
            return;
        var (done, all) = (0, 0);
        foreach (var episode in part)
        {
            // Sums over the whole part: episodes with 3 of 3 and 1 of 3 challenges done give 4 of
            // 6.
            stories.GetChallengeCounts(stories.GetStoryMasterId(episode), out var cleared, out var most);
            (done, all) = (done + cleared, all + most);
        }
        // Must come before the lines below: this overload sets the challenges to 0 of 0 and
        // empties the bonuses, and would wipe out the real values if it ran later.
        Setting(stories.GetPartTitleName(first), stories.GetCreativeId(first));
        difficulty.ChangeDifficulty(first.difficulty);
        challenge.Setup(done, all, isViewChallengeCount: true);
        buffController.Setup(BuffFunction.GetBuffNameList(World, BuffFunction.GameMode.MainStory));
    }

    /// <summary>A part that is only told again.</summary>
    public void Setting(string name, int creativeId)
    {
        title.Content = name;
        // Clears what an earlier part may have left, since the same banner is filled again and
        // again.
        challenge.Setup(0, 0, isViewChallengeCount: true);
        buffController.Setup(names: []);
        picture.Show(StoryHolder.GetTopSpriteAsset(StoryHolder.Type.Main, creativeId));
    }
}
