/*
 * Queues praise from opponents and shows it in a banner that slides over whatever screen is open.
 * Fetch and AddMessage only fill the list, and nothing appears until Notice starts the routine
 * Steps. Steps takes one message at a time from the end of the list, fills the banner, slides it
 * in, speaks, waits and slides it out. Of builds the banner on first use and registers it as a
 * service of the world, so that later calls share one list and one routine. ForceStop drops
 * everything that waits.
 */
using Vortan.Api;
using Vortan.Engine.Animation;
using Vortan.Game.Missions;

namespace Vortan.Game.Versus;

/// <summary>Praise from other players, one banner after the other, the latest first. It outlives the screens.</summary>
public sealed class PvpMessageNotice : UIPanel
{
    /// <summary>
    /// Seconds that a banner stands at least; a longer voice keeps it up.
    /// </summary>
    private const float BANNER_WAIT_TIME = 3,
        Width = 940,
        Height = 190;
    /// <summary>
    /// None stands for "no voice before this one" in prevVoiceAssetId.
    /// </summary>
    private const int Order = 5,
        None = -1;

    /// <summary>
    /// A message stays in here while it is shown, and leaves only after its banner has gone.
    /// </summary>
    private readonly List<BattleMessage> messageList = [];
    /// <summary>
    /// Null before the first run and after ForceStop. A finished routine counts as idle, too.
    /// </summary>
    private Routine? run;
    private int prevVoiceAssetId = None;
    private readonly PraiseVoice voice = new();

    public required Text playerName { get; init; }
    public required Text content { get; init; }
    public required FrameIcon charaImage { get; init; }
    public required ArtView goodPointImage { get; init; }
    public required Image speaker { get; init; }

    /// <summary>Messages are being shown. Those that wait while the player wants no banners hold up nothing.</summary>
    public bool IsPool => run is { IsDone: false };

    public static PvpMessageNotice Of(World world) => world.FindService<PvpMessageNotice>() ?? Make(new UiKit(world));

    /// <summary>Asks the servers for the messages that wait there.</summary>
    public static IEnumerator Fetch(World world)
    {
        // The banner is looked up or built when the answer comes, even if that brings no messages.
        // Showing them takes a call of Notice.
        yield return Server.GetBattleMessage(answer => answer.BattleMessageList.ForEach(Of(world).AddMessage));
        // The stored answer still says that messages wait.
        Player.RemoveApiRequest<RatingTopInfoRequest>();
    }

    public void AddMessage(BattleMessage message) => messageList.Add(message);

    /// <summary>For developers.</summary>
    public void Test_AddMessage() =>
        AddMessage(
            new()
            {
                EnemyPlayerName = nameof(Test_AddMessage),
                MessageId = 1,
                PraiseCategoryId = 1,
            }
        );

    /// <summary>Shows what waits, unless the player doesn't want banners.</summary>
    public void Notice()
    {
        // The setting is read only here, so switching it off lets a run that has begun finish.
        // During a run nothing needs to start, because the loop in Steps also finds messages that
        // are added later.
        if (!IsPool && Saved.common.other.isPvpMessageNotice_)
            run = Run(Steps());
    }

    public void ForceStop()
    {
        StopAll();
        voice.Stop();
        messageList.Clear();
        (display, prevVoiceAssetId, run) = (false, None, null);
    }

    private static GeneralRoot General => GeneralRoot.Instance;

    private IEnumerator Steps()
    {
        // Takes the last entry anew each round. With A and B waiting, B is shown first; if C
        // arrives meanwhile, the order goes on with C and then A.
        while (messageList is [.., var message])
        {
            // The service is looked up again in each frame, since a mission banner may turn up or
            // finish while this one waits.
            while (World.FindService<MissionNotice>() is { isPlaying: true })
                yield return null;
            // Its pictures load only while it is switched on.
            display = true;
            Show(message);
            PlayFadeIn();
            while (panelState != PanelState.Wait)
                yield return null;
            Speak(message.MessageId);
            // A voice of one second leaves the banner up for three, a voice of five seconds for
            // about five.
            for (var time = 0f; time < BANNER_WAIT_TIME || voice.IsPlaying; time += World.Clock.Delta)
                yield return null;
            PlayFadeOut();
            while (panelState != PanelState.Wait)
                yield return null;
            // Removed by value and not by position, because messages added during the show now
            // stand behind it.
            messageList.Remove(message);
        }
        // The next run may begin with the voice that ended this one.
        prevVoiceAssetId = None;
    }

    private void Show(BattleMessage message)
    {
        // Null if the master data have no such message. The picture is then hidden, so that the
        // one of the message before doesn't stay.
        var words = Master.message_content.GetData(message.MessageId);
        playerName.Content = Words.Of(World, Texts.Onl.PraiseFrom, message.EnemyPlayerName);
        content.Content = PvPMessageFunction.TextOf(World, message.MessageId);
        speaker.Owner.Active = PraiseVoice.Has(message.MessageId);
        charaImage.Owner.Active = words != null;
        if (words != null)
            charaImage.ShowPicture(new(PictureBundles.Signals, words.message_illust));
        var category = Master.message_category.GetData(message.PraiseCategoryId);
        goodPointImage.Owner.Active = category != null;
        if (category != null)
            goodPointImage.Replace(new(PictureBundles.Cheers, category.message_category_icon));
    }

    /// <summary>The same voice isn't heard twice in a row.</summary>
    private void Speak(int id)
    {
        // Voices 7, 7, 8, 7 are heard as 7, 8, 7. A skipped message leaves the remembered voice as
        // it is.
        var words = Master.message_content.GetData(id);
        if (words == null || !Saved.common.sound.playPvpMessageVoice_ || words.message_content_voice_asset_id == prevVoiceAssetId)
            return;
        // A message without a voice clears the memory, so the same voice may be heard again after
        // it.
        prevVoiceAssetId = PraiseVoice.Has(id) ? words.message_content_voice_asset_id : None;
        voice.Play(id);
    }

    private static PvpMessageNotice Make(UiKit ui)
    {
        var (from, words) = (ui.Label("", Style.Caption, Tint.Lime, 600), ui.Label("", Style.Cell, Tint.White, 600));
        from.Overflow = words.Overflow = Overflow.Fit;
        var (face, praise, speaker) = (ui.FrameIcon(140), ui.Art(96, 96), ui.Icon("play", 44, Tint.Lime));
        // The pictures are white. Like a sticker, the sign has the white around it.
        praise.Tone = Style.Color(Tint.Coral);
        praise.Owner.Add(new SurroundDrawOutline { effectColor = Style.Color(Tint.White), effectDistance = new(5, 2) });
        var banner = ui.Surface(
            Surfaces.Glass(),
            Width,
            Height,
            UiKit.TopLeft(face, 26, 25),
            UiKit.TopLeft(from, 190, 36),
            UiKit.TopLeft(words, 190, 92),
            UiKit.At(praise, 1, .5f, -66),
            UiKit.At(speaker, 1, 1, -140, -40)
        ).Owner;
        // Stays off until Steps has something to show.
        banner.Active = false;
        // Both slides cover 190 + 160 = 350 units. At rest the middle of the banner is 95 + 130 =
        // 225 below the upper edge, so the start and the end lie wholly above it.
        var states = ui.States(
            banner,
            ("in", Move.Slide(new(0, Height + 160), default, .3f, Eases.OutCubic)),
            ("out", Move.Slide(default, new(0, Height + 160), .2f, Eases.InCubic))
        );
        var canvas = ui.Node("praise canvas", 0, 0, UiKit.At(banner, .5f, 1, 0, -Height / 2 - 130));
        canvas.Add(new Canvas { SortingOrder = Order });
        // Hangs under the general root and not under a screen, so changing screens doesn't take it
        // away.
        canvas.SetParent(General.Owner);
        canvas.SetLayer(GeneralRoot.PanelLayer);
        var notice = canvas.Add(
            new PvpMessageNotice
            {
                panelObject = banner,
                animationContller = states,
                playerName = from,
                content = words,
                charaImage = face,
                goodPointImage = praise,
                speaker = speaker,
            }
        );
        // Without this, Of would find nothing and build another banner at each call.
        ui.World.AddService(notice);
        return notice;
    }
}
