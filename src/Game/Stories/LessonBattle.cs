using Vortan.Data.Characters;
using Vortan.Game.Battle;
using Vortan.Game.Results;
using Vortan.Game.Scenario;
using Vortan.Game.Tutorial;

namespace Vortan.Game.Stories;

/// <summary>A battle of the first lessons. It costs nothing, can't be taken up again, and leads to the next lesson.</summary>
public sealed class LessonBattle(SceneRoot root, story_master.Data stage) : StoryBattle(root, stage)
{
    /// <summary>The stage lends friends until the player has a party.</summary>
    public override IEnumerator Start(int[]? ring = null)
    {
        var isLent = !FirstTutorial.HasParty;
        ring = isLent ? [CharacterID.Ondri_01_9000] : [.. Members.Take(PartyDraft.InRing).Select(static member => member.Fighter)];
        var isOpen = false;
        yield return Open(ring, () => isOpen = true);
        if (isOpen)
            Fight(OrderOf(SettingOf(ring, isLent ? Allies : [])));
        else
            GeneralRoot.Instance.UIFade.PlayFadeOut();
    }

    /// <summary>A lesson that was given up goes on where the story does.</summary>
    protected override string WayBack => "MainDemoPlay";

    protected override void SetUp(SceneBase next, BattleOutcome outcome)
    {
        if (next is MainDemoPlay scenes)
            scenes.Setting([], () => Root.Run(Leave(isAgain: false)), isArchiveMode: false);
        else
            base.SetUp(next, outcome);
    }

    protected override IEnumerator Leave(bool isAgain)
    {
        if (Outcome is { IsWon: true })
            return new FirstTutorial(Root).Resume();
        return TryAgain();

        IEnumerator TryAgain()
        {
            yield return Root.ChangeInstantScene(
                "StoryList",
                () =>
                {
                    Root.activeScene!.SetTutorial(true, true);
                    ((StoryList)Root.activeScene!).Setting(Stage);
                }
            );
        }
    }
}
