using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Fighters;

namespace Vortan.Game.Selection;

/// <summary>
/// Who of the party goes into the ring, against opponents whom the player sees. The first one chosen begins; the others stand
/// behind them.
/// <code>var ring = new List&lt;int>(); yield return root.Open&lt;Select6_3>(page => page.Setting(party, opponents, most: 3, ring.AddRange));</code>
/// </summary>
public sealed class Select6_3(PageFrame frame) : OverPage(frame)
{
    private const int Opponents = 6,
        IconSize = 156;

    /// <param name="Attribute">Decides who hits him harder.</param>
    public readonly record struct Opponent(int Fighter, int Level, int Stars, int Attribute, int Npc, int Form);

    private IReadOnlyList<PartyMember> party = [];
    private IReadOnlyList<Opponent> opponents = [];
    private Action<IEnumerable<int>> onDecide = null!;

    public required FrameIcon[] enemyIcons { get; init; }
    public required ThingList<PartyMember> members { get; init; }
    public required Text powerText { get; init; }
    public required Text bonusText { get; init; }
    public required ButtonExpansion decideButtonObj { get; init; }

    [Screen("Select6_3")]
    private static SceneObject View(UiKit ui)
    {
        Select6_3 page = null!;
        FrameIcon[] enemies = [.. Enumerable.Range(0, Opponents).Select(_ => ui.FrameIcon(IconSize))];
        var others = ui.Surface(
            Surfaces.Glass(),
            1024,
            204,
            UiKit.At(ui.Row(12, [.. enemies.Select(static icon => (Element)icon)]), .5f, .5f)
        );
        var cards = ui.Cards<PartyMember>((member, card) => page.Show(member, card), member => page.Press(member));
        var power = ui.Label("", Style.Number, Tint.White, 500);
        var bonus = ui.Label("", Style.Cell, Tint.Gold, 440, Align.Right);
        foreach (var text in new[] { power, bonus })
            text.Overflow = Overflow.Fit;
        var strength = ui.Node("strength", 1024, 70, UiKit.At(power, 0, .5f, 250), UiKit.At(bonus, 1, .5f, -220));
        var decide = ui.Button(Texts.Btl.IntoTheRing, ButtonLook.Primary, 1024, 112, "duel");
        decide.onClick += () => page.Decide();
        return ui.Page(
            PageKind.Over,
            Texts.Btl.WhoFights,
            frame =>
                page = new Select6_3(frame)
                {
                    enemyIcons = enemies,
                    members = cards,
                    powerText = power,
                    bonusText = bonus,
                    decideButtonObj = decide,
                },
            others,
            strength,
            cards,
            decide
        );
    }

    /// <param name="most">How many may fight.</param>
    /// <param name="onDecide">Hears the fighters in their order. Not called when the player goes back.</param>
    public void Setting(IReadOnlyList<PartyMember> party, IReadOnlyList<Opponent> opponents, int most, Action<IEnumerable<int>> onDecide)
    {
        this.party = party;
        this.opponents = opponents;
        this.onDecide = onDecide;
        members.Model.MostChosen = most;
    }

    protected override void Show()
    {
        foreach (var (place, icon) in enemyIcons.Index())
        {
            icon.Owner.Active = place < opponents.Count;
            if (place < opponents.Count)
                icon.ShowFighter(opponents[place].Fighter, opponents[place].Level, opponents[place].Stars, opponents[place].Attribute)
                    .Explains(NpcTable.Story, opponents[place].Npc, opponents[place].Form);
        }
        members.Show(party);
        if (members.Model.Chosen.Count == 0)
            members.Model.Choose(party);
        ShowStrength();
    }

    private void Press(PartyMember member)
    {
        members.Model.Choose(member);
        ShowStrength();
    }

    private void Show(PartyMember member, FighterCard card)
    {
        var parameter = UserDataRoot.Instance.characterParameter;
        var turn = members.Model.Chosen.ToList().IndexOf(member);
        var part =
            turn >= 0 ? $"{turn + 1}"
            : HitsHarder(member.Fighter) ? Words.Of(World, Texts.Btl.HitsHarder)
            : "";
        card.ShowFighter(
            member.Fighter,
            parameter.GetLevel(member.Fighter),
            parameter.GetRank(member.Fighter),
            part,
            isMain: turn == 0,
            isAwakened: parameter.GetPlentyRank(member.Fighter) > 0
        );
        card.look = turn >= 0 ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
    }

    /// <summary>More than half of the opponents have something to fear from him.</summary>
    private bool HitsHarder(int fighter)
    {
        var own = OriginalMasterCharacter.Get_property_master(fighter)?.character_attribute_id ?? -1;
        var table = DataBaseRoot.Original.character_attribute_correlation_master.data;
        return opponents.Count(other =>
                table.Any(row => row.atk_attribute_id == own && row.def_attribute_id == other.Attribute && row.damage_param > 100)
            ) * 2
            > opponents.Count;
    }

    private void ShowStrength()
    {
        powerText.Content = Words.Of(World, Texts.Btl.PowerInRing, Numbers.Grouped(PartyPower.Of([.. members.Model.Chosen]).Power));
        // Those who stand behind help, too.
        var bonus = PartyPower.Of(party).Bonus;
        bonusText.Content = bonus > 0 ? Words.Of(World, Texts.Btl.PartyBonus, $"{bonus:0.#}") : "";
        if (members.Model.Chosen.Count > 0)
            decideButtonObj.Active(isForce: true);
        else
            decideButtonObj.Disable(isForce: true);
    }

    private void Decide()
    {
        onDecide(members.Model.Chosen.Select(static member => member.Fighter));
        SceneCloseAction();
    }
}
