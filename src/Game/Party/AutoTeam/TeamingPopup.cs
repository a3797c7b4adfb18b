/*
 * Asks the player what kind of automatic team to build and, in a separate static step, builds it.
 * Show resets the choice, SetTeamingTargetType alone changes the target and redraws the controls,
 * and Decide closes the popup with IsDecided set. IsDecided tells whether Wanted is meant to be
 * used, and Make turns that result into members without touching the popup.
 */
using Vortan.Data.Save;
using Vortan.Game.Fighters;
using Vortan.Game.Home;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Party;

/// <summary>The short way to a team: everything, only fighters or only equipment, and one tag or wind.</summary>
public sealed class TeamingPopup(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// The values double as indices into targetBoxes, so their order must match the order of the
    /// boxes in View.
    /// </summary>
    public enum TeamingTargetType
    {
        Party,
        Character,
        Equip,
    }

    public readonly record struct Result(TeamingTargetType TargetType, SettingOption? Tag);

    private TeamingTargetType target;
    private SettingOption option = new();

    public required CheckBoxExpansion[] targetBoxes { get; init; }
    public required ButtonExpansion tagButton { get; init; }
    public required Text tagText { get; init; }

    public bool IsDecided { get; private set; }
    public Result Wanted => new(target, option);

    private static bool CanEquip => Player.Tutorial.isGameModeUnlockClear(Unlock.EQUIP_CHANGE);

    [Screen("TeamingPopup")]
    private static SceneObject View(UiKit ui)
    {
        TeamingPopup dialog = null!;
        CheckBoxExpansion[] boxes =
        [
            ui.CheckLine(Texts.Cha.WholeParty),
            ui.CheckLine(Texts.Cha.OnlyFighters),
            ui.CheckLine(Texts.Cha.OnlyEquipment),
        ];
        // Each round has its own i, so each handler keeps its index: the box at 2 asks for Equip.
        // The dialog is read only on a touch, once the frame callback has set it.
        foreach (var (i, box) in boxes.Index())
            box.CheckBoxChanged += _ => dialog.SetTeamingTargetType((TeamingTargetType)i);
        ui.ShutUntilOpen<EquipChange>(boxes[(int)TeamingTargetType.Party]);
        ui.ShutUntilOpen<EquipChange>(boxes[(int)TeamingTargetType.Equip]);
        var tag = ui.Button("", out var tagText, ButtonLook.Light, BoxDialogs.Inner, 92);
        tag.onClick += () => dialog.Run(dialog.ChooseTag());
        var (cancel, build) = (ui.CancelButton(), ui.Button(Texts.Cha.BuildTeam, width: 400, height: 112));
        build.onClick += () => dialog.Run(dialog.Decide());
        return ui.Box(
            Texts.Cha.AutoTeam,
            frame =>
                dialog = new TeamingPopup(frame)
                {
                    buttons = [cancel],
                    targetBoxes = boxes,
                    tagButton = tag,
                    tagText = tagText,
                },
            boxes[0],
            boxes[1],
            boxes[2],
            tag,
            ui.Answers(cancel, build)
        );
    }

    /// <param name="party">The present members, who stay if only equipment is changed.</param>
    public static IReadOnlyList<PartyMember> Make(Result result, IReadOnlyList<PartyMember> party)
    {
        // Equip works on copies, so the new pieces go onto these and not onto the members passed
        // in.
        var members =
            result.TargetType == TeamingTargetType.Equip
                ? [.. party.Select(static member => member.Copy())]
                : TeamMaker.MakeQuick(TagSelectDialog.ElementOf(result.Tag));
        if (result.TargetType != TeamingTargetType.Character)
            TeamMaker.MakeEquip(members);
        return members;
    }

    protected override void Show()
    {
        (IsDecided, option) = (false, new());
        SetTeamingTargetType(CanEquip ? TeamingTargetType.Party : TeamingTargetType.Character);
    }

    private void SetTeamingTargetType(TeamingTargetType type)
    {
        // While equipment is locked, Party and Equip open the unlock dialog and carry on as
        // Character.
        if (type != TeamingTargetType.Character && !CanEquip)
        {
            Run(Root.OpenUnlockDialog(Unlock.EQUIP_CHANGE));
            type = TeamingTargetType.Character;
        }
        target = type;
        // Redraws the boxes after a refused choice too, so that the mark goes back to Character.
        foreach (var (i, box) in targetBoxes.Index())
            box.SetupCheckBox(i == (int)type);
        tagButton.Owner.Active = type != TeamingTargetType.Equip;
        tagText.Content = Words.Named(World, Texts.Cha.WhichFighters, TagSelectDialog.NameOf(World, option));
        Fit();
    }

    private IEnumerator ChooseTag()
    {
        yield return Root.ChooseTag(option, chosen => option = chosen);
        // The target stays the same; the call is there to rebuild tagText from the new option.
        SetTeamingTargetType(target);
    }

    private IEnumerator Decide()
    {
        // Equip keeps the present fighters, so it needs no question. A no leaves the popup open
        // and undecided.
        if (target != TeamingTargetType.Equip)
        {
            var question = Root.Confirm(Texts.Cha.ConfirmNewParty);
            yield return question;
            if (!question.IsYes)
                yield break;
        }
        IsDecided = true;
        Close();
    }
}
