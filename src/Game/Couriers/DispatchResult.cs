/*
 * Collects one arrived delivery and tells its outcome step by step. Setting gives the line, Load
 * collects it and keeps the result, and Show prepares party and grade but leaves the rewards
 * empty. DoneStart then plays the grade, reveals the gains and finally offers the answers, which
 * send the delivery out again or leave. If nothing was collected, result stays null: Show does
 * nothing and the page closes itself. Until the answers are offered, CanClose keeps the player
 * from going back.
 */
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
    /// <summary>
    /// Null until Load has collected, and still null afterwards if the collecting brought nothing.
    /// </summary>
    private Delivered? result;

    public required DispatchItemView itemView { get; init; }
    public required FrameIcon[] partyIcons { get; init; }
    public required TextExpansion[] grades { get; init; }
    public required AnimationContller resultSuccessAnimation { get; init; }
    public required ThingList<ItemParamData> rewardItemScrollList { get; init; }
    public required DeliveryAnswers answers { get; init; }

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
        // All three words lie on the same spot; Show leaves just one of them active.
        var grade = ui.Node("grade", 1000, GradeHeight, [.. grades.Select(static word => UiKit.At(word, .5f, .5f))]);
        // Steps plays a state by the text of the grade, so the names in GradeMoves must match the
        // names of its values. "wait" is added here to hold the word invisible until then.
        var movements = ui.States(grade, [("wait", Move.Fade(0, 0, .01f)), .. Delivered.GradeMoves]);
        var rewards = ui.Icons<ItemParamData>(static (thing, icon) => icon.ShowItem(thing), areNamed: true);
        var answers = DeliveryAnswers.Make(ui, () => page.Run(page.SendAgain()), () => page.Run(page.Leave()));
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
                    answers = answers,
                },
            view,
            ui.Row(20, [.. party.Select(static icon => (Element)icon)]),
            grade,
            rewards,
            answers
        );
    }

    /// <summary>
    /// Without a line, Collect gets an empty list. It may also hand back nothing for a line it was
    /// given, and FirstOrDefault turns both cases into null.
    /// </summary>
    protected override IEnumerator Load() => Delivered.Collect(line == null ? [] : [line], taken => result = taken.FirstOrDefault());

    protected override void Show()
    {
        if (result == null)
            return;
        Count = DispatchFunction.RouteName(World, result.Line);
        itemView.Setup(result.Line.DiId);
        foreach (var (i, icon) in partyIcons.Index())
        {
            // Unlike the page of a delivery on the road, this one hides the places nobody took
            // instead of showing empty frames.
            icon.Owner.Active = i < result.Info.CharacterList.Count;
            if (i < result.Info.CharacterList.Count)
                icon.ShowFace(result.Info.CharacterList[i]);
        }
        // Grades count from 1 and the words from 0, so grade 2 shows the second word. Clamping
        // keeps one word visible for a grade outside the range: 0 shows the first, 5 the third.
        foreach (var (i, word) in grades.Index())
            word.Owner.Active = i + 1 == Math.Clamp((int)result.Grade, 1, grades.Length);
        resultSuccessAnimation.Play("wait");
        // The list starts empty, so the gains aren't given away before the grade was seen; Steps
        // fills it.
        rewardItemScrollList.Show([]);
        answers.Show(result.CanGoAgain);
        answers.ShowPrice([result]);
        answers.againWords.Content = Words.Of(World, Texts.Adv.SendAgain, 1);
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
            // The scope spans grade and gains and ends before TellGains, which runs without it.
            using (General.UIRay.ActiveScope())
            {
                yield return Wait.Seconds(Pause);
                World.Play(SystemCue.sys_Complete_Adventure);
                resultSuccessAnimation.Play($"{result.Grade}");
                // Waits frame by frame until the movement of the grade has ended, so the gains
                // don't appear in the middle of it.
                while (resultSuccessAnimation.animatorIsPlaying)
                    yield return null;
                yield return Wait.Seconds(Pause);
                rewardItemScrollList.Show(result.Gains, Texts.Adv.Nothing);
                yield return Wait.Seconds(Pause);
            }
            yield return Delivered.TellGains(Root);
            // The gains may have changed what the player can pay.
            answers.ShowPrice([result]);
            yield return answers.Offer();
        }
    }

    /// <summary>The way back waits until everything was told.</summary>
    protected override bool CanClose => answers.IsOffered;

    private IEnumerator SendAgain()
    {
        // An iterator can't return a value, so the callback reports whether the delivery went out.
        // If it didn't, the page stays open and the player can still choose.
        var isSent = false;
        // The result can't be null here, because Steps offers the answers only when there is one.
        yield return Delivered.SendAgain(Root, [result!], () => isSent = true);
        if (isSent)
            yield return Leave();
    }

    private IEnumerator Leave()
    {
        // Steps may call this right after the start, so it waits until the scene is enabled before
        // closing it. Naming this page as the target keeps another one on top from being closed in
        // its place.
        while (!isSceneEnable)
            yield return null;
        Root.CloseScene(closeTargetScene: this);
    }
}
