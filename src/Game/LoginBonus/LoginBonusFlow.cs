using System.Globalization;
using Vortan.Api;
using Vortan.Game.Home;
using Vortan.Game.Items;
using Vortan.Net;

namespace Vortan.Game.LoginBonus;

/// <summary>
/// The morning post: shows what the first visit of a day brought, one card after the other, and lets the player choose
/// tomorrow's. The fighter who leads the party hands it over.
/// </summary>
public sealed class LoginBonusFlow : SceneBase
{
    private bool isAllreadyCheck, isResetting;

    public required FigureView figure { get; init; }

    private static UserData.LoginData Login => UserDataRoot.Instance.UserData.Login;
    private static ItemParameter Items => UserDataRoot.Instance.ItemParameter;

    [Screen("LoginBonusFlow", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        var figure = ui.Figure(1080, 1240);
        return ui.Screen(animation => new LoginBonusFlow { sceneType = SceneType.Etc, bgmState = (int)MenuSounds.BgmState.Menu, animationContller = animation, figure = figure },
            UiKit.At(HomeSky.Make(ui).Owner, .5f, .5f), UiKit.At(figure, .5f, 1, 0, -620));
    }

    /// <param name="isAllreadyCheck">The server has been asked about the new day.</param>
    /// <param name="isResetting">The player only wants something else for tomorrow.</param>
    public void Setting(bool isAllreadyCheck, bool isResetting) => (this.isAllreadyCheck, this.isResetting) = (isAllreadyCheck, isResetting);

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            if (!isResetting)
            {
                // What opens by itself may do so again today.
                var saved = UserDataRoot.Instance.localSaveData;
                saved.rectangleBanner.SetCheck();
                yield return saved.rectangleBanner.SaveProc();
                saved.cmBanner.InitCheck();
                yield return saved.cmBanner.SaveProc();
            }
            if (!isAllreadyCheck) yield return ClientRequest.Instance.CheckNewDay(new CheckNewDayRequest(0, TimeFunction.NowUnixTime));
            figure.Look(new(-.3f, 1.35f, 4.6f), new(0, 1.18f, 0), 26);
            figure.Show(UserDataRoot.Instance.UserData.party.LeaderId ?? CharacterID.Ondri_01_9000, "HomeIdle", 5);
            base.BeforeLoad(loadEvent);
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Post());
    }

    public override void Dispose()
    {
        (isAllreadyCheck, isResetting) = (false, false);
        base.Dispose();
    }

    private IEnumerator Post()
    {
        if (isResetting)
        {
            yield return Daily(null);
            Root.ChangeScene("Home");
            yield break;
        }
        figure.Play("HomeCheer", thenLoop: "HomeIdle");
        var tank = new Tank(Login.LimitedLoginBonusItemList);

        var pair = tank.Next(ItemParameter.TAG_LOGIN_BOUNUS_BEGINER);
        if (HasItems(ItemParameter.TAG_LOGIN_BOUNUS_BEGINER)) yield return Root.Ask<SpecialLoginBonus>(card => card.SetBeginner(Login.FirstLoginBonusItem, pair));
        pair = tank.Next(ItemParameter.TAG_LOGIN_BOUNUS_COMEBACK);
        if (HasItems(ItemParameter.TAG_LOGIN_BOUNUS_COMEBACK)) yield return Root.Ask<ComebackLoginBonus>(card => card.SetComeBack(Login.ComebackLoginBonusItem, pair));
        foreach (var bonus in Login.LimitedLoginBonusItemList)
        {
            var tag = SerialTag(bonus);
            if (!HasItems(tag)) continue;
            pair = tank.Next(tag);
            yield return Root.Ask<SerialLoginBonus>(card => card.Setting(bonus, pair));
        }
        yield return Daily(tank.Next(ItemParameter.TAG_LOGIN_BOUNUS_DAILY));
        if (Login.ExpiredVipCount > 0) yield return Root.Notice(Words.Of(World, Texts.Hom.PassRunOut));
        Root.ChangeNewDayScene(isCheckLoginBonus: false);
    }

    private IEnumerator Daily(DialogItemAcquisitionDialog.OverrideEnTankViewParameter? tank)
    {
        var next = Login.NextLoginBonusItem;
        if (next.LoginBonusItemSelectCount < 1 || next.LoginBonusItemList.Count == 0) yield break;
        yield return Root.Ask<DailyLoginBonus>(card => card.Setting(next, isResetting, tank));
    }

    private static bool HasItems(string tag) => Items.GetItemInsAdd(tag) is { addItemList.Count: > 0 };
    private static string SerialTag(LimitedLoginBonusResult bonus) => string.Format(CultureInfo.InvariantCulture, ItemParameter.TAG_LOGIN_BOUNUS_SERIAL, bonus.LoginBonusEventId);

    /// <summary>All of the day's energy is in the tank already. This goes back and lets it arrive card by card.</summary>
    private sealed class Tank
    {
        private int value = UserDataRoot.Instance.UserData.common.stamina.tankValue;

        public Tank(IEnumerable<LimitedLoginBonusResult> serial)
        {
            string[] tags = [ItemParameter.TAG_LOGIN_BOUNUS_BEGINER, ItemParameter.TAG_LOGIN_BOUNUS_COMEBACK, ItemParameter.TAG_LOGIN_BOUNUS_DAILY, .. serial.Select(SerialTag)];
            value -= tags.Sum(EnergyOf);
        }

        public DialogItemAcquisitionDialog.OverrideEnTankViewParameter? Next(string tag)
        {
            var energy = EnergyOf(tag);
            return energy < 1 ? null : new(value, value += energy);
        }

        private static int EnergyOf(string tag) => Items.GetItemInsAdd(tag)?.addItemList.Where(static item => item.category == ItemCategory.Type.ENERGY_TANK).Sum(static item => item.addItemNum) ?? 0;
    }
}
