using Vortan.Api;
using Vortan.Engine.Animation;

namespace Vortan.Game.Tandem;

/// <summary>
/// The giant of an event above its map: how much of it is left, what others did to it since the last visit, and that it is caught.
/// </summary>
public sealed class RaidBossAnimationComponent : Component
{
    private coop_level.Data? level;
    private story_master.Data? stage;
    private long before,
        health;
    private bool isKnown,
        isNew;

    public required DopRaidEnemyView raidBossView { get; init; }
    public required AnimationContller headerImageChangeAnimation { get; init; }

    /// <summary>Opens the stage of the giant.</summary>
    public required ButtonExpansion button { get; init; }
    public required Image raidBossDamageBalloon { get; init; }
    public required Text raidBossDamageBalloonNumber { get; init; }
    public required AnimationContller raidBossDamageBalloonAnimation { get; init; }

    public bool IsThere => level != null;

    /// <summary>Null for an event without a giant.</summary>
    public MapGiant? Place => stage == null ? null : new(stage.story_master_id, health);

    public static RaidBossAnimationComponent Make(UiKit ui)
    {
        var view = DopRaidEnemyView.Make(ui, hasPicture: false);
        var words = ui.Label("", new TextStyle(36, 900) { Lean = .16f }, Tint.Ink, 450, Align.Center);
        words.Overflow = Overflow.Fit;
        var balloon = ui.Surface(Surfaces.Slat("giant balloon", 72, (Tint.GoldHigh, Tint.Gold)), 480, 72, words);
        UiKit.At(balloon, 1, 0, -254, 46).Owner.SetParent(view.Owner);
        balloon.Owner.Active = false;
        return view.Owner.Add(
            new RaidBossAnimationComponent
            {
                raidBossView = view,
                headerImageChangeAnimation = ui.States(
                    view.Owner,
                    ("raid_start", Move.Fade(0, 1, .3f).With(Move.Scale(1.2f, 1, .5f, Eases.OutBack))),
                    ("raid_end", Move.Fade(.2f, 1, .5f).With(Move.Scale(.9f, 1, .5f, Eases.OutCubic)))
                ),
                button = ui.Pressable(view.Owner.Get<Image>()!),
                raidBossDamageBalloon = balloon,
                raidBossDamageBalloonNumber = words,
                raidBossDamageBalloonAnimation = ui.States(
                    balloon.Owner,
                    ("in", Move.Scale(.6f, 1, .2f, Eases.OutBack).With(Move.Fade(0, 1, .1f)).With(Move.Slide(default, default, 0))),
                    ("stay", Move.Hold(1.65f)),
                    ("out", Move.Fade(1, 0, .25f).With(Move.Slide(default, new(0, 60), .25f)))
                ),
            }
        );
    }

    public IEnumerator Load(int groupId)
    {
        // The player may have left the page while it was shown. This ends its movement, too.
        raidBossDamageBalloon.Owner.Active = false;
        // Before its episode is reached nobody has seen the giant.
        level = Master
            .coop_level.Rows(static row => row.coop_level_id, groupId)
            .FirstOrDefault(static row =>
                DopUserData.Rounds.RaidStageOf(row.id) is { } giant
                && StoryFunction.Mine.GetNumber(giant.story_master_id) is { } number
                && StoryFunction.Mine.GetIsUnlock(number, enableDateCheck: true)
            );
        stage = level == null ? null : DopUserData.Rounds.RaidStageOf(level.id);
        if (level == null)
            yield break;
        isNew = Saved.storyCash.GetRaidBossStoryMasterId() != stage!.story_master_id;
        before = isNew ? DopUserData.Rounds.GetRaidBossMaxHp(level.id) : Saved.storyCash.GetRaidBossHealth();
        health = before;
        isKnown = false;
        yield return Server.Request(
            new GetCoopRaidBossHealthRequest(0, stage.story_master_id),
            answer => (health, isKnown) = (answer.RaidBossHealth, true),
            static _ => false
        );
        // The same giant breaks loose again some weeks later.
        isNew |= health > before;
        raidBossView.Show(level, health);
        if (isNew && isKnown)
            raidBossView.healthGage.Setup(0);
    }

    /// <summary>Shows a new giant, and tells what one has lost since the last visit. A caught one gets its dialog once.</summary>
    public IEnumerator DoneStartProc()
    {
        // Without an answer of the server there is nothing new.
        if (level == null || stage == null || !isKnown)
            yield break;
        Saved.storyCash.UpdateRaidBoss(stage.story_master_id, health);
        var isCaught = health <= 0 && before > 0;
        if (isCaught)
            yield return SceneRoot.Instance.Open<RaidCompleteDialog>();
        if (isCaught || isNew && health > 0)
            using (GeneralRoot.Instance.UIRay.ActiveScope())
            {
                headerImageChangeAnimation.Play(isCaught ? "raid_end" : "raid_start");
                yield return raidBossView.Fill(level, health);
            }
        if (health > 0 && health < before)
            yield return ShowBalloon(Words.Of(World, Texts.Dop.LastVisit, Numbers.Grouped(before - health)));
    }

    private IEnumerator ShowBalloon(string words)
    {
        raidBossDamageBalloonNumber.Content = words;
        raidBossDamageBalloon.Owner.Active = true;
        foreach (var state in new[] { "in", "stay", "out" })
            yield return raidBossDamageBalloonAnimation.PlayToEnd(state);
        raidBossDamageBalloon.Owner.Active = false;
    }
}
