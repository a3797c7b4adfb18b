using System.Globalization;
using Vortan.Api;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Data.Items;
using Vortan.Data.Rules;
using Vortan.Game.Fighters;
using Vortan.Game.Party;
using Vortan.Game.Results;
using Vortan.Game.Selection;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;
using Vortan.Matches;
using Vortan.Net;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Tower;

/// <summary>The landing that is next on a stair: who waits there with what they have left, and who of the player's may still climb.</summary>
public sealed class TotalBattleTop(PageFrame frame) : MenuPage(frame)
{
    private const int MostFighters = 6,
        BossWaits = 1701;

    private int wantedStair;
    private BattleReport<GetResultTotalBattleResponse>? report;
    private List<total_battle_level.Data> stairs = [];

    public required TabButtonGroup stairTabs { get; init; }
    public required Text landingText { get; init; }
    public required LandingFoes enemies { get; init; }
    public required CharacterSelectList fighters { get; init; }

    /// <summary>The cards that those bring who fight.</summary>
    public required DeckRow deck { get; init; }
    public required ButtonExpansion summaryButton { get; init; }
    public required ButtonExpansion resetButton { get; init; }
    public required ButtonExpansion battleStartButton { get; init; }

    private static UserData.TotalData Answers => UserDataRoot.Instance.UserData.Total;
    private static int Tower => TotalBattleFunction.OpenTower;

    private int Stair => stairs.ElementAtOrDefault(stairTabs.currentIndex)?.total_battle_level_id ?? -1;
    private TotalBattleLevelInfo? Level => Answers.GetLevelListInfo(Tower, Stair);
    private total_battle_layer.Data? Landing => TotalBattleFunction.NextLanding(Tower, Stair);
    private List<int> Tired => Answers.GetLayerInfoResponse(Tower, Stair)?.UsedCharacterIdList ?? [];
    private IReadOnlyList<StageFavour> Favours => StageFavour.OfTower(Landing?.id ?? -1);
    private bool CanClimb => Landing != null;

    /// <summary>Only the first three fight.</summary>
    private int OwnPower => UserDataRoot.Instance.characterParameter.GetPartyPower([.. fighters.ChosenIds], isTournament: false);

    /// <param name="result">Of a battle that was broken off; the server has to hear of it first.</param>
    public void Setting(int stair, BattleReport<GetResultTotalBattleResponse>? result = null)
    {
        wantedStair = stair;
        report = result;
    }

    [Screen("TotalBattleTop")]
    private static SceneObject View(UiKit ui)
    {
        TotalBattleTop page = null!;
        var tabs = TotalBattleFunction.StairTabs(ui);
        var landing = ui.Note("", lines: 4);
        var enemies = LandingFoes.Make(ui);
        var fighters = ui.Fighters(
            new()
            {
                MostChosen = MostFighters,
                Group = unit => page.MayClimb(unit) ? 0 : 1,
                Mark = (unit, icon) => page.Mark(unit, icon),
                Press = unit => page.Press(unit),
            }
        );
        var deck = DeckRow.Make(ui);
        var (tasks, helped, summary, auto) = (
            ui.Button(Texts.Str.TaskTab, ButtonLook.Night, 190, 84),
            ui.Button(ui.Of(Kind.STR, 5015), ButtonLook.Night, 310, 84),
            ui.Button(Texts.Cha.Summary, ButtonLook.Night, 232, 84),
            ui.Button(Texts.Cha.AutoTeam, ButtonLook.Light, 244, 84)
        );
        summary.onClick += () =>
            page.Root.Open<PartyEquipDetailDialog>(dialog =>
                dialog.Setting([.. page.fighters.ChosenIds.Select(static id => new PartyMember(id))], canChange: false)
            );
        auto.onClick += () => page.BuildTeam();
        auto.AddOnLongPressEvent(() => page.BuildSimply());
        tasks.onClick += () => page.Root.Open<TotalBattleChallengeDialog>(dialog => dialog.SettingLayerId(page.Landing?.id ?? -1));
        helped.onClick += () => page.Root.Open<TotalBattleSpecialFeatureDialog>(dialog => dialog.SetLayerID(page.Landing?.id ?? -1));
        var (about, anew) = (
            ui.Button(Texts.Total.Landings, ButtonLook.Light, 300, 112),
            ui.Button(Texts.Total.Anew, ButtonLook.Light, 320, 112)
        );
        var climb = ui.Button(Texts.Total.Climb, width: 360, height: 112, icon: "fist");
        about.onClick += () => page.Root.Open<TotalBattleDetail>(detail => detail.Setting(Tower, page.Stair));
        anew.onClick += () => page.Run(page.Reset());
        climb.onClick += () => page.Run(page.Climb());
        return ui.Page(
            PageKind.Actions,
            ui.Of(Kind.TOTAL, 0),
            frame =>
                page = new TotalBattleTop(frame)
                {
                    stairTabs = tabs,
                    landingText = landing.Owner.GetInChildren<Text>()!,
                    enemies = enemies,
                    fighters = fighters,
                    deck = deck,
                    summaryButton = summary,
                    resetButton = anew,
                    battleStartButton = climb,
                },
            tabs,
            landing,
            enemies,
            ui.Row(16, tasks, helped, summary, auto),
            deck,
            fighters,
            ui.Row(22, about, anew, climb)
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        stairTabs.SetOnTabChangeEvent(_ => Run(ChangeStair()));
    }

    protected override IEnumerator Load()
    {
        while (report is { IsDone: false })
            yield return null;
        stairs = TotalBattleFunction.GetAllRushInfo(Tower);
        yield return Refresh();
        // Without a wish the player goes on where he stands.
        var place =
            wantedStair > 0 ? stairs.FindIndex(stair => stair.total_battle_level_id == wantedStair) : TotalBattleFunction.NextStair(Tower);
        if (place > 0)
            stairTabs.Setup(place);
        yield return Root.DownloadTotalBattleLayerInfo(Tower, Stair, isForce: true);
        // Who stands on the second landing has seen somebody get tired.
        if (Landing is { total_battle_layer_id: > 1 } && !UserDataRoot.Instance.UserData.Tutorial.isStepClear(Step.TOTAL_RUSH_RESET))
            SetTutorial(true, true);
    }

    protected override IEnumerator TutorialProc() =>
        TutorialFunction.TellOnce(Step.TOTAL_RUSH_RESET, 8102, PositionType.Center, () => fighters.Owner.Rect);

    protected override void Show()
    {
        Count = PointWords;
        ShowLanding();
        foreach (var (i, stair) in stairs.Take(stairTabs.tabButtons.Count).Index())
            stairTabs.tabButtons[i].words.Content = TotalBattleFunction.GetRushName(World, Tower, stair);
        enemies.Show(Landing);
        Arrange();
        fighters.Refresh();
        fighters.Model.Choose([.. fighters.Model.Chosen.Where(unit => !Tired.Contains(unit.Id))]);
        ShowButton();
    }

    private void ShowLanding()
    {
        if (Landing is not { } landing)
        {
            landingText.Content = Level is { IsReleased: not 0 }
                ? Words.Of(World, Texts.Total.Cleared)
                : TotalBattleFunction.GetRushReleaseName(World, Tower, Stair);
            return;
        }
        landingText.Content = string.Join(
            "\n",
            Words.Of(
                World,
                Texts.Total.Strengths,
                TotalBattleFunction.GetLayerName(World, landing),
                Numbers.Grouped(landing.display_difficulty_type),
                Numbers.Grouped(OwnPower)
            ),
            Words.Of(
                World,
                Texts.Cha.TotalBonus,
                TeamFigures
                    .BonusOf([.. fighters.ChosenIds.Select(static id => PartyFighters.Own(id, []))], PartyDraft.InRing)
                    .ToString("F2", CultureInfo.InvariantCulture)
            ),
            Words.Of(World, Texts.Total.StrongWinds, LandingTeams.StrongWinds(World, Tower, landing)),
            Words.Of(World, Texts.Total.Team)
        );
    }

    private string PointWords => TotalBattleFunction.GetPointName(World, Tower, Stair);

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            TowerMarks.Enter(Tower);
            if (Level is { IsAllLayerCleared: not 0 })
                yield return TeachReset();
            if (TowerMarks.TakeNewStair(Tower))
            {
                yield return Root.Ask<CommonRewardDialog>(static dialog => dialog.Setting(Kind.TOTAL, 33, Kind.TOTAL, 34));
                if (!CanClimb && TotalBattleFunction.NextStair(Tower) is >= 0 and var next)
                {
                    stairTabs.Setup(next);
                    yield return ChangeStair();
                }
            }
            if (CanClimb && !tutorial.tutorialFlag)
                yield return MeetFoes();
            if (CanClimb && Landing is { total_battle_boss_type: 1 })
                General.Sounds.Play(BossWaits);
            if (CanClimb && !fighters.Model.All.Any(MayClimb))
                yield return Root.Notice(Words.Of(World, Kind.TOTAL, 14));
        }
    }

    /// <summary>Whoever has climbed a stair for the first time learns that it can be climbed again.</summary>
    private IEnumerator TeachReset() =>
        TutorialFunction.TellOnce(Step.TOTAL_RUSH_CLEAR, 8105, PositionType.Center, () => resetButton.Owner.Rect);

    /// <summary>Once for each landing, while somebody stands there.</summary>
    private IEnumerator MeetFoes()
    {
        if (Landing is not { } landing || Answers.GetLayerInfoResponse(Tower, Stair) == null)
            yield break;
        var (ids, places) = (
            TotalBattleFunction.EnemiesOf(landing),
            TotalBattleFunction.FightingPlaces(TotalBattleFunction.HealthOf(Tower, landing))
        );
        if (places.Length == 0 || !Answers.PlayedCutins.Add(landing.id))
            yield break;
        if (TotalBattleFunction.FoeOf(ids[places[World.Random.Next(places.Length)]]) is { } foe)
            yield return Root.Open<OpponentCutin>(show =>
                show.Setting(
                    new(
                        TotalBattleFunction.GetLayerName(World, landing),
                        landing.display_difficulty_type,
                        [
                            .. ids.Select(TotalBattleFunction.FoeOf)
                                .OfType<total_battle_character.Data>()
                                .Select(static foe => ((int)foe.base_character_id, (int)foe.total_battle_character_level, 0)),
                        ]
                    ),
                    foe.base_character_id
                )
            );
    }

    /// <summary>Neither tired nor away.</summary>
    private bool MayClimb(CharacterSelectList.UnitInfo unit) => !unit.IsAway && !Tired.Contains(unit.Id);

    private void Mark(CharacterSelectList.UnitInfo unit, FrameIcon icon)
    {
        var (isTired, place) = (Tired.Contains(unit.Id), fighters.Model.Chosen.ToList().IndexOf(unit));
        icon.Pale(!MayClimb(unit));
        // His icon says already where he is.
        if (unit.IsAway)
            return;
        if (isTired)
            icon.Label(Words.Of(World, Kind.TOTAL, 12), Tint.Mist);
        else if (place >= 0)
            icon.Label(Words.Of(World, Kind.TOTAL, place < PartyDraft.InRing ? 40 : 41), place < PartyDraft.InRing ? Tint.Lime : Tint.Aqua);
        else if (Favours.Help(unit.Id))
            icon.Label(Words.Of(World, Kind.STR, 5015), Tint.Gold);
    }

    private void Press(CharacterSelectList.UnitInfo unit)
    {
        // Whoever has fought rests until the stair begins anew.
        if (!MayClimb(unit))
            fighters.Model.Choose(unit);
        if (unit.IsAway)
            Run(Root.Notice(Words.Of(World, Texts.Total.IsAway, Words.OfFighter(World, unit.Id))));
        ShowButton();
    }

    private void ShowButton()
    {
        if (fighters.Model.Chosen.Count > 0)
            summaryButton.Active(isForce: true);
        else
            summaryButton.Disable(isForce: true);
        if (CanClimb && fighters.Model.Chosen.Count > 0)
            battleStartButton.Active(isForce: true);
        else
            battleStartButton.Disable(isForce: true);
        ShowLanding();
        deck.Show(
            TeamBuilder
                .Own(fighters.ChosenIds.Take(PartyDraft.InRing).Select(static id => new PartyMember(id)), new TeamTerms(Seed: 1))
                .battleCharacters.SelectMany(static member => member.artsCards.Select(static card => card.type))
        );
    }

    private void BuildTeam()
    {
        if (CanClimb && Landing is { } landing)
            Root.Open<CommonAutoTeamingDialog>(dialog => dialog.Setting(LandingTeams.Of(Tower, landing, Tired), Choose));
    }

    private void BuildSimply()
    {
        if (CanClimb && Landing is { } landing)
            Root.Open<TotalBattleAutoTeamDialog>(dialog => dialog.Setting(Tower, landing, Tired, Choose));
    }

    private void Choose(IReadOnlyList<PartyMember> team)
    {
        fighters.Model.Choose(team.Select(member => fighters.Model.All.First(unit => unit.Id == member.Fighter)));
        ShowButton();
    }

    private IEnumerator ChangeStair()
    {
        yield return Root.DownloadTotalBattleLayerInfo(Tower, Stair);
        Show();
    }

    private IEnumerator Climb()
    {
        if (Landing is not { } landing)
            yield break;
        var free = Math.Min(PartyDraft.InRing, fighters.Model.All.Count(MayClimb)) - fighters.Model.Chosen.Count;
        if (free > 0)
        {
            var question = Root.Confirm(Words.Of(World, Texts.Btl.PlacesAreFree, free));
            yield return question;
            if (!question.IsYes)
                yield break;
        }
        var result = BattleStartFlow.Result.CANCEL;
        yield return BattleStartFlow.SettingFlow(
            BattleStartFlow.Data.CreateTotalBattle(landing.id, OwnPower),
            flow => result = flow.result
        );
        if (result == BattleStartFlow.Result.BATTLE)
            yield return new TowerBattle(Root, landing).Start([.. fighters.ChosenIds]);
        else
            yield return BattleStartFlow.Follow(Root, result, storyId: -1);
    }

    private IEnumerator Reset()
    {
        if (Level is not { IsReleased: not 0 })
            yield break;
        var question = Root.ConfirmLoss(Words.Of(World, Kind.TOTAL, 25));
        yield return question;
        if (!question.IsYes)
            yield break;
        yield return ClientRequest.Instance.ResetTotalBattle(new ResetTotalBattleRequest(0, Stair, TimeFunction.NowUnixTime));
        Answers.PlayedCutins.ExceptWith(TotalBattleFunction.GetAllLayerInfo(Stair).Select(static landing => landing.id));
        // Everybody is rested now, so the choice begins anew as well.
        fighters.Model.Choose([]);
        yield return Refresh();
        yield return Root.DownloadTotalBattleLayerInfo(Tower, Stair, isForce: true);
        Show();
    }

    private IEnumerator Refresh()
    {
        yield return Root.DownloadTotalBattleLevelList(Tower, isForce: true);
        yield return Root.DownloadTotalBattleLevelInfoGroupAll(Tower, isForce: true);
    }
}
