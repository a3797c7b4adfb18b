using System.Collections;
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Rules;
using Vortan.Engine.Input;
using Vortan.Game.Party;
using Vortan.Game.Results;
using Vortan.Game.Shell;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;
using Vortan.Net;

namespace Vortan.Tour;

/// <summary>
/// The story of a new player from its first battle on, without the lessons: <c>--hour 9</c>. Says what covers
/// the picture after each victory until his hands are free, among the stories and then at home, and keeps a picture of each ring, result
/// and cover.
/// </summary>
internal static class HourStops
{
    public const int Wren = 9000;
    private const int Episodes = 8;

    /// <summary>After so many seconds nothing more comes.</summary>
    private const int Quiet = 8;

    /// <summary>Whoever has won wants to go on soon.</summary>
    private const int MostCovers = 2;

    public static IEnumerable<Stop> Of(int victories) =>
        Enumerable.Range(0, victories).Select(static i => new Stop($"hour-{1 + i / Episodes}-{1 + i % Episodes}", v => Play(v, i)));

    /// <summary>Whom the player has won, without Wren.</summary>
    public static IEnumerable<int> Friends =>
        UserDataRoot.Instance.UserData.unit.unitInfo.Select(static unit => unit.id).Where(static id => id != Wren);

    /// <summary>A new player who has drawn once and won so many episodes, without a single fight: for a look at any page as he sees it.</summary>
    public static Stop Won(int victories) =>
        new(
            $"won-{victories}",
            v =>
            {
                using var _ = v.Host.World.Enter();
                var root = SceneRoot.Instance;
                var won = root.Run(Steps());
                v.Until(() => won.IsDone, $"{victories} victories", 60);
                root.Go("Home");
                v.Until(static () => SceneRoot.Instance is { isChange: false, activeScene: Game.Home.Home }, "the way home");

                IEnumerator Steps()
                {
                    const int FirstDraw = 10;
                    var (server, nonce) = (ClientRequest.Instance, TimeFunction.NowUnixTime);
                    yield return root.UpdateTutorialGroupProc(UserData.TutorialData.TUTORIAL_GROUP_MAX + 1);
                    yield return server.ExecuteGasha(new ExecuteGashaRequest(0, FirstDraw, 0, nonce++));
                    const int EventsOpen = 4;
                    var tables = DataBaseRoot.Original;
                    foreach (
                        var stage in tables
                            .story_main.data.Take(victories)
                            .Select(static row => row.story_master_normal_id)
                            .Concat(victories > EventsOpen ? [tables.story_event_group.data[0].story_event_story_master_normal_id] : [])
                    )
                    {
                        HomeStops.Clock.Ahead += TimeSpan.FromMinutes(5);
                        yield return server.PlayStoryBattle(
                            new PlayStoryBattleRequest(0, stage, 0, Wren, -1, -1, -1, -1, -1, 0, 0, nonce++)
                        );
                        yield return server.GetResultStoryBattle(
                            new GetResultStoryBattleRequest(0, 1, 0, UserDataRoot.Instance.sessionInfo, 0, nonce++)
                        );
                    }
                    yield return PartySave.Save(
                        root,
                        UserDataRoot.Instance.UserData.party.activePartyIndex,
                        [new(Wren), .. Friends.Take(5).Select(static id => new PartyMember(id))],
                        "",
                        static () => { }
                    );
                    // As if he had heard of everything.
                    foreach (var mode in GameModeLockFlow.GetGameModeUnlockIds().ToArray())
                        yield return root.UpdateGameModeUnlockProc(mode);
                }
            }
        );

    private static void Play(Visitor v, int before)
    {
        using var _ = v.Host.World.Enter();
        var (root, name) = (SceneRoot.Instance, $"hour-{1 + before / Episodes}-{1 + before % Episodes}");
        if (before == 0)
        {
            var ended = root.Run(root.UpdateTutorialGroupProc(UserData.TutorialData.TUTORIAL_GROUP_MAX + 1));
            v.Until(() => ended.IsDone, "the end of the lessons");
        }
        v.Open("StoryList");
        Uncover(v, $"{name}-before");
        var stage = DataBaseRoot.Original.story_master.GetData(DataBaseRoot.Original.story_main.data[before].story_master_normal_id)!;
        root.Run(new StoryBattle(root, stage).Start(ring: [Wren]));
        StartStops.Fight(v);
        v.Wait(2);
        Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-ring.png"));
        StartStops.Win(v);
        v.Until(static () => SceneRoot.Instance.activeScene is BattleResultStory { isSceneEnable: true }, "the results", 60);
        v.Wait(6);
        Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-results.png"));
        v.Until(
            () =>
            {
                if (root.currentScene is BattleResultStory { isSceneEnable: true, answers.Active: true })
                    v.Press(Key.Back);
                else
                    v.Tap(.5f, .5f);
                // The next battle of a chapter comes at once.
                return root.activeScene is StoryList or StoryDetail;
            },
            "the stories",
            60
        );
        var covers = Uncover(v, $"{name}-stories");
        root.Go("Home");
        v.Until(static () => SceneRoot.Instance is { isChange: false, activeScene: not (StoryList or StoryDetail) }, "the way home");
        covers += Uncover(v, $"{name}-home");
        if (covers > MostCovers)
            throw new InvalidOperationException($"{covers} covers after {name}");
    }

    /// <summary>Leaves whatever comes, as somebody does who wants to go on.</summary>
    private static int Uncover(Visitor v, string name)
    {
        var (root, covers) = (SceneRoot.Instance, 0);
        for (var quiet = 0; quiet < Quiet; quiet++)
        {
            v.Wait(1);
            if (CoverOf(root) is not { } cover)
                continue;
            covers++;
            quiet = -1;
            Console.WriteLine($"{name}: {cover}");
            v.Frames(30);
            Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{covers}.png"));
            v.Until(
                () =>
                {
                    v.Press(Key.Back);
                    // Beside everything: what comes to light shall not be pressed.
                    v.Tap(.005f, .5f);
                    return CoverOf(root) != cover;
                },
                $"free hands after {cover}"
            );
        }
        return covers;
    }

    private static string? CoverOf(SceneRoot root) =>
        GeneralRoot.Instance.uiTutorial is { isShow: true, ray.IsTouchTarget: true } ? "the guide"
        : root.currentScene is { sceneType: not SceneType.Flow } scene and not (StoryList or StoryDetail or Game.Home.Home) ? scene.sceneTag
        : null;
}
