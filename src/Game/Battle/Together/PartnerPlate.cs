/*
 * Draws the partner's state and lets the player cover the partner by touch or key. Build makes the
 * plate object first, fills its fields with the elements and only then adds it to the scene. From
 * there OnUpdate polls both teams: the partner's status feeds the portrait, pennants, cards and
 * effect counts, while the own team's cool times feed the rest shown over the portrait. Most
 * animations start on a change, so the fields keep the values of the last frame. Within OnUpdate
 * the order counts, since help cards go before fight cards and the effect counts depend on whether
 * the call is visible.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle.Together;

/// <summary>
/// The partner's fighter: health, effects, the card that it plays, and the pennants for a Finisher. While it is being struck, a press covers it.
/// </summary>
public sealed class PartnerPlate : Component
{
    private const int Face = 92;

    /// <summary>Seconds for which a taunt or a cheer shows as a card.</summary>
    private const float HelpStays = 1;

    /// <summary>The partner plays no card while a Finisher runs.</summary>
    private static readonly ulong finisher =
        ConditionFlag.Bit(Condition.RisingRushLaunchAttack)
        | ConditionFlag.Bit(Condition.RisingRushSucceeded)
        | ConditionFlag.Bit(Condition.RisingRushFinishAttack)
        | ConditionFlag.Bit(Condition.RisingRushFinishAttackFailed)
        | ConditionFlag.Bit(Condition.RisingRushFinishBonusAttack)
        | ConditionFlag.Bit(Condition.RisingRushMainAttack);

    /// <summary>
    /// If both begin in the same frame, the later entry decides the card.
    /// </summary>
    private static readonly DopAction[] helps = [DopAction.Provocation, DopAction.Cheering];

    private readonly TeamManager own,
        partner;
    private readonly BattleHands hands;
    private readonly Func<FighterSheet, BattleCast> castOf;
    private readonly CardSleeves sleeves;
    /// <summary>
    /// Set by Build before the plate joins the scene. OnUpdate uses them without a check, so a new
    /// element must be assigned there, too.
    /// </summary>
    private Image portrait = null!,
        card = null!,
        alert = null!,
        rest = null!;
    private Text pennants = null!,
        wait = null!,
        call = null!;
    private Animator playing = null!,
        deciding = null!,
        waving = null!;
    private WaitingMark mark = null!;
    private ButtonExpansion touch = null!;
    private readonly (Image Sign, Text Count, bool IsGood)[] marks = new (Image, Text, bool)[2];
    /// <summary>
    /// The partner's cool times from the last frame, indexed by DopAction. Only the entries for
    /// helps are kept up to date.
    /// </summary>
    private readonly float[] rests = new float[(int)DopAction._Num];
    /// <summary>
    /// The kind of card or the name of the help on display; empty when no card is out.
    /// </summary>
    private string shownCard = "";
    private int shownForm;
    /// <summary>
    /// Moves the displayed cool time of Cover from its last value to the current one.
    /// </summary>
    private Interpolator resting;
    /// <summary>
    /// In this order: seconds left for a help card, then the own team's last cool times of Cheering
    /// and of Cover.
    /// </summary>
    private float helping,
        cheered,
        covered;
    private bool wasChosen,
        isReady;

    private PartnerPlate(
        TeamManager own,
        TeamManager partner,
        BattleHands hands,
        Func<FighterSheet, BattleCast> castOf,
        CardSleeves sleeves
    ) => (this.own, this.partner, this.hands, this.castOf, this.sleeves) = (own, partner, hands, castOf, sleeves);

    public static PartnerPlate Build(
        UiKit ui,
        TeamManager own,
        TeamManager partner,
        BattleHands hands,
        Func<FighterSheet, BattleCast> castOf,
        CardSleeves sleeves
    )
    {
        var plate = new PartnerPlate(own, partner, hands, castOf, sleeves);
        var cast = castOf(partner.teamInfo.battleCharacters[0]);
        var root = ui.Node("partner", 380, 104);
        void Put(Element element, float x, float y)
        {
            UiKit.TopLeft(element, x, y);
            element.Object.SetParent(root);
        }

        plate.alert = ui.Surface(TogetherLooks.Alert, 380, 112);
        Put(plate.alert, -4, -4);
        Put(plate.portrait = ui.Picture(BattleLooks.Portrait(cast, Face), Face, Face), 0, 4);
        // A player with no name, or an empty one, is called after the first fighter.
        var player = partner.teamInfo.name is { Length: > 0 } known ? known : cast.Name;
        var name = ui.Label(player, new TextStyle(26, 900) { Lean = .14f, Outline = 4 }, width: 190);
        name.Overflow = Overflow.Fit;
        Put(name, Face + 10, 0);
        Put(HealthBar.Build(ui, partner, 216, 30, isMirrored: false), Face + 2, 34);
        Put(ui.Icon("burst", 30, Tint.Gold, Tint.White), Face + 10, 68);
        Put(plate.pennants = ui.Label("", new TextStyle(26, 900) { Lean = .1f, Outline = 4 }, width: 70), Face + 44, 68);
        plate.waving = TogetherLooks.Beat(plate.pennants);
        for (var i = 0; i < plate.marks.Length; i++)
        {
            // Good effects stand at 194 and bad ones 58 further right, each with its number 26
            // beside the sign.
            var (isGood, x) = (i == 0, Face + 102 + i * 58);
            var (sign, count) = (
                ui.Picture(BattleLooks.Wind(isGood ? 1 : -1), 26, 26),
                ui.Label("", new TextStyle(26, 900) { Lean = .1f, Outline = 4 }, isGood ? 0x0087FFu : 0xFF3636u, 30)
            );
            Put(sign, x, 70);
            Put(count, x + 26, 68);
            plate.marks[i] = (sign, count, isGood);
        }
        Put(plate.card = ui.Picture(BattleLooks.Card("strike", 50, 62), 50, 62), Face + 224, 28);
        // Starts unseen; "draw" fades the card in and "emit" fades it out.
        plate.card.Owner.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        plate.playing = plate.card.Owner.Add(new Animator());
        plate.playing.AddState("draw", Move.Fade(0, 1, .1f).With(Move.Scale(1.8f, 1, .2f, Eases.OutBack)));
        plate.playing.AddState("emit", Move.Fade(1, 0, .2f).With(Move.Slide(default, new(0, 40), .2f)));
        var changing = FighterPlate.Changing(plate.portrait);
        plate.deciding = plate.alert.Owner.Add(new Animator());
        plate.deciding.AddState("decide", Move.Scale(1.15f, 1, .25f, Eases.OutCubic));
        plate.mark = WaitingMark.Build(ui, plate.portrait.Owner);
        partner.onChangeActiveChara += (_, _, type) => changing.Play(type == ChangeType.FormChange ? "transform" : "change");
        plate.rest = UiKit.At(ui.Picture(TogetherLooks.Rest, Face, Face), .5f, .5f);
        (plate.rest.Type, plate.rest.FillMethod) = (ImageType.Filled, FillMethod.Radial360);
        plate.rest.Owner.SetParent(plate.portrait.Owner);
        plate.wait = UiKit.At(ui.Label("", new TextStyle(46, 900) { Outline = 6 }, width: Face, align: Align.Center), .5f, .5f);
        plate.wait.Owner.SetParent(plate.portrait.Owner);
        plate.call = ui.Label(Texts.Btl.CoverHim, new TextStyle(34, 900) { Lean = .16f, Outline = 6 }, Tint.White, 200, Align.Center);
        Put(plate.call, Face + 10, 64);

        Put(KeyCap.Build(ui, BattleHands.Cover), Face - 36, 60);
        plate.touch = ui.Pressable(plate.alert);
        plate.touch.onClick += () =>
        {
            // The surface also takes touches while a cover is reserved, even if the partner is no
            // longer being struck, so the condition is checked again here.
            if (plate.IsCalling)
                own.ReserveDop(DopAction.Cover);
        };
        return root.Add(plate);
    }

    /// <summary>The partner is being struck, and the own fighter can still help. Lessons teach the cover before a blow lands.</summary>
    private bool IsCalling =>
        !own.IsActiveCharaOut
        && !partner.battle.comboModeManager.isActive
        && (
            partner.status.currentConditionFlag.Has(Condition.Damage)
            || partner.battle.battleSetting.mode == Mode.DopTutorial && own.CanReserveDop(DopAction.Cover)
        );

    /// <summary>Marks are only visible with the whole display, as on waiting fighters.</summary>
    public bool AreMarksVisible
    {
        set => mark.IsVisible = value;
    }

    /// <summary>An effect has touched the partner's fighter.</summary>
    public void Mark(WaitingMark.Kind kind)
    {
        // While the partner's fighter is out, effects leave no mark.
        if (!partner.IsActiveCharaOut)
            mark.Add(kind);
    }

    protected override void OnUpdate()
    {
        // The key goes through the same click as a touch, so both obey one condition.
        if (IsCalling && hands.WasPressed(BattleHands.Cover, HudGroup.PartnersHealth))
            touch.Click();
        var status = partner.status.activeCharaVarStatusRef;
        portrait.Color = status.isDead ? Color.Hex(0x6A6488) : Color.White;
        // One bit stands for one pennant: flags of binary 101 give 2.
        var balls = BitOperations.PopCount((uint)partner.status.varTeamStatus.risingRushBallFlag);
        pennants.Content = Counts.Of(balls);
        // The time until the player can cover the partner again.
        var (cool, most) = own.status.varDopTeamStatus!.coolTimes[(int)DopAction.Cover];
        var isResting = !own.IsActiveCharaOut && cool > 0 && !partner.battle.comboModeManager.isActive;
        // Rounded up past the whole number, so 3.2 shows 4 and .4 shows 1, and 0 never appears
        // while a rest is still running.
        wait.Content = isResting ? $"{(int)cool + 1}" : "";
        // A falling time glides and a rising one jumps at once. The right side is evaluated first,
        // so the glide starts from the old value of covered.
        if (cool != covered)
            (resting, covered) = (new(covered, cool, cool < covered ? HelpButton.Glides : 0), cool);
        var left = resting.Update(World.Clock.Delta);
        rest.FillAmount = isResting ? left / most : 0;
        // Runs only when the set becomes complete or incomplete; calling Play in each frame would
        // keep starting the beat again.
        if (isReady != (balls == VarTeamStatus.RisingRushBallNum))
        {
            isReady = !isReady;
            pennants.Color = Color.Hex(isReady ? Tint.GoldHigh : Tint.White);
            waving.Play(isReady ? "beat" : "rest");
        }
        // Painting the portrait is limited to a change of form. Build has already painted the
        // first one.
        if (shownForm != partner.activeCharaFormIndex)
        {
            shownForm = partner.activeCharaFormIndex;
            portrait.Sprite = BattleLooks.Portrait(castOf(partner.activeChara.charaMaster), Face);
        }
        ShowHelp();
        // A help card keeps its place until its second is over. Its name, such as "Cheering", then
        // differs from the kind that ShowCard finds, so the next call replaces it or fades it out.
        if (helping <= 0)
            ShowCard(partner.status.currentConditionFlag);

        var isChosen = own.IsDopReserved(DopAction.Cover);
        // The cover has been used or cancelled.
        if (wasChosen && !isChosen)
            deciding.Play("decide");
        wasChosen = isChosen;
        var cheering = own.status.varDopTeamStatus.coolTimes[(int)DopAction.Cheering].Time;
        // A cool time only grows when the action has just been used, so a rise means that the own
        // player has cheered.
        if (cheering > cheered)
            mark.Add(WaitingMark.Kind.SupportBuff);
        cheered = cheering;
        // Swings between .4 and 1 about twice a second. The remainder keeps the number small, as a
        // float would lose the fine steps of a long running clock.
        var pulse = .7f + .3f * MathF.Sin((float)(World.Clock.Time % 100) * 12);
        // A reserved cover shows steady lime, even while the call would pulse.
        alert.Color =
            isChosen ? Color.Hex(Tint.Lime)
            : IsCalling ? Color.White.WithAlpha(pulse)
            : Color.Clear;
        // Must be set before ShowMarks, which hides the effect counts while the call takes up
        // their space.
        alert.IsTouchTarget = call.Enabled = isChosen || IsCalling;
        pennants.Enabled = !call.Enabled;
        ShowMarks(status.statusIcons);
    }

    /// <summary>The numbers of good and bad effects.</summary>
    private void ShowMarks(List<SStatusIcon> icons)
    {
        foreach (var (sign, count, isGood) in marks)
        {
            var number = 0;
            foreach (var icon in icons)
                if (icon.isGood == isGood)
                    number++;
            sign.Enabled = count.Enabled = number > 0 && !call.Enabled;
            if (sign.Enabled)
                count.Content = Counts.Of(number);
        }
    }

    /// <summary>A taunt and a cheer show as cards, too.</summary>
    private void ShowHelp()
    {
        helping -= World.Clock.Delta;
        foreach (var help in helps)
        {
            var (before, now) = (rests[(int)help], partner.status.varDopTeamStatus!.coolTimes[(int)help].Time);
            rests[(int)help] = now;
            // The time rises only in the frame where the help is used; while it runs down or
            // stands still, nothing is drawn.
            if (now <= before)
                continue;
            (helping, shownCard) = (HelpStays, help.ToString());
            playing.Play("draw");
            card.Sprite = Surfaces.Icon(help == DopAction.Cheering ? "heart" : "duel", 50, Tint.White, Tint.Coral);
        }
    }

    private void ShowCard(ConditionFlag now)
    {
        // The Finisher flags are tested first, so they hide the card even if an Arts flag is set
        // as well. An ultimate takes its card from the active fighter's own data.
        var type =
            now.HasAny(finisher) ? ArtsType._Invalid
            : now.Has(Condition.ArtsStrike) ? ArtsType.Strike
            : now.Has(Condition.ArtsShot) ? ArtsType.Shot
            : now.Has(Condition.ArtsExtra) ? ArtsType.Extra
            : now.Has(Condition.ArtsSpecial) ? ArtsType.Special
            : now.Has(Condition.ArtsUltimate) ? partner.activeChara.charaMaster.ultimateCard
            : ArtsType._Invalid;
        var kind = type == ArtsType._Invalid ? "" : BattleLooks.NameOf(type);
        // Two cards of one kind without a gap between them count as one, and the second isn't
        // drawn again.
        if (kind == shownCard)
            return;
        shownCard = kind;
        playing.Play(kind == "" ? "emit" : "draw");
        // When the card leaves, its old picture stays, so that "emit" has something to fade.
        if (kind != "")
            card.Sprite = BattleLooks.Card(kind, 50, 62, sleeves.Of(partner, type));
    }
}
