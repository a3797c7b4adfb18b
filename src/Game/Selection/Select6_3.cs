/*
 * Lets the player pick who fights in a stage and starts the battle with them. Setting hands over
 * the StoryBattle, and Show reads its rules into choice and its fighters into fighters, on which
 * everything else here depends. BeforeLoad hides the contents, and DoneStart plays the opponents'
 * cutin, uncovers the page and lets lowered levels beat. Each press goes through Press, which asks
 * choice, changes members.Model and has UpdateSelectCharacter redraw what depends on it. OnDecide
 * locks the choice and hands the ring to the battle.
 */
using System.Globalization;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;
using Vortan.Game.Fighters;
using Vortan.Game.Party;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Selection;

/// <summary>The player chooses fighters of the party for a stage, in the order in which they stand in the ring.</summary>
public sealed partial class Select6_3(PageFrame frame) : MenuPage(frame)
{
    private const int IconSize = 156;

    /// <summary>
    /// Null until Setting. Show, DoneStart, BeforeLoad and the way back allow for that; the
    /// handlers of cards and buttons do not and count on a battle.
    /// </summary>
    private StoryBattle? battle;
    /// <summary>
    /// Taken from the battle, so their levels may be lower than the player's own ones; LevelOf and
    /// ShowLowered compare the two.
    /// </summary>
    private CharacterMasterProxy[] fighters = [];
    /// <summary>
    /// An empty rule until Show replaces it, so that it can be asked at any time.
    /// </summary>
    private RingChoice choice = new([], []);

    public required FrameIcon[] enemyIcons { get; init; }
    public required Text enemyPowerText { get; init; }
    public required SceneObject npcTop { get; init; }
    public required FrameIcon[] npcIcons { get; init; }
    public required ThingList<PartyMember> members { get; init; }
    public required Text powerText { get; init; }
    public required Text bonusText { get; init; }
    public required DeckRow deck { get; init; }
    public required Text levelLimitText { get; init; }
    public required ButtonExpansion specialConditionButton { get; init; }
    public required ButtonExpansion decideButtonObj { get; init; }
    public required Text decideWords { get; init; }
    public required SceneObject opponents { get; init; }

    /// <summary>The decision is made: a second press must not open a second battle, and the fighters stay as they are.</summary>
    private bool isDecide
    {
        get;
        set
        {
            // The words on the button follow the flag, so setting it back to false also restores
            // them.
            field = value;
            decideWords.Content = Words.Of(World, value ? Texts.Onl.Ready : Texts.Btl.IntoTheRing);
        }
    }

    /// <summary>
    /// A fresh copy at each reading, in the order of the model, which also gives the numbers on the
    /// cards. Read it again after the model has changed.
    /// </summary>
    private IReadOnlyCollection<int> Chosen => [.. members.Model.Chosen.Select(static member => member.Fighter)];

    protected override BackSceneInfo Behind =>
        BackSceneInfo.To<StoryDetail>(page =>
        {
            // Without a battle there is no stage to hand over, and the page behind opens without a
            // call of Setting.
            if (battle != null)
                page.Setting(battle.Stage.story_master_id, isLevelLimit: null);
        });

    [Screen("Select6_3")]
    private static SceneObject View(UiKit ui)
    {
        // The handlers below capture this variable, not its value. It is filled when ui.Page calls
        // the factory at the end, so none of them may run before that.
        Select6_3 page = null!;
        // Each call builds a new set, as an icon can stand in only one of the two rows.
        FrameIcon[] Icons() => [.. Enumerable.Range(0, PartyDraft.InRing).Select(_ => ui.FrameIcon(IconSize))];
        var (enemies, allies) = (Icons(), Icons());
        var (enemyPower, power, bonus) = (
            ui.Label("", Style.Number, Tint.White, 400, Align.Right),
            ui.Label("", Style.Number, Tint.White, 300),
            ui.Label("", Style.Cell, Tint.LimeHigh, 340, Align.Right)
        );
        enemyPower.Overflow = power.Overflow = bonus.Overflow = Overflow.Fit;
        var others = ui.Surface(
            Surfaces.Glass(),
            1024,
            200,
            UiKit.TopLeft(ui.Row(16, [.. enemies.Select(static icon => (Element)icon)]), 28, 22),
            UiKit.TopLeft(ui.Label(Texts.Str.StrengthThere, Style.Caption, Tint.Mist, 400, Align.Right), 596, 46),
            UiKit.TopLeft(enemyPower, 596, 86)
        );
        // Keys begin at the player's own fighters.
        others.Owner.Add(new LastFocus());
        var strength = ui.Surface(
            Surfaces.Glass(),
            1024,
            84,
            UiKit.At(ui.Label(Texts.Cha.PartyPower, Style.Cell, Tint.White, 280), 0, .5f, 28 + 140),
            UiKit.At(power, 0, .5f, 470),
            UiKit.At(bonus, 1, .5f, -28 - 170)
        );
        var lent = ui.Surface(
            Surfaces.Glass(),
            1024,
            200,
            UiKit.TopLeft(ui.Row(16, [.. allies.Select(static icon => (Element)icon)]), 28, 22),
            UiKit.TopLeft(ui.Label(Texts.Btl.FightsBesideYou, Style.Cell, Tint.White, 400, Align.Right), 596, 76)
        );
        // Marks and turn sign are made once for a card and kept here, because the same card is
        // shown again at each refresh.
        Dictionary<FighterCard, (PieceMarks, TurnSign)> signs = [];
        var cards = ui.Cards<PartyMember>(
            (member, card) =>
            {
                // Choosing has a sound of its own.
                card.button!.seType = ButtonExpansion.SeType.None;
                page.Show(member, card);
                var (marks, turn) = SignsOf(card);
                var stage = page.battle!.Stage.story_master_id;
                // -1 tells the marks that no stage limits the level.
                marks.Show(member, EquipFunction.GetBattleType(against: null, stage), page.battle.IsLevelLimit ? stage : -1);
                // IndexOf gives -1 for somebody not chosen, so the sign gets 0; the first one
                // chosen gets 1.
                turn.Show(member.Fighter, page.members.Model.Chosen.ToList().IndexOf(member) + 1);
            },
            member => page.Press(member),
            member => page.OpenFighter(member.Fighter)
        );
        (PieceMarks, TurnSign) SignsOf(FighterCard card)
        {
            // Without this, each refresh would hang another pair of signs on the card.
            if (signs.TryGetValue(card, out var known))
                return known;
            var (marks, turn) = signs[card] = (PieceMarks.Make(ui, 150), TurnSign.Make(ui, 80));
            UiKit.At(marks, 1, 1, -91, -88).Owner.SetParent(card.Owner);
            UiKit.At(turn, 0, 1, 62, -134).Owner.SetParent(card.Owner);
            return (marks, turn);
        }
        var (deck, limit) = (DeckRow.Make(ui), ui.Label("", Style.Cell, Tint.Gold, 1000, Align.Center));
        var decide = ui.Button(ui.Of(Texts.Btl.IntoTheRing), out var decideWords, ButtonLook.Primary, 1024, 112);
        var against = ui.BigWord(Texts.Onl.Against, UiKit.WordLook.Gold, 150, 64);
        UiKit.At(against, 0, 0, 616, 26).Owner.SetParent(others.Owner);
        var (equipment, conditions) = (
            ui.Button(Texts.Cha.Summary, ButtonLook.Night, 502, 92, "gear"),
            ui.Button(Texts.Str.WhoMayCome, ButtonLook.Night, 502, 92, "party")
        );
        // OnDecide is a coroutine and does nothing unless the page runs it.
        decide.onClick += () => page.Run(page.OnDecide());
        equipment.onClick += () => page.OnEquipDetailButtonPressed();
        conditions.onClick += () => page.OnSpecialConditionPressed();
        return ui.Page(
            PageKind.Over,
            Texts.Btl.WhoFights,
            frame =>
                page = new Select6_3(frame)
                {
                    enemyIcons = enemies,
                    enemyPowerText = enemyPower,
                    npcTop = lent.Owner,
                    npcIcons = allies,
                    members = cards,
                    powerText = power,
                    bonusText = bonus,
                    deck = deck,
                    levelLimitText = limit,
                    specialConditionButton = conditions,
                    decideButtonObj = decide,
                    decideWords = decideWords,
                    opponents = others.Owner,
                    bgmState = (int)MenuSounds.BgmState.CharacterSelect,
                },
            others,
            limit,
            strength,
            deck,
            lent,
            cards,
            ui.Row(20, equipment, conditions),
            decide
        );
    }

    /// <summary>
    /// Call it before the page is shown. A new battle starts with an open decision and nobody
    /// chosen, even when the page was used before.
    /// </summary>
    public void Setting(StoryBattle battle)
    {
        (this.battle, isDecide) = (battle, false);
        members.Model.Choose([]);
    }

    protected override void Show()
    {
        if (battle == null)
            return;
        (choice, fighters) = (battle.Choice, battle.Fighters);
        // Most counts allies too, so their places come off. With a full party and one ally, 3 - 1
        // leaves two to choose; a Limit below the number of allies would give a negative number,
        // hence the 0.
        members.Model.MostChosen = Math.Max(0, choice.Most - choice.Allies.Count);
        ShowTeam(enemyIcons, [.. battle.Opponents]);
        ShowTeam(npcIcons, [.. battle.Allies]);
        // A partner's fighters are not shown as lent ones; UpdateSelectCharacter leaves them out
        // of the deck for the same reason.
        npcTop.Active = choice.Allies.Count > 0 && !battle.HasPartner;
        enemyPowerText.Content = StoryWords.StrengthOf(World, battle.Stage);
        levelLimitText.Owner.Active = battle.IsLevelLimit;
        levelLimitText.Content = StoryFunction.Mine.GetLevelLimitText(battle.Stage);
        specialConditionButton.Enable(battle.Conditions is { IsEmpty: false });
        // Strength and bonus are those of all the battle's fighters, not of the chosen ones, so a
        // press does not change them. When only allies fight, theirs are shown.
        var power = PartyPower.Of(choice.IsNpcOnly ? Allies : fighters);
        powerText.Content = Numbers.Grouped(power.Power);
        bonusText.Content = Words.Of(World, Texts.Cha.TotalBonus, power.Bonus.ToString("F2", CultureInfo.InvariantCulture));
        // When only allies fight, the list stays empty and shows the words about guests instead.
        members.Show(choice.IsNpcOnly ? [] : battle.Members, Words.Of(World, Texts.Str.OnlyGuests));
        Arrange();
        // Comes after choice, fighters and the list are set, since deck, count and button are
        // worked out from them.
        UpdateSelectCharacter();

        static void ShowTeam(FrameIcon[] icons, story_character_master.Data[] team)
        {
            foreach (var (place, icon) in icons.Index())
            {
                // Icons are reused, so those beyond the team have to be switched off; opponents
                // beyond the last icon are left out.
                icon.Owner.Active = place < team.Length;
                if (place < team.Length)
                    icon.ShowFighter(
                            team[place].base_character_id,
                            team[place].story_character_level,
                            team[place].story_character_star,
                            team[place].attribute_id
                        )
                        .Explains(NpcTable.Story, team[place].story_character_id, team[place].form_id);
            }
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (battle != null)
            Run(Steps(battle));

        IEnumerator Steps(StoryBattle battle)
        {
            // The contents were hidden in BeforeLoad. The finally shows them even if the cutin
            // ends early or throws, or else the page would stay empty.
            try
            {
                yield return Cutin(battle);
            }
            finally
            {
                ShowContents(true);
            }
            // Only now, because the beat is short and would be over behind the cutin.
            ShowLowered();
        }
    }

    /// <summary>The opponents come first, then the page. It must not be seen when the cover lifts.</summary>
    public override void BeforeLoad(Action loadEvent) =>
        base.BeforeLoad(() =>
        {
            // Only a page with a battle is hidden, as DoneStart uncovers it only then.
            ShowContents(battle == null);
            loadEvent();
        });

    /// <summary>The strongest opponent steps forward.</summary>
    private IEnumerator Cutin(StoryBattle battle)
    {
        // With no opponents MaxBy gives null and the cutin is skipped. Among equally strong ones
        // the first steps forward.
        var opponents = battle.Opponents.ToArray();
        if (
            opponents.MaxBy(static row => new CharacterMasterProxy(NpcTable.Story, row.story_character_id, row.form_id).combat_power)
            is not { } strongest
        )
            yield break;
        // The strength shown is the stage's display_difficulty_type. A stage without a number gets
        // an empty title.
        var cutin = Root.Open<OpponentCutin>(show =>
            show.Setting(
                new(
                    StoryFunction.Mine.GetNumber(battle.Stage.story_master_id) is { } number
                        ? StoryFunction.Mine.GetStoryTitle(number)
                        : "",
                    battle.Stage.display_difficulty_type,
                    [
                        .. opponents.Select(static row =>
                            ((int)row.base_character_id, (int)row.story_character_level, (int)row.story_character_star)
                        ),
                    ]
                ),
                strongest.base_character_id
            )
        );
        // Once a picture of the place stands behind the opponents, the page can be there for when they leave.
        while (!cutin.IsDone && SceneView.Of(World).Veil is not { IsFrozen: true })
            yield return null;
        yield return null;
        ShowContents(true);
        // Waits until the cutin has closed, so that what DoneStart does next happens in sight.
        yield return cutin;
    }

    private void Press(PartyMember member)
    {
        // The ring has already been handed over, so the cards no longer react.
        if (isDecide)
            return;
        // The sound is picked before the model changes, because the answer would be the opposite
        // afterwards. Taking somebody out needs no permission; adding somebody does, and a refused
        // press ends without sound or change.
        if (members.Model.IsChosen(member))
            PartySounds.Unchoose(World);
        else if (choice.CanChoose(member.Fighter, Chosen))
            PartySounds.Choose(World);
        else
            return;
        // The same call adds and removes, depending on whether the fighter is chosen.
        members.Model.Choose(member);
        UpdateSelectCharacter();
    }

    /// <summary>The fighter as the stage's limits leave it.</summary>
    private void OpenFighter(int id) =>
        Root.OpenFighter(
            fighters.First(fighter => fighter.character_id == id),
            id == CharacterID.Ondri_01_9000 ? Player.unit.avatarInfo.FormId : 0,
            own: Player.unit.GetUnit(id)
        );

    private void Show(PartyMember member, FighterCard card)
    {
        var parameter = UserDataRoot.Instance.characterParameter;
        var isHelped = StageFavour.OfStory(battle!.Stage.story_master_id).Help(member.Fighter);
        // Refusal replaces the other hints, as they are of no use for somebody who may not fight.
        // Otherwise empty parts are dropped, so that no blank line remains.
        string[] part = choice.IsRefused(member.Fighter)
            ? [Words.Of(World, Texts.Btl.MayNotFightHere)]
            : [isHelped ? Words.Of(World, Texts.Btl.AtHomeHere) : "", Advantage(member.Fighter)];
        var ownLevel = parameter.GetLevel(member.Fighter);
        // May be lower than ownLevel when the stage limits it; the number then turns aqua.
        var level = LevelOf(member);
        card.ShowFighter(
            member.Fighter,
            level,
            parameter.GetRank(member.Fighter),
            string.Join("\n", part.Where(static words => words != "")),
            isAwakened: parameter.GetPlentyRank(member.Fighter) > 0,
            attribute: Player.unit.GetUnit(member.Fighter)?.Wind ?? -1
        );
        // The stage limits it.
        card.levelText.Color = level < ownLevel ? Style.Color(Tint.Aqua) : Color.White;
        // Being chosen is tested first: with a full ring CanChoose is false for everybody, and the
        // chosen ones would look locked.
        card.look =
            members.Model.IsChosen(member) ? Surfaces.Cell.Selected
            : choice.CanChoose(member.Fighter, Chosen) ? Surfaces.Cell.Normal
            : Surfaces.Cell.Locked;
    }

    /// <summary>
    /// The battle's level counts; the player's own one stands in for a fighter whom the battle does
    /// not list.
    /// </summary>
    private int LevelOf(PartyMember member) =>
        fighters.FirstOrDefault(fighter => fighter.character_id == member.Fighter)?.level
        ?? UserDataRoot.Instance.characterParameter.GetLevel(member.Fighter);

    /// <summary>Levels that the stage has lowered beat once.</summary>
    private void ShowLowered()
    {
        // Only cards that exist at this moment can beat; members without a cell are passed over.
        foreach (var member in members.Model.Shown)
            if (
                LevelOf(member) < UserDataRoot.Instance.characterParameter.GetLevel(member.Fighter)
                && members.CellOf(member) is FighterCard card
            )
                Run(Beat(card.levelText.Transform));

        IEnumerator Beat(Transform level)
        {
            // The number grows to 1.35 times its size in .15 seconds and shrinks back in .25.
            yield return Tween.Between(this, 1, 1.35f, .15f, Scale);
            yield return Tween.Between(this, 1.35f, 1, .25f, Scale);

            void Scale(float size) => level.LocalScale = new(size, size, 1);
        }
    }

    /// <summary>How the wind of a fighter stands against the opponents; nothing where it makes no difference.</summary>
    private string Advantage(int fighter)
    {
        // Counts all the battle's opponents, and its length is the total named in the words.
        short[] winds = [.. battle!.Opponents.Select(static row => (short)row.attribute_id)];
        var (good, weak, both) = TeamMaker.Standing(
            OriginalMasterCharacter.Get_property_master(fighter)?.character_attribute_id ?? -1,
            winds.Select(static wind => (int)wind)
        );
        // The order decides. Good 1 and weak 1 name both counts; good 1 and both 2 fail the next
        // two tests and are called risky; weak 1 and both 1 count as weak, because ties go to the
        // earlier case.
        return good + weak + both == 0 ? ""
            : good > 0 && weak > 0 ? Words.Of(World, Texts.Btl.GoodAndWeak, good, weak)
            : good >= Math.Max(weak, both) ? Against(Texts.Btl.GoodAgainst, good)
            : weak >= both ? Against(Texts.Btl.WeakAgainst, weak)
            : Against(Texts.Btl.RiskyAgainst, both);

        string Against(TextId words, int opponents) => Words.Of(World, words, opponents, winds.Length);
    }

    /// <summary>
    /// Builds new objects at each reading, from the rows of the battle.
    /// </summary>
    private CharacterMasterProxy[] Allies =>
        [.. battle!.Allies.Select(static row => new CharacterMasterProxy(NpcTable.Story, row.story_character_id, row.form_id))];

    private void UpdateSelectCharacter()
    {
        // Redraws all cards, not just the pressed one: one choice can lock the others or move
        // their numbers up.
        members.Refresh();
        var chosen = Chosen;
        // A partner team has a deck of its own.
        deck.Show([.. fighters.Where(fighter => chosen.Contains(fighter.character_id)), .. battle!.HasPartner ? [] : Allies]);
        // Allies count as well: three places, one ally and one chosen leave one, and the heading
        // asks for it. At 0 it says instead who starts.
        var places = choice.PlacesLeft(chosen);
        Count =
            choice.IsNpcOnly ? ""
            : places > 0 ? RingChoice.PlacesWords(World, places)
            : Words.Of(World, Texts.Btl.FirstStarts);
        // Free places do not block the button; a missing forced fighter does. OnDecide asks about
        // free places.
        decideButtonObj.Enable(choice.CanDecide(chosen));
    }

    /// <summary>Both teams leave the page for the ring.</summary>
    internal void Leave()
    {
        const float Way = 420;
        // The opponents go 420 to the right and the player's cards as far to the left, fading as
        // they go.
        foreach (var (team, way) in new[] { (opponents, Way), (members.Owner, -Way) })
        {
            // The place is noted before the movement starts, and each step is reckoned from it, so
            // the offsets do not add up.
            var (home, group) = (team.Rect.AnchoredPosition, team.GetOrAdd<CanvasGroup>());
            Tween.Between(
                this,
                0,
                1,
                BattleStart.LeaveTime,
                share => (team.Rect.AnchoredPosition, group.Alpha) = (home + new Vector2(way * share, 0), 1 - share),
                Eases.InCubic
            );
        }
    }

    /// <summary>
    /// Without a level limit the dialog gets -1 and null and so no lowered fighters. Nothing can be
    /// changed there, as the battle already holds its members.
    /// </summary>
    private void OnEquipDetailButtonPressed() =>
        Root.Open<PartyEquipDetailDialog>(dialog =>
            dialog.Setting(
                battle!.Members,
                canChange: false,
                limitedBy: battle.IsLevelLimit ? battle.Stage.story_master_id : -1,
                limited: battle.IsLevelLimit ? fighters : null,
                stage: battle.Stage.story_master_id
            )
        );

    /// <summary>
    /// Conditions is there whenever this runs from the button, which Show enables only for
    /// conditions that are not empty.
    /// </summary>
    private void OnSpecialConditionPressed() =>
        Root.Open<StorySorticInsufficientDialog>(dialog => dialog.Setting(battle!.Conditions!, isJudged: false, enablePartyChange: false));

    private IEnumerator OnDecide()
    {
        // A press after the decision must not start a second battle.
        if (isDecide)
            yield break;
        PartySounds.Ready(World);
        // A copy, so the question and the battle work with the fighters chosen at this press.
        int[] ring = [.. Chosen];
        // Asks only if a full ring was possible. Two chosen of three, without allies, leave one
        // place and bring the question; a stage that admits just two does not.
        if (choice.IsFew(ring))
        {
            var question = Root.Warn(Words.Of(World, Texts.Btl.PlacesAreFree, choice.PlacesLeft(ring)));
            yield return question;
            // The decision is not yet set here, so after a no the player can go on choosing.
            if (!question.IsYes)
                yield break;
            PartySounds.Ready(World);
        }
        isDecide = true;
        // From now on the player chooses whether the level limit holds.
        if (battle!.IsLevelLimit && Player.Tutorial.isStepClear(Step.LEVEL_SYNC) && !Player.Tutorial.isStepClear(Step.LEVEL_SYNC_PLAY))
            yield return Root.UpdateTutorialStepProc(Step.LEVEL_SYNC_PLAY);
        // Waits for the start to succeed or fail. The flag then takes over Root.isChange: it stays
        // set while the scene changes, and otherwise cards and button work again.
        yield return battle.Start(ring);
        // The player or the server may have said no.
        isDecide = Root.isChange;
    }
}
