/*
 * Builds the page shown after a battle from the state of the ring: a banner, a row of goals, the
 * party, the figures and one or two buttons. Build reads the battle once and creates everything in
 * a single pass, so later changes to the battle do not reach the page. Its local Put places each
 * part and gives it an entrance a little after the one before, which makes the order of calls the
 * order of appearance. Goals supplies the conditions that Goal draws, while Party and Numbers each
 * fill a panel of their own. The buttons only call onNext and onAgain; leaving the page is up to
 * the caller.
 */
using Vortan.Battle.Btl;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>The word of the day, how well it went, who took part, and the way on.</summary>
public sealed class BattleResult : Component
{
    /// <summary>
    /// The time goal counts in seconds and needs less than this, so exactly 90 misses it. The
    /// margins and the page width belong together: 28 + 1024 + 28 fills the 1080 of the page node.
    /// </summary>
    private const int FastTime = 90,
        Margin = 28,
        PageWidth = 1024,
        GoalGap = 10;

    public static BattleResult Build(UiKit ui, SceneObject parent, BattleRing ring, Action onNext, Action? onAgain)
    {
        var battle = ring.Battle;
        var isWon = battle.battleResult == Result.Win;
        var root = ui.Node("result", 0, 0);
        root.SetParent(parent, keepWorld: false);
        root.Rect.Stretch();
        var ground = ui.Picture(
            Surfaces.Paint(
                "result ground",
                8,
                1100,
                default,
                0,
                (p, r) => p.Box(r.Left, r.Top, r.Width, r.Height, (0x6A4AC0, Tint.Night800), 0, .96f)
            )
        );
        // Anchored to both lower corners, the picture takes the full width of the root. Its height
        // of 1100 and its offset of 550, half of that, make it stand on the lower edge.
        ground.Owner.SetParent(root, keepWorld: false);
        (ground.Owner.Rect.AnchorMin, ground.Owner.Rect.AnchorMax, ground.Owner.Rect.SizeDelta, ground.Owner.Rect.AnchoredPosition) = (
            default,
            new(1, 0),
            new(0, 1100),
            new(0, 550)
        );

        var page = ui.Node("page", 1080, 1920);
        page.SetParent(root, keepWorld: false);
        // The offset of 960 is half the page height, so the page rests on the lower edge whatever
        // the height of the screen.
        UiKit.At(page, .5f, 0, 0, 960);
        // Shared by all calls of Put: the sail starts at 0, the three goals at .09, .18 and .27,
        // and the party at .36. A part put in between delays all that follow.
        var delay = 0f;
        void Put(Element element, float x, float y, Vector2 from)
        {
            UiKit.TopLeft(element, x, y);
            element.Object.SetParent(page, keepWorld: false);
            var animator = element.Object.Add(new Animator());
            animator.AddState("in", Move.Fade(0, 1, .2f).With(Move.Slide(from, default, .26f, Eases.OutBack)).After(delay));
            // The fade begins only after the delay, so a group with alpha 0 hides the part until
            // then. A group that is already there is kept, as it is.
            if (element.Object.Get<CanvasGroup>() == null)
                element.Object.Add(new CanvasGroup { Alpha = 0 });
            animator.Play("in");
            delay += .09f;
        }

        var sail = ui.Picture(BattleLooks.Sail(isWon), 1120, 160);
        var word = ui.BigWord(LastWord.WordOf(ui, battle.battleResult), isWon ? UiKit.WordLook.Lime : UiKit.WordLook.Silver);
        word.Owner.SetParent(sail.Owner, keepWorld: false);
        UiKit.At(word, .5f, .5f, -86, 6);
        Put(sail, -20, 806, new(-900, 0));

        var goals = Goals(ui, battle);
        // This is a division of whole numbers: (1024 - 20) / 3 gives 334. The goals then start at
        // 28, 372 and 716, and the last ends at 1050, two short of the margin.
        var width = (PageWidth - GoalGap * (goals.Count - 1)) / goals.Count;
        for (var i = 0; i < goals.Count; i++)
            Put(Goal(ui, goals[i], width), Margin + i * (width + GoalGap), 988, new(-200, 0));
        Put(Party(ui, ring), Margin, 1078, new(0, -60));
        Put(Numbers(ui, ring), Margin, 1366, new(0, -60));
        // Width taken from the next button: 330 for the again button and a gap of 16. With both,
        // next is 678 wide and starts at 374; without onAgain it fills all 1024.
        var free = 0f;
        if (onAgain != null)
        {
            var again = ui.Button(Texts.Btl.Again, ButtonLook.Light, 330, icon: "swap");
            again.AddOnClickEvent(onAgain);
            Put(again, Margin, 1756, new(0, -60));
            free = 346;
        }
        var next = ui.Button(Texts.Btl.Continue, ButtonLook.Primary, PageWidth - free, icon: "next");
        next.AddOnClickEvent(onNext);
        Put(next, Margin + free, 1756, new(0, -60));
        return root.Add(new BattleResult());
    }

    private static IReadOnlyList<BattleGoal> Goals(UiKit ui, Vortan.Battle.BattleManager battle)
    {
        // Every goal requires a win, so a defeat shows all of them as missed, however fast it was.
        // Fallen members are counted in the player's team alone, not in the sub team.
        var isWon = battle.battleResult == Result.Win;
        var lost = battle.playerTeam.status.varCharaStatus.Count(c => c.isDead);
        return
        [
            new(ui.Of(Texts.Btl.Win), isWon),
            new(ui.Of(Texts.Btl.NoFighterDown), isWon && lost == 0),
            new(ui.Of(Texts.Btl.UnderSeconds, FastTime), isWon && battle.elapsedBattleTime < FastTime),
        ];
    }

    private static Image Goal(UiKit ui, BattleGoal goal, float width)
    {
        var cell = ui.Surface(Surfaces.Slat("goal", 66, (Tint.Night700, Tint.Night900), .94f, edge: .3f), width, 66);
        // The text starts at 76, after the tick, and 24 stay free on the right, hence the 100.
        var text = ui.Label(goal.Text, new TextStyle(28, 800), goal.IsReached ? Tint.White : Tint.Mist, width - 100);
        text.Overflow = Overflow.Fit;
        UiKit.TopLeft(ui.Picture(BattleLooks.Tick(goal.IsReached), 38, 38), 24, 14).SetParent(cell.Owner, keepWorld: false);
        UiKit.TopLeft(text, 76, 15).SetParent(cell.Owner, keepWorld: false);
        return cell;
    }

    private static Image Party(UiKit ui, BattleRing ring)
    {
        var panel = ui.Surface(Surfaces.Paper(46), 1024, 262);
        // Runs on across both teams, so the sub team continues the row: 40, 366, 692. A missing
        // team counts as having no members.
        var place = 0;
        foreach (var team in (Vortan.Battle.Teams.TeamManager?[])[ring.Battle.playerTeam, ring.Battle.playerSubTeam])
            for (var slot = 0; slot < (team?.charaCount ?? 0); slot++)
                Member(team!, slot, 40 + place++ * 326);
        return panel;

        void Member(Vortan.Battle.Teams.TeamManager team, int slot, float x)
        {
            var status = team.status.varCharaStatus[slot];
            // Each member must have a character and a view in the ring; a missing one throws here.
            var cast = ring.ViewOf(team.GetCharacter(slot)!)!.Cast;
            var portrait = ui.Picture(BattleLooks.Portrait(cast, 144), 144, 144);
            if (status.isDead)
                portrait.Color = Color.Hex(0x7A6E98);
            var (bar, fill, left) = ui.Gauge(290, 26, (0xA8FF9A, 0x18B860));
            left.Enabled = false;
            // The fallen get an empty bar whatever rate their status still holds.
            fill.FillAmount = status.isDead ? 0 : status.healthRate;
            Put(portrait, x, 28);
            // Only members of the player's own team can get the guest tag; the sub team is not
            // looked up.
            if (
                team == ring.Battle.playerTeam
                && Guests.IsGuest(ring.Battle.battleSetting, team.teamInfo.battleCharacters[slot].character_id)
            )
                Put(ui.Tag(Texts.Btl.Guest, (Tint.LimeHigh, Tint.Lime), height: 42), x + 8, 140);
            Put(ui.Label(cast.Name, new TextStyle(36, 900) { Lean = .14f }, Tint.Text, 140), x + 158, 60);
            var state = ui.Label(
                status.isDead ? ui.Of(Texts.Btl.IsDown) : ui.Of(Texts.Btl.HealthShare, Math.Max(1, (int)(status.healthRate * 100))),
                new TextStyle(28, 800),
                status.isDead ? Tint.CoralDeep : Tint.Soft,
                150
            );
            state.Overflow = Overflow.Fit;
            Put(state, x + 158, 114);
            Put(bar, x - 4, 196);
        }

        void Put(Element element, float x, float y) => UiKit.TopLeft(element, x, y).SetParent(panel.Owner, keepWorld: false);
    }

    private static Image Numbers(UiKit ui, BattleRing ring)
    {
        const float Top = 90;
        var panel = ui.Surface(Surfaces.Glass(46), PageWidth, 314);
        var battle = ring.Battle;
        var stats = ring.Battle.playerTeam.statsMgr;
        UiKit.TopLeft(ui.Heading(Texts.Btl.ThisFight, 952), 36, 26).SetParent(panel.Owner, keepWorld: false);
        var dodges = stats.GetCount(Vortan.Battle.Stats.Counter.DodgeSucceeded);
        (Phrase Name, string Value)[] facts =
        [
            // What was lost: the last blow is often far harder than what is left to fell.
            (ui.Of(Texts.Btl.Damage), Text(battle.enemyTeam.statsMgr.GetCount(Vortan.Battle.Stats.Counter.ReceivedCertainDamage))),
            (ui.Of(Texts.Btl.Taken), Text(stats.GetCount(Vortan.Battle.Stats.Counter.ReceivedCertainDamage))),
            // Only a last-moment dodge counts: a nought would deny all others.
            .. dodges > 0 ? [(ui.Of(Texts.Btl.Evaded), Text(dodges))] : Array.Empty<(Phrase, string)>(),
            // The clock stands still in a lesson.
            (ui.Of(Texts.Btl.Duration), battle.elapsedBattleTime > 0 ? ui.Of(Texts.Btl.Seconds, battle.elapsedBattleTime) : "–"),
        ];
        // Four facts give columns of 242, which the cells fill exactly. Without the dodges there
        // are three of about 322.7, and each cell moves in by about 40 to stay centred.
        var column = 968f / facts.Length;
        for (var i = 0; i < facts.Length; i++)
        {
            var x = 36 + i * column + (column - 242) / 2;
            var value = ui.Label(facts[i].Value, new TextStyle(52, 900) { Lean = .16f }, width: 206, align: Align.Center);
            value.Overflow = Overflow.Fit;
            UiKit.TopLeft(value, x + 12, Top + 28).SetParent(panel.Owner, keepWorld: false);
            UiKit
                .TopLeft(ui.Label(facts[i].Name, new TextStyle(28, 700), Tint.Mist, 230, Align.Center), x, Top + 110)
                .SetParent(panel.Owner, keepWorld: false);
        }
        return panel;

        // The fixed culture groups digits alike on every device: 12345 becomes 12,345.
        static string Text(int number) => number.ToString("N0", System.Globalization.CultureInfo.InvariantCulture);
    }
}
