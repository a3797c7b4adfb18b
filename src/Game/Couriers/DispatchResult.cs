using Vortan.Api;
using Vortan.Engine.Animation;
using Vortan.Game.Items;

namespace Vortan.Game.Couriers;

/// <summary>What came back along one route: who was there, how well it went, and what they brought.</summary>
public sealed class DispatchResult(PageFrame frame) : OverPage(frame)
{
    private const int MostFighters = 5,
        GradeHeight = 210;
    private const float Pause = .35f;

    private DispatchLine? line;
    private Delivered? result;

    public required DispatchItemView itemView { get; init; }
    public required FrameIcon[] partyIcons { get; init; }
    public required TextExpansion[] grades { get; init; }
    public required AnimationContller resultSuccessAnimation { get; init; }
    public required ThingList<ItemParamData> rewardItemScrollList { get; init; }
    public required PriceRow reorderPrice { get; init; }
    public required SceneObject answers { get; init; }
    public required ButtonExpansion reorderButton { get; init; }
    public required ButtonExpansion closeButton { get; init; }

    public void Setting(DispatchLine arrived) => line = arrived;

    [Screen("DispatchResult")]
    private static SceneObject View(UiKit ui)
    {
        DispatchResult page = null!;
        var view = DispatchItemView.Build(ui);
        FrameIcon[] party = [.. Enumerable.Range(0, MostFighters).Select(_ => ui.FrameIcon(150))];
        // From good to excellent.
        TextExpansion[] grades =
        [
            ui.BigWord(Texts.Adv.Good, UiKit.WordLook.Silver, 1000, 130),
            ui.BigWord(Texts.Adv.Great, UiKit.WordLook.Lime, 1000, 150),
            ui.BigWord(Texts.Adv.Excellent, UiKit.WordLook.Gold, 1000, 160),
        ];
        var grade = ui.Node("grade", 1000, GradeHeight, [.. grades.Select(static word => UiKit.At(word, .5f, .5f))]);
        var movements = ui.States(grade, [("wait", Move.Fade(0, 0, .01f)), .. Delivered.GradeMoves]);
        var rewards = ui.Icons<ItemParamData>(static (thing, icon) => icon.ShowItem(thing), areNamed: true);
        var again = ui.Button(ui.Of(Texts.Adv.SendAgain, 1), ButtonLook.Light, 500, 112, "swap");
        var done = ui.Button(Texts.Com.Ok, width: 500, height: 112, icon: "check");
        again.onClick += () => page.Run(page.SendAgain());
        done.onClick += () => page.Run(page.Leave());
        var (price, answers) = (PriceRow.Make(ui), ui.Row(24, again, done));
        return ui.Page(
            PageKind.Over,
            Texts.Adv.Delivered,
            frame =>
                page = new DispatchResult(frame)
                {
                    itemView = view,
                    partyIcons = party,
                    grades = grades,
                    resultSuccessAnimation = movements,
                    rewardItemScrollList = rewards,
                    reorderPrice = price,
                    answers = answers,
                    reorderButton = again,
                    closeButton = done,
                },
            view,
            ui.Row(20, [.. party.Select(static icon => (Element)icon)]),
            grade,
            rewards,
            // Above the button that asks for it.
            ui.Node("price", 1024, 112, UiKit.At(price, 0, .5f, 250)),
            answers
        );
    }

    protected override IEnumerator Load() => Delivered.Collect(line == null ? [] : [line], taken => result = taken.FirstOrDefault());

    protected override void Show()
    {
        if (result == null)
            return;
        Count = DispatchFunction.RouteName(World, result.Line);
        itemView.Setup(result.Line.DiId);
        foreach (var (i, icon) in partyIcons.Index())
        {
            icon.Owner.Active = i < result.Info.CharacterList.Count;
            if (i < result.Info.CharacterList.Count)
                icon.ShowFace(result.Info.CharacterList[i]);
        }
        foreach (var (i, word) in grades.Index())
            word.Owner.Active = i + 1 == Math.Clamp((int)result.Grade, 1, grades.Length);
        resultSuccessAnimation.Play("wait");
        rewardItemScrollList.Show([]);
        answers.Active = reorderPrice.Owner.Parent!.Active = false;
        Arrange();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            if (result == null)
            {
                // Collected on another device, or the connection broke: the list of routes knows more.
                yield return Leave();
                yield break;
            }
            using (General.UIRay.ActiveScope())
            {
                yield return Wait.Seconds(Pause);
                World.Play(SystemCue.sys_Complete_Adventure);
                resultSuccessAnimation.Play($"{result.Grade}");
                while (resultSuccessAnimation.animatorIsPlaying)
                    yield return null;
                yield return Wait.Seconds(Pause);
                rewardItemScrollList.Show(result.Gains, Texts.Adv.Nothing);
                yield return Wait.Seconds(Pause);
            }
            yield return Delivered.TellGains(Root);
            answers.Active = true;
            reorderButton.Owner.Active = reorderPrice.Owner.Parent!.Active = result.CanGoAgain;
            var price = Delivered.PriceOf([result]);
            reorderPrice.Show([price]);
            reorderButton.Enable(!Purse.IsShort(price));
            Arrange();
        }
    }

    /// <summary>The way back waits until everything was told.</summary>
    protected override bool CanClose => answers.Active;

    private IEnumerator SendAgain()
    {
        var isSent = false;
        yield return Delivered.SendAgain(Root, [result!], () => isSent = true);
        if (isSent)
            yield return Leave();
    }

    private IEnumerator Leave()
    {
        while (!isSceneEnable)
            yield return null;
        Root.CloseScene(closeTargetScene: this);
    }
}
