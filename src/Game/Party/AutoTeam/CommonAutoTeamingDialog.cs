/*
 * Shows the player's wishes for an automatic team as switches and turns them into a team on
 * demand. View builds the rows, then the opener has to call Setting with the place and a receiver;
 * until then Show and Build do nothing. The player's changes go into a working copy in setting,
 * and Show derives from it which rows are visible. Build writes the copy back to the stored
 * wishes, lets AutoTeaming.Make choose the members and hands them to the receiver through Close.
 * The two helper classes below supply the texts for failures and the row for the lowest level.
 */
using System.Globalization;
using Vortan.Data.Characters;
using Vortan.Game.Fighters;
using Vortan.Game.Home;
using Setting = Vortan.Data.Save.LocalSaveData.CommonAutoTeamSetting;

namespace Vortan.Game.Party;

/// <summary>Builds a team by the player's settings, which are stored for the next time.</summary>
public sealed class CommonAutoTeamingDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>What the switches say, those of the ring first. The first of each part turns the others on.</summary>
    private static readonly (TeamSwitch Wish, TextId Words)[] ring =
    [
        (TeamSwitch.EditBattleMember, Texts.Cha.ChooseRing),
        (TeamSwitch.DeCombatPower, Texts.Cha.StrongestFirst),
        (TeamSwitch.FeautureCharacter, Texts.Cha.FavouredFirst),
        (TeamSwitch.FeautureTag, Texts.Cha.FavouredFirst),
        (TeamSwitch.AdantageAttribute, Texts.Cha.AgainstTheWind),
        (TeamSwitch.Challenge, Texts.Cha.ForTheTasks),
    ];
    /// <summary>
    /// View places these one by one, while the entries of the ring's list follow by themselves. A
    /// new entry here gets a check box but also needs its own line in the parts.
    /// </summary>
    private static readonly (TeamSwitch Wish, TextId Words)[] others =
    [
        (TeamSwitch.EditSupportMember, Texts.Cha.ChooseReserve),
        (TeamSwitch.DeAbilityBonus, Texts.Cha.HelpfulFirst),
        (TeamSwitch.EditEquip, Texts.Cha.AlsoEquip),
    ];

    private AutoTeaming? teaming;
    private Action<IReadOnlyList<PartyMember>> onMade = static _ => { };
    /// <summary>
    /// A copy from CopyOfSaved takes this place in Setting, so leaving the dialog without building
    /// keeps the stored wishes as they were.
    /// </summary>
    private Setting setting = new Data.Save.LocalSaveData.StoryAutoTeamSettings();

    /// <summary>Above the settings of those who fight, where they are not called a party.</summary>
    public required SceneObject heading { get; init; }
    public required Text tagText { get; init; }
    public required ButtonExpansion tagButton { get; init; }
    public required InputField levelField { get; init; }
    public required SceneObject levelRow { get; init; }
    public required IReadOnlyDictionary<TeamSwitch, CheckBoxExpansion> switches { get; init; }
    /// <summary>
    /// On means that reserves are chosen by strength, off that they are chosen by how much they
    /// help the ring.
    /// </summary>
    public required ToggleGroup priority { get; init; }
    public required ButtonExpansion buildButton { get; init; }

    [Screen("CommonAutoTeamingDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The handlers below capture this variable, which gets its value from the factory given to
        // ui.Box. None of them may run before that.
        CommonAutoTeamingDialog dialog = null!;
        var tag = ui.Button("", out var tagText, ButtonLook.Light, BoxDialogs.Inner, 92);
        tag.onClick += () => dialog.Run(dialog.ChooseTag());
        var level = ui.LevelRow(out var levelField);
        // The wish is the key, so a wish that stood twice in the two lists would throw here.
        var switches = ring.Concat(others).ToDictionary(static line => line.Wish, line => ui.CheckLine(line.Words));
        foreach (var (wish, check) in switches)
            check.CheckBoxChanged += isOn => dialog.Set(wish, isOn);
        var priority = ui.Toggle(BoxDialogs.Inner, 88, Texts.Cha.ReserveHelps, Texts.Cha.ReserveStrong);
        var (cancel, build) = (ui.CancelButton(), ui.Button(Texts.Cha.BuildTeam, width: 400, height: 112));
        build.onClick += () => dialog.Run(dialog.Build());
        ui.ShutUntilOpen<EquipChange>(switches[TeamSwitch.EditEquip]);
        var heading = ui.Label(Texts.Cha.WhoFights, Style.Cell, Tint.Soft, BoxDialogs.Inner);
        Element[] parts =
        [
            heading,
            switches[TeamSwitch.EditBattleMember],
            tag,
            level,
            .. ring.Skip(1).Select(line => (Element)switches[line.Wish]),
            switches[TeamSwitch.EditSupportMember],
            priority,
            switches[TeamSwitch.DeAbilityBonus],
            switches[TeamSwitch.EditEquip],
            ui.Answers(cancel, build),
        ];
        return ui.Box(
            Texts.Cha.AutoTeam,
            frame =>
                dialog = new CommonAutoTeamingDialog(frame)
                {
                    buttons = [cancel],
                    heading = heading.Owner,
                    tagText = tagText,
                    tagButton = tag,
                    levelRow = level,
                    levelField = levelField,
                    switches = switches,
                    priority = priority,
                    buildButton = build,
                },
            parts
        );
    }

    /// <param name="onMade">Gets the team in the order of a party. Nothing has changed until then.</param>
    public void Setting(AutoTeaming teaming, Action<IReadOnlyList<PartyMember>> onMade)
    {
        this.teaming = teaming;
        this.onMade = onMade;
        setting = teaming.CopyOfSaved();
        // IsOn is asked instead of the bare bits, because it also knows the usual values of
        // switches that are not offered and keeps equipment off until that feature is unlocked.
        foreach (var (wish, check) in switches)
            check.SetupCheckBox(teaming.IsOn(setting, wish));
        // Against what the name suggests, 0 stands for reserves that help and any other value for
        // strong ones; AutoTeaming.Make reads it the same way.
        priority.SetupChange(setting.prioritizeBonus != 0);
        levelField.Text = $"{setting.minLevel}";
    }

    /// <summary>Only what counts here can be seen, and only what is turned on has more to choose.</summary>
    protected override void Show()
    {
        if (teaming == null)
            return;
        // Where reserves have no switch of their own, as in ForStory, ReserveSwitch is that of the
        // ring, and both values are equal.
        var (hasRing, hasReserve) = (teaming.IsOn(setting, TeamSwitch.EditBattleMember), teaming.IsOn(setting, teaming.ReserveSwitch));
        foreach (var (wish, check) in switches)
        {
            // These three stay visible even when off, or the player could not turn them on again.
            // Of the others, DeAbilityBonus follows the reserve and the rest follow the ring.
            var isPart = wish is TeamSwitch.EditBattleMember or TeamSwitch.EditSupportMember or TeamSwitch.EditEquip;
            check.Owner.Active = teaming.Offered.Contains(wish) && (isPart || (wish == TeamSwitch.DeAbilityBonus ? hasReserve : hasRing));
        }
        heading.Active = !teaming.IsConfirmed;
        tagButton.Owner.Active = teaming.HasTag && hasRing;
        levelRow.Active = teaming.HasLevel && hasRing;
        priority.Owner.Active = teaming.HasPriority && hasReserve;
        tagText.Content = Words.Named(World, Texts.Cha.WhichFighters, TagSelectDialog.NameOf(World, AutoTeaming.TagOf(setting)));
        // With ring, reserve and equipment all off there would be nothing to build.
        buildButton.Enable(hasRing || hasReserve || teaming.IsOn(setting, TeamSwitch.EditEquip));
    }

    private void Set(TeamSwitch wish, bool isOn)
    {
        // A locked switch jumps back and offers the unlock dialog instead. Returning here leaves
        // its stored bit unchanged.
        if (switches[wish].isLock)
        {
            switches[wish].SetupCheckBox(false);
            Run(Root.OpenUnlockDialog(Data.Player.UserData.TutorialData.UNLOCK_TYPE.EQUIP_CHANGE));
            return;
        }
        // Each wish is one bit at the position of its enum value. FeautureCharacter is 2, so its
        // mask is 4: turning it off makes 7 into 3, turning it on makes 3 into 7 again.
        // Renumbering the enum would change the meaning of stored flags.
        setting.flag = isOn ? setting.flag | 1 << (int)wish : setting.flag & ~(1 << (int)wish);
        Show();
        Fit();
    }

    /// <summary>
    /// The three values belong together: with a selectType of 0, TagOf ignores the other two and
    /// returns an empty choice.
    /// </summary>
    private IEnumerator ChooseTag()
    {
        yield return Root.ChooseTag(
            AutoTeaming.TagOf(setting),
            chosen =>
                (setting.tagSelectType, setting.tagElementID, setting.attributeID) = (chosen.selectType, chosen.elementId, chosen.attribute)
        );
        Show();
    }

    private IEnumerator Build()
    {
        if (teaming == null)
            yield break;
        // Where the place does not offer this choice, 0 is stored, and reserves are chosen for
        // their help.
        setting.prioritizeBonus = teaming.HasPriority && priority.isOn ? 1 : 0;
        // An empty field keeps the level that was set before.
        setting.minLevel = LevelFields.LevelOf(levelField, setting.minLevel);
        // Stored before the team is made, so the wishes are kept even if no team is found or the
        // player declines it.
        teaming.Saved.SetConditionData(setting);
        var (outcome, team) = teaming.Make(setting);
        if (outcome != TeamOutcome.Done)
        {
            // The dialog closes without calling onMade, so the opener gets no team.
            yield return Root.Notice(TeamOutcomes.TextOf(outcome));
            Close();
            yield break;
        }
        // The question is for a newly chosen ring. If the ring stays and just reserves or
        // equipment change, the team goes out at once.
        if (teaming.IsConfirmed && teaming.IsOn(setting, TeamSwitch.EditBattleMember))
        {
            var question = Root.Confirm(Texts.Cha.ConfirmNewParty);
            yield return question;
            // The dialog stays open after a no, and the settings can be changed for another try.
            if (!question.IsYes)
                yield break;
        }
        Close(() => onMade(team));
    }
}

/// <summary>
/// Done has no text of its own and would fall through to the one about equipment, so callers have
/// to check for success first, as Build does.
/// </summary>
public static class TeamOutcomes
{
    /// <summary>Why there is no team, and what helps.</summary>
    public static TextId TextOf(TeamOutcome outcome) =>
        outcome switch
        {
            TeamOutcome.NobodyAllowed => Texts.Cha.NobodyMeetsConditions,
            TeamOutcome.NobodyFits => Texts.Cha.NobodyMatchesFilter,
            TeamOutcome.TasksUnmet => Texts.Cha.NobodyDoesTheseTasks,
            TeamOutcome.NobodyFree => Texts.Cha.NobodyIsFree,
            _ => Texts.Cha.NoEquipmentMatches,
        };
}

/// <summary>The lowest level of those who come along.</summary>
public static class LevelFields
{
    public static SceneObject LevelRow(this UiKit ui, out InputField field)
    {
        const int Width = 220,
            Height = 84;
        // As many characters as the highest level has digits. This limits the length, not the
        // value: if nobody reaches the typed level, MakeRing answers NobodyFits.
        field = ui.Field("", Width, Height, mostCharacters: $"{CharacterParameterGenerator.LevelMax}".Length);
        // Digits alone keep signs and letters away from int.Parse in LevelOf, which handles just
        // the empty text itself.
        field.Accepts = char.IsAsciiDigit;
        return ui.Node(
            "level",
            BoxDialogs.Inner,
            Height,
            UiKit.At(ui.Label(Texts.Cha.LowestLevel, Style.Cell, Tint.Text, 500), 0, .5f, 250),
            UiKit.At(field, 1, .5f, -Width / 2f)
        );
    }

    /// <param name="usual">Counts while nothing stands there.</param>
    public static int LevelOf(InputField field, int usual) =>
        field.Text == "" ? usual : int.Parse(field.Text, CultureInfo.InvariantCulture);
}
