using Vortan.Data.Rules;
using Vortan.Engine.Animation;
using BoostInfo = Vortan.Data.Player.UserData.UserUnit.UnitInfo.BoostInfo;
using Unit = Vortan.Data.Player.UserData.UserUnit.UnitInfo;

namespace Vortan.Game.Growth;

/// <summary>A fighter's boards as tabs: how much of each is open, which are complete, and how far the awakening reaches.</summary>
public sealed class BoardTabs : Component
{
    private const float Pale = .45f,
        ShareHeight = -27,
        BesideLock = 37,
        SignHeight = 14,
        UnlockTime = .4f;

    /// <param name="Full">Ticks off a complete board.</param>
    /// <param name="Crown">The fighter has awakened often enough for this board. It is filled once the awakening's core is open.</param>
    /// <param name="Freed">The lock that leaves when the board opens.</param>
    public sealed record Mark(Image Full, Image Crown, Text Share, AnimationContller Moves, Image Freed, AnimationContller Unlock);

    private int fighter = CharacterID.Invalid,
        reached;
    private (bool Panels, bool Awakening)[] complete = new (bool, bool)[PlentyFunction.PLENTY_RANK_MAX];

    public required TabButtonGroup group { get; init; }
    public required IReadOnlyList<Mark> marks { get; init; }

    public static BoardTabs Make(UiKit ui, float width)
    {
        const int Height = 96;
        var group = ui.TabGroup(
            width,
            Height,
            [.. Enumerable.Range(1, PlentyFunction.PLENTY_RANK_MAX).Select(static board => (Phrase)$"{board}")]
        );
        var marks = group
            .tabButtons.Select(tab =>
            {
                UiKit.At(tab.lockSign, 0, .5f, 34);
                var share = UiKit.At(ui.Label("", new TextStyle(23, 800), width: 130, align: Align.Center), .5f, .5f, 0, ShareHeight);
                var full = UiKit.At(ui.Icon("check", 30, Tint.White), 1, .5f, -SideOf(tab), SignHeight);
                var crown = ui.Icon("crown", 30, Tint.White, Tint.White);
                var freed = UiKit.At(ui.Picture(tab.lockSign.Sprite!), 0, .5f);
                freed.Enabled = false;
                foreach (var part in new[] { share.Owner, full.Owner, crown.Owner, freed.Owner })
                    part.SetParent(tab.Owner);
                var moves = ui.States(
                    full.Owner,
                    ("complete", Move.Scale(3, 1, .4f, Eases.OutBack)),
                    ("plenty_complete", Move.Scale(4, 1, .6f, Eases.OutBack).With(Move.Turn(-360, 0, .6f, Eases.OutCubic)))
                );
                var unlock = ui.States(
                    freed.Owner,
                    (
                        "open",
                        Move.Scale(1, 2, UnlockTime, Eases.OutCubic).With(Move.Turn(0, -30, UnlockTime)).With(Move.Fade(1, 0, UnlockTime))
                    )
                );
                return new Mark(full, crown, share, moves, freed, unlock);
            })
            .ToArray();
        return group.Owner.Add(new BoardTabs { group = group, marks = marks });
    }

    /// <summary>How far from the edges of a tab its signs stand.</summary>
    private static float SideOf(TabButtonExpansion tab) => tab.Owner.Rect.Width * .21f;

    /// <summary>Null for a board that the fighter doesn't have yet.</summary>
    internal static BoardPlan? PlanOf(Unit fighter, IReadOnlyList<BoostInfo> boards, int number) =>
        number <= boards.Count ? BoardPlan.Of(Master, fighter.id, number, boards[number - 1].Released, IsAwakened(fighter)) : null;

    internal static bool IsAwakened(Unit fighter) =>
        PlentyFunction.IsPlentySettingChara(fighter.id) && PlentyFunction.IsAvailablePlentyRank(fighter);

    /// <param name="boards">As they are, or as they would be after a purchase.</param>
    /// <param name="awakening">How often the fighter has awakened.</param>
    /// <param name="choices">The boards that can be chosen; all of them without it.</param>
    public void Show(Unit unit, IReadOnlyList<BoostInfo> boards, int chosen, int awakening = 0, IReadOnlyCollection<int>? choices = null)
    {
        // Only a real purchase is worth a movement.
        var isStill = fighter != unit.id || choices != null;
        var before = isStill ? boards.Count : reached;
        (fighter, reached) = (unit.id, boards.Count);
        group.Setup(chosen - 1);
        foreach (var (i, mark) in marks.Index())
        {
            var (plan, tab) = (PlanOf(unit, boards, i + 1), group.tabButtons[i]);
            var isPassed = i + 1 < boards.Count;
            var now = FullOf(unit, plan, isPassed);
            var isBoth = now == (true, true);
            mark.Share.Content = plan == null ? "" : $"{plan.Progress(isPassed)}%";
            mark.Share.Color = Style.Color(i == chosen - 1 ? Tint.Ink : Tint.Lime);
            mark.Full.Enabled = now != default;
            mark.Full.Color = isBoth ? Style.Color(Tint.Gold) : mark.Share.Color;
            mark.Crown.Enabled = i < awakening;
            mark.Crown.Sprite = Surfaces.Icon(
                plan?.IsOpen(BoardPlan.AwakeningCore) == true ? "crown" : "crownline",
                30,
                accent: Tint.White
            );
            if (i >= before && i < boards.Count)
            {
                mark.Freed.Enabled = true;
                mark.Freed.Owner.Rect.AnchoredPosition = tab.lockSign.Owner.Rect.AnchoredPosition;
                mark.Freed.Color = Style.Color(i < awakening ? Tint.Gold : Tint.White);
                mark.Unlock.Play("open");
            }
            // A closed board has the lock in the crown's place, and no share below its number.
            if (plan == null)
                UiKit.At(mark.Crown, .5f, .5f, BesideLock, ShareHeight);
            else
                UiKit.At(mark.Crown, 0, .5f, SideOf(tab), SignHeight);
            mark.Crown.Color = Style.Color(i == chosen - 1 ? Tint.Ink : Tint.Gold);
            if (!isStill && now != complete[i] && now != default)
                mark.Moves.Play(isBoth ? "plenty_complete" : "complete");
            complete[i] = now;
            var isChoice = choices?.Contains(i + 1) != false;
            tab.IsOff |= !isChoice;
            tab.GetOrAdd<CanvasGroup>().Alpha = isChoice ? 1 : Pale;
        }
    }

    /// <summary>Whether all ordinary panels of a board are open, and all of the awakening.</summary>
    internal static (bool Panels, bool Awakening) FullOf(Unit fighter, BoardPlan? plan, bool isPassed) =>
        plan == null ? default : (HasAllPanels(plan, isPassed), HasAllOfAwakening(fighter, plan));

    /// <summary>All but the panels of the awakening. The core counts where it leads to another board.</summary>
    private static bool HasAllPanels(BoardPlan plan, bool isPassed) => plan.OpenCount == plan.PanelCount && (plan.Next == null || isPassed);

    private static bool HasAllOfAwakening(Unit fighter, BoardPlan plan) =>
        IsAwakened(fighter) && plan.Panels.All(panel => panel.boost_id < BoardPlan.AwakeningCore || plan.IsOpen(panel.boost_id));
}
