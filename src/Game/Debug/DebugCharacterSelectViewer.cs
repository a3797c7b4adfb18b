using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Battle;

namespace Vortan.Game.Debug;

/// <summary>A battle between any fighters of any level, stars and awakening, at any place.</summary>
public sealed class DebugCharacterSelectViewer(PageFrame frame) : MenuPage(frame)
{
    private const int MostFighters = 3,
        UsualLevel = 100,
        HighestLevel = 9999,
        FieldWidth = 176;

    private readonly List<int>[] teams =
    [
        [],
        [],
    ];

    public required TabButtonGroup sides { get; init; }
    public required ThingList<int> fighters { get; init; }
    public required Engine.UI.InputField level { get; init; }
    public required Engine.UI.InputField stars { get; init; }
    public required Engine.UI.InputField awakening { get; init; }
    public required Engine.UI.InputField stage { get; init; }

    private List<int> Team => teams[Math.Max(0, sides.currentIndex)];

    [Screen("DebugCharacterSelectViewer", "DebugCharacterSettingViewer")]
    private static SceneObject View(UiKit ui)
    {
        DebugCharacterSelectViewer page = null!;
        var sides = ui.TabGroup(1024, 88, "Own team", "Opponents");
        var list = ui.Icons<int>((id, icon) => page.Fill(id, icon), id => page.Choose(id));
        Engine.UI.InputField Field(string name, int digits) => ui.Field(name, FieldWidth, 110, mostCharacters: digits);
        var (level, stars, awakening, stage) = (Field("Level", 4), Field("Stars", 2), Field("Gold", 1), Field("Place", 3));
        var fight = ui.Button("Fight", width: 240, height: 116);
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
                    stage = stage,
                },
            sides,
            list,
            ui.Row(20, level, stars, awakening, stage, fight)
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
            fighters.Show(DataBaseRoot.Original.character_spec_master.data.Select(static row => row.character_id));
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

    /// <summary>Whoever chose nobody gets somebody.</summary>
    private void Fight()
    {
        var order = BattleStart.Practice(World);
        static int Read(Engine.UI.InputField field, int usual, int least, int most) =>
            Math.Clamp(int.TryParse(field.Text, out var wanted) ? wanted : usual, least, most);
        var strength = Read(level, UsualLevel, 1, HighestLevel);
        var (rank, gold) = (Read(stars, 0, 0, PlentyFunction.Z_RANK_MAX), Read(awakening, 0, 0, PlentyFunction.PLENTY_RANK_MAX));
        foreach (var (team, chosen) in new[] { (order.Setting.playerTeam, teams[0]), (order.Setting.enemyTeam, teams[1]) })
        {
            if (chosen.Count == 0)
                continue;
            team.battleCharacters.Clear();
            team.battleCharacters.AddRange(chosen.Select(id => new CharacterMasterProxy(id, strength, rank, gold).ToSheet()));
        }
        if (int.TryParse(stage.Text, out var place))
            order.Setting.stage = new StageSetting(place, isReverse: false);
        BattleStart.Run(order with { ReturnTag = sceneTag });
    }
}
