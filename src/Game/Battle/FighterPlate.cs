/*
 * Shows how one team stands: portrait, name and health of the active fighter, the second winds he
 * has left, and a cell for each teammate who waits. Build lays the elements out once, mirrored for
 * the right side; after that the plate reads the team anew in each update. When the active form
 * changes, ShowWho replaces faces and figures at once, while later changes of health go to the
 * number alone. A cell belongs to a place in the team's queue and not to a fighter, so SlotOf has
 * to be asked who stands there.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;

namespace Vortan.Game.Battle;

/// <summary>One side's health at the top of the picture, and its waiting fighters below.</summary>
public sealed class FighterPlate : Component
{
    private readonly Func<FighterSheet, BattleCast> castOf;
    private readonly TeamManager team;
    private readonly Image portrait,
        wind;
    private readonly HealthBar bar;
    private readonly Text name;
    private readonly NumberSprite health;
    private readonly List<Waiting> waiting = [];
    /// <summary>
    /// With -1 here and in shownForm, the first update finds a difference, runs ShowWho and fills
    /// in what Build leaves empty, such as the name.
    /// </summary>
    private float shownHealth = -1;
    private int shownForm = -1;
    private readonly List<Image> stocks = [];
    private static readonly Blend2 well = (0xA8FF9A, 0x18B860);

    private readonly record struct Waiting(
        SceneObject Root,
        Image Portrait,
        Image Fill,
        Text Wait,
        Image Cool,
        Image Wind,
        Image Lock,
        WaitingMark Mark,
        ChosenMark Chosen
    );

    private FighterPlate(
        TeamManager team,
        Func<FighterSheet, BattleCast> castOf,
        Image portrait,
        HealthBar bar,
        Image wind,
        Text name,
        NumberSprite health
    ) =>
        (this.team, this.castOf, this.portrait, this.bar, this.wind, this.name, this.health) = (
            team,
            castOf,
            portrait,
            bar,
            wind,
            name,
            health
        );

    /// <param name="change">Calls the first or second of those who wait; none for the opponent.</param>
    public static FighterPlate Build(UiKit ui, TeamManager team, Func<FighterSheet, BattleCast> castOf, bool isRight, Action<int>? change)
    {
        const float Width = 448,
            Icon = 132;
        var root = ui.Node("plate", Width, team.charaCount > 1 ? 240 : Icon);
        // Takes units from the plate's upper left corner. The parent is set without keeping the
        // world position, so they count within the plate.
        void Put(Element element, float x, float y)
        {
            UiKit.TopLeft(element, x, y);
            element.Object.SetParent(root, keepWorld: false);
        }

        // On the left the portrait takes 0 to 132 and the gauge 138 to 448; on the right the gauge
        // takes 0 to 310 and the portrait 316 to 448.
        float gauge = isRight ? 0 : Icon + 6,
            width = Width - Icon - 6;
        var portrait = ui.Picture(BattleLooks.Portrait(castOf(team.teamInfo.battleCharacters[0]), (int)Icon), Icon, Icon);
        var bar = HealthBar.Build(ui, team, width + 12, 46, isRight);
        var name = ui.Label("", new TextStyle(32, 900) { Lean = .14f, Outline = 4 }, width: 160, align: isRight ? Align.Right : Align.Left);
        var health = ui.Digits(
            0,
            new TextStyle(28, 800) { Lean = .1f, Outline = 4 },
            width: 170,
            align: isRight ? Align.Left : Align.Right,
            state: NumberSprite.VariableNumberStatus.BattleCharaHP
        );
        // The bar is 12 units wider than the gauge's room and begins 6 before it, so it stands out
        // equally at both ends.
        Put(bar, gauge - 6, 44);
        Put(portrait, isRight ? Width - Icon : 0, 0);
        name.Overflow = Overflow.Fit;
        var wind = Wind(portrait, 46, isRight ? 4 : Icon - 50, Icon - 48);
        Put(name, isRight ? gauge + width - 166 : gauge + 12, 0);
        Put(health, isRight ? gauge + 12 : gauge + width - 176, 3);

        // The plate has to exist before the loops below, which add to its lists.
        var plate = root.Add(new FighterPlate(team, castOf, portrait, bar.Get<HealthBar>()!, wind, name, health));
        // One slat for each time that somebody gets up again.
        for (var i = 0; i < team.teamInfo.battleCharaForms.Count(static form => form.IsSecondWind); i++)
        {
            var stock = ui.Surface(Surfaces.Slat("stock", 20, (0xFFF0A8, Tint.Gold), edge: .6f), 40, 20);
            // The row begins at the gauge's end away from the portrait: at 400, then 362 on the
            // left side, at 8, then 46 on the right.
            Put(stock, isRight ? gauge + 8 + i * 38 : gauge + width - 48 - i * 38, 86);
            plate.stocks.Add(stock);
        }
        for (var i = 1; i < team.charaCount; i++)
        {
            // The press below needs a copy of its own: the loop's variable is shared by all
            // rounds, and a lambda that captured it would pass its last value. The first who waits
            // stands nearest to the portrait, at 146 on the left or 226 on the right, and the next
            // one 112 further away.
            var (button, place) = (i, isRight ? gauge + width - 84 - (i - 1) * 112 : gauge + 8 + (i - 1) * 112);
            var picture = ui.Picture(BattleLooks.Portrait(castOf(team.teamInfo.battleCharacters[i]), 78), 78, 78);
            var (small, smallFill, smallLost) = ui.Gauge(84, 18, well);
            smallLost.Enabled = false;
            var cool = ui.Picture(BattleLooks.CoolTime, 78, 78);
            (cool.Type, cool.FillMethod, cool.FillAmount) = (ImageType.Filled, FillMethod.Radial360, 0);
            UiKit.At(cool, .5f, .5f).Owner.SetParent(picture.Owner, keepWorld: false);
            var wait = UiKit.At(ui.Label("", new TextStyle(34, 900) { Outline = 5 }, width: 78, align: Align.Center), .5f, .5f);
            wait.Owner.SetParent(picture.Owner, keepWorld: false);
            // A thumb in a hurry also finds what is around a small face.
            var cell = ui.Node("waiting", 112, 200);
            UiKit.TopLeft(picture, 16, 28).SetParent(cell, keepWorld: false);
            UiKit.TopLeft(small, 14, 110).SetParent(cell, keepWorld: false);
            // The picture lies 16 units inside its cell, so this shift puts the face exactly at
            // its place. Cells are as wide as the step between them and do not overlap.
            Put(cell, place - 16, 76);
            if (change != null)
            {
                // Nothing of it is seen, but it gives the whole cell a surface to press and not
                // only the face.
                var touch = cell.Add(new Image { Color = Engine.Drawing.Color.Clear });
                ui.Pressable(touch);
                // At the corner that no other sign takes. Below the face stands what lies on the fighter in the ring.
                UiKit.TopLeft(KeyCap.Build(ui, BattleHands.Friends[i - 1]), 68, 12).SetParent(cell, keepWorld: false);
                cell.Add(new PressedAtOnce(() => change(button)));
            }
            var seal = ui.Icon("lock", 44, Tint.White, Tint.Coral);
            UiKit.At(seal, .5f, .5f).Owner.SetParent(picture.Owner, keepWorld: false);
            seal.Enabled = false;
            var chosen = ChosenMark.Build(ui, picture.Owner, 34, 34);
            plate.waiting.Add(
                new(cell, picture, smallFill, wait, cool, Wind(picture, 32, 48, 48), seal, WaitingMark.Build(ui, picture.Owner), chosen)
            );
        }
        // An empty node that only marks an area; its width is 0 when nobody waits.
        plate.Friends.Rect.SizeDelta = new((team.charaCount - 1) * 112, 116);
        Put(plate.Friends, gauge - 2, 100);
        // These parts are given the team themselves, so the plate keeps no reference to them and
        // its update leaves them out.
        var icons = StatusIcons.Build(ui, team, Width, isRight);
        UiKit.TopLeft(icons, 0, team.charaCount > 1 ? 222 : 140).SetParent(root, keepWorld: false);
        Put(UniqueGauge.Build(ui, team, Icon), isRight ? Width - Icon : 0, Icon + 4);
        Put(FormTimer.Build(ui, team), isRight ? Width - Icon + 14 : 14, Icon + 28);
        return plate;

        Image Wind(Image on, int size, float x, float y)
        {
            var sign = ui.Picture(BattleLooks.Wind(1), size, size);
            UiKit.TopLeft(sign, x, y).SetParent(on.Owner, keepWorld: false);
            return sign;
        }
    }

    /// <summary>The face of each who waits.</summary>
    public IEnumerable<SceneObject> Faces => waiting.Select(static cell => cell.Root);

    /// <summary>Where those who wait are.</summary>
    public SceneObject Friends { get; } = new("friends", null, new RectTransform());

    /// <summary>Something has happened to somebody who waits.</summary>
    public void Mark(int charaIndex, WaitingMark.Kind kind)
    {
        // Events name a fighter, cells are places: the queue tells which cell is his now. Nothing
        // is marked for the dead, or for somebody who stands in none of the cells.
        for (var i = 0; i < waiting.Count; i++)
            if (SlotOf(i) == charaIndex && !team.status.varCharaStatus[charaIndex].isDead)
                waiting[i].Mark.Add(kind);
    }

    protected override void OnUpdate()
    {
        var status = team.status.activeCharaVarStatusRef;
        if (shownForm != team.activeCharaFormIndex)
            ShowWho();
        // Only second winds after the current form are still to come. Slats were built for the
        // forms of the whole team, but those of the active fighter alone are lit: if two fighters
        // have one each, two slats exist and at most one is shown.
        var forms = team.charaFormInfo[team.activeCharaIndex];
        var left = 0;
        for (var i = forms.currentForm + 1; i < forms.charaFormIndexes.Length; i++)
            if (team.teamInfo.battleCharaForms[forms.charaFormIndexes[i]].IsSecondWind)
                left++;
        for (var i = 0; i < stocks.Count; i++)
            stocks[i].Enabled = i < left;
        ShowWind(wind, team.isLocalTeam ? status.effectivenessRisePer : 0);
        // The exact health is remembered and the rounded one shown. Rounding up keeps a fighter
        // with .4 left at 1, so that 0 stands only for nobody left standing.
        if (shownHealth != status.health)
            health.value = (int)MathF.Ceiling(shownHealth = status.health);
        for (var i = 0; i < waiting.Count; i++)
            ShowWaiting(i);
    }

    /// <summary>
    /// Runs for another fighter as well as for another form of the same one. The queue may have
    /// moved too, so the waiting faces are drawn again here; their other signs follow in each
    /// update.
    /// </summary>
    private void ShowWho()
    {
        shownForm = team.activeCharaFormIndex;
        var cast = castOf(team.activeChara.charaMaster);
        (portrait.Sprite, name.Content) = (BattleLooks.Portrait(cast, 132), cast.Name);
        // Storing the health here keeps the update that called this from setting the same number a
        // second time.
        health.SetHPValueImmediately((int)MathF.Ceiling(shownHealth = team.status.activeCharaVarStatusRef.health));
        bar.Forget();
        for (var i = 0; i < waiting.Count; i++)
            if (SlotOf(i) is >= 0 and var slot)
                waiting[i].Portrait.Sprite = BattleLooks.Portrait(castOf(team.GetCharacter(slot)!.charaMaster), 78);
    }

    /// <summary>
    /// The head of the queue is skipped: place 0 reads entry 1, place 1 reads entry 2. The queue
    /// holds form indexes, which are turned into the fighter's slot. Where it is too short the
    /// result is -1, and callers must check for that before they use it as an index.
    /// </summary>
    private int SlotOf(int place) =>
        place + 1 < team.teamFormIndexQueue.Length ? team.GetCharaIndexByFormIndex(team.teamFormIndexQueue[place + 1]) : -1;

    private void ShowWaiting(int place)
    {
        var slot = SlotOf(place);
        // Without anybody in this place the cell stays as it last looked.
        if (slot < 0)
            return;
        var (status, cell) = (team.status.varCharaStatus[slot], waiting[place]);
        ShowWind(cell.Wind, team.isLocalTeam ? status.effectivenessRisePer : 0);
        cell.Fill.FillAmount = status.isDead ? 0 : status.healthRate;
        // Rounded up, so .2 seconds still count as 1 and the number goes only when the wait is
        // over.
        var seconds = status.isDead ? 0 : (int)MathF.Ceiling(status.changeCoolTime);
        var isWanted = team.reservedCharaIndexToChange == slot;
        cell.Chosen.IsShown = isWanted;
        // The order decides: death hides a wish to change, and a wish hides the wait. The
        // opponent's faces are dimmed by a wait too, though its seconds are told for the local
        // team only.
        cell.Portrait.Color =
            status.isDead ? Engine.Drawing.Color.Hex(0x4A3E6A)
            : isWanted ? Engine.Drawing.Color.Hex(Tint.LimeHigh)
            : seconds > 0 ? Engine.Drawing.Color.Hex(0x9A90B4)
            : Engine.Drawing.Color.White;
        var text =
            status.isDead ? Words.Of(World, Texts.Btl.Ko)
            : seconds > 0 && team.isLocalTeam ? Counts.Of(seconds)
            : "";
        // The divisor is at least 1, which keeps a longest wait of 0 from dividing by zero. With 3
        // of 10 seconds left, .3 of the face is covered.
        cell.Cool.FillAmount = status.isDead || !team.isLocalTeam ? 0 : status.changeCoolTime / Math.Max(1, status.changeCoolTimeMaxCache);
        if (cell.Wait.Content != text)
            cell.Wait.Content = text;
        // Lock and text share the middle of the face, so the lock appears only where no text
        // stands.
        cell.Lock.Enabled = !status.isDead && text == "" && team.status.condVariationMgr.HasAilment(TeamAilment.ForbiddenChange);
    }

    /// <summary>Whether a fighter's wind is the stronger one against whom he meets, or would meet.</summary>
    private static void ShowWind(Image sign, int rise)
    {
        // At 0 neither side has the better wind, and the sign is hidden with its old picture.
        sign.Enabled = rise != 0;
        if (rise != 0)
            sign.Sprite = BattleLooks.Wind(rise);
    }
}
