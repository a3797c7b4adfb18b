using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>Seven signs, gathered with cards, make the finisher ready.</summary>
public sealed class FinisherButton : Component
{
    private const int Size = 160;

    private readonly TeamManager team;
    private readonly PlayerWishes wishes;
    private readonly Image face,
        glow;
    private readonly Text word;
    private readonly ChosenMark mark;
    private readonly (Image Look, Animator Pop)[] pennants = new (Image, Animator)[VarTeamStatus.RisingRushBallNum];
    private int lastBalls = -1;
    private TextId? lastCall;

    private FinisherButton(TeamManager team, PlayerWishes wishes, Image face, Image glow, Text word, ChosenMark mark) =>
        (this.team, this.wishes, this.face, this.glow, this.word, this.mark) = (team, wishes, face, glow, word, mark);

    public static FinisherButton Build(UiKit ui, TeamManager team, PlayerWishes wishes)
    {
        var root = ui.Node("finisher", Size, Size);
        var glow = ui.Picture(BattleLooks.FinisherGlow, Size, Size);
        var face = ui.Picture(BattleLooks.Finisher(isReady: false), Size, Size);
        var word = ui.Label("", new TextStyle(30, 900) { Lean = .12f }, 0xFFFFFF, 150, Align.Center);
        word.Overflow = Overflow.Fit;
        UiKit.At(glow, .5f, .5f).Owner.SetParent(root, keepWorld: false);
        UiKit.At(face, .5f, .5f).Owner.SetParent(root, keepWorld: false);
        UiKit.At(word, .5f, .5f, 0, -50).Owner.SetParent(face.Owner, keepWorld: false);
        UiKit
            .At(ui.Label(Texts.Btl.Finisher, Style.OnPicture, width: 200, align: Align.Center), .5f, .5f, 0, -106)
            .Owner.SetParent(face.Owner, keepWorld: false);
        UiKit.At(KeyCap.Build(ui, BattleHands.Finisher), .5f, .5f, -62, 60).SetParent(face.Owner, keepWorld: false);
        ui.Pressable(face);
        face.Owner.Add(new PressedAtOnce(wishes.Finish));
        root.Add(new HeadShake());
        _ = BattleLooks.Pennant(isThere: true);
        var button = new FinisherButton(team, wishes, face, glow, word, ChosenMark.Build(ui, root, 66, 66));
        for (var i = 0; i < button.pennants.Length; i++)
        {
            var look = ui.Picture(BattleLooks.Pennant(isThere: false), 26, 24);
            UiKit.At(look, .5f, .5f, (i - 3) * 22.5f, 98).Owner.SetParent(root, keepWorld: false);
            var pop = look.Owner.Add(new Animator());
            pop.AddState("gain", Move.Scale(2.6f, 1, .3f, Eases.OutBack));
            pop.AddState("loss", Move.Scale(1.6f, 1, .4f));
            button.pennants[i] = (look, pop);
        }
        return root.Add(button);
    }

    protected override void OnUpdate()
    {
        // They look alike, so they fill up in a row, whichever he has got.
        var balls = (1 << team.status.CountRisingRushBall()) - 1;
        var isReady = team.CanUseRisingRush();
        // A partner has begun his: together it is worth twice as much.
        var isInvited = isReady && team.SubTeam?.status.currentConditionFlag.Has(Condition.RisingRushLaunchAttack) == true;
        // It waits for the fighter's next free moment.
        var isChosen = isReady && (wishes.WantsFinisher || team.status.varTeamStatus.isRisingRushReserved);
        // It takes long to earn: the game tells when nobody can step out of its way, and nobody is in its own.
        var isSure = isReady && !team.status.currentConditionFlag.Has(Condition.Damage) && Threat.CanBeFinished(team.OpponentTeam);
        mark.IsShown = isChosen;
        glow.Enabled = isReady;
        if (isReady)
            glow.Color = isChosen
                ? Color.Hex(Tint.Lime)
                : Color.White.WithAlpha(.6f + .4f * MathF.Sin((float)(World.Clock.Time % 100) * (isInvited || isSure ? 20 : 5)));
        TextId? call =
            !isReady ? null
            : isChosen ? Texts.Btl.Chosen
            : isInvited ? Texts.Btl.JoinIn
            : isSure ? Texts.Btl.Now
            // It is there, but the other one can still step aside.
            : null;
        if (balls == lastBalls && call == lastCall)
            return;
        var before = Math.Max(lastBalls, 0);
        for (var i = 0; i < pennants.Length; i++)
        {
            var isThere = (balls >> i & 1) != 0;
            if (isThere == ((before >> i & 1) != 0))
                continue;
            pennants[i].Look.Sprite = BattleLooks.Pennant(isThere);
            pennants[i].Pop.Play(isThere ? "gain" : "loss");
        }
        (lastBalls, lastCall) = (balls, call);
        face.Sprite = BattleLooks.Finisher(isReady);
        word.Content = call is { } words
            ? Words.Of(World, words)
            : $"{BitOperations.PopCount((uint)balls)}/{VarTeamStatus.RisingRushBallNum}";
        word.Color = Color.Hex(isReady ? 0x6A2A04u : Tint.Mist);
    }
}
