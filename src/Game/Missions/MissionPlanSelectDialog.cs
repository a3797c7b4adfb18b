/*
 * Leads the player through choosing a plan. The step and the chosen plan are held in two fields,
 * and Show redraws the whole dialog from them. Setting fills them before the dialog is shown;
 * later Go changes them, within the animation from one step to the next. Decide asks once more
 * through MissionPlanContentConfirmationDialog, hands the choice to MissionManager, and moves to
 * the last step only if the player's status shows that the plan was taken.
 */
using Vortan.Assets.Holders;
using Vortan.Engine.Animation;
using Vortan.Game.Items;

namespace Vortan.Game.Missions;

/// <summary>The player chooses a voyage: a list, then its tasks and rewards, then the start.</summary>
public sealed partial class MissionPlanSelectDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// The values are used as numbers: Show passes them to the step marks, and View makes one mark
    /// for each member. A new step therefore has to stand at its place in the order.
    /// </summary>
    private enum eStepType
    {
        Select,
        Confirm,
        Done,
    }

    private eStepType currentStep;
    /// <summary>
    /// Null in the Select step and set in the other two. It changes together with currentStep, in
    /// Setting and in Go.
    /// </summary>
    private missionplan_master.Data? chosen;

    public required StepMarks stepMarks { get; init; }
    public required Text guideText { get; init; }
    public required ThingList<missionplan_master.Data> planList { get; init; }
    public required TabButtonGroup tabGroup { get; init; }
    public required ThingList<object> contents { get; init; }
    public required TextExpansion stamp { get; init; }
    public required ButtonExpansion leftButton { get; init; }
    public required ButtonExpansion rightButton { get; init; }
    public required Text leftButtonText { get; init; }
    public required Text rightButtonText { get; init; }

    [Screen("MissionPlanSelectDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The lists' functions capture this variable, which gets its value when the frame function
        // below runs. They mustn't be called before that.
        MissionPlanSelectDialog dialog = null!;
        var (marks, guide) = (
            StepMarks.Make(ui, Enum.GetValues<eStepType>().Length),
            ui.Paragraph("", BoxDialogs.Inner, align: Align.Center)
        );
        var plans = ui.Rows<missionplan_master.Data>(
            static (plan, row) => ShowPlan(row, plan),
            plan => dialog.Run(dialog.Go(eStepType.Confirm, plan)),
            height: 190,
            width: BoxDialogs.Inner - 56
        );
        var tabs = ui.TabGroup(BoxDialogs.Inner, 76, Texts.Mis.Missions, Texts.Mis.Rewards);
        var contents = ui.Rows<object>(
            static (thing, row) => ShowContent(row, thing),
            thing => dialog.Look(thing),
            height: 190,
            width: BoxDialogs.Inner - 56
        );
        var stamp = ui.BigWord(Texts.Hom.OffYouGo, width: BoxDialogs.Inner, size: 132);
        var (left, right) = (
            ui.Button("", out var leftWords, ButtonLook.Night, 400, 112),
            ui.Button("", out var rightWords, width: 400, height: 112)
        );
        return ui.Box(
            Texts.Mis.Voyage,
            frame =>
                dialog = new MissionPlanSelectDialog(frame)
                {
                    stepMarks = marks,
                    guideText = guide,
                    planList = plans,
                    tabGroup = tabs,
                    contents = contents,
                    stamp = stamp,
                    leftButton = left,
                    rightButton = right,
                    leftButtonText = leftWords,
                    rightButtonText = rightWords,
                },
            marks,
            guide,
            plans,
            stamp,
            tabs,
            contents,
            ui.Answers(left, right)
        );
    }

    public override bool isTurnedByBackKey => true;

    /// <summary>A plan has to be chosen.</summary>
    public override void SceneCloseAction(
        SceneRoot.SceneChangeProductionType type = SceneRoot.SceneChangeProductionType.None,
        Action? customAction = null
    )
    {
        // In the Select step neither branch applies, so the request is dropped and the dialog
        // stays. Confirm goes back one step, and Done closes with Finish in place of the caller's
        // action.
        if (currentStep == eStepType.Confirm)
            Run(Go(eStepType.Select, null));
        else if (currentStep == eStepType.Done)
            base.SceneCloseAction(type, Finish);
    }

    /// <summary>Home shows the new voyage at once.</summary>
    private void Finish() => Close(() => (Root.activeScene as Home.Home)?.UpdateMissionPlanState());

    /// <param name="plan">The player has an eye on this one already.</param>
    public void Setting(missionplan_master.Data? plan) =>
        (chosen, currentStep) = (plan, plan == null ? eStepType.Select : eStepType.Confirm);

    public static void ShowPlan(RowCell row, missionplan_master.Data plan)
    {
        // The limit is divided by 24 to give days: 168 shows as 7.
        var (world, days) = (row.World, plan.missionplan_limittime / 24);
        row.Show(
                Words.Of(world, Kind.MISSION_SET_NAME, plan.missionplan_name),
                $"{Words.Of(world, Kind.HOM, plan.missionplan_explain_name)}\n{Words.Of(world, Texts.Mis.Effort, days, plan.missionplan_difficulty_level, plan.missionplan_reward_level)}"
            )
            .Picture(icon => icon.ShowPicture(MissionPlanHolder.GetIconData(plan.icon_name)));
    }

    private static void ShowContent(RowCell row, object thing)
    {
        // Both tabs share one list of objects, so the type decides how a row looks. A step needs a
        // reward in at least one of its two lists, because Premium[0] is read when Rewards is
        // empty.
        if (thing is MissionInfoData mission)
            row.Show(mission);
        else if (thing is RewardStep step)
            row.Show(
                    $"{Words.Of(row.World, Texts.Mis.Level, step.Level)}   {WordsOf(step.Rewards)}",
                    Words.Of(row.World, Texts.Mis.MilesNeeded, Numbers.Grouped(step.Need))
                        + (step.Premium.Count > 0 ? $"\n{Words.Named(row.World, Texts.Mis.FirstClassToo, WordsOf(step.Premium))}" : "")
                )
                .Picture(icon => icon.ShowItem(step.Reward ?? step.Premium[0]));

        static string WordsOf(IEnumerable<ItemParamData> rewards) =>
            string.Join("  ", rewards.Select(static item => RewardWords.Of(item.ItemType, item.ItemId, item.Count)));
    }

    private void Look(object thing)
    {
        // A mission opens as a preview, since its plan hasn't begun. A step opens with its plain
        // rewards, or with the premium ones if it has no others.
        if (thing is MissionInfoData mission)
            Root.Open<MissionDetailDialog>(dialog => dialog.Setting(mission, isPreview: true));
        else if (thing is RewardStep step)
            Root.Open<MissionPlanRewardItemDetailDialog>(dialog => dialog.Setting(step.Rewards.Count > 0 ? step.Rewards : step.Premium));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        tabGroup.SetOnTabChangeEvent(_ => ShowContents());
        // The same two buttons serve Confirm and Done, so the handlers are set once and look at
        // the step at the time of the click.
        leftButton.onClick += () =>
        {
            if (currentStep == eStepType.Confirm)
                Run(Go(eStepType.Select, null));
            else if (currentStep == eStepType.Done)
                Finish();
        };
        rightButton.onClick += () =>
        {
            if (currentStep == eStepType.Confirm && chosen != null)
                Run(Decide(chosen));
            else if (currentStep == eStepType.Done)
                Close(() => Root.Open<MissionList>(static list => list.Setting(MissionType.MissionPlan)));
        };
    }

    protected override void Show()
    {
        // Each part belongs to one step and is switched off in the others; Confirm has two, the
        // tabs and their list.
        foreach (
            var (part, step) in new (Component, eStepType)[]
            {
                (planList, eStepType.Select),
                (tabGroup, eStepType.Confirm),
                (contents, eStepType.Confirm),
                (stamp, eStepType.Done),
            }
        )
            part.Owner.Active = currentStep == step;
        leftButton.Owner.Active = rightButton.Owner.Active = currentStep != eStepType.Select;
        // Select passes 0 and Confirm 1. Done passes 2 + 1 = 3, which lies past the last index of
        // the three marks.
        stepMarks.Show(currentStep == eStepType.Done ? (int)eStepType.Done + 1 : (int)currentStep);
        var name = chosen == null ? "" : Words.Of(World, Kind.MISSION_SET_NAME, chosen.missionplan_name);
        guideText.Content = currentStep switch
        {
            eStepType.Select => Words.Of(World, Texts.Mis.ChooseVoyage),
            eStepType.Confirm => name,
            _ => Words.Of(World, Texts.Mis.VoyageBegins, name),
        };
        leftButtonText.Content = Words.Of(World, currentStep == eStepType.Done ? Texts.Com.Close : Texts.Tit.GoBack);
        rightButtonText.Content = Words.Of(World, currentStep == eStepType.Done ? Texts.Mis.Missions : Texts.Hom.Choose);
        // The plans are read again whenever the player comes back to this step. Without a database
        // the list is left as it is.
        if (currentStep == eStepType.Select && DataBaseRoot.IsExist)
            planList.Show(Voyage.Choices, "");
        if (currentStep != eStepType.Confirm)
            return;
        // Each plan starts on the first tab. ShowContents is called directly, so the list is
        // filled whether or not Setup raises the tab event.
        tabGroup.Setup(0);
        ShowContents();
    }

    /// <summary>
    /// The first function reads currentStep when it is called: it gives the part of the old step
    /// until the second function has run, and that of the new step afterwards. Only the way to
    /// Select counts as going back.
    /// </summary>
    private IEnumerator Go(eStepType step, missionplan_master.Data? plan) =>
        ListChange.Play(
            this,
            () =>
                currentStep switch
                {
                    eStepType.Select => planList.Owner,
                    eStepType.Confirm => contents.Owner,
                    _ => stamp.Owner,
                },
            () =>
            {
                (currentStep, chosen) = (step, plan);
                // Show decides which parts are active, so Fit has to come after it.
                Show();
                Fit();
            },
            isBack: step == eStepType.Select
        );

    private void ShowContents()
    {
        // A tab event may arrive while no plan is chosen.
        if (chosen == null)
            return;
        // The first tab lists the missions of the plan's set, wrapped with zeros because there is
        // no progress yet. The second lists the reward steps of a track with 0 points.
        contents.Show(
            tabGroup.currentIndex == 0
                ? Master
                    .mission_master.data.Where(mission => mission.mission_set_id == chosen.mission_set_id)
                    .Select(static mission => new MissionInfoData(mission, MissionType.MissionPlan, false, 0, 0, 0))
                : RewardTrack.Of(World, chosen).Steps
        );
    }

    private IEnumerator Decide(missionplan_master.Data plan)
    {
        // Stays false unless the question was answered with yes, as the second function copies the
        // answer from the dialog.
        var isSure = false;
        yield return Root.Ask<MissionPlanContentConfirmationDialog>(dialog => dialog.Setting(plan), dialog => isSure = dialog.IsSure);
        if (!isSure)
            yield break;
        // The scope spans the request, the change of step and the falling stamp. Leaving early by
        // yield break ends it too, so it isn't left open when the choice fails.
        using (General.UIRay.ActiveScope())
        {
            yield return MissionManager.Instance.SetMissionPlan(plan.missionplan_id);
            // A status below SELECT means that no plan was taken. The dialog then stays at
            // Confirm, and the player can try again or go back.
            if (Player.MissionPlan.planStatus < UserData.MissionPlanData.ePlanStatus.SELECT)
                yield break;
            // The stamp is enlarged before Go makes it visible; otherwise it would appear at its
            // normal size and jump up before it falls.
            LiftStamp(1);
            yield return Go(eStepType.Done, plan);
            World.Play(SystemCue.sys_Complete_Fragment);
            yield return Tween.Run(this, .3f, t => LiftStamp(1 - t), Eases.InCubic);
        }

        // Height 1 gives 2.6 times the size, .5 gives 1.8 and 0 the normal size. The tween runs
        // from 1 down to 0.
        void LiftStamp(float height) => stamp.Transform.LocalScale = new Vector3(new Vector2(float.Lerp(1, 2.6f, height)), 1);
    }
}

/// <summary>Asks once more before a voyage begins: it can only be left by its end.</summary>
public sealed class MissionPlanContentConfirmationDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Null until Setting is called; the row and the picture are left empty as long as it is.
    /// </summary>
    private missionplan_master.Data? m_data;

    public required ArtView creativeImage { get; init; }
    public required RowCell plan { get; init; }
    public required ButtonExpansion yes { get; init; }
    /// <summary>
    /// Set by the yes button alone and cleared by Setting, so an earlier answer doesn't carry over.
    /// Decide reads it through its second function.
    /// </summary>
    public bool IsSure { get; private set; }

    [Screen("MissionPlanContentConfirmationDialog")]
    private static SceneObject View(UiKit ui)
    {
        MissionPlanContentConfirmationDialog dialog = null!;
        var picture = ui.Art(BoxDialogs.Inner, 180, 34);
        var plan = ui.RowCell(
            BoxDialogs.Inner,
            190,
            (_, row) =>
            {
                if (dialog.m_data is { } data)
                    MissionPlanSelectDialog.ShowPlan(row, data);
            }
        );
        var (no, yes) = (ui.CancelButton(Texts.Tit.GoBack), ui.Button(Texts.Hom.Choose, width: 400, height: 112));
        yes.SetPaying();
        return ui.Box(
            Texts.Mis.Voyage,
            frame =>
                dialog = new MissionPlanContentConfirmationDialog(frame)
                {
                    creativeImage = picture,
                    plan = plan,
                    yes = yes,
                    buttons = [no, yes],
                },
            picture,
            ui.Paragraph(Texts.Hom.TakeVoyageQuestion, BoxDialogs.Inner, align: Align.Center),
            plan,
            ui.Answers(no, yes)
        );
    }

    public void Setting(missionplan_master.Data data) => (m_data, IsSure) = (data, false);

    protected override void OnCreate()
    {
        base.OnCreate();
        yes.onClick += () => IsSure = true;
    }

    protected override void Show()
    {
        if (m_data != null)
            creativeImage.Show(MissionPlanHolder.GetBannerData(m_data.icon_name));
        // The row is drawn by the function given in View, which reads m_data, so Setting has to
        // come before Show.
        plan.UpdateItem(0);
    }
}
