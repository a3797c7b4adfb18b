/*
 * Shows five figures of the player's record, some from the server and some from the data already
 * held in Player. Load stores the server's answer, and Show turns both sources into text. Captions
 * and figures are matched by position alone, so the names in View and the numbers in Show must
 * keep the same order and the same count.
 */
using Vortan.Api;

namespace Vortan.Game.Versus;

/// <summary>Days played, fighters owned, and battles against others.</summary>
public sealed class PlayHistoryDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Null until the server has answered; Show then puts 0 in place of each figure that comes only
    /// from it.
    /// </summary>
    private GetPlayerStatusResponse? status;

    /// <summary>Days and fighters; battles, wins and the highest rank.</summary>
    public required Text[] playHistoryView { get; init; }

    [Screen("PlayHistoryDialog")]
    private static SceneObject View(UiKit ui)
    {
        TextId[] names =
        [
            Texts.Onl.RecordDays,
            Texts.Onl.RecordFighters,
            Texts.Onl.RecordBattles,
            Texts.Onl.RecordWins,
            Texts.Onl.RecordRank,
        ];
        // Made before the lines, because the same labels are placed in the column and handed to
        // the dialog, which writes to them later.
        Text[] values = [.. names.Select(_ => ui.Label("", Style.Number, Tint.LimeText, 300, Align.Right))];
        var lines = ui.Column(
            14,
            [
                .. names.Select(
                    (name, line) =>
                        (Element)
                            ui.Node(
                                "line",
                                BoxDialogs.Inner,
                                84,
                                UiKit.At(ui.Label(name, Style.Cell, Tint.Text, 520), 0, .5f, 260),
                                UiKit.At(values[line], 1, .5f, -150)
                            )
                ),
            ]
        );
        var close = ui.CloseButton();
        return ui.Box(
            Texts.Onl.YourRecord,
            frame => new PlayHistoryDialog(frame) { playHistoryView = values, buttons = [close] },
            lines,
            close
        );
    }

    protected override IEnumerator Load()
    {
        yield return Server.GetPlayerStatus(answer => status = answer);
    }

    protected override void Show()
    {
        // The rank is the larger of the server's highest and the one held locally: 7 and 9 show 9.
        // Without an answer the server's side counts as 0, so the local rank is still shown.
        string[] numbers =
        [
            Words.Of(World, Texts.Onl.RecordDaysN, Numbers.Grouped(status?.TotalLoginCount ?? 0)),
            Words.Of(World, Texts.Onl.RecordFightersN, Numbers.Grouped(Player.unit.unitInfo.Count)),
            Numbers.Grouped(status?.TotalPlayCount ?? 0),
            Numbers.Grouped(status?.TotalWinCount ?? 0),
            Numbers.Grouped(Math.Max(status?.MaxBattleRank ?? 0, Player.common.ratingRank)),
        ];
        foreach (var (line, number) in numbers.Index())
            playHistoryView[line].Content = number;
    }
}
