using Vortan.Assets.Holders;
using Vortan.Engine.Input;

namespace Vortan.Game.StartUp;

/// <summary>Somebody to look at and something to read while the player waits.</summary>
public sealed class LoadingCompany : Component
{
    private const float TipSeconds = 6,
        FadeSeconds = .25f;

    /// <summary>Whom the tips are for.</summary>
    public const int GeneralTips = 0,
        DownloadTips = 2;

    public required ArtView character { get; init; }
    public required Text tip { get; init; }
    public required CanvasGroup tipGroup { get; init; }
    public int targetTipsType { get; init; }

    public static LoadingCompany Make(UiKit ui, int tipsType = GeneralTips)
    {
        var character = ui.Art(780, 1084);
        var tip = ui.Label("", new TextStyle(36, 700) { Shadow = new(0, 3) }, width: 880, align: Align.Center, height: 120);
        tip.Overflow = Overflow.Wrap;
        var words = ui.Node("tip", 900, 180, UiKit.At(ui.Heading(Texts.Com.Tip, 900), .5f, 1, 0, -20), UiKit.At(tip, .5f, 0, 0, 60));
        return ui.Node("company", 1080, 1400, UiKit.At(character, .5f, 0, 0, 800), UiKit.At(words, .5f, 0, 0, 110))
            .Add(
                new LoadingCompany
                {
                    character = character,
                    tip = tip,
                    tipGroup = words.Add(new CanvasGroup()),
                    targetTipsType = tipsType,
                }
            );
    }

    protected override void OnStart()
    {
        var master = DataBaseRoot.Original;
        if (master.loading_character.GetData(AssetHolderRoot.Instance.commonHolder.GetLoadingCharacterId()) is { } chosen)
            character.Show(PictureBundles.Large(chosen.chara_asset_name));
        Run(Tell());

        IEnumerator Tell()
        {
            while (
                master.tips_master.data.FindAll(row => row.type == targetTipsType && TimeFunction.IsNow(row.begin_date, row.end_date))
                    is { Count: > 0 } tips
            )
            {
                var row = tips[World.Random.Next(tips.Count)];
                tip.Content = Words.Of(World, Kind.TIPS, row.localize_id);
                yield return Fade(0, 1);
                // Fast readers touch the screen.
                var until = World.Clock.UnscaledTime + TipSeconds;
                yield return Wait.Until(() =>
                    World.Clock.UnscaledTime > until || InputQueue.Of(World).Touches.Any(static touch => touch.Phase == TouchPhase.Began)
                );
                yield return Fade(1, 0);
            }
            tipGroup.Alpha = 0;
        }
    }

    private IEnumerator Fade(float from, float to)
    {
        for (var time = 0f; time < FadeSeconds; time += World.Clock.Delta)
        {
            tipGroup.Alpha = float.Lerp(from, to, time / FadeSeconds);
            yield return null;
        }
        tipGroup.Alpha = to;
    }
}
