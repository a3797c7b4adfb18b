using System.Globalization;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Engine.Animation;
using Vortan.Game.Fighters;

namespace Vortan.Game.Party;

/// <summary>
/// A party as every screen shows it: six places with level, stars and equipment, and how strong they are together.
/// <code>
/// var party = ui.PartyRow(press: place => …);
/// party.Show(Player.party.partyInfo[0]);
/// </code>
/// </summary>
public sealed class PartyBase : Component
{
    private IReadOnlyList<(int Id, int Level, int Stars, int Awakening)> others = [];
    private IReadOnlyList<CharacterMasterProxy>? known;
    private AvatarChoice? hero;

    private const float CountTime = .25f;

    /// <summary>Whose abilities reached each member before the last change.</summary>
    private Dictionary<int, IReadOnlySet<int>> oldAbilities = [];
    private Routine? bonusCount;
    private Action? showAgain;

    public required CharacterPartyIcon[] icons { get; init; }
    public required Text powerLabel { get; init; }
    public required TextCountUp powerText { get; init; }
    public required Text bonusText { get; init; }
    public required SceneObject powerBand { get; init; }
    public required PageTurn turn { get; init; }

    /// <summary>A place was dragged onto another one. Without a listener nothing can be dragged.</summary>
    public event Action<int, int>? Dropped;

    public bool CanDrag => Dropped != null;

    /// <summary>Shows levels and stars as the cup sets them.</summary>
    public bool IsTournament { get; set; }

    /// <summary>Shows another number of a member than the level.</summary>
    public Action<int, FrameIcon>? Number { get; set; }

    /// <summary>How many members abilities count for: in the Tower only those who fight.</summary>
    public int Reached { get; set; } = PartyDraft.Places;

    /// <summary>Those who fight bear their number in the order of their places.</summary>
    public bool IsNumbered { get; set; }

    /// <summary>Where they are going. Pieces that do nothing there lie in a red slot.</summary>
    public BattleMode Mode { get; set; } = BattleMode.None;

    /// <summary>What that place lends to those who fight there. They bear a sign.</summary>
    public IReadOnlyList<StageFavour> Favours { get; set; } = [];
    public PartyPower? Power { get; private set; }

    /// <summary>They are going to a stage of the story, or nowhere yet.</summary>
    public void SetPlace(story_master.Data? stage)
    {
        Mode = EquipFunction.GetBattleType(against: null, stage?.story_master_id ?? -1);
        Favours = stage == null ? [] : StageFavour.OfStory(stage.story_master_id);
    }

    public void Show(UserData.Party.PartyInfo party) => Show([.. party.characters.Select(PartyFighters.ToMember)]);

    /// <param name="chosen">The place that the player has touched.</param>
    /// <param name="isChange">The numbers count up, and members reached by new abilities light up.</param>
    /// <param name="isLocked">Who cannot come along.</param>
    /// <param name="limited">The members as the limits of a battle make them.</param>
    public void Show(
        IReadOnlyList<PartyMember> members,
        int chosen = PartyDraft.NoPlace,
        bool isChange = false,
        Func<int, bool>? isLocked = null,
        IReadOnlyList<CharacterMasterProxy>? limited = null
    )
    {
        showAgain = () => Show(members, chosen, isLocked: isLocked, limited: limited);
        for (var i = 0; i < icons.Length; i++)
        {
            var member = members.ElementAtOrDefault(i) ?? new PartyMember();
            var turn =
                IsNumbered && i < PartyDraft.InRing && !member.IsEmpty ? members.Take(i + 1).Count(static fighter => !fighter.IsEmpty) : 0;
            icons[i].Setting(member, !member.IsEmpty && isLocked?.Invoke(member.Fighter) == true, turn, isChange);
            if (limited?.FirstOrDefault(fighter => fighter.character_id == member.Fighter) is { } fighter)
                icons[i]
                    .unitIcon.ShowOwn(fighter.character_id, fighter.level, fighter.rank, attribute: fighter.character_attribute_id)
                    .Awakened(fighter.plentyRank);
            if (i == chosen)
                icons[i].IconSelect(true);
        }
        ShowPower(PartyPower.Of(members, IsTournament, Reached), isChange);
        if (limited != null)
        {
            var power = PartyPower.Of(limited);
            powerText.Setting(power.Power);
            ShowBonus(power.Bonus);
        }
        foreach (var (i, member) in members.Take(icons.Length).Index())
            icons[i].pips.Show(Power!.Helpers[i].Count + member.Pieces.Count(static piece => piece != PartyMember.Nothing));
    }

    /// <summary>The members may have grown on their pages.</summary>
    internal void Refresh() => showAgain?.Invoke();

    /// <summary>Another player's party. Chosen fighters show their turn, and the others grow pale once the ring is full.</summary>
    /// <param name="known">The same fighters, where more is known of them than the servers tell.</param>
    /// <param name="pieces">Equipment to show, if not what is known.</param>
    /// <param name="hero">How that player has dressed the hero; without it she wears what she wears here.</param>
    public void Show(
        IReadOnlyList<(int Id, int Level, int Stars, int Awakening)> fighters,
        IReadOnlyList<int>? chosen = null,
        IReadOnlyList<CharacterMasterProxy>? known = null,
        IReadOnlyList<(int Kind, int Rank)[]>? pieces = null,
        AvatarChoice? hero = null
    )
    {
        (others, this.known, this.hero) = (fighters, known, hero);
        foreach (var icon in icons)
        {
            icon.Owner.Active = icon.index < fighters.Count;
            if (!icon.Owner.Active)
                continue;
            var (id, level, stars, awakening) = fighters[icon.index];
            var turn = chosen?.ToList().IndexOf(icon.index) ?? -1;
            icon.unitIcon.ShowOwn(id, level, stars, hero).Awakened(awakening);
            icon.Label([], turn + 1, isChange: true);
            icon.IconSelect(turn >= 0);
            icon.unitIcon.Pale(turn < 0 && chosen?.Count >= PartyDraft.InRing);
            (int Kind, int Rank)[] worn =
                pieces?[icon.index] ?? [.. known?[icon.index].equipments.Select(static piece => (piece.equipmentId, RankOf(piece))) ?? []];
            icon.marks?.Show(worn, Math.Max(worn.Length, known?[icon.index].equipment_count ?? 0), Mode);
        }
    }

    internal static int RankOf(SEquipmentInfo piece)
    {
        SEquipmentAbilityInfo[] abilities = [piece.ability1, piece.ability2, piece.ability3];
        return EquipFunction.EquipmentRank(
            EquipFunction.GetEquipmentScore(
                new(
                    piece.equipmentId,
                    [.. abilities.Select(static ability => ability.abilityId)],
                    [.. abilities.Select(static ability => ability.Levels)]
                )
            )
        );
    }

    /// <summary>Opens the page of another player's fighter.</summary>
    internal void Explain(int place)
    {
        if (place >= others.Count)
            return;
        var (id, level, stars, awakening) = others[place];
        SceneRoot.Instance.OpenFighter(
            known?[place] ?? new(id, level, stars, awakening, UserData.UserUnit.UnitInfo.BoostInfo.Usual(id, level)),
            isEstimate: known == null,
            hero: hero
        );
    }

    public override string ToString() => $"party of {Power?.Power}, {bonusText.Content}";

    internal void Drop(int from, Vector2 position)
    {
        var to = Array.FindIndex(
            icons,
            icon => icon.Owner.Rect.InversePoint(new(position, 0)) is var point && icon.Owner.Rect.Box.Contains(new(point.X, point.Y))
        );
        if (to >= 0 && to != from)
            Dropped?.Invoke(from, to);
    }

    private void ShowPower(PartyPower now, bool isChange)
    {
        var before = isChange ? Power : null;
        Stop(bonusCount);
        if (before == null || before.Power == now.Power)
            powerText.Setting(now.Power);
        else
            powerText.Play(before.Power, now.Power, animationTime: CountTime);
        if (before == null || before.Bonus == now.Bonus)
            ShowBonus(now.Bonus);
        else
            bonusCount = Tween.Between(this, before.Bonus, now.Bonus, CountTime, ShowBonus);
        var helpers = icons
            .Where(static icon => icon.characterId != PartyMember.Nobody)
            .DistinctBy(static icon => icon.characterId)
            .ToDictionary(static icon => icon.characterId, icon => now.Helpers[icon.index]);
        if (before != null)
            LightUp(helpers);
        powerLabel.Content = Words.Of(World, helpers.Count > PartyDraft.InRing ? Texts.Cha.PowerOfThree : Texts.Cha.PartyPower);
        (Power, oldAbilities) = (now, helpers);
    }

    private void ShowBonus(float bonus) =>
        bonusText.Content = Words.Of(World, Texts.Cha.TotalBonus, bonus.ToString("F2", CultureInfo.InvariantCulture));

    private void LightUp(Dictionary<int, IReadOnlySet<int>> helpers) =>
        AbilityPips.LightUp([
            .. icons
                .Where(icon =>
                    helpers.TryGetValue(icon.characterId, out var now)
                    && AbilityPips.IsHelpedAnew(now, oldAbilities.GetValueOrDefault(icon.characterId))
                )
                .Select(static icon => icon.pips),
        ]);
}

public static class PartyViews
{
    /// <summary>Pieces stand closer to each other than to those of the next fighter.</summary>
    private const int Gap = 14,
        PieceGap = 6,
        BesidePieces = 9,
        BandHeight = 100;

    /// <summary>Six places beside each other, and their power below.</summary>
    /// <param name="hold">A finger that stays; without one the fighter's page opens.</param>
    /// <param name="hasPieces">Shows equipment below each member.</param>
    /// <param name="explain">Opens all that makes them so strong.</param>
    /// <param name="dress">Changes a member's equipment. Without it, a tap on a piece counts as one on its wearer.</param>
    /// <param name="turn">A flick over the members: 1 for the next party, -1 for the one before.</param>
    /// <param name="sound">None where the press plays its own.</param>
    public static PartyBase PartyRow(
        this UiKit ui,
        Action<int>? press = null,
        Action<int>? hold = null,
        float width = 1024,
        bool hasPower = true,
        bool hasPieces = true,
        Action? explain = null,
        Action<int>? dress = null,
        Action<int>? turn = null,
        ButtonExpansion.SeType sound = ButtonExpansion.SeType.Deside
    )
    {
        PartyBase party = null!;
        var size = (int)((width - Gap * (PartyDraft.Places - 1)) / PartyDraft.Places);
        CharacterPartyIcon[] icons = [.. Enumerable.Range(0, PartyDraft.Places).Select(place => Place(ui, place, size, hasPieces))];
        foreach (var icon in icons)
        {
            icon.unitIcon.button!.seType = sound;
            icon.unitIcon.button.onClick += () => (press ?? party.Explain)(icon.index);
            icon.unitIcon.button.AddOnLongPressEvent(() => Hold(icon));
            if (turn != null)
                icon.unitIcon.button.raycastField!.Owner.Add(new FlickTurn(turn));
            if (dress != null)
                icon.pieceReach!.Owner.Add(new ButtonExpansion { raycastField = icon.pieceReach }).onClick += () => dress(icon.index);
        }
        // Those who fight stand together, and so do those who help them.
        const int Between = 38,
            Within = 8;
        SceneObject Group(IEnumerable<CharacterPartyIcon> members) => ui.Row(Within, [.. members.Select(static icon => (Element)icon)]);
        var row = hasPieces
            ? ui.Row(Between, Group(icons.Take(PartyDraft.InRing)), Group(icons.Skip(PartyDraft.InRing)))
            : ui.Row(Gap, [.. icons.Select(static icon => (Element)icon)]);
        const int Left = 106,
            PowerWidth = 330;
        var room = width - Left - PowerWidth - 64;
        var power = ui.CountUp(0, Style.Number, Tint.White, PowerWidth, Align.Right);
        power.Owner.Add(
            new GradationMesh
            {
                topRightColor = Style.Color(Tint.LimeHigh),
                bottomLeftColor = Style.Color(Tint.LimeHigh),
                bottomRightColor = Style.Color(Tint.Lime),
            }
        );
        var (label, bonus) = (ui.Label("", Style.Caption, Tint.Mist, room), ui.Label("", Style.Caption, Tint.LimeHigh, room));
        foreach (var text in new[] { label, bonus })
            text.Overflow = Overflow.Fit;
        Component sign = explain == null ? ui.Icon("star", 52, Tint.Lime) : ui.IconButton("info", size: 76);
        if (sign is ButtonExpansion info)
            info.onClick += explain;
        var band = ui.Surface(
            Surfaces.Glass(),
            width,
            BandHeight,
            UiKit.At(sign, 0, .5f, 60),
            UiKit.At(label, 0, .5f, Left + room / 2, 20),
            UiKit.At(bonus, 0, .5f, Left + room / 2, -20),
            UiKit.At(power, 1, .5f, -36 - PowerWidth / 2)
        ).Owner;
        var height = row.Rect.Height + (hasPower ? BandHeight + Gap : 0);
        var root = ui.Node("party", width, height, UiKit.TopLeft(row, 0, 0), UiKit.TopLeft(band, 0, row.Rect.Height + Gap));
        band.Active = hasPower;
        party = root.Add(
            new PartyBase
            {
                icons = icons,
                powerLabel = label,
                powerText = power,
                bonusText = bonus,
                powerBand = band,
                turn = root.Add(new PageTurn(row)),
            }
        );
        foreach (var icon in icons)
            icon.Party = party;
        return party;

        void Hold(CharacterPartyIcon icon)
        {
            if (hold != null)
            {
                hold(icon.index);
                return;
            }
            // It would lead away from what the guide teaches.
            if (SceneRoot.Instance.activeScene is { isTaught: true })
                return;
            if (icon.characterId != PartyMember.Nobody)
                SceneRoot.Instance.OpenDetailedScene(icon.characterId, party.Refresh, isTournament: party.IsTournament);
            else
                party.Explain(icon.index);
        }
    }

    private static CharacterPartyIcon Place(UiKit ui, int place, int size, bool hasPieces)
    {
        var icon = ui.FrameIcon(size);
        var marks = hasPieces ? PieceMarks.Make(ui, size - 2 * BesidePieces) : null;
        var reachHeight = (marks?.Owner.Rect.Height ?? 0) + PieceGap;
        var reach = hasPieces ? ui.Node("reach", size, reachHeight).Add(new TouchArea()) : null;
        if (reach != null)
            UiKit.At(reach, .5f, 0, 0, -reachHeight / 2).Owner.SetParent(icon.Owner);
        var root = ui.Column(PieceGap, marks == null ? [icon] : [icon, marks]);
        return root.Add(
            new CharacterPartyIcon
            {
                index = place,
                unitIcon = icon,
                marks = marks,
                pieceReach = reach,
                pips = AbilityPips.Make(ui, icon),
                group = root.Add(new CanvasGroup()),
            }
        );
    }
}
