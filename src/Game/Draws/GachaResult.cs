using Vortan.Api;
using Vortan.Game.Tutorial;
using Vortan.Net;

namespace Vortan.Game.Draws;

/// <summary>What a draw brought: one card after the other, and the way to the next draw.</summary>
public sealed class GachaResult : SceneBase
{
    private const int MostCards = 12;
    private const float Step = .13f, Gap = 24, Top = 220, Room = 1390;

    private DrawFunction.Drawn? drawn;
    private GashaInfo? next;

    public required DrawCard[] cards { get; init; }
    public required Text nameText { get; init; }
    public required ButtonExpansion closeButton { get; init; }
    public required ButtonExpansion againButton { get; init; }
    public required Text againText { get; init; }
    public required Confetti confetti { get; init; }

    private int Count => Math.Min(drawn?.rewards.Count ?? 0, MostCards);

    public void Setting(DrawFunction.Drawn drawn) => this.drawn = drawn;

    [Screen("GachaResult", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        var cards = new DrawCard[MostCards];
        for (var i = 0; i < MostCards; i++) cards[i] = DrawCard.Make(ui, .01f + Step * i);
        var (name, confetti) = (ui.Label("", Style.Caption, Tint.Mist, 1000, Align.Center), ui.Confetti(60));
        var (close, again) = (ui.Button(Texts.Com.Ok, ButtonLook.Light, 330, 112), ui.Button("", out var label, ButtonLook.Primary, 640, 112));
        close.seType = ButtonExpansion.SeType.Back;
        var page = ui.Node("page", 1080, 1920, [UiKit.TopLeft(ui.Label(Texts.Com.DrawResults, Style.Name, width: 1000, align: Align.Center), 40, 66), UiKit.TopLeft(name, 40, 150), .. cards.Select(static card => (Element)card), UiKit.At(confetti, .5f, .6f), UiKit.At(ui.Row(34, close, again), .5f, 0, 0, 130)]);
        return ui.Screen(animation => new GachaResult
        {
            sceneType = SceneType.Etc, bgmState = (int)MenuSounds.BgmState.GachaResult, animationContller = animation, cards = cards, nameText = name, closeButton = close, againButton = again, againText = label, confetti = confetti,
        }, ui.Backdrop(Surfaces.Paint("loading sky", 1080, 1920, default, 0, (p, _) => p.Night())), page);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        closeButton.onClick += () => Root.ChangeScene("GachaTop");
        againButton.onClick += () => Run(Again());
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            Fill();
            yield return FindNext();
            base.BeforeLoad(loadEvent);
        }
    }

    public override void FadeinStart()
    {
        base.FadeinStart();
        Run(Reveal());
    }

    /// <summary>The new friends want to be in the party.</summary>
    protected override IEnumerator TutorialProc()
    {
        // First the player looks at them himself.
        yield return Wait.Seconds(3.6f);
        yield return TutorialFunction.PlayNaviAndMask(5500, UIMenuMask.Navi.PositionType.Down, [.. cards.Take(Count).Select(static card => (Func<RectTransform?>)(() => card.frame.Owner.Rect))]);
        yield return TutorialFunction.OpenTutorialDialog(TutorialFunction.eTutorialCategory.GasyaCharactorRarity);
        yield return TutorialFunction.PlayNavi(5600, UIMenuMask.Navi.PositionType.Down);
        yield return new FirstTutorial(Root).Resume();
    }

    private IEnumerator Again()
    {
        if (next == null) yield break;
        var before = drawn;
        yield return DrawFunction.Draw(Root, next, Setting);
        if (drawn == before) yield break;
        Fill();
        Run(Reveal());
        yield return FindNext();
    }

    /// <summary>The same draw, if it can be made once more. Its price may be another one now.</summary>
    private IEnumerator FindNext()
    {
        next = null;
        if (drawn != null && !tutorial.tutorialFlag)
            yield return ClientRequest.Instance.GetGashaInfo(answer => next = answer.GashaInfoList.Find(info => info.GashaPackId == drawn.pack.GashaPackId && DrawFunction.IsOpen(info)));
        againButton.Owner.Active = next != null;
        if (next != null) againText.Content = DrawFunction.Offer(World, next);
    }

    private IEnumerator Reveal()
    {
        foreach (var card in cards.Take(Count)) card.animation.Play("come");
        for (var i = 0; i < Count; i++)
        {
            World.FindService<ISystemSound>()?.Play((int)(cards[i].rarity == 2 ? ButtonExpansion.SeType.DesideL : ButtonExpansion.SeType.Arrow));
            yield return Wait.Seconds(Step);
        }
        if (cards.Take(Count).Any(static card => card.rarity == 2)) confetti.Burst(strength: 1.3f);
        // The first draws belong to the guide, who tells the rest himself.
        if (tutorial.tutorialFlag) yield break;
        var awakened = Items.FighterNews.Of(UserDataRoot.Instance.ItemParameter.GetItemInsResult(ItemParameter.TAG_GASHA_REWARD)).Where(static told => told.News.IsAwakened).Select(static told => told.Fighter).ToArray();
        yield return Root.ItemGetProc(ItemParameter.TAG_GASHA_REWARD, isShown: true);
        yield return Root.ItemGetProc(ItemParameter.TAG_GASHA_OMAKE);
        yield return Root.AwakenedProc(awakened);
    }

    private void Fill()
    {
        if (drawn == null) return;
        nameText.Content = Words.Of(World, Kind.GASHA_SERIES_NAME, drawn.pack.GashaSeriesId);
        var met = drawn.known.ToHashSet();
        for (var i = 0; i < cards.Length; i++)
        {
            cards[i].Owner.Active = i < Count;
            if (i >= Count) continue;
            var item = drawn.rewards[i].Item;
            var isFighter = (ItemCategory.Type)item.CategoryId is ItemCategory.Type.SHARD or ItemCategory.Type.PLENTY_SHARD;
            cards[i].Show(item, isFighter, isFighter && met.Add(item.ItemId));
        }
        Arrange(RowsOf(Count));
    }

    /// <summary>Rows of up to four; the fewer in a row, the larger they are.</summary>
    private void Arrange(int[] rows)
    {
        static float Scale(int length) => length switch { 1 => 2, 2 => 1.38f, 3 => 1, _ => .74f };
        var (index, y) = (0, Top + (Room - rows.Sum(static row => Scale(row) * DrawCard.Height) - Gap * (rows.Length - 1)) / 2);
        foreach (var length in rows)
        {
            var scale = Scale(length);
            var (way, height) = (scale * DrawCard.Width + (length > 3 ? 14 : 18), scale * DrawCard.Height);
            for (var i = 0; i < length; i++)
            {
                var card = cards[index++].Owner;
                UiKit.At(card, .5f, 1, (i - (length - 1) / 2f) * way, -y - height / 2);
                card.Transform.LocalScale = new(scale);
            }
            y += height + Gap;
        }
    }

    private static int[] RowsOf(int count) => count switch { 0 => [], <= 3 => [count], 4 => [2, 2], 5 => [2, 3], 6 => [3, 3], 7 => [3, 4], 8 => [4, 4], 9 => [3, 3, 3], 10 => [3, 4, 3], 11 => [4, 3, 4], _ => [4, 4, 4] };
}
