using System.Globalization;
using Vortan.Api;
using Vortan.Game.Home;
using Vortan.Game.Items;
using Vortan.Net;
using Vortan.Rules;

namespace Vortan.Game.LoginBonus;

/// <summary>
/// The morning post: one stage for all that the night has brought. Each letter comes with what lies in it, a touch of one opens its
/// calendar, tomorrow's post is chosen on the spot, and the way home is free from the first moment.
/// </summary>
public sealed class LoginBonusFlow : SceneBase
{
    private const int PostCame = 554;
    private const float LetterTime = .4f,
        FigureHeight = 940,
        LettersTop = 850,
        LetterGap = 16;

    /// <summary>As many letters are seen at once.</summary>
    private const int Rows = 3;

    private readonly List<string> tags = [];
    private MorningLetter.Content[] post = [];
    private bool isAllreadyCheck,
        isResetting,
        isLeaving;

    public required FigureView figure { get; init; }
    public required SceneObject stage { get; init; }
    public required Text date { get; init; }
    public required ScrollView letters { get; init; }
    public required TomorrowWish wish { get; init; }
    public required ButtonExpansion homeButton { get; init; }
    public required ButtonExpansion watchButton { get; init; }
    public required Text watchWords { get; init; }

    private static UserData.LoginData Login => UserDataRoot.Instance.UserData.Login;
    private static ItemParameter Items => UserDataRoot.Instance.ItemParameter;

    [Screen("LoginBonusFlow")]
    private static SceneObject View(UiKit ui)
    {
        // It ends behind the first letter: nothing is to be seen between the rows. Until that has come, mist hides the end.
        var figure = ui.Figure(1080, FigureHeight, fadesBelow: FigureHeight - LettersTop);
        var (title, date) = (
            ui.BigWord(Texts.Hom.MorningPost, width: 1000, size: 124),
            ui.Label("", Style.OnPicture, Tint.White, 900, Align.Center)
        );
        var (letters, wish) = (ui.Scroll(1080, 600, LetterGap), TomorrowWish.Make(ui));
        var watch = ui.Button("", out var watchWords, ButtonLook.Night, 440, 112);
        var home = ui.Button(Texts.Hom.ToTheHarbour, width: 500, height: 112);
        // The back key takes the same way.
        home.seType = ButtonExpansion.SeType.Back;
        var stage = ui.Node(
            "stage",
            1080,
            1920,
            UiKit.TopLeft(ui.Surface(Tiles.ShadeFromBelow, 1080, 1100), 0, 820),
            UiKit.TopLeft(title, 40, 54),
            UiKit.TopLeft(date, 90, 206),
            UiKit.TopLeft(letters, 0, LettersTop),
            UiKit.TopLeft(wish, 28, 1466),
            UiKit.At(ui.Row(36, watch, home), .5f, 0, 0, 112)
        );
        return ui.Screen(
            animation => new LoginBonusFlow
            {
                sceneType = SceneType.Etc,
                bgmState = (int)MenuSounds.BgmState.Menu,
                animationContller = animation,
                figure = figure,
                stage = stage,
                date = date,
                letters = letters,
                wish = wish,
                homeButton = home,
                watchButton = watch,
                watchWords = watchWords,
            },
            UiKit.At(HomeSky.Make(ui, DayTime.Morning).Owner, .5f, .5f),
            UiKit.At(figure, .5f, 1, 0, -FigureHeight / 2),
            UiKit.At(stage, .5f, .5f)
        );
    }

    /// <param name="isAllreadyCheck">The server has been asked about the new day.</param>
    /// <param name="isResetting">The player only wants something else for tomorrow.</param>
    public void Setting(bool isAllreadyCheck, bool isResetting) =>
        (this.isAllreadyCheck, this.isResetting) = (isAllreadyCheck, isResetting);

    protected override void OnCreate()
    {
        base.OnCreate();
        homeButton.onClick += () => Run(Leave(isWatching: false));
        watchButton.onClick += () => Run(Leave(isWatching: true));
    }

    public override void BeforeLoad(Action loadEvent)
    {
        stage.Active = false;
        Run(Steps());

        IEnumerator Steps()
        {
            if (!isResetting)
            {
                // What was announced yesterday may be announced again today.
                var saved = UserDataRoot.Instance.localSaveData;
                saved.rectangleBanner.SetCheck();
                yield return saved.rectangleBanner.SaveProc();
                saved.cmBanner.InitCheck();
                yield return saved.cmBanner.SaveProc();
            }
            if (!isAllreadyCheck)
                yield return BeginDay();
            post = isResetting ? [] : [.. Letters()];
            ShowFighters();
            base.BeforeLoad(loadEvent);
        }
    }

    /// <summary>The day has changed during play, or the player has just got his name. Whatever is counted by the day begins anew.</summary>
    private static IEnumerator BeginDay()
    {
        yield return ClientRequest.Instance.GetStoryClearCountDay();
        yield return ClientRequest.Instance.CheckNewDay(new CheckNewDayRequest(0, TimeFunction.NowUnixTime));
        // Also without an answer the way home is free.
        Login.UpdateLastLoginCheckTime(TimeFunction.NowUnixTime);
    }

    /// <summary>The player's leader hands the post over. Who is new in the harbour stands beside.</summary>
    private void ShowFighters()
    {
        var leader = UserDataRoot.Instance.UserData.party.LeaderId ?? CharacterID.Ondri_01_9000;
        var guest = isResetting ? null : SceneRoot.NextIntroduction;
        watchButton.Owner.Active = guest != null;
        if (guest == null || guest.preview1_player_chara_id == leader)
        {
            Look(new(-.3f, 1.7f, 4.6f), new(0, 1.53f, 0));
            figure.Show(leader, "HomeIdle", 5);
        }
        else
        {
            Look(new(0, 1.74f, 5.4f), new(0, 1.52f, 0));
            figure.Add(leader, new(-.42f, 0, 0), 12, "HomeIdle");
            figure.Add(guest.preview1_player_chara_id, new(.46f, 0, -.25f), -10, "HomeIdle");
        }
        if (guest != null)
            watchWords.Content = Words.Of(World, Texts.Hom.Meet, Words.Of(World, Kind.CHARACTER_NAME, guest.preview1_player_chara_id));
    }

    /// <summary>A short post leaves its room to the fighters: they come nearer and are seen further down.</summary>
    private void Look(Vector3 from, Vector3 at)
    {
        const float MostNearer = 1.15f,
            Tangent = .1745f;
        var free = Math.Max(0, Rows - post.Length) * (MorningLetter.Height + LetterGap);
        var height = FigureHeight + free;
        var share = height / FigureHeight / Math.Min(MostNearer, height / FigureHeight);
        var down = new Vector3(0, (share - 1) * Tangent * from.Z, 0);
        UiKit.TopLeft(letters, 0, LettersTop + free);
        figure.Owner.Rect.SizeDelta = new(1080, height);
        UiKit.At(figure, .5f, 1, 0, -height / 2);
        figure.Frame(from - down, at - down, 2 * MathF.Atan(share * Tangent) * 180 / MathF.PI, isWhole: false, "HomeIdle");
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(isResetting ? WishAgain() : Post());
    }

    public override void Dispose()
    {
        (isAllreadyCheck, isResetting, post) = (false, false, []);
        base.Dispose();
    }

    private IEnumerator WishAgain()
    {
        if (Login.NextLoginBonusItem is { LoginBonusItemSelectCount: > 0, LoginBonusItemList.Count: > 0 } next)
            yield return Root.Ask<DailyLoginBonus>(card => card.Setting(next));
        Root.ChangeScene("Home");
    }

    /// <summary>One letter after the other. Nobody has to wait for the last.</summary>
    private IEnumerator Post()
    {
        stage.Active = true;
        // A letter bears the date of the calendar, also in the hours before the game's own day begins.
        date.Content = TimeFunction.GetDateString(TimeFunction.NowUnixTime);
        wish.Show(Login.NextLoginBonusItem);
        figure.Play("HomeGreet", thenLoop: "HomeIdle");
        foreach (var letter in post)
        {
            MorningLetter.Fly(Root.Ui, letter, () => Run(Read(letter))).SetParent(letters.Content.Owner, keepWorld: false);
            World.FindService<ISystemSound>()?.Play(PostCame);
            yield return Wait.Seconds(LetterTime);
        }
    }

    /// <summary>A letter that lies open asks for a touch where the ways out of here are.</summary>
    private IEnumerator Read(MorningLetter.Content letter)
    {
        var ways = homeButton.Owner.Parent!;
        ways.Active = false;
        yield return letter.Open();
        ways.Active = true;
    }

    /// <summary>In the order in which the tank was filled, so that each calendar can tell its part.</summary>
    private IEnumerable<MorningLetter.Content> Letters()
    {
        var tank = new Tank(Login.LimitedLoginBonusItemList);
        MorningLetter.Content Letter(string tag, TextId title, int day, Func<IEnumerator> open)
        {
            tags.Add(tag);
            var items =
                Items
                    .GetItemInsAdd(tag)
                    ?.addItemList.Select(static item => new ItemParamData(item.category, item.itemId, item.addItemNum))
                    .ToList()
                ?? [];
            ItemParamFunction.SummarizeSameItem(items);
            return new(Words.Of(World, title), day > 0 ? Words.Of(World, Kind.HOM, 1503, day) : "", items, open);
        }

        var pair = tank.Next(ItemParameter.TAG_LOGIN_BOUNUS_BEGINER);
        if (HasItems(ItemParameter.TAG_LOGIN_BOUNUS_BEGINER))
            yield return Letter(
                ItemParameter.TAG_LOGIN_BOUNUS_BEGINER,
                Texts.Hom.WelcomePost,
                Login.FirstLoginBonusItem.LoginBonusDayId,
                () => Root.Ask<SpecialLoginBonus>(card => card.SetBeginner(Login.FirstLoginBonusItem, pair))
            );
        var back = tank.Next(ItemParameter.TAG_LOGIN_BOUNUS_COMEBACK);
        if (HasItems(ItemParameter.TAG_LOGIN_BOUNUS_COMEBACK))
            yield return Letter(
                ItemParameter.TAG_LOGIN_BOUNUS_COMEBACK,
                Texts.Hom.WelcomeBack,
                ComebackLoginBonus.Today(Login.ComebackLoginBonusItem) + 1,
                () => Root.Ask<ComebackLoginBonus>(card => card.SetComeBack(Login.ComebackLoginBonusItem, back))
            );
        foreach (var bonus in Login.LimitedLoginBonusItemList)
        {
            var light = tank.Next(SerialTag(bonus));
            yield return Letter(
                SerialTag(bonus),
                Texts.Hom.LanternCalendar,
                bonus.LoginBonusEventDays,
                () => Root.Ask<SerialLoginBonus>(card => card.Setting(bonus, light))
            );
        }
        var daily = tank.Next(ItemParameter.TAG_LOGIN_BOUNUS_DAILY);
        if (HasItems(ItemParameter.TAG_LOGIN_BOUNUS_DAILY))
            yield return Letter(
                ItemParameter.TAG_LOGIN_BOUNUS_DAILY,
                Texts.Hom.AsYouWished,
                0,
                () => Root.ItemGetProc(ItemParameter.TAG_LOGIN_BOUNUS_DAILY, overrideEnTankViewParameter: daily)
            );
        if (Login.ExpiredVipCount > 0)
            yield return new(Words.Of(World, Texts.Hom.PassRunOut), "", [], () => Root.Notice(Words.Of(World, Texts.Hom.PassRunOut)));
    }

    /// <summary>Things were seen on the letters. New titles, fighters who rose and what had no room are still told.</summary>
    private IEnumerator Leave(bool isWatching)
    {
        if (isLeaving)
            yield break;
        isLeaving = true;
        foreach (var tag in tags)
            yield return Root.ItemGetProc(tag, isShown: true);
        yield return wish.Send();
        if (isWatching)
            Root.ChangeToIntroductions();
        else
            Root.ChangeNewDayScene(isCheckLoginBonus: false);
    }

    private static bool HasItems(string tag) => Items.GetItemInsAdd(tag) is { addItemList.Count: > 0 };

    private static string SerialTag(LimitedLoginBonusResult bonus) =>
        string.Format(CultureInfo.InvariantCulture, ItemParameter.TAG_LOGIN_BOUNUS_SERIAL, bonus.LoginBonusEventId);

    /// <summary>All of the day's energy is in the tank already. This goes back and lets it arrive card by card.</summary>
    private sealed class Tank
    {
        private int value = UserDataRoot.Instance.UserData.common.stamina.tankValue;

        public Tank(IEnumerable<LimitedLoginBonusResult> serial)
        {
            string[] tags =
            [
                ItemParameter.TAG_LOGIN_BOUNUS_BEGINER,
                ItemParameter.TAG_LOGIN_BOUNUS_COMEBACK,
                ItemParameter.TAG_LOGIN_BOUNUS_DAILY,
                .. serial.Select(SerialTag),
            ];
            value -= tags.Sum(EnergyOf);
        }

        public DialogItemAcquisitionDialog.OverrideEnTankViewParameter? Next(string tag)
        {
            var energy = EnergyOf(tag);
            return energy < 1 ? null : new(value, value += energy);
        }

        private static int EnergyOf(string tag) =>
            Items
                .GetItemInsAdd(tag)
                ?.addItemList.Where(static item => item.category == ItemCategory.Type.ENERGY_TANK)
                .Sum(static item => item.addItemNum)
            ?? 0;
    }
}
