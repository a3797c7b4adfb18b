/*
 * Builds the Finisher button and keeps it in line with its team. Build puts pictures, label, key
 * cap and pennants together and hands presses to the caller's action. From then on OnUpdate polls
 * the team each frame for mark, glow and invitation, and calls Show only when the pennant flags
 * have changed.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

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
    /// <summary>
    /// The index is also the pennant's bit in the team's flags.
    /// </summary>
    private readonly (Image Look, Animator Pop)[] pennants = new (Image, Animator)[VarTeamStatus.RisingRushBallNum];
    /// <summary>
    /// No pennants at all is 0, so -1 makes the first update call Show even then.
    /// </summary>
    private int shown = -1;
    /// <summary>
    /// Set in Show, so it is as old as the last change of the flags.
    /// </summary>
    private bool isReady;

    private FinisherButton(TeamManager team, Image face, Image glow, Text word, ChosenMark mark) =>
        (this.team, this.face, this.glow, this.word, this.mark) = (team, face, glow, word, mark);

    public static FinisherButton Build(UiKit ui, TeamManager team, Action onPress)
    {
        var root = ui.Node("finisher", Size, Size);
        var glow = ui.Picture(BattleLooks.FinisherGlow, Size, Size);
        var face = ui.Picture(BattleLooks.Finisher(isReady: false), Size, Size);
        var word = ui.Label("", new TextStyle(30, 900) { Lean = .12f }, 0xFFFFFF, 150, Align.Center);
        // The label holds a short count such as 3/7, but also the translated invitation, whose
        // length varies.
        word.Overflow = Overflow.Fit;
        UiKit.At(glow, .5f, .5f).Owner.SetParent(root, keepWorld: false);
        UiKit.At(face, .5f, .5f).Owner.SetParent(root, keepWorld: false);
        UiKit.At(word, .5f, .5f, 0, -50).Owner.SetParent(face.Owner, keepWorld: false);
        UiKit
            .At(ui.Label(Texts.Btl.Finisher, Style.OnPicture, width: 200, align: Align.Center), .5f, .5f, 0, -106)
            .Owner.SetParent(face.Owner, keepWorld: false);
        UiKit.At(KeyCap.Build(ui, BattleHands.Finisher), .5f, .5f, -62, 60).SetParent(face.Owner, keepWorld: false);
        ui.Pressable(face);
        face.Owner.Add(new PressedAtOnce(onPress));
        var button = new FinisherButton(team, face, glow, word, ChosenMark.Build(ui, root, 66, 66));
        for (var i = 0; i < button.pennants.Length; i++)
        {
            var look = ui.Picture(BattleLooks.Pennant(isThere: false), 26, 24);
            // The 3 centres a row of seven: the first stands at -67.5, the fourth at 0, the last
            // at 67.5. Another number of pennants needs another middle.
            UiKit.At(look, .5f, .5f, (i - 3) * 22.5f, 98).Owner.SetParent(root, keepWorld: false);
            var pop = look.Owner.Add(new Animator());
            // Show plays these two states by name, so the names must stay the same in both places.
            pop.AddState("gain", Move.Scale(2.6f, 1, .3f, Eases.OutBack));
            pop.AddState("loss", Move.Scale(1.6f, 1, .4f));
            button.pennants[i] = (look, pop);
        }
        return root.Add(button);
    }

    protected override void OnUpdate()
    {
        var isChosen = team.status.varTeamStatus.isRisingRushReserved;
        // A partner has begun his: together it is worth twice as much.
        var isInvited = isReady && team.SubTeam?.status.currentConditionFlag.Has(Condition.RisingRushLaunchAttack) == true;
        mark.IsShown = isChosen;
        glow.Enabled = isReady;
        // Unless chosen, the glow swings between .2 and 1 in alpha, about every 1.3 seconds, or
        // every .3 when a partner invites. The remainder keeps the time small enough for a float
        // to stay precise.
        if (isReady)
            glow.Color = isChosen
                ? Color.Hex(Tint.Lime)
                : Color.White.WithAlpha(.6f + .4f * MathF.Sin((float)(World.Clock.Time % 100) * (isInvited ? 20 : 5)));
        // Without a partner team the condition is null, which isn't true, so nobody is invited.
        if (isInvited)
            word.Content = Words.Of(World, Texts.Btl.JoinIn);
        if (team.status.varTeamStatus.risingRushBallFlag is var balls && balls != shown)
            Show(balls);
    }

    private void Show(int balls)
    {
        // In -1 every bit is set, so the first call would play a loss for each missing pennant.
        // Build has drawn them all as missing, which is what 0 says.
        var before = Math.Max(shown, 0);
        for (var i = 0; i < pennants.Length; i++)
        {
            var isThere = (balls >> i & 1) != 0;
            // Only what changed moves: from 5 (bits 0 and 2) to 7, just the pennant at index 1
            // plays its gain.
            if (isThere == ((before >> i & 1) != 0))
                continue;
            pennants[i].Look.Sprite = BattleLooks.Pennant(isThere);
            pennants[i].Pop.Play(isThere ? "gain" : "loss");
        }
        shown = balls;
        isReady = team.CanUseRisingRush();
        face.Sprite = BattleLooks.Finisher(isReady);
        // Counts the set bits, whichever they are: flags of 5 read as 2 won.
        word.Content = $"{BitOperations.PopCount((uint)balls)}/{VarTeamStatus.RisingRushBallNum}";
        word.Color = Color.Hex(isReady ? 0x6A2A04u : Tint.Mist);
    }
}
