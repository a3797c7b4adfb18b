/*
 * Shows why the game is closed, with one button for the notice and one for another try.
 * LocalizeLoad opens it when the maintenance data say so. BeforeLoad first fetches the matching
 * notice, then Setup writes the texts, and only then does loading go on. Retry and closing both
 * lead back to LocalizeLoad, which reads the maintenance data anew and returns here while the game
 * stays closed.
 */
using System.Globalization;
using Vortan.Game.Menus;

namespace Vortan.Game.StartUp;

/// <summary>Tells why the game is closed, and until when. The player can only try again.</summary>
public sealed class MaintenanceInformation : SceneBase
{
    /// <summary>
    /// One of two marks for an open end; Setup takes 0 the same way.
    /// </summary>
    private const int NoEnd = -1;

    /// <summary>
    /// Stays null when there is no id to look for, no list, or no notice with that id.
    /// </summary>
    private InfomationData? mInfomationData;

    public required Text title { get; init; }
    public required Text titleInfo { get; init; }
    public required Text dayTitle { get; init; }
    public required Text dayPeriod { get; init; }
    public required ButtonExpansion noticeButton { get; init; }
    public required ButtonExpansion retryButton { get; init; }

    [Screen("MaintenanceInformation")]
    private static SceneObject View(UiKit ui)
    {
        Text Line(TextStyle style, uint color, float height)
        {
            var text = ui.Label("", style, color, 860, Align.Center, height);
            text.Overflow = Overflow.Wrap;
            return text;
        }
        var (title, info, day, period) = (
            Line(Style.Name, Tint.White, 100),
            Line(new TextStyle(38, 700), Tint.White, 120),
            Line(Style.Kicker, Tint.Lime, 44),
            Line(new TextStyle(36, 700), Tint.White, 150)
        );
        title.Overflow = Overflow.Fit;
        var (notice, retry) = (
            ui.Button(Texts.Com.Details, ButtonLook.Light, 420, 112),
            ui.Button(Texts.Com.Retry, width: 420, height: 112)
        );
        var panel = ui.Surface(
            Surfaces.Glass(46),
            960,
            760,
            ui.Column(
                26,
                ui.Icon("gear", 120, Tint.White, Tint.Lime),
                title,
                info,
                day,
                period,
                ui.Label(Texts.Com.TimesAreLocal, Style.Caption, Tint.Mist, 860, Align.Center)
            )
        );
        return ui.Screen(
            animation => new MaintenanceInformation
            {
                sceneType = SceneType.Standalone,
                animationContller = animation,
                title = title,
                titleInfo = info,
                dayTitle = day,
                dayPeriod = period,
                noticeButton = notice,
                retryButton = retry,
            },
            StartPictures.Sky(ui),
            UiKit.At(panel, .5f, .5f, 0, 80),
            UiKit.At(ui.Row(40, notice, retry), .5f, 0, 0, 260)
        );
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            var maintenance = Player.Maintenance;
            // The path counts only if it is a whole number: "12" looks for the notice with id 12,
            // while other text skips the download.
            if (int.TryParse(maintenance.InfomationPath, NumberStyles.Integer, CultureInfo.InvariantCulture, out var id))
                yield return InformationFunction.GetJson(notices => mInfomationData = notices?.Find(notice => notice.id == id));
            // This waits for the download, since Setup shows the details button only if a notice
            // was found.
            Setup(maintenance);
            base.BeforeLoad(loadEvent);
        }
    }

    /// <summary>
    /// The caller's customAction is dropped: closing means trying again.
    /// </summary>
    public override void SceneCloseAction(
        SceneRoot.SceneChangeProductionType type = SceneRoot.SceneChangeProductionType.None,
        Action? customAction = null
    ) => base.SceneCloseAction(type, OnRetryeButtonPressed);

    protected override void OnCreate()
    {
        base.OnCreate();
        retryButton.onClick += OnRetryeButtonPressed;
        // Setup leaves the button inactive without a notice, so the data are there when it is
        // pressed.
        noticeButton.onClick += () => Root.Open<InformationDetail>(page => page.Setting(mInfomationData!));
    }

    public void OnRetryeButtonPressed() => Root.Open<LocalizeLoad>();

    private void Setup(UserData.MaintenanceData maintenance)
    {
        // Any mode but 0 is an emergency and picks the other wording for all three texts.
        var isEmergency = maintenance.MaintenanceMode != 0;
        title.Content = Words.Of(World, isEmergency ? Texts.Com.EmergencyMaintenance : Texts.Com.Maintenance);
        titleInfo.Content = Words.Of(World, isEmergency ? Texts.Com.ClosedForEmergency : Texts.Com.ClosedNow);
        dayTitle.Content = Words.Of(World, isEmergency ? Texts.Com.EmergencyFrom : Texts.Com.ClosedFrom);
        var (begin, end) = (maintenance.BeginDate, maintenance.EndDate);
        // Without a begin the line stays empty. A begin of 5000 gives the "from" text with an end
        // of -1 or 0, and a range with an end of 9000.
        dayPeriod.Content =
            begin <= 0 ? ""
            : end is NoEnd or 0 ? Words.Of(World, Texts.Com.From, TimeFunction.GetString(begin))
            : Words.Of(World, Texts.Com.ValueRange, TimeFunction.GetString(begin), TimeFunction.GetString(end));
        noticeButton.Owner.Active = mInfomationData != null;
    }
}
