using System.Text.RegularExpressions;

namespace Vortan.Generators;

/// <summary>
/// Gives numbered members one list: <c>item1_id, item2_id</c> are also <c>items_id</c>, the number becomes a plural.
/// With two numbers, <c>slot1_effect1, slot1_effect2 …</c> are <c>slots_effects</c>, a list of lists.
/// </summary>
internal static class Families
{
    private static readonly Regex Number = new("[0-9]+");

    /// <summary>A property for each family, for a class whose members have these names and types.</summary>
    public static IEnumerable<string> Lists(IEnumerable<(string Name, string Type)> members, string setter)
    {
        // Where the search for the next number ends: a list of lists has its outer number on the left.
        var left = members.Select(member => (member.Name, member.Type, End: member.Name.Length)).ToList();
        var names = new HashSet<string>(left.Select(member => member.Name));
        while (left.Count > 0)
        {
            var families = left.SelectMany(member =>
                    Number
                        .Matches(member.Name)
                        .Cast<Match>()
                        .Where(number => number.Index < member.End)
                        .Select(number =>
                            (Member: member, Place: number.Index, Number: int.Parse(number.Value), Name: Plural(member.Name, number))
                        )
                )
                .GroupBy(one => (one.Name, one.Place))
                .Where(family => family.Count() > 1 && family.Select(one => one.Number).SequenceEqual(Enumerable.Range(1, family.Count())))
                .Where(family => names.Add(family.Key.Name))
                .Select(family => (family.Key, Members: family.Select(one => one.Member).ToArray()))
                .ToList();
            foreach (var (key, same) in families)
                yield return Property(key.Name, same.Select(member => (member.Name, member.Type)).ToArray(), setter);
            left = families.ConvertAll(family =>
                (family.Key.Name, Type(family.Members.Select(member => member.Type)) + "[]", family.Key.Place)
            );
        }
    }

    private static string Property(string name, (string Name, string Type)[] members, string setter)
    {
        var type = Type(members.Select(member => member.Type));
        var values = members.Select(
            (member, i) => $"if (value.Length > {i}) {member.Name} = {(member.Type == type ? "" : $"({member.Type})")}value[{i}];"
        );
        return $"public {type}[] {name} {{ get => [{string.Join(", ", members.Select(member => member.Name))}]; {setter} {{ {string.Join(" ", values)} }} }}";
    }

    /// <summary>Small numbers are read as int, like all others.</summary>
    private static string Type(IEnumerable<string> types) => types.All(type => type is "byte" or "short" or "int") ? "int" : types.First();

    private static string Plural(string name, Match number)
    {
        var (before, after) = (name.Substring(0, number.Index).TrimEnd('_'), name.Substring(number.Index + number.Length));
        // "element_a1": a letter that tells groups apart has no plural.
        var isLetter = before.Length > 1 && before[before.Length - 2] == '_';
        var plural =
            isLetter ? before
            : before.EndsWith("y") ? before.Substring(0, before.Length - 1) + "ies"
            : before + (before.EndsWith("s") ? "es" : "s");
        return plural + after;
    }
}
