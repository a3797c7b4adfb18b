/*
 * Explains a lost fight on one panel: the reason, up to three opponents, and the winds that suit
 * the stage. Build lays out all places once, and Show fills them for a stage. The reason arrives
 * as finished text, while opponents and winds are looked up from the stage.
 */
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Engine.Drawing;
using Vortan.Game.Fighters;
using Vortan.Game.Stories;

namespace Vortan.Game.Results;

/// <summary>Why a fight was lost, who has won it, and which winds hit them hardest.</summary>
public sealed class DefeatPanel : Component
{
    /// <summary>
    /// Three icons take 2 * 158 + 144 = 460, as wide as the label above them. They begin at 32 and
    /// end at 492, which leaves 40 free before the winds at 532.
    /// </summary>
    private const int Width = 1024,
        Height = 352,
        Margin = 36,
        Icon = 144,
        Step = 158,
        Places = 3;

    public required Text reason { get; init; }
    public required FrameIcon[] opponents { get; init; }
    public required WindSigns winds { get; init; }

    public static DefeatPanel Build(UiKit ui)
    {
        FrameIcon[] opponents = [.. Enumerable.Range(0, Places).Select(_ => ui.FrameIcon(Icon))];
        var (reason, winds) = (ui.Label("", Style.Cell, Tint.White, Width - 2 * Margin), WindSigns.Make(ui, 56));
        // The reason has room for its text only down to the next label, from 60 to 136.
        reason.Overflow = Overflow.Fit;
        return ui.Surface(
                Surfaces.Glass(),
                Width,
                Height,
                [
                    UiKit.TopLeft(ui.Label(Texts.Btl.WhyLost, Style.Caption, Tint.LimeHigh, Width - 2 * Margin), Margin, 20),
                    UiKit.TopLeft(reason, Margin, 60),
                    UiKit.TopLeft(ui.Label(Texts.Btl.BeatenBy, Style.Caption, Tint.Mist, 460), Margin, 136),
                    .. opponents.Select(static (icon, i) => (Element)UiKit.TopLeft(icon, Margin - 4 + i * Step, 180)),
                    UiKit.TopLeft(winds, Width / 2 + 20, 224),
                ]
            )
            .Owner.Add(
                new DefeatPanel
                {
                    reason = reason,
                    opponents = opponents,
                    winds = winds,
                }
            );
    }

    public void Show(story_master.Data stage, string why)
    {
        reason.Content = why;
        // Opponents after the third are dropped, in the order in which the stage lists them.
        var against = StoryBattle.OpponentsOf(stage).Take(Places).ToArray();
        // Walks over the icons and not the opponents, so that spare places are hidden: two
        // opponents leave the third icon off.
        foreach (var (i, icon) in opponents.Index())
        {
            icon.Owner.Active = i < against.Length;
            if (i < against.Length)
                icon.ShowFighter(against[i].base_character_id, level: null, against[i].story_character_star, against[i].attribute_id)
                    .Explains(NpcTable.Story, against[i].story_character_id, against[i].form_id);
        }
        winds.Show(StoryFunction.Mine.GetFavoriteAttributes(stage.story_master_id));
    }
}
