namespace Vortan.Game.Growth;

/// <summary>A fighter cannot rise further, and why; the boards are one touch away.</summary>
public sealed class CharacterLevelMaxDialog(BoxFrame frame) : BoxDialog(frame)
{
    public required FrameIcon icon { get; init; }
    public required Text message { get; init; }
    public bool IsJump { get; private set; }

    [Screen("CharacterLevelMaxDialog")]
    private static SceneObject View(UiKit ui)
    {
        CharacterLevelMaxDialog dialog = null!;
        var (icon, message) = (ui.FrameIcon(300), ui.Paragraph("", BoxDialogs.Inner, align: Align.Center));
        var (close, boost) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Slb.SeeBoards, width: 400, height: 112, icon: "up"));
        boost.onClick += () => dialog.IsJump = true;
        return ui.Box(
            Texts.Tra.LimitReached,
            frame =>
                dialog = new(frame)
                {
                    icon = icon,
                    message = message,
                    buttons = [close, boost],
                },
            icon,
            message,
            ui.Answers(close, boost)
        );
    }

    public void Setting(int characterId)
    {
        var unit = Player.unit.GetUnit(characterId)!;
        var hasNext = unit.HighestBoard?.Next != null;
        IsJump = false;
        icon.ShowOwn(characterId);
        message.Content = Words.Of(World, hasNext ? Texts.Com.NextBoardRaisesLevel : Texts.Com.LevelIsHighest);
    }

    public override void FadeinStart()
    {
        World.Play(SystemCue.sys_Complete_Fragment);
        base.FadeinStart();
    }
}
