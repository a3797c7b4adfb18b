/*
 * Draws one side's party in a battle of two: the fighter, the helpers, the equipment, the power
 * figures and a ready sign. Make builds the parts once, and either Show fills them, one from the
 * player's own party and one from what a partner sent. Places count alike throughout: 0 is the
 * fighter and the helpers follow, which is why icons are so often taken as support.Prepend(main).
 * The own party's Show also remembers its last figures and helpers, so that the next change can
 * count up from them and light up new help. Sign works independently of both.
 */
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Equipment;
using Vortan.Game.Fighters;
using Vortan.Game.Party;
using Vortan.Game.Profile;
using Vortan.Peer.Link;

namespace Vortan.Game.Tandem;

/// <summary>A Tandem party: the fighter with equipment, and smaller the helpers.</summary>
public sealed class TandemTeamView : Component
{
    private const int Width = 1024,
        Height = 216,
        Large = 168,
        Small = 78,
        Piece = 48,
        Gap = 8;
    private const float CountTime = .25f;

    private static readonly Sprite readyPlate = Surfaces.Slat("tandem ready", 46, (Tint.LimeHigh, Tint.Lime)),
        waitingPlate = Surfaces.Slat("tandem waiting", 46, (0x3A2C70, 0x1C1242));

    public required FrameIcon main { get; init; }
    public required AbilityPips pips { get; init; }
    public required FrameIcon[] support { get; init; }
    public required FrameIcon[] equips { get; init; }
    public required Text nameText { get; init; }
    public required Cmn_TitlePlate titlePlate { get; init; }
    public required Text powerText { get; init; }
    public required Text bonusText { get; init; }
    public required Text abilityBonusText { get; init; }
    public required Image sign { get; init; }
    public required Text signWords { get; init; }
    public required AnimationContller ReadyAnimation { get; init; }
    public required Image crewMark { get; init; }

    /// <summary>Above the helpers, where they can be chosen: how strong they are, or that there are none yet.</summary>
    public required Text hint { get; init; }
    /// <summary>
    /// True when Make was given a press handler. Only then do the hint and the ability pips appear.
    /// </summary>
    private bool isEdited;

    /// <summary>What the sign says; null without one.</summary>
    private bool? isReady;
    /// <summary>
    /// Set only by the Show for the player's own party. OpenFighter and the hint in ShowNumbers
    /// read it, so it must be set before the numbers are drawn.
    /// </summary>
    private IReadOnlyList<PartyMember> members = [];
    /// <summary>
    /// The figures now on screen, even halfway through a count; the next count starts from here.
    /// </summary>
    private (int Fighter, int Support, float Link, float Ability) shown;

    /// <summary>Whose abilities reached the fighter before the last change.</summary>
    private (int Fighter, IReadOnlySet<int>? Owners) helped;
    private Routine? countUp;
    /// <summary>
    /// Repeats the last own Show, without isChange, so the figures stand at once on returning from
    /// a fighter's details.
    /// </summary>
    private Action? showAgain;

    /// <param name="press">The place that was touched; 0 is the one who goes.</param>
    public static TandemTeamView Make(UiKit ui, string look, Blend2 color, Action<int>? press = null)
    {
        // The long-press handlers below capture this variable before the view exists. The
        // assignment in the return statement fills it, and a touch can only come after that.
        TandemTeamView view = null!;
        var main = ui.FrameIcon(Large);
        FrameIcon[] support = [.. Enumerable.Range(0, DopFunction.SUPPORT_MEMBER_COUNT).Select(_ => ui.FrameIcon(Small))];
        // Without a press handler the icons take no touches at all, so neither a tap nor a long
        // press does anything.
        foreach (var (place, icon) in support.Prepend(main).Index())
            if (press == null)
                icon.button!.raycastField!.IsTouchTarget = false;
            else
            {
                icon.button!.onClick += () => press(place);
                icon.button.AddOnLongPressEvent(() => view.OpenFighter(place));
            }
        var name = ui.Label("", new TextStyle(42, 900) { Lean = .14f }, Tint.White, 340);
        var title = Cmn_TitlePlate.Make(ui, 232);
        var power = ui.Label("", new TextStyle(44, 900) { Lean = .16f }, Tint.LimeHigh, 180);
        var (bonus, ability) = (ui.Label("", Style.Caption, Tint.Gold, 340), ui.Label("", Style.Caption, Tint.Gold, 340));
        FrameIcon[] equips = [.. Enumerable.Range(0, PartyMember.Slots).Select(_ => ui.FrameIcon(Piece))];
        foreach (var icon in equips)
            icon.button!.raycastField!.IsTouchTarget = false;
        foreach (var text in new[] { name, power, bonus, ability })
            text.Overflow = Overflow.Fit;
        var words = ui.Label("", new TextStyle(26, 900), Tint.Ink, 200, Align.Center);
        words.Overflow = Overflow.Fit;
        var sign = ui.Surface(readyPlate, 226, 46, words);
        // Hidden to match isReady, which starts as null. Sign skips equal values, so a first
        // Sign(null) would not hide it.
        sign.Owner.Active = false;
        var crew = ui.Tag(Texts.Dop.CrewMate, Tint.Gold);
        var hint = ui.Label(Texts.Dop.TapForHelpers, Style.Caption, Tint.White, 5 * (Small + Gap), Align.Center);
        hint.Overflow = Overflow.Fit;
        var ground = ui.Surface(
            Surfaces.Side(look, color),
            Width,
            Height,
            UiKit.TopLeft(main, 26, 24),
            UiKit.TopLeft(name, 214, 0),
            UiKit.TopLeft(title, 214, 46),
            UiKit.TopLeft(power, 214, 88),
            UiKit.TopLeft(bonus, 214, 138),
            UiKit.TopLeft(ability, 214, 168)
        );
        // Each piece is 48 wide with half a gap after it, so the icons start at 402, 454, 506 and
        // so on.
        foreach (var (place, icon) in equips.Index())
            UiKit.TopLeft(icon, 402 + place * (Piece + Gap / 2), 90).SetParent(ground.Owner);
        // Five helpers to a row, 86 apart. Place 7 falls in column 2 of the second row, at 574 +
        // 172 = 746 across and 40 + 86 = 126 down.
        foreach (var (place, icon) in support.Index())
            UiKit.TopLeft(icon, 574 + place % 5 * (Small + Gap), 40 + place / 5 * (Small + Gap)).SetParent(ground.Owner);
        UiKit.TopLeft(hint, 574, 3).SetParent(ground.Owner);
        UiKit.TopLeft(sign, 784, -26).SetParent(ground.Owner);
        UiKit.TopLeft(crew, 26, -14).SetParent(ground.Owner);
        crew.Owner.Active = false;
        return view = ground.Owner.Add(
            new TandemTeamView
            {
                main = main,
                pips = AbilityPips.Make(ui, main),
                support = support,
                equips = equips,
                nameText = name,
                titlePlate = title,
                powerText = power,
                bonusText = bonus,
                abilityBonusText = ability,
                sign = sign,
                signWords = words,
                ReadyAnimation = ui.States(
                    sign.Owner,
                    ("cancel", Move.Scale(1, 1, 0)),
                    ("set", Move.Scale(1.4f, 1, .25f).With(Move.Fade(.2f, 1, .1f)))
                ),
                crewMark = crew,
                hint = hint,
                isEdited = press != null,
            }
        );
    }

    /// <summary>The player's own.</summary>
    /// <param name="isChange">The numbers count up, and the fighter lights up when a new ability helps.</param>
    public void Show(DopPlayerInfo party, int dopId, bool isChange = false)
    {
        // Stored first, because ShowNumbers looks here to choose the hint.
        members = party.Members;
        showAgain = () => Show(party, dopId);
        var (fighter, power) = (party.FighterAt(dopId), party.PowerAt(dopId));
        // Zip pairs members and icons by place and stops at the shorter list. Only the fighter
        // shows level and rank, taken as they are on this stage, so FighterAt must give a fighter
        // whenever the first place is filled.
        foreach (var (member, icon) in party.Members.Zip(support.Prepend(main)))
            if (member.IsEmpty)
                icon.ShowEmpty();
            else if (icon != main)
                icon.ShowFace(member.Fighter);
            else
                icon.ShowOwn(member.Fighter, fighter!.level, fighter.rank, attribute: fighter.character_attribute_id)
                    .Awakened(fighter.plentyRank);
        hint.Owner.Active = isEdited;
        var favours = StageFavour.OfTandem(dopId);
        ShowFavours(party.Members.Select(member => favours.Help(member.Fighter)));
        // A battle lists only pieces that have an effect in Tandem, without gaps. Here each slot shows its own.
        SEquipmentInfo[] worn = [.. party.Main.Pieces.Select(static id => PartyFighters.PieceOf(id)?.ToBattle() ?? default)];
        // Where a stage closes slots, the pieces move up.
        if (fighter?.equipment_count < PartyFighters.WearerOf(party.Main.Fighter).Slots)
            worn = [.. worn.Where(static piece => piece.equipmentId > 0)];
        // By now the index of a piece is the index of its icon, with a default entry for an empty
        // slot unless the stage closes slots.
        ShowWorn(fighter, worn);
        // One pip for each helper whose ability arrives and each piece in an open slot: two
        // helpers, and two pieces in three open slots, light four. Pieces beyond the open slots
        // are left out, and without a fighter none count.
        pips.Show(
            isEdited ? power.Helpers.Count + worn.Take(fighter?.equipment_count ?? 0).Count(static piece => piece.equipmentId > 0) : 0
        );
        // Earlier helpers are only comparable for the same fighter; after a swap null is passed
        // instead.
        if (isChange && AbilityPips.IsHelpedAnew(power.Helpers, helped.Fighter == party.Main.Fighter ? helped.Owners : null))
            AbilityPips.LightUp([pips]);
        // Must follow the comparison above, which would otherwise compare the new helpers with
        // themselves.
        helped = (party.Main.Fighter, power.Helpers);
        ShowWords($"{Player.common.name}", Player.common.titleItemId);
        // Kept before ShowNumbers overwrites shown.
        var (before, now) = (shown, (power.Power, power.Support, power.LinkBonus, power.Ability));
        // Two counts at once would write different figures into the same texts.
        Stop(countUp);
        // A change first redraws the old figures, from which the count sets out; otherwise the new
        // ones stand at once.
        ShowNumbers(isChange ? before : now);
        // Halfway from 1000 to 1200 shows 1100. The whole numbers go through double, since float
        // can't hold each integer above 16,777,216, and the cast drops fractions.
        if (isChange)
            countUp = Tween.Between(
                this,
                0,
                1,
                CountTime,
                share =>
                    ShowNumbers(
                        (
                            (int)double.Lerp(before.Fighter, now.Power, share),
                            (int)double.Lerp(before.Support, now.Support, share),
                            float.Lerp(before.Link, now.LinkBonus, share),
                            float.Lerp(before.Ability, now.Ability, share)
                        )
                    )
            );
    }

    /// <summary>Another player's. Their program doesn't send the levels of helpers.</summary>
    public void Show(PeerTeam team, int dopId, bool isCrewMate = false)
    {
        // The team must have at least its first member, whose data and equipment are read without
        // a check.
        crewMark.Owner.Active = isCrewMate;
        // The condition also assigns: icons beyond the team's size are hidden, where the player's
        // own party would show empty places. Helpers are drawn with level and rank 0, and the
        // empty Numbers text then covers those zeros.
        foreach (var (place, icon) in support.Prepend(main).Index())
            if (!(icon.Owner.Active = place < team.Members.Count))
                continue;
            else if (place == 0)
                icon.ShowOwn(team.Members[0].character_id, team.Members[0].level, team.Members[0].rank, team.Avatar)
                    .Awakened(team.Members[0].plentyRank);
            else
                icon.ShowOwn(team.Members[place].character_id, 0, 0, team.Avatar).Numbers("");
        hint.Owner.Active = false;
        var favours = StageFavour.OfTandem(dopId);
        // Judged by the elements that the partner sent, not by looking the fighter up in the
        // player's own data.
        ShowFavours(team.Members.Select(member => favours.Any(favour => favour.Suits(member.character_id, member.elementIds))));
        ShowWorn(team.Members[0], team.Members[0].equipments);
        ShowWords(team.Name, team.TitleItemId);
        // Written directly and not through ShowNumbers, so that shown and the hint stay with the
        // player's own party.
        powerText.Content = Numbers.Grouped(team.PartyPower);
        bonusText.Content = Words.Of(World, Texts.Dop.FromHome, Percent(team.LinkBonus));
        ShowAbilityBonus(team.AbilityBonus);
    }

    private void OpenFighter(int place)
    {
        // An empty place, or one beyond the list, opens nothing.
        if (members.ElementAtOrDefault(place) is { IsEmpty: false } member)
            SceneRoot.Instance.OpenDetailedScene(member.Fighter, showAgain);
    }

    /// <summary>Stamps "Ready" above the party. Null takes the sign away.</summary>
    public void Sign(bool? isReady)
    {
        // Without this, a repeated call with the same value would play the stamp again.
        if (this.isReady == isReady)
            return;
        this.isReady = isReady;
        sign.Owner.Active = isReady != null;
        // Null counts as not ready here; its plate and words are set too but stay hidden.
        var isSet = isReady == true;
        sign.Sprite = isSet ? readyPlate : waitingPlate;
        (signWords.Content, signWords.Color) = (
            Words.Of(World, isSet ? Texts.Dop.Ready : Texts.Dop.NotReady),
            Style.Color(isSet ? Tint.Ink : Tint.Mist)
        );
        ReadyAnimation.Play(isSet ? "set" : "cancel");
    }

    /// <summary>Marks the fighters who are stronger on this stage.</summary>
    private void ShowFavours(IEnumerable<bool> areStronger)
    {
        // The flags must come in the order of the places, fighter first. Weaker ones get an empty
        // label, which wipes a mark left from another stage.
        foreach (var (isStronger, icon) in areStronger.Zip(support.Prepend(main)))
            icon.Label(
                !isStronger ? ""
                    : icon == main ? Words.Of(World, Texts.Dop.StrongHere)
                    : "★",
                Tint.Gold
            );
    }

    /// <summary>
    /// Expects pieces by slot, with an id of 0 for an empty one.
    /// </summary>
    private void ShowWorn(CharacterMasterProxy? fighter, IReadOnlyList<SEquipmentInfo> pieces)
    {
        // With two open slots the first two icons are shown and the others hidden; without a
        // fighter all are hidden. An open slot with no piece, or with one that the tables don't
        // know, is drawn empty.
        foreach (var (place, icon) in equips.Index())
            if (!(icon.Owner.Active = place < (fighter?.equipment_count ?? 0)))
                continue;
            else if (
                pieces.ElementAtOrDefault(place) is { equipmentId: > 0 } worn
                && Master.item_equipment.GetData(worn.equipmentId) is { } kind
            )
            {
                // Pieces that do nothing in this mode stay visible but pale.
                var hasNoEffect = EquipmentModes.CheckNoEffectEquip(Master, kind.item_id, BattleMode.Dop);
                icon.ShowKind(kind).Numbers("", EquipWords.RankBadge(World, PartyBase.RankOf(worn))).Pale(hasNoEffect);
            }
            else
                icon.ShowEmpty();
    }

    /// <summary>How strong the fighter is, how strong the helpers are, what they add, and what abilities add.</summary>
    private void ShowNumbers((int Fighter, int Support, float Link, float Ability) now)
    {
        // Recorded at each step of a count, so that a change in the middle goes on from what is
        // seen.
        shown = now;
        powerText.Content = Numbers.Grouped(now.Fighter);
        // Skips the fighter. All is also true for an empty list, so a missing party gets the
        // invitation as well.
        hint.Content = members.Skip(1).All(static member => member.IsEmpty)
            ? Words.Of(World, Texts.Dop.TapForHelpers)
            : Words.Of(World, Texts.Dop.HelpersPower, Numbers.Grouped(now.Support));
        bonusText.Content = Words.Of(World, Texts.Dop.FromHome, Percent(now.Link));
        ShowAbilityBonus(now.Ability);
    }

    private void ShowAbilityBonus(float percent) => abilityBonusText.Content = Words.Of(World, Texts.Dop.FromGear, Percent(percent));

    private void ShowWords(string name, int title)
    {
        nameText.Content = name;
        titlePlate.Setup(title);
    }

    /// <summary>
    /// The invariant culture keeps a point as the decimal sign on every device: 7.5 gives "7.50".
    /// No percent sign is added here.
    /// </summary>
    private static string Percent(float value) => value.ToString("F2", System.Globalization.CultureInfo.InvariantCulture);
}
