/*
 * Plays battles to see whether the camera shows what matters: who begins a great art, who is
 * struck, who falls, and who comes in. Each property builds named stops, mostly over groups or
 * pairs of the cast, and a See method plays each one. It enters a battle, waits for the round,
 * sets health and places, starts an art, and steps the world frame by frame while it measures.
 * Some of these methods only save pictures; those with limits throw when too many frames are bad.
 * Views, teams and managers belong to the battle that is open, so they are fetched after it is
 * entered.
 */
using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Contests;
using Vortan.Battle.Teams;
using Vortan.Content.World;
using Vortan.Engine;
using Vortan.Game.Battle;
using Vortan.Game.Shell;

namespace Vortan.Tour;

// Whoever begins a great art is seen at once: in the middle of the ring and at its edge, alone and when both begin together.
public static partial class BattleStops
{
    /// <summary>Frames of a film in which its fighter has not yet left, leapt or struck.</summary>
    private const int Beginning = 20,
        LongestBeginning = 75;

    /// <summary>
    /// 9000 and the ids 2 to 24, 24 in all. Chunks of six make four stops, and chunks of two within
    /// them three battles each.
    /// </summary>
    private static readonly int[] everybody = [9000, .. Enumerable.Range(2, 23)];

    public static IEnumerable<Stop> Beginnings =>
        everybody.Chunk(6).Select(static (group, i) => new Stop($"begins-{i + 1}", v => SeeBeginnings(v, group, $"begins-{i + 1}")));

    /// <summary>The last blow falls at the ring's edge. Meant for films: --film 12 --step 13.</summary>
    public static IEnumerable<Stop> Falls =>
        [
            new("falls-last", v => Fall(v, 9000, 5)),
            new(
                "falls-twins",
                v =>
                {
                    // The same fighter on both sides: whatever tells the two apart must not go by
                    // his id.
                    Enter(v, BattleStart.Between([3], [3], seed: 5, stage: 3) with { ReturnTag = "ComponentSheet" });
                    ReachRound(v);
                    v.Frames(60);
                }
            ),
            new(
                "falls-first",
                v =>
                {
                    Enter(v, BattleStart.Between([9000], [5, 11], seed: 5, stage: 3) with { ReturnTag = "ComponentSheet" });
                    ReachRound(v);
                    // With one point left, the first hit fells him, while a second opponent waits
                    // to take his place.
                    Ring.Battle.enemyTeam.status.activeCharaVarStatusRef.health = 1;
                    Play(v, ArtsType.Strike);
                    Until(v, b => b.enemyTeam.IsActiveCharaOut);
                }
            ),
            .. from finale in finales
            from others in new[] { new[] { 5 }, [5, 11] }
            select new Stop($"falls-{finale.Name}-{others.Length}", v => SeeFinished(v, finale.Hero, others)),
            .. everybody
                .Chunk(6)
                .Select(
                    static (group, i) =>
                        new Stop(
                            $"falls-{i + 1}",
                            v =>
                            {
                                foreach (var pair in group.Chunk(2))
                                {
                                    // Fall returns in the first frame of the falling action, which
                                    // is where SeeFall has to begin watching.
                                    Fall(v, pair[0], pair[1]);
                                    SeeFall(v);
                                }
                            }
                        )
                ),
        ];

    /// <summary>Whoever a Finisher has felled comes down in the ring: the last opponent, and one before others.</summary>
    private static void SeeFinished(Visitor v, int hero, int[] others)
    {
        Enter(v, BattleStart.Between([hero, 13, 12], others, seed: 5, stage: 3) with { ReturnTag = "ComponentSheet" });
        ReachRound(v);
        // A fighter still in an action could move on by himself, so both must be idle before they
        // are displaced.
        Until(v, b => !b.playerTeam.activeChara.isActionInProgress && !b.enemyTeam.activeChara.isActionInProgress);
        foreach (var team in Ring.Battle.Sides())
            ((CharacterBase)team.activeChara).position += new Vector3(0, 0, 5);
        // Both have been shifted alike by 5, so they keep their distance but fight away from the
        // middle. The check at the end asks that the fall nevertheless ends within 4 of it.
        Finish(v);
        Choose(v, 0);
        // Kept in a local, because Ring.Enemy may be the next opponent once this one is out.
        var fallen = Ring.Enemy!;
        // Lowered only after the card is chosen, so that the blow which kills belongs to the
        // Finisher.
        fallen.Chara.teamStatus.activeCharaVarStatusRef.health = 1;
        Until(v, _ => fallen.Chara.IsDead());
        var last = Vector3.Zero;
        for (
            var frame = 0;
            frame < 400 && Ring.Battle.currentFlowRole is FlowRole.Round or FlowRole.RoundFinish or FlowRole.Finish;
            frame++
        )
        {
            // The body goes when he is taken out of the ring. The place from the frame before is
            // what gets judged.
            if (!fallen.Body.Active)
                break;
            last = fallen.Body.Transform.Position;
            if (Guide.IsFilm && frame % 20 == 0)
                Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"finished-{hero}-{others.Length}-{frame:000}.png"));
            v.Host.World.Step(1 / 60f);
        }
        // Height is left out of the distance: (3, 0, 2) lies 3.6 from the middle and passes, (3,
        // 0, 3) lies 4.2 away and throws. The second test asks that he has come down to the floor.
        if ((last with { Y = 0 }).Length() > 4 || last.Y > .05f)
            throw new InvalidOperationException($"{fallen.Cast.Name} comes down at {last:0.00}");
    }

    /// <summary>Whoever has felled somebody by a Finisher stands clear of him, and does not hide him. With --film as pictures.</summary>
    public static IEnumerable<Stop> Clear =>
        from pair in everybody.Zip([.. everybody.Skip(1), everybody[0]])
        from isOwn in new[] { true, false }
        let name = $"clear-{pair.First}-{pair.Second}-{(isOwn ? "own" : "other")}"
        select new Stop(name, v => SeeClear(v, pair.First, pair.Second, isOwn, name));

    /// <summary>
    /// Has the winner fell the loser by a Finisher, then counts the frames in which he stands too
    /// near to him or between him and the camera.
    /// </summary>
    private static void SeeClear(Visitor v, int hero, int felled, bool isOwn, string name)
    {
        const float ArmsLength = .8f;
        const int Most = 6;
        var (own, other) = isOwn ? (hero, felled) : (felled, hero);
        // The first four ids that are not in the pair, two for each team. Both sides thus have
        // somebody to follow, and the fight goes on after the fall.
        int[] friends = [.. everybody.Where(id => id != own && id != other).Take(4)];
        Enter(
            v,
            BattleStart.Between([own, friends[0], friends[1]], [other, friends[2], friends[3]], seed: 5, stage: 3) with
            {
                ReturnTag = "ComponentSheet",
            }
        );
        ReachRound(v);
        // Taken once before the fight, since Ring.Player and Ring.Enemy change when the next
        // fighter comes in.
        var (winner, loser) = isOwn ? (Ring.Player!, Ring.Enemy!) : (Ring.Enemy!, Ring.Player!);
        // Whoever guesses the card stays on his feet.
        for (var card = 0; !loser.Chara.IsDead() && card < 4; card++)
        {
            Until(v, b => !b.playerTeam.activeChara.isActionInProgress && !b.enemyTeam.activeChara.isActionInProgress);
            // High health carries him through the opening, so that he cannot die before the card
            // is chosen. The single point set afterwards lets the next blow that lands fell him.
            loser.Chara.teamStatus.activeCharaVarStatusRef.health = 99_999_999;
            if (isOwn)
                Finish(v);
            else
                Rushed(v);
            Choose(v, card);
            loser.Chara.teamStatus.activeCharaVarStatusRef.health = 1;
            // A guessed card ends the rush with the loser alive. The loop then tries the next of
            // the four cards.
            Until(v, b => loser.Chara.IsDead() || !b.comboModeManager.isActive);
        }
        var (near, hidden, least) = (0, 0, 99f);
        // Ends when the felled body is gone, when the battle reaches its finish, or after 600
        // frames, ten seconds at this step.
        for (var frame = 0; frame < 600 && loser.Body.Active && Ring.Battle.currentFlowRole < FlowRole.Finish; frame++)
        {
            if (Guide.IsFilm && frame % 16 == 0)
            {
                Console.WriteLine($"{name} {frame:000}: {Moment()}, {winner.Body.Active}, {Ring.Camera.isMotionCameraEnabled}");
                Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{frame:000}.png"));
            }
            // Only frames in which the winner is to be seen and the loser is already dead count;
            // nearness during the blows is part of the fight.
            if (winner.Body.Active && loser.Chara.IsDead())
            {
                // Measured from hip to hip, so that an outstretched arm or leg does not count as
                // standing close.
                var way = PlaceOf(winner, CharacterNode.Id.b_C_Pelvis) - PlaceOf(loser, CharacterNode.Id.b_C_Pelvis);
                least = MathF.Min(least, way.Length());
                near += way.Length() < ArmsLength ? 1 : 0;
                hidden += IsHidden(loser, winner) ? 1 : 0;
            }
            v.Host.World.Step(1 / 60f);
        }
        // The next one comes in.
        v.Frames(30);
        Console.WriteLine($"{name}: {least:0.00} m apart, too near in {near} frames, hidden in {hidden}");
        // Six frames, a tenth of a second, are allowed for passing by; the seventh fails the stop.
        if (near > Most || hidden > Most)
            throw new InvalidOperationException($"{winner.Cast.Name} stands over {loser.Cast.Name}: {near} frames, hidden in {hidden}");
    }

    /// <summary>Small people and large ones, and who wears much.</summary>
    private static readonly int[][] pairs =
    [
        [12, 2],
        [2, 12],
        [4, 14],
        [9000, 5],
        [15, 22],
        [19, 17],
        [8, 18],
        [24, 10],
        [6, 20],
        [11, 3],
    ];

    /// <summary>Seconds between two pictures of a slow machine: what the rules do in between must not be missed.</summary>
    private const float SlowPicture = .1f;

    /// <summary>Finishers of both sides, guessed and not, as a slow machine shows them. With --film all of them, not only the holds.</summary>
    public static IEnumerable<Stop> Finishers =>
        OfPairs(
            "rush",
            static (v, name) =>
            {
                // All four cases run in one battle, one after the other, which is why SeeRush
                // begins by restoring both fighters.
                foreach (var isOwn in new[] { true, false })
                foreach (var isParried in new[] { false, true })
                    SeeRush(v, isOwn, isParried, $"{name}-{(isOwn ? "own" : "other")}{(isParried ? "-parried" : "")}");
            }
        );

    /// <summary>Of both kinds, the first won and the second lost.</summary>
    public static IEnumerable<Stop> Clashes =>
        OfPairs(
            "clash",
            static (v, name) =>
            {
                foreach (var art in new[] { ArtsType.Strike, ArtsType.Shot })
                    SeeClash(v, art, $"{name}-{art}");
            }
        );

    private static IEnumerable<Stop> OfPairs(string kind, Action<Visitor, string> see) =>
        from pair in pairs
        let name = $"{kind}-{pair[0]}-{pair[1]}"
        select new Stop(
            name,
            v =>
            {
                // The stage follows from the opponent's id and lies between 1 and 8: id 14 gives 1
                // + 6, stage 7. The pairs are thus seen before different surroundings.
                Enter(
                    v,
                    BattleStart.Between([pair[0], 13, 7], [pair[1], 16], seed: 5, stage: 1 + pair[1] % 8) with
                    {
                        ReturnTag = "ComponentSheet",
                    }
                );
                ReachRound(v);
                see(v, name);
            }
        );

    /// <summary>
    /// Plays one rush in steps of a tenth of a second and saves pictures at telling moments; it
    /// judges nothing by itself.
    /// </summary>
    private static void SeeRush(Visitor v, bool isOwn, bool isParried, string name)
    {
        BeRested(v);
        if (isOwn)
            Finish(v);
        else
            Rushed(v);
        Until(v, b => b.comboModeManager.isActive);
        // The manager is only set up once the rush is active. Fixed chances of 0 or 100 for all
        // four cards make the outcome independent of the card chosen below.
        var rush = Ring.Battle.comboModeManager;
        (rush.isResultControl, rush.successPercentage) = (true, isParried ? [0, 0, 0, 0] : [100, 100, 100, 100]);
        // Zero until the result is told, then a count of steps since. A result told during a Step
        // sets 1, the next pass makes it 2, and the pass after that reaches 3, the first count
        // that is kept as a picture.
        var told = 0;
        void Tell(ComboModeManager.BonusResult _, ArtsType own, ArtsType other) => told = 1;
        rush.onBonusResult += Tell;
        for (var (frame, asked) = (0, 0); frame < 200 && rush.isActive; frame++)
        {
            // Counts only the steps in which a card is asked for and chooses in the tenth, a
            // second after the question. The pictures at 3 and 9 thus show the cards before the
            // choice.
            if (rush.isInput && ++asked == 10)
                rush.SelectCard(0);
            told += told > 0 ? 1 : 0;
            if (
                Guide.IsFilm ? frame % 3 == 2
                : rush.isInput ? asked is 3 or 9
                : told is 3 or 7 or 9 or 10 or 11 or 13 or 17
            )
                Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{frame:0000}.png"));
            v.Host.World.Step(SlowPicture);
        }
        // The same manager serves the next rush of this battle, and a handler left on it would go
        // on being called.
        rush.onBonusResult -= Tell;
    }

    private static void SeeClash(Visitor v, ArtsType art, string name)
    {
        BeRested(v);
        Clash(v, art);
        // With the variability at 0 nothing is left to chance: the rate of 0 for Strike lets the
        // player win, the rate of 2 for Shot makes him lose.
        var clash = Ring.Battle.dokabakiManager;
        (clash.cpuScoreRate, clash.cpuScoreVariabilityRate) = (art == ArtsType.Strike ? 0 : 2, 0);
        // Each step without an active clash uses up one of twelve, so about 1.2 seconds of what
        // follows are still seen. The 150 steps bound a clash that does not end.
        for (var (frame, asked, left) = (0, 0, 12); frame < 150 && left > 0; frame++)
        {
            // Stops the gauge in the eighth step of the challenge, so that it is seen running
            // first.
            if (clash.isChallenge && ++asked == 8)
                clash.StopGauge();
            left -= clash.isActive ? 0 : 1;
            // Frames 2, 11, 20 and so on; with --film every third frame instead.
            if (frame % (Guide.IsFilm ? 3 : 9) == 2)
                Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{frame:0000}.png"));
            v.Host.World.Step(SlowPicture);
        }
    }

    private static void BeRested(Visitor v)
    {
        // The wait comes first, so that blows still under way have landed before health is
        // restored.
        Until(v, b => !b.playerTeam.activeChara.isActionInProgress && !b.enemyTeam.activeChara.isActionInProgress);
        foreach (var team in Ring.Battle.Sides())
            team.status.activeCharaVarStatusRef.health = 99_999_999;
    }

    /// <summary>Whom a Finisher has thrown up, for as long as the player may think about his cards: a picture twice a second.</summary>
    public static IEnumerable<Stop> ThrownUp =>
        Cast.Playable.Select(
            static (member, i) =>
                new Stop(
                    $"adrift-{member.Name}",
                    v =>
                    {
                        // The attacker is 9000, except against 9000 himself, who gets 3. The
                        // stages go round from 1 to 8 with the member's place in the cast.
                        Enter(
                            v,
                            BattleStart.Between([member.Id == 9000 ? 3 : 9000], [member.Id], seed: 5, stage: 1 + i % 8) with
                            {
                                ReturnTag = "ComponentSheet",
                            }
                        );
                        ReachRound(v);
                        Until(v, b => !b.playerTeam.activeChara.isActionInProgress && !b.enemyTeam.activeChara.isActionInProgress);
                        Finish(v);
                        Until(v, b => b.comboModeManager.isInput);
                        // No card is chosen, so the loop lasts exactly as long as the game waits
                        // for one. Pictures fall on frames 6, 36, 66 and so on.
                        for (var frame = 0; Ring.Battle.comboModeManager.isInput; frame++)
                        {
                            if (frame % 30 == 6)
                                Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"adrift-{member.Name}-{frame:000}.png"));
                            v.Host.World.Step(1 / 60f);
                        }
                    }
                )
        );

    /// <summary>Nobody hides a friend while his team comes in. With --film as pictures.</summary>
    public static IEnumerable<Stop> Entrances =>
        Cast.Playable.Chunk(4).Select(static (group, i) => new Stop($"trio-{i + 1}", v => SeeTeams(v, group, $"trio-{i + 1}")));

    /// <summary>
    /// Watches each leader's team come in and counts the frames in which one of them covers
    /// another. All leaders of the group are tried before it throws, so the message names each team
    /// that failed.
    /// </summary>
    private static void SeeTeams(Visitor v, CastMember[] group, string name)
    {
        // A wider measure than IsHidden is given elsewhere, to allow for what people wear.
        const float WithClothes = .34f;
        const int Passing = 6;
        var hidden = new List<string>();
        foreach (var leader in group)
        {
            var place = Array.IndexOf(Cast.Playable, leader);
            // Counts on round the end of the cast: among 24, place 20 and 5 more give place 1. The
            // cast's length must not divide 5, 7 or 12, or somebody would stand in his team twice.
            int FriendAfter(int places) => Cast.Playable[(place + places) % Cast.Playable.Length].Id;
            Enter(
                v,
                BattleStart.Between([leader.Id, FriendAfter(5), FriendAfter(12)], [5], seed: 5, stage: 3) with
                {
                    ReturnTag = "ComponentSheet",
                }
            );
            v.Until(() => SceneRoot.Instance.activeScene is BattleScene { Ring.Session: not null }, "the battle", 60);
            // The opponent comes first.
            v.Tap(.5f, .5f);
            // The entrance is known by the player's fighter being visible and in action. Measuring
            // earlier would end the loop below at once, as he would not be acting yet.
            Until(v, b => b.playerTeam.activeChara is { visible: true, isActionInProgress: true });
            var covered = 0;
            for (var frame = 0; Ring.Battle.playerTeam.activeChara.isActionInProgress; frame++)
            {
                v.Host.World.Step(1 / 60f);
                var team = Ring.SeenOf(Ring.Battle.playerTeam).ToArray();
                // A frame counts once, however many friends are covered in it.
                if (team.Any(friend => team.Any(other => other != friend && IsHidden(friend, other, width: WithClothes))))
                    covered++;
                if (Guide.IsFilm && frame % 20 == 16)
                    Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{leader.Name}-{frame:000}.png"));
            }
            // Some leap past the others.
            if (covered > Passing)
                hidden.Add($"{leader.Name}'s for {covered} frames");
        }
        if (hidden.Count > 0)
            throw new InvalidOperationException($"friends are hidden: {string.Join(", ", hidden)}");
    }

    /// <summary>
    /// Brings a battle to the first frame of the opponent's fall, with both fighters shifted by 5
    /// from where they stood. The wait for idle fighters must come before the shift, and the single
    /// point of health before the strike.
    /// </summary>
    private static void Fall(Visitor v, int own, int other)
    {
        Enter(v, BattleStart.Between([own], [other], seed: 5, stage: 3) with { ReturnTag = "ComponentSheet" });
        ReachRound(v);
        Until(v, b => !b.playerTeam.activeChara.isActionInProgress && !b.enemyTeam.activeChara.isActionInProgress);
        foreach (var team in Ring.Battle.Sides())
            ((CharacterBase)team.activeChara).position += new Vector3(0, 0, 5);
        Ring.Battle.enemyTeam.status.activeCharaVarStatusRef.health = 1;
        StrikeDown(v, Ring.Battle.playerTeam, ArtsType.Strike);
    }

    /// <summary>
    /// Repeats the art until the struck team's active fighter falls, and leaves the world in that
    /// frame.
    /// </summary>
    private static void StrikeDown(Visitor v, TeamManager striker, ArtsType art)
    {
        var struck = striker.OpponentTeam;
        Play(v, striker, art);
        for (var frame = 0; !IsFalling(struck); frame++)
        {
            // At 60 frames a second this gives up after 15 seconds. The art is played again in
            // frames 299, 599 and 899, so there are up to four tries.
            if (frame > 900)
                throw new InvalidOperationException($"{striker.activeChara} does not fell {struck.activeChara}");
            // Somebody slips out of the first one.
            if (frame % 300 == 299)
                Play(v, striker, art);
            v.Host.World.Step(1 / 60f);
        }
    }

    /// <summary>The usual view sees how he is struck; then, in this frame at the latest, he has the picture.</summary>
    private const int LatestFilm = 12;

    /// <summary>
    /// Goes by the name of the running action and not by health, so it turns true when the fall is
    /// to be seen, and false again when another action or none follows.
    /// </summary>
    private static bool IsFalling(TeamManager team) =>
        ((CharacterBase)team.activeChara).kelvoEngine.currentAction?.name is "FinishDie" or "Die";

    /// <summary>
    /// Has to be called while the fall is running, as Fall leaves it; the loop ends with the
    /// falling action or after 600 frames.
    /// </summary>
    private static void SeeFall(Visitor v)
    {
        for (var frame = 0; IsFalling(Ring.Battle.enemyTeam) && frame < 600; frame++)
        {
            // Place gives X and Y as shares of the picture and Z as the distance before the
            // camera, so a head behind the camera fails by Z even if X and Y look right.
            var head = Ring.Camera.Place(PlaceOf(Ring.Enemy!, CharacterNode.Id.b_C_Head));
            // Up to frame 12 the usual view may still be on, and the head is judged only if the
            // film of him has already begun. From frame 13 on it is judged in any case.
            if (
                (frame > LatestFilm || Ring.Camera.IsFilmOf(Ring.Enemy!))
                && head is not { X: > .08f and < .92f, Y: > .08f and < .95f, Z: > .5f }
            )
                throw new InvalidOperationException($"{Ring.Enemy!.Cast.Name} falls out of the picture in frame {frame}: {head:0.00}");
            v.Host.World.Step(1 / 60f);
        }
        // Spectators are made for the distance.
        if ((Ring.Enemy!.Chara.position with { Y = 0 }).Length() > 4)
            throw new InvalidOperationException($"{Ring.Enemy!.Cast.Name} comes down at the edge, among those who watch");
    }

    /// <summary>
    /// Lets each pair begin great arts in four situations and notes each frame in which the filmed
    /// fighter's head is not in the picture. Faults are gathered over the whole group and thrown
    /// together.
    /// </summary>
    private static void SeeBeginnings(Visitor v, int[] group, string name)
    {
        var faults = new List<string>();
        foreach (var pair in group.Chunk(2))
        {
            Enter(v, BattleStart.Between([pair[0]], [pair[1]], seed: 5, stage: 3) with { ReturnTag = "ComponentSheet" });
            ReachRound(v);
            // One side alone at the edge, the other alone at the edge, then both at once without
            // and with the shift.
            foreach (
                var (own, other, isAtEdge) in new[] { (true, false, true), (false, true, true), (true, true, false), (true, true, true) }
            )
            {
                // Counts how often a film begins; none in the whole 300 frames is a fault of its
                // own.
                var (battle, films) = (Ring.Battle, 0);
                Until(v, b => !b.playerTeam.activeChara.isActionInProgress && !b.enemyTeam.activeChara.isActionInProgress);
                if (isAtEdge)
                    foreach (var team in battle.Sides())
                        ((CharacterBase)team.activeChara).position += new Vector3(0, 0, 8);
                if (own)
                    Reserve(battle.playerTeam);
                if (other)
                    Reserve(battle.enemyTeam);
                for (var (frame, since, filmed) = (0, 0, (FighterView?)null); frame < 300; frame++)
                {
                    v.Host.World.Step(1 / 60f);
                    var view = new[] { Ring.Player, Ring.Enemy }.FirstOrDefault(static one => one != null && Ring.Camera.IsFilmOf(one));
                    // Frames for which this same film has run. For views A, A, none, B it is 0, 1,
                    // 0, 0, and films rises to 1 at the first A and to 2 at B. Both must be worked
                    // out before filmed is overwritten.
                    since = view != null && view == filmed ? since + 1 : 0;
                    films += view != null && view != filmed ? 1 : 0;
                    filmed = view;
                    // When the other one's film is over, this one's may have come to whom he strikes.
                    if (view == null || since >= Beginning || view.Chara.kelvoEngine.currentFrame > LongestBeginning)
                        continue;
                    var head = Ring.Camera.Place(PlaceOf(view, CharacterNode.Id.b_C_Head));
                    // An absent body is a fault even when its head would lie within the picture.
                    if (view.Body.Active && head is { X: > .02f and < .98f, Y: > .02f and < .98f, Z: > .3f })
                        continue;
                    faults.Add(
                        $"{view.Cast.Name}, {(own && other ? "both" : "alone")}, {(isAtEdge ? "edge" : "middle")}, frame {since}: {head:0.00}"
                    );
                    // Only the first four faults of a stop are kept as pictures; the message still
                    // lists all of them.
                    if (faults.Count < 5)
                        Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{faults.Count}.png"));
                }
                if (films == 0)
                    faults.Add($"{pair[0]} and {pair[1]} have no film");
            }
        }
        if (faults.Count > 0)
            throw new InvalidOperationException($"who begins is not seen: {string.Join("; ", faults)}");
    }

    /// <summary>
    /// Whom a great art strikes is seen whole, from its first blow until the usual view is back. With --film each blow is kept as a picture.
    /// </summary>
    public static IEnumerable<Stop> Struck =>
        from art in new[] { ArtsType.Special, ArtsType._Ultimate }
        from isOwn in new[] { true, false }
        from part in Cast.Playable.Chunk(6).Index()
        let name = $"struck-{art.ToString().Trim('_').ToLowerInvariant()}-{(isOwn ? "own" : "other")}-{part.Index + 1}"
        select new Stop(name, v => SeeStruck(v, part.Item, art, isOwn, name));

    /// <summary>
    /// Plays one great art against each member's opponent and counts the frames in which the struck
    /// one is cut off by the picture's edge or hidden by the striker. Frames before the first blow
    /// do not count.
    /// </summary>
    private static void SeeStruck(Visitor v, CastMember[] group, ArtsType art, bool isOwn, string name)
    {
        const float Most = .1f;
        var faults = new List<string>();
        foreach (var member in group)
        {
            Duel(v, member, isOwn);
            var (striker, struck) = isOwn ? (Ring.Player!, Ring.Enemy!) : (Ring.Enemy!, Ring.Player!);
            // He must outlive the whole art, for a death in the middle would cut short what is to
            // be seen.
            struck.Chara.teamStatus.activeCharaVarStatusRef.health = 99_999_999;
            Reserve(striker.Chara.teamManager, art);
            v.Until(() => Ring.IsShow, "a great art");
            // Since is -1 until the first blow lands. After that it counts, only with --film, the
            // frames since the latest one.
            var (all, cut, hidden, since, kept) = (0, 0, 0, -1, 0);
            var furthest = 0f;
            // Each blow on the struck fighter starts the count anew and overwrites the distance,
            // so in the end furthest holds the distance at the last blow, not the greatest. Blows
            // on others change nothing.
            Ring.Hit += (_, who, _, _) =>
            {
                since = who == struck ? 0 : since;
                if (who == struck)
                    furthest = Vector3.Distance(striker.Chara.position with { Y = 0 }, struck.Chara.position with { Y = 0 });
            };
            var steadiness = new Steadiness($"{name}-{member.Name}");
            // The step stands in the loop's head, so that the continues below still move the world
            // on; otherwise the loop would hang.
            for (var frame = 0; Ring.IsShow; v.Host.World.Step(1 / 60f))
            {
                if (steadiness.Look(Ring.Camera, frame++, Moment()))
                    Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{member.Name}-{frame:000}-restless.png"));
                // The film may look at the striker's face alone for a moment.
                if (since < 0 || !struck.Body.Active)
                    continue;
                all++;
                // The count is read before it grows, so pictures come in the fourth counted frame
                // after a blow and every twelve after that, until the next blow.
                if (Guide.IsFilm && since++ % 12 == 3)
                    Guide.SavePicture(
                        v.Host,
                        Path.Combine(Guide.Folder, $"hit-{name}-{member.Name}-{kept++:00}-{striker.Chara.kelvoEngine.currentFrame:000}.png")
                    );
                if (striker.Body.Active && IsHidden(struck, striker))
                    hidden++;
                // All the listed ends of the body must lie in the picture; one outside is enough
                // to count the frame as cut.
                if (ends.All(node => Ring.Camera.Place(PlaceOf(struck, node)) is { X: > .02f and < .98f, Y: > .02f and < .98f, Z: > .3f }))
                    continue;
                // Keeps the fifth cut frame and every tenth after it, so that a long fault does
                // not fill the folder.
                if (cut++ % 10 == 4)
                    Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{member.Name}-{all:000}.png"));
            }
            Console.WriteLine(
                $"{name}: {member.Name}'s opponent is cut off in {cut}, hidden in {hidden} of {all} frames, {furthest:0.0} m away at the last blow"
            );
            // A tenth of the counted frames may be bad, for each kind apart: of 120 frames 12 pass
            // and 13 do not.
            if (cut > all * Most || hidden > all * Most)
                faults.Add($"{member.Name} {cut} and {hidden} of {all}");
        }
        if (faults.Count > 0)
            throw new InvalidOperationException($"who is struck is cut off or hidden: {string.Join(", ", faults)}");
    }

    /// <summary>
    /// Readies a great art for a team's active fighter. High health keeps him from being felled
    /// before he begins; the first card is set to the art and energy is added before the art is
    /// reserved, so that the reservation finds both.
    /// </summary>
    private static void Reserve(TeamManager team, ArtsType art = ArtsType.Special)
    {
        team.status.activeCharaVarStatusRef.health = 99_999_999;
        team.status.varTeamStatus.artsCardDeckTypeOverridden[0] = art;
        team.status.gauges.AddEnergy(100);
        team.arts.ReserveArtsType(art);
    }
}
