/*
 * Tells the player that a fighter has awakened and asks whether to go to the boards. Setting must
 * come before Show, which takes the face, the rank and the text from characterId; DoneStart then
 * adds the sound and the confetti. The dialog opens no boards itself: it only keeps the answer in
 * isDecide for whoever opened it.
 */
using Vortan.Game.Items;

namespace Vortan.Game.Growth;

/// <summary>A fighter has awakened by a draw, and the boards have new panels. Asks whether to go there.</summary>
public sealed class PlentySoulBoostTransitionDialog(BoxFrame frame) : BoxDialog(frame)
{
    private int characterId = FighterNews.SomebodyWhoAwakens;

    public required FrameIcon icon { get; init; }
    public required Text text { get; init; }
    public required Confetti effect { get; init; }
    public bool isDecide { get; private set; }

    [Screen("PlentySoulBoostTransitionDialog")]
    private static SceneObject View(UiKit ui)
    {
        PlentySoulBoostTransitionDialog dialog = null!;
        var (icon, text, effect) = (ui.FrameIcon(300), ui.Paragraph("", BoxDialogs.Inner, align: Align.Center), ui.Confetti(50));
        UiKit.At(effect, .5f, .5f).Owner.SetParent(icon.Owner);
        var (no, yes) = (ui.CancelButton(Texts.Com.Later), ui.Button(Texts.Slb.SeeBoards, width: 400, height: 112, icon: "up"));
        // Only this button sets the answer, so closing by the other one leaves isDecide false.
        yes.onClick += () => dialog.isDecide = true;
        return ui.Box(
            Texts.Com.Awakened,
            frame =>
                dialog = new(frame)
                {
                    icon = icon,
                    text = text,
                    effect = effect,
                    buttons = [no, yes],
                },
            icon,
            text,
            ui.Answers(no, yes)
        );
    }

    public void Setting(int id) => characterId = id;

    protected override void Show()
    {
        // Clears an earlier yes, in case the same dialog is shown again.
        isDecide = false;
        icon.ShowFace(characterId);
        icon.Awakened(UserDataRoot.Instance.characterParameter.GetPlentyRank(characterId));
        // A fighter without a property entry gets an empty card number instead of failing.
        text.Content = Words.Of(
            World,
            Texts.Gas.AwakenedSeePanels,
            Words.Of(World, Kind.CHARACTER_NAME, characterId),
            Master.character_property_master.GetData(characterId)?.character_card_number ?? ""
        );
    }

    public override void DoneStart()
    {
        base.DoneStart();
        World.Play(SystemCue.sys_Other_RatingMuch_SeasonStart);
        effect.Burst();
    }
}
