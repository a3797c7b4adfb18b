/*
 * Plays each scripted tutorial battle to its end, with a Learner that acts only as the
 * presentation and as the player. The running session calls the Learner to show guides, texts and
 * scenes; the Learner keeps the latest of these, and its Act turns them into input for the
 * player's team. Every turn of the loop calls Act first and then Step, so input answers the signs
 * left by the step before. The Learner needs its Battle set before the first Act, and the scenes
 * it gathered are compared once the session has ended.
 */
using System.Collections;
using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Battle.Tutorial;
using Vortan.Content;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.World;
using Vortan.Data.Characters;
using Vortan.Tests.Player;

namespace Vortan.Tests;

/// <summary>The tutorial battles with their real fighters, played by only doing what the guide shows.</summary>
public sealed class TutorialTests
{
    private static readonly ContentPack content = new();

    /// <summary>
    /// Each row gives the mode, the script within it, the result and the scenes in the order they
    /// must be told. The very first script ends Undecided, so reaching the end does not imply a
    /// win.
    /// </summary>
    [Theory]
    [InlineData(Mode.Tutorial, 0, Result.Undecided, new[] { 101, 102, 103 })]
    [InlineData(Mode.Tutorial, 1, Result.Win, new[] { 201, 202, 203 })]
    [InlineData(Mode.Tutorial, 2, Result.Win, new[] { 301, 302, 303, 304, 305, 306, 307, 308 })]
    [InlineData(Mode.DopTutorial, 0, Result.Win, new[] { 601, 602, 603 })]
    [InlineData(Mode.DopTutorial, 1, Result.Win, new[] { 604, 605, 606, 607, 608 })]
    [InlineData(Mode.DopTutorial, 2, Result.Win, new[] { 609, 610, 611 })]
    public void TheGuideLeadsToTheEnd(Mode mode, int script, Result result, int[] scenes)
    {
        using var world = new PlayerWorld(master: content.Master);
        static FighterSheet Sheet(string name) => new CharacterMasterProxy(Cast.Get(name).Id, 100, 0, 0).ToSheet();
        // Each team has a fixed seed, so the seeds bring no variation between two runs of the same
        // row.
        var setting = new BattleSetting
        {
            playerTeam = new() { randomSeed = 1, battleCharacters = [.. Team(mode, "Wren", "Wherry", "Sela").Select(Sheet)] },
            playerSubTeam = new() { randomSeed = 3, battleCharacters = [Sheet("Bram")] },
            enemyTeam = new() { randomSeed = 2, battleCharacters = [.. Team(mode, "Pim", "StrawSam").Select(Sheet)] },
            mode = mode,
            playerInitiative = true,
            winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.SentDamage),
        };
        setting.spec.modeParam = script;
        var learner = new Learner();
        // The field finds a fighter's design by looking up the sheet's character_id in the cast
        // and then that member's name in the roster. An id outside the cast makes First throw.
        var session = BattleSession.Create(
            setting,
            MasterContent.Create(content.Master, FighterSequences.Tuning, AbilityBook.AllAssets),
            new BattleField(static sheet => Roster.Get(Cast.All.First(member => member.Id == sheet.character_id).Name).ToBattle()),
            presentation: learner
        );
        // The manager exists only once the session is created, yet Create already needs the
        // Learner, so the two are joined here, before Act reads Battle.
        learner.Battle = session.Manager;
        for (var tick = 0; !session.HasEnded; tick++)
        {
            // A guide that the Learner does not answer would loop forever. After 14400 ticks the
            // test fails instead and names the flow, signs and text where it stopped.
            Assert.True(
                tick < 60 * 60 * 4,
                $"it stands still in {session.Manager.flowMgr.currentFlow} with {learner.Guides}, text {learner.Text}"
            );
            learner.Act(tick);
            session.Step(BattleManager.TickTime);
        }
        // Joined into text, the scenes must match in order and number: one told twice fails as
        // much as one left out.
        Assert.Equal((result, string.Join(", ", scenes)), (session.Result, string.Join(", ", learner.Told)));
        Assert.All(learner.Texts, static text => Assert.True(text >= 0));
    }

    /// <summary>
    /// Both sides of a DopTutorial fight with their first name only: Wren, Wherry and Sela become
    /// just Wren.
    /// </summary>
    private static string[] Team(Mode mode, params string[] names) => mode == Mode.DopTutorial ? names[..1] : names;

    private sealed class Learner : IBattlePresentation, ITutorialDisplay
    {
        /// <summary>
        /// Made in the first Act, since Battle is not yet set when the Learner is constructed.
        /// </summary>
        private LocalPlayerController? hands;

        public BattleManager Battle { get; set; } = null!;
        public GuideFlag Guides { get; private set; }
        public int Text { get; private set; }
        public HashSet<int> Texts { get; } = [];
        public List<int> Told { get; } = [];

        public ITutorialDisplay? TutorialDisplay => this;

        public bool Tell(int scene)
        {
            Told.Add(scene);
            return true;
        }

        /// <summary>
        /// A highlight hides the guides: Guides becomes 0, so Act follows no sign and lets go of a
        /// running hold.
        /// </summary>
        public void SetTutorialDisplayFlag(HighlightFlag highlight, GuideFlag guides) => Guides = highlight == 0 ? guides : 0;

        public void SetTutorialDisplayFlag(HighlightFlag highlight, GuideFlag guides, int localizeId)
        {
            SetTutorialDisplayFlag(highlight, guides);
            Text = localizeId;
            // The guide speaks about what is there.
            if (highlight.HasFlag(HighlightFlag.MainCharacterBuffIcon))
                Assert.NotEmpty(Battle.playerTeam.status.activeCharaVarStatusRef.statusIcons);
            if (highlight.HasFlag(HighlightFlag.AttributeAdvantage))
                Assert.True(Battle.playerTeam.status.activeCharaVarStatusRef.effectivenessRisePer > 0);
            const int tapToStop = 700;
            // This text must come while the gauge is shown but before the challenge begins. The
            // pattern also fails when there is no manager.
            if (localizeId == tapToStop)
                Assert.True(Battle.dokabakiManager is { isGaugeShown: true, isChallenge: false });
            // -1 is kept in Text but not in Texts, so the final check that no text is negative
            // passes over it.
            if (localizeId != -1)
                Texts.Add(localizeId);
        }

        public void SetHealthGaugeArrowPosition(float rate) => Assert.InRange(rate, 0, 1);

        /// <summary>
        /// Ends by itself after ten yields, without any tap from Act.
        /// </summary>
        public IEnumerator WaitForTap()
        {
            for (var tick = 0; tick < 10; tick++)
                yield return null;
        }

        public void SetHudVisibility(bool isVisible) { }

        public void DisableHud(HudParts parts) { }

        public void FadeToWhite() { }

        /// <summary>
        /// Slots, drag and hold are handled every tick, the rest only on ticks 0, 20, 40 and so on.
        /// In the Round flow the slots are used in turn without a sign: tick 0 takes slot 0, tick
        /// 20 slot 1, tick 80 slot 0 again.
        /// </summary>
        public void Act(int tick)
        {
            hands ??= new LocalPlayerController(Battle.playerTeam);
            var team = Battle.playerTeam;
            // Relies on the lowest four bits of GuideFlag standing for slots 0 to 3 in order; slot
            // 2 tests the value 4.
            for (var slot = 0; slot < 4; slot++)
                if (Guides.HasFlag((GuideFlag)(1L << slot)))
                    team.arts.ReserveArtsSlot(slot);
            if (Guides.HasFlag(GuideFlag.Operation_Drag))
                team.MoveChara(Vector2.UnitX);
            // OnHold repeats for as long as the sign is shown. Once it is gone the hold is
            // released, unless Info_Highest asks to keep it.
            if (Guides.HasFlag(GuideFlag.Operation_Hold))
                hands.OnHold();
            else if (hands.isHold && !Guides.HasFlag(GuideFlag.Info_Highest))
                hands.OnTouchEnd();
            if (tick % 20 != 0)
                return;
            if (Guides.HasFlag(GuideFlag.Operation_Tap))
                hands.OnTap();
            Step(GuideFlag.Operation_Flick | GuideFlag.Dop_KizunaImpact_Input_Left, -Vector2.UnitX);
            Step(GuideFlag.Dop_KizunaImpact_Input_Right, Vector2.UnitX);
            Step(GuideFlag.Dop_KizunaImpact_Input_Up, Vector2.UnitY);
            Step(GuideFlag.Dop_KizunaImpact_Input_Down, -Vector2.UnitY);
            if (Guides.HasFlag(GuideFlag.Arrow_MainCharacter))
                team.OnClickMainAbilityButton();
            if (Guides.HasFlag(GuideFlag.Arrow_SubCharacterBottom))
                team.OnClickCharaButton(1);
            if (Guides.HasFlag(GuideFlag.Arrow_RisingRushButton))
                team.OnStartRisingRush();
            if (Guides.HasFlag(GuideFlag.Dop_Arrow_ProvocationButton))
                team.ReserveDop(DopAction.Provocation);
            if (Guides.HasFlag(GuideFlag.Dop_Arrow_Info))
                team.ReserveDop(DopAction.Cover);
            if (Battle.comboModeManager.isInput)
                Battle.comboModeManager.SelectCard(0);
            // The gauge is looked at only every twentieth tick and stopped at the first look that
            // finds it above half.
            if (Battle.dokabakiManager is { isChallenge: true, currentGauge: > .5f } clash)
                clash.StopGauge();
            // The last opponents are fought freely.
            if (Battle.flowMgr.currentFlow == Vortan.Battle.Flow.BattleFlow.Round)
                team.arts.ReserveArtsSlot(tick / 20 % 4);
        }

        private void Step(GuideFlag sign, Vector2 way)
        {
            // One common bit is enough, because a sign may join two flags for the same direction;
            // HasFlag would demand both.
            if ((Guides & sign) != 0)
                hands!.OnFlick(way * 200);
        }
    }
}
