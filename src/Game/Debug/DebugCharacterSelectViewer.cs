using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Setting;
using Vortan.Game.Battle;

namespace Vortan.Game.Debug;

/// <summary>A battle of any kind between any fighters, at any place, with any cut-scene before it.</summary>
public sealed class DebugCharacterSelectViewer(PageFrame frame) : MenuPage(frame)
{
    private const int MostFighters = 3,
        FieldWidth = 188;

    private static readonly BattleKind[] kinds =
    [
        new("Usual"),
        new("Practice", Mode.Trial),
        // The first fighter makes way for Wren. Sela holds the last bridge with Tovi and Okka.
        new("Demo 0", Mode.Demo, 0, [13, CharacterID.Ondri_01_9000, 20], [7, 4, 8], Place: 7),
        // Wren starts in the storm. Brill holds the old quay with Cob and Neri.
        new("Demo 1", Mode.Demo, 1, [CharacterID.Ondri_01_9000, 2, 13], [17, 20, 10], Place: 9),
        new("Demo", Mode.Demo, 2, [CharacterID.Ondri_01_9000, 2, 17]),
    ];

    /// <summary>The own team and the opponents.</summary>
    private readonly List<TestFighter>[] teams =
    [
        [],
        [],
    ];
    private int kindIndex;

    public required TabButtonGroup sides { get; init; }
    public required ThingList<int> fighters { get; init; }

    /// <summary>Places in the team.</summary>
    public required ThingList<int> selected { get; init; }
    public required Engine.UI.InputField level { get; init; }
    public required Engine.UI.InputField stars { get; init; }
    public required Engine.UI.InputField awakening { get; init; }
    public required Engine.UI.InputField shade { get; init; }
    public required Engine.UI.InputField stage { get; init; }

    /// <summary>A part of the names to show.</summary>
    public required Engine.UI.InputField inputField { get; init; }
    public required Engine.UI.InputField film { get; init; }
    public required Text kindText { get; init; }

    /// <summary>The mode of a battle, and its fighters and place if none are chosen.</summary>
    private sealed record BattleKind(
        string Name,
        Mode Mode = Mode.Ranker,
        int Param = 0,
        int[]? Own = null,
        int[]? Others = null,
        int Place = 0
    );

    private List<TestFighter> Team => teams[Math.Max(0, sides.currentIndex)];

    [Screen("DebugCharacterSelectViewer")]
    private static SceneObject View(UiKit ui)
    {
        DebugCharacterSelectViewer page = null!;
        var sides = ui.TabGroup(1024, 88, "Own team", "Opponents");
        var list = ui.Icons<int>(static (id, icon) => icon.ShowFace(id), id => page.OnClickAddButton(id));
        var selected = ui.Rows<int>(
            (place, row) => page.Fill(place, row),
            place => page.SetUp(place),
            place => page.OnClickRemoveButton(place),
            120
        );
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
        var film = ui.Field("Scene before it", 282, 110, mostCharacters: 8);
        var kind = ui.Button(kinds[0].Name, out var kindText, ButtonLook.Light, 282, 108);
        var (clear, fight) = (ui.Button("Clear", ButtonLook.Light, 200, 108), ui.Button("Fight", width: 200, height: 116));
        clear.onClick += () => page.OnClearButton();
        kind.onClick += () => page.OnKindButton();
        fight.onClick += () => page.Fight();
        return ui.Page(
            "Test fight",
            frame =>
                page = new DebugCharacterSelectViewer(frame)
                {
                    sides = sides,
                    fighters = list,
                    selected = selected,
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
            selected,
            ui.Row(20, level, stars, awakening, shade, stage),
            ui.Row(20, kind, film, clear, fight)
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        sides.SetOnTabChangeEvent(_ => ShowTeam());
    }

    protected override void Show()
    {
        if (!DataBaseRoot.IsExist)
            return;
        fighters.Show(
            DataBaseRoot
                .Instance.MasterData.DebugCharacterProperyList.Where(row =>
                    row.character_asset_name.Contains(inputField.Text, StringComparison.OrdinalIgnoreCase)
                )
                .Select(static row => row.character_id)
        );
        ShowTeam();
    }

    private void ShowTeam() => selected.Update(Enumerable.Range(0, Team.Count));

    private void Fill(int place, RowCell row)
    {
        var fighter = Team[place];
        row.Show(Words.Of(World, Kind.CHARACTER_NAME, fighter.Id), $"Lv:{fighter.Level}, Rnk:{fighter.Stars}, Rnk+:{fighter.Awakening}")
            .Action("Remove");
    }

    private TestFighter Create(int id) => new TestFighter(id).With([level.Text, stars.Text, awakening.Text, "", shade.Text]);

    private void OnClickAddButton(int id)
    {
        Team.Add(Create(id));
        ShowTeam();
    }

    private void OnClickRemoveButton(int place)
    {
        Team.RemoveAt(place);
        ShowTeam();
    }

    private void OnClearButton()
    {
        Team.Clear();
        ShowTeam();
    }

    private void SetUp(int place)
    {
        var team = Team;
        Root.Over<DebugCharacterSettingViewer>(page => page.Setting(team[place]), page => team[place] = page.Fighter);
    }

    /// <param name="side">0 for the own team, 1 for the opponents.</param>
    public IReadOnlyList<FighterSheet> FightersOf(int side) => [.. teams[side].Select(static fighter => fighter.ToSheet())];

    private void OnKindButton()
    {
        kindIndex = (kindIndex + 1) % kinds.Length;
        kindText.Content = kinds[kindIndex].Name;
    }

    private void Fight()
    {
        var (order, kind) = (BattleStart.Practice(World), kinds[kindIndex]);
        static int Read(Engine.UI.InputField field, int usual) => int.TryParse(field.Text, out var wanted) ? wanted : usual;
        var setting = order.Setting;
        foreach (
            var (team, chosen, usual) in new[] { (setting.playerTeam, teams[0], kind.Own), (setting.enemyTeam, teams[1], kind.Others) }
        )
        {
            TestFighter[]? people = chosen.Count > 0 ? [.. chosen] : usual?.Select(Create).ToArray();
            if (people == null)
                continue;
            team.battleCharacters.Clear();
            team.battleCharacters.AddRange(people.Take(MostFighters).Select(static fighter => fighter.ToSheet()));
        }
        (setting.mode, setting.spec.modeParam) = (kind.Mode, kind.Param);
        // A demo has to reach its end.
        if (kind.Mode == Mode.Demo)
            setting.enemyTeam.aiDataAssetName = AiData.Gentle;
        setting.stage = new StageSetting(Read(stage, kind.Place), isReverse: false);
        setting.spec.introDemoId = Read(film, usual: -1);
        BattleStart.Run(order with { ReturnTag = sceneTag });
    }
}
