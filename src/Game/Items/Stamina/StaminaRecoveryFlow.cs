/*
 * Runs a refill as a chain of coroutines. Steps ends with a notice when no way is left or the
 * gauge is full; otherwise it gets a way from the dialog, or goes straight to tickets when an id
 * was passed in, and hands over to Draw, Pay or Eat. Each of them asks the player and then goes
 * through Send, which alone calls the server and sets hasRecovered to true. Callers use Setting
 * before the run and can read hasRecovered and isLevelLimit after it.
 */
using Vortan.Api;
using Vortan.Game.Stories;
using Category = Vortan.Rules.Master.ItemCategory.Type;
using Way = Vortan.Game.Items.RecoveryMethodSelectDialog.Way;

namespace Vortan.Game.Items;

/// <summary>Refills stamina from the spare stamina, for prisms or with buns, after a confirmation.</summary>
public sealed class StaminaRecoveryFlow : FlowScene
{
    /// <summary>Points that a refill with prisms brings.</summary>
    private const int Refill = 10;

    private bool isBattle,
        isNeeded;
    private int? bun;
    private LevelLimit? levelLimit;

    private static UserData.Common.Stamina Gauge => Player.common.stamina;

    /// <summary>How often prisms can fill the gauge on one day.</summary>
    internal static int MostRecoveries => Master.common_setting.Number("st_recover_count_limit", 20);

    private static bool IsFull => Gauge.GetCurrentStaminaValue() >= Gauge.GetMaxStaminaValue();

    /// <summary>With the tank, which pays by itself for what the gauge does not hold.</summary>
    internal static int Held => Gauge.GetCurrentStaminaValue() + Gauge.tankValue;

    [Screen("StaminaRecoveryFlow")]
    private static SceneObject View(UiKit ui) => Build(ui, new StaminaRecoveryFlow());

    /// <param name="isBattle">The player needs it for a battle.</param>
    /// <param name="bun">The chosen bun, if any.</param>
    /// <param name="levelLimit">Of the battle that the stamina is for.</param>
    /// <param name="isNeeded">Stamina and spare stamina together don't suffice for what the player wants to do.</param>
    public void Setting(bool isBattle = false, int? bun = null, LevelLimit? levelLimit = null, bool isNeeded = false) =>
        (this.isBattle, this.bun, this.levelLimit, this.isNeeded) = (isBattle, bun, levelLimit, isNeeded);

    public bool isLevelLimit => levelLimit?.IsOn == true;

    /// <summary>The player has refilled the gauge.</summary>
    public bool hasRecovered { get; private set; }

    protected override IEnumerator Steps()
    {
        // Cleared first, so that each early exit below reports false even if an earlier run
        // succeeded.
        hasRecovered = false;
        // The daily limit concerns stones only, so the flow goes on while tickets or the tank can
        // still help. As this comes before the check for a full gauge, a player with both
        // conditions gets this notice.
        if (Gauge.recoveryCountToday >= MostRecoveries && !HasOtherWay)
        {
            yield return Root.Notice(isBattle ? Word(Texts.Str.NoneToBuyToday, Held) : Word(Texts.Str.NoMoreRefillsToday));
            yield break;
        }
        if (IsFull)
        {
            yield return Root.Notice(Texts.Str.StaminaIsFull);
            yield break;
        }
        // A ticket id from the caller settles the way, and the selection dialog is skipped.
        var way = bun == null ? (Way?)null : Way.Item;
        if (way == null)
            yield return Root.Ask<RecoveryMethodSelectDialog>(
                dialog => dialog.Setting(isBattle, levelLimit, isNeeded),
                dialog =>
                {
                    // The switch is read however the dialog was closed, so a changed level limit
                    // is kept even when the player cancels the refill. A limit that can't be
                    // changed stays as it was passed in.
                    way = dialog.Chosen;
                    if (levelLimit is { CanChange: true } limit)
                        levelLimit = limit with { IsOn = dialog.levelLimitView.GetChecked() };
                }
            );
        // After a cancel, way is null and nothing is asked or sent.
        yield return way switch
        {
            Way.Tank => Draw(),
            Way.Stone => Pay(),
            Way.Item => Eat(),
            _ => null,
        };
    }

    /// <summary>There is another way than prisms.</summary>
    private bool HasOtherWay => RecoveryItemSelectDialog.Buns.Any() || !isNeeded && Gauge.tankValue > 0;

    private IEnumerator Draw()
    {
        // Takes no more than fits and no more than there is: at 80 of 100 points, a tank of 35
        // gives Min(20, 35) = 20, a tank of 5 gives 5.
        var count = Math.Min(Gauge.GetMaxStaminaValue() - Gauge.GetCurrentStaminaValue(), Gauge.tankValue);
        var question = Root.ConfirmUse(Word(Texts.Str.TakeFromTank, count));
        yield return question;
        if (question.IsYes)
            yield return Send(isUseStone: 0, new UserItemWT((byte)Category.ENERGY_TANK, 0, count));
    }

    private IEnumerator Pay()
    {
        yield return TutorialImagePopupOpener.TellOnce("EnergyRecovery");
        var done = Gauge.recoveryCountToday;
        // The row is found by the refills already done today, so the first refill looks up 0 and
        // the third looks up 2. Without a row the price is 0.
        var price = Master.stamina_recover.GetData(done)?.healing_cost ?? 0;
        var tickets = Master.common_setting.Number("add_skipticket_num", 0);
        // The second line exists only when the setting is above 0; spreading an empty array adds
        // no blank line.
        string[] question =
        [
            Words.Of(World, Texts.Com.FillStaminaQuestion, price),
            .. tickets > 0 ? [Word(Texts.Str.ShortcutsToo, tickets)] : Array.Empty<string>(),
        ];
        // Rest counts from before this refill, so it still includes the one being asked about. The
        // shop is not offered while a level limit that can be changed is set.
        var payment = Root.Spend<ItemConfirmationDialog>(
            new()
            {
                Gain = new ItemParamData(Category.ENERGY_TANK, 0, Refill),
                Rest = Word(Texts.Str.RefillsLeftToday, MostRecoveries - done),
                IsShopOffered = levelLimit is not { CanChange: true },
            },
            string.Join('\n', question),
            new ItemParamData(Category.STONE, 0, price)
        );
        yield return payment;
        if (payment.IsYes)
            yield return Send(isUseStone: 1, new UserItemWT((byte)Category.STONE, -1, 0));
    }

    private IEnumerator Eat()
    {
        // Where there is only one kind, nothing is to be chosen.
        var chosen = bun ?? (RecoveryItemSelectDialog.Buns.ToArray() is [var only] ? only.ItemId : -1);
        // No kind, or several, leave -1 here and open the list. That dialog reports -1 on cancel
        // as well, hence the second check.
        if (chosen < 0)
            yield return Root.Ask<RecoveryItemSelectDialog>(onClose: dialog => chosen = dialog.ItemId);
        if (chosen < 0)
            yield break;
        // Stays 0 when the player cancels, and then nothing is sent.
        var count = 0;
        yield return Root.Ask<RecoveryItemUseDialog>(dialog => dialog.Setting(chosen), dialog => count = dialog.SelectCount);
        if (count > 0)
            yield return Send(isUseStone: 0, new UserItemWT((byte)Category.ENERGY_TICKET, chosen, count));
    }

    private IEnumerator Send(byte isUseStone, UserItemWT item)
    {
        // It may have filled up while the player was asked.
        if (IsFull)
        {
            yield return Root.Notice(Texts.Str.StaminaIsFull);
            yield break;
        }
        // The supplies must be read before the request, because the final dialog compares them
        // with those after it.
        var (before, answer) = (RecoveryDoneDialog.Supplies.Now, (RecoverStaminaResponse?)null);
        yield return Server.RecoverStamina(
            new RecoverStaminaRequest(0, isUseStone, item, TimeFunction.NowUnixTime),
            success => answer = success
        );
        // Only the success callback fills answer, so null means that no refill was confirmed.
        if (answer == null)
            yield break;
        hasRecovered = true;
        GeneralRoot.Instance.UIHeader.Refresh();
        // Uses the count as it stands after the answer, held at 0 or above. Tickets and tank don't
        // touch the daily limit, so they get no such line.
        var left = isUseStone == 1 ? Word(Texts.Str.RefillsLeftToday, Math.Max(0, MostRecoveries - Gauge.recoveryCountToday)) : "";
        yield return Root.Ask<RecoveryDoneDialog>(dialog => dialog.Setup(before, RecoveryDoneDialog.Supplies.Now, left));
        if (answer.EnergyPresentFlg != 0)
            yield return Root.Notice(Texts.Str.RestIsGift);
    }

    private string Word(TextId text, params object[] values) => Words.Of(World, text, values);
}
