/*
 * Runs the page on which one fighter is picked before the boards open. View builds the widgets
 * first and the page object last. Touches on the list or the large icon then go through Choose,
 * which moves the choice on and redraws list and head. The choice lives in two fields, characterId
 * and mIsFirstSelect; ShowCharacter turns them into what stands above the list and decides whether
 * the button works, so a change to either field needs a redraw after it.
 */
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Engine.Drawing;
using Vortan.Game.Fighters;
using Vortan.Game.Party;

namespace Vortan.Game.Growth;

/// <summary>Chooses the fighter whose boards to open. Boards and values of that fighter stand above the list.</summary>
public sealed class SoulBoostCharacterSelect(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// Invalid stands for nobody chosen. Show doesn't reset it, so the choice lasts when the page
    /// is shown again.
    /// </summary>
    private int characterId = CharacterID.Invalid;

    /// <summary>The chosen fighter was touched again. The next touch gives the choice up.</summary>
    private bool mIsFirstSelect;

    public required FrameIcon charaIcon { get; init; }
    public required Text characterName { get; init; }
    public required Text emptyCharaText { get; init; }

    /// <param name="Field">Golden when the fighter has awakened often enough for the board.</param>
    /// <param name="Share">How much of the board is open.</param>
    /// <param name="Full">Ticks off a complete board, in gold with all panels of the awakening.</param>
    public sealed record BoardSign(Image Field, Text Share, Image Full);

    /// <summary>
    /// Position i holds board i + 1; ShowCharacter relies on that order.
    /// </summary>
    public required BoardSign[] boardIcons { get; init; }
    public required Text panelCount { get; init; }
    public required Text className { get; init; }
    public required SoulBoostStatus status { get; init; }

    /// <summary>Seen only while a fighter is chosen.</summary>
    public required SceneObject character { get; init; }
    public required ButtonExpansion okButton { get; init; }
    public required CharacterSelectList fighters { get; init; }

    protected override BackSceneInfo Behind => BackSceneInfo.To<CharacterTop>();

    [Screen("SoulBoostCharacterSelect", Header = Header.Type.FullCoin)]
    private static SceneObject View(UiKit ui)
    {
        // Null until the page factory at the end of View runs. The lambdas capture the variable,
        // not its value, so they see the page later, but none of them may run before it is
        // assigned.
        SoulBoostCharacterSelect screen = null!;
        var fighters = ui.Fighters(
            new()
            {
                Press = unit => screen.Choose(unit.Id),
                IgnoresHolding = true,
                Mark = (unit, icon) =>
                    icon.look = screen.mIsFirstSelect && unit.Id == screen.characterId ? Surfaces.Cell.Selected : Surfaces.Cell.Normal,
            }
        );
        var icon = ui.FrameIcon(180);
        // Counts as touching the chosen fighter in the list again: one press marks the choice, the
        // next gives it up.
        icon.button!.onClick += () => screen.Choose(screen.characterId);
        icon.SetOnLongPressEvent(_ => screen.OnLongPressIcon());
        var (name, count, title) = (
            ui.Label("", Style.Cell, Tint.Text, 330),
            ui.Label("", Style.Caption, Tint.Soft, 300, Align.Right),
            ui.Label("", Style.Caption, Tint.Soft, 400)
        );
        name.Overflow = Overflow.Fit;
        BoardSign[] boards =
        [
            .. Enumerable
                .Range(1, PlentyFunction.PLENTY_RANK_MAX)
                .Select(_ =>
                {
                    var share = ui.Label("", new TextStyle(22, 900), Tint.Ink, 88, Align.Center);
                    share.Overflow = Overflow.Fit;
                    var full = UiKit.At(ui.Icon("check", 30, Tint.White), 1, 1, -6, -2);
                    return new BoardSign(ui.Surface(Field(isAwakened: false), 98, 46, UiKit.At(share, .5f, .5f), full), share, full);
                }),
        ];
        var status = SoulBoostStatus.Make(ui, 760);
        var character = ui.Node(
            "character",
            1024,
            320,
            UiKit.TopLeft(icon, 30, 26),
            UiKit.TopLeft(name, 232, 18),
            UiKit.TopLeft(title, 30, 226),
            UiKit.TopLeft(count, 694, 24),
            UiKit.TopLeft(ui.Row(10, [.. boards.Select(static board => (Element)board.Field)]), 232, 68),
            UiKit.TopLeft(status, 232, 126)
        );
        // Shares the centre of the paper with the character node. ShowCharacter keeps exactly one
        // of the two active.
        var empty = ui.Label(Texts.Slb.NobodyChosen, Style.Cell, Tint.Soft, 900, Align.Center);
        var ok = ui.Button(Texts.Slb.SeeBoards, width: 640, height: 112, icon: "up");
        // The id is read at the press, so the boards of whoever is chosen then are opened.
        ok.onClick += () => screen.Run(screen.Root.VisitBoards(screen.characterId));
        return ui.Page(
            PageKind.Actions,
            Texts.Slb.WhoGrows,
            frame =>
                screen = new SoulBoostCharacterSelect(frame)
                {
                    charaIcon = icon,
                    characterName = name,
                    emptyCharaText = empty,
                    boardIcons = boards,
                    panelCount = count,
                    className = title,
                    status = status,
                    character = character,
                    okButton = ok,
                    fighters = fighters,
                },
            ui.Surface(Surfaces.Paper(), 1024, 330, UiKit.At(character, .5f, .5f), UiKit.At(empty, .5f, .5f)),
            fighters,
            ok
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // A change of the list's model takes back the second touch but keeps the fighter chosen.
        // The flag must fall before the refresh, because Mark reads it for the icons.
        fighters.Model.Changed += () =>
        {
            if (!mIsFirstSelect)
                return;
            mIsFirstSelect = false;
            charaIcon.look = Surfaces.Cell.Normal;
            fighters.Things.Refresh();
        };
    }

    public override void FadeoutStart()
    {
        base.FadeoutStart();
        Saved.common.UpdateLastAddNewPlentyChara(TimeFunction.NowDateTime);
    }

    protected override void Show()
    {
        fighters.Refresh();
        ShowCharacter();
    }

    private void Choose(int id)
    {
        // Worked out before either field changes, since both tests need the old choice. Touching
        // fighter 7 three times leaves characterId and mIsFirstSelect at (7, false), (7, true),
        // then (Invalid, false). Touching 9 after 7 gives (9, false), whatever the flag was.
        var isGivenUp = id == characterId && mIsFirstSelect;
        mIsFirstSelect = id == characterId && !isGivenUp;
        characterId = isGivenUp ? CharacterID.Invalid : id;
        fighters.Things.Refresh();
        ShowCharacter();
    }

    private void OnLongPressIcon() =>
        Root.OpenDetailedScene(
            characterId,
            () =>
            {
                fighters.Refresh();
                ShowCharacter();
            }
        );

    private void ShowCharacter()
    {
        // Null once the choice is given up. The two blocks then swap, the button is disabled and
        // the method ends, as all that follows needs a unit.
        var unit = Player.unit.GetUnit(characterId);
        character.Active = unit != null;
        emptyCharaText.Owner.Active = unit == null;
        okButton.Enable(unit != null);
        if (unit == null)
            return;
        var fighter = PartyFighters.Own(unit.id);
        charaIcon.ShowOwn(unit.id);
        characterName.Content = Words.OfFighter(World, unit.id);
        className.Content = StoryFunction.Mine.GetClassName(unit.boost.Count);
        panelCount.Content = Words.Of(World, Texts.Slb.PanelCount, unit.totalBoostReleaseCount, unit.totalBoostMaxCount(isAll: true));
        charaIcon.look = mIsFirstSelect ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
        foreach (var (i, board) in boardIcons.Index())
        {
            // Boards count from 1, the loop from 0. With three entries in boost, boards 1 and 2
            // are passed and board 3 is not. A board without a plan reads 0%.
            var (plan, isPassed) = (BoardTabs.PlanOf(unit, unit.boost, i + 1), i + 1 < unit.boost.Count);
            // A pair of flags: either one shows the tick, both together make it gold.
            var full = BoardTabs.FullOf(unit, plan, isPassed);
            board.Share.Content = $"{plan?.Progress(isPassed) ?? 0}%";
            // A plentyRank of 2 makes boards 1 and 2 golden, however much of them is open.
            board.Field.Sprite = Field(isAwakened: i < fighter.plentyRank);
            (board.Full.Enabled, board.Full.Color) = (full != default, Style.Color(full == (true, true) ? Tint.GoldLow : Tint.Ink));
        }
        status.Setting(fighter);
    }

    private static Sprite Field(bool isAwakened) =>
        isAwakened
            ? Surfaces.Slat("board share awakened", 46, (Tint.GoldHigh, Tint.Gold))
            : Surfaces.Slat("board share", 46, (Tint.LimeHigh, Tint.Lime));
}
