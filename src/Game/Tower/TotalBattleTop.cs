/*
 * Lets the player choose a team for the next open landing of a stair and starts the battle. After
 * Setting, Load waits for an outstanding battle report and downloads the stair's state; Show then
 * fills the page, and DoneStart runs the greeting. Taps on fighters or places change the draft,
 * and ShowParty redraws what depends on it. The landing and the tired fighters are not stored here
 * but looked up on each read, so they follow the downloaded data. Climb passes the finished draft
 * to the start flow and then to TowerBattle.
 */
using Vortan.Api;
using Vortan.Battle.Setting;
using Vortan.Engine.Animation;
using Vortan.Game.Fighters;
using Vortan.Game.Party;
using Vortan.Game.Selection;
using Vortan.Game.Stories;
using Vortan.Matches;

namespace Vortan.Game.Tower;

/// <summary>The next landing of a stair: its opponents with their remaining health, and the player's party for it.</summary>
public sealed partial class TotalBattleTop(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// Everything that concerns the landing is derived from this id, so Setting has to run before
    /// Load.
    /// </summary>
    private int stair;

    /// <summary>Three who fight and three who help. Any place can be empty.</summary>
    private PartyDraft draft = new([]) { IsForOnce = true };
    /// <summary>
    /// Null unless a battle was left just before. Load waits until it is done.
    /// </summary>
    private BattleReport<GetResultTotalBattleResponse>? report;

    public required Text landingText { get; init; }
    public required WindSigns winds { get; init; }
    public required LandingFoes enemies { get; init; }
    public required PartyBase party { get; init; }
    public required CharacterSelectList fighters { get; init; }

    /// <summary>The cards that those bring who fight.</summary>
    public required DeckRow deck { get; init; }
    public required ButtonExpansion summaryButton { get; init; }
    public required ButtonExpansion challengeButton { get; init; }
    public required ButtonExpansion resetButton { get; init; }

    /// <summary>On the button to the fighters who are stronger here: there is also a hint.</summary>
    public required Badge hintMark { get; init; }

    /// <summary>Tells that a boss waits.</summary>
    public required AnimationContller bossAnimator { get; init; }
    public required ButtonExpansion battleStartButton { get; init; }

    private int Tower => TotalBattleFunction.TowerOf(stair);
    /// <summary>
    /// Null when the stair has no landing left to fight. Each read looks it up again, so the
    /// methods below take it into a local before they use it.
    /// </summary>
    private total_battle_layer.Data? Landing => TotalBattleFunction.NextLanding(stair);

    /// <summary>Fighters who have fought in this climb. They rest until the stair is restarted.</summary>
    private List<int> Tired => Player.Total.GetLayerInfoResponse(Tower, stair)?.UsedCharacterIdList ?? [];
    /// <summary>
    /// The id -1 stands for no landing.
    /// </summary>
    private IReadOnlyList<StageFavour> Favours => StageFavour.OfTower(Landing?.id ?? -1);

    /// <summary>
    /// Only the front places count here, with gaps skipped. Helpers are never included, even when
    /// the front places are empty.
    /// </summary>
    private IEnumerable<PartyMember> Fighting => draft.Members.Take(PartyDraft.InRing).Where(static member => !member.IsEmpty);

    /// <param name="result">Of a battle that was broken off; the server has to hear of it first.</param>
    public void Setting(int stair, BattleReport<GetResultTotalBattleResponse>? result = null)
    {
        (this.stair, report) = (stair, result);
        // The team is emptied on every entry, so nobody chosen for an earlier landing stays in the
        // draft.
        draft.Replace([]);
    }

    protected override BackSceneInfo Behind =>
        BackSceneInfo.To<TotalBattleListDetail>(list => list.Setting(TotalBattleFunction.TowerOf(stair), stair));

    [Screen("TotalBattleTop")]
    private static SceneObject View(UiKit ui)
    {
        // The callbacks below capture this variable, not its present value. It is assigned when
        // the frame function near the end runs, so none of them may be called before that.
        TotalBattleTop page = null!;
        // The signs stand between two lines.
        var (landing, winds) = (ui.Note("", lines: 3), WindSigns.Make(ui, 44, Texts.Total.StrongWinds));
        winds.Owner.SetParent(landing.Owner);
        var enemies = LandingFoes.Make(ui);
        var party = ui.PartyRow(
            place => page.PressPlace(place),
            place => page.HoldPlace(place),
            hasPieces: false,
            sound: ButtonExpansion.SeType.None
        );
        // Tired fighters go to group 1 and the rest to group 0. The list asks the page through
        // these callbacks, so labels and marks follow the draft and the server's data without a
        // copy in the list.
        var fighters = ui.Fighters(
            new()
            {
                Group = unit => page.IsTired(unit) ? 1 : 0,
                IsUnsorted = unit => page.IsTired(unit),
                Labels = unit => page.LabelsOf(unit),
                Mark = (unit, icon) => page.Mark(unit, icon),
                Press = unit => page.Press(unit),
                Sorted = () => page.Unchoose(),
                Returned = () => page.ShowParty(isChange: false),
            }
        );
        (party.Number, party.Reached, party.IsNumbered) = (fighters.Number, PartyDraft.InRing, true);
        var deck = DeckRow.Make(ui);
        var (tasks, helped, summary, auto) = (
            ui.Button(Texts.Str.TaskTab, ButtonLook.Night, 190, 84),
            ui.Button(Texts.Str.StrongerHere, ButtonLook.Night, 310, 84),
            ui.Button(Texts.Cha.Summary, ButtonLook.Night, 232, 84),
            ui.Button(Texts.Cha.AutoTeam, ButtonLook.Light, 244, 84)
        );
        // The dialog gets a copy of the members and may not change them, so the draft stays the
        // only place where the team is edited.
        summary.onClick += () =>
            page.Root.Open<PartyEquipDetailDialog>(dialog =>
                dialog.Setting([.. page.draft.Members], canChange: false, reached: PartyDraft.InRing)
            );
        auto.onClick += () => page.BuildTeam();
        // With no landing left the dialog gets -1 instead of an id; the button for stronger
        // fighters does the same.
        tasks.onClick += () => page.Root.Open<TotalBattleChallengeDialog>(dialog => dialog.SettingLayerId(page.Landing?.id ?? -1));
        helped.onClick += () => page.Root.Open<TotalBattleSpecialFeatureDialog>(dialog => dialog.SetLayerID(page.Landing?.id ?? -1));
        var hint = ui.CountBadge(helped.Owner);
        var boss = ui.Tag(Texts.Str.Tough, (Tint.GoldHigh, Tint.Gold), height: 64);
        // The tag hangs on the corner and is pulled inwards by half its width plus 10: a width of
        // 180 gives an offset of -100.
        UiKit.At(boss, 1, 1, -boss.Owner.Rect.Width / 2 - 10, 0).Owner.SetParent(enemies.Owner);
        // At the panel's lower edge, towards the party.
        UiKit.At(ui.BigWord(Texts.Onl.Against, UiKit.WordLook.Gold, 200, 64), .5f, 0, 0, 4).Owner.SetParent(enemies.Owner);
        var (about, anew) = (
            ui.Button(Texts.Total.Landings, ButtonLook.Light, 300, 112),
            ui.Button(Texts.Total.Anew, ButtonLook.Light, 320, 112)
        );
        var climb = ui.Button(Texts.Total.Climb, width: 360, height: 112, icon: "fist");
        about.onClick += () => page.Root.Open<TotalBattleDetail>(detail => detail.Setting(page.stair));
        // BeginAnew is handed over as a callback, so clearing the team and redrawing are left to
        // the reset.
        anew.onClick += () => page.Run(page.Root.ResetStair(page.stair, page.BeginAnew));
        climb.onClick += () => page.Run(page.Climb());
        return ui.Page(
            PageKind.Actions,
            ui.Of(Texts.Total.Tower),
            frame =>
                page = new TotalBattleTop(frame)
                {
                    landingText = landing.Owner.GetInChildren<Text>()!,
                    winds = winds,
                    enemies = enemies,
                    party = party,
                    fighters = fighters,
                    deck = deck,
                    summaryButton = summary,
                    challengeButton = tasks,
                    resetButton = anew,
                    hintMark = hint,
                    bossAnimator = ui.States(
                        boss.Owner,
                        ("Loop", Move.Scale(1, 1.12f, .5f, Eases.InOutSine).Then(Move.Scale(1.12f, 1, .5f, Eases.InOutSine)).Repeat())
                    ),
                    battleStartButton = climb,
                    isForceCommonCheck = true,
                },
            landing,
            enemies,
            ui.Row(16, tasks, helped, summary, auto),
            party,
            deck,
            fighters,
            ui.Row(22, about, anew, climb)
        );
    }

    protected override IEnumerator Load()
    {
        // The downloads below have to reflect the last battle. If they ran before its report was
        // done, they could bring back the health and tired fighters from before it.
        while (report is { IsDone: false })
            yield return null;
        // A negative tower means there is nothing to ask the server for; the page then shows what
        // it has.
        if (Tower < 0)
            yield break;
        // All three downloads are forced, because a battle or a reset changes this data while the
        // player is in the Tower.
        yield return Root.DownloadTotalBattleLevelList(Tower, isForce: true);
        yield return Root.DownloadTotalBattleLevelInfo(Tower, stair, isForce: true);
        yield return Root.DownloadTotalBattleLayerInfo(Tower, stair, isForce: true);
    }

    protected override void Show()
    {
        // A stair without info gets the number 0 in its title.
        Title = Words.Of(World, Texts.Total.StaircaseNumber, TotalBattleFunction.GetRushInfo(stair)?.total_battle_level ?? 0);
        Count = TotalBattleFunction.GetPointName(World, stair);
        enemies.Show(Landing);
        // Only the first task decides: kinds 3 and -1 enable the button, while -1 and 3, or an
        // empty list, leave it disabled.
        challengeButton.Enable(Landing is { } landing && TotalBattleFunction.ChallengesOf(landing) is [{ Kind: >= 0 }, ..]);
        // Nothing is offered for a reset until at least one fighter is tired.
        resetButton.Enable(Tired.Count > 0);
        hintMark.SetNumber(Landing is { total_battle_text_id: >= 0 } ? 1 : 0);
        // Set in both directions, because Show also runs again after a reset, when the next
        // landing may have no boss.
        bossAnimator.Owner.Active = Landing is { total_battle_boss_type: 1 };
        if (bossAnimator.Owner.Active)
            bossAnimator.Play("Loop");
        // The list comes before the party, since the groups depend on who is tired and that may
        // have changed since the last Show.
        fighters.Refresh();
        ShowParty(isChange: false);
        Arrange();
    }

    /// <summary>
    /// Show and Greet are called by hand here because the page stays open and doesn't go through
    /// its usual opening again. The draft is emptied first, so Show draws an empty party.
    /// </summary>
    private void BeginAnew()
    {
        draft.Replace([]);
        Show();
        Run(Greet());
    }

    /// <summary>
    /// Without a landing the text says that the stair is cleared, and the wind signs are hidden.
    /// Otherwise the empty middle line of the text leaves room for the signs.
    /// </summary>
    private void ShowLanding()
    {
        if (Landing is not { } landing)
        {
            landingText.Content = Words.Of(World, Texts.Total.Cleared);
            winds.Owner.Active = false;
            return;
        }
        landingText.Content = string.Join(
            "\n",
            Words.Of(
                World,
                Texts.Total.Strengths,
                TotalBattleFunction.GetLayerName(World, landing),
                TotalBattleFunction.StrengthOf(World, landing)
            ),
            "",
            Words.Of(World, Texts.Total.Team)
        );
        winds.Show(LandingTeams.StrongWinds(landing));
        // Centres the signs by moving them half of the width that they leave free: a width of 400
        // and an end at 300 give 50.
        UiKit.At(winds, .5f, .5f, (winds.Owner.Rect.Width - winds.End) / 2);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Greet());
    }

    /// <summary>
    /// Runs in a fixed order: the opponents' cut-in, the boss sound, then the notice that everyone
    /// is resting. The last two don't depend on whether the cut-in was shown.
    /// </summary>
    private IEnumerator Greet()
    {
        if (Landing is not { } landing)
            yield break;
        yield return MeetFoes(landing);
        if (landing.total_battle_boss_type == 1)
            General.Sounds.Play(SystemCue.sys_Rush_Boss);
        if (fighters.Model.All.All(IsTired))
            yield return Root.Notice(Texts.Total.AllResting);
    }

    /// <summary>The opponents show themselves once on each landing.</summary>
    private IEnumerator MeetFoes(total_battle_layer.Data landing)
    {
        // Leaves before the landing is marked as seen, so a later greeting can still introduce the
        // opponents.
        if (Player.Total.GetLayerInfoResponse(Tower, stair) == null)
            yield break;
        // Both lists go by place, so health needs an entry for every opponent id.
        var (ids, health) = (TotalBattleFunction.EnemiesOf(landing), TotalBattleFunction.HealthOf(landing));
        // Opponents 7, 8 and 9 with health 0, 5000 and 10000 leave 8 and 9 standing.
        int[] standing = [.. ids.Where((_, place) => health[place] > 0)];
        // Add both asks and marks: it returns false if the landing is already in the set. It comes
        // second so that a landing with nobody standing is not marked.
        if (standing.Length == 0 || !Player.Total.PlayedCutins.Add(landing.id))
            yield break;
        // The featured opponent is drawn from those still standing, but the cut-in lists all with
        // known data, beaten ones included. Ids without data drop out.
        if (TotalBattleFunction.FoeOf(standing[World.Random.Next(standing.Length)]) is { } foe)
            yield return Root.Open<OpponentCutin>(show =>
                show.Setting(
                    new(
                        TotalBattleFunction.GetLayerName(World, landing),
                        landing.display_difficulty_type,
                        [
                            .. ids.Select(TotalBattleFunction.FoeOf)
                                .OfType<total_battle_character.Data>()
                                .Select(static foe =>
                                    (
                                        (int)foe.base_character_id,
                                        (int)foe.total_battle_character_level,
                                        (int)foe.total_battle_character_star
                                    )
                                ),
                        ]
                    ),
                    foe.base_character_id
                )
            );
    }

    private bool IsTired(CharacterSelectList.UnitInfo unit) => Tired.Contains(unit.Id);

    /// <summary>
    /// Being tired takes precedence over a place in the party. The label for stronger fighters is
    /// independent and can come as a second one.
    /// </summary>
    private IEnumerable<(string, uint)> LabelsOf(CharacterSelectList.UnitInfo unit)
    {
        // A fighter in the ring is numbered by the filled places up to their own, so gaps don't
        // count: with the middle place empty, the fighter on the third place shows 2.
        var place = draft.PlaceOf(unit.Id);
        if (IsTired(unit))
            yield return (Words.Of(World, Texts.Total.Tired), Tint.Mist);
        else if (place >= 0)
            yield return place < PartyDraft.InRing
                ? ($"{draft.Members.Take(place + 1).Count(static member => !member.IsEmpty)}", Tint.Lime)
                : (Words.Of(World, Texts.Total.Helpers), Tint.Aqua);
        if (Favours.Help(unit.Id))
            yield return (Words.Of(World, Texts.Str.StrongerHere), Tint.Gold);
    }

    private void Mark(CharacterSelectList.UnitInfo unit, FrameIcon icon)
    {
        var place = draft.PlaceOf(unit.Id);
        icon.Pale(IsTired(unit));
        // Selected are the waiting fighter and the one on the chosen place. The check for place >=
        // 0 keeps fighters outside the party from matching a negative choice.
        icon.look = unit.Id == draft.Waiting || place >= 0 && place == draft.Chosen ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
    }

    /// <summary>
    /// A tap on a tired fighter only drops the current selection, so this way nobody tired enters
    /// the draft.
    /// </summary>
    private void Press(CharacterSelectList.UnitInfo unit)
    {
        if (IsTired(unit))
            draft.Unchoose();
        else
            draft.TapFighter(unit.Id);
        ShowParty(isChange: true);
    }

    /// <summary>
    /// Sorting the list ends a half-made choice but leaves the team alone, so nothing is animated
    /// as a change.
    /// </summary>
    private void Unchoose()
    {
        draft.Unchoose();
        ShowParty(isChange: false);
    }

    private void PressPlace(int place)
    {
        PartySounds.TapPlace(World, draft, place);
        ShowParty(isChange: true);
    }

    /// <summary>A fighter may come back stronger from the page that opens.</summary>
    private void HoldPlace(int place)
    {
        // An empty place has no fighter to open. On return from the page the list calls ShowParty,
        // which brings the changed values into the party.
        if (!isTaught && !draft.Members[place].IsEmpty)
            fighters.OpenPage(draft.Members[place].Fighter);
    }

    /// <param name="isChange">The player has changed the team: numbers count up, and members light up.</param>
    private void ShowParty(bool isChange)
    {
        // One helper is enough for the summary, but the battle also needs a landing and someone on
        // a front place.
        summaryButton.Enable(draft.Count > 0);
        battleStartButton.Enable(Fighting.Any() && Landing != null);
        party.Favours = Favours;
        party.Show(draft.Members, draft.Chosen, isChange);
        fighters.Things.Refresh();
        ShowLanding();
        // A team is built here only to read the card types of those who fight. It never goes into
        // battle; TowerBattle builds its own with a random seed.
        deck.Show(
            TeamBuilder
                .Own(Fighting, new TeamTerms(Seed: 1))
                .battleCharacters.SelectMany(static member => member.artsCards.Select(static card => card.type))
        );
    }

    private void BuildTeam()
    {
        // The tired fighters are passed along with the landing, so the proposal can take them into
        // account.
        if (Landing is { } landing)
            Root.Open<CommonAutoTeamingDialog>(dialog => dialog.Setting(LandingTeams.Of(landing, Tired), Choose));
    }

    /// <summary>
    /// The proposal replaces the whole draft, including what the player had placed by hand.
    /// </summary>
    private void Choose(IReadOnlyList<PartyMember> team)
    {
        draft.Replace(team);
        ShowParty(isChange: true);
    }

    private IEnumerator Climb()
    {
        if (Landing is not { } landing)
            yield break;
        PartySounds.Ready(World);
        // Stands for the case that the flow ends without calling back; the battle then doesn't
        // start.
        var result = BattleStartFlow.Result.CANCEL;
        // The flow gets the members without gaps, while Start below gets a fighter for every
        // place. With only the first and third place filled, the flow sees two members, and Start
        // still sees the empty place between them.
        yield return BattleStartFlow.SettingFlow(
            BattleStartFlow.Data.CreateTotalBattle(
                landing.id,
                party.Power?.Power ?? 0,
                [.. draft.Members.Where(static member => !member.IsEmpty)]
            ),
            flow => result = flow.result
        );
        // Any result but BATTLE is followed up by the flow itself, and the draft stays as it is.
        if (result != BattleStartFlow.Result.BATTLE)
        {
            BattleStartFlow.Follow(Root, result, storyId: -1);
            yield break;
        }
        yield return new TowerBattle(Root, landing).Start([.. draft.Members.Select(static member => member.Fighter)]);
    }
}
