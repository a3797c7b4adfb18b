using Vortan.Desktop;
using Vortan.Tests;
using Vortan.Tour;

const string help = """
    Plays the real game in a hidden window and saves pictures of it.

      dotnet run -c Release --project tests/Tour -- OUT [OPTIONS]

    OUT is the folder for the pictures. Without any of the first two groups, it gets all pictures of the second one.

    Pages. They take place in the order given, and each saves a picture:
      --open TAG,TAG         open pages; "DebugMenu" lists all
      --press WHAT           press a button by its words, its name or its place from the top left: "Hard", "0.5,0.8";
                             "0.5,0.8>0.5,0.3" drags, "=Wren" types, "+3" lets three hours pass
      --wait SECONDS         let time pass
      --fight HOW            play the battle that was opened, until it is won, lost, drawn or left; with "auto" the
                             computer plays both sides from the first round on, for --film
      --buttons NAME,NAME    what the ability buttons of these fighters do; for --film 6 --step 40
      --arts NAME,NAME       the special and the ultimate art of these fighters; for --film 23 --step 12.
                             "Wren/Strike" shows one art: Strike, Shot, Special, Extra or _Ultimate;
                             "Wren/Strike/last" ends the fight with it
      --finisher NAME,NAME   the Finisher of a team of up to three fighters; for --film 60 --step 12
      --boss NAME            how this boss comes in, "Kesh/Rise" with one of the entrances that parties name; for --film 16 --step 12
      --drawn NAME,NAME      how these fighters come out of a draw; for --film 14 --step 22
      --guide                all pages of the guide
      --scenes ID,ID         each page of these story scenes; "all" reads every scene and saves only pages with faults
      --random SECONDS       press at random until something breaks; --seed N repeats a run

    Fighters and stages without a game around them:
      --closer "CELL;CELL"   fighters in any moment. A cell: name, motion, share of the motion, turn in degrees, height
                             above the head ("=1" above the ground), degrees seen; then, if needed, outfit (1 = second
                             colours, -1 = torn), metres to the right, metres to look down from.
                             "Wren,DemoWin,.6,30,-.1,9"; "Wren/2" wears her second outfit
      --only NAME,NAME       some of these: {0}

    For every picture:
      --film COUNT           save so many more pictures after it, one every 5 frames or --step FRAMES
      --frames               save every frame on the way to it, and of its film, in rows; and list those in which
                             something flashes up, or is gone for a moment. The window is 270x480, unless --size follows
      --misfits              list words that are too small, cut off, covered or run into something
      --sound                save what is heard in sound.wav, with lists of the sounds, their volume and the pages
      --size 540x960         size of the window, 1080x1920 unless told
      --samples 1            without smooth edges
      --rows N               draw 3D scenes with at most so many rows, as the graphics options do

    The player, a new one for each run:
      --start ready|new      owns something of everything, unless told; or has just begun
      --japanese             plays in Japanese
      --keep                 is the one of the last run into OUT
      --connect LINE         plays on servers that run already
    """;

var (pages, showroom) = (new List<Stop>(), new List<Stop>());
var (options, clock) = (new Options { Size = (1080, 1920), Start = "ready" }, new TurnedClock());
var (folder, seed, first) = ("out/tour", 1, (string?)null);
var (isKept, isJapanese, isRecorded, isWatched) = (false, false, false, false);
var pictures = new Pictures();
var (page, steps) = ("Home", 0);
void Then(Action<Visitor> step) => pages.Add(new($"{page}-{++steps}", step));
try
{
    for (var i = 0; i < args.Length; i++)
    {
        string Next() => ++i < args.Length ? args[i] : throw new FormatException($"{args[i - 1]} needs a value.");
        int Number() => int.TryParse(Next(), out var number) ? number : throw new FormatException($"{args[i - 1]} needs a number.");
        switch (args[i])
        {
            case "--help":
                Console.WriteLine(help, string.Join(", ", Showroom.Stops.Select(static stop => stop.Name)));
                return 0;
            case "--open":
                foreach (var tag in Next().Split(','))
                {
                    pages.Add(new(tag, v => v.Open(tag)));
                    (first, page, steps) = (first ?? tag, tag, 0);
                }
                break;
            case "--press":
                var what = Next();
                Then(v => Pages.Press(v, what, clock));
                break;
            case "--wait":
                var seconds = Number();
                Then(v => v.Wait(seconds));
                break;
            case "--fight":
                Then(Battles.Begin);
                Then(Battles.End(Next()));
                break;
            case "--buttons":
                pages.AddRange(Next().Split(',').Select(Battles.Button));
                break;
            case "--arts":
                pages.AddRange(Next().Split(',').SelectMany(Battles.Arts));
                break;
            case "--finisher":
                pages.Add(Battles.Finisher(Next().Split(',')));
                break;
            case "--boss":
                pages.Add(Battles.Boss(Next()));
                break;
            case "--drawn":
                pages.AddRange(Next().Split(',').Select(Pages.Drawn));
                break;
            case "--guide":
                pages.Add(new("guide", Pages.ShowGuide));
                break;
            case "--scenes":
                pages.Add(SceneReader.Of(Next()));
                break;
            case "--random":
                var length = Number();
                pages.Add(new("random", v => RandomPresses.Play(v, length, seed)));
                break;
            case "--seed":
                seed = Number();
                break;
            case "--closer":
                showroom.Add(Showroom.Closer(Next()));
                break;
            case "--only":
                showroom.AddRange(
                    Next()
                        .Split(',')
                        .Select(static name =>
                            Showroom.Stops.FirstOrDefault(stop => stop.Name == name)
                            ?? throw new FormatException($"There is no picture {name}. --help lists them.")
                        )
                );
                break;
            case "--film":
                pictures.Film = Number();
                break;
            case "--step":
                pictures.Step = Number();
                break;
            case "--frames":
                (isWatched, options) = (true, options with { Size = (270, 480) });
                break;
            case "--misfits":
                pictures.ListsMisfits = true;
                break;
            case "--sound":
                isRecorded = true;
                break;
            case "--samples":
                pictures.Samples = Number();
                break;
            case "--rows":
                pictures.Rows = Number();
                break;
            case "--japanese":
                isJapanese = true;
                break;
            case "--keep":
                isKept = true;
                break;
            case "--size" or "--start" or "--connect":
                var given = Options.Parse([args[i], Next()]);
                options = args[i - 1] switch
                {
                    "--size" => options with { Size = given.Size },
                    "--start" => options with { Start = given.Start },
                    _ => options with { Connect = given.Connect },
                };
                break;
            case var word when i == 0 && !word.StartsWith('-'):
                folder = word;
                break;
            case var unknown:
                throw new FormatException($"There is no option {unknown}. --help lists them.");
        }
    }
}
catch (FormatException error)
{
    Console.Error.WriteLine(error.Message);
    return 1;
}

// The player's files are named after the folder, and deleted: without a name they would be those of all players on this machine.
var profile = Path.GetFileName(Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)));
if (profile == "")
{
    Console.Error.WriteLine("The folder for the pictures needs a name.");
    return 1;
}
pictures.Folder = folder;
options = options with { Profile = profile, Clock = clock, Open = first ?? "Home" };
if (pages.Count == 0 && showroom.Count == 0)
    showroom.AddRange(Showroom.Stops);

var hasFailed = false;
if (showroom.Count > 0)
{
    using var host = new GameHost(options, isHidden: true);
    hasFailed |= !pictures.Take(new Visitor(host, pictures), showroom);
}
if (pages.Count > 0)
{
    if (!isKept && Directory.Exists(options.DataFolder))
        Directory.Delete(options.DataFolder, recursive: true);
    using var host = new GameHost(options, isHidden: true);
    if (isWatched)
        pictures.Frames = new FrameLog(host, folder);
    // Music begins with the first page.
    if (isRecorded)
        SoundFile.Record(host, folder);
    host.Start(options);
    hasFailed |= !pictures.Take(new Visitor(host, pictures) { FirstPage = options.Open, IsJapanese = isJapanese }, pages);
}
return hasFailed ? 1 : 0;
