/*
 * Lays out one team's plate and keeps it up to date. The constructor builds portrait, health,
 * signs of further lives, waiting fighters, icons and gauge, mirrored for the right side; OnUpdate
 * then compares the team's status with the shown values and changes what differs. Changes of
 * fighter or form animate through the team's onChangeActiveChara event instead. AreMarksVisible
 * also tells the plate that it is seen, and the lives of an entering fighter wait for that before
 * they light up.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>One team at the top of the screen: the active fighter, and below it the waiting ones.</summary>
public sealed class FighterPlate : Component
{
    private const int Face = 132,
        MostStocks = 10;
    private const float Width = 448;

    private readonly Func<FighterSheet, BattleCast> castOf;
    private readonly TeamManager team;
    private readonly Image portrait;
    private readonly WindSign wind;
    private readonly NumberSprite health;
    private readonly List<WaitingFighter> waiting = [];
    private readonly List<Image> stocks = [];
    private readonly Image frame;
    /// <summary>
    /// What is on show now. No index is -1, so the first updates take over the real values;
    /// shownStocks starts at 0, so that no sign breaks at the beginning.
    /// </summary>
    private float shownHealth = -1;
    private int shownForm = -1,
        shownFighter = -1,
        litFighter = -1,
        shownStocks;
    private float sinceLight;
    private bool isSeen;

    /// <param name="change">Changes to the first or second waiting fighter; none for the opponent.</param>
    private FighterPlate(
        UiKit ui,
        SceneObject root,
        TeamManager team,
        Func<FighterSheet, BattleCast> castOf,
        bool isRight,
        Action<int>? change
    )
    {
        (this.team, this.castOf) = (team, castOf);
        // Left end and width of the space beside the face. It is 310 wide and begins at 0 on a
        // right plate, whose face is at the outer end, and at 138 on a left one.
        float gauge = isRight ? 0 : Face + 6,
            width = Width - Face - 6;
        portrait = ui.Picture(BattleLooks.Portrait(castOf(team.teamInfo.battleCharacters[0]), Face), Face, Face);
        var changing = Changing(portrait);
        team.onChangeActiveChara += (_, _, type) => changing.Play(type == ChangeType.FormChange ? "transform" : "change");
        health = ui.Digits(
            0,
            new TextStyle(34, 900) { Lean = .1f, Outline = 4 },
            width: 260,
            align: isRight ? Align.Left : Align.Right,
            state: NumberSprite.VariableNumberStatus.BattleCharaHP
        );
        // The bar is 12 wider than its space and starts 6 earlier, so it reaches out equally at
        // both ends. The frame below uses the same numbers and has to move with it.
        Put(Bar = HealthBar.Build(ui, team, width + 12, 46, isRight), gauge - 6, 44);
        frame = ui.Picture(BattleLooks.StockFrame((int)width + 12, 46), width + 12, 46);
        // The picture is made for the left side; a negative scale mirrors it for the right.
        frame.Transform.LocalScale = new(isRight ? -1 : 1, 1, 1);
        frame.Enabled = false;
        Put(frame, gauge - 6, 44);
        Put(portrait, isRight ? Width - Face : 0, 0);
        Put(health, isRight ? gauge + 12 : gauge + width - 266, 0);
        wind = WindSign.Build(ui, 46);
        UiKit.TopLeft(wind, isRight ? 4 : Face - 50, Face - 48).SetParent(portrait.Owner);
        // The player's own team gets no signs, so the loops and checks over stocks find nothing
        // there. The first sign lies at the end away from the face, and each next one 38 nearer to
        // it.
        for (var i = 0; i < (team.isLocalTeam ? 0 : MostStocks); i++)
        {
            var stock = ui.Surface(Surfaces.Slat("stock", 20, (0xFFF0A8, Tint.Gold), edge: .6f), 40, 20);
            var moving = stock.Owner.Add(new Animator());
            moving.AddState("break", Move.Scale(2.2f, 1, .4f, Eases.OutCubic));
            moving.AddState("light", Move.Scale(2, 1, .3f, Eases.OutBack));
            Put(stock, isRight ? gauge + 8 + i * 38 : gauge + width - 48 - i * 38, 86);
            stocks.Add(stock);
        }
        // Fighter 0 begins as the active one, so the waiting ones count from 1. The first lies
        // next to the face on both sides: at 130 and then 242 on the left, at 210 and then 98 on
        // the right.
        for (var i = 1; i < team.charaCount; i++)
        {
            waiting.Add(WaitingFighter.Build(ui, team, i, castOf, change));
            Put(waiting[^1], (isRight ? gauge + width - 84 - (i - 1) * 112 : gauge + 8 + (i - 1) * 112) - 16, 76);
        }
        // With waiting fighters, the icons move down to make room for them.
        Put(Icons = StatusIcons.Build(ui, team, Width, isRight), 0, team.charaCount > 1 ? 222 : 140);
        // Below the face of a player's only fighter are the icons, so the gauge stands beside it.
        var (gaugeX, gaugeY) = team.isLocalTeam && team.charaCount == 1 ? (Face + 14, 105) : (isRight ? Width - Face : 0, Face + 4);
        Put(UniqueGauge.Build(ui, team, Face), gaugeX, gaugeY);

        void Put(Element element, float x, float y)
        {
            UiKit.TopLeft(element, x, y);
            element.Object.SetParent(root);
        }
    }

    public static FighterPlate Build(UiKit ui, TeamManager team, Func<FighterSheet, BattleCast> castOf, bool isRight, Action<int>? change)
    {
        var root = ui.Node("plate", Width, team.charaCount > 1 ? 240 : Face);
        return root.Add(new FighterPlate(ui, root, team, castOf, isRight, change));
    }

    /// <summary>A face that another fighter takes, or the same one in another form.</summary>
    internal static Animator Changing(Image portrait)
    {
        // The names of the states are those that the handler in the constructor plays, so rename
        // them together.
        var moving = portrait.Owner.Add(new Animator());
        moving.AddState("change", Move.Scale(1.25f, 1, .2f, Eases.OutCubic));
        moving.AddState("transform", Move.Scale(.6f, 1, .3f, Eases.OutBack));
        return moving;
    }

    // Elements that lessons highlight.
    public SceneObject Bar { get; }
    public SceneObject Icons { get; }
    public IEnumerable<SceneObject> Faces => waiting.Select(static fighter => fighter.Portrait);

    /// <summary>Marks a waiting fighter touched by an effect.</summary>
    public void Mark(int charaIndex, WaitingMark.Kind kind)
    {
        foreach (var fighter in waiting)
            fighter.Mark(charaIndex, kind);
    }

    /// <summary>Marks on waiting fighters are only visible with the whole display.</summary>
    public bool AreMarksVisible
    {
        set
        {
            // ShowStocks reads this as well, to hold back the lights until they can be seen.
            isSeen = value;
            foreach (var fighter in waiting)
                fighter.IsMarkVisible = value;
        }
    }

    protected override void OnUpdate()
    {
        var status = team.status.activeCharaVarStatusRef;
        if (shownForm != team.activeCharaFormIndex)
        {
            portrait.Sprite = BattleLooks.Portrait(castOf(team.activeChara.charaMaster), Face);
            shownForm = team.activeCharaFormIndex;
        }
        // The portrait is dimmed for as long as the active fighter's main ability is forbidden.
        portrait.Color = team.status.condVariationMgr.HasAilment(CharacterExtraAilment.ForbiddenMainAbility, team.activeCharaIndex)
            ? Color.Hex(0x9A8CB8)
            : Color.White;
        // Rounded up, so that a fighter with 0.4 health left shows 1 and not 0.
        if (shownHealth != status.health)
            health.value = (int)MathF.Ceiling(shownHealth = status.health);
        // This runs before the check for a lost life, which still needs the fighter and count of
        // the last frame. A fall from 3 to 2 plays the break on stocks[2], the sign that has just
        // gone dark; a change of fighter plays none.
        ShowStocks(status);
        // Another fighter may have fewer.
        if (shownFighter == team.activeCharaIndex && status.healthStockLeft < shownStocks && status.healthStockLeft < stocks.Count)
            stocks[status.healthStockLeft].Owner.Get<Animator>()!.Play("break");
        (shownFighter, shownStocks) = (team.activeCharaIndex, status.healthStockLeft);
        wind.Show(team.IsWindShown() ? status.effectivenessRisePer : 0);
    }

    /// <summary>When the fighter enters, the signs of further lives light up one after the other.</summary>
    private void ShowStocks(VarCharaStatus status)
    {
        const float Step = .18f;
        frame.Enabled = !team.isLocalTeam && status.healthStockTotal > 0;
        if (litFighter != team.activeCharaIndex)
        {
            // Without noting the fighter, so the next frame tries again and the sequence starts
            // from its first sign once the display is seen.
            if (!isSeen)
                return;
            (litFighter, sinceLight) = (team.activeCharaIndex, 0);
        }
        // A sign lights in the one frame in which the time passes its moment, between before and
        // sinceLight. The third, i = 2, comes after .36 seconds.
        var before = sinceLight;
        sinceLight += World.Clock.Delta;
        for (var i = 0; i < stocks.Count; i++)
        {
            stocks[i].Enabled = i < status.healthStockTotal && sinceLight > i * Step;
            // Lives already lost stay in place as dark signs, so the total can still be read.
            stocks[i].Color = i < status.healthStockLeft ? Color.White : Color.Hex(0x4A4468);
            if (stocks[i].Enabled && before <= i * Step)
                stocks[i].Owner.Get<Animator>()!.Play("light");
        }
    }
}
