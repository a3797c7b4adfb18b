using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Setting;
using Vortan.Game.Battle;

namespace Vortan.Game.Debug;

/// <summary>
/// A battle of any kind between any fighters of any level, stars and awakening, at any place, with any cut-scene before it. A long press
/// sets up one of them.
/// </summary>
public sealed class DebugCharacterSelectViewer(PageFrame frame) : MenuPage(frame)
{
    private const int MostFighters = 3,
        FieldWidth = 188;

    private static readonly Kind[] kinds =
    [
        new("Usual"),
        new("Practice", Mode.Trial),
        // Somebody gives way to Wren. Sela holds the last bridge with Tovi and Okka.
        new("Demo 0", Mode.Demo, 0, [13, CharacterID.Ondri_01_9000, 20], [7, 4, 8], Place: 7),
        // Wren is in the storm already. Brill has the old quay, with Cob and Neri.
        new("Demo 1", Mode.Demo, 1, [CharacterID.Ondri_01_9000, 2, 13], [17, 20, 10], Place: 9),
        new("Demo", Mode.Demo, 2, [CharacterID.Ondri_01_9000, 2, 17]),
    ];

    private readonly List<int>[] teams =
    [
        [],
        [],
    ];

    /// <summary>Those whom somebody has set up one by one; the others are as the fields say.</summary>
    private readonly Dictionary<int, TestFighter> known = [];
    private int kindIndex;

    public required TabButtonGroup sides { get; init; }
    public required ThingList<int> fighters { get; init; }
    public required Engine.UI.InputField level { get; init; }
    public required Engine.UI.InputField stars { get; init; }
    public required Engine.UI.InputField awakening { get; init; }
    public required Engine.UI.InputField shade { get; init; }
    public required Engine.UI.InputField stage { get; init; }

    /// <summary>A part of the names to show.</summary>
    public required Engine.UI.InputField inputField { get; init; }
    public required Engine.UI.InputField film { get; init; }
    public required Text kindText { get; init; }

    /// <summary>How a fight goes, and who fights it where when nobody was chosen.</summary>
    private sealed record Kind(string Name, Mode Mode = Mode.Ranker, int Param = 0, int[]? Own = null, int[]? Others = null, int Place = 0);

    private List<int> Team => teams[Math.Max(0, sides.currentIndex)];

    [Screen("DebugCharacterSelectViewer")]
    private static SceneObject View(UiKit ui)
    {
        DebugCharacterSelectViewer page = null!;
        var sides = ui.TabGroup(1024, 88, "Own team", "Opponents");
        var list = ui.Icons<int>((id, icon) => page.Fill(id, icon), id => page.Choose(id), id => page.SetUp(id));
        Engine.UI.InputField Field(string name, int digits) => ui.Field(name, FieldWidth, 110, mostCharacters: digits);
        var (level, stars, awakening, shade, stage) = (
            Field("Level", 4),
            Field("Stars", 2),
            Field("Gold", 1),
            Field("Shade", 4),
            Field("Place", 3)
        );
        var filter = ui.Field("Name", 1024, icon: "search");
        filter.Changed += _ => page.Show();
        var film = ui.Field("Scene before it", 372, 110, mostCharacters: 8);
        var kind = ui.Button(kinds[0].Name, out var kindText, ButtonLook.Light, 372, 108);
        var fight = ui.Button("Fight", width: 240, height: 116);
        kind.onClick += () => page.OnKindButton();
        fight.onClick += () => page.Fight();
        return ui.Page(
            "Test fight",
            frame =>
                page = new DebugCharacterSelectViewer(frame)
                {
                    sides = sides,
                    fighters = list,
                    level = level,
                    stars = stars,
                    awakening = awakening,
                    shade = shade,
                    stage = stage,
                    inputField = filter,
                    film = film,
                    kindText = kindText,
                },
            sides,
            filter,
            list,
            ui.Row(20, level, stars, awakening, shade, stage),
            ui.Row(20, kind, film, fight)
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        sides.SetOnTabChangeEvent(_ => fighters.Refresh());
    }

    protected override void Show()
    {
        if (DataBaseRoot.IsExist)
            fighters.Show(
                DataBaseRoot
                    .Instance.MasterData.DebugCharacterProperyList.Where(row =>
                        row.character_asset_name.Contains(inputField.Text, StringComparison.OrdinalIgnoreCase)
                    )
                    .Select(static row => row.character_id)
            );
    }

    private void Fill(int id, FrameIcon icon)
    {
        icon.look = Team.Contains(id) ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
        icon.ShowFace(id);
    }

    private void Choose(int id)
    {
        if (!Team.Remove(id) && Team.Count < MostFighters)
            Team.Add(id);
        fighters.Refresh();
    }

    private TestFighter Find(int id) =>
        known.GetValueOrDefault(id) ?? new TestFighter(id).With([level.Text, stars.Text, awakening.Text, "", shade.Text]);

    private void SetUp(int id) => Root.Over<DebugCharacterSettingViewer>(page => page.Setting(Find(id)), page => known[id] = page.Fighter);

    /// <summary>Those who were chosen for a side.</summary>
    /// <param name="side">0 for the own team, 1 for the opponents.</param>
    public IReadOnlyList<FighterSheet> FightersOf(int side) => [.. teams[side].Select(id => Find(id).ToSheet())];

    private void OnKindButton()
    {
        kindIndex = (kindIndex + 1) % kinds.Length;
        kindText.Content = kinds[kindIndex].Name;
    }

    /// <summary>Whoever chose nobody gets somebody.</summary>
    private void Fight()
    {
        var (order, kind) = (BattleStart.Practice(World), kinds[kindIndex]);
        static int Read(Engine.UI.InputField field, int usual) => int.TryParse(field.Text, out var wanted) ? wanted : usual;
        var setting = order.Setting;
        foreach (
            var (team, chosen, usual) in new[] { (setting.playerTeam, teams[0], kind.Own), (setting.enemyTeam, teams[1], kind.Others) }
        )
        {
            IReadOnlyList<int>? people = chosen.Count > 0 ? chosen : usual;
            if (people == null)
                continue;
            team.battleCharacters.Clear();
            team.battleCharacters.AddRange(people.Select(id => Find(id).ToSheet()));
        }
        (setting.mode, setting.spec.modeParam) = (kind.Mode, kind.Param);
        // Whoever shows something wants to come to its end.
        if (kind.Mode == Mode.Demo)
            setting.enemyTeam.aiDataAssetName = AiData.Gentle;
        setting.stage = new StageSetting(Read(stage, kind.Place), isReverse: false);
        setting.spec.introDemoId = Read(film, usual: -1);
        BattleStart.Run(order with { ReturnTag = sceneTag });
    }
}
