using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Growth;
using Vortan.Game.Missions;
using Vortan.Game.Party;
using Vortan.Game.Presents;
using Unit = Vortan.Data.Player.UserData.UserUnit.UnitInfo;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Home;

/// <summary>What makes a player stronger or richer at once, and costs him no more than a touch or two.</summary>
/// <param name="Open">Leads there.</param>
/// <param name="Gain">So much strength it adds.</param>
public sealed record NextStep(string Icon, string Label, Action Open, int Gain = 0)
{
    private static UserData Player => UserDataRoot.Instance.UserData;
    private static UserData.Party.PartyInfo Party => Player.party.partyInfo[Player.party.activePartyIndex];

    /// <summary>The step with what it brings, for a single line.</summary>
    public string Line => Gain > 0 ? $"{Label}  +{Numbers.Grouped(Gain)}" : Label;

    /// <summary>The first that is due. Null for somebody who has seen to everything.</summary>
    public static NextStep? Find(SceneRoot root) => Collect(root) ?? FindStrength(root);

    /// <summary>What helps most in the next battle: another party, or somebody of those who fight.</summary>
    /// <param name="fighters">Those who fight, where it is not the chosen party.</param>
    /// <param name="stage">Where they are going; the next one of the story, if it is left out.</param>
    public static NextStep? FindStrength(SceneRoot root, IEnumerable<int>? fighters = null, story_master.Data? stage = null)
    {
        var next = stage ?? NextStage;
        var party = Party.ToDraft().Members;
        return (
            fighters
            ?? (next == null ? party.Take(PartyDraft.InRing) : StageTeams.RingOf(party, next)).Select(static member => member.Fighter)
        )
            .Select(fighter => FindFor(root, fighter))
            .Append(
                fighters != null ? null
                : next == null ? BuildParty(root)
                : BuildPartyFor(root, next, isThere: stage != null)
            )
            .OfType<NextStep>()
            .MaxBy(static step => step.Gain);
    }

    /// <summary>Whom it takes there is who shall fight: otherwise one page would send in whom another one sends out.</summary>
    private static story_master.Data? NextStage =>
        DataBaseRoot
            .Original.story_main.data.Where(static row => !StoryFunction.Mine.IsCleared(row.story_master_normal_id))
            .Select(static row => DataBaseRoot.Original.story_master.GetData(row.story_master_normal_id))
            .FirstOrDefault(static stage => stage is { enemy_story_party_id: >= 0 });

    /// <summary>What makes one fighter stronger with what the player has.</summary>
    public static NextStep? FindFor(SceneRoot root, int fighter) =>
        Player.unit.GetUnit(fighter) is { } unit
            ? new[] { Dress(root, unit), OpenPanels(root, unit), GiveStar(root, unit) }.OfType<NextStep>().MaxBy(static step => step.Gain)
            : null;

    /// <summary>Somebody of the party has panels that the player can pay.</summary>
    public static bool CanOpenPanels =>
        Party.characters.Exists(static member => Player.unit.GetUnit(member.characterId) is { } unit && PanelsOf(unit) != null);

    /// <summary>Somebody of the party would be stronger with other pieces.</summary>
    public static bool CanDressBetter =>
        Party.characters.Exists(static member => member.characterId > 0 && GainByPieces(member.characterId) > 0);

    private static string Say(SceneRoot root, TextId text, params object[] values) => Words.Of(root.World, text, values);

    private static NextStep? Collect(SceneRoot root) =>
        Player.Notification.NotificationStatus.MissionCount is > 0 and var done
            ? new("mission", Say(root, Texts.Hom.CollectRewards, done), () => root.Open<MissionList>())
        : Player.Notification.PresentBadge is > 0 and var gifts
            ? new("gift", Say(root, Texts.Hom.CollectGifts, gifts), () => root.Open<PresentBoxScene>())
        : null;

    /// <summary>The best party that the player's fighters and equipment make, ready to be saved.</summary>
    private static NextStep? BuildParty(SceneRoot root)
    {
        var now = Party.ToDraft().Members;
        var teaming = AutoTeaming.ForStory(stage: null, now);
        var (outcome, team) = teaming.Make(teaming.Strongest());
        if (outcome != TeamOutcome.Done)
            return null;
        var power = PartyPower.Of(now).Power;
        var gain = PartyPower.Of(team).Power - power;
        // Who fights with his favourites is not told of every grain.
        const int Grain = 30;
        if (gain < power / Grain)
            gain = 0;
        var free = Math.Min(team.Count(static member => !member.IsEmpty), PartyDraft.Places) - now.Count(static member => !member.IsEmpty);
        return gain <= 0 && free <= 0
            ? null
            : new(
                "party",
                free > 0 ? Say(root, Texts.Hom.FillParty, free) : Say(root, Texts.Hom.TakeBestParty),
                () => root.Open<CharacterSelect>(page => page.Setting(null, team)),
                gain
            );
    }

    /// <summary>Whoever does clearly better there comes along, and nobody's place stays empty.</summary>
    /// <param name="isThere">The player stands before that stage, and hears who it is about.</param>
    private static NextStep? BuildPartyFor(SceneRoot root, story_master.Data stage, bool isThere)
    {
        if (StageTeams.Best(stage) is not { } best)
            return null;
        var free = best.Party.Count(static member => !member.IsEmpty) - Party.ToDraft().Count;
        if (free <= 0 && (best.Helpers.Length == 0 || best.Gain <= 0))
            return null;
        return new(
            "party",
            free > 0 ? Say(root, Texts.Hom.FillParty, free)
                : isThere ? Say(root, Texts.Btl.TakeAlong, Words.OfFighters(root.World, best.Helpers))
                : Say(root, Texts.Hom.TakeBestParty),
            () => root.Open<CharacterSelect>(page => page.Setting(stage, best.Party)),
            Math.Max(0, best.Gain)
        );
    }

    /// <summary>Better pieces than he wears, which nobody else of the party needs.</summary>
    private static NextStep? Dress(SceneRoot root, Unit unit) =>
        Player.Tutorial.isGameModeUnlockClear(Unlock.EQUIP_CHANGE) && GainByPieces(unit.id) is > 0 and var gain
            ? new(
                "ring",
                Say(root, Texts.Hom.DressBetter, NameOf(root, unit)),
                () => root.Open<EquipChangeSelect>(page => page.Setting(Player.party.activePartyIndex, unit.id, wearsBest: true)),
                gain
            )
            : null;

    /// <summary>By how much the best pieces would strengthen a member of the party in use.</summary>
    public static int GainByPieces(int fighter)
    {
        var draft = Party.ToDraft();
        if (draft.PlaceOf(fighter) is not (>= 0 and var place))
            return 0;
        var before = PartyPower.Of([draft.Members[place]]).Power;
        Wardrobe.WearBest(draft, place);
        return PartyPower.Of([draft.Members[place]]).Power - before;
    }

    /// <summary>The next panels of his board. They are chosen for the player already.</summary>
    private static NextStep? OpenPanels(SceneRoot root, Unit unit)
    {
        if (PanelsOf(unit) is not { } next)
            return null;
        var then = Rise.Fighter(unit, SoulBoostBoardScene.BoardsWith(unit, [next]));
        return new(
            "up",
            Say(root, Texts.Hom.OpenPanelsOf, NameOf(root, unit)),
            () => root.Open<SoulBoostBoardScene>(screen => screen.Setting(unit.id, panels: next.Panels)),
            then.combat_power - Rise.Fighter(unit).combat_power
        );
    }

    private static (int Class, List<int> Panels)? PanelsOf(Unit unit)
    {
        const int Worthwhile = 3;
        // The guide begins with whoever has free panels, so nobody else is promised.
        if (!Player.Tutorial.isGameModeUnlockClear(Unlock.SOUL_BOOST) || !SoulBoostBoardScene.IsOpenFor(unit.id))
            return null;
        var board = BoardPlan.Of(
            DataBaseRoot.Original,
            unit.id,
            unit.boost.Count,
            unit.boost[^1].Released,
            isAwakened: false,
            SoulBoostBoardScene.IsInLesson(unit.id)
        );
        if (board == null)
            return null;
        var panels = board.LessonRoute is { Count: > 0 } free ? free : board.Route(price => BoardCosts.IsPayable(price, unit.id));
        return panels.Count < Worthwhile ? null : (board.Class, panels);
    }

    /// <summary>Blank ribbons that are enough for his next star.</summary>
    private static NextStep? GiveStar(SceneRoot root, Unit unit)
    {
        var next = UserDataRoot.Instance.characterParameter.NextStar(unit.id, unit.shardCount);
        if (next == null || !MultiZPowerUseSelect.CanReach(unit.id))
            return null;
        return new(
            "star",
            Say(root, Texts.Hom.GiveStarTo, NameOf(root, unit)),
            () => root.Open<MultiZPowerUseSelect>(page => page.Setup(unit.id)),
            Rise.Fighter(unit, rank: next.chara_rank).combat_power - Rise.Fighter(unit).combat_power
        );
    }

    private static string NameOf(SceneRoot root, Unit unit) => Words.OfFighter(root.World, unit.id);
}
