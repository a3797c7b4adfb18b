using Vortan.Content.World;

namespace Vortan.Content.Fighters;

/// <summary>All fighters, by card number. Each has one bold silhouette, three main colours and one accent.</summary>
public static class Roster
{
    /// <summary>The hero's number among the designs; her card has another one.</summary>
    private const int Hero = 1;

    public static readonly IReadOnlyList<FighterDesign> All = Of(static card => card.IsPlayable);

    /// <summary>The hero's forms; they share her number.</summary>
    public static readonly IReadOnlyList<FighterDesign> Forms = [HeroForms.Windborne(), HeroForms.Stormborne()];

    /// <summary>The hero, in each form and all clothes, for cards and faces.</summary>
    public static readonly IReadOnlyList<FighterDesign> Dressed =
    [
        .. Forms.Prepend(All[0]).SelectMany(static design => design.Wardrobe.Where(static clothes => !clothes.IsUsual).Select(design.In)),
    ];

    /// <summary>A sack on a pole, for practice and missing fighters.</summary>
    public static readonly FighterDesign StrawSam = Of(static card => card.Id == Cast.Dummy)[0];

    /// <summary>Opponents that players can't get.</summary>
    public static readonly IReadOnlyList<FighterDesign> Giants = Of(static card => !card.IsPlayable && card.Id != Cast.Dummy);

    /// <summary>The straw man replaces unknown fighters.</summary>
    public static FighterDesign Get(int id) => All.Concat(Giants).FirstOrDefault(d => d.Id == id) ?? StrawSam;

    public static FighterDesign Get(string name) =>
        All.Concat(Giants).Concat(Forms).Concat(Dressed).FirstOrDefault(d => d.Name == name) ?? StrawSam;

    private static FighterDesign[] Of(Func<CastMember, bool> isMeant) =>
        [
            .. Person
                .All.Where(person => isMeant(person.Card))
                .Select(static person =>
                    person.Design with
                    {
                        Id = person.Card.IsAvatar ? Hero : person.Card.Id,
                        Name = person.Card.Name,
                        Attribute = Cast.Code(person.Card.Wind),
                    }
                ),
        ];
}
