using Vortan.Data;
using Vortan.Data.Characters;
using Vortan.Data.Save;
using Vortan.Game.Fighters;
using Setting = Vortan.Data.Save.LocalSaveData.CommonAutoTeamSetting;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Party;

/// <summary>The player's wishes, by the bits in which they are stored.</summary>
public enum TeamSwitch
{
    EditBattleMember,
    DeCombatPower,
    FeautureCharacter,
    FeautureTag,
    AdantageAttribute,
    Challenge,
    EditSupportMember = 15,
    DeAbilityBonus,
    EditEquip = 25,
}

/// <summary>
/// A place for which the game builds teams: what the player can wish there, and what the place itself asks for.
/// <code>Root.Open&lt;CommonAutoTeamingDialog&gt;(dialog => dialog.Setting(AutoTeaming.ForStory(stage, members), team => …));</code>
/// </summary>
/// <param name="Saved">Where the wishes are kept.</param>
/// <param name="Offered">The switches that this place shows. All others keep their usual value.</param>
/// <param name="Terms">Adds what the place asks for.</param>
public sealed record AutoTeaming(Setting Saved, TeamSwitch[] Offered, Func<TeamWish, TeamWish> Terms)
{
    /// <summary>Without a switch of their own: teams are strong, and reserves help.</summary>
    private static readonly TeamSwitch[] always = [TeamSwitch.EditBattleMember, TeamSwitch.DeCombatPower, TeamSwitch.DeAbilityBonus];

    /// <summary>The party as it is, for what the player does not want to change.</summary>
    public IReadOnlyList<PartyMember> Current { get; init; } = [];

    public bool HasTag { get; init; }
    public bool HasLevel { get; init; }

    /// <summary>Whether reserves can also be chosen by their strength.</summary>
    public bool HasPriority { get; init; }

    /// <summary>Asks before the new team takes the party's place.</summary>
    public bool IsConfirmed { get; init; }

    /// <summary>Where reserves have no switch of their own, they come with the ring.</summary>
    public TeamSwitch ReserveSwitch =>
        Offered.Contains(TeamSwitch.EditSupportMember) ? TeamSwitch.EditSupportMember : TeamSwitch.EditBattleMember;

    /// <summary>A party for the story, for a certain stage if there is one.</summary>
    public static AutoTeaming ForStory(story_master.Data? stage, IReadOnlyList<PartyMember> current)
    {
        TeamSwitch[] forStage = stage == null ? [] : [TeamSwitch.FeautureCharacter, TeamSwitch.AdantageAttribute, TeamSwitch.Challenge];
        return new(
            Here.Saved.storyBattleAutoTeamingSetting,
            [TeamSwitch.EditBattleMember, .. forStage, TeamSwitch.EditEquip],
            wish => stage == null ? wish : wish.For(stage)
        )
        {
            Current = current,
            HasTag = true,
            IsConfirmed = true,
        };
    }

    /// <summary>The wishes of the last time. At first every switch is on.</summary>
    public Setting CopyOfSaved()
    {
        Setting copy = new LocalSaveData.StoryAutoTeamSettings
        {
            flag = Enum.GetValues<TeamSwitch>().Aggregate(0, static (flags, wish) => flags | 1 << (int)wish),
            attributeID = new SettingOption().attribute,
            minLevel = 1,
        };
        if (Saved.saved)
            copy.SetConditionData(Saved);
        return copy;
    }

    public bool IsOn(Setting setting, TeamSwitch wish)
    {
        if (wish == TeamSwitch.EditEquip && !Player.Tutorial.isGameModeUnlockClear(Unlock.EQUIP_CHANGE))
            return false;
        return Offered.Contains(wish) ? (setting.flag >> (int)wish & 1) != 0 : always.Contains(wish);
    }

    public static SettingOption TagOf(Setting setting) =>
        setting.tagSelectType == 0
            ? new()
            : new()
            {
                selectType = setting.tagSelectType,
                elementId = setting.tagElementID,
                attribute = setting.attributeID,
            };

    public (TeamOutcome Outcome, IReadOnlyList<PartyMember> Team) Make(Setting setting)
    {
        bool On(TeamSwitch wish) => IsOn(setting, wish);
        var withReserve = On(ReserveSwitch);
        var element = HasTag ? TagSelectDialog.ElementOf(TagOf(setting)) : -1;
        var wish = Terms(
            new TeamWish
            {
                MinLevel = HasLevel ? setting.minLevel : 0,
                IsWeakestFirst = !On(TeamSwitch.DeCombatPower),
                IsReserveForBonus = setting.prioritizeBonus == 0,
                IsLeastHelpFirst = !On(TeamSwitch.DeAbilityBonus),
                Filter = element < 0 ? null : unit => PartyFighters.ElementsOf(unit.id).Contains(element),
            }
        );
        return TeamMaker.Make(
            wish with
            {
                Ring =
                    On(TeamSwitch.EditBattleMember) ? null
                    : withReserve ? [.. Current.Take(wish.InRing)]
                    : Current,
                InReserve = withReserve ? wish.InReserve : 0,
                Favour = On(TeamSwitch.FeautureCharacter) || On(TeamSwitch.FeautureTag) ? wish.Favour : null,
                IsAgainstWinds = On(TeamSwitch.AdantageAttribute),
                Tasks = On(TeamSwitch.Challenge) ? wish.Tasks : null,
                Dressed = On(TeamSwitch.EditEquip) ? wish.Dressed : 0,
            }
        );
    }
}
