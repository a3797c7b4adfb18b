using Vortan.Content.Battle;
using Vortan.Content.World;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;

namespace Vortan.Content.Fighters;

/// <summary>As tables number it.</summary>
public enum Gender
{
    Man,
    Woman,
    Unknown,
}

/// <summary>Everything that makes one fighter. A new one is a subclass in the folder People, and texts; all tables follow from these.</summary>
public abstract class Person
{
    /// <summary>Seconds that the effects of ability buttons last.</summary>
    protected const int Long = 15,
        Short = 8;

    /// <summary>The hero first, then by number.</summary>
    public static IReadOnlyList<Person> All { get; } =
    [
        .. typeof(Person)
            .Assembly.GetTypes()
            .Where(static type => type.IsSubclassOf(typeof(Person)) && !type.IsAbstract)
            .Select(static type => (Person)Activator.CreateInstance(type)!)
            .OrderBy(static person => person.Card.IsAvatar ? 0 : person.Card.Id),
    ];

    public abstract CastMember Card { get; }

    public abstract Gender Gender { get; }

    /// <summary>Tags that conditions ask for.</summary>
    public virtual bool HasWideHat => false;
    public virtual bool IsMasked => false;

    /// <summary>How the fighter looks and moves. Number, name and wind come from the card.</summary>
    public abstract FighterDesign Design { get; }

    /// <summary>One of the kinds of voice that the sounds know.</summary>
    public abstract string Voice { get; }

    /// <summary>How the computer plays the fighter: a temper of <see cref="Plans"/>.</summary>
    public virtual string Plan => "Duellist";

    /// <summary>What happens without the player's doing. It tells how the fighter wants to be played.</summary>
    public virtual AbilityDesign? Talent => null;

    /// <summary>What the button beside the cards does, once in a battle.</summary>
    public abstract AbilityDesign Button { get; }

    /// <summary>What cards do in this fighter's hands alone. Their pages say so after the usual words.</summary>
    internal virtual (int Card, Wording Words)[] CardWords => [];

    /// <summary>Words for a strike card with <see cref="FighterDesign.HoldsAgainstTaps"/>.</summary>
    private protected static (int Card, Wording Words) HoldsAgainstTaps =>
        (Cards.Strike, ("Taps can't stop it, only a tackle can.", "タップでは止まらず、体当たりでだけ止まる。"));

    /// <summary>What the team gets for every step of rank, also from behind the ring. The words must not speak of the fighter.</summary>
    public abstract Deed Reserve { get; }

    public static Person Get(string name) => All.First(person => person.Card.Name == name);

    /// <summary>A button also brings the ultimate card.</summary>
    protected static AbilityDesign Good(string english, string japanese, params Deed[] deeds) =>
        new(english, japanese, Pressed.Do(deeds), Pressed.Do(GoldenCard.By(0)));

    public override string ToString() => Card.Name;
}
