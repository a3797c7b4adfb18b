/*
 * Builds the display of a fight and keeps it up to date. Build creates the nodes, joins buttons to
 * callbacks and returns the finished component; OnUpdate then fades the display each frame. What
 * hangs under display fades with it, while what hangs straight on root, such as damage numbers and
 * announced words, is not touched by that alpha. IsShown starts as false, so the display stays
 * dark until somebody sets it. Automatic play is kept in the inputSource of the player's team, and
 * the look of the auto button is derived from it.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Contests;
using Vortan.Game.Battle.Sounds;
using Vortan.Game.Battle.Together;

namespace Vortan.Game.Battle;

/// <summary>Parts of the display that can be explained one by one.</summary>
public enum HudPart { Fighters, Finisher, Ability, Cards, Energy, Evade, Partner, Heat, Taunt }

/// <summary>All that a player reads and touches while a fight is on.</summary>
public sealed class BattleHud : Component
{
    /// <summary>Between two parts of a great attack nothing flickers up. Seconds.</summary>
    private const float AfterShow = .2f;

    private readonly BattleRing ring;
    private readonly SceneObject display;
    private Text word = null!, autoWord = null!;
    private Animator wordPop = null!;
    private Image autoFace = null!;
    /// <summary>
    /// Starts far above AfterShow, so that a fight which opens without a great attack need not wait
    /// before its display fades in.
    /// </summary>
    private float sinceShow = 99;

    /// <summary>
    /// Leaves word, autoWord, wordPop, autoFace and Happenings unset; Build must fill them before
    /// the component is added to root and gets its updates.
    /// </summary>
    private BattleHud(BattleRing ring, SceneObject display) => (this.ring, this.display) = (ring, display);

    public required BattleHands Hands { get; init; }
    public Happenings Happenings { get; private set; } = null!;
    public event Action? PauseAsked;
    /// <summary>Where things are, for whoever explains them.</summary>
    public Dictionary<HudPart, SceneObject> Parts { get; } = [];

    /// <summary>The whole display, so that an introduction or a close-up can be without it.</summary>
    public bool IsShown { get; set; }

    public static BattleHud Build(UiKit ui, SceneObject parent, BattleRing ring, Func<FighterSheet, BattleCast> castOf)
    {
        var battle = ring.Battle;
        var player = ring.Battle.playerTeam;
        var enemy = ring.Battle.enemyTeam;
        var root = ui.Node("hud", 0, 0);
        root.SetParent(parent, keepWorld: false);
        root.Rect.Stretch();
        var touch = ui.Node("hands").Add(new TouchArea());
        touch.Owner.SetParent(root, keepWorld: false);
        touch.Owner.Rect.Stretch();
        var hands = touch.Owner.Add(new BattleHands { Controller = new LocalPlayerController(player), Team = player });

        var display = ui.Node("display", 0, 0);
        display.SetParent(root, keepWorld: false);
        display.Rect.Stretch();
        display.Add(new CanvasGroup { Alpha = 0 });
        var hud = new BattleHud(ring, display) { Hands = hands };
        // Top parts hang from the top edge and bottom parts stand on the lower one, however high the window is.
        void Foot(Element element, float x, float fromBelow, float anchor = .5f)
        {
            element.Object.SetParent(display, keepWorld: false);
            UiKit.At(element.Object, anchor, 0, x, fromBelow);
        }
        void Band(Image image, bool isTop, float height)
        {
            image.Owner.SetParent(display, keepWorld: false);
            (image.Owner.Rect.AnchorMin, image.Owner.Rect.AnchorMax) = (new(0, isTop ? 1 : 0), new(1, isTop ? 1 : 0));
            image.Owner.Rect.SizeDelta = new(0, height);
            // Both anchors lie on one edge of the screen, so the band is moved inwards by half its
            // height: 330 at the top gives -165, 620 at the bottom gives 310.
            image.Owner.Rect.AnchoredPosition = new(0, isTop ? -height / 2 : height / 2);
        }

        Band(ui.Picture(BattleLooks.Shade), isTop: true, 330);
        Band(ui.Picture(BattleLooks.Ground), isTop: false, 620);
        var page = ui.Node("top", 1080, 10);
        page.SetParent(display, keepWorld: false);
        UiKit.At(page, .5f, 1, 0, -5);
        void Head(Element element, float x, float y) { UiKit.TopLeft(element, x, y); element.Object.SetParent(page, keepWorld: false); }

        var plate = FighterPlate.Build(ui, player, castOf, isRight: false, hands.Change);
        Head(plate, 24, 30);
        Head(FighterPlate.Build(ui, enemy, castOf, isRight: true, null), 608, 30);
        Head(BattleClock.Build(ui, battle), 468, 30);
        var pause = ui.IconButton("pause", size: 76);
        pause.AddOnClickEvent(() => hud.PauseAsked?.Invoke());
        Head(pause, 502, 160);
        hud.autoFace = ui.Surface(BattleLooks.Auto(isOn: false), 150, 54);
        hud.autoWord = ui.Label(Texts.Btl.Auto, new TextStyle(26, 900) { Lean = .12f }, Tint.Mist, 100, Align.Center);
        // Moved 14 to the right of the middle, because the sprite has its triangle painted on the
        // left.
        Inside(hud.autoFace.Owner, hud.autoWord, 14, 0);
        ui.Pressable(hud.autoFace).AddOnClickEvent(hud.ToggleAuto);
        Head(hud.autoFace, 465, 250);
        // Must come after autoFace and autoWord exist, for SetAuto paints both. It calls SetAuto
        // and not ToggleAuto, so restoring the choice does not write it back to the save.
        if (UserDataRoot.Instance.localSaveData.common.other.isStoryBattleAuto) hud.SetAuto(isOn: true);

        Head(HitCount.Build(ui, enemy), 64, 340);
        Head(HitCount.Build(ui, player), 752, 340);

        var finisher = FinisherButton.Build(ui, player, hands.Finish);
        // Places are counted on a picture of 1080 by 1920 from its left and top, then turned into
        // offsets from the middle of the lower edge: 112 - 540 is 428 to the left, 1920 - 1322 is
        // 598 up. The ability mirrors it on the right.
        Foot(finisher, 112 - 540, 1920 - 1322);
        var ability = AbilityButton.Build(ui, player, ring.HudSounds, hands.UseAbility);
        Foot(ability, 540 - 112, 1920 - 1322);
        // The cast is asked for through a lambda, so it is that of whoever is active at the time
        // of the call, and not of the fighter who was active when the display was built.
        var arts = ArtsPanel.Build(ui, player, () => castOf(player.activeChara.charaMaster), hands.PlayCard);
        Foot(arts, 0, 260);
        Foot(EvadeSign.Build(ui, player), 0, 900);
        (hud.Parts[HudPart.Fighters], hud.Parts[HudPart.Finisher], hud.Parts[HudPart.Ability]) = (plate.Owner, finisher.Owner, ability.Owner);
        (hud.Parts[HudPart.Cards], hud.Parts[HudPart.Energy], hud.Parts[HudPart.Evade]) = (arts.Cards, arts.Energy, arts.Evade);
        BattleTapEffect.Build(ui, hands).SetParent(root, keepWorld: false);
        hands.Refused += (what, place) =>
        {
            ring.HudSounds.PlayCommonHudSound(CommonHudCue.ArtsCantReserve);
            switch (what)
            {
                case BattleHands.Wish.Card: arts.Refuse(place); break;
                case BattleHands.Wish.Change: plate.Refuse(place); break;
                case BattleHands.Wish.Finish: finisher.Get<HeadShake>()!.Play(); break;
                case BattleHands.Wish.Ability: ability.Get<HeadShake>()!.Play(); break;
            }
        };

        // Only a fight with a second team on the player's side gets these parts. Build itself
        // enters nothing under Partner, Heat and Taunt, so a lookup of them in Parts can fail.
        if (battle.playerSubTeam != null) TogetherHud.Build(ui, ring, hud, display, page, root,
            [finisher.Owner, ability.Owner, arts.Owner], castOf);
        ClashGauge.Build(ui, root, hud, ring, castOf);
        CardDuel.Build(ui, root, ring);
        CardAnswer.Build(ui, root, ring);
        var numbers = DamageNumbers.Build(ui, ring.Camera);
        numbers.Owner.SetParent(root, keepWorld: false);
        hud.Happenings = new Happenings(ring, numbers);
        var style = new TextStyle(190, 900) { Lean = .2f, Spacing = -.01f, Outline = 16 };
        hud.word = ui.Label("", style, Tint.LimeHigh, 1080, Align.Center, 240);
        hud.word.Overflow = Overflow.Fit;
        var announce = ui.Node("announce", 1080, 240, hud.word);
        announce.Add(new CanvasGroup { Alpha = 0 });
        announce.SetParent(root, keepWorld: false);
        // Below the faces of both.
        UiKit.At(announce, .5f, .41f);
        hud.wordPop = announce.Add(new Animator());
        // The word appears within .06 while it shrinks from 1.9 to its own size in .16, stands for
        // .62, then fades in .18 as it grows a little. It must end at alpha 0, since nothing else
        // here hides it.
        hud.wordPop.AddState("show", Move.Fade(0, 1, .06f).With(Move.Scale(1.9f, 1, .16f, Eases.OutCubic)).Then(Move.Hold(.62f)).Then(Move.Fade(1, 0, .18f).With(Move.Scale(1, 1.08f, .18f))));
        return root.Add(hud);

        void Inside(SceneObject of, Element element, float x, float y)
        {
            element.Object.SetParent(of, keepWorld: false);
            UiKit.At(element.Object, .5f, .5f, x, y);
        }
    }

    /// <summary>
    /// There is one label for all words: a second call replaces the text of the first even while
    /// that is still to be read. Whoever must not cut it off asks IsAnnouncing before. Without a
    /// cue the word comes silently.
    /// </summary>
    public void Announce(string text, CommonHudCue? cue = null, uint color = Tint.LimeHigh)
    {
        (word.Content, word.Color) = (text, Color.Hex(color));
        wordPop.Play("show");
        if (cue is { } sound) ring.HudSounds.PlayCommonHudSound(sound);
    }

    public bool IsAnnouncing => !wordPop.IsOver();

    protected override void OnUpdate()
    {
        var group = display.Get<CanvasGroup>()!;
        // The great attacks have the picture for themselves.
        sinceShow = ring.IsShow || ring.Battle.dokabakiManager.isActive
            || ring.Battle.comboModeManager.isShow ? 0 : sinceShow + World.Clock.Delta;
        var isWanted = IsShown && sinceShow > AfterShow;
        // Goes a share of the remaining way that depends on the time passed, so the fade looks
        // alike at any frame rate: after .1 seconds about 80 percent is done, whether in one step
        // or in six.
        group.Alpha += ((isWanted ? 1 : 0) - group.Alpha) * (1 - MathF.Exp(-16 * World.Clock.Delta));
    }

    /// <summary>
    /// Somebody else plays on; any card or tap of the player's own still goes first. The next battle begins as this one was left.
    /// </summary>
    private void ToggleAuto()
    {
        var isOn = ring.Battle.playerTeam.inputSource == null;
        SetAuto(isOn);
        UserDataRoot.Instance.localSaveData.common.UpdateStoryBattleAuto(isOn);
    }

    /// <summary>
    /// Sets the source of the team's input and then reads it back for the button. If the team has
    /// no aiController, the source stays null and the button keeps its look of off, whatever isOn
    /// says.
    /// </summary>
    private void SetAuto(bool isOn)
    {
        var team = ring.Battle.playerTeam;
        team.inputSource = isOn ? team.aiController : null;
        autoFace.Sprite = BattleLooks.Auto(team.inputSource != null);
        autoWord.Color = Color.Hex(team.inputSource != null ? Tint.Ink : Tint.Mist);
    }
}
