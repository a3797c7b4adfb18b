using Vortan.Game.Battle;

namespace Vortan.Game.Items;

/// <summary>A fighter greets the player because he has just joined. A tap goes on.</summary>
public sealed class CharacterGetProduction : SceneBase, IPiled
{
    private const float AtLeast = .6f;

    private int characterId;

    public required FigureView figure { get; init; }
    public required Text head { get; init; }
    public required Text nameText { get; init; }
    public required Text detail { get; init; }
    public required Confetti confetti { get; init; }

    public void Setting(int characterId) => this.characterId = characterId;

    [Screen("CharacterGetProduction", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        var figure = ui.Figure(1080, 1500);
        var head = ui.BigWord(Texts.Com.NewFriend, UiKit.WordLook.Gold, 1000, 130);
        var name = ui.Label("", Style.Name with { Size = 104, Outline = 5 }, width: 1000, align: Align.Center);
        var detail = ui.Label("", Style.Number with { Outline = 4 }, Tint.GoldHigh, 1000, Align.Center);
        var hint = ui.Label(Texts.Com.TapToGoOn, Style.Caption with { Outline = 3 }, Tint.White, 1000, Align.Center);
        var confetti = ui.Confetti(60);
        foreach (var line in new Text[] { head, name, detail })
            line.Overflow = Overflow.Fit;
        var page = ui.Node(
            "page",
            1080,
            1920,
            UiKit.TopLeft(figure, 0, 210),
            UiKit.TopLeft(head, 40, 90),
            UiKit.TopLeft(name, 40, 1540),
            UiKit.TopLeft(detail, 40, 1680),
            UiKit.TopLeft(hint, 40, 1800),
            UiKit.At(confetti, .5f, .6f)
        );
        return ui.Screen(
            animation => new CharacterGetProduction
            {
                sceneType = SceneType.Etc,
                animationContller = animation,
                figure = figure,
                head = head,
                nameText = name,
                detail = detail,
                confetti = confetti,
            },
            ui.Backdrop(Surfaces.Paint("day", 1080, 1920, default, 0, (p, _) => p.Day())),
            page
        );
    }

    public override void BeforeLoad(Action loadEvent)
    {
        figure.Look(new(0, 1.2f, 4.6f), new(0, 1.02f, 0), 27);
        figure.Show(characterId, "HomeIdle", 6);
        nameText.Content = Words.Of(World, Kind.CHARACTER_NAME, characterId);
        detail.Content = Words.Of(World, Kind.CHARACTER_STATNAME, characterId);
        base.BeforeLoad(loadEvent);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        confetti.Burst(strength: 1.3f);
        figure.Say(FigureCall.Cheer);
        Run(Steps());

        IEnumerator Steps()
        {
            yield return Wait.Seconds(AtLeast);
            yield return this.WaitForTap(() => Root.CloseScene(closeTargetScene: this));
        }
    }
}
