using Vortan.Battle.Coop;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle.Together;

/// <summary>Something that a player can do for his partner. Afterwards it rests for a while.</summary>
public sealed class HelpButton(TeamManager team, DopAction action, Image face, Image rest) : Component
{
    private const int Size = 136;

    private bool? wasChosen;

    private string Icon => action == DopAction.Cheering ? "heart" : "duel";

    public static SceneObject Build(UiKit ui, TeamManager team, DopAction action, BattleHudSoundPlayer sounds)
    {
        var root = ui.Node("help", Size, Size);
        var face = ui.Picture(TogetherLooks.Help("duel", isChosen: false), Size, Size);
        var rest = ui.Picture(TogetherLooks.Rest, Size, Size);
        (rest.Type, rest.FillMethod) = (ImageType.Filled, FillMethod.Radial360);
        UiKit.At(face, .5f, .5f).Owner.SetParent(root, keepWorld: false);
        UiKit.At(rest, .5f, .5f).Owner.SetParent(face.Owner, keepWorld: false);
        var words = action == DopAction.Cheering ? Texts.Btl.CheerOn : Texts.Btl.TauntHim;
        var word = ui.Label(words, Style.OnPicture, width: 200, align: Align.Center);
        UiKit.At(word, .5f, .5f, 0, -88).Owner.SetParent(face.Owner, keepWorld: false);
        ui.Pressable(face)
            .AddOnClickEvent(() =>
            {
                team.ReserveDop(action);
                if (team.IsDopReserved(action))
                    sounds.PlayCommonHudSound(CommonHudCue.DopCoverButtonTap);
            });
        return root.Add(new HelpButton(team, action, face, rest)).Owner;
    }

    protected override void OnUpdate()
    {
        var (time, most) = team.status.varDopTeamStatus!.coolTimes[(int)action];
        rest.FillAmount = most > 0 ? time / most : 0;
        var isChosen = team.IsDopReserved(action);
        if (isChosen == wasChosen)
            return;
        face.Sprite = TogetherLooks.Help(Icon, isChosen);
        wasChosen = isChosen;
    }
}
