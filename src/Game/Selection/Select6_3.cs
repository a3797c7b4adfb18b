using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Data.Save;
using Vortan.Game.Battle;
using Vortan.Game.Fighters;
using Vortan.Game.Party;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Selection;

/// <summary>
/// Who of the party goes into the ring, against opponents whom the player sees. The first one chosen begins; the others stand
/// behind them.
/// <code>var ring = new List&lt;int>(); yield return root.Open&lt;Select6_3>(page => page.Setting(new(party, opponents, Most: 3), ring.AddRange));</code>
/// </summary>
public sealed class Select6_3(PageFrame frame) : OverPage(frame)
{
    private const int Opponents = 6,
        IconSize = 156,
        FullRing = 3,
        PlacesLeft = 1202;

    /// <summary>His level counts otherwise than the player's, and is not shown.</summary>
    /// <param name="Attribute">Decides who hits him harder.</param>
    public readonly record struct Opponent(int Fighter, int Stars, int Attribute, int Npc, int Form);

    public sealed record Duel(
        IReadOnlyList<PartyMember> Party,
        IReadOnlyList<Opponent> Opponents,
        int Most,
        StoryFunction.SortieData? Sortie = null
    ) : RingChoice(Party, Most, Sortie)
    {
        /// <summary>At what level somebody fights here; his own when it is left out.</summary>
        public Func<int, int>? LevelOf { get; init; }

        /// <summary>What the place lends to some fighters.</summary>
        public IReadOnlyList<StageFavour> Favours { get; init; } = [];

        /// <summary>The stage whose limits hold, or -1.</summary>
        public int LimitedBy { get; init; } = -1;

        /// <summary>The cards that somebody brings.</summary>
        public Func<int, IEnumerable<ArtsType>> CardsOf { get; init; } = static _ => [];

        public (int Good, int Weak, int Both) StandingOf(int fighter) =>
            TeamMaker.Standing(
                OriginalMasterCharacter.Get_property_master(fighter)?.character_attribute_id ?? -1,
                Opponents.Select(static other => other.Attribute)
            );
    }

    private Duel duel = new([], [], 0);
    private TextId decision;
    private Action<IEnumerable<int>> onDecide = null!;

    private IReadOnlyList<PartyMember> party => duel.Party;
    private IReadOnlyList<Opponent> opponents => duel.Opponents;
    private IReadOnlyList<int[]> forceCharactersList => duel.Wanted;
    private int activeMax => duel.Places;

    public required FrameIcon[] enemyIcons { get; init; }
    public required WindSigns strongWinds { get; init; }
    public required ThingList<PartyMember> members { get; init; }
    public required Text powerText { get; init; }

    public required DeckRow deck { get; init; }
    public required ButtonExpansion equipButton { get; init; }
    public required ButtonExpansion specialConditionButton { get; init; }
    public required ButtonExpansion decideButtonObj { get; init; }
    public required Text decideText { get; init; }

    [Screen("Select6_3")]
    private static SceneObject View(UiKit ui)
    {
        Select6_3 page = null!;
        FrameIcon[] enemies = [.. Enumerable.Range(0, Opponents).Select(_ => ui.FrameIcon(IconSize))];
        var winds = WindSigns.Make(ui, 48);
        var others = ui.Surface(
            Surfaces.Glass(),
            1024,
            262,
            UiKit.TopLeft(
                ui.Node("enemies", 968, IconSize, [.. enemies.Select(static (icon, i) => (Element)UiKit.TopLeft(icon, i * 168, 0))]),
                28,
                22
            ),
            UiKit.TopLeft(winds, 28, 194)
        );
        var cards = ui.Cards<PartyMember>(
            (member, card) => page.Show(member, card),
            member => page.Press(member),
            static member => Explain(member)
        );
        var title = ui.Label(Texts.Cha.PartyPower, Style.Cell, Tint.White, 470);
        var power = ui.Label("", Style.Number, Tint.White, 230, Align.Right);
        title.Overflow = power.Overflow = Overflow.Fit;
        var strength = ui.Surface(Surfaces.Glass(), 1024, 84, UiKit.At(title, 0, .5f, 28 + 235), UiKit.At(power, 1, .5f, -28 - 115));
        var deck = DeckRow.Make(ui);
        var decide = ui.Button(Texts.Btl.IntoTheRing, out var decideText, ButtonLook.Primary, 1024, 112);
        decide.onClick += () => page.OnDecide();
        var (equipment, conditions) = (
            ui.Button(Texts.Cha.Summary, ButtonLook.Night, 502, 92, "gear"),
            ui.Button(Texts.Str.WhoMayCome, ButtonLook.Night, 502, 92, "party")
        );
        equipment.onClick += () =>
            page.Root.Open<PartyEquipDetailDialog>(dialog => dialog.Setting(page.party, canChange: false, limitedBy: page.duel.LimitedBy));
        conditions.onClick += () => page.ShowConditions();
        return ui.Page(
            PageKind.Over,
            Texts.Btl.WhoFights,
            frame =>
                page = new Select6_3(frame)
                {
                    enemyIcons = enemies,
                    strongWinds = winds,
                    members = cards,
                    powerText = power,
                    deck = deck,
                    equipButton = equipment,
                    specialConditionButton = conditions,
                    decideButtonObj = decide,
                    decideText = decideText,
                },
            others,
            strength,
            deck,
            cards,
            ui.Row(20, equipment, conditions),
            decide
        );
    }

    /// <param name="onDecide">Hears the fighters in their order. Not called when the player goes back.</param>
    /// <param name="decision">What follows from the choice; the fight, if it is left out.</param>
    public void Setting(Duel duel, Action<IEnumerable<int>> onDecide, TextId? decision = null)
    {
        this.duel = duel;
        this.onDecide = onDecide;
        this.decision = decision ?? Texts.Btl.IntoTheRing;
        members.Model.MostChosen = activeMax;
    }

    protected override void Show()
    {
        foreach (var (place, icon) in enemyIcons.Index())
        {
            icon.Owner.Active = place < opponents.Count;
            if (place < opponents.Count)
                icon.ShowFighter(opponents[place].Fighter, level: null, opponents[place].Stars, opponents[place].Attribute)
                    .Explains(NpcTable.Story, opponents[place].Npc, opponents[place].Form);
        }
        strongWinds.Show(TeamMaker.Advantages(opponents.Select(static other => other.Attribute)).Distinct());
        members.Show(party);
        decideText.Content = Words.Of(World, decision);
        specialConditionButton.Owner.Active = duel.Sortie is { GroupList.Count: > 0 };
        if (members.Model.Chosen.Count == 0)
            members.Model.Choose(duel.First());
        ShowStrength();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (party.Count > 0)
            Run(Lessons());
    }

    /// <summary>Where it first matters: which wind beats which.</summary>
    private IEnumerator Lessons()
    {
        if (party.Any(member => Advantage(member.Fighter) != ""))
            yield return TutorialImagePopupOpener.TellOnce(TutorialImagePopupOpener.Winds);
    }

    private void Press(PartyMember member)
    {
        var model = members.Model;
        if (!model.IsChosen(member) && model.Chosen.Count == activeMax && model.Chosen.LastOrDefault() is { } last)
        {
            // Whoever came last makes room for another one, unless he has to be there.
            model.Choose(last);
            if (!CanChoose(member))
                model.Choose(last);
        }
        if (model.IsChosen(member) || CanChoose(member))
            model.Choose(member);
        ShowStrength();
    }

    /// <summary>Those of whom somebody still has to be chosen.</summary>
    private int[][] forceSelectCharacters =>
        [.. forceCharactersList.Where(choice => !members.Model.Chosen.Any(member => choice.Contains(member.Fighter)))];

    /// <summary>The last places are kept for those who have to be there.</summary>
    private bool CanChoose(PartyMember member)
    {
        var missing = forceSelectCharacters;
        var isMissed = missing.Any(choice => choice.Contains(member.Fighter));
        return !duel.IsRefused(member) && activeMax - members.Model.Chosen.Count > (isMissed ? 0 : missing.Length);
    }

    private static void Explain(PartyMember member) => SceneRoot.Instance.OpenFighter(PartyFighters.Own(member.Fighter, member.Pieces));

    private void ShowConditions() =>
        Root.Open<StorySorticInsufficientDialog>(dialog => dialog.Setting(duel.Sortie!, isJudged: false, enablePartyChange: false));

    private void Show(PartyMember member, FighterCard card)
    {
        var parameter = UserDataRoot.Instance.characterParameter;
        var turn = members.Model.Chosen.ToList().IndexOf(member);
        string[] part =
        [
            .. turn >= 0 ? [$"{turn + 1}"] : Array.Empty<string>(),
            .. duel.IsRefused(member) ? [Words.Of(World, Texts.Btl.MayNotFightHere)]
            : duel.Favours.Help(member.Fighter) ? [Words.Of(World, Texts.Btl.AtHomeHere)]
            : Advantage(member.Fighter) is { Length: > 0 } words ? [words]
            : Array.Empty<string>(),
        ];
        card.ShowFighter(
            member.Fighter,
            duel.LevelOf?.Invoke(member.Fighter) ?? parameter.GetLevel(member.Fighter),
            parameter.GetRank(member.Fighter),
            string.Join(" · ", part),
            isMain: turn == 0,
            isAwakened: parameter.GetPlentyRank(member.Fighter) > 0
        );
        card.look =
            turn >= 0 ? Surfaces.Cell.Selected
            : duel.IsRefused(member) || members.Model.Chosen.Count < activeMax && !CanChoose(member) ? Surfaces.Cell.Locked
            : Surfaces.Cell.Normal;
    }

    /// <summary>How his wind stands against those who wait. Nothing where it does not matter.</summary>
    private string Advantage(int fighter)
    {
        var (good, weak, both) = duel.StandingOf(fighter);
        return good + weak + both == 0 ? ""
            : good >= Math.Max(weak, both) ? Words.Of(World, Texts.Btl.GoodAgainst, good, opponents.Count)
            : weak >= both ? Words.Of(World, Texts.Btl.WeakAgainst, weak, opponents.Count)
            : Words.Of(World, Texts.Btl.RiskyAgainst, both, opponents.Count);
    }

    private void ShowStrength()
    {
        powerText.Content = Numbers.Grouped(PartyPower.Of(members.Model.Chosen).Power);
        deck.Show(members.Model.Chosen.SelectMany(member => duel.CardsOf(member.Fighter)));
        var places = activeMax - members.Model.Chosen.Count;
        Count = places > 0 ? Words.Of(World, Kind.ONL, PlacesLeft, places) : Words.Of(World, Texts.Btl.FirstStarts);
        if (members.Model.Chosen.Count > 0 && forceSelectCharacters.Length == 0)
            decideButtonObj.Active(isForce: true);
        else
            decideButtonObj.Disable(isForce: true);
    }

    private void OnDecide()
    {
        if (activeMax >= FullRing && members.Model.Chosen.Count < FullRing)
            Run(AskAboutFew());
        else
            Decide();
    }

    private IEnumerator AskAboutFew()
    {
        var question = Root.Confirm(Words.Of(World, Texts.Btl.PlacesAreFree, activeMax - members.Model.Chosen.Count));
        yield return question;
        if (question.IsYes)
            Decide();
    }

    private void Decide()
    {
        int[] ring = [.. members.Model.Chosen.Select(static member => member.Fighter)];
        duel.Keep(ring);
        onDecide(ring);
        SceneCloseAction();
    }
}
