using Vortan.Api;
using Vortan.Data.Save;

namespace Vortan.Game.Home;

// The last letter about a cup stays at hand until it is out of date.
public sealed partial class Home
{
    private static LocalSaveData.TournamentMessageCash Letter => UserDataRoot.Instance.localSaveData.tournamentMessageCash;

    private void SetUpTournamentMessageButton()
    {
        if (Letter.NotifyEndDate is not 0 and var end && end < TimeFunction.NowUnixTime)
            Letter.Delete();
        tournamentMessageButton.Owner.Active = Letter.IsCashed;
    }

    private IEnumerator KeepTournamentMessage(GetPersonalMessageResponse message)
    {
        Letter.UpdateData(
            message.ReceiveDate,
            message.NotifyEndDate,
            message.MessageText.ToString(),
            message.AdditionalMessageText.ToString()
        );
        yield return Letter.SaveProc();
        SetUpTournamentMessageButton();
    }

    private IEnumerator OpenTournamentMessageDialog() =>
        Root.Ask<NoticeMessageDialog>(static dialog =>
            dialog.Setting(
                new GetPersonalMessageResponse
                {
                    MessageType = NoticeMessageDialog.Tournament,
                    MessageText = new(Letter.MessageText),
                    AdditionalMessageText = new(Letter.AdditionalMessageText),
                    ReceiveDate = Letter.ReceiveDate,
                }
            )
        );
}
