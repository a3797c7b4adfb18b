using Vortan.Desktop;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using Vortan.Engine.Input;
using Vortan.Tour;

const string help = """
    Drives the real program unseen and keeps pictures: dotnet run -c Release --project tests/Tour -- OUT [OPTIONS]

    --to NAME, --only NAME,NAME, --like START,START   some stops; without these, all
    --home                     before them, those that lead a new player home
    --open TAG[,TAG] [--press WORDS|NAME|X,Y] [--wait SECONDS]   opens screens and presses what is on them, as a player who owns something of everything
    --start new|ready          as which player
    --film PICTURES [--step FRAMES]   a series instead of one picture
    --hour N                   a new player wins the first N episodes; keeps every cover between a victory and free hands
    --whole N,N                whole fights of episodes, or with 0 of the first event, as films; with --won N by somebody who has won that many
    --won N                    then all that --open and --press show is seen by a new player who has won N episodes
    --scenes ID,ID             every page of these scenes; with "all" only the pages with a fault, of every scene
    --past ID,PAGE             what follows a page of a scene, or with 0 its beginning, for --film
    --waits N                  a new player wins N battles at the game's own pace, and every wait around them is told
    --pace quick|slow          a new player goes the whole way home, and every part of it is told with its time
    --hear                     all that is heard is kept in a file, with what was seen meanwhile
    --misfits                  words that are too small, cut off or run into something else, at every picture
    --closer "Wren,DemoWin,.6,30,-.1,9;..."   fighters in any moment: share of a motion, turn, height of the middle, degrees seen
    --monkey SECONDS [--seed N]   clumsy hands press whatever comes
    --size 540x960, --samples 4, --rows N, --japanese, --connect HOST:PORT, --keep
    """;

// Scenes are read from there.
if (args.Any(static word => word is "--scenes" or "--past") && !args.Contains("--open"))
    args = [.. args, "--open", "StoryList"];

// A new player's hour begins at home; before that nobody has signed in.
if ((args.Contains("--hour") || args.Contains("--won")) && !args.Contains("--start"))
    args = [.. args, "--start", "new"];
if (args.Contains("--hour") && !args.Contains("--open") || args.Contains("--won"))
{
    var options = args is [var name, ..] && !name.StartsWith("--") ? 1 : 0;
    args = [.. args[..options], "--open", "Home", .. args[options..]];
}
if (args.Contains("--help"))
{
    Console.WriteLine(help);
    return 0;
}
var folder = args is [var first, ..] && !first.StartsWith("--") ? first : "out/tour";

// The profile's old files are deleted: without a name that would be those of all players on this machine.
var profile = Path.GetFileName(Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)));
if (profile == "")
{
    Console.Error.WriteLine("The folder for the pictures needs a name.");
    return 1;
}
string? After(string option) => Array.IndexOf(args, option) is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : null;

Guide.Samples = int.Parse(After("--samples") ?? "4");
Guide.Rows = After("--rows") is { } rows ? int.Parse(rows) : null;
Guide.TellsMisfits = args.Contains("--misfits");
StartStops.IsJapanese = args.Contains("--japanese");
Stop[] stops =
[
    new("home", v => StartStops.GoTo(v, "Home")),
    .. HomeStops.All,
    .. HomeStops.Companions,
    new(
        "fighters-owned",
        v =>
        {
            v.Open("CharacterTop");
            v.Wait(6);
        }
    ),
    new(
        "fighters-winds",
        v =>
        {
            v.Tap(.88f, .19f);
            v.Reach("TutorialImagePopupDialog");
            v.Frames(30);
        }
    ),
    new(
        "fighters-party",
        v =>
        {
            v.Tap(.17f, .415f);
            v.Reach("CharacterSelect");
            v.Frames(30);
        }
    ),
    new(
        "fighter",
        v =>
        {
            v.Open("CharacterTop");
            v.Wait(1);
            v.Tap(.1f, .25f);
            v.Reach("CharacterDetailed");
        }
    ),
    new(
        "fighter-arts",
        v =>
        {
            v.Tap(.86f, .656f);
            v.Frames(20);
        }
    ),
    new("gifts", v => v.Open("PresentBoxScene")),
    new(
        "gifts-taken",
        v =>
        {
            v.Tap(.5f, .84f);
            v.Wait(2);
        }
    ),
    new("news", v => v.Open("InformationList")),
    new(
        "notice",
        v =>
        {
            v.Tap(.5f, .22f);
            v.Reach("InformationDetail");
            v.Wait(1);
        }
    ),
    .. DrawStops.All,
    new("story", v => v.Open("StoryList")),
    new(
        "story-battle",
        v =>
        {
            v.HearsScenes = false;
            StoryStops.AskWhoFights(v, 1);
            StoryStops.GoIn(v);
            StartStops.Fight(v);
        }
    ),
    new("components", v => v.Open("ComponentSheet")),
    new(
        "keys",
        v =>
        {
            foreach (var key in new[] { Key.Down, Key.Down, Key.Right })
                v.Press(key);
        }
    ),
    .. StoryStops.All,
    .. TandemStops.All,
    .. CrewStops.All,
    .. TowerStops.All,
    .. VersusStops.All,
    VersusStops.Whole,
    .. SceneStops.All,
    .. ActorStops.All,
    .. ShellStops.All,
    .. MomentStops.All,
    .. CloseStops.All,
    .. AccountStops.All,
    .. GuideStops.All,
    .. LessonStops.All,
    .. GearStops.All,
    .. FighterStops.All,
    .. Widgets.Stops,
    new(
        "blow",
        v =>
        {
            var fight = v.Fight("Wren", "Kesh");
            v.Frames(40);
            fight.Attacker.Play("Attack1");
            fight.Defender.Play("DamageHF");
            v.Frames(12);
            fight
                .Add(
                    new HitBurst
                    {
                        Size = .4f,
                        Direction = new(-1, .2f, 0),
                        Seed = 4,
                        Speed = 0,
                        Color = Color.Hex(0xFF9A2E),
                    },
                    TestFight.Bone(fight.Attacker, "h_R_Middle1").Position + new Vector3(-.12f, .02f, .10f)
                )
                .Simulate(.07f);
            (fight.Attacker.Speed, fight.Defender.Speed) = (0, 0);
        }
    ),
    new(
        "beam",
        v =>
        {
            var fight = v.Fight("Ione", "Bram");
            TestFight.Stand(fight.Attacker, -26, new(.55f, 0, -1.2f));
            TestFight.Stand(fight.Defender, 154, new(-.62f, 0, 1.25f));
            fight.Look(new(.35f, 1.05f, 5.2f), new(.02f, 1.10f, 0), -5);
            v.Frames(40);
            fight.Attacker.Play("AttackShot");
            fight.Defender.Play("AutoGuardSuccess");
            v.Frames(16);
            Lighting.Of(v.Host.World).StageColor = Color.Hex(0xA89AD4);
            var (palm, target) = (
                TestFight.Bone(fight.Attacker, "h_R_Middle1").Position,
                TestFight.Bone(fight.Defender, "b_R_Hand").Position
            );
            fight.Add(
                new Wisps
                {
                    Sources =
                    [
                        .. new[] { "b_L_Foot", "b_R_Foot", "b_L_Leg2", "b_R_Leg2", "b_C_Chest", "b_L_Hand", "b_R_Arm2", "b_C_Head" }.Select(
                            n => TestFight.Bone(fight.Attacker, n)
                        ),
                    ],
                },
                default
            );
            fight.Add(new Beam { To = target, HalfWidth = .075f }, palm + Vector3.Normalize(target - palm) * .2f);
            fight
                .Add(
                    new HitBurst
                    {
                        Size = .42f,
                        Seed = 9,
                        Color = Color.Hex(0x2F9BFF),
                        Speed = 0,
                    },
                    target
                )
                .Simulate(.07f);
            fight.Add(
                new ParticleSystem
                {
                    Rate = 60,
                    Radius = .5f,
                    StartSpeed = new(.5f, 2),
                    StartSize = new(.03f, .09f),
                    StartColor = Color.Hex(0x9AD4FF),
                },
                target
            );
            fight.Camera.Filters.Add(new Material("Bloom").Set("_threshold", .8f).Set("_gain", .5f));
            (fight.Attacker.Speed, fight.Defender.Speed) = (0, 0);
            v.Frames(30);
        }
    ),
    new(
        "filters",
        v =>
        {
            var fight = v.Fight("Sela", "Dax");
            var ghost = new RenderTarget("ghost", 270, 480);
            fight.Camera.Owner.Add(
                new Camera
                {
                    Target = ghost,
                    Background = Color.Clear,
                    Depth = -1,
                }
            );
            v.Frames(40);
            fight.LeavePose();
            float[] weights = [.6f, .15f, .05f, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0];
            Material[] filters =
            [
                new Material("Diffusion").Set("_gaussParam", weights),
                new Material("GaussianBlur").Set("_resolution", 8),
                new Material("Color"),
                new Material("Ghost").Set("_GhostTex", ghost).Set("_SrcMode", 5).Set("_DstMode", 1).Set("_BlendOp", 0),
                new Material("Bloom"),
                new Material("ColorFade").Set("_color", Color.Hex(0x2E1F54)).Set("_start", .3f).Set("_end", .8f),
                new Material("RadialBlur").Set("_blurPower", 30),
            ];
            v.WithoutErrors(() =>
            {
                foreach (var filter in filters)
                {
                    fight.Camera.Filters.Clear();
                    fight.Camera.Filters.Add(filter);
                    v.Frames(1);
                }
                fight.Camera.Filters.Insert(0, filters[^2]);
                v.Frames(1);
            });
        }
    ),
    .. BattleStops.All,
    .. BattleStops.Films,
    .. BattleStops.Endings,
    .. BattleStops.KnockOuts,
    .. BattleStops.Winners,
    .. BattleStops.Shows,
    .. BattleStops.Faces,
    .. BattleStops.Greats,
    .. BattleStops.Looks,
    .. BattleStops.Steady,
    .. BattleStops.Answers,
    .. BattleStops.Strikes,
    .. BattleStops.WorldsOfBoth,
    .. BattleStops.FilmsOfGreats,
    .. BattleStops.Finals,
    .. BattleStops.Choices,
    .. BattleStops.Fells,
    .. BattleStops.Blown,
    .. BattleStops.Seen,
    .. BattleStops.Touches,
    .. BattleStops.Close,
    .. BattleStops.Names,
    .. BattleStops.Changes,
    .. BattleStops.Relieved,
    .. BattleStops.Grounds,
    .. BattleStops.Blows,
    .. BattleStops.Backs,
    .. BattleStops.Dressed,
    .. BattleStops.Beginnings,
    .. BattleStops.Entrances,
    .. BattleStops.Struck,
    .. BattleStops.Falls,
    .. BattleStops.Hidden,
    .. BattleStops.Following,
    .. BattleStops.Calm,
    .. BattleStops.Waiting,
    .. BattleStops.Finishers,
    .. BattleStops.Clashes,
    .. BattleStops.ThrownUp,
    .. BattleStops.Clear,
    .. BattleStops.Tandem,
    .. BattleStops.Covers,
    .. BattleStops.Wishes,
    .. BattleStops.Qualities,
    .. DownloadStops.All,
    .. Showroom.Stops,
    .. SoundStops.All,
    WaitStops.First,
];

// A first start cannot be had again later on, so its pictures are a tour of their own.
if (After("--like") is "start-" or "first-")
    stops = args.Contains("--from-draw") ? [.. StartStops.FromDraw] : [.. StartStops.All, .. StartStops.Tutorial];

var wayHome = args.Contains("--home") ? stops[..(Array.FindIndex(stops, s => s.Name == "home") + 1)] : [];
if (After("--only") is { } only)
    stops = [.. stops.Where(s => only.Split(',').Contains(s.Name))];
if (After("--like") is { } like)
    stops = [.. stops.Where(s => like.Split(',').Any(s.Name.StartsWith))];
if (After("--to") is { } to)
    stops = [.. stops.Take(Array.FindIndex(stops, s => s.Name == to) + 1)];
var opened = OpenStops.Of(args);
if (After("--won") is { } won)
    opened.Insert(1, HourStops.Won(int.Parse(won)));
if (After("--hour") is { } victories)
    opened.AddRange(HourStops.Of(int.Parse(victories)));
if (After("--scenes") is { } scenes)
    opened.Add(new("scenes", v => SceneFaces.Check(v, scenes == "all" ? [] : [.. scenes.Split(',').Select(int.Parse)])));
if (After("--whole") is { } fights)
    opened.AddRange(fights.Split(',').Select(static number => BattleStops.Whole(int.Parse(number))));
if (After("--past")?.Split(',').Select(int.Parse).ToArray() is [var told, var page])
    opened.Add(new($"past-{told}-{page}", v => SceneStops.GoPast(v, told, page)));
if (After("--waits") is { } battles)
    opened.AddRange(WaitStops.Of(int.Parse(battles)));
if (After("--pace") is { } player)
    opened.Add(PaceStops.Of(player));
if (After("--closer") is { } cells)
    opened.Add(Showroom.Closer(cells));
if (After("--monkey") is { } seconds)
    opened.Add(MonkeyStops.Of(int.Parse(seconds), int.Parse(After("--seed") ?? "1")));
if (opened.Count > 0)
    (stops, wayHome) = ([.. opened], []);
if (stops.Length == 0)
{
    Console.Error.WriteLine("There is no such stop.");
    return 1;
}
return Guide.Run(
    folder,
    wayHome,
    stops,
    () =>
    {
        // A new player each time, so that every tour sees the same, also beside another tour; with --keep the one of the last tour goes on.
        var options = new Options
        {
            Profile = profile,
            Size = After("--size")?.Split('x') is [var w, var h] ? (int.Parse(w), int.Parse(h)) : (1080, 1920),
            Start = After("--start") ?? "ready",
            Clock = HomeStops.Clock,
            Open = After("--open")?.Split(',')[0],
            Connect = After("--connect") is { } place ? ServerPlace.Parse(place) : null,
        };
        if (!args.Contains("--keep") && Directory.Exists(options.DataFolder))
            Directory.Delete(options.DataFolder, recursive: true);
        var host = new GameHost(options, isHidden: true);
        // Music begins with the first picture.
        if (args.Contains("--hear"))
            Ears.Open(host);
        host.Start(options);
        return host;
    },
    int.Parse(After("--film") ?? "0"),
    int.Parse(After("--step") ?? "5")
);
