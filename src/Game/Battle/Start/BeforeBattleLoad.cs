using System.Globalization;
using Vortan.Assets.Holders;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Engine.Animation;
using Vortan.Game.Battle.Sounds;
using Vortan.Peer.Link;

namespace Vortan.Game.Battle;

/// <summary>Shows both sides while bodies and ring are loaded.</summary>
public sealed class BeforeBattleLoad : SceneBase
{
    /// <summary>Seconds between the end of loading and the battle.</summary>
    private const float SYNC_WAIT_TIME = 1;

    /// <summary>Places where the sun has set: the festival and the pier of lanterns.</summary>
    private static readonly int[] late = [3, 5];

    internal static bool IsLate(int stage) => late.Contains(stage);

    private const int NameHeight = 70,
        Step = 34,
        BarsHeight = 110,
        WindHeight = 1400;

    private BattleOrder order = null!;
    private BattleAssetLoader assets = null!;

    /// <summary>The bar below tells how far it is; nothing shall lie over those who come in.</summary>
    private IDisposable? silence;

    /// <summary>With the other player; none without a line.</summary>
    private LoadAgreement? agreement;

    public required Image sky { get; init; }
    public required SceneObject content { get; init; }
    public required SceneObject bars { get; init; }
    public required TipLine tips { get; init; }

    [Screen("BeforeBattleLoad")]
    private static SceneObject View(UiKit ui)
    {
        var content = ui.Node("sides", 1080, 1920);
        var word = ui.BigWord("VS", width: 600);
        var sail = ui.Picture(BattleLooks.Sail(isWon: true), 1120, 160);
        UiKit.At(word, .5f, .5f, -86, 6).Owner.SetParent(sail.Owner);
        var bars = ui.Node("bars", 1080, BarsHeight);
        var (tips, sky) = (TipLine.Make(ui), ui.Backdrop(Grounds.Versus));
        return ui.Screen(
            animation => new BeforeBattleLoad
            {
                sceneType = SceneType.Loading,
                animationContller = animation,
                sky = sky,
                content = content,
                bars = bars,
                tips = tips,
                isCheckReturnTitle = false,
                bgmState = (int)MenuSounds.BgmState.Skip,
            },
            sky,
            // The last things may take a moment, in which nothing else moves. It blows above the tip, which is to be read.
            UiKit.At(ui.WindStreaks("wind", 1080, WindHeight, 21, 6, 12, .5f, 2.6f), .5f, 1, 0, -WindHeight / 2),
            content,
            UiKit.At(sail, .5f, .5f, 0, 0),
            UiKit.At(tips, .5f, 0, 0, 224),
            UiKit.At(bars, .5f, 0, 0, 74)
        );
    }

    /// <summary>Everything is on its way before the page is seen.</summary>
    public override void BeforeLoad(Action loadEvent)
    {
        silence = General.UILoading.Silence();
        order = BattleStart.Next(World);
        assets = new BattleAssetLoader(World, order.Setting);
        General.Sounds.Prepare(BattleBgmPlayer.BgmOf(order.Setting));
        if (IsLate(order.Setting.stage.id))
            sky.Sprite = Grounds.VersusAtDusk;
        tips.Show(
            order.Setting.mode switch
            {
                Mode.Online => TipLine.Reader.Versus,
                Mode.Dop or Mode.DopTutorial => TipLine.Reader.Tandem,
                _ => TipLine.Reader.Battle,
            }
        );
        Show(order.Setting.enemyTeam.battleCharacters, 451, isOwn: false);
        Show([.. order.Setting.playerTeam.battleCharacters, .. order.Setting.playerSubTeam.battleCharacters], 1331, isOwn: true);
        base.BeforeLoad(loadEvent);
    }

    /// <summary>The fewer there are, the larger they stand; two who are alone face each other across the page.</summary>
    private void Show(IReadOnlyList<FighterSheet> fighters, float middle, bool isOwn)
    {
        var (count, side) = (Math.Min(fighters.Count, 3), isOwn ? -1 : 1);
        var (size, aside) = count switch
        {
            1 => (480, 220),
            2 => (430, 0),
            _ => (300, 0),
        };
        foreach (var (i, member) in fighters.Take(count).Index())
        {
            var place = i - (count - 1) / 2f;
            var x = 540 + place * (size + 36) + side * aside;
            TextId? about =
                isOwn && Guests.IsGuest(order.Setting, member.character_id) ? Texts.Btl.Guest
                : isOwn && member.clothes.IsOpposite ? Texts.Btl.AwayColours
                : null;
            // The tip begins below.
            var y = middle + side * place * Step - (isOwn && count == 1 ? 10 : 0);
            Run(Enter(assets, BattleCast.KeyOf(member), size, x, y, isOwn, about));
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            using var silent = silence;
            using var slow = General.HoldLowRate();
            yield return Load();
            if (IsOtherLost)
            {
                yield return LeaveLost();
                yield break;
            }
            // The scene is still to be built, so a full bar would be wrong. The general sign for waiting takes over.
            bars.Active = false;
            yield return null;
            Root.Open<BattleScene>();
        }
    }

    public override void FadeoutStart()
    {
        tips.Enabled = false;
        base.FadeoutStart();
    }

    public override void Dispose()
    {
        silence?.Dispose();
        base.Dispose();
    }

    /// <summary>Two players see how far both are, and go into the ring together. An opponent without a line takes some seconds, too.</summary>
    private IEnumerator Load()
    {
        var setting = order.Setting;
        var other = setting.mode switch
        {
            Mode.Online => setting.enemyTeam,
            Mode.Dop => setting.playerSubTeam,
            _ => null,
        };
        var isOnline = setting.mode == Mode.Online;
        var own = other == null ? AddBar("", 620, 0) : AddBar(setting.playerTeam.name, 440, -250);
        var who = Words.Of(World, isOnline ? Texts.Btl.Opponent : Texts.Btl.Partner);
        (Image, Text)? others =
            other == null ? null : AddBar($"{Style.Colored(who, isOnline ? Tint.Coral : Tint.LimeHigh)}  {other.name}", 440, 250, isOnline);
        agreement = order.Link == null ? null : Owner.Add(new LoadAgreement());
        var (ready, dummyProgress) = (0f, 0f);
        var dummySeconds = 2 + 3 * World.Random.NextSingle();
        while (!IsOtherLost && ready < SYNC_WAIT_TIME)
        {
            var delta = World.Clock.Delta;
            dummyProgress = Math.Min(1, dummyProgress + delta / dummySeconds);
            Show(own, assets.Progress);
            if (others is { } bar)
                Show(bar, agreement?.OtherProgress ?? dummyProgress);
            var isReady = assets.IsDone && isSceneEnable;
            agreement?.Advance(delta, assets.Progress, isReady);
            if (isReady && (agreement?.IsMet ?? (others == null || dummyProgress >= 1)))
                ready += delta;
            yield return null;
        }

        void Show((Image Fill, Text Words) bar, float progress)
        {
            // What is loaded may ask for more, which lowers the progress. The bar never runs back.
            bar.Fill.FillAmount = progress >= 1 ? 1 : bar.Fill.FillAmount + Math.Max(0, progress - bar.Fill.FillAmount) * .2f;
            bar.Words.Content =
                other == null
                    ? bar.Fill.FillAmount.ToString("0.0%", CultureInfo.InvariantCulture)
                    : Words.Of(World, progress >= 1 ? Texts.Onl.Ready : Texts.Onl.Loading);
        }
    }

    /// <summary>The opponent no longer loads, though this side is ready.</summary>
    private bool HasOtherStopped => agreement is { HasOtherStopped: true } && assets.IsDone;

    private bool IsOtherLost => order.Link is { IsConnected: false } || HasOtherStopped;

    /// <summary>The battle doesn't take place.</summary>
    private IEnumerator LeaveLost()
    {
        yield return PeerNetworkManager.Instance.CauseCheck;
        var isLocalCause = !order.Link!.IsConnected && PeerNetworkManager.Instance.DefaultLocalCause;
        order.IsFought = true;
        // The match ends its line itself, so nothing may be lost to it while the player reads.
        var next = order.OnLost?.Invoke(isLocalCause, HasOtherStopped) ?? order.Next ?? BackSceneInfo.Home;
        yield return Root.Notice(OnlineBattle.LossOf(order.Setting.mode.IsDopMode(), isLocalCause));
        AssetHolderRoot.Instance.StopLoadRoutine();
        BattleAssetLoader.Release();
        Root.Go(next);
    }

    private (Image Bar, Text Progress) AddBar(string name, int width, float x, bool isOpponent = false)
    {
        var (bar, fill, lost) = Root.Ui.Gauge(width, 30, isOpponent ? (0xFF9AA8, Tint.Coral) : (Tint.LimeHigh, Tint.Lime), 0);
        lost.Enabled = false;
        UiKit.At(bar, .5f, .5f, x).SetParent(bars);
        var label = Root.Ui.Label(name, new TextStyle(28, 800) { Outline = 4 }, width: width, align: Align.Center);
        UiKit.At(label, .5f, .5f, x, 38).Owner.SetParent(bars);
        var progress = Root.Ui.Label("", new TextStyle(24, 800) { Outline = 4 }, width: width, align: Align.Center);
        UiKit.At(progress, .5f, .5f, x).Owner.SetParent(bars);
        return (fill, progress);
    }

    /// <summary>Each fighter appears as soon as it is loaded.</summary>
    /// <param name="about">What is special about the fighter in this battle.</param>
    private IEnumerator Enter(BattleAssetLoader assets, CastKey fighter, int size, float x, float y, bool isOwn, TextId? about)
    {
        BattleCast? cast;
        while ((cast = BattleCast.Find(World, fighter with { Lender = 0 })) == null)
        {
            if (assets.IsDone)
                yield break;
            yield return null;
        }
        var ui = Root.Ui;
        var portrait = ui.Picture(BattleLooks.Portrait(cast, size), size, size);
        var name = ui.Label(cast.Name, new TextStyle(36 + size * .04f, 900) { Lean = .2f, Outline = 6 }, width: size, align: Align.Center);
        var card = ui.Node(cast.Name, size, size + NameHeight);
        card.Add(new CanvasGroup { Alpha = 0 });
        UiKit.TopLeft(portrait, 0, 0).SetParent(card);
        UiKit.TopLeft(name, 0, size + 8).SetParent(card);
        if (about is { } words)
            UiKit.At(ui.Tag(words, (Tint.LimeHigh, Tint.Lime), height: 48), .5f, 1).Owner.SetParent(card);
        UiKit.TopLeft(card, x - size / 2f, y - (size + NameHeight) / 2f).SetParent(content);
        var animator = card.Add(new Animator());
        animator.AddState("in", Move.Fade(0, 1, .2f).With(Move.Slide(new(isOwn ? -260 : 260, 0), default, .32f, Eases.OutBack)));
        animator.Play("in");
    }
}
