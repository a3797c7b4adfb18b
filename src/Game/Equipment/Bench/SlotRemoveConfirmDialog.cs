/*
 * Lets the player pay to take an ability out of one slot, in two stages within the same box. Ask
 * fetches both prices first and opens the dialog only when it has them; Setting stores them and
 * starts with no choice made. While selectCost is None the rows offer the ways to pay, and
 * afterwards they list what the chosen way takes. Change moves between the stages by setting
 * selectCost and calling Show, which refills the rows through Fill. Deciding sends the request,
 * and onRemoved is handed on only after a successful answer.
 */
using Vortan.Api;
using Vortan.Data.Rules;
using Vortan.Engine.Animation;
using Vortan.Game.Items;
using Category = Vortan.Rules.Master.ItemCategory.Type;
using EquipItem = Vortan.Data.Player.UserData.OwnItemInfo.EquipItem;

namespace Vortan.Game.Equipment;

/// <summary>
/// Takes an ability out of a piece. The player chooses between prisms and a remover with coins, then says yes:
/// <c>yield return SlotRemoveConfirmDialog.Ask(Root, piece, slot, () => …)</c>
/// </summary>
public sealed class SlotRemoveConfirmDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// The values are used as indexes into prices and rows and are also sent to the server, so
    /// their order matters. None is no index: code that looks up prices by selectCost must rule it
    /// out first.
    /// </summary>
    private enum RemoveCost
    {
        None = -1,
        Stones,
        Item,
    }

    /// <summary>
    /// The empty piece has id 0, by which Show knows that Setting has not run.
    /// </summary>
    private EquipItem piece = new();
    private int slot;
    /// <summary>
    /// The outer index is the RemoveCost, the inner one the things that are paid together. Both are
    /// empty until Setting.
    /// </summary>
    private ItemParamData[][] prices =
    [
        [],
        [],
    ];
    /// <summary>
    /// Also tells the stage: None while the player chooses, another value while the dialog asks for
    /// the final yes.
    /// </summary>
    private RemoveCost selectCost = RemoveCost.None;
    private Action onRemoved = static () => { };

    /// <summary>Goes out and comes in with other contents.</summary>
    public required AnimationContller DialogAnime { get; init; }

    /// <summary>Plays when the ability is out.</summary>
    public required AnimationContller removeEffectAnime { get; init; }
    public required FrameIcon EquipIcon { get; init; }
    public required Text AbilityInfo { get; init; }

    /// <summary>The two ways to pay, or what the chosen one takes.</summary>
    public required RowCell[] rows { get; init; }
    public required ButtonExpansion TokuteiButton { get; init; }
    public required ButtonExpansion CancelButton { get; init; }
    public required ButtonExpansion DecideButton { get; init; }

    [Screen("SlotRemoveConfirmDialog")]
    private static SceneObject View(UiKit ui)
    {
        // Set only when the box is built. The handlers below capture the variable, not its value,
        // so they find the dialog when they run later.
        SlotRemoveConfirmDialog dialog = null!;
        var (icon, ability) = (ui.FrameIcon(190), ui.Paragraph("", 610));
        RowCell[] rows = [.. Enumerable.Range(0, 2).Select(_ => ui.RowCell(BoxDialogs.Inner, 148, (i, row) => dialog.Fill(i, row)))];
        foreach (var row in rows)
        {
            // The row and its action button lead to the same choice, with the row's index as the
            // RemoveCost.
            row.SetOnButtonPressEvent(i => dialog.Choose((RemoveCost)i));
            row.SetOnActionEvent(i => dialog.Choose((RemoveCost)i));
        }
        var law = ui.Button(Texts.Com.AboutShop, ButtonLook.Light, BoxDialogs.Inner, 80);
        law.onClick += static () => WebViewPopup.OpenCommercialTransaction();
        var (cancel, decide) = (ui.CancelButton(Texts.Com.Cancel), ui.Button(Texts.Cha.TakeOut, width: 400, height: 112));
        decide.SetPaying();
        cancel.onClick += () => dialog.OnCancelButton();
        decide.onClick += () => dialog.Run(dialog.OnDecideButton());
        var price = ui.Column(18, rows[0], rows[1], law);
        price.Get<LayoutGroup>()!.FitsContent = true;
        return ui.Box(
            Texts.Cha.AskTakeOut,
            frame =>
                dialog = new SlotRemoveConfirmDialog(frame)
                {
                    DialogAnime = ui.States(price, ("in", Move.Fade(0, 1, .16f)), ("out", Move.Fade(1, 0, .12f))),
                    removeEffectAnime = ui.States(
                        ability.Owner,
                        (
                            "in",
                            Move.Scale(1, 1.08f, .14f, Eases.OutCubic)
                                .Then(Move.Scale(1.08f, .5f, .3f, Eases.InCubic).With(Move.Fade(1, 0, .3f)))
                        )
                    ),
                    EquipIcon = icon,
                    AbilityInfo = ability,
                    rows = rows,
                    TokuteiButton = law,
                    CancelButton = cancel,
                    DecideButton = decide,
                },
            ui.Row(40, icon, ability),
            price,
            ui.Row(36, cancel, decide)
        );
    }

    /// <summary>Ends when the ability is out, or the player has thought again. Without an answer about the price nothing opens.</summary>
    public static IEnumerator Ask(SceneRoot root, EquipItem piece, int slot, Action onRemoved)
    {
        GetRemoveEquipmentCostResponse? stones = null,
            coins = null;
        // The prices are asked one after the other, and a missing first answer spares the second
        // request.
        yield return Price(RemoveCost.Stones, answer => stones = answer);
        if (stones != null)
            yield return Price(RemoveCost.Item, answer => coins = answer);
        if (stones == null || coins == null)
            yield break;
        yield return root.Open<SlotRemoveConfirmDialog>(dialog => dialog.Setting(piece, slot, stones.CostStone, coins.CostQuib, onRemoved));

        // The server counts slots from 1, the dialog from 0: slot 0 is sent as 1.
        IWait Price(RemoveCost kind, Action<GetRemoveEquipmentCostResponse> taken) =>
            Server.GetRemoveEquipmentCost(new GetRemoveEquipmentCostRequest(0, piece.id, (byte)(slot + 1), (byte)kind), taken);
    }

    private void Setting(EquipItem piece, int slot, int costStone, long costQuib, Action onRemoved)
    {
        (this.piece, this.slot, this.onRemoved) = (piece, slot, onRemoved);
        // In the order of RemoveCost: stones alone, then one remover together with coins.
        prices =
        [
            [new(Category.STONE, 0, costStone)],
            [new(Category.GENERAL, ItemParameter.Remover, 1), new(Category.QUIB, 0, (int)costQuib)],
        ];
        selectCost = RemoveCost.None;
    }

    protected override void Show()
    {
        if (piece.id == 0)
            return;
        EquipIcon.ShowPiece(piece);
        var ability = piece.ability[slot];
        AbilityInfo.Content =
            $"{EquipWords.Slot(World, slot, ability.ability_high_quality)}\n{EquipFunction.GetAbilityEffectListText(ability.ability_id, ability.ability_effect_param, enableColoring: true)}";
        var isConfirmation = selectCost != RemoveCost.None;
        foreach (var (i, row) in rows.Index())
        {
            // When confirming, only as many rows stay as the price has things: one for Stones, two
            // for Item. While choosing, the first test settles it, so None doesn't reach the
            // index.
            row.Owner.Active = !isConfirmation || i < prices[(int)selectCost].Length;
            // The stones row can be pressed even when the player has too few, because that leads
            // to the shop. The remover row is locked as soon as one of its two things is short.
            row.onPress = !isConfirmation && (i != (int)RemoveCost.Item || !prices[i].Any(Purse.IsShort));
            row.button!.raycastField!.IsTouchTarget = row.onPress;
            // A hidden row is left alone, since Fill would look for a price that doesn't exist:
            // Stones has no second one.
            if (row.Owner.Active)
                row.UpdateItem(i);
        }
        TokuteiButton.Owner.Active = selectCost == RemoveCost.Stones;
        DecideButton.Owner.Active = isConfirmation;
    }

    /// <summary>A way to pay with its whole price; once one is chosen, what it takes thing by thing.</summary>
    private void Fill(int index, RowCell row)
    {
        string NameOf(ItemParamData cost) => $"{Things.GetItemName(cost.ItemType, cost.ItemId)} ×{Numbers.Grouped(cost.Count)}";
        if (selectCost != RemoveCost.None)
        {
            var cost = prices[(int)selectCost][index];
            // Tells the holding before and after paying: with 50 held and a cost of 20 it goes
            // from 50 to 30.
            row.Show(
                    NameOf(cost),
                    Words.Of(World, Texts.Com.FromTo, Numbers.Grouped(Purse.Holds(cost)), Numbers.Grouped(Purse.Holds(cost) - cost.Count))
                )
                .Picture(icon => icon.ShowItem(cost.ItemType, cost.ItemId));
            return;
        }
        var price = prices[index];
        // Empty when nothing is short, which is what the tests below rely on.
        var missing = Words.Listed(World, price.Where(Purse.IsShort).Select(cost => Things.GetItemName(cost.ItemType, cost.ItemId)));
        row.Show(string.Join(" + ", price.Select(NameOf)), missing == "" ? "" : Words.Of(World, Texts.Cha.YouNeedMore, missing))
            .Picture(icon => icon.ShowItem(price[0].ItemType, price[0].ItemId));
        if (index == (int)RemoveCost.Item)
            row.Action(Words.Of(World, Texts.Com.Choose), isEnabled: missing == "");
        else
            row.Action(missing == "" ? Words.Of(World, Texts.Cha.UsePrisms) : Words.Of(World, Texts.Com.Shop));
    }

    private void Choose(RemoveCost way)
    {
        // Rows can still report a touch after the choice; it is ignored then, so a way can't be
        // changed without going back first.
        if (selectCost == RemoveCost.None)
            Run(OnSelectCostButton(way));
    }

    private IEnumerator OnSelectCostButton(RemoveCost way)
    {
        // Too little sends the player to the shop first, and the purse is read again on return. If
        // it is still short, the rows are redrawn with the new holdings and the choice stays open.
        if (prices[(int)way].Any(Purse.IsShort))
        {
            yield return Root.Over<Shop.Shop>();
            if (prices[(int)way].Any(Purse.IsShort))
            {
                Show();
                yield break;
            }
        }
        yield return Change(way);
        DecideButton.Rest();
    }

    /// <summary>Exchanges the ways to pay for what one of them takes, or back.</summary>
    private IEnumerator Change(RemoveCost way)
    {
        if (way == selectCost)
            yield break;
        // Held until the routine ends, thus across both animations, so the scope covers the whole
        // exchange.
        using var held = General.UIRay.ActiveScope();
        yield return DialogAnime.PlayToEnd("out");
        // Must come between the animations, so that the contents change while they are faded out,
        // and before Show, which reads it.
        selectCost = way;
        Show();
        Fit();
        yield return DialogAnime.PlayToEnd("in");
    }

    /// <summary>
    /// One step back at a time: from the confirmation to the choice, and from there out of the
    /// dialog.
    /// </summary>
    private void OnCancelButton()
    {
        if (selectCost == RemoveCost.None)
        {
            Close();
            return;
        }
        Run(Change(RemoveCost.None));
    }

    /// <summary>
    /// The button is shown only once a way is chosen, so the request carries a real RemoveCost and
    /// not None.
    /// </summary>
    private IEnumerator OnDecideButton()
    {
        // Only the answer's callback sets it. Without an answer the dialog closes with neither the
        // effect nor onRemoved.
        var isRemoved = false;
        yield return Server.RemoveEquipmentAbility(
            new RemoveEquipmentAbilityRequest(0, piece.id, (byte)(slot + 1), (byte)selectCost, TimeFunction.NowUnixTime),
            _ => isRemoved = true
        );
        General.UIHeader.Refresh();
        if (isRemoved)
            using (General.UIRay.ActiveScope())
                yield return removeEffectAnime.PlayToEnd("in");
        Close(isRemoved ? onRemoved : null);
    }
}
