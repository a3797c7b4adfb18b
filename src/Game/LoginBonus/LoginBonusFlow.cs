/*
 * Runs the daily sequence as two coroutines. BeforeLoad resets the saved banner marks, unless the
 * player only changes a choice, and asks the server about the new day if the caller has not done
 * so; only then does it let loading go on. Production then asks one card after the other, waiting
 * for each, and leaves for home or news at the end. Tank works out, bonus by bonus, which stamina
 * values a card shows as before and after. Setting has to be called before loading, since both
 * coroutines branch on its two flags.
 */
using System.Globalization;
using Vortan.Api;
using Vortan.Game.Home;
using Vortan.Game.Items;

namespace Vortan.Game.LoginBonus;

/// <summary>Shows the day's login bonuses, one screen after the other, and then leads home. It has only a background of its own.</summary>
public sealed class LoginBonusFlow : SceneBase
{
    private bool isAllreadyCheck,
        isResetting;

    [Screen("LoginBonusFlow")]
    private static SceneObject View(UiKit ui) =>
        ui.Screen(
            animation => new LoginBonusFlow
            {
                sceneType = SceneType.Etc,
                bgmState = (int)MenuSounds.BgmState.Menu,
                animationContller = animation,
            },
            UiKit.At(HomeSky.Make(ui).Owner, .5f, .5f)
        );

    /// <param name="isAllreadyCheck">The server has been asked about the new day.</param>
    /// <param name="isResetting">The player only changes the choice for the next day.</param>
    public void Setting(bool isAllreadyCheck, bool isResetting)
    {
        (this.isAllreadyCheck, this.isResetting) = (isAllreadyCheck, isResetting);
        // After the day's change, yesterday's choice is out of date.
        isForceCommonCheck = isResetting;
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            if (!isResetting)
            {
                // Banners and films that were shown yesterday may be shown again today.
                Saved.rectangleBanner.SetCheck();
                yield return Saved.rectangleBanner.SaveProc();
                Saved.cmBanner.InitCheck();
                yield return Saved.cmBanner.SaveProc();
            }
            if (!isAllreadyCheck)
                yield return Server.CheckNewDay(new CheckNewDayRequest(0, TimeFunction.NowUnixTime));
            // Called last, so that loading does not go on while the saves or the server's answer
            // are still awaited.
            base.BeforeLoad(loadEvent);
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Production());
    }

    public override void Dispose()
    {
        (isAllreadyCheck, isResetting) = (false, false);
        base.Dispose();
    }

    private IEnumerator Production()
    {
        // Made before the first card: the constructor takes off all of the day's energy at once,
        // and Next adds it back in the order of the screens.
        var tank = new Tank(Player.Login.LimitedLoginBonusItemList);
        if (!isResetting)
            yield return ShowBonuses(tank);
        // A missing bonus, a choice count of 0 or an empty list skips this card. When resetting,
        // it gets no tank values.
        if (Player.Login.NextLoginBonusItem is { LoginBonusItemSelectCount: > 0, LoginBonusItemList.Count: > 0 } next)
            yield return Root.Ask<DailyLoginBonus>(card =>
                card.Setting(next, isResetting, isResetting ? null : tank.Next(ItemParameter.TAG_LOGIN_BOUNUS_DAILY))
            );
        if (isResetting)
        {
            Root.GoHome();
            yield break;
        }
        if (Player.Login.ExpiredVipCount > 0)
            yield return Root.Notice(Texts.Hom.PassRunOut);
        // False skips the test of IsNewDay. With true, a day that is still marked as new would
        // open this flow again.
        Root.ChangeNewDayScene(isCheckLoginBonus: false);
    }

    private IEnumerator ShowBonuses(Tank tank)
    {
        var pair = tank.Next(ItemParameter.TAG_LOGIN_BOUNUS_BEGINER);
        if (HasItems(ItemParameter.TAG_LOGIN_BOUNUS_BEGINER))
            yield return Root.Ask<SpecialLoginBonus>(card => card.SetBeginner(Player.Login.FirstLoginBonusItem, pair));
        // The cards' delegates capture the variable pair and not its value, so it may change only
        // after the card before has been set. The yield in between keeps that order.
        pair = tank.Next(ItemParameter.TAG_LOGIN_BOUNUS_COMEBACK);
        if (HasItems(ItemParameter.TAG_LOGIN_BOUNUS_COMEBACK))
            yield return Root.Ask<ComebackLoginBonus>(card => card.SetComeBack(Player.Login.ComebackLoginBonusItem, pair));
        foreach (var bonus in Player.Login.LimitedLoginBonusItemList)
        {
            pair = tank.Next(SerialTag(bonus));
            yield return Root.Ask<SerialLoginBonus>(card => card.Setting(bonus, pair));
        }
    }

    /// <summary>
    /// A tag without a record gives null, which the pattern counts as no items.
    /// </summary>
    private static bool HasItems(string tag) => Things.GetItemInsAdd(tag) is { addItemList.Count: > 0 };

    private static string SerialTag(LimitedLoginBonusResult bonus) =>
        string.Format(CultureInfo.InvariantCulture, ItemParameter.TAG_LOGIN_BOUNUS_SERIAL, bonus.LoginBonusEventId);

    /// <summary>All of the day's stamina is in the tank already. This goes back to the value before, and adds each bonus as it is shown.</summary>
    private sealed class Tank
    {
        private int value;

        public Tank(IEnumerable<LimitedLoginBonusResult> serial)
        {
            var stamina = Player.common.stamina;
            string[] tags =
            [
                ItemParameter.TAG_LOGIN_BOUNUS_BEGINER,
                ItemParameter.TAG_LOGIN_BOUNUS_COMEBACK,
                ItemParameter.TAG_LOGIN_BOUNUS_DAILY,
                .. serial.Select(SerialTag),
            ];
            // With 20 current, 100 in the tank and tags worth 10, 0 and 30, the value starts at
            // 80.
            value = stamina.GetCurrentStaminaValue() + stamina.tankValue - tags.Sum(EnergyOf);
        }

        public DialogItemAcquisitionDialog.OverrideEnTankViewParameter? Next(string tag)
        {
            var energy = EnergyOf(tag);
            // Arguments are evaluated from left to right: at 80 with 30 of energy the pair is (80,
            // 110), and 110 is kept for the next call. Without energy the result is null and the
            // value stays.
            return energy < 1 ? null : new(value, value += energy);
        }

        private static int EnergyOf(string tag) =>
            Things
                .GetItemInsAdd(tag)
                ?.addItemList.Where(static item => item.category == ItemCategory.Type.ENERGY_TANK)
                .Sum(static item => item.addItemNum)
            ?? 0;
    }
}
