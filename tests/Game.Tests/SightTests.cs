/*
 * Whole battles are stepped frame by frame, and the tests check what the camera shows of them.
 * Each test makes its own Duels, begins a ring, decides who steers both teams, and then calls Step
 * and reads the ring and its camera. Orders for a frame are given before Step, and the picture is
 * judged after it. Where a test waits for a moment, a limit of 1200 frames turns endless waiting
 * into a failure.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Contests;
using Vortan.Battle.Teams;
using Vortan.Content.Stages;

namespace Vortan.Tests;

/// <summary>The player must see the target of each blow.</summary>
public sealed class SightTests
{
    /// <summary>A new player's first opponents, and wide fighters who hide more of the ring.</summary>
    private static readonly (string Own, string Other)[] pairs =
    [
        ("Wren", "Pim"),
        ("Wren", "Neri"),
        ("Wren", "Joss"),
        ("Gorse", "Wren"),
        ("Hester", "Pim"),
        ("Sabeth", "Kesh"),
    ];

    /// <summary>At arm's length the player's own fighter hides the opponent, unless the camera goes beside them.</summary>
    [Fact]
    public void BlowsAreNotHiddenBehindTheAttacker()
    {
        // Each pair fights for 18 * 60 = 1080 frames. Pictures are taken on every sixth frame, and
        // only in the 20 frames that start with a hit, so a single hit gives three or four.
        const int Seconds = 18,
            Every = 6,
            Felt = 20;
        // Two limits, because a fair average could still conceal many bad pictures: the mean
        // hidden share must stay below .3, and fewer than .3 of the pictures may have more than .4
        // hidden.
        const float Mostly = .4f,
            MostHidden = .3f,
            MostPictures = .3f;
        using var duels = new Duels();
        var (stage, silhouettes) = (StageDesign.All[0].ToModel(), new Silhouettes());
        var hidden = new List<float>();
        foreach (var (own, other) in pairs)
        {
            var ring = duels.Begin(Duels.Get(own), Duels.Get(other), stage);
            // Starting at Felt means that no picture is taken before the first hit.
            var (battle, hand, since) = (ring.Battle, new LocalPlayerController(ring.Battle.playerTeam), Felt);
            // The same seed for each pair keeps its fight from depending on the pairs before it.
            duels.World.Random = new(1);
            // An upright phone's picture is narrow, which leaves little room to see past the
            // attacker.
            ring.Camera.sceneCamera.Aspect = 9 / 16f;
            battle.enemyTeam.inputSource = battle.enemyTeam.aiController;
            ring.Hit += (_, _, _, _) => since = 0;
            for (var frame = 0; frame < Seconds * 60; frame++)
            {
                // Health is filled up before each step, so that nobody falls and the blows go on
                // for the whole time.
                foreach (var team in battle.Sides())
                    team.status.activeCharaVarStatusRef.health = 99_999_999;
                Play(hand, battle.playerTeam, frame);
                duels.Step();
                // The count comes first in the condition because it must go up on every frame,
                // also on those where no picture is taken. Films have their own camera, and a
                // fighter who is away can't be hidden, so neither is measured.
                if (
                    since++ < Felt
                    && frame % Every == 0
                    && ring is { Camera: { isMotionCameraEnabled: false }, Player.Body.Active: true, Enemy.Body.Active: true }
                )
                    hidden.Add(silhouettes.Hidden(ring.Camera.sceneCamera, ring.Enemy!, ring.Player!));
            }
            // The next pair begins in the same Duels, so this ring has to go first.
            ring.Owner.Destroy();
        }
        // Average throws on an empty list, so a run without any picture fails too. The cast keeps
        // the division from being one of whole numbers, which would give 0 for 90 of 400 instead
        // of .225.
        var (share, mostly) = (hidden.Average(), (float)hidden.Count(static share => share > Mostly) / hidden.Count);
        Assert.True(
            share < MostHidden && mostly < MostPictures,
            $"{share:0%} of the opponent is hidden while blows fall, and most of him in {mostly:0%} of {hidden.Count} pictures."
        );
    }

    /// <summary>
    /// A Finisher, two falls and the victory. Between their films, the usual view would flash up from metres away, or the ring would be empty.
    /// </summary>
    /// <param name="success">Percent of the Finishers that aren't parried.</param>
    [Theory]
    [InlineData(100)]
    [InlineData(0)]
    public void EachViewLastsLongEnoughToBeSeen(int success)
    {
        // A camera that moves 1.5 or more within one frame has cut to another view, and a view has
        // to last at least 12 frames.
        const int Frames = 1080,
            Shortest = 12;
        const float Cut = 1.5f;
        using var duels = new Duels();
        var ring = duels.Begin(Duels.Get("Wren"), Duels.Get("Bram"), StageDesign.All[0].ToModel(), Duels.Get("Kesh"));
        var (battle, team, enemy) = (ring.Battle, ring.Battle.playerTeam, ring.Battle.enemyTeam);
        var (place, since, hasStruck, flashes) = (Vector3.Zero, 0, false, new List<string>());
        duels.World.Random = new(1);
        // The opponent gets no orders, and all four chances are alike, so the parameter alone
        // settles how the Finisher goes.
        enemy.inputSource = null;
        (battle.comboModeManager.isResultControl, battle.comboModeManager.successPercentage) = (true, [success, success, success, success]);
        team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
        team.OnStartRisingRush();
        for (var frame = 0; frame < Frames; frame++)
        {
            var finisher = battle.comboModeManager;
            // This stays true once the Finisher has begun, which tells the time after it from the
            // time before it, when isActive is false as well.
            hasStruck |= finisher.isActive;
            if (finisher.isInput)
                finisher.SelectCard(0);
            else if (hasStruck && !finisher.isActive)
            {
                // From here on the computer fights for the player, and whoever is active on the
                // other side has at most 1 health, so that falls come quickly. Min leaves a fallen
                // fighter's 0 alone, where a plain 1 would revive them.
                team.inputSource = team.aiController;
                enemy.status.activeCharaVarStatusRef.health = Math.Min(1, enemy.status.activeCharaVarStatusRef.health);
            }
            duels.Step();
            if (!ring.Seen.Any())
                flashes.Add($"nobody in {frame}");
            var before = place;
            place = ring.Camera.Transform.Position;
            if ((place - before).Length() < Cut)
                continue;
            // Cuts at 100 and 108 give "8 frames from 100 on". The view that starts at frame 0
            // isn't judged.
            if (frame - since < Shortest && since > 0)
                flashes.Add($"{frame - since} frames from {since} on");
            since = frame;
        }
        // The flashes are joined into one text, so that a failure lists them all beside the
        // result.
        Assert.Equal((Result.Win, ""), (battle.battleResult, string.Join(", ", flashes)));
    }

    /// <summary>The film of the fall would hide the victory, and an art that hides the opponent shows them again when it ends.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void OnlyTheWinnerIsSeenAfterTheOpponentHasLeft(bool isFalling)
    {
        using var duels = new Duels();
        var ring = duels.Begin(Duels.Get("Wren"), Duels.Get("Bram"), StageDesign.All[0].ToModel(), Duels.Get("Kesh"));
        var (battle, own, enemy) = (ring.Battle, ring.Battle.playerTeam, ring.Battle.enemyTeam);
        enemy.inputSource = null;
        // A fall needs a real blow, so the computer attacks an opponent with 1 health. The other
        // case needs only the art itself.
        if (isFalling)
        {
            own.inputSource = own.aiController;
            enemy.status.activeCharaVarStatusRef.health = 1;
        }
        else
            own.LaunchArts(ArtsType.Special);
        // The moment is either when the camera films the fallen opponent or when the player's art
        // hides a living one.
        bool IsLeaving() =>
            isFalling
                ? ring.Enemy!.Chara.IsDead() && ring.Camera.IsFilmOf(ring.Enemy)
                : ring.Player!.Chara.kelvoEngine.Hides(ring.Enemy!.Chara);
        for (var frame = 0; !IsLeaving(); frame++)
        {
            Assert.True(frame < 1200, "The moment never comes.");
            duels.Step();
        }
        // The opponent leaves right in that moment, while the film or the art is still running.
        // The 30 frames after it give the view time to change.
        battle.LoseOpponent(isLocalCause: false, goesOn: false);
        for (var frame = 0; frame < 30; frame++)
            duels.Step();
        Assert.Equal([ring.Player], ring.Seen);
        Assert.True(ring.Camera.IsFilmOf(ring.Player!));
    }

    /// <summary>Beside a giant, a great art stands still in the picture up to its end. A strike seen from there could lie outside of it.</summary>
    [Fact]
    public void APartnersStrikeAfterAGreatArtHasItsOwnFilm()
    {
        using var duels = new Duels();
        var ring = duels.BeginTandem(Duels.Get("Wren"), Duels.Get("Bram"), Duels.Get("Kesh"), StageDesign.All[0].ToModel());
        var (camera, own, partner) = (ring.Camera, ring.Player!, ring.ViewOf(ring.Battle.playerTeam.SubTeam!)!);
        // The condition is asked before each step, so nothing moves on if it already holds.
        void Until(Func<bool> isThere)
        {
            for (var frame = 0; !isThere(); frame++)
            {
                Assert.True(frame < 1200, "The moment never comes.");
                duels.Step();
            }
        }
        // Without orders from either side, only the actions started below take place.
        foreach (var team in ring.Battle.Sides())
            team.inputSource = null;
        own.Chara.teamManager.LaunchArts(ArtsType.Special);
        // Both waits are needed: before the show has begun, the second one alone would pass at
        // once.
        Until(() => ring.IsShow);
        Until(() => !ring.IsShow);
        // The art's film is still on with a blend rate of 0. This is the state that the partner's
        // strike must not take over, and the last check expects 1.
        Assert.Equal((true, 0), (camera.IsFilmOf(own), camera.positionBlendRate));
        partner.Chara.PlayAction("StrikeArts", "", isForce: true);
        camera.ActivateMotionCamera(partner, "Attack3Camera", seconds: 0, offset: default, blend: Vector3.One, begins: true);
        duels.Step();
        Assert.Equal((true, 1), (camera.IsFilmOf(partner), camera.positionBlendRate));
    }

    /// <summary>Equal fighters who attack at once strike each other in the same moment.</summary>
    [Fact]
    public void BlowsThatMeetEndBothFilms()
    {
        using var duels = new Duels();
        var ring = duels.Begin(Duels.Get("Wren"), Duels.Get("Bram"), StageDesign.All[0].ToModel());
        var (camera, first, second) = (ring.Camera, ring.Player!, ring.Enemy!);
        // The second film is asked for while the first is on, and the check after the loop expects
        // the first to keep the camera. No step is made in this test, so the calls alone decide.
        foreach (var view in new[] { first, second })
        {
            view.Chara.PlayAction("StrikeArts", "", isForce: true);
            view.Chara.isSucceedAction = true;
            camera.ActivateMotionCamera(view, "Attack3Camera", seconds: 0, offset: default, blend: Vector3.One, begins: true);
        }
        Assert.True(camera.IsFilmOf(first));
        // The one whose film isn't shown ends first. After both have ended, nothing may keep the
        // motion camera on.
        camera.DeactivateMotionCamera(second);
        camera.DeactivateMotionCamera(first);
        camera.LeaveFallen();
        Assert.False(camera.isMotionCameraEnabled);
    }

    /// <summary>The blows push the loser away, and the distance that the rules want can pull the loser back past the camera.</summary>
    [Theory]
    [InlineData(Distance.State.Close)]
    [InlineData(Distance.State.Far)]
    public void TheLoserOfAClashOfShotsStaysInThePicture(Distance.State distance)
    {
        using var duels = new Duels();
        var ring = duels.Begin(Duels.Get("Pim"), Duels.Get("Bram"), StageDesign.All[0].ToModel());
        var (battle, clash, seen) = (ring.Battle, ring.Battle.dokabakiManager, 0);
        (ring.Camera.sceneCamera.Aspect, battle.playerTeam.distanceState) = (9 / 16f, distance);
        (battle.enemyTeam.inputSource, clash.forceResult) = (null, DokabakiManager.ForceResult.WIN);
        // Two shots at once bring about the clash, and the forced result makes the player its
        // winner.
        foreach (var team in battle.Sides())
            team.LaunchArts(ArtsType.Shot);
        bool IsWinning() => ring.Player!.Chara.kelvoEngine.IsAction("DokabakiShotWin");
        // The loop can't stop before the win has been seen, and then goes on until that action is
        // over, so each of its frames is checked.
        for (var frame = 0; seen == 0 || IsWinning(); frame++)
        {
            Assert.True(frame < 1200, "The clash never ends.");
            // The gauge is stopped once it is past the middle, in place of a player's tap.
            if (clash is { isChallenge: true, currentGauge: > .5f })
                clash.StopGauge();
            duels.Step();
            if (!IsWinning())
                continue;
            seen++;
            // The loser's pelvis stands for the whole body. Both coordinates run from 0 to 1
            // inside the picture.
            var place = ring.Camera.Place(ring.Enemy!.Model.GetNodeTransform(CharacterNode.Id.b_C_Pelvis)!.Position);
            Assert.InRange(place.X, 0, 1);
            Assert.InRange(place.Y, 0, 1);
        }
    }

    /// <summary>As a new player does: taps, a card now and then, steps aside and some walking.</summary>
    private static void Play(LocalPlayerController hand, TeamManager team, int frame)
    {
        // The habits repeat every six seconds, while the side changes every two. The flicks of
        // seconds 4, 10 and 16 therefore go to 200, -200 and 200.
        var (second, part, side) = (frame / 60, frame % 60, frame / 60 % 4 < 2 ? 200 : -200);
        switch (second % 6)
        {
            case < 3:
                // Five taps a second, on frames 0, 12, 24, 36 and 48.
                if (part % 12 == 0)
                    hand.OnTap();
                break;
            case 3:
                if (part == 0)
                    team.arts.ReserveArtsType(ArtsType.Strike);
                break;
            case 4:
                if (part is 0 or 40)
                    hand.OnFlick(new(side, 0));
                break;
            case 5:
                // The finger lifts on the last frame of the second, so that the taps of the next
                // round don't start during a swipe. Until then it pulls to the side opposite to
                // the flicks, and from frame 30 on also along the other axis.
                if (part == 59)
                    hand.OnTouchEnd();
                else
                    hand.OnSwipe(new(-side, part < 30 ? 0 : 200));
                break;
        }
    }
}
