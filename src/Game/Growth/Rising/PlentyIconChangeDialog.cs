/*
 * Shows one fighter's icon at the old and at the new awakening, side by side in a box. The opener
 * hands over the data with Setting before the box is shown, since Show fills icons and words from
 * those fields. DoneStart then lets the new icon appear and waits for a tap, which closes the box.
 * The boards button closes it too, but sets IsJump first, by which the opener can tell the two
 * ways apart.
 */
using Vortan.Engine.Animation;
using Vortan.Game.Items;

namespace Vortan.Game.Growth;

/// <summary>A fighter's icon as it was and as it will be seen in every list from now on. A touch goes on.</summary>
public sealed class PlentyIconChangeDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// These three fields hold a sample, so the box has something to show without Setting, which
    /// replaces them all together.
    /// </summary>
    private int characterId = FighterNews.SomebodyWhoAwakens;
    private FighterNews news = new(false, 7, 7, 0, 1);
    private bool hasBoards = true;

    public required FrameIcon beforeIcon { get; init; }
    public required FrameIcon afterIcon { get; init; }
    public required Image arrow { get; init; }
    public required AnimationContller change { get; init; }
    public required Text words { get; init; }
    public required Text tapText { get; init; }
    public required ButtonExpansion boardsButton { get; init; }

    /// <summary>The player wants to see the fighter's boards.</summary>
    public bool IsJump { get; private set; }

    [Screen("PlentyIconChangeDialog")]
    private static SceneObject View(UiKit ui)
    {
        var (before, after, arrow) = (ui.FrameIcon(260), ui.FrameIcon(330), ui.Icon("next", 64, Tint.Soft, Tint.Soft));
        // Transparent instead of inactive: the icon keeps its place in the row until "change"
        // fades it in.
        after.Owner.Add(new CanvasGroup { Alpha = 0 });
        var change = ui.States(after.Owner, ("change", Move.Fade(0, 1, .2f).With(Move.Scale(1.9f, 1, .4f, Eases.OutBack))));
        var words = ui.Label("", Style.Cell, Tint.Text, BoxDialogs.Inner, Align.Center);
        var tap = ui.Label(Texts.Com.TapToGoOn, Style.Caption, Tint.Soft, BoxDialogs.Inner, Align.Center);
        // Stays null until ui.Box calls the function below. The click handler reads the variable
        // only when it is pressed, so it may be attached before.
        PlentyIconChangeDialog dialog = null!;
        var boards = ui.Button(Texts.Slb.SeeBoards, ButtonLook.Light, 400, 100, icon: "up");
        // A tap anywhere goes on, and so does Enter.
        boards.Owner.Add(new LastFocus());
        boards.onClick += () => dialog.SeeBoards();
        return ui.Box(
            Texts.Com.Awakened,
            frame =>
                dialog = new PlentyIconChangeDialog(frame)
                {
                    beforeIcon = before,
                    afterIcon = after,
                    arrow = arrow,
                    change = change,
                    words = words,
                    tapText = tap,
                    boardsButton = boards,
                },
            ui.Row(46, before, arrow, after),
            words,
            boards,
            tap
        );
    }

    /// <param name="hasBoards">Leads to the boards, where the awakening's core waits.</param>
    public void Setting(int characterId, FighterNews news, bool hasBoards) =>
        (this.characterId, this.news, this.hasBoards) = (characterId, news, hasBoards);

    public override bool isTurnedByBackKey => true;

    protected override void Show()
    {
        var unit = Player.unit.GetUnit(characterId);
        // A fighter whom the player does not have is shown at level 1, with -1 for the wind.
        var (level, wind) = (unit?.level ?? 1, unit?.Wind ?? -1);
        // Both icons get the new rank and the same level, so that the awakening is the only
        // difference between them.
        beforeIcon.ShowFighter(characterId, level, news.NewRank, wind).Awakened(news.OldAwakening);
        afterIcon.ShowFighter(characterId, level, news.NewRank, wind).Awakened(news.NewAwakening);
        words.Content = Words.Of(World, Texts.Com.AwakeningFromTo, news.OldAwakening, news.NewAwakening);
        // A first awakening, from 0 to 1, has no arrow; one from 1 to 2 has.
        arrow.Enabled = news.OldAwakening > 0;
        tapText.Enabled = false;
        boardsButton.Owner.Active = hasBoards;
    }

    public override void FadeinStart()
    {
        World.Play(SystemCue.sys_Complete_Fragment);
        base.FadeinStart();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(ChangeProc());

        // The tap is awaited only after the change has played, and the text that invites it
        // appears at the same moment. A touch before that does not close the box through this
        // wait.
        IEnumerator ChangeProc()
        {
            World.Play(SystemCue.sys_awaken_gain);
            change.Play("change");
            yield return null;
            while (change.animatorIsPlaying)
                yield return null;
            tapText.Enabled = true;
            yield return this.WaitForTap(() => Root.CloseScene(closeTargetScene: this), SystemCue.sys_tap_xs, boardsButton.Owner);
        }
    }

    private void SeeBoards()
    {
        // Set before closing, so that whoever reacts to the closed box already finds the answer.
        IsJump = true;
        Root.CloseScene(closeTargetScene: this);
    }
}
