/*
 * Keeps the latest tournament letter in the save data, so that its button can show it again later.
 * KeepTournamentMessage stores a letter as it arrives, SetUpTournamentMessageButton drops an
 * outdated one and shows or hides the button, and OpenTournamentMessageDialog rebuilds a message
 * from the stored fields.
 */
using Vortan.Api;

namespace Vortan.Game.Home;

// The last letter about a cup stays at hand until it is out of date.
public sealed partial class Home
{
    private void SetUpTournamentMessageButton()
    {
        // An end date of 0 means no limit, and a letter whose end is exactly now is still kept.
        if (Saved.tournamentMessageCash.NotifyEndDate is not 0 and var end && end < TimeFunction.NowUnixTime)
            Saved.tournamentMessageCash.Delete();
        tournamentMessageButton.Owner.Active = Saved.tournamentMessageCash.IsCashed;
    }

    private IEnumerator KeepTournamentMessage(GetPersonalMessageResponse message)
    {
        Saved.tournamentMessageCash.UpdateData(
            message.ReceiveDate,
            message.NotifyEndDate,
            message.MessageText.ToString(),
            message.AdditionalMessageText.ToString()
        );
        yield return Saved.tournamentMessageCash.SaveProc();
        SetUpTournamentMessageButton();
    }

    private IEnumerator OpenTournamentMessageDialog() =>
        Root.Ask<NoticeMessageDialog>(static dialog =>
            dialog.Setting(
                new GetPersonalMessageResponse
                {
                    MessageType = NoticeMessageDialog.Tournament,
                    MessageText = new(Saved.tournamentMessageCash.MessageText),
                    AdditionalMessageText = new(Saved.tournamentMessageCash.AdditionalMessageText),
                    ReceiveDate = Saved.tournamentMessageCash.ReceiveDate,
                }
            )
        );
}
