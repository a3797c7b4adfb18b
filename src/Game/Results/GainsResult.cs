using Vortan.Battle.Btl;
using Vortan.Engine.Animation;
using Vortan.Game.Battle;
using Vortan.Game.Home;
using Vortan.Game.Items;

namespace Vortan.Game.Results;

/// <summary>The parts that results of fights against the computer share.</summary>
public sealed record ResultParts(
    SceneObject Waiting,
    Image Ground,
    Image Shade,
    Podium Podium,
    FighterGains Fighters,
    CoinLine Coins,
    LootSpread Things,
    TaskRows Tasks,
    ButtonExpansion Again,
    ButtonExpansion Next,
    SceneObject Answers
)
{
    /// <summary>Everything between title and buttons. A view shows some of it.</summary>
    public IReadOnlyList<SceneObject> Contents { get; set; } = [];
}

/// <summary>What a fight against the computer brought. The page waits until the server has answered.</summary>
public abstract class GainsResult(PageFrame frame) : ResultPage(frame), IGreat
{
    private const int PodiumHeight = 400;

    /// <summary>The outcome in large letters, once the podium has been seen.</summary>
    private SceneObject? word;

    public required ResultParts parts { get; init; }
    public override SceneObject answers => parts.Answers;

    bool IGreat.IsGreatNow => !IsOffered;

    /// <summary>Null when the page was opened without a battle.</summary>
    protected abstract BattleOutcome? Outcome { get; }

    /// <summary>The page sounds and looks like a victory.</summary>
    protected virtual bool IsSuccess => Outcome is { IsWon: true };

    /// <summary>This device keeps the battle until the server has its result, and home offers it again.</summary>
    protected virtual bool IsKept => true;

    /// <summary>The server has answered, or the player has given up.</summary>
    protected abstract bool IsReported { get; }

    /// <summary>Null when the server did not take the result.</summary>
    protected abstract Gains? Gains { get; }

    /// <summary>Parts of the first view that don't come to light with it, but one after the other with <see cref="Enter"/>.</summary>
    protected virtual IReadOnlyList<SceneObject> Late => [];

    protected virtual IEnumerable<int> Fighters =>
        Outcome?.Manager?.playerTeam.teamInfo.battleCharacters.Select(static fighter => (int)fighter.character_id) ?? [];

    /// <summary>How the other player has dressed the hero, in a battle of two.</summary>
    protected virtual AvatarChoice? Partner => null;

    /// <summary>Shows the views, each closed by <see cref="WaitForNext"/>.</summary>
    protected abstract IEnumerator Tell(Gains gains);

    /// <summary>Opens the next screen after a battle that counts.</summary>
    protected abstract IEnumerator GoOn();

    /// <param name="contents">Everything that the views show, from top to bottom.</param>
    protected static SceneObject Build<T>(
        UiKit ui,
        Phrase title,
        Func<PageFrame, ResultParts, T> make,
        Func<ResultParts, Element[]> contents
    )
        where T : GainsResult
    {
        GainsResult page = null!;
        var (again, next) = (
            ui.Button(Texts.Btl.Again, ButtonLook.Light, 330, 112, "swap"),
            ui.Button(Texts.Btl.Continue, ButtonLook.Primary, 658, 112, "next")
        );
        again.onClick += () => page.Close(isAgain: true);
        next.onClick += () => page.Close(isAgain: false);
        var (things, tasks) = (LootSpread.Build(ui), TaskRows.Build(ui));
        things.Owner.Add(new CanvasGroup());
        tasks.Owner.Add(new CanvasGroup());
        var parts = new ResultParts(
            ui.WaitingKite(() => page.isSceneEnable),
            ui.Backdrop(Grounds.Indoors),
            Podium.Shade(ui, PodiumHeight),
            Podium.Build(ui, PodiumHeight),
            FighterGains.Build(ui),
            CoinLine.Build(ui),
            things,
            tasks,
            again,
            next,
            ResultShow.Buttons(ui, ui.Answers(again, next))
        );
        var all = contents(parts);
        parts.Contents = [.. all.Select(static part => part.Object)];
        return ui.Page(
            [parts.Ground, parts.Shade],
            PageKind.Actions,
            title,
            frame => page = make(frame, parts),
            [parts.Waiting, .. all, ResultShow.Foot(ui, parts.Answers)]
        );
    }

    /// <summary>The fighters come while the page is still covered.</summary>
    protected override IEnumerator Load()
    {
        Root.State<LastFrame>().Show(parts.Ground);
        if (Outcome != null)
            yield return parts.Podium.Come(Fighters, IsSuccess, Outcome.Manager, Partner);
    }

    protected override void Show()
    {
        base.Show();
        View();
        parts.Waiting.Active = Outcome != null;
        Arrange();
    }

    protected sealed override IEnumerator Tell()
    {
        // The ring plays the same, but for stages that count as won after a defeat.
        if (Outcome is { Result: var result })
            General.Sounds.PlayBgm(
                IsSuccess ? MenuSounds.BgmState.BattleResult_Win
                : result == Result.Draw ? MenuSounds.BgmState.BattleResult_Draw
                : MenuSounds.BgmState.BattleResult_Lose
            );
        while (!IsReported)
            yield return null;
        parts.Waiting.Active = false;
        if (Outcome != null)
            World.Play(IsSuccess ? SystemCue.sys_result_pve_clear : SystemCue.sys_result_pve_failed);
        if (Gains is { } gains)
        {
            if (IsSuccess)
                parts.Podium.Cheer();
            yield return Tell(gains);
        }
        else if (Outcome != null && IsKept && Saved.storyBattleCash.isCash)
            yield return Root.Notice(Texts.Btl.NotHeardYet);
        else
            yield return WaitForNext();
    }

    protected sealed override IEnumerator Leave()
    {
        if (Outcome == null)
            Root.Back();
        else if (Gains == null && IsKept)
            yield return Root.ComeHome();
        else
            yield return GoOn();
    }

    /// <summary>Shows only these contents.</summary>
    protected void View(params IEnumerable<SceneObject> shown)
    {
        var all = shown.ToHashSet();
        var isFirst = all.Count > 0 && !parts.Contents.Any(static part => part.Active);
        foreach (var part in parts.Contents)
            part.Active = all.Contains(part);
        parts.Shade.Owner.Active = parts.Podium.Owner.Active;
        if (isFirst)
        {
            foreach (var part in Late)
                part.GetOrAdd<CanvasGroup>().Alpha = 0;
            CanvasGroup[] groups = [.. all.Append(parts.Shade.Owner).Except(Late).Select(static part => part.GetOrAdd<CanvasGroup>())];
            Tween.Between(this, 0, 1, .2f, share => Array.ForEach(groups, group => group.Alpha = share));
        }
        if (Outcome != null && parts.Podium.Owner.Active)
            word ??= FallenWord();
        LetTouch(false);
        Arrange();
    }

    /// <summary>Drops onto the podium's foot. Nothing waits for it.</summary>
    private SceneObject FallenWord()
    {
        const float Width = 900,
            Size = 100,
            Height = 24;
        var word = IsSuccess
            ? Root.Ui.BigWord(Texts.Btl.Clear, UiKit.WordLook.Lime, Width, Size)
            : Root.Ui.BigWord(Texts.Btl.Failed, UiKit.WordLook.Silver, Width, Size);
        UiKit.At(word, .5f, 0, 0, Height).Owner.SetParent(parts.Podium.Owner);
        Tween.Between(this, 1.7f, 1, .25f, scale => word.Transform.LocalScale = new(scale, scale, 1), Eases.InCubic);
        return word.Owner;
    }

    /// <summary>Lets one of the <see cref="Late"/> parts come in.</summary>
    protected Routine Enter(SceneObject part)
    {
        var group = part.Get<CanvasGroup>()!;
        return Tween.Between(
            this,
            0,
            1,
            .2f,
            share =>
            {
                group.Alpha = share;
                part.Transform.LocalScale = new(float.Lerp(1.08f, 1, share), float.Lerp(1.08f, 1, share), 1);
            }
        );
    }

    /// <summary>The present view goes out, and the next one comes in. The first one comes to light where it stands.</summary>
    /// <param name="show">Calls <see cref="View"/> and fills the new view.</param>
    protected IEnumerator Change(Action show)
    {
        IEnumerable<SceneObject> Seen() => parts.Contents.Where(static part => part.Active);
        if (Seen().Any())
            yield return ListChange.Play(this, Seen, show, isBack: false);
        else
            show();
    }

    /// <summary>Runs some steps of a view. A tap shows the rest at once.</summary>
    protected IEnumerator Play(params IReadOnlyList<ResultShow.Step> steps) => new ResultShow(this).Run(steps);

    /// <summary>Ticks the tasks that this battle has fulfilled; the prize for all of them has a dialog.</summary>
    protected IEnumerator TellTasks(IReadOnlyList<TaskNews> tasks, string tag)
    {
        yield return Change(() =>
        {
            View(parts.Tasks.Owner);
            parts.Tasks.Show(tasks);
        });
        yield return Play(parts.Tasks.Step());
        if (tasks is [.., { IsNew: true } all])
            yield return Root.Open<BattleResultChallengeComplete>(dialog =>
            {
                if (all.Reward is { } prize)
                    dialog.Setting(prize, isFirstReward: false);
                else
                    dialog.Setting(all.Points);
            });
        yield return Root.ItemGetProc(tag, isShown: true);
    }

    /// <summary>Waits until the player closes the view.</summary>
    /// <param name="canRepeat">Offers the same battle again.</param>
    protected IEnumerator WaitForNext(bool canRepeat = false)
    {
        parts.Again.Owner.Active = canRepeat;
        return Offer();
    }

    protected override void ShowOffered()
    {
        LetTouch(true);
        if (parts.Things.Owner.Active)
            parts.Things.PopLabels();
    }

    /// <summary>A tap that hurries a view opens nothing.</summary>
    private void LetTouch(bool isOn) =>
        parts.Things.Owner.Get<CanvasGroup>()!.BlocksTouches = parts.Tasks.Owner.Get<CanvasGroup>()!.BlocksTouches = isOn;
}
