using Vortan.Data.Characters;
using Vortan.Data.Rules;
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
/// <param name="Offered">What he can switch. Anything else is as it is without his doing.</param>
/// <param name="Terms">Adds what the place asks for.</param>
public sealed record AutoTeaming(Setting Saved, TeamSwitch[] Offered, Func<TeamWish, TeamWish> Terms)
{
    /// <summary>Without a switch of their own: teams are strong, and reserves help.</summary>
    private static readonly TeamSwitch[] always = [TeamSwitch.EditBattleMember, TeamSwitch.DeCombatPower, TeamSwitch.DeAbilityBonus];

    /// <summary>The party as it is, for what the player does not want to change.</summary>
    public IReadOnlyList<PartyMember> Current { get; init; } = [];

    /// <summary>Wishes that the player has to turn on himself.</summary>
    public TeamSwitch[] OffAtFirst { get; init; } = [];
    public bool HasTag { get; init; }
    public bool HasLevel { get; init; }

    /// <summary>Whether reserves can also be chosen by their strength.</summary>
    public bool HasPriority { get; init; }

    /// <summary>Where reserves have no switch of their own, they come with the ring.</summary>
    public TeamSwitch ReserveSwitch =>
        Offered.Contains(TeamSwitch.EditSupportMember) ? TeamSwitch.EditSupportMember : TeamSwitch.EditBattleMember;

    /// <summary>A party for the story, for a certain stage if there is one.</summary>
    public static AutoTeaming ForStory(story_master.Data? stage, IReadOnlyList<PartyMember> current)
    {
        TeamSwitch[] forStage = stage == null ? [] : [TeamSwitch.FeautureCharacter, TeamSwitch.AdantageAttribute, TeamSwitch.Challenge];
        return new(
            UserDataRoot.Instance.localSaveData.storyBattleAutoTeamingSetting,
            [TeamSwitch.EditBattleMember, .. forStage, TeamSwitch.EditEquip],
            wish => stage == null ? wish : wish.For(stage)
        )
        {
            Current = current,
            HasTag = true,
            HasPriority = true,
        };
    }

    /// <summary>Whoever has not wished for anything wants to be stronger.</summary>
    public Setting Strongest() =>
        new LocalSaveData.StoryAutoTeamSettings
        {
            flag = Offered
                .Except(OffAtFirst)
                .Except(CommonAutoTeamingDialog.Preferences.Select(static taste => taste.Wish))
                .Aggregate(0, static (flags, wish) => flags | 1 << (int)wish),
            attributeID = new SettingOption().attribute,
        };

    /// <summary>The wishes of the last time.</summary>
    public Setting CopyOfSaved()
    {
        var copy = Strongest();
        if (Saved.saved)
            copy.SetConditionData(Saved);
        return copy;
    }

    public bool IsOn(Setting setting, TeamSwitch wish)
    {
        if (wish == TeamSwitch.EditEquip && !UserDataRoot.Instance.UserData.Tutorial.isGameModeUnlockClear(Unlock.EQUIP_CHANGE))
            return false;
        return Offered.Contains(wish) ? (setting.flag >> (int)wish & 1) != 0 : always.Contains(wish);
    }

    public static SettingOption TagOf(Setting setting) =>
        new()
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
                Present = Current,
                MinLevel = HasLevel ? setting.minLevel : 0,
                IsWeakestFirst = !On(TeamSwitch.DeCombatPower),
                IsReserveForBonus = setting.prioritizeBonus == 0 && On(TeamSwitch.DeAbilityBonus),
                Filter = element < 0 ? null : unit => PartyFighters.ElementsOf(unit.id).Contains(element),
                WithEquipment = On(TeamSwitch.EditEquip),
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
                Opponents = On(TeamSwitch.AdantageAttribute) ? wish.Opponents : [],
                Tasks = On(TeamSwitch.Challenge) ? wish.Tasks : null,
            }
        );
    }
}
