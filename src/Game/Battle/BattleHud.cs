using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle;

/// <summary>All that a player reads and touches while a fight is on.</summary>
public sealed class BattleHud : Component
{
    private readonly BattleRing ring;
    private readonly SceneObject display;
    private Text time = null!, comboCount = null!, comboWord = null!, word = null!, finisherWord = null!, autoWord = null!;
    private Animator comboPop = null!, wordPop = null!;
    private Image finisher = null!, finisherGlow = null!;
    private DamageNumbers numbers = null!;
    private int shownTime = -1, shownCombo, lastBalls = -1;
    private readonly int[] lastDamage = new int[2];
    private float comboAge = 99;
    private Vortan.Battle.IPhaseInputSource? standIn;

    private BattleHud(BattleRing ring, SceneObject display) => (this.ring, this.display) = (ring, display);

    public required BattleHands Hands { get; init; }
    public event Action? PauseAsked;

    /// <summary>The whole display, so that an introduction or a close-up can be without it.</summary>
    public bool IsShown { get; set; }

    public static BattleHud Build(UiKit ui, SceneObject parent, BattleRing ring, Func<FighterSheet, BattleCast> castOf)
    {
        var (battle, player, enemy) = (ring.Battle, ring.Battle.playerTeam, ring.Battle.enemyTeam);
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
        hands.CardRefused += () => ring.HudSounds.PlayCommonHudSound(CommonHudCue.ArtsCantReserve);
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
            image.Owner.Rect.AnchoredPosition = new(0, isTop ? -height / 2 : height / 2);
        }

        Band(ui.Picture(BattleLooks.Shade), isTop: true, 330);
        Band(ui.Picture(BattleLooks.Ground), isTop: false, 620);
        var page = ui.Node("top", 1080, 10);
        page.SetParent(display, keepWorld: false);
        UiKit.At(page, .5f, 1, 0, -5);
        void Head(Element element, float x, float y) { UiKit.TopLeft(element, x, y); element.Object.SetParent(page, keepWorld: false); }

        Head(FighterPlate.Build(ui, player, castOf, isRight: false, place => player.OnClickCharaButton(place)), 24, 30);
        Head(FighterPlate.Build(ui, enemy, castOf, isRight: true, null), 608, 30);
        var clock = ui.Picture(BattleLooks.Clock, 144, 112);
        hud.time = ui.Label("180", new TextStyle(56, 900) { Lean = .16f, Spacing = -.01f }, width: 140, align: Align.Center);
        Inside(clock.Owner, ui.Label(ui.Of(Kind.BTL, 9107), new TextStyle(22, 800) { Spacing = .1f }, Tint.Lime, 120, Align.Center), 5, 32);
        Inside(clock.Owner, hud.time, -2, -12);
        Head(clock, 468, 30);
        var pause = ui.IconButton("pause", size: 76);
        pause.AddOnClickEvent(() => hud.PauseAsked?.Invoke());
        Head(pause, 502, 160);
        var auto = ui.Surface(Surfaces.Slat("auto", 48, Tint.Ink, .85f, edge: .5f), 132, 48);
        hud.autoWord = ui.Label(ui.Of(Kind.BTL, 9108), new TextStyle(26, 800), Tint.Mist, 110, Align.Center);
        Inside(auto.Owner, hud.autoWord, 0, 0);
        ui.Pressable(auto).AddOnClickEvent(hud.ToggleAuto);
        Head(auto, 474, 252);

        hud.comboCount = ui.Label("", new TextStyle(130, 900) { Lean = .2f, Spacing = -.03f, Outline = 9 }, 0xF2FFC0, 320);
        hud.comboWord = ui.Label(ui.Of(Kind.BTL, 9109), new TextStyle(44, 900) { Lean = .2f, Outline = 6 }, Tint.Lime);
        var combo = ui.Node("combo", 320, 220);
        combo.Add(new CanvasGroup { Alpha = 0 });
        UiKit.TopLeft(hud.comboCount, 0, 0).SetParent(combo, keepWorld: false);
        UiKit.TopLeft(hud.comboWord, 8, 142).SetParent(combo, keepWorld: false);
        hud.comboPop = combo.Add(new Animator());
        hud.comboPop.AddState("hit", Move.Scale(1.28f, 1, .14f, Eases.OutCubic));
        Head(combo, 64, 340);

        hud.finisherGlow = ui.Picture(BattleLooks.FinisherGlow, 160, 160);
        Foot(hud.finisherGlow, 112 - 540, 1920 - 1322);
        hud.finisher = ui.Picture(BattleLooks.Finisher(isReady: false), 160, 160);
        hud.finisherWord = ui.Label("0/7", new TextStyle(30, 900) { Lean = .12f }, 0xFFFFFF, 150, Align.Center);
        Inside(hud.finisher.Owner, hud.finisherWord, 0, -50);
        Inside(hud.finisher.Owner, ui.Label(ui.Of(Kind.BTL, 9110), Style.OnPicture, width: 200, align: Align.Center), 0, -106);
        ui.Pressable(hud.finisher).AddOnClickEvent(player.OnStartRisingRush);
        Foot(hud.finisher, 112 - 540, 1920 - 1322);
        Foot(ArtsPanel.Build(ui, player, () => castOf(player.activeChara.charaMaster), hands.PlayCard), 0, 260);

        hud.numbers = DamageNumbers.Build(ui, ring.Camera);
        hud.numbers.Owner.SetParent(root, keepWorld: false);
        var style = new TextStyle(190, 900) { Lean = .2f, Spacing = -.01f, Outline = 16 };
        hud.word = ui.Label("", style, Tint.LimeHigh, 1080, Align.Center, 240);
        hud.word.Overflow = Overflow.Fit;
        var announce = ui.Node("announce", 1080, 240, hud.word);
        announce.Add(new CanvasGroup { Alpha = 0 });
        announce.SetParent(root, keepWorld: false);
        UiKit.At(announce, .5f, .56f);
        hud.wordPop = announce.Add(new Animator());
        hud.wordPop.AddState("show", Move.Fade(0, 1, .06f).With(Move.Scale(1.9f, 1, .16f, Eases.OutCubic)).Then(Move.Hold(.62f)).Then(Move.Fade(1, 0, .18f).With(Move.Scale(1, 1.08f, .18f))));
        ring.Hit += hud.OnHit;
        return root.Add(hud);

        void Inside(SceneObject of, Element element, float x, float y)
        {
            element.Object.SetParent(of, keepWorld: false);
            UiKit.At(element.Object, .5f, .5f, x, y);
        }
    }

    public void Announce(string text, CommonHudCue cue)
    {
        word.Content = text;
        wordPop.Play("show");
        ring.HudSounds.PlayCommonHudSound(cue);
    }

    public bool IsAnnouncing => !wordPop.IsOver();

    protected override void OnUpdate()
    {
        var group = display.Get<CanvasGroup>()!;
        // The great attacks have the picture for themselves.
        var isWanted = IsShown && !(ring.Camera.isMotionCameraEnabled && ring.Darkness > .05f);
        group.Alpha += ((isWanted ? 1 : 0) - group.Alpha) * (1 - MathF.Exp(-16 * World.Clock.Delta));
        if (shownTime != ring.Battle.battleTimer) time.Content = Math.Max(0, shownTime = ring.Battle.battleTimer).ToString();
        ShowCombo();
        ShowFinisher();
    }

    private void ShowCombo()
    {
        var count = ring.Battle.enemyTeam.status.comboCount;
        comboAge += World.Clock.Delta;
        if (count != shownCombo)
        {
            if (count > shownCombo && count > 1)
            {
                comboCount.Content = count.ToString();
                comboPop.Play("hit");
                comboAge = 0;
            }
            shownCombo = count;
        }
        comboPop.Owner.Get<CanvasGroup>()!.Alpha = Math.Clamp((1.6f - comboAge) * 4, 0, 1);
    }

    private void ShowFinisher()
    {
        var balls = ring.Battle.playerTeam.status.varTeamStatus.risingRushBallFlag;
        var isReady = ring.Battle.playerTeam.CanUseRisingRush();
        finisherGlow.Enabled = isReady;
        if (isReady) finisherGlow.Color = Color.White.WithAlpha(.6f + .4f * MathF.Sin((float)(World.Clock.Time % 100) * 5));
        if (balls == lastBalls) return;
        lastBalls = balls;
        finisher.Sprite = BattleLooks.Finisher(isReady);
        finisherWord.Content = isReady ? Words.Of(World, Kind.BTL, 9100) : $"{BitOperations.PopCount((uint)balls)}/7";
        finisherWord.Color = Color.Hex(isReady ? 0x6A2A04u : Tint.Mist);
    }

    private void OnHit(FighterView by, FighterView target, DamageReactionType type, bool isLast)
    {
        var side = target.Chara.teamManager.isLocalTeam ? 0 : 1;
        var total = Math.Max(0, target.Chara.teamStatus.comboDamage);
        var damage = total >= lastDamage[side] ? total - lastDamage[side] : total;
        lastDamage[side] = total;
        numbers.Show(target, damage, by.Chara.teamStatus.revisedTeamStatus.isCriticalMode, type == DamageReactionType.AutoGuard);
    }

    /// <summary>Somebody else plays on; any card or tap of the player's own still goes first.</summary>
    private void ToggleAuto()
    {
        var team = ring.Battle.playerTeam;
        standIn ??= new Vortan.Battle.Opponents.SimpleOpponent(World.Random.Next(), .6f);
        team.inputSource = team.inputSource == null ? standIn : null;
        autoWord.Color = Color.Hex(team.inputSource != null ? Tint.Lime : Tint.Mist);
    }
}
