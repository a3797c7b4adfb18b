using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Engine.Drawing;
using Vortan.Game.Fighters;
using Vortan.Game.Party;
using Vortan.Game.Stories;

namespace Vortan.Game.Results;

/// <summary>Who has beaten the player, which winds hit them hardest, and who of his own has those.</summary>
public sealed class WindCounsel : Component
{
    private const int Width = 1024,
        Height = 304,
        Side = 460,
        Icon = 144,
        Step = 158,
        Places = 3;
    private const float WorthTaking = .7f;

    public required FrameIcon[] opponents { get; init; }
    public required FrameIcon[] helpers { get; init; }
    public required WindSigns winds { get; init; }

    /// <summary>In place of helpers whom the player does not have.</summary>
    public required Text nobody { get; init; }

    /// <summary>Who would do best there.</summary>
    public int Helper { get; private set; } = PartyMember.Nobody;

    public static WindCounsel Build(UiKit ui)
    {
        FrameIcon[] Icons() => [.. Enumerable.Range(0, Places).Select(_ => ui.FrameIcon(Icon))];
        var (opponents, helpers, winds) = (Icons(), Icons(), WindSigns.Make(ui, 48));
        var nobody = ui.Paragraph(Texts.Btl.NoneSoStrong, Side - 40, Style.Caption, Tint.Mist);
        return ui.Surface(
                Surfaces.Glass(),
                Width,
                Height,
                [
                    UiKit.TopLeft(ui.Label(Texts.Btl.BeatenBy, Style.Caption, Tint.Mist, Side), 36, 18),
                    UiKit.TopLeft(ui.Label(Texts.Btl.StrongThere, Style.Caption, Tint.LimeHigh, Side), 36 + Width / 2, 18),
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

    /// <param name="beaten">Who has just lost there.</param>
    public void Show(story_master.Data stage, IReadOnlyList<int> beaten)
    {
        var master = DataBaseRoot.Original;
        var against = StoryBattle.OpponentsOf(stage).Take(Places).ToArray();
        foreach (var (i, icon) in opponents.Index())
        {
            icon.Owner.Active = i < against.Length;
            if (i < against.Length)
                icon.ShowFighter(against[i].base_character_id, level: null, against[i].story_character_star, against[i].attribute_id)
                    .Explains(NpcTable.Story, against[i].story_character_id, against[i].form_id);
        }
        var strong = StoryFunction.Mine.GetFavoriteAttributes(stage.story_master_id);
        winds.Show(strong);
        var units = UserDataRoot.Instance.UserData.unit;
        // The right wind does not make up for much.
        var least = beaten.Select(id => units.GetUnit(id)?.totalPower ?? 0).DefaultIfEmpty().Average() * WorthTaking;
        var own = units
            .unitInfo.Where(unit =>
                unit is { isTraining: false, isDispatch: false }
                && unit.totalPower >= least
                && !beaten.Contains(unit.id)
                && master.character_property_master.GetData(unit.id) is { } row
                // Some winds hurt each other: whoever has one of those would fall as fast.
                && TeamMaker.Standing(row.character_attribute_id, against.Select(static other => (int)other.attribute_id)) is var standing
                && standing.Good > standing.Weak + standing.Both
            )
            .OrderByDescending(static unit => unit.totalPower)
            .Take(Places)
            .ToArray();
        Helper = own.FirstOrDefault()?.id ?? PartyMember.Nobody;
        var parameter = UserDataRoot.Instance.characterParameter;
        foreach (var (i, icon) in helpers.Index())
        {
            icon.Owner.Active = i < own.Length;
            if (i >= own.Length)
                continue;
            var id = own[i].id;
            icon.ShowOwn(id, parameter.GetLevel(id), parameter.GetRank(id)).Explain = () => SceneRoot.Instance.OpenDetailedScene(id);
        }
        nobody.Owner.Active = own.Length == 0;
    }
}
