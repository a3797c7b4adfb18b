/*
 * Declares the lessons of the story list and of the stage page. Each ties a tutorial step to a
 * condition on the page, set by When, and to the subjects that Read names, some with words from
 * Say. The lessons on kinds of events share NextKind, which keeps them from claiming the page
 * together. The Guides are nested in their pages and may therefore use the pages' private members.
 */
using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Stories;

public sealed partial class StoryList
{
    [Lessons]
    private static class Guide
    {
        /// <summary>
        /// Of the first four at most one applies at a time, because each compares NextKind with its
        /// own mode: if challenge has priority 10 and special 20, and both are open and
        /// unexplained, special comes first. howToPlay waits until challenge, original or special
        /// has been explained; bonus alone is not enough, and it can apply together with one of the
        /// four. hard needs the main story's list inside a part, and at least one HARD episode that
        /// is unlocked but not cleared.
        /// </summary>
        private static readonly Lesson bonus = About(Step.EVENT_STORY_BONUS, Unlock.EVENT_STORY_BONUS, Category.EventStoryBonus),
            challenge = About(Step.EVENT_STORY_CHALLENGE, Unlock.EVENT_STORY_CHALLENGE, Category.EventStoryChallenge),
            original = About(Step.EVENT_STORY_ORIGINAL, Unlock.EVENT_STORY_ORIGINAL, Category.EventStoryOriginal),
            special = About(Step.EVENT_STORY_SPECIAL, Unlock.EVENT_STORY_SPECIAL, Category.EventStorySpecial),
            howToPlay = new Lesson<StoryList>(Step.EVENT_STORY_HOWTOPLAY)
                .When(static page =>
                    IsAtEvents(page)
                    && (
                        Player.Tutorial.isStepClear(Step.EVENT_STORY_CHALLENGE)
                        || Player.Tutorial.isStepClear(Step.EVENT_STORY_ORIGINAL)
                        || Player.Tutorial.isStepClear(Step.EVENT_STORY_SPECIAL)
                    )
                )
                .Read(Category.EventStoryHowToPlay),
            hard = new Lesson<StoryList>(Step.MAIN_STORY_HARD_MODE)
                .When(static page =>
                    page is { storyType: StoryType.Main, IsPartList: false }
                    && page.stories.GetNumbers(
                            StoryType.Main,
                            Player.Story.GetStoryInfoList(StoryType.Main),
                            isUnlock: true,
                            isClear: false
                        )
                        .Any(static number => number.difficulty == DifficultyType.HARD)
                )
                .Say(Texts.Trl.HardIsOpen)
                .Read(Category.StoryDifficulty, Category.StoryPartSelect);

        /// <summary>A kind of events, as soon as it is open.</summary>
        private static Lesson<StoryList> About(Step step, Unlock mode, Category subject) =>
            new Lesson<StoryList>(step).When(page => IsAtEvents(page) && NextKind == mode).Read(subject);

        /// <summary>The kind of events that the tables want to be explained first, of those that are open and still unexplained.</summary>
        private static Unlock? NextKind =>
            new (Unlock? Mode, Step Step)[]
            {
                (Unlock.EVENT_STORY_BONUS, Step.EVENT_STORY_BONUS),
                (Unlock.EVENT_STORY_CHALLENGE, Step.EVENT_STORY_CHALLENGE),
                (Unlock.EVENT_STORY_ORIGINAL, Step.EVENT_STORY_ORIGINAL),
                (Unlock.EVENT_STORY_SPECIAL, Step.EVENT_STORY_SPECIAL),
            }
                .Where(static kind => Player.Tutorial.isGameModeUnlockClear(kind.Mode!.Value) && !Player.Tutorial.isStepClear(kind.Step))
                .MaxBy(static kind => Master.game_mode_introduction.GetData((int)kind.Mode!)?.priority ?? 0)
                .Mode;

        /// <summary>Not while the list only leads on to an event's own page.</summary>
        private static bool IsAtEvents(StoryList page) => page is { storyType: StoryType.Event, IsPartList: true, ownScreen: null };
    }
}

public sealed partial class StoryDetail
{
    /// <summary>
    /// Both lessons need a chosen stage that is not closed, so both can apply to the same page.
    /// </summary>
    [Lessons]
    private static class Guide
    {
        /// <summary>
        /// In sameLevel the pattern must stay in front of IsLevelLimit: &amp;&amp; stops there when
        /// no stage is chosen, and page.stage is then not asked for. Unlike the first lesson, it
        /// applies only to stages that limit levels.
        /// </summary>
        private static readonly Lesson stage = new Lesson<StoryDetail>(Step.SKIP_TICKET)
                .When(static page => page is { number: not null, IsClosed: false })
                .Say(Texts.Trl.AllAboutAStage)
                .Read(Category.StoryReward, Category.StoryChallenge, Category.SkipTicket),
            sameLevel = new Lesson<StoryDetail>(Step.LEVEL_SYNC)
                .When(static page => page is { number: not null, IsClosed: false } && page.stories.IsLevelLimit(page.stage))
                .Read(Category.LevelSync);
    }
}
