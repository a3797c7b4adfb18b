namespace Vortan.Rules.Master;

/// <summary>All master tables, each under its own name. Don't keep a table: a reloaded group has new ones.</summary>
public sealed partial class OriginalMasterData
{
    /// <summary>The groups in the order in which they are checked, downloaded and read.</summary>
    public MasterGroupBase[] saveTargetList =>
        field ??= [
            boostgroup,
            commongroup,
            charactergroup,
            itemgroup,
            missiongroup,
            abilitygroup,
            artsgroup,
            avatargroup,
            gashagroup,
            loginbonusgroup,
            storygroup,
            traininggroup,
            ratinggroup,
            dispatchgroup,
            eventgroup,
            shopgroup,
            tutorialgroup,
            helpgroup,
            settinggroup,
            cargogroup,
        ];
}
