using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using Glyphset.Runtime;
using ProtoBuf;
using Vortan.Battle.Abilities;
using Vortan.Battle.Actions;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Tests.Plain;
using Vortan.Core;
using Vortan.Data;
using Vortan.Peer.Messages;
using Vortan.Rules.Master;

namespace Vortan.Battle.Tests;

/// <summary>
/// The minor version has to rise whenever something changes that two players' programs must have in common: only then do they know that
/// one of them needs an update. These digests tell when it was forgotten.
/// </summary>
public class VersionTests
{
    /// <summary>The version with which the digests below were taken.</summary>
    private const string Taken = "1.4";

    [Fact]
    public void FightsAreThoseOfTheVersion() => Compare("4EBCF7CD97F63BDA", Fights());

    [Fact]
    public void MessagesAreThoseOfTheVersion() => Compare("B96CE0B402FA3666", Messages());

    /// <summary>Servers send fighters' actions and abilities, which name these classes and their fields.</summary>
    [Fact]
    public void CommandsOfActionsAreThoseOfTheVersion() => Compare("1F4E82E419BEC30B", Commands());

    /// <summary>Abilities name ailments by numbers, and stages their tasks. An older program doesn't know new ones.</summary>
    [Fact]
    public void NumbersAreThoseOfTheVersion() => Compare("13DD3A62C8A52284", Numbers(), "names");

    [Fact]
    public void ServersDemandTheirOwnVersion()
    {
        var (major, minor) = AppVersion.Read(AppVersion.Number);
        Assert.StartsWith($"{major}.{minor}.", AppVersion.Text);
        Assert.Equal(
            [false, false, true, true],
            new[] { (major, minor), (major - 1, minor + 1), (major, minor + 10), (major + 1, 0) }.Select(static demanded =>
                AppVersion.IsOlderThan(demanded.Item1, demanded.Item2)
            )
        );
    }

    /// <param name="harmless">What players don't notice, although it is among the facts.</param>
    private static void Compare(string expected, IEnumerable<string> facts, string harmless = "the tests' plain field or its fighters")
    {
        var digest = Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(string.Join('\n', facts))))[..16];
        var (major, minor) = AppVersion.Read(AppVersion.Number);
        var isRaised = Taken != $"{major}.{minor}";
        var next = $"{major}.{(isRaised ? minor : minor + 1)}";
        Assert.True(
            digest == expected,
            $"Players with version {Taken} would notice this change. "
                + (isRaised ? "" : $"Set <Version> in Directory.Build.props to {next}.0. ")
                + $"In VersionTests, set {nameof(Taken)} to \"{next}\" and this digest to \"{digest}\". "
                + $"If only {harmless} have changed, the digest is enough."
        );
    }

    /// <summary>
    /// Plays ten seeded battles, every second one in Tandem. Returns a line for each team after each phase: the hash that two machines
    /// compare during a fight, and each fighter's health.
    /// </summary>
    private static List<string> Fights()
    {
        var course = new List<string>();
        for (var seed = 10; seed < 20; seed++)
        {
            var setting = PlainFighters.Versus(PlainFighters.Team(seed), PlainFighters.Team(seed + 100));
            if (seed % 2 == 0)
                (setting.mode, setting.playerSubTeam) = (Mode.Dop, PlainFighters.Team(seed + 1000, 1));
            var session = BattleSession.Create(
                setting,
                PlainFighters.Content,
                new PlainField(),
                new PlainBot(seed),
                new PlainBot(~seed),
                abilities: new PlainAbilities(),
                partnerInput: new PlainBot(seed + 7)
            );
            session.Manager.sequenceManager.onClosedPhase += phase =>
            {
                foreach (var team in session.Manager.Sides())
                {
                    var health = team.status.varCharaStatus.Select(static fighter => (int)fighter.health);
                    course.Add($"{phase} {team.prevCalcuratedStatusHash} {string.Join(' ', health)}");
                }
            };
            for (var second = 0; !session.HasEnded && second < 1000; second++)
                session.Step(1);
        }
        return course;
    }

    /// <summary>The fields of all messages between clients and servers, and between two players' programs.</summary>
    private static IEnumerable<string> Messages()
    {
        var servers = typeof(Request)
            .Assembly.GetTypes()
            .Where(static type => type.IsDefined(typeof(MessageAttribute)) || type.IsDefined(typeof(RecordAttribute)))
            .Select(static type =>
            {
                var layout = type.GetConstructors().Select(static maker => maker.GetParameters()).MaxBy(static fields => fields.Length)!;
                return $"{type} {type.GetCustomAttribute<MessageAttribute>()?.Id} {string.Join(", ", layout.AsEnumerable())}";
            });
        var players =
            from type in typeof(PeerMessageHeader).Assembly.GetTypes()
            where type.IsDefined(typeof(ProtoContractAttribute))
            from field in type.GetFields()
            select $"{type} {field.GetCustomAttribute<ProtoMemberAttribute>()?.Tag} {field.FieldType}";
        return Sorted(servers.Concat(players));
    }

    private static IEnumerable<Type> CommandTypes =>
        typeof(KelvoScriptBase)
            .Assembly.GetTypes()
            .Where(static type =>
                !type.IsAbstract && (type.IsSubclassOf(typeof(KelvoScriptBase)) || type.IsSubclassOf(typeof(AbilityEffectBase)))
            );

    private static IEnumerable<string> Commands() =>
        Sorted(CommandTypes.SelectMany(static type => StoredFields.Of(type).Select(field => $"{type.Name} {field}").Append(type.Name)));

    private static IEnumerable<string> Numbers() =>
        Sorted(
            CommandTypes
                .SelectMany(StoredFields.Of)
                .Select(static field => field.FieldType)
                .Where(static type => type.IsEnum)
                .Append(typeof(TaskKind))
                .Distinct()
                .Select(static type =>
                    $"{type.Name} {string.Join(' ', Enum.GetNames(type))} {string.Join(' ', Enum.GetValuesAsUnderlyingType(type).Cast<object>())}"
                )
        );

    /// <summary>The order of reflection may change from run to run.</summary>
    private static IEnumerable<string> Sorted(IEnumerable<string> lines) => lines.Order(StringComparer.Ordinal);
}
