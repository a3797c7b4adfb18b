using Vortan.Data.Characters;
using Vortan.Game.Growth;
using Vortan.Game.Tutorial;

namespace Vortan.Game.Fighters;

/// <summary>One fighter in full: he can be turned and looked at closely, and everything about him has its way to grow.</summary>
public sealed class CharacterDetailed : SceneBase
{
    private const float FirstTurn = 8;

    private int characterId = CharacterID.Ondri_01_9000;
    private IReadOnlyList<int> among = [];
    private bool isWhole;

    public required FigureView figure { get; init; }
    public required FigureHand hand { get; init; }
    public required Text nameText { get; init; }
    public required Text levelText { get; init; }
    public required Text titleText { get; init; }
    public required Text starText { get; init; }
    public required Text styleText { get; init; }
    public required Text powerText { get; init; }
    public required Image attribute { get; init; }
    public required Image ticks { get; init; }
    public required Image panel { get; init; }
    public required FighterSheet sheet { get; init; }
    /// <summary>Everything that is not the picture.</summary>
    public required SceneObject words { get; init; }
    public required SceneObject arrows { get; init; }

    /// <param name="among">The fighters between whom the player can turn, in their order; all of his own without them.</param>
    public void Setting(int id, IReadOnlyList<int>? among = null)
    {
        characterId = id;
        this.among = among ?? [.. UserDataRoot.Instance.UserData.unit.unitInfo.OrderByDescending(static unit => unit.level).ThenBy(static unit => unit.id).Select(static unit => unit.id)];
    }

    [Screen("CharacterDetailed", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        const float PanelTop = 1316;
        CharacterDetailed screen = null!;
        var words = ui.Node("words", 1080, 1920);
        void Put(float x, float y, Element element) => UiKit.TopLeft(element, x, y).SetParent(words, keepWorld: false);

        var figure = ui.Figure(1080, 1300);
        figure.Owner.Add(new TouchArea());
        var hand = figure.Owner.Add(new FigureHand { figure = figure });
        hand.Touched += () => screen.ShowWhole(!screen.isWhole);
        var (attribute, ticks) = (ui.Picture(Surfaces.AttributeSign("GRN", 80)), ui.Picture(UiKit.RarityTicks(0)));
        var (title, name) = (ui.Label("", Style.Kicker with { Outline = 4 }, width: 600), ui.Label("", Style.Name with { Size = 92, Outline = 5 }, width: 400));
        name.Overflow = Overflow.Fit;
        var (stars, level) = (ui.Label("", Style.Cell with { Outline = 4 }, Tint.Gold, 400), ui.Label("", Style.Number, Tint.Text, 270));
        var back = ui.IconButton("back", size: 96);
        back.seType = ButtonExpansion.SeType.Back;
        var (style, power) = (ui.Label("", Style.Cell, Tint.Soft, 260), ui.Label("", new TextStyle(40, 900) { Lean = .12f }, Tint.Text, 250, Align.Right));
        var panel = ui.Surface(Surfaces.Paper(), 1024, 560);
        var sheet = FighterSheet.Make(ui, 928, step => screen.Run(screen.Jump(step)));
        Put(28, 36, back);
        var equipment = ui.IconButton("ring", ui.Of(Kind.CHA, 4800), size: 96);
        equipment.onClick += () => screen.Run(screen.Root.Dress(screen.characterId));
        Put(940, 36, equipment);
        Put(36, 172, attribute);
        Put(132, 184, ui.Surface(Surfaces.Slat("rarity field", 56, Tint.Ink, .9f), 136, 56, ticks));
        Put(36, 276, title);
        Put(36, 312, name);
        Put(36, 430, stars);
        Put(28, PanelTop, panel);
        Put(76, PanelTop + 26, level);
        Put(340, PanelTop + 38, style);
        Put(612, PanelTop + 44, ui.Label(Texts.Com.Power, Style.Caption, Tint.Soft, 240));
        Put(754, PanelTop + 34, power);
        Put(76, PanelTop + 118, sheet);
        Put(76, PanelTop - 92, sheet.tabs);
        // What he can do, he also shows.
        sheet.Turned += face => { if (face == 1) figure.Strike("SpecialArts", .5f); else figure.Relax(); };

        var (previous, next) = (ui.IconButton("back", size: 84), ui.IconButton("next", size: 84));
        previous.seType = next.seType = ButtonExpansion.SeType.Arrow;
        previous.onClick += () => screen.Turn(-1);
        next.onClick += () => screen.Turn(1);
        var arrows = ui.Node("arrows", 1080, 84, UiKit.TopLeft(previous, 28, 0), UiKit.TopLeft(next, 968, 0));
        Put(0, 800, arrows);

        back.onClick += () =>
        {
            if (screen.piledSceneIndex >= 0) screen.SceneCloseAction(); else screen.Root.Back();
        };
        return ui.Screen(animation => screen = new CharacterDetailed
        {
            sceneType = SceneType.Info, animationContller = animation, figure = figure, hand = hand, titleText = title, nameText = name, starText = stars, levelText = level, styleText = style,
            powerText = power, attribute = attribute, ticks = ticks, panel = panel, sheet = sheet, words = words, arrows = arrows,
        }, ui.Backdrop(Surfaces.Paint("day", 1080, 1920, default, 0, (p, _) => p.Day())), ui.Node("page", 1080, 1920, UiKit.TopLeft(figure, 0, 40), words));
    }

    public override void BeforeLoad(Action loadEvent)
    {
        if (among.Count == 0) Setting(characterId);
        Show();
        base.BeforeLoad(loadEvent);
    }

    /// <summary>What the numbers mean, and then it is time for a name.</summary>
    protected override IEnumerator TutorialProc()
    {
        yield return TutorialFunction.PlayNaviAndMask(7901, UIMenuMask.Navi.PositionType.Center, () => panel.Owner.Rect);
        yield return TutorialFunction.OpenTutorialDialog(TutorialFunction.eTutorialCategory.CharaStatus);
        yield return new FirstTutorial(Root).Finish(UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE.CHARACTER_DETAIL);
    }

    private void Show()
    {
        ShowWhole(false);
        hand.Reset(FirstTurn);
        hand.Look();
        figure.Show(characterId, "HomeIdle", FirstTurn);
        ShowFacts();
    }

    private void ShowFacts()
    {
        var (root, row) = (UserDataRoot.Instance, DataBaseRoot.Original.character_property_master.GetData(characterId));
        attribute.Sprite = Surfaces.AttributeSign(Emblem.Attribute(row?.character_attribute_id ?? 0).Name!, 80);
        ticks.Sprite = UiKit.RarityTicks(Math.Clamp((int)(row?.character_rarity ?? 0), 0, 2));
        titleText.Content = Words.Of(World, Kind.CHARACTER_STATNAME, characterId).ToUpperInvariant();
        nameText.Content = Words.Of(World, Kind.CHARACTER_NAME, row?.character_standard_name_id ?? -1);
        arrows.Active = among.Count > 1;
        var own = root.UserData.unit.GetUnit(characterId);
        var stats = own != null ? Rise.Fighter(own) : new CharacterMasterProxy(characterId, 1, 0, 0, [new(1, characterId, 0, 0)]);
        var awakening = stats.plentyRank > 0 ? $"   {Words.Of(World, Texts.Cha.AwakeningOf, stats.plentyRank)}" : "";
        starText.Content = own != null ? FighterCard.Stars(stats.rank) + awakening : Words.Of(World, Texts.Cha.NotWithYou, root.UserData.Item.GetShard(characterId)?.count ?? 0,
            root.characterParameter.GetMinShardMasterData(characterId)?.shard_num ?? 0);
        levelText.Content = Words.Of(World, Texts.Com.Lv, stats.level);
        (styleText.Content, powerText.Content) = (CharacterParameterGenerator.GetBattleStyle(stats.character_battlestyle), Numbers.Grouped(stats.combat_power));
        sheet.Show(stats, own);
    }

    /// <summary>Nothing but the fighter, until the next touch.</summary>
    private void ShowWhole(bool isWhole)
    {
        this.isWhole = isWhole;
        words.Active = !isWhole;
    }

    private void Turn(int step)
    {
        var at = 0;
        while (at < among.Count && among[at] != characterId) at++;
        characterId = among[(at + step + among.Count) % among.Count];
        Show();
    }

    /// <summary>From what he lacks to the place where he gets it.</summary>
    private IEnumerator Jump(int step)
    {
        switch (step)
        {
            case 0: yield return Root.EventActionProc(SceneRoot.ActionType.ChangeScene, "TrainingFieldSelect"); break;
            case 1: Root.Open<MultiZPowerUseSelect>(); break;
            case 2: yield return Root.VisitBoards(characterId); break;
            case 3: yield return Root.EventActionProc(SceneRoot.ActionType.ChangeScene, "StoryList"); break;
        }
    }
}
