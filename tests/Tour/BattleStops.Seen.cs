/*
 * Judges the pictures around blows, and measures whether blows and the films of great arts come
 * across. LookAtBlows opens a short window at each hit and counts the faults of faultsOfBlows
 * while it is open; SeeTouches measures the gap between limb and skin in the frame of a hit. Both
 * learn of hits through Ring.Hit, which is raised while the world steps, so they attach their
 * handlers after the battle is entered and before the first step they judge. The small tests at
 * the end are shared by these checks.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Content.World;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Vortan.Tests;

namespace Vortan.Tour;

// What a player sees while blows fall, on a quick machine and on one that draws eight to twelve pictures a second.
public static partial class BattleStops
{
    /// <summary>Seconds for which a blow is looked at.</summary>
    private const float Felt = .35f;

    /// <summary>Metres from the middle of a head to where it ends.</summary>
    private const float FaceSize = .13f;

    /// <summary>Metres between the middles of two bodies that don't stand in one another.</summary>
    private const float LeastBetweenTrunks = .26f;

    /// <summary>Of the picture, that somebody's back may take.</summary>
    private const float MostOfBack = .16f;

    /// <summary>Pictures from one that is kept to the next of the same fault.</summary>
    private const int KeptApart = 12;

    /// <summary>
    /// Each test gets the player's fighter and then the opponent, and "inside" reads both by index,
    /// so it needs an array of two. Most is a share of the pictures of blows: of 1000, nobody may
    /// be seen in 2, and a face may be cut in 30.
    /// </summary>
    private static readonly (string What, float Most, Func<FighterView[], bool> Is)[] faultsOfBlows =
    [
        ("nobody", .002f, static people => !people.Any(IsSeen)),
        ("one", .02f, static people => !Ring.Camera.isMotionCameraEnabled && people.Count(IsSeen) == 1),
        ("back", .02f, static people => people.Any(static view => IsBack(view) && Covered(view) > MostOfBack)),
        ("inside", .02f, static people => people.All(IsSeen) && BetweenTrunks(people[0], people[1]) < LeastBetweenTrunks),
        ("face", .03f, static people => people.Any(static view => IsSeen(view) && IsFaceCut(view))),
    ];

    /// <summary>Twelve battles in all places; everybody fights in one of them.</summary>
    public static IEnumerable<Stop> Seen =>
        from pace in new[] { (Name: "quick", Least: 1 / 60f, Most: 1 / 60f), (Name: "slow", Least: 1 / 12f, Most: 1 / 10f) }
        from i in Enumerable.Range(0, Cast.Playable.Length / 2)
        select new Stop(
            $"seen-{pace.Name}-{i + 1}",
            v =>
            {
                // With 24 in the cast, counted from 0, the first battle sets 0 and 19 against 23
                // and 5. The stage goes from 1 to 8 and begins again with the ninth battle.
                Watch(
                    v,
                    [Cast.Playable[i].Id, Cast.Playable[^(i + 5)].Id],
                    [Cast.Playable[^(i + 1)].Id, Cast.Playable[i + 5].Id],
                    1 + i % 8
                );
                LookAtBlows(v, $"seen-{pace.Name}-{i + 1}", pace.Least, pace.Most);
            }
        );

    private static void LookAtBlows(Visitor v, string name, float least, float most)
    {
        // A fixed seed, so that the uneven frames have the same lengths in each run.
        var (random, around) = (new Random(1), new Surroundings(Ring.StageModel));
        // One place more than there are faults in the table: the last one is for walls, which
        // Walled measures apart.
        var (counts, kept) = (new int[faultsOfBlows.Length + 1], new int[faultsOfBlows.Length + 1]);
        var (all, left) = (0, 0f);
        // Each hit sets the time left back to the full .35 seconds, also while a window is still
        // open.
        Ring.Hit += (_, _, _, _) => left = Felt;
        // The head of the loop adds no time, as each frame has a length of its own.
        for (var time = 0f; time < 90 && Ring.Battle.currentFlowRole < FlowRole.Result; )
        {
            var seconds = float.Lerp(least, most, random.NextSingle());
            time += seconds;
            // Taken off before the step, so that a hit within it keeps its full time and its own
            // picture is judged. With frames of .1 seconds one hit gives four pictures, with .35,
            // .25, .15 and .05 left.
            left -= seconds;
            v.Host.World.Step(seconds);
            if (left <= 0 || Ring.Player is not { } own || Ring.Enemy is not { } other)
                continue;
            all++;
            for (var i = 0; i <= faultsOfBlows.Length; i++)
            {
                // The index past the last fault asks for walls instead.
                if (!(i < faultsOfBlows.Length ? faultsOfBlows[i].Is([own, other]) : Walled(around) > MostWalled))
                    continue;
                counts[i]++;
                // Zero means that none was kept yet. After one at picture 5, the next of the same
                // fault is kept at 17 at the earliest; those between are still counted.
                if (kept[i] > 0 && all - kept[i] < KeptApart)
                    continue;
                kept[i] = all;
                var what = i < faultsOfBlows.Length ? faultsOfBlows[i].What : "wall";
                Console.WriteLine($"{name} {time:00.00} {what}: {Moment()}");
                Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{what}-{name}-{time:00.00}.png"));
            }
        }
        var told = faultsOfBlows
            .Select((fault, i) => $"{fault.What} {(float)counts[i] / all:0.0%}")
            .Append($"wall {(float)counts[^1] / all:0.0%}");
        Console.WriteLine($"{name}: of {all} pictures of blows {string.Join(", ", told)}");
        // Walls are told above but don't make the stop fail, as this goes only through the table.
        for (var i = 0; i < faultsOfBlows.Length; i++)
            if (counts[i] > all * faultsOfBlows[i].Most)
                throw new InvalidOperationException($"{faultsOfBlows[i].What} in {counts[i]} of {all} pictures of blows");
    }

    /// <summary>Blows with the own body touch whomever they strike, also the smallest: taps, cards and what begins a Finisher.</summary>
    public static IEnumerable<Stop> Touches =>
        from small in new[] { "Nettle", "Pim" }
        from part in Cast.Playable.Chunk(6).Index()
        let name = $"touches-{small}-{part.Index + 1}"
        select new Stop(name, v => SeeTouches(v, part.Item, Cast.Get(small), name));

    /// <summary>
    /// Each member taps and then plays a card against one small opponent. Misses are gathered over
    /// the whole group, so that one run names them all.
    /// </summary>
    private static void SeeTouches(Visitor v, CastMember[] group, CastMember small, string name)
    {
        const float Most = .12f;
        var missed = new List<string>();
        foreach (var member in group)
        {
            Enter(v, BattleStart.Between([member.Id], [small.Id], seed: 5, stage: 3) with { ReturnTag = "ComponentSheet" });
            ReachRound(v);
            var (striker, struck, blow) = (Ring.Player!, Ring.Enemy!, "");
            // Keeps only the striker's own blows; one by the opponent clears the text. Action and
            // frame together tell which blow it was, and name its picture.
            Ring.Hit += (by, _, _, _) =>
                blow = by == striker ? $"{striker.Chara.kelvoEngine.currentAction?.name} {striker.Chara.kelvoEngine.currentFrame:0}" : "";
            for (var frame = 0; frame < 420; frame++)
            {
                // Refilled before each step, so that the small one outlives the blows and stays
                // the one measured.
                struck.Chara.teamStatus.activeCharaVarStatusRef.health = 99_999_999;
                // Each twelfth frame from 0 to 144 and from 204 to 252: 13 taps, a pause and five
                // more. The card follows at 280.
                if (frame is < 150 or > 200 and < 260 && frame % 12 == 0)
                    Hand(v).OnTap();
                if (frame == 280)
                    Reserve(Ring.Battle.playerTeam, ArtsType.Strike);
                // Cleared before the step, so that a text found after it belongs to this frame
                // alone.
                blow = "";
                v.Host.World.Step(1 / 60f);
                if (blow == "")
                    continue;
                // Measured before the next step moves them, while both still stand as in the frame
                // of the hit.
                var gap = Gap(striker, struck);
                Console.WriteLine($"{name}: {member.Name} {blow}: {gap:0.00}");
                if (gap > Most)
                    missed.Add($"{member.Name}'s {blow} by {gap:0.00} m");
                if (gap > Most || Guide.IsFilm)
                    Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{member.Name}-{blow}.png"));
            }
        }
        if (missed.Count > 0)
            throw new InvalidOperationException($"blows do not arrive: {string.Join(", ", missed)}");
    }

    /// <summary>A card's blows at somebody large and by him. With --film as pictures.</summary>
    public static IEnumerable<Stop> Close =>
        from large in new[] { 14, 22, 2 }
        from isOwn in new[] { true, false }
        let name = $"card-{(isOwn ? "at" : "by")}-{large}"
        select new Stop(
            name,
            v =>
            {
                Enter(v, BattleStart.Between([9000], [large], seed: 5, stage: 3) with { ReturnTag = "ComponentSheet" });
                ReachRound(v);
                // The same card from either side: "at" lets the player's fighter strike the large
                // one, "by" turns it round.
                var team = isOwn ? Ring.Battle.playerTeam : Ring.Battle.enemyTeam;
                // Set once before the card, so that its blows don't fell anybody while it is
                // watched.
                foreach (var side in Ring.Battle.Sides())
                    side.status.activeCharaVarStatusRef.health = 99_999_999;
                Play(v, team, ArtsType.Strike);
                for (var frame = 0; frame < 150; frame++)
                {
                    if (Guide.IsFilm && frame % 6 == 0)
                        Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{frame:000}.png"));
                    v.Host.World.Step(1 / 60f);
                }
            }
        );

    /// <summary>Metres from whatever arrives to the other one's skin.</summary>
    private static float Gap(FighterView striker, FighterView struck)
    {
        (CharacterNode.Id From, CharacterNode.Id To, float Radius)[] body =
        [
            (CharacterNode.Id.b_C_Head, CharacterNode.Id.b_C_Head, .17f),
            (CharacterNode.Id.b_C_Pelvis, CharacterNode.Id.b_C_Head, .15f),
            (CharacterNode.Id.b_L_Leg1, CharacterNode.Id.b_L_Leg2, .09f),
            (CharacterNode.Id.b_R_Leg1, CharacterNode.Id.b_R_Leg2, .09f),
            (CharacterNode.Id.b_L_Leg2, CharacterNode.Id.b_L_Toe, .06f),
            (CharacterNode.Id.b_R_Leg2, CharacterNode.Id.b_R_Toe, .06f),
            (CharacterNode.Id.b_L_Arm1, CharacterNode.Id.b_L_Hand, .06f),
            (CharacterNode.Id.b_R_Arm1, CharacterNode.Id.b_R_Hand, .06f),
        ];
        // The least distance over all striking limbs and body parts counts. Each part is a line
        // with a thickness: a limb .2 metres from the line between hips and head, which has .15,
        // is .05 away. Within the body the result is negative.
        return Limbs.Striking.Min(node =>
            body.Min(part => Limbs.Away(PlaceOf(striker, node), PlaceOf(struck, part.From), PlaceOf(struck, part.To)) - part.Radius)
        );
    }

    /// <summary>
    /// What the films of all great arts show: for how many pictures whoever is struck is outside them, and for how many one can read the
    /// fighter's own face.
    /// </summary>
    public static IEnumerable<Stop> FilmsOfGreats =>
        from member in Cast.Playable
        select new Stop(
            $"films-{member.Name}",
            v =>
            {
                foreach (var art in new[] { ArtsType.Special, ArtsType._Ultimate })
                {
                    // A new duel for each art, so that the second doesn't begin in what the first
                    // one left.
                    Duel(v, member, stage: 1 + member.Id % 8);
                    Ring.Battle.playerTeam.status.varTeamStatus.artsCardDeckTypeOverridden[0] = art;
                    Play(v, art);
                    v.Until(() => Ring.IsShow, "a great art");
                    const int Pause = 30;
                    var (frame, last, faces, gone, usual) = (0, 0, 0, new List<int>(), new List<int>());
                    // Each frame of a great art moves the end on. The loop stops 30 frames after
                    // the last one, so a shorter pause within the show doesn't cut it off.
                    for (; frame < last + Pause; frame++)
                    {
                        v.Host.World.Step(1 / 60f);
                        if (Ring is not { Player: { } own, Enemy: { } other })
                            continue;
                        if (Ring.IsShow)
                            last = frame;
                        // A frame lands in one count at most: not his film, his face readable, or
                        // neither that nor the struck one seen. A film that shows the struck one
                        // without a readable face goes into none.
                        if (!Ring.Camera.IsFilmOf(own))
                        {
                            usual.Add(frame);
                            continue;
                        }
                        if (IsRead(own))
                            faces++;
                        else if (!IsSeen(other))
                            gone.Add(frame);
                    }
                    // The frames waited for after the show would otherwise be told as moments
                    // without a film.
                    usual.RemoveAll(at => at > last);
                    Console.WriteLine(
                        $"films {member.Name, -7} {art, -9} of {last} face {faces, 3}, nobody struck {gone.Count, 3}: {Runs(gone)}; no film {Runs(usual)}"
                    );
                }
            }
        );

    /// <summary>
    /// Within a run of frames the number less its index stays the same: 4, 5, 6, 9, 10 give 4, 4,
    /// 4, 6, 6 and so "4-6 9-10". This needs a rising list without duplicates, as one filled frame
    /// by frame is.
    /// </summary>
    private static string Runs(List<int> frames) =>
        string.Join(
            " ",
            frames.Index().GroupBy(static at => at.Item - at.Index).Select(static run => $"{run.First().Item}-{run.Last().Item}")
        );

    /// <summary>From before and large enough to tell what he feels.</summary>
    private static bool IsRead(FighterView view)
    {
        // Of the picture's height, from the middle of the head to FaceSize above it: about 67 of
        // 1920 units.
        const float Least = .035f;
        var head = view.Model.GetNodeTransform(CharacterNode.Id.b_C_Head)!;
        var place = Ring.Camera.Place(head.Position);
        var top = Ring.Camera.Place(head.Position + Ring.Camera.Transform.Up * FaceSize);
        // The last test asks that the head's Z axis point towards the camera, to within about 63
        // degrees.
        return place is { X: > .05f and < .95f, Y: > .05f and < .95f, Z: > .2f }
            && top.Y - place.Y > Least
            && Vector3.Dot(
                Vector3.Transform(Vector3.UnitZ, head.Rotation),
                Vector3.Normalize(Ring.Camera.Transform.Position - head.Position)
            ) > .45f;
    }

    /// <summary>Everybody plays great arts as often as he can: the picture must not jump from one's world into the other's.</summary>
    public static IEnumerable<Stop> WorldsOfBoth =>
        Enumerable
            .Range(0, Cast.Playable.Length / 2)
            .Select(static i => new Stop(
                $"worlds-{i + 1}",
                v =>
                {
                    const float Gap = .8f;
                    Watch(v, [Cast.Playable[i].Id], [Cast.Playable[^(i + 1)].Id], 1 + i % 8);
                    (FighterView? who, float at) last = default;
                    var jumps = 0;
                    for (var time = 0f; time < 60 && Ring.Battle.currentFlowRole < FlowRole.Result; time += 1 / 60f)
                    {
                        // Health, energy and four card slots are renewed before each step, so that
                        // both sides can go on with great arts to the end.
                        foreach (var team in new[] { Ring.Battle.playerTeam, Ring.Battle.enemyTeam })
                        {
                            team.status.activeCharaVarStatusRef.health = 90_000;
                            team.status.gauges.AddEnergy(100);
                            for (var slot = 0; slot < 4; slot++)
                                team.status.varTeamStatus.artsCardDeckTypeOverridden[slot] = ArtsType.Special;
                        }
                        v.Host.World.Step(1 / 60f);
                        if (!Ring.IsShow)
                            continue;
                        var now = new[] { Ring.Player, Ring.Enemy }.FirstOrDefault(view => view != null && Ring.Camera.IsFilmOf(view));
                        // Pictures that belong to nobody's film leave the last one standing, so
                        // the time since then goes on.
                        if (now == null)
                            continue;
                        // One's film last seen at 10.0 and the other's at 10.5 is a jump; at 11.0
                        // it is none. Two films of the same fighter never are.
                        if (last.who != null && last.who != now && time - last.at < Gap)
                        {
                            jumps++;
                            Console.WriteLine(
                                $"worlds-{i + 1} {time:00.00} from {last.who.Cast.Name} to {now.Cast.Name}, {time - last.at:0.00} s"
                            );
                        }
                        last = (now, time);
                    }
                    if (jumps > 0)
                        throw new InvalidOperationException($"{jumps} jumps between two worlds");
                }
            ));

    private static float BetweenTrunks(FighterView one, FighterView other)
    {
        // Taken both ways, because points of one are measured against the line of the other, and
        // the two results can differ when somebody bends over.
        return Math.Min(Least(one, other), Least(other, one));

        static float Least(FighterView one, FighterView other) =>
            new[] { CharacterNode.Id.b_C_Head, CharacterNode.Id.b_C_Chest, CharacterNode.Id.b_C_Pelvis }.Min(node =>
                Limbs.Away(PlaceOf(one, node), PlaceOf(other, CharacterNode.Id.b_C_Pelvis), PlaceOf(other, CharacterNode.Id.b_C_Head))
            );
    }

    /// <summary>
    /// Two of head, chest and hips are enough: a head out of the picture alone doesn't matter, but
    /// hips alone don't count as somebody.
    /// </summary>
    private static bool IsSeen(FighterView view) =>
        view.Body.Active
        && new[] { CharacterNode.Id.b_C_Head, CharacterNode.Id.b_C_Chest, CharacterNode.Id.b_C_Pelvis }.Count(node =>
            Ring.Camera.Place(PlaceOf(view, node)) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > .2f }
        ) >= 2;

    /// <summary>
    /// His back is shown when the chest points the same way as the camera looks, to within about 66
    /// degrees.
    /// </summary>
    private static bool IsBack(FighterView view) =>
        Vector3.Dot(
            Vector3.Transform(Vector3.UnitZ, view.Model.GetNodeTransform(CharacterNode.Id.b_C_Chest)!.Rotation),
            Ring.Camera.Transform.Forward
        ) > .4f;

    private static bool IsFaceCut(FighterView view)
    {
        var (place, up) = (PlaceOf(view, CharacterNode.Id.b_C_Head), Ring.Camera.Transform.Up);
        var right = Vector3.Cross(up, Ring.Camera.Transform.Forward);
        // The head's middle is moved by FaceSize to four sides, and one of them beyond the edge is
        // enough. Both signs are tried, so it doesn't matter to which side the cross product
        // points.
        return new[] { right, -right, up, -up }.Any(way =>
            Ring.Camera.Place(place + way * FaceSize) is not { X: > 0 and < 1, Y: > 0 and < 1 }
        );
    }
}
