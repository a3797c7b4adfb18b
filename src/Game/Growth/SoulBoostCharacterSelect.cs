using Vortan.Data.Rules;
using Vortan.Engine.Drawing;
using Vortan.Game.Fighters;

namespace Vortan.Game.Growth;

/// <summary>Whose boards does the player want to open? The chosen fighter stands above the list, with boards and values.</summary>
public sealed class SoulBoostCharacterSelect(PageFrame frame) : MenuPage(frame)
{
    private int characterId = CharacterID.Invalid;

    public required FrameIcon charaIcon { get; init; }
    public required Text characterName { get; init; }
    public required Text emptyCharaText { get; init; }

    /// <summary>One sign for each board.</summary>
    public required Image[] boardIcons { get; init; }
    public required Text panelCount { get; init; }
    public required Text className { get; init; }
    public required SoulBoostStatus status { get; init; }

    /// <summary>Seen only while a fighter is chosen.</summary>
    public required SceneObject character { get; init; }
    public required ButtonExpansion okButton { get; init; }
    public required CharacterSelectList fighters { get; init; }

    [Screen("SoulBoostCharacterSelect", Header = Header.Type.FullCoin)]
    private static SceneObject View(UiKit ui)
    {
        SoulBoostCharacterSelect screen = null!;
        var fighters = ui.Fighters(
            new()
            {
                WithParty = true,
                Press = unit => screen.Choose(unit.Id),
                Mark = (unit, icon) =>
                {
                    icon.Pale(!SoulBoostBoardScene.IsOpenFor(unit.Id));
                    if (unit.Id == screen.characterId)
                        icon.look = Surfaces.Cell.Selected;
                    else if (icon.look == Surfaces.Cell.Selected)
                        icon.look = Surfaces.Cell.Normal;
                },
            }
        );
        var icon = ui.FrameIcon(180);
        icon.button!.onClick += () => screen.Choose(screen.characterId);
        icon.SetOnLongPressEvent(_ => screen.OnLongPressIcon());
        var (name, count, title) = (
            ui.Label("", Style.Cell, Tint.Text, 330),
            ui.Label("", Style.Caption, Tint.Soft, 300, Align.Right),
            ui.Label("", Style.Caption, Tint.Soft, 400)
        );
        name.Overflow = Overflow.Fit;
        Image[] boards =
        [
            .. Enumerable
                .Range(1, PlentyFunction.PLENTY_RANK_MAX)
                .Select(static board => $"{board}")
                .Select(board => ui.Tag(board, (Tint.LimeHigh, Tint.Lime), height: 46)),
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
            UiKit.TopLeft(ui.Row(10, [.. boards.Select(static board => (Element)board)]), 232, 68),
            UiKit.TopLeft(status, 232, 126)
        );
        var empty = ui.Label(Texts.Slb.NobodyChosen, Style.Cell, Tint.Soft, 900, Align.Center);
        var ok = ui.Button(Texts.Slb.SeeBoards, width: 640, height: 112, icon: "up");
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

    protected override void Show()
    {
        if (SoulBoostBoardScene.IsInLesson(CharacterID.Ondri_01_9000))
            Count = Words.Of(World, Kind.TRL, 6300);
        fighters.Refresh();
        ShowCharacter();
    }

    /// <summary>A second touch gives the choice up.</summary>
    private void Choose(int id)
    {
        if (!SoulBoostBoardScene.IsOpenFor(id))
        {
            Run(Root.Notice(Words.Of(World, Kind.TRL, 6300)));
            return;
        }
        characterId = id == characterId ? CharacterID.Invalid : id;
        fighters.Things.Refresh();
        ShowCharacter();
    }

    private void OnLongPressIcon() =>
        Root.OpenDetailedScene(
            characterId,
            () =>
            {
                fighters.Things.Refresh();
                ShowCharacter();
            }
        );

    private void ShowCharacter()
    {
        var unit = UserDataRoot.Instance.UserData.unit.GetUnit(characterId);
        character.Active = unit != null;
        emptyCharaText.Owner.Active = unit == null;
        okButton.Enable(unit != null);
        if (unit == null)
            return;
        var fighter = Rise.Fighter(unit);
        charaIcon.ShowOwn(unit.id, unit.level, fighter.rank).Awakened(fighter.plentyRank);
        characterName.Content = Words.OfFighter(World, unit.id);
        className.Content = StoryFunction.Mine.GetClassName(unit.boost.Count);
        panelCount.Content = Words.Of(World, Texts.Slb.PanelCount, unit.totalBoostReleaseCount, unit.totalBoostMaxCount(isAll: true));
        foreach (var (i, board) in boardIcons.Index())
            board.Color = i < unit.boost.Count ? Color.White : Style.Color(0x8A8A9A);
        status.Setting(fighter);
    }
}
