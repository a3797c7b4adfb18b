using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;

namespace Vortan.Game.Battle;

/// <summary>A fighter's face that blows across the picture, with the name of an ability on a sail or alone.</summary>
public sealed class CutIn : Component
{
    private const int Width = 900,
        Height = 190;
    private const float Way = 1000,
        WordsWidth = 560;

    /// <summary>Shares of the picture's height: above both heads, or between the own fighter's face and an announcement.</summary>
    public const float AboveFaces = .83f,
        BelowFaces = .45f;

    /// <summary>From the middle: almost to the edge.</summary>
    private const float Aside = 78;

    private readonly BattleManager battle;
    private readonly Animator sailing;
    private readonly Action? onFinish;

    private CutIn(BattleManager battle, Animator sailing, Action? onFinish) =>
        (this.battle, this.sailing, this.onFinish) = (battle, sailing, onFinish);

    /// <param name="isRight">It comes from the right, and stays there.</param>
    /// <param name="height">Of its middle, as a share of the picture's.</param>
    /// <param name="onFinish">Called in every case, also when the battle is left meanwhile.</param>
    public static void Play(
        UiKit ui,
        SceneObject parent,
        BattleCast cast,
        string words,
        TeamManager team,
        bool isRight,
        float height,
        float stays,
        Action? onFinish = null
    )
    {
        var sail = ui.Picture(BattleLooks.AbilitySail(cast.Attribute, isRight), Width, Height);
        sail.Enabled = words != "";
        var band = ui.Node("cut-in", Width, Height, sail);
        var portrait = ui.Picture(BattleLooks.Portrait(cast, 168), 168, 168);
        var x =
            !isRight ? 130
            : words == "" ? Width - 130
            : 190;
        UiKit.At(portrait, 0, .5f, x, 8).Owner.SetParent(band);
        var name = ui.Label(words, new TextStyle(64, 900) { Lean = .2f, Outline = 7 }, Tint.White, WordsWidth, Align.Left);
        name.Overflow = Overflow.Fit;
        UiKit.At(name, 0, .5f, (isRight ? 300 : 240) + WordsWidth / 2, 0).Owner.SetParent(band);
        band.Add(new CanvasGroup());
        band.SetParent(parent);
        UiKit.At(band, .5f, height, isRight ? Aside : -Aside);
        var from = new Vector2(isRight ? Way : -Way, 0);
        var sailing = band.Add(new Animator { DeltaTime = () => Delta(team.battle, band.World) });
        sailing.AddState(
            "sail",
            Move.Slide(from, default, .18f, Eases.OutCubic)
                .With(Move.Fade(0, 1, .1f))
                .Then(Move.Hold(stays))
                .Then(Move.Slide(default, -from * .4f, .2f, Eases.InCubic).With(Move.Fade(1, 0, .2f)))
        );
        sailing.Play("sail");
        band.Add(new CutIn(team.battle, sailing, onFinish));
    }

    /// <summary>The display's own time, which rests while the player has paused the battle.</summary>
    internal static float Delta(BattleManager battle, World world) => battle.IsPaused(PauseFlag.Hud) ? 0 : world.Clock.Delta;

    protected override void OnUpdate()
    {
        if (sailing.IsOver() || battle.currentFlowRole >= FlowRole.Finish)
            Owner.Destroy();
    }

    protected override void OnDestroy() => onFinish?.Invoke();
}
