/*
 * Builds a team for one landing from conditions the player ticks: by the landing's tasks or by one
 * tag or wind, plus a lowest level and three preferences. Setting hands over the landing, a list
 * of character ids and the callback; Show restores the conditions from
 * Saved.totalBattleAutoTeamSetting. The build button runs OnOkButtonTaped, which saves the
 * conditions, turns them into a TeamWish and passes it to TeamMaker. Only the outcome Done closes
 * the dialog and reaches the callback; any other shows a notice and leaves the dialog open.
 * Setting has to come before building, which does nothing without a landing.
 */
using Vortan.Data.Characters;
using Vortan.Data.Save;
using Vortan.Game.Fighters;
using Vortan.Game.Party;

namespace Vortan.Game.Tower;

/// <summary>The short way to a team for a landing: for its tasks, or of one tag or wind.</summary>
public sealed class TotalBattleAutoTeamDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// These values are stored as ConditionType, so renumbering them would change how settings
    /// already saved are read. Show treats a saved value other than ByTasks as the choice by
    /// element.
    /// </summary>
    private const int ByTasks = 1,
        ByElement = 2;

    private total_battle_layer.Data? landing;
    private IReadOnlyCollection<int> entryedCharacterList = [];
    /// <summary>
    /// Does nothing until Setting replaces it, so closing needs no null check.
    /// </summary>
    private Action<IReadOnlyList<PartyMember>> onClose = static _ => { };
    /// <summary>
    /// The tag or wind last chosen. It is kept while the choice is by tasks, so switching back
    /// finds it again.
    /// </summary>
    private SettingOption option = new();

    public required CheckBoxExpansion challengeCheckButton { get; init; }
    public required CheckBoxExpansion elementCheckButton { get; init; }
    public required ButtonExpansion elementSelectButton { get; init; }
    public required Text elementText { get; init; }
    public required InputField levelField { get; init; }
    public required CheckBoxExpansion powerButton { get; init; }
    public required CheckBoxExpansion supportButton { get; init; }
    public required CheckBoxExpansion zAbilityButton { get; init; }

    [Screen("TotalBattleAutoTeamDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The handlers below capture this variable, not its value. It is filled when ui.Box calls
        // the frame function, so they must not run before that.
        TotalBattleAutoTeamDialog dialog = null!;
        var (byTasks, byElement) = (ui.CheckLine(Texts.Cha.ForTheTasks), ui.CheckLine(Texts.Cha.OfOneTag));
        var element = ui.Button("", out var elementText, ButtonLook.Light, BoxDialogs.Inner, 92);
        var level = ui.LevelRow(out var levelField);
        var (power, support, ability) = (
            ui.CheckLine(Texts.Cha.StrongestFirst),
            ui.CheckLine(Texts.Cha.ChooseReserve),
            ui.CheckLine(Texts.Cha.HelpfulFirst)
        );
        // Both handlers ignore the new state of the box and go by which one was touched. Touching
        // the ticked box therefore ticks it again instead of leaving neither chosen.
        byTasks.CheckBoxChanged += _ => dialog.SetCondition(isTasks: true);
        byElement.CheckBoxChanged += _ => dialog.SetCondition(isTasks: false);
        element.onClick += () => dialog.Run(dialog.ChooseTag());
        var (cancel, build) = (ui.CancelButton(), ui.Button(Texts.Cha.BuildTeam, width: 400, height: 112));
        build.onClick += () => dialog.Run(dialog.OnOkButtonTaped());
        return ui.Box(
            Texts.Cha.AutoTeam,
            frame =>
                dialog = new TotalBattleAutoTeamDialog(frame)
                {
                    buttons = [cancel],
                    challengeCheckButton = byTasks,
                    elementCheckButton = byElement,
                    elementSelectButton = element,
                    elementText = elementText,
                    levelField = levelField,
                    powerButton = power,
                    supportButton = support,
                    zAbilityButton = ability,
                },
            byTasks,
            byElement,
            element,
            level,
            power,
            support,
            ability,
            ui.Answers(cancel, build)
        );
    }

    public void Setting(total_battle_layer.Data landing, IReadOnlyCollection<int> entryed, Action<IReadOnlyList<PartyMember>> onClose) =>
        (this.landing, entryedCharacterList, this.onClose) = (landing, entryed, onClose);

    protected override void Show()
    {
        // Until something has been saved, the dialog starts with level 1, no tag, the choice by
        // tasks and all three preferences ticked.
        levelField.Text = $"{(Saved.totalBattleAutoTeamSetting.Saved ? Saved.totalBattleAutoTeamSetting.MinLv : 1)}";
        // An id below 0 was saved without a tag, so it comes back as a fresh option instead of
        // being looked up.
        option =
            !Saved.totalBattleAutoTeamSetting.Saved || Saved.totalBattleAutoTeamSetting.ElementID < 0
                ? new()
                : TagSelectDialog.OfTag(Saved.totalBattleAutoTeamSetting.ElementID);
        powerButton.SetupCheckBox(!Saved.totalBattleAutoTeamSetting.Saved || Saved.totalBattleAutoTeamSetting.Power == 1);
        supportButton.SetupCheckBox(!Saved.totalBattleAutoTeamSetting.Saved || Saved.totalBattleAutoTeamSetting.Support);
        zAbilityButton.SetupCheckBox(!Saved.totalBattleAutoTeamSetting.Saved || Saved.totalBattleAutoTeamSetting.ZAbility == 1);
        // Comes after option is restored, because SetCondition writes the name of that option on
        // the button.
        SetCondition(!Saved.totalBattleAutoTeamSetting.Saved || Saved.totalBattleAutoTeamSetting.ConditionType == ByTasks);
    }

    /// <summary>
    /// Keeps exactly one of the two conditions ticked and shows the tag button only for the second.
    /// The button's appearing or vanishing changes the content, hence the Fit at the end.
    /// </summary>
    private void SetCondition(bool isTasks)
    {
        challengeCheckButton.SetupCheckBox(isTasks);
        elementCheckButton.SetupCheckBox(!isTasks);
        elementSelectButton.Owner.Active = !isTasks;
        elementText.Content = Words.Named(World, Texts.Cha.WhichFighters, TagSelectDialog.NameOf(World, option));
        Fit();
    }

    private IEnumerator ChooseTag()
    {
        // If the chooser ends without calling back, option keeps its value, and the next step
        // merely redraws it.
        yield return Root.ChooseTag(option, chosen => option = chosen);
        SetCondition(isTasks: false);
    }

    /// <summary>This dialog has a table of its own for what tasks ask of a team.</summary>
    private static AutoTeamingChallengeInfo TasksOf(total_battle_layer.Data landing) =>
        new(
            Master,
            AutoTeamingChallengeInfo.eBattleContentsMode.TotalBattle,
            LandingTeams.OpenTasks(landing),
            Master.total_battle_auto_organization_check.data.Select(static row => new battle_auto_organization.Data
            {
                mode = (short)AutoTeamingChallengeInfo.eBattleContentsMode.TotalBattle,
                challenge_id = row.challenge_id,
                check_type = row.check_type,
                element_id = row.element_id,
                count_type = row.count_type,
                character_count = row.character_count,
            })
        );

    /// <summary>
    /// A fighter without a unit counts as -1 and so sorts below any whose power is 0 or more.
    /// </summary>
    private static int PowerOf(PartyMember member) => Player.unit.GetUnit(member.Fighter)?.totalPower ?? -1;

    private IEnumerator OnOkButtonTaped()
    {
        if (landing == null)
            yield break;
        // The element is read, and saved below, even when tasks decide, so the player's tag is
        // still there next time.
        var (isTasks, element) = (challengeCheckButton.Checked, TagSelectDialog.ElementOf(option));
        var minLevel = LevelFields.LevelOf(levelField, 1);
        // Saved before the team is made, so the conditions are remembered even if no team comes of
        // them.
        Saved.totalBattleAutoTeamSetting.SetConditionData(
            isTasks ? ByTasks : ByElement,
            element,
            minLevel,
            powerButton.Checked ? 1 : 0,
            supportButton.Checked,
            zAbilityButton.Checked ? 1 : 0
        );
        // The two "First" flags are the reverse of their check boxes. Without a tag, element is
        // below 0 and the filter stays null, so the choice by element then excludes nobody by
        // element.
        var wish = new TeamWish
        {
            MinLevel = minLevel,
            IsWeakestFirst = !powerButton.Checked,
            IsLeastHelpFirst = !zAbilityButton.Checked,
            Filter = isTasks || element < 0 ? null : unit => PartyFighters.ElementsOf(unit.id).Contains(element),
            IsFilledUp = true,
            // Only tasks leave room for those who are strong against the opponents.
            IsAgainstWinds = isTasks,
        }.For(landing, entryedCharacterList);
        // Changes the wish that For returned for this landing: its InReserve survives only if the
        // support box is ticked and otherwise becomes 0, which asks for no reserve.
        var (outcome, team) = TeamMaker.Make(
            wish with
            {
                Tasks = isTasks ? TasksOf(landing) : null,
                NeedsAllTasks = true,
                Favour = null,
                InReserve = supportButton.Checked ? wish.InReserve : 0,
            }
        );
        // Each group is sorted by itself, and nobody moves between ring and reserve. With three in
        // the ring, powers 50, 90, 70 and then 40, 20 become 90, 70, 50 and then 20, 40.
        if (outcome == TeamOutcome.Done)
            // The strongest lead the ring, the weakest the reserve.
            Close(() =>
                onClose([.. team.Take(PartyDraft.InRing).OrderByDescending(PowerOf), .. team.Skip(PartyDraft.InRing).OrderBy(PowerOf)])
            );
        else
            yield return Root.Notice(TeamOutcomes.TextOf(outcome));
    }
}
