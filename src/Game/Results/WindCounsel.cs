/*
 * Shows, for a stage of the story, up to three opponents, the favourite attributes of the stage
 * and up to three of the player's own fighters. Build makes the icons once and Show fills them,
 * hiding those without an entry, so it can be called again with another stage. The caller chooses
 * and orders the fighters in own; here they are taken as given.
 */
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Engine.Drawing;
using Vortan.Game.Fighters;
using Vortan.Game.Party;
using Vortan.Game.Stories;

namespace Vortan.Game.Results;

/// <summary>Who has beaten the player, which winds hit them hardest, and who of his own would do better.</summary>
public sealed class WindCounsel : Component
{
    /// <summary>
    /// Three icons fill one side: 2 * 158 + 144 = 460. The right half repeats the left one, 512
    /// further on.
    /// </summary>
    private const int Width = 1024,
        Height = 304,
        Side = 460,
        Icon = 144,
        Step = 158,
        Places = 3;

    public required FrameIcon[] opponents { get; init; }
    public required FrameIcon[] helpers { get; init; }
    public required WindSigns winds { get; init; }

    /// <summary>In place of helpers whom the player does not have.</summary>
    public required Text nobody { get; init; }

    public static WindCounsel Build(UiKit ui)
    {
        // Called twice, so opponents and helpers get icons of their own.
        FrameIcon[] Icons() => [.. Enumerable.Range(0, Places).Select(_ => ui.FrameIcon(Icon))];
        var (opponents, helpers, winds) = (Icons(), Icons(), WindSigns.Make(ui, 48));
        var nobody = ui.Paragraph(Texts.Btl.NoneBetterThere, Side - 40, Style.Caption, Tint.Mist);
        return ui.Surface(
                Surfaces.Glass(),
                Width,
                Height,
                [
                    UiKit.TopLeft(ui.Label(Texts.Btl.BeatenBy, Style.Caption, Tint.Mist, Side), 36, 18),
                    UiKit.TopLeft(ui.Label(Texts.Btl.BetterThere, Style.Caption, Tint.LimeHigh, Side), 36 + Width / 2, 18),
                    .. opponents.Select(static (icon, i) => (Element)UiKit.TopLeft(icon, 32 + i * Step, 64)),
                    .. helpers.Select(static (icon, i) => (Element)UiKit.TopLeft(icon, 32 + Width / 2 + i * Step, 64)),
                    UiKit.TopLeft(nobody, 36 + Width / 2, 72),
                    UiKit.TopLeft(winds, 36, 232),
                ]
            )
            .Owner.Add(
                new WindCounsel
                {
                    opponents = opponents,
                    helpers = helpers,
                    winds = winds,
                    nobody = nobody,
                }
            );
    }

    /// <param name="own">Who would do better there.</param>
    public void Show(story_master.Data stage, int[] own)
    {
        // The first three in the order that StoryBattle gives; others are not shown.
        var against = StoryBattle.OpponentsOf(stage).Take(Places).ToArray();
        foreach (var (i, icon) in opponents.Index())
        {
            icon.Owner.Active = i < against.Length;
            if (i < against.Length)
                icon.ShowFighter(against[i].base_character_id, level: null, against[i].story_character_star, against[i].attribute_id)
                    .Explains(NpcTable.Story, against[i].story_character_id, against[i].form_id);
        }
        winds.Show(StoryFunction.Mine.GetFavoriteAttributes(stage.story_master_id));
        var parameter = UserDataRoot.Instance.characterParameter;
        foreach (var (i, icon) in helpers.Index())
        {
            // Goes over the icons, not own, so entries past the third are passed over and unused
            // icons disappear.
            icon.Owner.Active = i < own.Length;
            if (i >= own.Length)
                continue;
            // A local of the loop body, so the touch opens the fighter of this icon and not that
            // of the last one.
            var id = own[i];
            icon.ShowOwn(id, parameter.GetLevel(id), parameter.GetRank(id)).Explain = () => SceneRoot.Instance.OpenDetailedScene(id);
        }
        // Stands where the helpers do, so it may show only when there are none.
        nobody.Owner.Active = own.Length == 0;
    }
}
