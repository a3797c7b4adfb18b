namespace Vortan.Game.Battle;

/// <summary>What hands can do in a fight, and all signs that the player has met there, as they look, each with a sentence.</summary>
public sealed class FightSignList(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>With room for a sentence of two lines.</summary>
    private const int RowHeight = 152;

    public required ThingList<FightSign> signs { get; init; }

    [Screen("FightSignList")]
    private static SceneObject View(UiKit ui)
    {
        var signs = ui.Rows<FightSign>(
            static (sign, row) =>
                row.Show(Words.Of(row.World, sign.Name), Words.Of(row.World, sign.Words))
                    .Picture(icon =>
                    {
                        icon.ShowPainted(sign.Look());
                        // Shadows and glows need room within the tile.
                        icon.art.Transform.LocalScale = new(.76f);
                    }),
            height: RowHeight,
            width: BoxDialogs.Inner
        );
        var close = ui.Button(Texts.Com.Close, ButtonLook.Night, 420);
        close.seType = ButtonExpansion.SeType.Close;
        return ui.Box(
            Texts.Btl.Signs,
            frame => new FightSignList(frame) { signs = signs, buttons = [close] },
            ui.Paragraph(ui.Of(Texts.Btl.ControlsHint), BoxDialogs.Inner, Style.Caption),
            ui.Paragraph(ui.Of(Texts.Btl.KeysHint), BoxDialogs.Inner, Style.Caption),
            signs,
            ui.Row(0, close)
        );
    }

    protected override void Show() => signs.Show([.. SignTeacher.Met], "");
}
