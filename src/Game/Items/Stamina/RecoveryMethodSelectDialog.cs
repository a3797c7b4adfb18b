/*
 * Offers tank, stones or tickets as rows and leaves the touched one in Chosen. The caller
 * describes the situation with Setting, then Show lists the ways and sets up or hides the level
 * limit view. StateOf decides from the current stamina data whether a way is open and which words
 * go with it; Fill draws a row from that, and Choose asks it again before it accepts a touch.
 * Cancelling leaves Chosen null, as Setting made it.
 */
using Vortan.Game.Stories;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>The ways to more stamina. Each says what it takes, or why it is closed now.</summary>
public sealed class RecoveryMethodSelectDialog(BoxFrame frame) : BoxDialog(frame)
{
    public enum Way
    {
        Tank,
        Stone,
        Item,
    }

    private bool isBattle,
        isNeeded;
    private LevelLimit? levelLimit;

    public required Text question { get; init; }
    public required ThingList<Way> ways { get; init; }
    public required UILevelLimitView levelLimitView { get; init; }

    /// <summary>Null when the player has cancelled.</summary>
    public Way? Chosen { get; private set; }

    [Screen("RecoveryMethodSelectDialog")]
    private static SceneObject View(UiKit ui)
    {
        RecoveryMethodSelectDialog dialog = null!;
        var question = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        // Fill and Choose belong to the instance, which doesn't exist yet. The lambdas read dialog
        // only when they are called, after the factory has assigned it.
        var ways = ui.Rows<Way>((way, row) => dialog.Fill(way, row), way => dialog.Choose(way), height: 150, width: BoxDialogs.Inner - 56);
        ways.Least = 0;
        var limit = UILevelLimitView.Make(ui);
        var close = ui.CancelButton();
        return ui.Box(
            Texts.Com.StaminaAndTank,
            frame =>
                dialog = new(frame)
                {
                    question = question,
                    ways = ways,
                    levelLimitView = limit,
                    buttons = [close],
                },
            question,
            ways,
            limit,
            close
        );
    }

    /// <param name="levelLimit">Of the battle that the stamina is for.</param>
    /// <param name="isNeeded">Stamina and spare stamina together don't suffice, so spare stamina alone would not help.</param>
    public void Setting(bool isBattle, LevelLimit? levelLimit, bool isNeeded = false) =>
        (this.isBattle, this.levelLimit, this.isNeeded, Chosen) = (isBattle, levelLimit, isNeeded, null);

    protected override void Show()
    {
        question.Content = Words.Of(World, isBattle ? Texts.Str.RefillStaminaForBattle : Texts.Str.RefillStamina);
        // The rows follow the order of the enum; with isNeeded, only Stone and Item remain.
        ways.Show(Enum.GetValues<Way>().Where(way => !isNeeded || way != Way.Tank));
        if (levelLimit is { } limit)
            levelLimitView.Setting(limit.Stage, limit.CanChange, limit.IsOn);
        else
            levelLimitView.Owner.Active = false;
    }

    private void Fill(Way way, RowCell row)
    {
        // The id serves for the name and the picture. The row for tickets borrows the first of
        // Buns, or id 1 when there are none, so a closed row has a picture too.
        var (category, id) = way switch
        {
            Way.Tank => (Category.ENERGY_TANK, 0),
            Way.Stone => (Category.STONE, 0),
            _ => (Category.ENERGY_TICKET, RecoveryItemSelectDialog.Buns.FirstOrDefault()?.ItemId ?? 1),
        };
        var (words, isOpen) = StateOf(way);
        // A closed row stays visible with its reason but takes no touch.
        row.button!.raycastField!.IsTouchTarget = isOpen;
        // With a limit of 20 and 3 refills done today, 17 are left. Only an open Stone row shows
        // this.
        var left = StaminaRecoveryFlow.MostRecoveries - Player.common.stamina.recoveryCountToday;
        row.Show(
                way == Way.Item ? Words.Of(World, Texts.Com.Buns) : Things.GetItemName(category, id),
                words,
                isOpen ? Surfaces.Cell.Normal : Surfaces.Cell.Locked
            )
            .Picture(icon => icon.ShowItem(category, id));
        if (isOpen && way == Way.Stone)
            row.Note(Word(Texts.Str.RefillsLeftToday, left));
        if (way == Way.Tank)
        {
            var held =
                $"{Numbers.Grouped(Things.GetItemNum(category, id))}/{Numbers.Grouped(Master.common_setting.Number("st_tank_limit", 0))}";
            // A locked row has its lock where numbers stand.
            if (isOpen)
                row.Count(held);
            else
                row.Note(Player.common.stamina.tankValue < 1 ? Red(held) : held);
        }
        else if (isOpen)
            row.Count(
                $"×{Numbers.Grouped(way == Way.Item ? RecoveryItemSelectDialog.Buns.Sum(static bun => bun.Count) : Things.GetItemNum(category, id))}"
            );
    }

    /// <summary>
    /// Fill and Choose both rest on this method, so what a row shows and what a touch accepts
    /// follow the same conditions.
    /// </summary>
    private (string Words, bool IsOpen) StateOf(Way way)
    {
        var stamina = Player.common.stamina;
        var (missing, done) = (stamina.GetMaxStaminaValue() - stamina.GetCurrentStaminaValue(), stamina.recoveryCountToday);
        var left = StaminaRecoveryFlow.MostRecoveries - done;
        // The arms are tried in order, so a full gauge closes each way before its own condition
        // counts. With 70 of 100 points, 30 are missing: a tank of 50 offers Min(30, 50) = 30, a
        // tank of 20 offers 20. The price in stones is looked up by the number of refills done
        // today, so it can differ after each one; without a row it is 0.
        return way switch
        {
            _ when missing <= 0 => (Word(Texts.Str.AlreadyFull), false),
            Way.Tank => stamina.tankValue < 1
                ? (Red(Word(Texts.Str.TankIsEmpty)), false)
                : (Word(Texts.Str.UsesNumber, Math.Min(missing, stamina.tankValue)), true),
            Way.Stone => left < 1
                ? (Red(Word(Texts.Str.NoMoreRefillsToday)), false)
                : (Word(Texts.Str.UsesNumber, Master.stamina_recover.GetData(done)?.healing_cost ?? 0), true),
            _ => RecoveryItemSelectDialog.Buns.ToArray() is { Length: > 0 } buns
                ? (Words.Listed(World, buns.Select(static bun => Things.GetItemName(bun.ItemType, bun.ItemId))), true)
                : (Word(Texts.Str.NoBuns), false),
        };
    }

    private string Word(TextId text, params object[] values) => Words.Of(World, text, values);

    private static string Red(string words) => Style.Colored(words, Tint.Coral);

    private void Choose(Way way)
    {
        // The row was drawn earlier and the data may have changed since, so the state is worked
        // out again. A closed way leaves the dialog open and Chosen as it was.
        if (!StateOf(way).IsOpen)
            return;
        Chosen = way;
        Close();
    }
}
