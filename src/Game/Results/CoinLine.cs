/*
 * Shows the coins of a battle as a sum that counts up, with the shares of the first victory and of
 * bonuses next to it. Show stores the gains and empties the line. Step then gives the running show
 * two ways to the same end: count up and call done, or set the final sum at once. Show must come
 * before either of them, as both read the stored gains.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Results;

/// <summary>The coins of a battle, and how many of them the first victory and bonuses have brought.</summary>
public sealed class CoinLine : Component
{
    private const int Width = 1024,
        Height = 96;
    /// <summary>
    /// The whole count takes this long, whether the sum is 10 or 100,000.
    /// </summary>
    internal const float CountTime = .35f;

    private Gains? gains;

    public required TextCountUp quibText { get; init; }
    public required Text quibFirstText { get; init; }
    public required Text quibBonusText { get; init; }
    public required AnimationContller quibBonusAnimation { get; init; }

    public static CoinLine Build(UiKit ui)
    {
        var name = ui.Label(Texts.Btl.CoinsGained, Style.Cell, Tint.White, 200);
        var coins = ui.CountUp(0, new TextStyle(60, 900) { Lean = .16f }, Tint.Gold, 400, format: "+{0:N0}");
        var (first, bonus) = (
            ui.Label("", Style.Caption, Tint.White, 340, Align.Right),
            ui.Label("", Style.Caption, Tint.Aqua, 340, Align.Right)
        );
        first.Overflow = bonus.Overflow = Overflow.Fit;
        // Both small labels hang on one node, so that a single animation moves them together.
        var extras = ui.Node("extras", 340, Height, UiKit.TopLeft(first, 0, 8), UiKit.TopLeft(bonus, 0, 48));
        return ui.Surface(
                Surfaces.Glass(),
                Width,
                Height,
                UiKit.At(name, 0, .5f, 136),
                UiKit.At(coins, 0, .5f, 450),
                UiKit.At(extras, 1, .5f, -198)
            )
            .Owner.Add(
                new CoinLine
                {
                    quibText = coins,
                    quibFirstText = first,
                    quibBonusText = bonus,
                    quibBonusAnimation = ui.States(extras, ("in_size_l", Move.Scale(1.4f, 1, .25f, Eases.OutBack))),
                }
            );
    }

    public void Show(Gains gains)
    {
        // Kept for Step, whose two actions run later.
        this.gains = gains;
        quibText.Setting(0);
        quibFirstText.Content = quibBonusText.Content = "";
    }

    public ResultShow.Step Step() =>
        new(
            done =>
            {
                World.Play(SystemCue.sys_result_pvp_rp);
                quibText.Play(
                    0,
                    gains!.AllCoins,
                    () =>
                    {
                        // The parts appear only when the sum stands still, and before done lets
                        // the show go on.
                        ShowParts();
                        done();
                    },
                    CountTime
                );
            },
            () =>
            {
                // The way for a hurried view. It must leave the line just as the count would.
                quibText.Setting(gains!.AllCoins);
                ShowParts();
            }
        );

    /// <summary>
    /// With 1,500 coins in all and 1,200 before bonuses, the bonus label tells 300. A part of zero
    /// leaves its label empty, and without any part nothing pops.
    /// </summary>
    private void ShowParts()
    {
        quibFirstText.Content = PartOf(Texts.Str.FirstTime, gains!.FirstCoins);
        quibBonusText.Content = PartOf(Texts.Com.Bonus, gains.BonusCoins);
        if (gains.FirstCoins > 0 || gains.BonusCoins > 0)
            quibBonusAnimation.Play("in_size_l");
    }

    /// <summary>Without a plus: the sum contains them.</summary>
    private string PartOf(TextId why, long coins) => coins > 0 ? $"{Words.Of(World, why)} {Numbers.Grouped(coins)}" : "";
}
