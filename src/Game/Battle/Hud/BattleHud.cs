/*
 * Puts the display of a battle together and decides in each frame which parts of it are seen.
 * Build creates the touch area, the frame with its groups, the contests and the announcements, and
 * connects them with the battle's events. OnUpdate turns the one VisibleKind from Wanted into
 * groups and gives the same groups to the frame and to the hands, so that hidden parts don't
 * answer to keys. Announcements run beside this on two lines of text, each with its own animator.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Battle.Tutorial;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Contests;
using Vortan.Game.Battle.Sounds;
using Vortan.Game.Battle.Together;

namespace Vortan.Game.Battle;

/// <summary>The display of a battle.</summary>
public sealed class BattleHud : Component
{
    /// <summary>
    /// Leaves 60 free on each side of an announcement's node, which is 1080 wide.
    /// </summary>
    private const float WidestCall = 960,
        DefaultPlaybackTime = 3;

    /// <summary>Where announcements stand, as shares of the picture's height. Results don't cover the winner's face, nor announcements of a Finisher its cards.</summary>
    private const float BelowFaces = .36f,
        AboveHeads = .72f;

    private readonly BattleRing ring;
    private readonly HudFrame frame;
    private FighterPlate[] plates = [];
    private PartnerPlate? partner;
    /// <summary>
    /// Filled in by Build, like the plates and the partner, because some parts need the finished
    /// hud object for their own building.
    /// </summary>
    private FinisherButton finisher = null!;
    private (Text Word, Animator Pop) lowCall,
        highCall;

    /// <summary>Which gauge stays visible in a Finisher after the choice of cards.</summary>
    private VisibleKind rushKind;

    private BattleHud(BattleRing ring, HudFrame frame) => (this.ring, this.frame) = (ring, frame);

    public required BattleHands Hands { get; init; }
    public Happenings Happenings { get; private set; } = null!;
    public required CanvasGroup PopUps { get; init; }

    /// <summary>The display with contests and announcements.</summary>
    public required CanvasGroup Everything { get; init; }
    public RushDamage RushDamage { get; private set; } = null!;
    public event Action? PauseAsked;
    public ButtonExpansion Pause { get; private set; } = null!;

    /// <summary>Elements that lessons can highlight.</summary>
    public Dictionary<HighlightFlag, SceneObject> Parts { get; } = [];

    /// <summary>Parts that this battle doesn't have.</summary>
    public HudGroup Disabled { get; set; }
    public required Func<ArtsType, SceneObject?> PlaceOf { get; init; }

    /// <summary>False hides the whole display, for introductions and close-ups.</summary>
    public bool IsShown { get; set; }

    public static BattleHud Build(UiKit ui, SceneObject parent, BattleRing ring, Func<FighterSheet, BattleCast> castOf)
    {
        var battle = ring.Battle;
        var player = ring.Battle.playerTeam;
        var enemy = ring.Battle.enemyTeam;
        var root = ui.Node("hud", 0, 0);
        root.SetParent(parent);
        root.Rect.Stretch();
        // Added to the root before the display, so the buttons lie above it and only touches on
        // free space reach the hands.
        var touch = ui.Node("hands").Add(new TouchArea());
        touch.Owner.SetParent(root);
        touch.Owner.Rect.Stretch();
        var hands = touch.Owner.Add(new BattleHands { Controller = new LocalPlayerController(player), Team = player });

        var display = ui.Node("display", 0, 0);
        display.SetParent(root);
        display.Rect.Stretch();
        var frame = display.Add(new HudFrame(ui, display));
        var sleeves = root.Add(new CardSleeves(battle));
        // The cast is looked up at each call, not once, because activeChara changes during the
        // battle.
        var arts = ArtsPanel.Build(ui, player, ring.HudSounds, () => castOf(player.activeChara.charaMaster), sleeves, hands.PlayCard);
        var popUps = ui.Node("pop-ups", 0, 0);
        popUps.Rect.Stretch();
        var hud = new BattleHud(ring, frame)
        {
            Hands = hands,
            PlaceOf = arts.PlaceOf,
            PopUps = popUps.Add(new CanvasGroup { BlocksTouches = false }),
            Everything = root.Add(new CanvasGroup()),
        };
        frame.Band(HudGroup.Health | HudGroup.Clock, BattleLooks.Shade, isAbove: true, 330);
        frame.Band(HudGroup.Hand, BattleLooks.Ground, isAbove: false, 620);

        var plate = FighterPlate.Build(ui, player, castOf, isRight: false, hands.Change);
        frame.Head(HudGroup.OwnHealth, plate, 24, 30);
        // No handler here: the player can't change the opponent's fighters.
        var opponent = FighterPlate.Build(ui, enemy, castOf, isRight: true, null);
        frame.Head(HudGroup.OpponentsHealth, opponent, 608, 30);
        hud.plates = [plate, opponent];
        var form = FormTimer.Build(ui, player);
        frame.Foot(HudGroup.OwnHealth, form, 0, 0);
        form.Add(new HudCharacterPosition(ring, player, form.Add(new CanvasGroup { BlocksTouches = false })) { offsetY = -50 });
        frame.Head(HudGroup.Clock, BattleClock.Build(ui, battle), 468, 30);
        var pause = ui.IconButton(
            battle.battleSetting.mode switch
            {
                Mode.Online => "menu",
                Mode.Trial => "close",
                _ => "pause",
            },
            size: 76
        );
        // PauseAsked is read at the click, so handlers can be added after Build, and a click
        // without any does nothing.
        pause.onClick += () => hud.PauseAsked?.Invoke();
        hud.Pause = pause;
        frame.Head(HudGroup.Clock, pause, 502, 160);
        // Asks for the same group that the button stands in, so the key works only while that
        // group is shown.
        var auto = AutoButton.Build(ui, player, () => hands.WasPressed(BattleHands.Auto, HudGroup.Clock));
        frame.Head(HudGroup.Clock, auto, 445, 256);

        var wind = WindAnnounce.Build(ui, player);
        frame.Head(HudGroup.OwnHealth, wind, 20, 470);
        // In Tandem they stand below the partner and the links.
        var (left, right) = ring.Battle.IsDopMode ? (560, 560) : (312, 312);
        frame.Head(HudGroup.Counts, HitCount.Build(ui, enemy), 30, left);
        // Ends at 1050, as far from the right edge of a picture 1080 wide as the other count
        // begins from the left.
        frame.Head(HudGroup.Counts, HitCount.Build(ui, player), 1050 - HitCount.Width, right);

        var finisher = hud.finisher = FinisherButton.Build(ui, player, ring.HudSounds, hands.Finish);
        // Turns a point of a 1080 by 1920 picture into an offset from the middle of its lower
        // edge: 112 - 540 = -428 and 1920 - 1322 = 598. The ability button mirrors this at 428.
        frame.Foot(HudGroup.Finisher, finisher, 112 - 540, 1920 - 1322);
        var ability = AbilityButton.Build(ui, player, ring.HudSounds, hands.UseAbility);
        frame.Foot(HudGroup.Hand, ability, 540 - 112, 1920 - 1322);
        frame.Foot(HudGroup.Hand, arts, 0, 260);
        hud.Parts[HighlightFlag.RisingRushButton] = finisher.Owner;
        hud.Parts[HighlightFlag.RisingRushGauge] = finisher.Flags;
        hud.Parts[HighlightFlag.MainCharacter] = ability.Owner;
        hud.Parts[HighlightFlag.EnergyGauge] = arts.Energy;
        hud.Parts[HighlightFlag.VanishingGauge] = arts.Evade;
        hud.Parts[HighlightFlag.AttributeAdvantage] = wind;
        hud.Parts[HighlightFlag.HealthGauge] = plate.Bar;
        hud.Parts[HighlightFlag.MainCharacterBuffIcon] = plate.Icons;
        // Slots 0 to 3 become the flags 1, 2, 4 and 8, so the lowest bits of HighlightFlag have to
        // be the cards in the order of the hand. The count must not exceed the cards that
        // ArtsPanel holds, or CardAt fails.
        for (var slot = 0; slot < Constants.ArtsCardHandCount; slot++)
            hud.Parts[(HighlightFlag)(1 << slot)] = arts.CardAt(slot);
        // The first face is the bottom one, and the next is the top one.
        foreach (var (i, face) in plate.Faces.Index())
            hud.Parts[i == 0 ? HighlightFlag.SubCharacterBottom : HighlightFlag.SubCharacterTop] = face;
        // Stays null without a second team on the player's side; later uses have to allow for
        // that.
        hud.partner =
            battle.playerSubTeam == null
                ? null
                : TogetherHud.Build(ui, ring, hud, frame, root, [finisher.Owner, ability.Owner, arts.Owner, auto.Owner], castOf, sleeves);
        if (battle.link != null)
            LineSign.Build(ui, root, battle);
        AttackAlert.Build(ui, popUps, ring);
        ClashGauge.Build(ui, root, hud, ring, castOf);
        CardDuel.Build(ui, root, ring, sleeves, castOf);
        CardAnswer.Build(ui, root, ring, sleeves, castOf);
        hud.RushDamage = RushDamage.Build(ui, root, ring);
        var rush = battle.comboModeManager;
        // The gauge that stays is that of the side being hit: the enemy's if the player's group
        // attacks, the player's if the enemy is facing the player, otherwise the partner's. The
        // choice holds until the display is reverted or the combo ends, whichever comes first.
        rush.onStartInputTimer += () =>
            hud.rushKind =
                rush.isPlayerOffenseGroup ? VisibleKind.RisingRush_EnemyGaugeShow
                : enemy.OpponentTeam == player ? VisibleKind.RisingRush_PlayerGaugeShow
                : VisibleKind.RisingRush_BuddyGaugeShow;
        rush.onRevertHud += () => hud.rushKind = VisibleKind.Show;
        rush.onDeactivateComboMode += (_, _) => hud.rushKind = VisibleKind.Show;
        // Joined to the root only now, behind the contests in order, so pop-ups lie above them. As
        // they aren't part of the display, the frame's groups don't hide them; OnUpdate sets their
        // alpha instead.
        popUps.SetParent(root);
        hud.Happenings = new Happenings(ui, popUps, ring, plate, opponent, hud.partner);
        var style = new TextStyle(150, 900)
        {
            Lean = .2f,
            Spacing = -.01f,
            Outline = 14,
        };
        (hud.lowCall, hud.highCall) = (Call(BelowFaces), Call(AboveHeads));
        // "DOWN!" stands there for seconds, in which the winds and pop-ups have to be readable.
        hud.highCall.Pop.Owner.SiblingIndex = display.SiblingIndex;
        // "Show touches" is an option for menus and fights alike.
        if (Saved.common.screen.isTapEffectView_ && ring.Setting.mode is not (Mode.ArtsPreview or Mode.BattlePreview))
            BattleTapEffect.Build(ui, hands).SetParent(root);
        // Added last, when the fields that OnUpdate reads are filled.
        return root.Add(hud);

        (Text, Animator) Call(float height)
        {
            var word = ui.Label("", style, Tint.LimeHigh, WidestCall, Align.Center, 240);
            word.Overflow = Overflow.Fit;
            var announce = ui.Node("announce", 1080, 240, word);
            // Invisible until the first announcement: the animation's fades raise and lower this
            // alpha, and StopAnnounce clears it.
            announce.Add(new CanvasGroup { Alpha = 0 });
            announce.SetParent(root);
            UiKit.At(announce, .5f, height);
            return (word, announce.Add(new Animator()));
        }
    }

    /// <param name="seconds">0 for the usual time.</param>
    public void Announce(string text, uint color = Tint.LimeHigh, float seconds = 0, bool isAbove = false)
    {
        // Each line holds one announcement. A new one on the same line takes the place of the old
        // one, while the other line goes on.
        var (word, pop) = isAbove ? highCall : lowCall;
        (word.Content, word.Color) = (text, Color.Hex(color));
        // Built anew for each call, because the hold depends on the seconds. The .34 are the .16
        // of the entrance, in which fade and scale run together, and the .18 of the exit: the
        // usual 3 seconds hold for 2.66. Times under .34 give a hold of 0, so the whole still
        // takes .34.
        pop.AddState(
                "show",
                Move.Fade(0, 1, .06f)
                    .With(Move.Scale(1.12f, 1, .16f, Eases.OutCubic))
                    .Then(Move.Hold(Math.Max(0, (seconds > 0 ? seconds : DefaultPlaybackTime) - .34f)))
                    .Then(Move.Fade(1, 0, .18f))
            )
            .Play("show");
    }

    /// <param name="isBad">The news is bad for the player.</param>
    public void Announce(BattleAnnounce.Type type, float seconds = 0, bool isBad = false)
    {
        // Only announcements by type are checked like this; the overload that takes a text shows
        // it in any case. Returning here also skips the sounds.
        if (ring.Battle.isRestoring || !type.IsPlayable(ring.Setting.mode))
            return;
        var call = Announcement.Of(type);
        // Both sides can lose a fighter at once, so the opponent's loss has another place than the player's.
        var isAbove =
            type is >= BattleAnnounce.Type.RisingRushCutIn and <= BattleAnnounce.Type.RisingRushKO or BattleAnnounce.Type.DownOpponent;
        Announce(Words.Of(World, call.Words), isBad ? Tint.Coral : call.Color, seconds, isAbove);
        foreach (var cue in call.Cues)
            ring.HudSounds.PlayCommonHudSound(cue);
    }

    public void StopAnnounce()
    {
        foreach (var (word, pop) in (ReadOnlySpan<(Text, Animator)>)[lowCall, highCall])
        {
            // The animation is stopped first, so that it doesn't write over the alpha set next.
            pop.StopState();
            pop.Get<CanvasGroup>()!.Alpha = 0;
        }
        // Other cues play on to their end; only this one is cut off.
        ring.HudSounds.StopCommonHudSoundByCue(CommonHudCue.AnnounceUltimateShowdown);
    }

    /// <summary>The title stays until the next screen.</summary>
    public void AnnounceResult(Result result)
    {
        // An hour in seconds, since an announcement has no way to stay without a limit.
        const float stays = 3600;
        Announce(
            result switch
            {
                Result.Win => BattleAnnounce.Type.Win,
                Result.Lose or Result.Unjust or Result.Surrendered => BattleAnnounce.Type.Lose,
                _ => BattleAnnounce.Type.Draw,
            },
            stays
        );
        // Relies on the three result types going to the low line. It has to come after Announce,
        // which sets the colour that the shadow is mixed from: 35 percent of it remain, the rest
        // is black.
        var word = lowCall.Word;
        word.Owner.Add(new FillingShadow { effectColor = Color.Lerp(word.Color, Color.Black, .65f), effectDistance = new(0, -10) });
    }

    protected override void OnUpdate()
    {
        var shown = IsShown ? HudFrame.GroupsOf(Wanted()) : HudGroup.None;
        // Both get the same value, so what is seen and what keys can reach don't drift apart.
        frame.Shown = Hands.Shown = shown & ~Disabled;
        // They bring news also while an action hides everything else.
        PopUps.Alpha = IsShown ? 1 : 0;
        // Compared before Disabled is taken away, so a battle that lacks some parts can still show
        // the marks. Whenever Wanted leaves out a group, they go.
        foreach (var plate in plates)
            plate.AreMarksVisible = shown == HudGroup.All;
        partner?.AreMarksVisible = shown == HudGroup.All;
    }

    /// <summary>Contests and great attacks hide all but the parts that show their progress.</summary>
    private VisibleKind Wanted()
    {
        var battle = ring.Battle;
        // Comes before all other wishes: neither a gauge of a Finisher nor an invitation to join
        // one is shown in these cases.
        if (battle.dokabakiManager.isHudHidden || battle.currentFlowRole >= FlowRole.Finish)
            return VisibleKind.Hide;
        // Without such an attack the left side is null, which doesn't equal the player's team, so
        // the usual kind applies.
        var isHolding = battle.sequenceManager.currentDopDokabakiInfo?.holder.team == battle.playerTeam;
        var kind = isHolding ? VisibleKind.DopDokabaki : VisibleKind.Show;
        // Only a wish to hide everything is softened below; a wish that already leaves some parts
        // visible is kept as it is.
        var wish = ring.HudWish;
        // The player can still join the partner's Finisher.
        if (wish == VisibleKind.Hide && finisher.IsCanPlayUltraRisingRush)
            wish = VisibleKind.RisingRush_CutIn_SubPlayer_Out;
        // The largest value wins, so the order of VisibleKind is its priority, and a new kind has
        // to be placed with that in mind. As kind is at least Show here or DopDokabaki, a rushKind
        // of Show doesn't override anything.
        return (VisibleKind)Math.Max((int)kind, Math.Max((int)rushKind, (int)wish));
    }
}
