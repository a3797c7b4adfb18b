namespace Vortan.Game.Widgets;

/// <summary>Tabs for the difficulties that a story offers; hidden while there is only one.</summary>
public sealed class UIDifficultyTab : Component
{
    /// <summary>One tab for each difficulty, in their order.</summary>
    public required TabButtonGroup tabs { get; init; }

    public void SetOnTabChangeEvent(Action<DifficultyType> changed) => tabs.SetOnTabChangeEvent(index => changed((DifficultyType)index));

    /// <returns>The difficulty that is chosen now.</returns>
    public DifficultyType Setup(IEnumerable<StoryFunction.Number> numbers, DifficultyType first = DifficultyType.NORMAL)
    {
        var offered = numbers.Select(static number => (int)number.difficulty).Distinct().Order().ToArray();
        var chosen = offered.Contains((int)first) ? first : (DifficultyType)offered.FirstOrDefault();
        Owner.Active = offered.Length > 1;
        if (Owner.Active)
        {
            tabs.SetupActiveTabButton(offered);
            tabs.Setup((int)chosen);
        }
        return chosen;
    }
}

/// <summary>The badge that names the present difficulty. The normal one needs none.</summary>
public sealed class UIDifficultyAnimationObject : Component
{
    /// <summary>What is shown, or about to be.</summary>
    private DifficultyType wanted;

    public DifficultyType current { get; private set; }

    public required AnimationContller animator { get; init; }
    public required Image image { get; init; }
    public required Text words { get; init; }

    /// <summary>Field colour and word of a difficulty.</summary>
    public required Func<DifficultyType, (Engine.Drawing.Color Color, string Word)> Look { get; init; }

    public void Initialize(DifficultyType difficulty) => Show(wanted = difficulty);

    public void ChangeDifficulty(DifficultyType difficulty)
    {
        if (difficulty == wanted)
            return;
        wanted = difficulty;
        StopAll();
        Run(Steps());

        System.Collections.IEnumerator Steps()
        {
            if (current != DifficultyType.NORMAL)
            {
                animator.Play("out");
                while (animator.animatorIsPlaying)
                    yield return null;
            }
            Show(difficulty);
            if (difficulty != DifficultyType.NORMAL)
                animator.Play("in");
        }
    }

    private void Show(DifficultyType difficulty)
    {
        current = difficulty;
        image.Enabled = words.Enabled = difficulty != DifficultyType.NORMAL;
        if (image.Enabled)
            (image.Color, words.Content) = Look(difficulty);
    }
}
