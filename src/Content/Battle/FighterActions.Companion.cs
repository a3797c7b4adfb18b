using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Battle.Models;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Content.World;
using Vortan.Engine.Drawing;
using Keys = Vortan.Battle.Actions.Keys;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Battle;

// A companion who appears for single blows. The hits belong to the fighter.
public sealed partial class FighterActions
{
    private readonly List<ActionBuilder> helps = [];

    /// <summary>What the companion does, in the frames of the fighter's actions.</summary>
    public PartnerCharacterData[] Partners =>
        design.Companion is not { } name
            ? []
            :
            [
                new()
                {
                    characterId = Roster.Get(name).Id,
                    uniqueSoundCueSheet = Voices.Effects(Roster.Get(name).Tread),
                    // Straw is soft.
                    initializers = [new SetAnimatorLayerWeight(.35f)],
                    kelvoDocuments = [DocumentHolder.Of(new DocumentRoot { actions = [.. helps.Select(static help => help.Build())] })],
                },
            ];

    private void Companion()
    {
        if (design.Companion is not { } name)
            return;
        var steps = MotionLibrary.For(Roster.Get(name).Temper).ToDictionary(static motion => motion.Name);
        helps.Add(new ActionBuilder(0, "Idle", steps).Lasts(60).Loops());

        const int After = 24;
        var blow = BlowOf("StrikeArts", motions["StrikeArts"].Blows.Count() - 1);
        var swing = (int)MathF.Round(steps["Attack1"].Blows.First() * 60);
        var place = new LockPartner
        {
            lockTarget = LockPartner.TeamSide.OPPONENT,
            // Behind both, as seen by the art's film.
            offsetPosition = new(1.25f, 0, .35f),
            offsetRotation = new(0, -100, 0),
        };
        Appears(1, "StrikeArts", blow - swing - 4, blow + After, place)
            .Motion("Attack1", at: blow - swing, head: 0)
            .Trail(blow - 6, blow + 8, Node.b_R_Hand)
            .Sound(blow, FighterCues.Land)
            .Flash(blow, blow + 6, 0xFFF2C0, .4f);
        // Throws straw whenever the fighter shoots.
        int[] shots =
        [
            .. Find("ShotArts")
                .Build()
                .timeline.keys.Where(static key => key.data is Keys.Projectile)
                .Select(static key => (int)key.frameRange.start),
        ];
        var throws = Appears(
                3,
                "ShotArts",
                8,
                shots[^1] + 22,
                // Seen whole in the usual view, and not between the lens and the fighter in a film.
                new LockPartner { offsetPosition = new(.3f, 0, -.85f), offsetRotation = new(0, -10, 0) }
            )
            .Motion("AttackShot", at: shots[0] - (int)MathF.Round(steps["AttackShot"].Blows.First() * 60), head: 0);
        foreach (var shot in shots)
            throws.Shot(shot, shot + 20, "Straw", "").FallsShort().Sound(shot, FighterCues.Jump);
        Appears(2, "MainAbility", 4, 60, new LockPartner { offsetPosition = new(-1, 0, -.2f), offsetRotation = new(0, 15, 0) })
            .Motion("Charge", at: 4, frames: 56, head: 0);

        ActionBuilder Appears(int id, string with, int from, int until, LockPartner place)
        {
            var command = new PlayPartnerAction { partnerIndex = 0, actionName = with };
            if (place.lockTarget == LockPartner.TeamSide.OPPONENT)
                Find(with).WhenHit(from, until, show => show.Script(from, until, command));
            else
                Find(with).Script(from, until, command);
            var help = new ActionBuilder(id, with, steps)
                .Lasts(until + 1)
                .Stays()
                .Sound(from, FighterCues.Jump)
                .Effect(from, from + 1, "Vanish", Node.b_C_Chest, attached: true)
                .Effect(until - 2, until - 1, "Vanish", Node.b_C_Chest)
                .Script(from, until, place);
            helps.Add(help);
            return help;
        }
    }

    /// <summary>A shade for the greatest arts, until the fighter stands still again.</summary>
    private void Shade()
    {
        if (!design.HasShade)
            return;
        Find("Idle").Script(0, 1, new SwitchModelForm { formIndex = 0 });
        foreach (var art in new[] { Find("UltimateArts"), Find("ExtraArts") })
            art.Script(2, 3, new SwitchModelForm { formIndex = 1 })
                .Script(3, 4, new CopyBodyMaterialTo { nodePathFrom = nameof(FigurePart.Hair), nodePathTo = nameof(FigurePart.Accessory) })
                .Effect(3, art.Length - 4, "Gather", Node.b_C_Chest, attached: true)
                .InForm(BattlePeople.Shade);
        // The shade lives on the fighter's energy, and is gone after its greatest art: not earlier, as the film would follow to the new place.
        // The phase of the hit waits for that: what changes the hand must come in the same phase on both machines.
        var ultimate = Find("UltimateArts");
        var (hit, gone) = (ultimate.Length - LookedAt, ultimate.Length);
        ultimate
            .Script(2, 3, new ConsumeEnergyGauge { value = 10 })
            .WhenHit(
                hit - 2,
                gone + 1,
                show =>
                    show.Script(hit - 2, gone + 1, new BlockTransitionPhase())
                        .Script(gone, gone + 1, new InvokeVanish { postDistance = Distance.State.Far, angle = 180 })
            );
    }

    /// <summary>A greeting for fighters who know each other.</summary>
    private void Greetings()
    {
        if (design.Rival >= 0)
            Find("DemoStart").Script(30, 31, new PlayBKService { kGroupId = design.Rival, serviceVoiceId = Calls.Strike });
        if (design.Friend < 0)
            return;
        var friend = FighterTables.TagOfFriend(design.Friend);
        Find("DemoWin")
            .Script(90, 91, new PlayCTService { tGroupId = design.Friend, serviceVoiceId = Calls.Dash })
            .WhenWith(
                friend,
                0,
                Triumph,
                show =>
                    show.Script(
                        0,
                        Triumph,
                        new PlayTeammateAction
                        {
                            criteria = PlayTeammateAction.SearchCriteria.CHARACTER_ELEMENT,
                            intValue = friend,
                            actionName = SharedTriumph(design),
                        }
                    )
            );
    }

    private ActionBuilder Find(string name) => actions.Find(action => action.Build().name == name)!;
}
