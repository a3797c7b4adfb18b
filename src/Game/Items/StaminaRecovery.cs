/*
 * Refills stamina for stones or with tickets, in coroutines on the given SceneRoot, and can be
 * waited for through IWait. Offer runs Refill directly; Need runs it only when gauge and tank
 * together hold too little, and then sets IsYes and IsDone, which Refill itself leaves alone.
 * Refill lets the player pick a way and passes on to Eat or Pay, and both end in Send, which calls
 * the server and shows the result.
 */
using Vortan.Api;
using Vortan.Data.Items;
using Vortan.Net;
using Category = Vortan.Data.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>Fills the player's stamina up, for prisms or with buns, after he has seen the price.</summary>
public sealed class StaminaRecovery(SceneRoot root) : IWait
{
    /// <summary>
    /// Ids of texts, which Word looks up under Kind.STR. IsFull is such an id too and not a state
    /// of the gauge.
    /// </summary>
    private const int IsFull = 2007,
        LeftToday = 2019,
        IsOverForToday = 2021,
        WithTickets = 2039;

    public bool IsDone { get; private set; }

    /// <summary>There is enough stamina now.</summary>
    public bool IsYes { get; private set; }

    private static UserData UserData => UserDataRoot.Instance.UserData;
    private static OriginalMasterData Master => DataBaseRoot.Original;
    private static ItemParameter Items => UserDataRoot.Instance.ItemParameter;
    private static int MostRecoveries => Master.common_setting.Number("st_recover_count_limit", 20);
    private static int Stamina => UserData.common.stamina.GetCurrentStaminaValue() + UserData.common.stamina.tankValue;

    /// <summary>What the header's button does.</summary>
    public static IEnumerator Offer(SceneRoot root) => new StaminaRecovery(root).Refill();

    /// <summary>The tank helps out by itself when the gauge does not hold enough.</summary>
    internal IEnumerator Need(int amount)
    {
        // With 5 in the gauge and 10 in the tank, a need of 12 is met and nothing is asked.
        if (Stamina < amount)
            yield return Refill();
        // Judged by the points held now and not by the player's answers, so a cancel, a failed
        // request or too small a refill all give false while points are short. IsDone comes last,
        // so that IsYes is settled when a waiter goes on.
        IsYes = Stamina >= amount;
        IsDone = true;
    }

    private IEnumerator Refill()
    {
        var stamina = UserData.common.stamina;
        if (stamina.GetCurrentStaminaValue() >= stamina.GetMaxStaminaValue())
        {
            yield return root.Notice(Word(IsFull));
            yield break;
        }
        var buns = Items.ItemsOf(Category.ENERGY_TICKET);
        // Without tickets only stones are left, so the question is skipped.
        if (buns.Count > 0)
        {
            string[] ways =
            [
                Words.Of(root.World, Texts.Com.FillForPrisms),
                .. buns.Select(static bun => $"{Items.GetItemName(bun.ItemType, bun.ItemId)} ×{bun.Count}"),
            ];
            var way = root.Choose(Words.Of(root.World, Texts.Com.FillStaminaHow), ways);
            yield return way;
            if (way.Index is not { } chosen)
                yield break;
            // Entry 0 is the refill for stones, which shifts the tickets by one: choice 2 means
            // buns[1]. The list fetched above must therefore keep its order until here.
            if (chosen > 0)
            {
                yield return Eat(buns[chosen - 1]);
                yield break;
            }
        }
        yield return Pay();
    }

    private IEnumerator Pay()
    {
        var done = UserData.common.stamina.recoveryCountToday;
        // Checked here and not in Refill, so that tickets can still be used once the limit for
        // stones is reached.
        if (done >= MostRecoveries)
        {
            yield return root.Notice(Word(IsOverForToday));
            yield break;
        }
        // Looked up by the refills already done today; a missing row makes the price 0.
        var price = Master.stamina_recover.GetData(done)?.healing_cost ?? 0;
        var tickets = Master.common_setting.Number("add_skipticket_num", 0);
        // The last line counts this refill as still open: with a limit of 20 and 3 done, it says
        // 17. The line on tickets drops out when the setting is 0.
        string[] question =
        [
            Words.Of(root.World, Texts.Com.FillStaminaQuestion, price),
            .. tickets > 0 ? [Word(WithTickets, tickets)] : Array.Empty<string>(),
            Word(LeftToday, MostRecoveries - done),
        ];
        var payment = root.Spend(string.Join('\n', question), new ItemParamData(Category.STONE, 0, price));
        yield return payment;
        if (payment.IsYes)
            yield return Send(isUseStone: 1, new UserItemWT((byte)Category.STONE, -1, 0));
    }

    private IEnumerator Eat(ItemParamData bun)
    {
        // A cancel leaves 0, which ends the method without a request.
        var count = 0;
        yield return root.Ask<RecoveryItemUseDialog>(dialog => dialog.Setting(bun), dialog => count = dialog.SelectCount);
        if (count > 0)
            yield return Send(isUseStone: 0, new UserItemWT((byte)bun.ItemType, bun.ItemId, count));
    }

    private IEnumerator Send(byte isUseStone, UserItemWT item)
    {
        // Read before the request, so that the final dialog has the old supplies to set against
        // the new ones.
        var (before, answer) = (RecoveryDoneDialog.Supplies.Now, (RecoverStaminaResponse?)null);
        yield return ClientRequest.Instance.RecoverStamina(
            new RecoverStaminaRequest(0, isUseStone, item, TimeFunction.NowUnixTime),
            success => answer = success
        );
        // Without a success there is nothing to show, and the header stays as it is.
        if (answer == null)
            yield break;
        GeneralRoot.Instance.UIHeader.Refresh();
        // The count is read again after the answer, so this refill is now included.
        var left = isUseStone == 1 ? Word(LeftToday, Math.Max(0, MostRecoveries - UserData.common.stamina.recoveryCountToday)) : "";
        yield return root.Ask<RecoveryDoneDialog>(dialog => dialog.Setup(before, RecoveryDoneDialog.Supplies.Now, left));
        if (answer.EnergyPresentFlg != 0)
            yield return root.Notice(Words.Of(root.World, Texts.Str.RestIsGift));
    }

    private string Word(int id, params object[] values) => Words.Of(root.World, Kind.STR, id, values);
}
