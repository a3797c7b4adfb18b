/*
 * Runs fights between built fighters in a world of its own, stepped by hand at 60 frames a second.
 * The constructor enters that world and gives it master data and an asset holder, both backed by a
 * fresh temporary folder. Begin and BeginTandem turn casts into a battle setting, add a ring and
 * step until the first round. Casts are built once per name and shared by all instances, while
 * world, scope and folder belong to one instance and end with Dispose.
 */
using System.Collections.Concurrent;
using Vortan.Assets.Bundles;
using Vortan.Assets.Holders;
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Content;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Content.World;
using Vortan.Data.Files;
using Vortan.Data.Master;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;
using Vortan.Rules.Master;

namespace Vortan.Tests;

/// <summary>Fights of two with the bodies that a player sees, without scenes, servers and display. They go the same way each time.</summary>
internal sealed class Duels : IDisposable
{
    /// <summary>
    /// Counted in frames: 600 steps of 1/60 second give the beginning ten seconds before Begin
    /// fails.
    /// </summary>
    private const int LongestBeginning = 600;

    private static readonly OriginalMasterData master = new ContentPack().Master;
    private static readonly BattleContent content = MasterContent.Create(master, FighterSequences.Tuning, AbilityBook.AllAssets) with
    {
        plans = Plans.All,
    };

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("duels");
    private readonly World.Scope scope;

    public Duels()
    {
        // Entered first, because the scene object and the asset holder below are made without
        // being told a world.
        scope = World.Enter();
        new SceneObject("master").Add(new DataBaseRoot(new MasterFiles(folder.FullName, "a key for tests."), host: null!, master));
        AssetHolderRoot.Create(
            new AssetBundleManagerVortan(new BundleStore(folder.FullName), new BundleDownloads(HttpDownloads.Connect(new()))),
            new()
        );
    }

    public World World { get; } = new() { Random = new(1) };

    public void Dispose()
    {
        // The world goes while its scope is still entered, and the folder last, since files and
        // bundles were given its path.
        World.Dispose();
        scope.Dispose();
        folder.Delete(recursive: true);
    }

    public void Step() => World.Step(1 / 60f);

    /// <summary>Making all of them takes long, so each is made once, when a test needs it.</summary>
    private static readonly ConcurrentDictionary<string, Lazy<BattleCast>> people = new();

    /// <summary>
    /// Distinct drops repeated names, and AsOrdered keeps the order of the cast although the
    /// fighters are built in parallel.
    /// </summary>
    public static BattleCast[] Everybody =>
        [.. Cast.Playable.Select(static member => member.Name).Distinct().AsParallel().AsOrdered().Select(Get)];

    /// <summary>
    /// Threads that race for a name may each make a Lazy, but one is stored and handed to all, so
    /// the costly CastOf runs once.
    /// </summary>
    public static BattleCast Get(string name) => people.GetOrAdd(name, static name => new(() => CastOf(Cast.Get(name)))).Value;

    /// <summary>The ring as the first round begins; the caller destroys its object.</summary>
    public BattleRing Begin(BattleCast own, BattleCast other, StageModel stage, params BattleCast[] further)
    {
        BattleCast[] others = [other, .. further];
        return Begin(Between(own, others), [own, .. others], stage);
    }

    public BattleRing BeginTandem(BattleCast own, BattleCast partner, BattleCast giant, StageModel stage)
    {
        // The partner's team is the player's side of a second setting, whose other side is
        // dropped.
        var setting = Between(own, giant);
        (setting.mode, setting.playerSubTeam) = (Mode.Dop, Between(partner, giant).playerTeam);
        return Begin(setting, [own, partner, giant], stage);
    }

    private static BattleSetting Between(BattleCast own, params BattleCast[] others) =>
        BattleStart.Between([own.Id], [.. others.Select(static cast => cast.Id)], seed: 7, stage: 1).Setting;

    /// <param name="casts">The player's fighter, a partner's and the opponents.</param>
    private BattleRing Begin(BattleSetting setting, BattleCast[] casts, StageModel stage)
    {
        setting.hasIntroAction = false;
        // Zip pairs forms and casts by position, so the casts must come as player, partner,
        // opponents. It stops at the shorter list, and two forms with the same key would make
        // ToDictionary throw.
        var ring = new SceneObject("ring").Add(
            new BattleRing(
                setting
                    .playerTeam.battleCharaForms.Concat(setting.playerSubTeam?.battleCharaForms ?? [])
                    .Concat(setting.enemyTeam.battleCharaForms)
                    .Zip(casts)
                    .ToDictionary(static pair => BattleCast.KeyOf(pair.First), static pair => pair.Second),
                new NoPresentation(),
                stage
            )
            {
                Setting = setting,
                Content = content,
            }
        );
        for (var frame = 0; ring.Battle.currentFlowRole != FlowRole.Round; frame++)
        {
            Assert.True(frame < LongestBeginning, "The fight does not begin.");
            Step();
        }
        return ring;
    }

    private static BattleCast CastOf(CastMember member)
    {
        var design = Roster.Get(member.Name);
        var fighter = design.Build();
        return new(member.Id, 0, design.Name, design.Attribute, design.ToBattle(), fighter.Model, fighter.Bake())
        {
            Cameras = CameraMotions.Bake(design.Temper, design.Proportions.Height),
            Portrait = null!,
            Size = 0,
            ArtsNames = [],
        };
    }
}
