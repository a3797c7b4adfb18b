/*
 * Shows whichever fighter stands at a fixed place in the team's order of changes. The constructor
 * hangs all signs on the portrait, and Build adds touch and key cap if a change can be called for.
 * OnUpdate looks up who holds the place now, starts afresh if that is someone else, and then
 * brings health, waiting time and marks up to date. The fields whose names begin with shown hold
 * what was last drawn, so that moves start on changes alone.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>One of the fighters who wait for a change: face, health, and how long the way into the ring is closed.</summary>
public sealed class WaitingFighter : Component
{
    private const int Face = 78;
    private const float CoolTimeFalls = .25f,
        LostStays = 1;

    private readonly TeamManager team;
    private readonly int place;
    private readonly Func<FighterSheet, BattleCast> castOf;
    private readonly Image portrait,
        fill,
        lost,
        cool;
    private readonly LockMark seal;
    private readonly WindSign wind;
    private readonly Animator moving;
    private readonly Text wait,
        stocks;
    private readonly WaitingMark mark;
    private readonly ChosenMark chosen;
    private Interpolator drain,
        cooling;
    /// <summary>
    /// Below 0 means that no health has been drawn for this fighter, so the next one is set without
    /// a drain.
    /// </summary>
    private float shownHealth = -1,
        shownCool;
    private int shownForm = -1;

    private WaitingFighter(UiKit ui, SceneObject root, TeamManager team, int place, Func<FighterSheet, BattleCast> castOf)
    {
        (this.team, this.place, this.castOf) = (team, place, castOf);
        // A first picture from the team's line-up; OnUpdate replaces it with that of the fighter
        // found through the queue.
        portrait = ui.Picture(BattleLooks.Portrait(castOf(team.teamInfo.battleCharacters[place]), Face), Face, Face);
        UiKit.TopLeft(portrait, 16, 28).SetParent(root);
        moving = FighterPlate.Changing(portrait);
        (var bar, fill, lost) = ui.Gauge(84, 18, HealthBar.Fill);
        UiKit.TopLeft(bar, 14, 110).SetParent(root);
        cool = OnFace(ui.Picture(BattleLooks.CoolTime, Face, Face));
        (cool.Type, cool.FillMethod, cool.FillAmount) = (ImageType.Filled, FillMethod.Radial360, 0);
        wait = OnFace(ui.Label("", new TextStyle(34, 900) { Outline = 5 }, width: Face, align: Align.Center));
        seal = LockMark.Build(ui, portrait.Owner, 56);
        wind = WindSign.Build(ui, 32);
        UiKit.At(wind.Owner, .5f, .5f, 25, -25).SetParent(portrait.Owner);
        stocks = OnFace(ui.Label("", new TextStyle(28, 900) { Outline = 5 }, Tint.GoldHigh, 40, Align.Center), -25, -25);
        mark = WaitingMark.Build(ui, portrait.Owner);
        chosen = ChosenMark.Build(ui, portrait.Owner, 34, 34);

        // Centres a part on the portrait, moved by x and y, and returns it for its field. The
        // portrait must have been assigned before the first call.
        T OnFace<T>(T part, float x = 0, float y = 0)
            where T : Graphic
        {
            UiKit.At(part, .5f, .5f, x, y).Owner.SetParent(portrait.Owner);
            return part;
        }
    }

    /// <param name="place">In the order of changes: 1 or 2.</param>
    /// <param name="change">Calls this fighter into the ring; none for the opponent.</param>
    public static WaitingFighter Build(UiKit ui, TeamManager team, int place, Func<FighterSheet, BattleCast> castOf, Action<int>? change)
    {
        // The face is small, so the area around it can be touched, too.
        var root = ui.Node("waiting", 112, 200);
        if (change != null)
        {
            var touch = ui.Pressable(root.Add(new Image { Color = Engine.Drawing.Color.Clear }));
            touch.seType = ButtonExpansion.SeType.None;
            // Hands over the place in the order of changes, not a character's index, so the same
            // touch area calls whoever waits there at the time.
            touch.onClick += () => change(place);
        }
        var all = root.Add(new WaitingFighter(ui, root, team, place, castOf));
        // Places begin at 1 and the keys at 0, so place 1 uses the first of the Friends keys.
        if (change != null)
            UiKit.TopLeft(KeyCap.Build(ui, BattleHands.Friends[place - 1]), 68, 12).SetParent(root);
        return all;
    }

    /// <summary>-1 for none.</summary>
    private int CharaIndex => place < team.teamFormIndexQueue.Length ? team.GetCharaIndexByFormIndex(team.teamFormIndexQueue[place]) : -1;

    /// <summary>The face alone, which is smaller than the touch area.</summary>
    public SceneObject Portrait => portrait.Owner;

    /// <summary>An effect has hit a waiting fighter.</summary>
    public void Mark(int charaIndex, WaitingMark.Kind kind)
    {
        // The effect names a character, while this component stands for a place, so it is ignored
        // unless that character waits here and is alive.
        if (charaIndex == CharaIndex && !team.status.varCharaStatus[charaIndex].isDead)
            mark.Add(kind);
    }

    public bool IsMarkVisible
    {
        set => mark.IsVisible = value;
    }

    protected override void OnUpdate()
    {
        var slot = CharaIndex;
        // With fewer fighters than places nobody stands here, and the display is left as it is.
        if (slot < 0)
            return;
        var status = team.status.varCharaStatus[slot];
        // The queue's entry tells when another fighter has taken the place. The first one appears
        // without the move for a change. This must run before ShowHealth and ShowCoolTime: it
        // clears what they remember, or the new fighter's bars would start from the old one's
        // values.
        if (shownForm != team.teamFormIndexQueue[place])
        {
            if (shownForm >= 0)
                moving.Play("change");
            shownForm = team.teamFormIndexQueue[place];
            portrait.Sprite = BattleLooks.Portrait(castOf(team.GetCharacter(slot)!.charaMaster), Face);
            (shownHealth, shownCool, cooling, wait.Content) = (-1, 0, default, "");
        }
        ShowHealth(status);
        ShowCoolTime(status);
        // The dead are darkened on both teams, but a waiting time darkens the player's own
        // fighters only, so the opponent's isn't given away.
        portrait.Color = status.isDead || team.isLocalTeam && status.changeCoolTime > 0 ? Color.Hex(0x6A5E8A) : Color.White;
        wind.Show(team.IsWindShown() ? status.effectivenessRisePer : 0);
        // Only the opponent's fighters show their stocks, and a count below 0 is shown as 0.
        stocks.Enabled = !team.isLocalTeam && status.healthStockTotal > 0;
        if (stocks.Enabled)
            stocks.Content = Counts.Of(Math.Max(0, status.healthStockLeft));
        chosen.IsShown = team.isLocalTeam && team.reservedCharaIndexToChange == slot;
        seal.IsShown = team.status.condVariationMgr.HasAilment(TeamAilment.ForbiddenChange);
    }

    /// <summary>
    /// The front layer jumps to the new health, while the one behind it waits and then drains. A
    /// further blow starts from where the drain stands: after .9 to .7, a quick second blow to .5
    /// still shows the loss from .9 and begins the wait again.
    /// </summary>
    private void ShowHealth(VarCharaStatus status)
    {
        if (status.healthRate != shownHealth)
        {
            drain =
                shownHealth < 0
                    ? new(status.healthRate, status.healthRate)
                    : new(drain.Value, status.healthRate, HealthBar.Drains, LostStays);
            fill.FillAmount = shownHealth = status.healthRate;
            fill.Color = HealthBar.ColorOf(status);
        }
        // Runs every frame, not just on a change, since the drain goes on long after the blow.
        lost.FillAmount = drain.Update(CutIn.Delta(team.battle, World));
    }

    /// <summary>
    /// Draws the time until the player's own fighter may enter, as a dial and in seconds. The dead
    /// have none left to show.
    /// </summary>
    private void ShowCoolTime(VarCharaStatus status)
    {
        if (!team.isLocalTeam)
            return;
        var left = status.isDead ? 0 : status.changeCoolTime;
        // At least 1, so that a maximum of 0 isn't divided by.
        var most = Math.Max(1, status.changeCoolTimeMaxCache);
        if (left != shownCool)
        {
            // A shorter time glides: from 8 to 7 of 10 the dial goes from .8 to .7 in a quarter of
            // a second. A longer one is shown at once.
            cooling = new(shownCool / most, left / most, left < shownCool ? CoolTimeFalls : 0);
            shownCool = left;
            // Rounded up, so 9.4 shows 10 and the last part of a second still shows 1. The number
            // vanishes exactly when the time is over.
            var seconds = (int)MathF.Ceiling(left);
            wait.Content = seconds > 0 ? Counts.Of(seconds) : "";
        }
        // This dial follows the world's clock, whereas the health drain follows CutIn.Delta.
        cool.FillAmount = cooling.Update(World.Clock.Delta);
    }
}
