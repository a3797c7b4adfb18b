/*
 * Explains panels whose effect doesn't fit on one line. OpenDetail picks a dialog by the kind of
 * the panel last looked at: ability panels get a list of abilities from the master tables, the
 * others a comparison of the fighter without and with that panel. IsLarge tells the page when to
 * show the detail button, and Refresh uses it to keep such panels out of the gains.
 */
using Vortan.Game.Fighters;
using ParamType = Vortan.Data.Rules.BoostFunction.ParamType;

namespace Vortan.Game.Growth;

// Panels whose effect takes more than a line: the next board, and what fighters learn for life.
public sealed partial class SoulBoostBoardScene
{
    /// <summary>
    /// The way to the next board counts only while there is a next board; ability panels count on
    /// any board.
    /// </summary>
    private bool IsLarge(int panel) => panel == BoardPlan.ClassUp && board.Next != null || KindOf(panel) == ParamType.UniqueAbility;

    /// <summary>
    /// A panel without a worth row becomes -1, so callers needn't test for null first.
    /// </summary>
    private ParamType KindOf(int panel) => (ParamType)(board.WorthOf(panel)?.boost_status1_id ?? -1);

    private void OpenDetail()
    {
        // The local keeps the panel fixed for the lambdas below, whatever happens to looked
        // meanwhile.
        var panel = looked;
        if (KindOf(panel) == ParamType.UniqueAbility)
            Root.Open<SoulBoostUniqueAbilityPanelInfoDetailDialog>(dialog =>
                dialog.Setting(AbilitiesOf(World, fighterId, board.WorthOf(panel)!.boost_status1_param))
            );
        else
            Root.Open<SoulBoostPanelInfoDetailDialog>(dialog => dialog.Setting(With([]), With([panel])));
    }

    /// <summary>What a group of abilities gives, before and after an awakening and in each form of the fighter.</summary>
    private static List<SkillWords> AbilitiesOf(World world, int fighter, int group)
    {
        var hasForms = Master.character_spec_master.GetData(fighter) is { next_form_id: > 0 };
        string Form(int form) => Words.Of(world, form == 0 ? Texts.Cus.BeforeTransforming : Texts.Cus.AfterTransforming);
        // The -1 cases have to come before the wildcards, which would take them for awakened. With
        // awakening 0 and form 0, a fighter with forms gets the words for before awakening, then
        // those for before transforming in brackets.
        string Title(int awakening, int form) =>
            (awakening, hasForms) switch
            {
                (-1, false) => Words.Of(world, Texts.Cha.ItsOwnAbility),
                (-1, true) => Form(form),
                (0, false) => Words.Of(world, Texts.Cha.BeforeAwakening),
                (_, false) => Words.Of(world, Texts.Cha.AfterAwakening),
                (0, true) => $"{Words.Of(world, Texts.Cha.BeforeAwakening)} [{Form(form)}]",
                _ => $"{Words.Of(world, Texts.Cha.AfterAwakening)} [{Form(form)}]",
            };
        // The order matters beyond this list, because Refresh writes the first name on the panel.
        // Sorting by plenty_id puts -1 before 0; rows for which no words can be made are dropped
        // by OfType.
        return
        [
            .. Master
                .boost_ability_correlation_master.Rows(static row => row.ability_group_id, group)
                .Where(static row => row.show_flag != 0)
                .OrderBy(static row => row.plenty_id)
                .ThenBy(static row => row.form_id)
                .Select(row => SkillWords.Ability(world, Title(row.plenty_id, row.form_id), row.ability_id))
                .OfType<SkillWords>(),
        ];
    }
}

/// <summary>All that one large panel would change.</summary>
public sealed class SoulBoostPanelInfoDetailDialog(BoxFrame frame, StatRise rises, SkillColumn abilities)
    : RankUpStatusUpDetailDialog(frame, rises, abilities)
{
    [Screen("SoulBoostPanelInfoDetailDialog")]
    private static SceneObject View(UiKit ui) =>
        Build(
            ui,
            Texts.Slb.WhatItGives,
            static (frame, rises, abilities, close) => new SoulBoostPanelInfoDetailDialog(frame, rises, abilities) { buttons = [close] }
        );
}

/// <summary>The abilities behind a panel, with what they do.</summary>
public sealed class SoulBoostUniqueAbilityPanelInfoDetailDialog(BoxFrame frame) : BoxDialog(frame)
{
    private IReadOnlyList<SkillWords> shown = [];

    public required SkillColumn abilities { get; init; }
    public required Text NoneObject { get; init; }

    [Screen("SoulBoostUniqueAbilityPanelInfoDetailDialog")]
    private static SceneObject View(UiKit ui)
    {
        var (abilities, none) = (
            SkillColumn.Make(ui, BoxDialogs.Inner),
            ui.Paragraph(Texts.Slb.NoAbilities, BoxDialogs.Inner, color: Tint.Soft, align: Align.Center)
        );
        var close = ui.Button(Texts.Com.Close, width: 420, height: 112);
        return ui.Box(
            Texts.Slb.RiseAbility,
            frame => new SoulBoostUniqueAbilityPanelInfoDetailDialog(frame)
            {
                abilities = abilities,
                NoneObject = none,
                buttons = [close],
            },
            abilities,
            none,
            close
        );
    }

    public void Setting(IReadOnlyList<SkillWords> info_list) => shown = info_list;

    protected override void Show()
    {
        abilities.Show(shown);
        // The note stands in for the list when the group has no abilities to show.
        NoneObject.Owner.Active = shown.Count == 0;
    }
}
