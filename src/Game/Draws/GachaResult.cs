using System.Collections;
using Vortan.Api;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Shell;
using Vortan.Game.Tutorial;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Look;
using Kind = Vortan.Data.Master.LanguageMasterData.Kind;

namespace Vortan.Game.Draws;

/// <summary>What a draw brought: one card after the other.</summary>
public sealed class GachaResult : SceneBase
{
    private const int MostCards = 12, Columns = 3;
    private const float CardWidth = 316, CardHeight = 350, Step = .09f;

    private sealed record Card(SceneObject Root, Image Picture, Image Frame, Text Name, Text Count, Widgets.AnimationContller Animation);

    private Card[] cards = [];
    private IReadOnlyList<RewardResult> rewards = [];
    private IReadOnlySet<int> known = new HashSet<int>();

    public required ButtonExpansion closeButton { get; init; }

    /// <param name="known">The fighters that were with the player before.</param>
    public void Setting(IReadOnlyList<RewardResult> rewards, IReadOnlySet<int> known) => (this.rewards, this.known) = (rewards, known);

    [Screen("GachaResult", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        GachaResult screen = null!;
        var page = ui.Node("page", 1080, 1920, UiKit.TopLeft(ui.Label(Kind.COM, 20050, Style.Name, width: 1000, align: Align.Center), 40, 90));
        var cards = new Card[MostCards];
        for (var i = 0; i < MostCards; i++)
        {
            var (picture, frame) = (ui.Node("picture", 210, 210).Add(new Image()), ui.Picture(Surfaces.RarityFrame(1, 232)));
            var (name, count) = (ui.Label("", new TextStyle(32, 800), width: CardWidth - 20, align: Align.Center), ui.Label("", Style.Caption, Tint.Lime, CardWidth, Align.Center));
            var card = ui.Node("card", CardWidth, CardHeight, UiKit.At(picture, .5f, 1, 0, -125), UiKit.At(frame, .5f, 1, 0, -125), UiKit.At(name, .5f, 0, 0, 70), UiKit.At(count, .5f, 0, 0, 32));
            UiKit.TopLeft(card, 48 + i % Columns * (CardWidth + 18), 230 + i / Columns * (CardHeight + 10));
            card.SetParent(page, keepWorld: false);
            var wait = Move.Fade(0, 0, Step * i + .01f);
            cards[i] = new Card(card, picture, frame, name, count, ui.States(card, ("come", wait.Then(Move.Fade(0, 1, .2f).With(Move.Scale(.6f, 1, .26f, Eases.OutBack))))));
        }
        var close = ui.Button(ui.Of(Kind.COM, 20051), width: 620, height: 112);
        UiKit.At(close, .5f, 0, 0, 130).Owner.SetParent(page, keepWorld: false);
        close.onClick += () => screen.Close();
        return ui.Screen(animation => screen = new GachaResult { sceneType = SceneType.Etc, bgmState = (int)MenuSounds.BgmState.GachaResult, animationContller = animation, cards = cards, closeButton = close },
            ui.Backdrop(Surfaces.Paint("loading sky", 1080, 1920, default, 0, (p, _) => p.Night())), page);
    }

    public override void SetUpScene()
    {
        base.SetUpScene();
        Fill();
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Fill();
        base.BeforeLoad(loadEvent);
    }

    public override void FadeinStart()
    {
        base.FadeinStart();
        foreach (var card in cards.Take(rewards.Count)) card.Animation.Play("come");
    }

    /// <summary>The new friends want to be in the party.</summary>
    protected override IEnumerator TutorialProc()
    {
        // First the player looks at them himself.
        yield return Wait.Seconds(2.6f);
        yield return TutorialFunction.PlayNaviAndMask(5500, UIMenuMask.Navi.PositionType.Down, [.. cards.Take(rewards.Count).Select(static card => (Func<RectTransform?>)(() => card.Picture.Owner.Rect))]);
        yield return TutorialFunction.OpenTutorialDialog(TutorialFunction.eTutorialCategory.GasyaCharactorRarity);
        yield return TutorialFunction.PlayNavi(5600, UIMenuMask.Navi.PositionType.Down);
        yield return new FirstTutorial(Root).Resume();
    }

    private void Close() => Root.ChangeScene("GachaTop");

    private void Fill()
    {
        var (items, master) = (UserDataRoot.Instance.ItemParameter, DataBaseRoot.Original);
        var met = known.ToHashSet();
        for (var i = 0; i < cards.Length; i++)
        {
            cards[i].Root.Active = i < rewards.Count;
            if (i >= rewards.Count) continue;
            var (item, card) = (rewards[i].Item, cards[i]);
            var isFighter = (ItemCategory.Type)item.CategoryId is ItemCategory.Type.SHARD or ItemCategory.Type.PLENTY_SHARD;
            card.Name.Content = isFighter ? Words.Of(World, Kind.CHARACTER_NAME, item.ItemId) : items.GetItemName((ItemCategory.Type)item.CategoryId, item.ItemId);
            card.Count.Content = isFighter ? met.Add(item.ItemId) ? Words.Of(World, Kind.HOM, 130) : Words.Of(World, Kind.COM, 20052, item.ItemCount) : $"×{Numbers.Grouped(item.ItemCount)}";
            card.Picture.Sprite = this.Picture(isFighter ? PictureBundles.Face(item.ItemId) : PictureBundles.Icon((ItemCategory.Type)item.CategoryId, item.ItemId), Fill);
            card.Picture.Enabled = card.Picture.Sprite != null;
            card.Frame.Sprite = Surfaces.RarityFrame(isFighter ? master.character_property_master.GetData(item.ItemId)?.character_rarity ?? 0 : 0, 232);
        }
    }
}
