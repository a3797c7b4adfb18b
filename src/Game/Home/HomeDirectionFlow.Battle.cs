/*
 * Stages one fight per entry of `orderList` as a real battle and directs it from a coroutine that
 * runs on the battle's scene. `Direction` raises `orderIndex` and calls `StartBattle`; `Play` then
 * waits out the stages of the fight in turn, while the order sheet drives the fighters beside it.
 * Terminating the battle leads back to this screen, where `Direction` goes on to the next entry.
 * `orderIndex`, `isSkipped` and `isFilm` are shared with that loop, so what is set during a fight
 * decides what follows it.
 */
using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;
using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Sound;
using Vortan.Game.Battle;

namespace Vortan.Game.Home;

// The short fights follow an order sheet. The logo or the card of the fighter before covers a fight until its first finishing art, at which it
// pauses for the fighter's voice. It ends with the last hit of the sheet's last finishing art, behind the fighter's card.
public sealed partial class HomeDirectionFlow
{
    /// <summary>
    /// `CardComes` and `LongestFight` are seconds; `FramesPerSecond` turns the sheet's frame counts
    /// into seconds.
    /// </summary>
    private const float FramesPerSecond = 60,
        CardComes = .34f,
        LongestFight = 45;
    private const int TimeLimit = 999,
        Level = 1000;

    /// <summary>
    /// `orderIndex` must already point at `order`, because the loading page reads its words and
    /// fighter from it: index 2 loads behind the fighter of entry 1.
    /// </summary>
    private void StartBattle(PreviewOrderData order)
    {
        var seed = World.Random.Next(1, 1 << 30);
        var setting = BattleStart.Between([order.playerChara_id], [order.enemyChara_id], seed, order.stage_id).Setting;
        // Replaces the first fighter of both teams with one of the same fixed level.
        foreach (var (team, fighter) in new[] { (setting.playerTeam, order.playerChara_id), (setting.enemyTeam, order.enemyChara_id) })
            team.battleCharacters[0] = new CharacterMasterProxy(fighter, Level, 0, 0).ToSheet();
        (setting.mode, setting.hasIntroAction, setting.bgmCueSheetName) = (Mode.BattlePreview, false, order.bgmName);
        (setting.spec.modeParam, setting.spec.timeLimit, setting.spec.battlePreviewOrderDataName) = (
            1,
            TimeLimit,
            order.previewOrderDataName
        );
        BattleStart.Run(
            new BattleOrder(setting)
            {
                Next = BackSceneInfo.To<HomeDirectionFlow>(),
                LoadingTag = "BeforePreviewLoad",
                // The first fight loads behind the logo, the others behind the card of the fighter before.
                LoadingWords = orderIndex == 0 && HasLogo ? LogoWords.Now(World) : "",
                LoadingFighter = orderIndex == 0 ? null : orderList[orderIndex - 1].playerChara_id,
                OnBegin = scene => scene.Run(Play(scene, order)),
            }
        );
    }

    private IEnumerator Play(BattleScene scene, PreviewOrderData order)
    {
        // `Ring` and its session appear only some time after the scene begins, and the next lines
        // use them unchecked.
        yield return Wait.Until(() => scene.Ring is { Session: not null });
        var (battle, isLast) = (scene.Ring!.Battle, false);
        Text? own = null;
        if (isFilm)
        {
            var skip = UiKit.At(Root.Ui.Button(Texts.Hom.Skip, ButtonLook.Night, 240, 92), 1, 1, -160, -110);
            skip.Owner.SetParent(scene.content);
            skip.onClick += () =>
            {
                // Set before the battle ends, since `Direction` reads it on return and would
                // otherwise start the next fight.
                isSkipped = true;
                battle.Terminate(Result.Undecided);
            };
        }
        scene.Hud.Hands.IsOff = true;
        // However it goes, the player is not kept here.
        scene.Run(EndLater(battle));
        if (AssetHolderRoot.Instance.battleHolder.GetPreviewOrderAsset(order.previewOrderDataName) is not { } sheet)
        {
            // Without a sheet only this fight is dropped: `isSkipped` stays false, so the next
            // entry still gets its turn.
            battle.Terminate(Result.Undecided);
            yield break;
        }
        // With finishing arts at entries 2 and 5 of a sheet, this is 5. With none it is -1,
        // `isLast` never becomes true, and the closing card is not reached.
        var last = Array.FindLastIndex(sheet.orderSheet, static one => BattlePreviewOrderData.IsFinishing(one.action));
        scene.Run(new OrderedPreview(scene.Ring, sheet) { onInvokeOrder = Follow, PlayIntroVoice = scene.PlayIntroVoice }.Play());

        yield return Wait.Until(() => battle.currentFlowRole == FlowRole.Round);
        // Shows the first entry's words as the round begins, so the sheet needs at least one
        // entry.
        Say(0);

        void Follow(int index)
        {
            // Stays true once set, so entries after the last finishing art don't undo it.
            isLast |= index == last;
            scene.Hud.IsShown = sheet.hudVisible;
            Say(index);
        }

        void Say(int index)
        {
            // A negative number leaves the previous words standing.
            if (sheet.orderSheet[index].words is >= 0 and var words)
                (own ??= OwnWords(scene)).Content = Words.Of(World, Kind.TRL, words);
        }

        var cover = Cover(scene);
        // Effects and voices would give away a fight that is still covered. An uncovered one keeps
        // its sound.
        if (cover != null)
            SetSilent("M_SE", "M_VOICE");
        yield return Wait.Until(() => IsGreat(battle));
        yield return Speak(scene, battle, order);
        yield return Flash(scene, () => cover?.Destroy());
        var fighter = battle.playerTeam.activeChara;
        // If the sheet has a single finishing art, the one that ended the wait above also
        // satisfies this one. `isLast` keeps an earlier art from counting as the final one.
        yield return Wait.Until(() => isLast && IsGreat(battle) && HitResult.HasHitBoxProcess(fighter.hitResult));
        // An art that misses may never process a last hit, so the end of its hit boxes counts too.
        // Projectiles and hits still under way are waited for in both cases.
        yield return Wait.Until(() =>
            (fighter.isProcessedLastHit || !HitResult.HasHitBoxProcess(fighter.hitResult))
            && battle.field is { IsProjectileInProgress: false, IsHitInProgress: false }
        );
        // 30 frames make half a second; a negative count means no wait.
        yield return Wait.Seconds(Math.Max(0, sheet.waitFrameTheLastHitAfter) / FramesPerSecond);
        var card = Card(scene, order.playerChara_id);
        card.PlaySound();
        var group = card.Owner.Add(new CanvasGroup());
        yield return Tween.Run(
            scene,
            CardComes,
            share =>
            {
                group.Alpha = share;
                card.Transform.LocalScale = new Vector3(new Vector2(float.Lerp(1.5f, 1, share)), 1);
            },
            Eases.OutCubic
        );
        // Only after the card is fully opaque, because this screen shows the same card when it
        // returns.
        battle.Terminate(Result.Undecided);
    }

    /// <summary>The fight stands still while the fighter speaks. Until then only its music is heard, which then starts again.</summary>
    private IEnumerator Speak(BattleScene scene, BattleManager battle, PreviewOrderData order)
    {
        battle.SetPause(true, PauseFlag.All, PauseOwner.Battle);
        General.Sounds.EndFight();
        yield return Wait.Seconds(1);
        General.Sounds.SetVolumes(Saved.common.sound);
        // `SetVolumes` brings back every category, so the effects must be silenced again after it;
        // only the voice is to be heard over the standing fight.
        SetSilent("M_SE");
        // Players of this screen stand still during the fight, and would never notice the end of the line.
        var voice = Root.Ui.Node("voice").Add(new SoundPlayer());
        voice.Owner.SetParent(scene.content);
        voice.PlaySound(order.characterVoiceCue, 0, isVoice: true);
        yield return Wait.Until(() => !voice.IsPlayingAnything());
        General.Sounds.PlayFight(order.bgmName);
        // Ends the silence of the effects before the fight moves again.
        General.Sounds.SetVolumes(Saved.common.sound);
        battle.SetPause(false, PauseFlag.All, PauseOwner.Battle);
    }

    /// <summary>
    /// The silence lasts until the next `SetVolumes`, even past the end of the fight, which is why
    /// `Direction` begins with that call. Without a mixer nothing happens.
    /// </summary>
    private void SetSilent(params ReadOnlySpan<string> categories)
    {
        if (World.FindService<ISoundMixer>() is not { } mixer)
            return;
        foreach (var category in categories)
            mixer.SetCategoryVolume(category, 0);
    }

    /// <summary>Over the first fight the logo, over the others the card of the fighter before.</summary>
    private SceneObject? Cover(BattleScene scene)
    {
        if (orderIndex > 0)
        {
            var card = Card(scene, orderList[orderIndex - 1].playerChara_id);
            card.Breathe();
            return card.Owner;
        }
        // A first fight whose `demo_type` is neither `New` nor `Returns` has no cover and is seen
        // from its start.
        if (!HasLogo)
            return null;
        var logo = UiKit.At(Root.Ui.BigWord(LogoWords, UiKit.WordLook.Prism, 1000), .5f, 1, 0, -210).Owner;
        logo.SetParent(scene.content);
        return logo;
    }

    /// <summary>
    /// Makes a new card inside the battle's scene, apart from the `card` that belongs to this
    /// screen.
    /// </summary>
    private IntroducedCard Card(BattleScene scene, int fighter)
    {
        var card = UiKit.At(IntroducedCard.Make(Root.Ui), .5f, .5f, 0, 40);
        card.Setup(fighter);
        card.Owner.SetParent(scene.content);
        return card;
    }

    /// <summary>
    /// Runs `atBrightest` while the white is still opaque, so that the cover vanishes unseen, and
    /// then fades the white out.
    /// </summary>
    private IEnumerator Flash(BattleScene scene, Action atBrightest)
    {
        const float Length = .3f;
        var light = Root.Ui.Node("flash").Add(new Image { Color = Color.White });
        light.Owner.Rect.Stretch();
        light.Owner.SetParent(scene.content);
        atBrightest();
        yield return Tween.Between(scene, 1, 0, Length, alpha => light.Alpha = alpha);
        light.Owner.Destroy();
    }

    /// <summary>The fighter's words at the foot of the picture.</summary>
    private Text OwnWords(BattleScene scene)
    {
        const float Foot = 250;
        var words = Root.Ui.Paragraph("", 960, new TextStyle(52, 900) { Lean = .12f, Outline = 8 }, Tint.White, Align.Center);
        UiKit.At(words, .5f, 0, 0, Foot).Owner.SetParent(scene.content);
        return words;
    }

    /// <summary>
    /// Runs beside `Play` and ends a fight whose awaited moments never come. It leaves `isSkipped`
    /// alone, so the introduction continues with the next entry.
    /// </summary>
    private static IEnumerator EndLater(BattleManager battle)
    {
        yield return Wait.Seconds(LongestFight);
        battle.Terminate(Result.Undecided);
    }

    /// <summary>
    /// One of the three conditions is enough, and only the player's team counts: the opponent's
    /// arts neither lift the cover nor end the fight.
    /// </summary>
    private static bool IsGreat(BattleManager battle) =>
        battle.playerTeam.status.currentConditionFlag is var flags
        && (flags.Has(Condition.ArtsSpecial) || flags.Has(Condition.ArtsExtra) || flags.Has(Condition.ArtsUltimate));
}
