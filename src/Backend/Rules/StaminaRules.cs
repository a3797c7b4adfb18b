using Vortan.Api;
using Vortan.Rules;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>Stamina is stored as the moment at which it will be full.</summary>
internal static class StaminaRules
{
    private const int Full = StaminaGauge.Full,
        TankId = 0,
        PerRecovery = 10;

    private static int MostRecoveries(Turn turn) => turn.Master.common_setting.Number("st_recover_count_limit", 20);

    private static long Interval(Turn turn) => StaminaGauge.Interval(turn.Master);

    /// <summary>
    /// Never further away than an empty gauge takes: a clock that was wrong for a while must not cost a day. What is set right is
    /// stored, or it would stay as far away for ever.
    /// </summary>
    private static long FullAt(Turn turn)
    {
        var profile = turn.Player.Profile;
        return profile.StaminaFullAt = Math.Min(profile.StaminaFullAt, turn.Now + Full * Interval(turn));
    }

    public static int Stamina(this Turn turn) => StaminaGauge.PointsAt(turn.Now, FullAt(turn), Interval(turn));

    public static long StaminaWithTank(this Turn turn) => turn.Stamina() + turn.Held(Category.ENERGY_TANK, TankId);

    /// <summary>The tank helps out when the gauge does not hold enough.</summary>
    public static void SpendStamina(this Turn turn, int amount)
    {
        var fromGauge = Math.Min(amount, turn.Stamina());
        if (amount > fromGauge)
            turn.Pay(Category.ENERGY_TANK, TankId, amount - fromGauge);
        if (fromGauge > 0)
            turn.ShiftStamina(fromGauge);
    }

    /// <summary>What the gauge cannot hold goes to the tank.</summary>
    /// <returns>Whether the tank could not hold it either, and it lies among the gifts.</returns>
    public static bool GiveStamina(this Turn turn, int points)
    {
        var missing = Full - turn.Stamina();
        turn.ShiftStamina(-Math.Min(points, missing));
        return points > missing && turn.Give(Category.ENERGY_TANK, TankId, points - missing).ResultCode == ThingResult.SentAsGift;
    }

    /// <summary>As far as there is room.</summary>
    public static void FillTank(this Turn turn, int amount)
    {
        var room = ItemLimits.Of(turn.Master, Category.ENERGY_TANK, TankId, 0) - turn.Held(Category.ENERGY_TANK, TankId) ?? amount;
        if (Math.Min(amount, room) is > 0 and var fitting)
            turn.Give(Category.ENERGY_TANK, TankId, (int)fitting);
    }

    public static StaminaInfo StaminaInfo(this Turn turn)
    {
        var (interval, now) = (Interval(turn), turn.Stamina());
        var next = now >= Full ? turn.Now : FullAt(turn) - (Full - 1 - now) * interval;
        return new StaminaInfo(
            (short)now,
            Full,
            (short)(interval / 1000),
            next,
            (short)turn.Held(Category.ENERGY_TANK, TankId),
            (short)Recoveries(turn),
            (short)MostRecoveries(turn)
        );
    }

    private static void Answer(RecoverStaminaRequest request, RecoverStaminaResponse answer, Turn turn)
    {
        var (profile, item) = (turn.Player.Profile, request.UseRecoverItem);
        var category = (Category)item.ItemType;
        answer.RecoverItem = new UserItemWT(0, -1, 0);
        int points;
        if (request.IsUseStone != 0)
        {
            var done = Recoveries(turn);
            Refusal.Unless(done < MostRecoveries(turn) && turn.Stamina() < Full);
            turn.Pay(Category.STONE, 0, turn.Master.stamina_recover.GetData(done)?.healing_cost ?? PerRecovery);
            turn.Give(Category.SKIP_TICKET, 0, turn.Master.common_setting.Number("add_skipticket_num"));
            (profile.Recoveries, profile.RecoveryDay, points) = (done + 1, turn.Day, PerRecovery);
        }
        else
        {
            Refusal.Unless(item.ItemNum > 0 && category is Category.ENERGY_TANK or Category.ENERGY_TICKET, Status.InvalidParameter);
            turn.Pay(category, item.ItemId, item.ItemNum);
            if (category == Category.ENERGY_TICKET)
                turn.Count(MissionCondition.BunEaten, item.ItemNum);
            points =
                category == Category.ENERGY_TANK
                    ? item.ItemNum
                    : item.ItemNum * Math.Max(1, turn.Master.item_energy.GetData(item.ItemId)?.value ?? 1);
        }
        answer.EnergyPresentFlg = (byte)(turn.GiveStamina(points) ? 1 : 0);
        if (request.IsUseStone == 0)
            answer.RecoverItem = new UserItemWT(item.ItemType, item.ItemId, (int)turn.Held(category, item.ItemId));
        (answer.StoneTotalCount, answer.SubTankStaminaCount) = (
            turn.Player.Holdings.Stones,
            (short)turn.Held(Category.ENERGY_TANK, TankId)
        );
        (answer.RecoveryTime, answer.RecoveryCountToday) = (profile.StaminaFullAt, (short)Recoveries(turn));
        answer.SkipTicketCount = (short)turn.Held(Category.SKIP_TICKET, 0);
    }

    private static int Recoveries(Turn turn) => turn.Player.Profile.RecoveryDay == turn.Day ? turn.Player.Profile.Recoveries : 0;

    /// <summary>Full comes later when stamina is spent, and earlier when some is given.</summary>
    private static void ShiftStamina(this Turn turn, int spent)
    {
        var profile = turn.Player.Profile;
        profile.StaminaFullAt = StaminaGauge.FullAfter(turn.Now, FullAt(turn), spent, Interval(turn));
    }
}
