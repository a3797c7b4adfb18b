using Vortan.Api;
using Vortan.Data.Items;
using Vortan.Net;

namespace Vortan.Game.Items;

/// <summary>Fills the player's stamina up for prisms, after he has seen the price.</summary>
public static class StaminaRecovery
{
    private const int IsFull = 2007, IsOverForToday = 2021;

    private static UserData UserData => UserDataRoot.Instance.UserData;

    public static IEnumerator Offer(SceneRoot root)
    {
        var (stamina, master, world) = (UserData.common.stamina, DataBaseRoot.Original, root.World);
        var (most, done) = (master.common_setting.Number("st_recover_count_limit", 20), stamina.recoveryCountToday);
        if (stamina.GetCurrentStaminaValue() >= stamina.GetMaxStaminaValue() || done >= most)
        {
            yield return root.Notice(Words.Of(world, Kind.STR, done >= most ? IsOverForToday : IsFull));
            yield break;
        }

        var (price, isWilling) = (master.stamina_recover.GetData(done)?.healing_cost ?? 0, false);
        var isRich = UserData.Item.Stones >= price;
        yield return root.Ask<CommonDialog>("CommonDialog", dialog =>
        {
            if (isRich) dialog.SetupYesNo(Words.Of(world, Texts.Com.FillStaminaQuestion, price), Words.Of(world, Texts.Com.FillStaminaHint, Numbers.Grouped(UserData.Item.Stones)), () => isWilling = true, null);
            else dialog.SetupYesNo(Texts.Com.NeedsPrisms, () => isWilling = true);
        });
        if (!isWilling) yield break;
        if (!isRich)
        {
            yield return root.Visit("Shop");
            yield break;
        }

        RecoverStaminaResponse? answer = null;
        yield return ClientRequest.Instance.RecoverStamina(new RecoverStaminaRequest(0, 1, new UserItemWT((byte)ItemCategory.Type.STONE, -1, 0), TimeFunction.NowUnixTime), success => answer = success);
        if (answer == null) yield break;
        General.UIHeader.Refresh();
        yield return root.Notice(Words.Of(world, Texts.Com.StaminaFilled, stamina.GetCurrentStaminaValue(), stamina.GetMaxStaminaValue(), stamina.tankValue));
        if (answer.EnergyPresentFlg != 0) yield return root.Notice(Words.Of(world, Texts.Str.RestIsGift));
    }

    private static GeneralRoot General => GeneralRoot.Instance;
}
