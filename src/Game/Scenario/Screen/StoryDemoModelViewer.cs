using Vortan.Assets.Sounds;
using Vortan.Engine.Animation;

namespace Vortan.Game.Scenario;

/// <summary>Shows fighters in their full size, one or several, before the place or in a picture of their own.</summary>
public sealed class StoryDemoModelViewer : Component
{
    private const float MIN_SIZE = .65f,
        MAX_SIZE = 2.28f,
        minCameraSize = 18,
        maxCameraSize = 32;
    private const float ShadowWidth = 1.25f;
    public const int Width = 1080,
        Height = 1500;

    /// <summary>Keeps the feet on the ground of a place.</summary>
    private readonly Dictionary<int, (Image Shadow, Vector3 Place)> shadows = [];

    public required FigureView figure { get; init; }
    public required StoryDemoCharacterModel uiCharacter { get; init; }

    /// <summary>The place behind them, which comes and goes with them; empty for none.</summary>
    public string StageName { get; set; } = "";

    public static StoryDemoModelViewer Make(UiKit ui)
    {
        var figure = ui.Figure(Width, Height);
        figure.ComesAtOnce = true;
        var root = ui.Node("model viewer", Width, Height, figure);
        root.Active = false;
        var people = root.Add(new StoryDemoCharacterModel { figure = figure });
        root.Add(new SceneGhost { figure = figure, people = people });
        return root.Add(new StoryDemoModelViewer { figure = figure, uiCharacter = people });
    }

    /// <summary>Builds a fighter, hidden until the first action.</summary>
    /// <param name="turn">Degrees about the axes.</param>
    public IEnumerator Create(int productionId, Vector3 place, Vector3 turn, SoundPlayer? sounds)
    {
        Owner.Active = true;
        figure.Camera.Soften();
        yield return uiCharacter.CreateModel(productionId, place, turn, sounds);
        if (!shadows.ContainsKey(productionId))
        {
            var shadow = new UiKit(World).Picture(AdvGraphicObjectCharacter.Shadow);
            shadow.Owner.SetParent(Owner);
            shadow.Owner.SiblingIndex = 0;
            shadows.Add(productionId, (shadow, place));
        }
        SetView();
        Owner.Active = uiCharacter.IsAnybodySeen;
    }

    /// <param name="image">Shows them instead of the whole screen.</param>
    public void Play(int productionId, int motion, StoryDemoProductionImage? image)
    {
        Owner.Active = true;
        figure.Picture.Alpha = image == null ? 1 : 0;
        image?.Source = figure.Picture;
        uiCharacter.Play(productionId, motion);
    }

    public bool IsPlaying(int productionId) => uiCharacter.IsPlaying(productionId);

    public void Stop(int productionId)
    {
        uiCharacter.Stop(productionId);
        Owner.Active = uiCharacter.IsAnybodySeen;
    }

    /// <summary>Removes all characters before the next scene.</summary>
    public void Clear()
    {
        uiCharacter.Clear();
        foreach (var (shadow, _) in shadows.Values)
            shadow.Owner.Destroy();
        shadows.Clear();
        StageName = "";
        Owner.Active = false;
    }

    protected override void OnUpdate()
    {
        foreach (var (id, (shadow, _)) in shadows)
            shadow.Enabled = uiCharacter.IsSeen(id);
    }

    /// <summary>The taller the people, the wider the view.</summary>
    private void SetView()
    {
        var rate = Math.Clamp(1 - (MAX_SIZE - figure.Top) / (MAX_SIZE - MIN_SIZE), 0, 1);
        figure.Look(new(0, 1.2f, 5.6f), new(0, 1, 0), float.Lerp(minCameraSize, maxCameraSize, rate));
        foreach (var (shadow, place) in shadows.Values)
        {
            var (middle, edge) = (figure.Seen(place), figure.Seen(place + new Vector3(ShadowWidth / 2, 0, 0)));
            UiKit.At(shadow, .5f, .5f, middle.X, middle.Y);
            shadow.Transform.LocalScale = new(2 * (edge.X - middle.X) / shadow.Owner.Rect.Width);
        }
    }
}

/// <summary>A character's card.</summary>
public sealed class StoryDemoCharacterDetail : Component
{
    private const float Width = 700,
        Height = 1000;

    public required SimpleDetailedCreate card { get; init; }
    public required Animator animator { get; init; }

    public static StoryDemoCharacterDetail Make(UiKit ui)
    {
        var card = ui.DetailedCard(Width, Height, edge: 22);
        var root = ui.Node("character detail", Width, Height, card);
        var animator = root.Add(new Animator());
        animator.AddState(
            "Story",
            Move.Fade(0, 1, .15f).With(Move.Scale(1.4f, 1, .35f, Eases.OutBack)).Then(Move.Hold(1.6f)).Then(Move.Fade(1, 0, .25f))
        );
        root.Active = false;
        return root.Add(new StoryDemoCharacterDetail { card = card, animator = animator });
    }

    /// <param name="isPlenty">The picture of the awakened fighter.</param>
    public IEnumerator PlayAnimation(string animation, int cardId, bool isPlenty)
    {
        Owner.Active = true;
        card.Setup(cardId, isPlenty);
        new UiKit(World).Enliven(card.character, cardId, isPlenty, Width * UiKit.CardCorner);
        animator.Play(animation);
        while (!animator.IsOver())
            yield return null;
        Owner.Active = false;
    }
}
