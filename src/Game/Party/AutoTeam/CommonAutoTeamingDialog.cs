using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Fighters;
using Setting = Vortan.Data.Save.LocalSaveData.CommonAutoTeamSetting;

namespace Vortan.Game.Party;

/// <summary>Lets the game build a team: the player says what matters to him, and his wishes are remembered.</summary>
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
    private static readonly (TeamSwitch Wish, TextId Words)[] others =
    [
        (TeamSwitch.EditSupportMember, Texts.Cha.ChooseReserve),
        (TeamSwitch.DeAbilityBonus, Texts.Cha.HelpfulFirst),
        (TeamSwitch.EditEquip, Texts.Cha.AlsoEquip),
    ];

    /// <summary>Wishes for which somebody weaker may come.</summary>
    internal static IEnumerable<(TeamSwitch Wish, TextId Words)> Preferences => ring.Skip(2);

    private AutoTeaming? teaming;
    private Action<IReadOnlyList<PartyMember>> onMade = static _ => { };
    private Setting setting = new Data.Save.LocalSaveData.StoryAutoTeamSettings();

    public required Text tagText { get; init; }
    public required Text levelText { get; init; }
    public required ButtonExpansion tagButton { get; init; }
    public required ButtonExpansion levelButton { get; init; }
    public required IReadOnlyDictionary<TeamSwitch, CheckBoxExpansion> switches { get; init; }
    public required ToggleGroup priority { get; init; }
    public required ButtonExpansion buildButton { get; init; }

    [Screen("CommonAutoTeamingDialog")]
    private static SceneObject View(UiKit ui)
    {
        CommonAutoTeamingDialog dialog = null!;
        var (tag, level) = (
            ui.Button("", out var tagText, ButtonLook.Light, BoxDialogs.Inner, 92),
            ui.Button("", out var levelText, ButtonLook.Light, BoxDialogs.Inner, 92)
        );
        tag.onClick += () => dialog.Run(dialog.ChooseTag());
        level.onClick += () => dialog.Run(dialog.ChooseLevel());
        var switches = ring.Concat(others).ToDictionary(static line => line.Wish, line => ui.CheckLine(line.Words));
        foreach (var (wish, check) in switches)
            check.CheckBoxChanged += isOn => dialog.Set(wish, isOn);
        var priority = ui.Toggle(BoxDialogs.Inner, 88, Texts.Cha.ReserveHelps, Texts.Cha.ReserveStrong);
        var (cancel, build) = (ui.CancelButton(), ui.Button(Texts.Cha.BuildTeam, width: 400, height: 112));
        build.onClick += () => dialog.Run(dialog.Build());
        Element[] parts =
        [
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
                    tagText = tagText,
                    levelText = levelText,
                    tagButton = tag,
                    levelButton = level,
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
        foreach (var (wish, check) in switches)
            check.SetupCheckBox(teaming.IsOn(setting, wish));
        priority.SetupChange(setting.prioritizeBonus != 0);
    }

    /// <summary>Only what counts here can be seen, and only what is turned on has more to choose.</summary>
    protected override void Show()
    {
        if (teaming == null)
            return;
        var (hasRing, hasReserve) = (teaming.IsOn(setting, TeamSwitch.EditBattleMember), teaming.IsOn(setting, teaming.ReserveSwitch));
        foreach (var (wish, check) in switches)
        {
            var isPart = wish is TeamSwitch.EditBattleMember or TeamSwitch.EditSupportMember or TeamSwitch.EditEquip;
            check.Owner.Active = teaming.Offered.Contains(wish) && (isPart || (wish == TeamSwitch.DeAbilityBonus ? hasReserve : hasRing));
        }
        tagButton.Owner.Active = teaming.HasTag && hasRing;
        levelButton.Owner.Active = teaming.HasLevel && hasRing;
        priority.Owner.Active = teaming.HasPriority && hasReserve;
        tagText.Content = $"{Words.Of(World, Texts.Cha.WhichFighters)}: {TagSelectDialog.NameOf(World, AutoTeaming.TagOf(setting))}";
        levelText.Content = $"{Words.Of(World, Texts.Cha.LowestLevel)}: {MinLevels.NameOf(World, setting.minLevel)}";
        buildButton.Enable(hasRing || hasReserve || teaming.IsOn(setting, TeamSwitch.EditEquip));
    }

    private void Set(TeamSwitch wish, bool isOn)
    {
        setting.flag = isOn ? setting.flag | 1 << (int)wish : setting.flag & ~(1 << (int)wish);
        Show();
        Fit();
    }

    private IEnumerator ChooseTag()
    {
        yield return Root.ChooseTag(
            AutoTeaming.TagOf(setting),
            chosen =>
                (setting.tagSelectType, setting.tagElementID, setting.attributeID) = (chosen.selectType, chosen.elementId, chosen.attribute)
        );
        Show();
    }

    private IEnumerator ChooseLevel()
    {
        yield return MinLevels.Ask(Root, setting.minLevel, level => setting.minLevel = level);
        Show();
    }

    private IEnumerator Build()
    {
        if (teaming == null)
            yield break;
        setting.prioritizeBonus = teaming.HasPriority && priority.isOn ? 1 : 0;
        teaming.Saved.SetConditionData(setting);
        var (outcome, team) = teaming.Make(setting);
        if (outcome == TeamOutcome.Done)
            Close(() => onMade(team));
        else
            yield return Root.Notice(Words.Of(World, Kind.CHA, TeamOutcomes.TextOf(outcome)));
    }
}

public static class TeamOutcomes
{
    /// <summary>Why there is no team, and what helps.</summary>
    public static int TextOf(TeamOutcome outcome) =>
        outcome switch
        {
            TeamOutcome.NobodyAllowed => 6032,
            TeamOutcome.NobodyFits => 6033,
            TeamOutcome.TasksUnmet => 6034,
            TeamOutcome.NobodyFree => 6039,
            _ => 6026,
        };
}

/// <summary>The lowest level of those who come along.</summary>
public static class MinLevels
{
    private static readonly int[] levels = [0, 50, 100, 200, 300, 500, 700, 1000];

    public static string NameOf(World world, int level) => level <= 1 ? Words.Of(world, Texts.Cha.Any) : $"{level}";

    public static IEnumerator Ask(SceneRoot root, int level, Action<int> decide)
    {
        var pick = root.Choose(
            Words.Of(root.World, Texts.Cha.LowestLevel),
            [.. levels.Select(level => NameOf(root.World, level))],
            Math.Max(0, Array.IndexOf(levels, level))
        );
        yield return pick;
        if (pick.Index is { } index)
            decide(levels[index]);
    }
}
