/*
 * Shows the Finisher button with its row of pennants and makes it a touch target once the row is
 * full. Build puts the scene nodes together and listens to the hand; from then on OnUpdate polls
 * the team's state and calls Show when the pennant bits differ from the last ones. Show moves the
 * pennants that changed and sets isAvailable, from which OnUpdate then takes the glow and the look
 * for a joint strike. The field given links event and display: the hand's event collects bits in
 * it, and Show uses them up.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle;

/// <summary>Seven pennants, won with cards, make the Finisher ready. Each has its own place.</summary>
public sealed class FinisherButton : Component
{
    private const int Size = 160;

    private readonly TeamManager team;
    private readonly Image face,
        glow;
    private readonly Text word;
    private readonly ChosenMark mark;
    private readonly (Image Look, Animator Pop)[] pennants = new (Image, Animator)[VarTeamStatus.RisingRushBallNum];
    /// <summary>
    /// Bit i of both stands for pennant i. With shown at -1 nothing has been drawn yet, so even an
    /// empty set goes through Show once. Ball 3 from an ability adds 8 to given.
    /// </summary>
    private int shown = -1,
        given;
    private bool isAvailable,
        isDouble;

    private FinisherButton(TeamManager team, Image face, Image glow, Text word, ChosenMark mark) =>
        (this.team, this.face, this.glow, this.word, this.mark) = (team, face, glow, word, mark);

    public required BattleHudSoundPlayer Sounds { get; init; }

    public required Animator turning { get; init; }

    /// <summary>All pennants, which the guide lights up without the button.</summary>
    public required SceneObject Flags { get; init; }

    public static FinisherButton Build(UiKit ui, TeamManager team, BattleHudSoundPlayer sounds, Action onPress)
    {
        var root = ui.Node("finisher", Size, Size);
        var glow = ui.Picture(BattleLooks.FinisherGlow, Size, Size);
        var face = ui.Picture(BattleLooks.Finisher(isReady: false), Size, Size);
        var word = ui.Label("", Style.OnPicture, width: 200, align: Align.Center);
        UiKit.At(glow, .5f, .5f).Owner.SetParent(root);
        UiKit.At(face, .5f, .5f).Owner.SetParent(root);
        UiKit.At(word, .5f, .5f, 0, -106).Owner.SetParent(face.Owner);
        UiKit.At(KeyCap.Build(ui, BattleHands.Finisher), .5f, .5f, -62, 60).SetParent(face.Owner);
        var touch = ui.Pressable(face);
        touch.seType = ButtonExpansion.SeType.None;
        touch.onClick += onPress;
        var flags = ui.Node("flags", 162, 26);
        // The Animator sits on the root, so that its turn takes glow, face and pennant row along.
        var turning = root.Add(new Animator());
        turning.AddState("turn", Move.Scale(.6f, 1, .3f, Eases.OutBack));
        var button = new FinisherButton(team, face, glow, word, ChosenMark.Build(ui, root, 66, 66))
        {
            Sounds = sounds,
            Flags = flags,
            turning = turning,
        };
        flags.SetParent(root);
        UiKit.At(flags, .5f, .5f, 0, 98);
        for (var i = 0; i < button.pennants.Length; i++)
        {
            var look = ui.Picture(BattleLooks.Pennant(isThere: false), 26, 24);
            // Centred for seven: pennant 3 stands at 0, pennant 0 at -67.5 and pennant 6 at 67.5.
            // Another number would need another middle.
            UiKit.At(look, .5f, .5f, (i - 3) * 22.5f).Owner.SetParent(flags);
            var pop = look.Owner.Add(new Animator());
            pop.AddState("gain", Move.Scale(2.6f, 1, .3f, Eases.OutBack));
            pop.AddState("given", Move.Slide(new(0, 90), default, .4f, Eases.OutCubic).With(Move.Fade(0, 1, .2f)));
            pop.AddState("loss", Move.Scale(1.6f, 1, .4f));
            look.Owner.Add(new CanvasGroup { BlocksTouches = false });
            button.pennants[i] = (look, pop);
        }
        // Those that an ability gives come from no card.
        team.status.hand.onGetRisingRushBall += (ball, slot) => button.given |= slot < 0 ? 1 << ball : 0;
        return root.Add(button);
    }

    /// <summary>The partner has begun a Finisher that hasn't struck yet: both players can strike together.</summary>
    public bool IsCanPlayUltraRisingRush =>
        team.SubTeam?.status.currentConditionFlag is { } partner
        && partner.Has(Condition.RisingRushLaunchAttack)
        && !partner.Has(Condition.RisingRushMainAttack)
        && !partner.Has(Condition.AttackFaild);

    protected override void OnUpdate()
    {
        var (status, isUltra) = (team.status.varTeamStatus, IsCanPlayUltraRisingRush);
        // This comes first, because Show sets isAvailable, on which the rest of the update
        // depends.
        if (status.risingRushBallFlag != shown)
            Show(status.risingRushBallFlag);
        var isReserved = mark.IsShown = status.isRisingRushReserved;
        glow.Enabled = isAvailable;
        // The two differ just once per change, so the turn starts once and not again in the next
        // frame. Losing the full row ends the joint look, too.
        if (isDouble != (isUltra && isAvailable))
        {
            isDouble = !isDouble;
            face.Sprite = isDouble ? BattleLooks.DoubleFinisher : BattleLooks.Finisher(isAvailable);
            turning.Play("turn");
        }
        // The alpha swings between .2 and 1, about once in 1.3 seconds, or four times as fast
        // while the partner waits. The remainder keeps the sine's argument small, so that a long
        // running clock costs no precision.
        if (isAvailable)
            glow.Color = isReserved
                ? Color.Hex(Tint.Lime)
                : Color.White.WithAlpha(.6f + .4f * MathF.Sin((float)(World.Clock.Time % 100) * (isUltra ? 20 : 5)));
        word.Content = Words.Of(World, isDouble ? Texts.Btl.JoinIn : Texts.Btl.Finisher);
    }

    private void Show(int balls)
    {
        // An interrupted fight goes on with the pennants that it had, which is no news.
        var isNews = shown >= 0;
        // In -1 every bit is set. Without the limit, the first call would take all pennants for
        // present and play a loss for those that are missing.
        var before = Math.Max(shown, 0);
        // A Finisher takes all of them at once, which is no loss to show.
        var isUsed = balls == 0 && isAvailable;
        for (var i = 0; i < pennants.Length; i++)
        {
            var isThere = (balls >> i & 1) != 0;
            // From 5 to 7 just bit 1 differs: pennant 1 moves, and the others keep their sprite
            // and any movement still running.
            if (isThere == ((before >> i & 1) != 0))
                continue;
            pennants[i].Look.Sprite = BattleLooks.Pennant(isThere);
            pennants[i]
                .Pop.Play(
                    !isThere ? "loss"
                        : (given >> i & 1) != 0 ? "given"
                        : "gain",
                    normalizedTime: isUsed ? 1 : 0
                );
        }
        (shown, given) = (balls, 0);
        var wasAvailable = isAvailable;
        // Set after the loop, because isUsed needs the old value: a full row that falls to 0
        // starts its movements at their end.
        isAvailable = BitOperations.PopCount((uint)balls) == VarTeamStatus.RisingRushBallNum;
        face.Sprite = BattleLooks.Finisher(isAvailable);
        // Until then it is free space, where a thumb walks or strikes.
        face.IsTouchTarget = isAvailable;
        if (isAvailable && !wasAvailable && isNews)
            Sounds.PlayCommonHudSound(CommonHudCue.RisingRushDisPlayButton);
    }
}
