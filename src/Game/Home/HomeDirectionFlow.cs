using Vortan.Assets.Holders;
using Vortan.Engine.Animation;

namespace Vortan.Game.Home;

/// <summary>
/// Introduces the fighters of a draw: each in a short fight, and then the draw itself. The fights are battles of their own; this screen waits
/// for each and goes on where it was. What a fight shows stands in another file.
/// </summary>
public sealed partial class HomeDirectionFlow : SceneBase
{
    /// <summary>A short fight of a featured fighter.</summary>
    private sealed record PreviewOrderData(
        int playerChara_id,
        int enemyChara_id,
        int stage_id,
        string bgmName,
        string previewOrderDataName,
        string characterVoiceCue
    );

    private const float CardTime = 3,
        FadeTime = .15f;
    private const int New = 1,
        Returns = 2;
    private const string None = "none";

    private battleprevieworder_master.Data? preview;
    private List<PreviewOrderData> orderList = [];
    private int orderIndex = -1;
    private bool isSkipped,
        isFilm;
    private Action? onFinishDirection;

    public required IntroducedCard card { get; init; }
    public required SceneObject creativeCanvas { get; init; }
    public required ArtView gashaCreative { get; init; }
    public required Text gashaText { get; init; }

    public required SceneObject screenTapIcon { get; init; }
    public required HomeDirectionSoundController soundController { get; init; }

    [Screen("HomeDirectionFlow", Pool = true)]
    private static SceneObject View(UiKit ui)
    {
        var card = IntroducedCard.Make(ui);
        var (picture, words) = (
            ui.Art(1000, 326, 40),
            ui.Paragraph("", 900, new TextStyle(54, 900) { Lean = .12f, Outline = 7 }, Tint.White, Align.Center)
        );
        var creative = ui.Node("creative", 1080, 560, UiKit.At(picture, .5f, 1, 0, -163), UiKit.At(words, .5f, 0, 0, 130));
        var tap = ui.Label(Texts.Hom.TapToGoOn, Style.TapOn, Tint.White, 700, Align.Center).Owner;
        var sounds = ui.Node("sounds");
        var ground = ui.Backdrop(Grounds.Radiant);
        return ui.Screen(
            animation => new HomeDirectionFlow
            {
                sceneType = SceneType.Etc,
                bgmState = (int)MenuSounds.BgmState.None,
                animationContller = animation,
                isCheckReturnTitle = false,
                card = card,
                creativeCanvas = creative,
                gashaCreative = picture,
                gashaText = words,
                screenTapIcon = tap,
                soundController = sounds.Add(new HomeDirectionSoundController()),
            },
            ground,
            UiKit.At(card, .5f, .5f, 0, 40),
            UiKit.At(creative, .5f, .5f, 0, 40),
            UiKit.At(tap, .5f, 0, 0, 250),
            sounds
        );
    }

    /// <param name="preview_id">Which introduction of the tables.</param>
    /// <param name="isFilm">The player has chosen it from the list of films, and may leave it.</param>
    public void Setting(int preview_id, Action? onFinishDirection, bool isFilm = false)
    {
        this.isFilm = isFilm;
        preview = Master.battleprevieworder_master.GetData((short)preview_id);
        orderList =
            preview == null
                ? []
                :
                [
                    .. preview.previews_player_chara_id.Select(
                        (player, i) =>
                            new PreviewOrderData(
                                player,
                                preview.previews_enemy_chara_id[i],
                                preview.previews_stage_id[i],
                                preview.previews_bgm[i],
                                preview.previews_preview_asset_name[i],
                                preview.previews_voice_name[i]
                            )
                    ),
                ];
        orderList.RemoveAll(static order => !IsValidData(order));
        (orderIndex, isSkipped, this.onFinishDirection) = (-1, false, onFinishDirection);
    }

    /// <summary>It stays black until the first fight's loading page brings the first words. After a skip there is nothing left to show.</summary>
    public override bool isNight => isSkipped || orderIndex < 0 && orderList.Count > 0;

    private static bool IsValidData(PreviewOrderData order) =>
        order is { playerChara_id: > 0, enemyChara_id: > 0, stage_id: >= 0 }
        && new[] { order.bgmName, order.previewOrderDataName, order.characterVoiceCue }.All(static name => name is not ("" or None));

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            // The card already covers the end of the fight, and stays.
            if (!isSkipped && orderList.ElementAtOrDefault(orderIndex) is { } fought)
                ShowCard(fought.playerChara_id);
            else
                Show(null);
            foreach (var order in orderList)
                soundController.AddCueSheet(order.characterVoiceCue);
            yield return soundController.LoadSound();
            base.BeforeLoad(loadEvent);
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Direction());
    }

    /// <summary>From here to the next fight, or to the end.</summary>
    private IEnumerator Direction()
    {
        // The fight may have ended while it was silent.
        General.Sounds.SetVolumes(Saved.common.sound);
        // One piece leads to the fight, through it and on from it.
        if (!isSkipped && orderList.Count > 0)
            General.Sounds.PlayFight(orderList[Math.Max(0, orderIndex)].bgmName);
        if (++orderIndex < orderList.Count && !isSkipped)
        {
            StartBattle(orderList[orderIndex]);
            yield break;
        }
        if (!isSkipped && orderList.Count > 0)
        {
            card.Play();
            yield return Wait.Seconds(CardTime);
        }
        if (!isSkipped && preview != null)
            yield return Creative(preview);
        General.Sounds.EndFight();
        soundController.UnloadSound();
        // Seen is seen, on the way home or among the films.
        if (preview != null)
        {
            var seen = Saved.eventNotice;
            seen.AddBattlePreviewOrderIds(preview.battleprevieworder_master_id);
            yield return seen.SaveProc();
        }
        if (onFinishDirection is { } finish)
            finish();
        else
            Root.Open<Home>(page => page.Setting());
    }

    private void Show(SceneObject? part)
    {
        foreach (var one in new[] { card.Owner, creativeCanvas, screenTapIcon })
            one.Active = one == part;
    }

    private void ShowCard(int fighter)
    {
        // The previous introduction has faded it out.
        card.GetOrAdd<CanvasGroup>().Alpha = 1;
        card.Setup(fighter);
        Show(card.Owner);
    }

    /// <summary>The banner of the draw in which all of them can be met, until a tap.</summary>
    private IEnumerator Creative(battleprevieworder_master.Data preview)
    {
        if (Master.gasha_pack.GetData(preview.gasha_pack_id) is not { } pack)
            yield break;
        General.Sounds.EndFight();
        var (before, group) = (card.GetOrAdd<CanvasGroup>(), creativeCanvas.GetOrAdd<CanvasGroup>());
        yield return Tween.Between(this, 1, 0, FadeTime, alpha => before.Alpha = alpha);
        group.Alpha = 0;
        Show(creativeCanvas);
        gashaCreative.Show(GashaBannerHolder.GetAsset(pack.creative_image_id));
        gashaText.Content = Words.Of(World, Kind.BPG, preview.gasha_text_id);
        yield return Tween.Between(this, 0, 1, FadeTime, alpha => group.Alpha = alpha);
        screenTapIcon.Active = true;
        yield return this.WaitForTap();
        screenTapIcon.Active = false;
        yield return Tween.Between(this, 1, 0, FadeTime, alpha => group.Alpha = alpha);
    }

    private bool HasLogo => preview?.demo_type is New or Returns;
    private Phrase LogoWords => preview?.demo_type == Returns ? Texts.Hom.FighterReturns : Texts.Hom.NewFighter;
}
