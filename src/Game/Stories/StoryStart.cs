/*
 * Takes the player through the checks before a stage is fought or skipped with tickets. Fight and
 * Skip both run Prepare, which yields one check after another and stops at the first that clears
 * isReady. That shared field is the only way a check reports back, so both callers must read it
 * after Prepare. Refuse just gives a reason, while Cure also offers a visit to the screen that
 * helps. Fight then starts a StoryBattle; Skip asks for a count and sends a start and a result
 * request.
 */
using Vortan.Api;
using Vortan.Data.Items;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Items;
using Vortan.Game.Party;
using Vortan.Net;
using PlayableType = Vortan.Rules.Stories.StoryFunction.PlayableType;
using StartType = Vortan.Rules.Stories.StoryFunction.StartType;

namespace Vortan.Game.Stories;

/// <summary>
/// The way from the wish to play a stage to its battle or its shortcuts. Whatever stands in the way leads to its cure and
/// back to the stage; nothing is spent before the player has agreed.
/// </summary>
public sealed class StoryStart(SceneRoot root, int storyMasterId)
{
    private const string EquipmentList = "EquipListAndSale", PartyPage = "CharacterSelect";
    private const byte Won = 1;
    private const int Nobody = -1;

    private readonly StoryFunction stories = StoryFunction.Mine;
    private readonly story_master.Data stage = DataBaseRoot.Original.story_master.GetData(storyMasterId)!;
    private bool isReady;

    private static UserData UserData => UserDataRoot.Instance.UserData;
    /// <summary>
    /// Looked up anew on each access, so a change of the active party between two checks is seen.
    /// </summary>
    private static UserData.Party.PartyInfo Party => UserData.party.partyInfo[UserData.party.activePartyIndex];
    private static ItemParameter Items => UserDataRoot.Instance.ItemParameter;

    private StoryFunction.Number Number => stories.GetNumber(storyMasterId)!;
    private int Cost => stories.GetCostStamina(Number, stage);
    /// <summary>
    /// The tank counts as well: a current value of 30 with 50 in the tank makes 80.
    /// </summary>
    private static int Stamina => UserData.common.stamina.GetCurrentStaminaValue() + (int)UserData.common.stamina.tankValue;

    public IEnumerator Fight()
    {
        // These are iterators, so calling them here runs none of their code yet. Each check starts
        // when Prepare yields it and sees the state of that moment.
        yield return Prepare(PartyFits(), IsStrongEnough(), EquipmentWorks());
        if (!isReady) yield break;
        yield return new StoryBattle(root, stage).Start();
    }

    /// <param name="done">What the stage shows has changed.</param>
    public IEnumerator Skip(Action done)
    {
        // Mastery and tickets are tested before Prepare, so nobody is sent to sell equipment or to
        // rest for a skip that can't happen.
        if (stories.GetSkipType(Number) == StoryFunction.SkipType.NotMastered)
        {
            yield return root.Notice(Words.Of(root.World, Texts.Str.MasterFirst));
            yield break;
        }
        var tickets = (int)Items.GetItemNum(ItemCategory.Type.SKIP_TICKET, 0);
        if (tickets == 0)
        {
            yield return root.Notice(Words.Of(root.World, Texts.Str.NoShortcuts));
            yield break;
        }
        // Without questions, only opening, room and stamina are checked; the party's fit, strength
        // and equipment don't matter to a skip.
        yield return Prepare();
        if (!isReady) yield break;
        var most = Math.Min(tickets, stories.GetPlaysLeft(Number));
        // The smallest limit wins: 10 tickets, 6 plays left and 50 stamina at a cost of 20 allow
        // 2. A free stage skips this step, which would divide by zero.
        if (Cost > 0) most = Math.Min(most, Stamina / Cost);
        var count = 0;
        yield return root.Open<StorySkipTicketDialog>(dialog => dialog.Setting(Cost, Math.Max(1, most), chosen => count = chosen));
        // The count stays 0 unless the dialog hands over a choice, so closing it without one ends
        // here before any request.
        if (count == 0) yield break;

        var isOpen = false;
        yield return ClientRequest.Instance.PlayStoryBattle(
            new PlayStoryBattleRequest(0, storyMasterId, (byte)Party.id, Nobody, Nobody, Nobody, Nobody, Nobody, Nobody, 0, count, TimeFunction.NowUnixTime), _ => isOpen = true);
        // Only the callback of the first request sets isOpen. Without it no battle is open, and no
        // result may be reported.
        if (!isOpen) yield break;
        yield return ClientRequest.Instance.GetResultStoryBattle(new GetResultStoryBattleRequest(0, Won, 0, UserDataRoot.Instance.sessionInfo, 0, TimeFunction.NowUnixTime));
        GeneralRoot.Instance.UIHeader.Refresh();
        done();
        yield return root.ItemGetProc(ItemParameter.TAG_STORY_REWARD);
    }

    private IEnumerator Prepare(params IEnumerator[] questions)
    {
        isReady = true;
        // The order matters: a closed stage ends everything at once, and stamina comes last, so
        // that the player rests only for a stage that nothing else blocks.
        foreach (var step in (IEnumerator[])[IsOpen(), HasRoom(), .. questions, HasStamina()])
        {
            yield return step;
            if (!isReady) yield break;
        }
    }

    private IEnumerator IsOpen()
    {
        if (stories.GetStartType(storyMasterId) is not StartType.Open and var reason) yield return Refuse(ReasonOf(reason));
    }

    private string ReasonOf(StartType reason) => reason switch
    {
        StartType.NotListed => Words.Of(root.World, Texts.Str.ClosedNow),
        StartType.OtherBranch => Words.Of(root.World, Texts.Str.OtherWay),
        StartType.NotPlayable => stories.GetPlayableType(Number) switch
        {
            PlayableType.OverTodayEpisode or PlayableType.OverTodayGroup => Words.Of(root.World, Texts.Com.PlayedEnoughToday),
            PlayableType.OverTotalEpisode or PlayableType.OverTotalGroup => Words.Of(root.World, Texts.Com.PlayedAsOftenAsPossible),
            _ => new StoryPlayableConditionFunction(stories).GetPlayableConditionName(stage).Trim(),
        },
        _ => Words.Of(root.World, Texts.Com.ClearStageBefore),
    };

    /// <summary>New pieces would have no room. The stage can wait until some are sold.</summary>
    private IEnumerator HasRoom()
    {
        // Reaching the limit already counts as full: 200 of 200 stops here, 199 passes. The check
        // is left out where the equipment screen doesn't exist, as there would be no cure to
        // offer.
        if (!root.Screens.Contains(EquipmentList) || Items.GetItemNum(ItemCategory.Type.EQUIPMENT, -1) < Items.GetItemCountLimit(ItemCategory.Type.EQUIPMENT, -1)) yield break;
        yield return Cure(Words.Of(root.World, Texts.Str.ChestIsFull), EquipmentList);
    }

    private IEnumerator PartyFits()
    {
        if (!Party.characters.Exists(static member => member.characterId > 0))
        {
            yield return Cure(Words.Of(root.World, Texts.Str.NobodyGoes), PartyPage);
            yield break;
        }
        // Passes when there are no conditions, when they are empty or when they are all met.
        if (stories.GetSortieData(storyMasterId, OwnStories.FightersOf(Party)) is not { IsEmpty: false, IsClear: false } sortie) yield break;
        // Lists only unmet groups, each as its title followed by all its alternatives, then the
        // party limit if that is unmet too.
        var missing = sortie.GroupList.Where(static group => !group.IsClear)
            .Select(static group => $"{group.GetSortieTitleText()}: {string.Join(", ", group.OrList.SelectMany(static slot => slot.ParamList).Select(static line => line.SortieText))}")
            .Concat(sortie.SortiePartyLimitData is { IsClear: false } limit ? [limit.SortieText] : []);
        yield return Cure($"{string.Join("\n", missing)}\n\n{Words.Of(root.World, Texts.Str.ChangeParty)}", PartyPage);
    }

    private IEnumerator IsStrongEnough()
    {
        // Equal power is enough. Below it the player may still go on, so unlike in Cure a yes
        // keeps isReady true.
        if (PartyPower.Of([.. Party.characters.Select(PartyFighters.ToMember)]).Power >= stage.display_difficulty_type) yield break;
        var question = root.Confirm(Texts.Str.OthersAreStronger);
        yield return question;
        isReady = question.IsYes;
    }

    private IEnumerator EquipmentWorks()
    {
        yield return root.AskAboutEquipment(Party.ToDraft().Members, EquipFunction.GetBattleType(null, storyMasterId), isYes => isReady = isYes);
    }

    /// <summary>Too little leads to a rest, as often as the player wants one, and then on.</summary>
    private IEnumerator HasStamina()
    {
        // Asks again as long as each rest helps: at a cost of 40, going from 10 to 30 leads to
        // another offer. No gain counts as giving up.
        while (Stamina < Cost)
        {
            var before = Stamina;
            yield return StaminaRecovery.Offer(root);
            if (Stamina > before) continue;
            isReady = false;
            yield break;
        }
    }

    private IEnumerator Refuse(string reason)
    {
        isReady = false;
        yield return root.Notice(reason);
    }

    private IEnumerator Cure(string message, string sceneTag)
    {
        // Stays false even after a yes, because the visit ends this attempt.
        isReady = false;
        var question = root.Confirm(message);
        yield return question;
        // The stage is passed on only if the visited scene is CharacterSelect; for the equipment
        // list the cast gives null and nothing is set.
        if (question.IsYes) yield return root.Visit(sceneTag, () => (root.activeScene as CharacterSelect)?.Setting(stage));
    }
}
