using Vortan.Api;
using Vortan.Data.Rules;
using Vortan.Net;

namespace Vortan.Game.Growth;

/// <summary>A look at somebody who trains, and the way to end it early.</summary>
public sealed class TrainingInfo(PageFrame frame) : OverPage(frame)
{
    private int spotId;
    private GetTrainingProgressInfoResponse? lesson;

    public required FigureView figure { get; init; }
    public required Text learnt { get; init; }
    public required CommonGage gauge { get; init; }
    public required Text rest { get; init; }
    public required FrameIcon[] partners { get; init; }
    public required ButtonExpansion finishButton { get; init; }
    public required Text startButtonText { get; init; }

    [Screen("TrainingInfo", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        TrainingInfo page = null!;
        var figure = ui.Figure(1080, 1060);
        var (learnt, rest) = (ui.Label("", Style.Cell, Tint.Text, 920), ui.Label("", Style.Caption, Tint.Soft, 920));
        var gauge = ui.GaugeBar(930, 34, (Tint.LimeHigh, Tint.Lime), 0);
        var partners = Enumerable.Range(0, 5).Select(_ => ui.FrameIcon(130)).ToArray();
        var helpers = ui.Row(16, [.. partners.Select(static icon => (Element)icon)]);
        var panel = ui.Surface(Surfaces.Paper(), 1024, 360, UiKit.TopLeft(learnt, 46, 26), UiKit.TopLeft(gauge, 46, 96),
            UiKit.TopLeft(rest, 46, 146), UiKit.TopLeft(helpers, 46, 200));
        var (finish, about) = (ui.Button(ui.Of(Kind.TRA, 800), out var finishWords, ButtonLook.Night, 560, 112),
            ui.IconButton("info", size: 112));
        about.onClick += () => page.Root.Open<TrainingFieldInfoDialog>(dialog => dialog.Setting(page.spotId));
        return ui.Page(PageKind.Over, Texts.GameModeName.Yard, frame =>
            page = new TrainingInfo(frame) { figure = figure, learnt = learnt, gauge = gauge, rest = rest, partners = partners,
            finishButton = finish, startButtonText = finishWords }, figure, panel, ui.Row(24, finish, about));
    }

    public void Setting(int trainingId) => spotId = trainingId;

    protected override void OnCreate()
    {
        base.OnCreate();
        finishButton.onClick += () => Run(Finish());
    }

    protected override IEnumerator Load()
    {
        if (spotId == 0) yield break;
        yield return ClientRequest.Instance.GetTrainingProgressInfo(new GetTrainingProgressInfoRequest(0, spotId), answer =>
            lesson = answer);
    }

    protected override void Show()
    {
        Title = Words.Of(World, Kind.TRAIN_SPOT_NAME, TrainingFieldSelect.RowOf(spotId).training_spot_name_id);
        if (lesson == null) return;
        figure.Look(new(0, 1.2f, 4.4f), new(0, 1.0f, 0), 27);
        figure.Show(lesson.TrainingCharacterId, "Idle", 6);
        Count = Words.Of(World, Texts.Tra.WhoTrains, Words.Of(World, Kind.CHARACTER_NAME, lesson.TrainingCharacterId));
        int[] helpers = [lesson.TrainingPartnerCharacter1Id, lesson.TrainingPartnerCharacter2Id, lesson.TrainingPartnerCharacter3Id,
            lesson.TrainingPartnerCharacter4Id, lesson.TrainingPartnerCharacter5Id];
        foreach (var (icon, id) in partners.Zip(helpers))
            if (icon.Owner.Active = id > 0) icon.ShowFace(id);
        var now = TimeFunction.NowUnixTime;
        gauge.Setup(Math.Clamp((now - lesson.TrainingStartDate) / (float)Math.Max(1, lesson.TrainingEndDate - lesson.TrainingStartDate), 0,
            1));
        var spot = TrainingFieldSelect.RowOf(spotId);
        var whole = (int)(TrainingFunction.GetExpRate(DataBaseRoot.Original,
            TimeFunction.IsNow) * TrainingFunction.GetTrainingValue(DataBaseRoot.Original, spot, lesson.TrainingCharacterId,
            helpers.Where(static id => id > 0)));
        var sofar = lesson.CurrentGainExpList.Sum(static gain => gain.Exp);
        learnt.Content = $"{Words.Of(World, Texts.Tra.LearntSoFar)}: {Numbers.Grouped(sofar)} / {Numbers.Grouped(whole)}";
        startButtonText.Content = Words.Of(World, Kind.TRA, now >= lesson.TrainingEndDate ? 801 : 800);
        rest.Content = now >= lesson.TrainingEndDate ? Words.Of(World, Texts.Tra.LessonOver)
            : GeneralFunction.MakeTimeSpanText(World, TimeFunction.FromUnixTime(lesson.TrainingEndDate) - TimeFunction.NowDateTime,
            GeneralFunction.TimeSpanTextOption.Limit);
    }

    private IEnumerator Finish()
    {
        var isEarly = lesson == null || TimeFunction.NowUnixTime < lesson.TrainingEndDate;
        if (isEarly)
        {
            var sure = Root.Confirm(Words.Of(World, Kind.TRA, 805));
            yield return sure;
            if (!sure.IsYes) yield break;
        }
        yield return Root.CollectTraining([spotId], isEarly);
        SceneCloseAction();
    }
}
