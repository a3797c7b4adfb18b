using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Scenario;

/// <summary>Fighters in their full size, who move by themselves while nobody speaks.</summary>
public sealed class StoryDemoModelViewer : Component
{
    /// <summary>By the numbers that scripts have for them.</summary>
    private static readonly string[] motions = ["Idle", "HomeGreet", "HomeTalk", "HomeCheer", "Provocation", "DemoStart", "DemoLose"];

    private const float ShadowWidth = 1.25f;

    public required FigureView figure { get; init; }

    public static StoryDemoModelViewer Make(UiKit ui)
    {
        var figure = ui.Figure(1080, 1500);
        var shadow = ui.Picture(AdvGraphicObjectCharacter.Shadow);
        figure.StandOn(shadow, ShadowWidth);
        var root = ui.Node("model viewer", 1080, 1500, UiKit.At(shadow, .5f, .5f), figure);
        root.Active = false;
        return root.Add(new StoryDemoModelViewer { figure = figure });
    }

    public IEnumerator Create(int fighter, Vector3 place, float turn)
    {
        Owner.Active = true;
        figure.Look(new(0, 1.2f, 5.6f), new(0, 1, 0), 26);
        figure.Clear();
        yield return figure.Add(fighter, place, turn, isAlone: true);
    }

    public void Play(int motion)
    {
        Owner.Active = true;
        figure.Play(motions[Math.Clamp(motion, 0, motions.Length - 1)], thenLoop: motions[0]);
    }

    public bool IsPlaying => figure.Animator is { } body && body.Exists() && body.StateName() != motions[0];

    public void Stop() => Owner.Active = false;
}

/// <summary>Somebody's card, as his friends keep it.</summary>
public sealed class StoryDemoCharacterDetail : Component
{
    private const float Width = 700,
        Height = 1000;

    public required SimpleDetailedCreate card { get; init; }
    public required Animator animator { get; init; }

    public static StoryDemoCharacterDetail Make(UiKit ui)
    {
        var card = ui.DetailedCard(Width, Height);
        var root = ui.Node("character detail", Width, Height, card);
        var animator = root.Add(new Animator());
        animator.AddState(
            "Story",
            Move.Fade(0, 1, .15f).With(Move.Scale(1.4f, 1, .35f, Eases.OutBack)).Then(Move.Hold(1.6f)).Then(Move.Fade(1, 0, .25f))
        );
        root.Active = false;
        return root.Add(new StoryDemoCharacterDetail { card = card, animator = animator });
    }

    public IEnumerator PlayAnimation(string animation, int cardId)
    {
        Owner.Active = true;
        card.Setup(cardId);
        animator.Play(animation);
        while (!animator.IsOver())
            yield return null;
        Owner.Active = false;
    }
}
