/*
 * Builds named stops for the tour, each a short script that enters a fight, bends its state and
 * steps it to the moment worth a picture. The public lists are lazy queries: reading one only
 * names its stops, and a fight begins when the action of a stop is run. Most of them go through
 * Duel, one against one, while Shows crosses a few heroes with the table of acts in a fight of
 * three against three. They all work on the running fight in Ring.Battle, so a fight must be
 * entered and its round reached before health, cards or energy are set, and these must be set
 * before the art is played. Fixed seeds and stages keep the scenes alike from run to run.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Content.World;
using Vortan.Game.Battle;
using Vortan.Game.Shell;

namespace Vortan.Tour;

// The moments that players wait for, one of each way of fighting. Their stops are meant for films.
public static partial class BattleStops
{
    /// <summary>
    /// The name ends the name of the stop and the number is the hero's id. Shows puts him first in
    /// his team, so it is he who performs the acts.
    /// </summary>
    private static readonly (string Name, int Hero)[] finales = [("stream", 9000), ("quake", 2), ("bloom", 3), ("meteor", 4), ("rush", 8)];

    /// <summary>
    /// An act does not enter a fight itself: Shows has done so, and has waited until both active
    /// fighters are free. It may return while its art is still running, as the stop begins its
    /// pictures where the act ends. Each entry gives one stop for each finale, so a new act adds
    /// five stops.
    /// </summary>
    private static readonly (string Name, Action<Visitor> Play)[] acts =
    [
        ("tap", v => Hand(v).OnTap()),
        ("strike", v => Play(v, ArtsType.Strike)),
        ("shot", v => Play(v, ArtsType.Shot)),
        (
            "felled",
            v =>
            {
                // With one point of health left any blow that does harm fells him, so the strike
                // need not be a strong one. It has to be set before the strike is played.
                Ring.Battle.enemyTeam.status.activeCharaVarStatusRef.health = 1;
                Play(v, ArtsType.Strike);
                // Waits for the flow of the fight to reach the end of the round, not just for the
                // blow to land.
                Until(v, b => b.currentFlowRole == FlowRole.RoundFinish);
            }
        ),
        ("special", v => Play(v, ArtsType.Special)),
        // The sparks of blows are not there for the face that comes next.
        (
            "special-after-blows",
            v =>
            {
                // Waiting for each hit before the next tap makes sure that three blows have really
                // landed, and the great art is reserved right after the third, while their traces
                // are fresh.
                for (var blow = 0; blow < 3; blow++)
                {
                    Hand(v).OnTap();
                    UntilHit(v);
                }
                Reserve(Ring.Battle.playerTeam);
            }
        ),
        (
            "ultimate",
            v =>
            {
                // The entry of the deck is overridden before Play asks for the art, an order that
                // all acts with a forced card keep.
                Ring.Battle.playerTeam.status.varTeamStatus.artsCardDeckTypeOverridden[0] = ArtsType._Ultimate;
                Play(v, ArtsType._Ultimate);
            }
        ),
        // The best fighters' ability brings a golden card.
        (
            "golden",
            v =>
            {
                var team = Ring.Battle.playerTeam;
                // Empties two of the four slots, so that there is room for the card that the
                // ability brings.
                foreach (var slot in new[] { 1, 2 })
                    team.status.hand.DisposeArtsCardHand(slot);
                // The gauge is pushed by far more than one step, so that the ability can be used
                // now and not after a long fight.
                team.status.gauges.ProgressMainAbilityGauge(0, 999);
                // Clearing the hand and filling the gauge take no time, but the ability waits
                // until the fighter is free to act.
                Until(v, b => !b.playerTeam.activeChara.isActionInProgress);
                Scene.Hud.Hands.UseAbility();
                // Looks through slots 0 to 3, as the golden card may come to any of them, and only
                // then lets 30 frames pass for the picture.
                Until(
                    v,
                    b => Enumerable.Range(0, 4).Any(slot => b.playerTeam.status.hand.GetArtsCardHand(slot).type == ArtsType._Ultimate)
                );
                v.Frames(30);
            }
        ),
        ("launch", Finish),
        (
            "finisher",
            v =>
            {
                // Finish only starts the rush; Choose then waits until a card can be picked, so
                // the two must stay in this order.
                Finish(v);
                Choose(v, 0);
            }
        ),
        // The opponent's luck is always the same: this is the card that he names.
        ("clash", v => Clash(v, ArtsType.Strike)),
        ("beams", v => Clash(v, ArtsType.Shot)),
        ("clash-won", v => WinClash(v, ArtsType.Strike)),
        ("beams-won", v => WinClash(v, ArtsType.Shot)),
        (
            "seen-through",
            v =>
            {
                Finish(v);
                // Differs from the finisher only in the card, 1 instead of 0. Which card the
                // opponent sees through hangs on the fixed seed in Shows: with another seed the
                // two acts may change places.
                Choose(v, 1);
            }
        ),
        ("rushed", Rushed),
        (
            "defense",
            v =>
            {
                // Here the opponent starts the rush and the player's card is the answer to it,
                // through the same Choose.
                Rushed(v);
                Choose(v, 0);
            }
        ),
        (
            "last",
            v =>
            {
                var others = Ring.Battle.enemyTeam.status.varCharaStatus;
                // Only the first opponent can still fight, with one point of health. The other two
                // are marked as dead by their cause of death, so that no one takes his place and
                // the great art ends the whole fight.
                others[0].health = 1;
                foreach (var other in others.Skip(1))
                    other.deathCause = DeathCause.NormalDamage;
                Play(v, ArtsType.Special);
            }
        ),
        (
            "hurried",
            v =>
            {
                Play(v, ArtsType.Special);
                // The finger must come down after the great art has begun, since what is measured
                // is how it shortens the film.
                v.Until(() => Ring.IsShow, "a great art");
                v.Host.Input.Touch(0, Engine.Input.TouchPhase.Began, v.Host.Input.ScreenSize / 2);
                var frames = 0;
                // Counts the frames that are left with the finger held down. The finger is lifted
                // before the count is judged, so a failure does not leave it on the screen. 75
                // frames pass, 76 throw.
                for (; Ring.IsShow; frames++)
                    v.Frames(1);
                v.Host.Input.Touch(0, Engine.Input.TouchPhase.Ended, v.Host.Input.ScreenSize / 2);
                if (frames > 75)
                    throw new InvalidOperationException($"a resting finger leaves {frames} frames of it");
            }
        ),
        (
            "waved-on",
            v =>
            {
                // Plays one great art and returns how many frames it was shown. With taps, the
                // turn at frame 60 is a tap instead of a plain frame, and it counts as one like
                // the others.
                int Length(bool taps)
                {
                    // Filled up again before each of the three arts, since a felled opponent would
                    // end the fight and the measuring with it.
                    Ring.Battle.enemyTeam.status.activeCharaVarStatusRef.health = 99_999_999;
                    // The art before may still be running out after its film has ended, so both
                    // must be free before the next is reserved.
                    Until(v, b => !b.playerTeam.activeChara.isActionInProgress && !b.enemyTeam.activeChara.isActionInProgress);
                    Reserve(Ring.Battle.playerTeam);
                    v.Until(() => Ring.IsShow, "a great art");
                    var frames = 0;
                    for (; Ring.IsShow; frames++)
                        if (taps && frames == 60)
                            v.Tap(.5f, .5f);
                        else
                            v.Frames(1);
                    return frames;
                }
                // The order matters, as the parts are worked out from left to right: the first art
                // is new to this fight and is tapped in vain, the second gives the plain length,
                // and the third is known and may be cut short.
                var (whole, again, tapped) = (Length(taps: true), Length(taps: false), Length(taps: true));
                Console.WriteLine($"frames of a great art: first {whole}, again {again}, with a tap {tapped}");
                // If the plain length is 200, the first must last at least 190 in spite of its
                // tap. The third may last 110 at most, which is 50 frames after the tap at frame
                // 60.
                if (whole < again - 10 || tapped > 110)
                    throw new InvalidOperationException("a tap waves on what this fight has shown before, and nothing else");
            }
        ),
        (
            "received",
            v =>
            {
                // The player does nothing here. The opponent gets the card and the energy first
                // and only then reserves the art, so that he can pay for it.
                var enemy = Ring.Battle.enemyTeam;
                enemy.status.varTeamStatus.artsCardDeckTypeOverridden[0] = ArtsType.Special;
                enemy.status.gauges.AddEnergy(100);
                enemy.arts.ReserveArtsType(ArtsType.Special);
            }
        ),
        // One after the other: the picture must not jump between two worlds.
        (
            "both",
            v =>
            {
                var enemy = Ring.Battle.enemyTeam;
                enemy.status.varTeamStatus.artsCardDeckTypeOverridden[0] = ArtsType.Special;
                enemy.status.gauges.AddEnergy(100);
                // The player's art is asked for first and the opponent's is reserved behind it, so
                // that two great arts are wanted at nearly the same time.
                Play(v, ArtsType.Special);
                enemy.arts.ReserveArtsType(ArtsType.Special);
            }
        ),
        (
            "counter",
            v =>
            {
                // The player begins his answering art before the opponent's strike is reserved, so
                // that the strike runs into it.
                Play(v, ArtsType.Extra);
                Ring.Battle.enemyTeam.status.gauges.AddEnergy(100);
                Ring.Battle.enemyTeam.arts.ReserveArtsType(ArtsType.Strike);
            }
        ),
    ];

    /// <summary>
    /// Starts the player's rush at once: all the balls are marked as gathered before the start is
    /// called. It steps no frames, but takes the visitor so that it can stand in the table of acts
    /// by its name.
    /// </summary>
    private static void Finish(Visitor v)
    {
        Ring.Battle.playerTeam.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
        Ring.Battle.playerTeam.OnStartRisingRush();
    }

    /// <summary>
    /// The mirror of Finish for the opponent's team, with the same order of flag and start.
    /// </summary>
    private static void Rushed(Visitor v)
    {
        Ring.Battle.enemyTeam.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
        Ring.Battle.enemyTeam.OnStartRisingRush();
    }

    /// <summary>Both begin the same art in the same phase.</summary>
    private static void Clash(Visitor v, ArtsType type)
    {
        var battle = Ring.Battle;
        battle.enemyTeam.status.gauges.AddEnergy(100);
        battle.enemyTeam.status.varTeamStatus.artsCardDeckTypeOverridden[0] = type;
        battle.playerTeam.status.varTeamStatus.artsCardDeckTypeOverridden[0] = type;
        // The opponent's art is reserved before the player's is played, with cards and energy
        // already in place, so that neither begins much before the other. The method returns once
        // the contest between them is active, which WinClash relies on.
        battle.enemyTeam.arts.ReserveArtsType(type);
        Play(v, type);
        Until(v, b => b.dokabakiManager.isActive);
    }

    /// <summary>
    /// Needs the contest that Clash has opened. The win is forced before the gauge is stopped, so
    /// the result does not hang on where the gauge stands.
    /// </summary>
    private static void WinClash(Visitor v, ArtsType type)
    {
        Clash(v, type);
        var clash = Ring.Battle.dokabakiManager;
        clash.forceResult = Vortan.Battle.Contests.DokabakiManager.ForceResult.WIN;
        // The gauge can be stopped only when the challenge is on, so this wait comes before the
        // stop.
        Until(v, _ => clash.isChallenge);
        clash.StopGauge();
        // A missing action or name gives null, which does not equal true, so the wait simply goes
        // on until an action whose name ends in "Win" is running.
        Until(v, b => ((CharacterBase)b.playerTeam.activeChara).kelvoEngine.currentAction?.name?.EndsWith("Win") == true);
    }

    /// <summary>
    /// Works for either side's rush, but Finish or Rushed must have begun one, or no input will
    /// open. The cards stay open for 30 frames before one is picked.
    /// </summary>
    private static void Choose(Visitor v, int card)
    {
        Until(v, b => b.comboModeManager.isInput);
        v.Frames(30);
        Ring.Battle.comboModeManager.SelectCard(card);
    }

    /// <summary>
    /// Enters a fight of one against one and returns when the player's fighter is free; the
    /// opponent may still be moving. The member stands on the player's side unless isOwn is false.
    /// Without another opponent he meets Kesh, and Kesh meets Sela: Duel(v, Kesh, isOwn: false)
    /// gives Sela to the player and Kesh to the other side.
    /// </summary>
    private static void Duel(Visitor v, CastMember member, bool isOwn = true, int stage = 3, CastMember? other = null)
    {
        other ??= Cast.Get(member.Name == "Kesh" ? "Sela" : "Kesh");
        var (own, enemy) = isOwn ? (member, other) : (other, member);
        Enter(v, BattleStart.Between([own.Id], [enemy.Id], seed: 5, stage: stage) with { ReturnTag = "ComponentSheet" });
        ReachRound(v);
        Until(v, b => !b.playerTeam.activeChara.isActionInProgress);
    }

    /// <summary>Nobody gets seasick of great arts, whoever strikes and wherever they stand: tells jerks, turns and pictures that are too short.</summary>
    public static IEnumerable<Stop> Steady =>
        from member in Cast.Playable
        let name = $"steady-{member.Name}"
        select new Stop(name, v => SeeSteady(v, member, name));

    /// <summary>
    /// Plays three arts from each side, each side in a new fight, and watches every one for 420
    /// frames, which is seven seconds at 60 frames a second. The special art comes twice, so that
    /// its first and its shorter showing are both looked at.
    /// </summary>
    private static void SeeSteady(Visitor v, CastMember member, string name)
    {
        const int Watched = 420;
        foreach (var isOwn in new[] { true, false })
        {
            Duel(v, member, isOwn);
            var team = isOwn ? Ring.Battle.playerTeam : Ring.Battle.enemyTeam;
            // What is known already is shown faster.
            foreach (var (time, art) in new[] { ArtsType.Special, ArtsType._Ultimate, ArtsType.Special }.Index())
            {
                // Both sides are filled up before each art, so that nobody falls while the camera
                // is being watched.
                foreach (var side in Ring.Battle.Sides())
                    side.status.activeCharaVarStatusRef.health = 99_999_999;
                team.status.varTeamStatus.artsCardDeckTypeOverridden[0] = art;
                Play(v, team, art);
                // Counts from one, so the first art of Kesh on the player's side is
                // "steady-Kesh-own-1". The pictures add the frame, as in
                // "steady-Kesh-own-1-037.png".
                var part = $"{name}-{(isOwn ? "own" : "other")}-{time + 1}";
                // A new one for each art, so that the last view of one art is not compared with
                // the first of the next.
                var steadiness = new Steadiness(part);
                for (var frame = 0; frame < Watched; frame++)
                {
                    // The world is stepped one frame at a time, because each camera position must
                    // be looked at. A picture is saved only for the frames that Look picks out.
                    v.Host.World.Step(1 / 60f);
                    if (steadiness.Look(Ring.Camera, frame, Moment()))
                        Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{part}-{frame:000}.png"));
                }
            }
        }
    }

    /// <summary>Everybody's great arts from his face to the last blow: for --film 23 --step 12.</summary>
    public static IEnumerable<Stop> Greats =>
        from member in Cast.Playable
        from art in new[] { ArtsType.Special, ArtsType._Ultimate }
        select new Stop(
            $"{(art == ArtsType.Special ? "great" : "greatest")}-{member.Name}",
            v =>
            {
                BeginGreat(v, member, art);
                // A film starts with the first frame of the great art. A single picture is taken
                // 50 frames later, when there is more to see.
                v.Frames(Guide.IsFilm ? 0 : 50);
            }
        );

    /// <summary>How everybody looks round at the end of his great arts, with whom he has struck behind him.</summary>
    public static IEnumerable<Stop> Looks =>
        from member in Cast.Playable
        from art in new[] { ArtsType.Special, ArtsType._Ultimate }
        select new Stop(
            $"{(art == ArtsType.Special ? "look" : "looks")}-{member.Name}",
            v =>
            {
                BeginGreat(v, member, art);
                var engine = Ring.Player!.Chara.kelvoEngine;
                // Passes in the last frames of the action: with 200 frames, from frame 173 on. The
                // action is read anew at each check, since it may change or be missing for a
                // while.
                v.Until(() => engine.currentAction is { } action && engine.currentFrame > action.timeline.frameCount - 28, "his look");
                v.Frames(4);
            }
        );

    /// <summary>
    /// Leaves the fight at the first moment of the great art, so callers count their frames from
    /// there. The stage follows from the id and lies between 1 and 8: id 5 gives stage 6, id 9000
    /// gives stage 1.
    /// </summary>
    private static void BeginGreat(Visitor v, CastMember member, ArtsType art)
    {
        // Each in another place: nothing of it may be left in the worlds of the arts.
        Duel(v, member, stage: 1 + member.Id % 8);
        Ring.Battle.playerTeam.status.varTeamStatus.artsCardDeckTypeOverridden[0] = art;
        Play(v, art);
        v.Until(() => Ring.IsShow, "a great art");
    }

    /// <summary>Everybody's strike card, and whoever comes to help: for --film 12 --step 6.</summary>
    public static IEnumerable<Stop> Strikes =>
        from member in Cast.Playable
        select new Stop(
            $"strike-{member.Name}",
            v =>
            {
                Duel(v, member);
                Play(v, ArtsType.Strike);
                // Waits for the strike's own action by its name, so the frames after it are
                // counted from the blow's beginning and not from the card.
                v.Until(() => Ring.Player!.Chara.kelvoEngine.IsAction("StrikeArts"), "the strike", 10);
                v.Frames(Guide.IsFilm ? 10 : 50);
            }
        );

    /// <summary>How everybody turns an attack against its sender, as the last blow of a fight: for --film 7 --step 5.</summary>
    public static IEnumerable<Stop> Answers =>
        from member in Cast.Playable
        select new Stop(
            $"answer-{member.Name}",
            v =>
            {
                Duel(v, member);
                Ring.Battle.enemyTeam.status.activeCharaVarStatusRef.health = 1;
                // The two are put close together and given 40 frames to get there, so that the
                // strike can reach the fighter who answers it.
                Ring.Battle.playerTeam.distanceState = Distance.State.Close;
                v.Frames(40);
                // Both arts are launched without a frame between them, the strike first, so that
                // the answer meets it. The wait that follows proves that the counter really came
                // about.
                Ring.Battle.enemyTeam.LaunchArts(ArtsType.Strike);
                Ring.Battle.playerTeam.LaunchArts(ArtsType.Extra);
                v.Until(() => Ring.Player!.Chara.kelvoEngine.IsAction("ExtraCounter"), "the answer", 10);
                v.Frames(20);
            }
        );

    /// <summary>An ultimate art from its card to the end of its film.</summary>
    internal static void Perform(Visitor v, CastMember member, Action listen)
    {
        Duel(v, member);
        Ring.Battle.playerTeam.status.varTeamStatus.artsCardDeckTypeOverridden[0] = ArtsType._Ultimate;
        Play(v, ArtsType._Ultimate);
        // Two waits, for the beginning and then for the end. One wait for the end alone would pass
        // at once, before the film has begun.
        Listen(static () => Ring.IsShow);
        Listen(static () => !Ring.IsShow);
        // Keeps listening a little after the film. The value is compared before it is lowered, so
        // the checks see 90, 89 and so on down to 0, and the 91st ends the wait.
        var left = 90;
        Listen(() => left-- == 0);

        // Calls listen before each test, so that the moment at which a wait ends is heard as well.
        void Listen(Func<bool> isOver) =>
            v.Until(
                () =>
                {
                    listen();
                    return isOver();
                },
                "an ultimate art and its end"
            );
    }

    /// <summary>
    /// The same as the last blow of a fight: what it has brought into the ring must not hide who falls. Without --film, what it leaves on him.
    /// </summary>
    public static IEnumerable<Stop> Finals =>
        from each in Cast.Playable.Index()
        let member = each.Item
        from art in new[] { ArtsType.Special, ArtsType._Ultimate }
        select new Stop(
            $"{(art == ArtsType.Special ? "final" : "finalest")}-{member.Name}",
            v =>
            {
                // Somebody else each time: heads and hats differ.
                Duel(v, member, other: Cast.Playable.ElementAt((each.Index * 5 + (int)art) % Cast.Playable.Count()));
                // The art must be the last blow, so the opponent is weakened before it is played.
                Ring.Battle.enemyTeam.status.activeCharaVarStatusRef.health = 1;
                Ring.Battle.playerTeam.status.varTeamStatus.artsCardDeckTypeOverridden[0] = art;
                Play(v, art);
                v.Until(() => Ring.IsShow, "a great art");
                v.Frames(40);
                if (Guide.IsFilm)
                    return;
                // The fighter is kept before the wait, so that it follows the one who was struck,
                // even if the active one should change.
                var felled = (CharacterBase)Ring.Battle.enemyTeam.activeChara;
                v.Until(() => Ring.ViewOf(felled)!.SecondsAtRest > .4f, "whom it fells", 10);
            }
        );

    /// <summary>While the card of a Finisher is chosen, with somebody tall in the air: his shoes must not cover the fighter's face.</summary>
    public static IEnumerable<Stop> Choices =>
        from member in Cast.Playable
        select new Stop(
            $"chooses-{member.Name}",
            v =>
            {
                Duel(v, member, other: Cast.Get(member.Name == "Lull" ? "Kesh" : "Lull"));
                Finish(v);
                // The choice is left open: no card is picked, as the picture is of the time
                // before.
                Until(v, b => b.comboModeManager.isInput);
                v.Frames(60);
            }
        );

    /// <summary>Somebody small is felled by plain means, and another one waits: for --film 20 --step 2.</summary>
    public static IEnumerable<Stop> Fells =>
        from member in Cast.Playable
        select new Stop(
            $"fells-{member.Name}",
            v =>
            {
                // Duel does not serve here, since a second opponent must be waiting behind the
                // small one.
                Enter(
                    v,
                    BattleStart.Between([member.Id], [Cast.Get("Pim").Id, 5], seed: 5, stage: 3) with
                    {
                        ReturnTag = "ComponentSheet",
                    }
                );
                ReachRound(v);
                Until(v, b => !b.playerTeam.activeChara.isActionInProgress);
                // Touches only the active opponent; the one who waits keeps his health.
                Ring.Battle.enemyTeam.status.activeCharaVarStatusRef.health = 1;
                Play(v, ArtsType.Strike);
                Until(v, static b => ((CharacterBase)b.enemyTeam.activeChara).IsDead());
            }
        );

    /// <summary>Everybody's face while he gives all, poisoned and hurt as he is: nothing may cover it.</summary>
    public static IEnumerable<Stop> Faces =>
        from member in Cast.Playable
        from art in new[] { ArtsType.Special, ArtsType._Ultimate }
        select new Stop(
            $"face-{art.ToString().Trim('_').ToLowerInvariant()}-{member.Name}",
            v =>
            {
                Duel(v, member);
                var (own, other) = (Ring.Battle.playerTeam.status, Ring.Battle.enemyTeam.status);
                // The opponent sends both ailments before the art, and the 40 frames after them
                // let their effects show on the fighter.
                foreach (var ailment in new[] { CharacterAilment.Poison, CharacterAilment.Bleeding })
                    other.SendHitAilment(0, own, 0, ailment, 99_999, 0);
                v.Frames(40);
                own.varTeamStatus.artsCardDeckTypeOverridden[0] = art;
                Play(v, art);
                v.Until(() => Ring.IsShow, "a great art");
                // A film begins with the art itself, a single picture 22 frames into it, while the
                // face is to be seen.
                v.Frames(Guide.IsFilm ? 0 : 22);
            }
        );

    /// <summary>
    /// What a new player's first blows do to whom they strike: a row of pictures of each, for --film. He taps once and waits, then quickly.
    /// </summary>
    public static IEnumerable<Stop> Blows =>
        Cast.Playable.Select(static member => new Stop(
            $"blows-{member.Name}",
            v =>
            {
                // Four rows of 60 frames with a picture at every fourth give 15 pictures a row and
                // 60 for each member.
                const int Row = 60,
                    Step = 4;
                Enter(v, BattleStart.Between([Cast.Get("Maro").Id], [member.Id], seed: 5, stage: 3) with { ReturnTag = "ComponentSheet" });
                ReachRound(v);
                Until(v, b => !b.playerTeam.activeChara.isActionInProgress);
                foreach (var (row, pause) in new[] { 60, 15, 60, 15 }.Index())
                {
                    // The camera stands on his other side for the second half.
                    if (row == 2)
                    {
                        // These 50 frames lie between two rows and are not pictured, so the third
                        // row begins with the sidestep done.
                        Hand(v).OnFlick(new(200, 0));
                        v.Frames(50);
                    }
                    for (var frame = 0; frame < Row; frame++)
                    {
                        // A pause of 60 gives one tap, at frame 0. A pause of 15 gives four, at 0,
                        // 15, 30 and 45. The tap comes before the step, so the picture of that
                        // frame already follows it.
                        if (frame % pause == 0)
                            Hand(v).OnTap();
                        v.Host.World.Step(1 / 60f);
                        if (Guide.IsFilm && frame % Step == 0)
                            Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"blows-{member.Name}-{row}-{frame:00}.png"));
                    }
                }
            }
        ));

    /// <summary>Somebody comes in and acts at once: for --film 20 --step 4.</summary>
    public static IEnumerable<Stop> Changes =>
        from act in new[] { "tap", "strike", "special", "waits", "late", "later", "latest" }
        select new Stop(
            $"comes-{act}",
            v =>
            {
                BeginRound(v, 9000, 3, 2);
                v.Frames(40);
                var team = Ring.Battle.playerTeam;
                // Before a great art strikes.
                if (Array.IndexOf(["late", "later", "latest"], act) is >= 0 and var phase)
                {
                    // The phase is the place in the list, 0 to 2, so the change comes once the
                    // opponent's great art is past frame 1, 13 or 25. The other acts are not in
                    // the list, get -1 and skip this.
                    Reserve(Ring.Battle.enemyTeam);
                    Until(
                        v,
                        b =>
                            ((CharacterBase)b.enemyTeam.activeChara).kelvoEngine is { currentAction.name: "SpecialArts" } a
                            && a.currentFrame > 1 + phase * 12
                    );
                }
                // Without clearing the waiting time the button might not yet bring in the second
                // fighter.
                Ring.Battle.playerTeam.status.gauges.ClearCoolTime(1);
                Ring.Battle.playerTeam.OnClickCharaButton(1);
                // The energy and the act are meant for the one who comes in, so both wait until
                // the first fighter is no longer active.
                Until(v, b => b.playerTeam.activeCharaIndex != 0);
                team.status.gauges.AddEnergy(100);
                // Fifteen pictures of the entrance itself, for a film of "waits" only. In every
                // other case the condition fails at once and the world is not stepped.
                for (var frame = 0; Guide.IsFilm && act == "waits" && frame < 15; frame++, v.Host.World.Step(1 / 60f))
                    Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"comes-first-{frame:00}.png"));
                // The remaining acts ask for nothing more: they show the entrance alone.
                if (act == "tap")
                    Hand(v).OnTap();
                else if (act is "strike" or "special")
                    team.arts.ReserveArtsType(act == "strike" ? ArtsType.Strike : ArtsType.Special);
            }
        );

    /// <summary>Whoever stands close behind somebody's back must see whom he fights, from both sides.</summary>
    public static IEnumerable<Stop> Backs =>
        from member in Cast.Playable
        from side in new[] { -1, 1 }
        select new Stop(
            $"back-{member.Name}-{(side < 0 ? "left" : "right")}",
            v =>
            {
                Duel(v, member);
                // A flick to the left or the right brings the camera to that side. The saved
                // pictures use side + 1, so left is 0 and right is 2 and no minus sign gets into
                // the name.
                Hand(v).OnFlick(new(200 * side, 0));
                v.Frames(40);
                // From some way off, as he strikes, and afterwards.
                if (Guide.IsFilm)
                    Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"back-{member.Name}-{side + 1}-0.png"));
                Hand(v).OnTap();
                UntilHit(v);
                v.Frames(3);
                if (Guide.IsFilm)
                    Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"back-{member.Name}-{side + 1}-1.png"));
                // The last view is of both at rest, so the blow and what it does must be over
                // first.
                Until(v, b => !b.playerTeam.activeChara.isActionInProgress && !b.enemyTeam.activeChara.isActionInProgress);
                v.Frames(16);
            }
        );

    /// <summary>The longest name of an ability, from either side.</summary>
    public static IEnumerable<Stop> Names =>
        new[] { true, false }.Select(static isOwn => new Stop(
            $"ability-{(isOwn ? "own" : "other")}",
            v =>
            {
                // The same fighter stands on both sides, so the name shown is equally long
                // whichever team uses the ability.
                var rook = Cast.Get("Rook").Id;
                Enter(v, BattleStart.Between([rook], [rook], seed: 5, stage: 3) with { ReturnTag = "ComponentSheet" });
                ReachRound(v);
                v.Frames(60);
                var team = isOwn ? Ring.Battle.playerTeam : Ring.Battle.enemyTeam;
                team.status.gauges.ProgressMainAbilityGauge(0, 999);
                team.OnClickMainAbilityButton();
                // Waits until the cut-in is really among the children of the scene, as pressing
                // the button does not prove that the ability is shown.
                v.Until(() => Scene.content.AllInChildren<CutIn>().Any(), "the ability");
                v.Frames(14);
            }
        ));

    /// <summary>
    /// Names join act and finale, as in "show-golden-stream". The wait for both fighters comes
    /// before the act, since the acts count on a free fighter on either side.
    /// </summary>
    public static IEnumerable<Stop> Shows =>
        from finale in finales
        from act in acts
        select new Stop(
            $"show-{act.Name}-{finale.Name}",
            v =>
            {
                Enter(v, BattleStart.Between([finale.Hero, 13, 12], [5, 11, 23], seed: 5, stage: 3) with { ReturnTag = "ComponentSheet" });
                ReachRound(v);
                Until(v, b => !b.playerTeam.activeChara.isActionInProgress && !b.enemyTeam.activeChara.isActionInProgress);
                act.Play(v);
            }
        );
}
