/*
 * Stages full-size fighters for cut-scenes and plays numbered actions on them. CreateModel waits
 * for a figure and the shared action document, joins them in an engine with a Performer as its
 * driver, and files the result by production id; Play, Stop and OnUpdate work from that dictionary
 * and pass over ids it doesn't hold. The performers turn the document's camera and sound keys into
 * Films calls and sounds, and share the model's filmed field so that one fighter at a time holds
 * the camera. SceneGhost follows the model's Ghost each frame and draws that body once more
 * through a second camera and a filter.
 */
using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;
using Vortan.Battle.Actions;
using Vortan.Battle.Models;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;
using Vortan.Game.Battle.Sounds;
using Vortan.Scenario.Data;
using Keys = Vortan.Battle.Actions.Keys;

namespace Vortan.Game.Scenario;

/// <summary>Fighters shown in full size, by the number of their production. They play the scenes' action document.</summary>
public sealed class StoryDemoCharacterModel : Component
{
    private sealed record ProductionObjectData(
        KelvoEngine Engine,
        Animator Body,
        StoryDemoProductionData Data,
        Color Color,
        SoundPlayer? Sounds
    )
    {
        public bool HasGhost => GhostOf(Data);
        public SceneObject? Aura { get; set; }
        /// <summary>
        /// Stays -1 until Play starts the aura's sound, and becomes -1 again when there is no sound
        /// player.
        /// </summary>
        public int AuraSound { get; set; } = -1;
    }

    /// <summary>
    /// Filled only at the end of CreateModel and emptied only as a whole by Clear; a stopped
    /// fighter keeps its entry and is merely hidden.
    /// </summary>
    private readonly Dictionary<int, ProductionObjectData> productionDatas = [];
    /// <summary>
    /// Shared by all fighters and made with the first one. It is set whenever the dictionary has an
    /// entry, which is what lets Play and Stop use it without a check.
    /// </summary>
    private BattleEffects? effects;

    public required FigureView figure { get; init; }

    /// <summary>Gets the name of a film and its seconds while it runs, and null when it is over.</summary>
    public Action<string?, float>? Films { get; set; }

    /// <summary>Who is filmed: the first one who began something.</summary>
    private Performer? filmed;

    /// <summary>The character whose ghost flickers around the model.</summary>
    public Animator? Ghost => productionDatas.Values.FirstOrDefault(static one => one is { HasGhost: true, Body.Owner.Active: true })?.Body;

    /// <summary>
    /// Needs both the flag and a level above zero: level 2 without the flag gives no ghost. Static,
    /// because CreateModel asks before there is a record.
    /// </summary>
    private static bool GhostOf(StoryDemoProductionData production) => production is { miasmaAuraLv: > 0, isMiasmaGhostUse: true };

    public bool IsSeen(int productionId) => productionDatas.GetValueOrDefault(productionId)?.Body.Owner.Active == true;

    private bool IsAnybodyPlaying => productionDatas.Values.Any(static one => one.Engine.isPlaying);

    public bool IsAnybodySeen => productionDatas.Values.Any(static one => one.Body.Owner.Active);

    /// <param name="turn">Degrees about the axes.</param>
    public IEnumerator CreateModel(int productionId, Vector3 place, Vector3 turn, SoundPlayer? sounds)
    {
        var holder = AssetHolderRoot.Instance.StoryDemoHolder;
        if (productionDatas.ContainsKey(productionId))
            yield break;
        // Ends without an entry when the scene's data or the actions aren't loaded, so later calls
        // for this id do nothing.
        if (holder.GetAssetProduction(productionId) is not { } production || holder.GetAssetActions() is not { } actions)
            yield break;
        var documents = new KelvoBinaryLoader([actions]);
        yield return figure.Add(production.characterId, place, turn.Y, Performer.Rest);
        yield return documents;
        if (documents.GetRootObject() is not { } document || figure.Animator is not { } body)
            yield break;
        // Add was told only the turn about the upright axis; this sets all three, so x and z count
        // as well.
        body.Transform.LocalRotation = Turn.Degrees(turn.X, turn.Y, turn.Z);
        // The ghost camera sees this layer alone; a body outside it would leave the ghost picture
        // empty.
        if (GhostOf(production))
            body.Owner.SetLayer(GhostLook.Layer);
        var color = FigureView.WindOf(production.characterId);
        effects ??= new BattleEffects(figure.Camera.Owner.Parent!, () => World.Clock.Delta);
        var performer = new Performer(body, effects, color, sounds, production, this);
        // Entered only when engine and body are complete, so Play can't reach a half-made fighter.
        productionDatas.Add(productionId, new(new KelvoEngine(document, performer), body, production, color, sounds));
        // Hides the new body until Play shows it.
        Stop(productionId);
    }

    public void Play(int productionId, int action)
    {
        if (!productionDatas.TryGetValue(productionId, out var production))
            return;
        production.Body.Owner.Active = true;
        // An aura that already runs is kept when another action follows without a Stop. A body
        // without this bone plays its action without an aura, and the next Play tries again.
        if (
            production is { Aura: null, Data: { isMiasmaAuraUse: true, miasmaAuraLv: > 0 and var level } }
            && production.Body.Owner.FindDeep("b_C_Pelvis") is { } hips
        )
        {
            production.Aura = effects!.Play(
                GhostLook.AuraOf(level),
                production.Color,
                hips.Transform.Position,
                production.Body.Transform.Rotation,
                hips
            );
            production.AuraSound =
                production.Sounds?.PlaySound(BattleCueSheetManager.commonCueSheetName, CharacterSoundPlayer.FormAura) ?? -1;
        }
        production.Engine.SetAction(action, 0);
        production.Engine.Play();
    }

    public bool IsPlaying(int productionId) => productionDatas.GetValueOrDefault(productionId)?.Engine.isPlaying == true;

    public void Stop(int productionId)
    {
        if (!productionDatas.TryGetValue(productionId, out var production))
            return;
        production.Engine.Stop();
        // Comes after the engine has stopped, so that this fighter no longer counts as playing.
        // While a second fighter still plays, the film is left alone here; the Stop of the last
        // one ends it, unless its performer has done so already.
        if (filmed != null && !IsAnybodyPlaying)
        {
            filmed = null;
            Films?.Invoke(null, 0);
        }
        if (production.Aura is { } aura)
            effects!.Stop(aura, isImmediate: true);
        // Lets the next Play start a fresh aura.
        production.Aura = null;
        production.Sounds?.StopSoundByPlaybackIndex(production.AuraSound);
        production.Body.Owner.Active = false;
    }

    public void Clear()
    {
        // The records hold the only indexes of these sounds, so they are stopped before the
        // dictionary is emptied.
        foreach (var production in productionDatas.Values)
            production.Sounds?.StopSoundByPlaybackIndex(production.AuraSound);
        productionDatas.Clear();
        figure.Clear();
        // Their place went with the figures.
        effects = null;
    }

    /// <summary>
    /// The engines get their time only from here, hidden fighters' engines included.
    /// </summary>
    protected override void OnUpdate()
    {
        foreach (var production in productionDatas.Values)
            production.Engine.Update(World.Clock.Delta);
    }

    /// <summary>Speaks, too, and stands at rest between movements.</summary>
    private sealed class Performer(
        Animator body,
        BattleEffects effects,
        Color color,
        SoundPlayer? sounds,
        StoryDemoProductionData production,
        StoryDemoCharacterModel model
    ) : FigureDriver(body, effects, color), IKelvoDriver
    {
        /// <summary>
        /// CreateModel starts the figure in this pose, and EndPose leads back to it after a
        /// movement.
        /// </summary>
        public const string Rest = "HomeIdle";

        /// <summary>
        /// The first performer that begins takes the camera, and only its clips are passed on. If A
        /// has begun and B begins too, filmed stays A and B's clip is dropped; so is a clip that
        /// doesn't begin anything and comes from somebody not filmed.
        /// </summary>
        public void ActivateMotionCamera(string clip, float seconds, Vector3 offset, Vector3 blend, bool begins)
        {
            if (begins)
                model.filmed ??= this;
            if (model.filmed == this)
                model.Films?.Invoke(clip, seconds);
        }

        public void DeactivateMotionCamera()
        {
            // Only the holder may end the film. Afterwards the camera is free for the next one who
            // begins.
            if (model.filmed != this)
                return;
            model.filmed = null;
            model.Films?.Invoke(null, 0);
        }

        public override void EndPose(float goesOut, PoseBlend blend) => ChangePose(Rest, 0, 1, goesOut, blend);

        public void PlaySound(Keys.Sound.CueSheetType cueSheetType, int cueId, Keys.Sound.StopTrigger stopTrigger, Keys.Sound.Filter filter)
        {
            // The sheet's name comes from the production's data; the second value marks voices,
            // which alone can get the shadow below.
            var (sheet, isVoice) = cueSheetType switch
            {
                Keys.Sound.CueSheetType.UniqueSound => (production.uniqueSoundCueSheet, false),
                Keys.Sound.CueSheetType.UniqueVoice => (production.uniqueVoiceCueSheet, true),
                Keys.Sound.CueSheetType.SpecialSound => (production.specialSoundCueSheet, false),
                Keys.Sound.CueSheetType.SpecialVoice => (production.specialVoiceCueSheet, true),
                Keys.Sound.CueSheetType.ExtraSound => (production.extraSoundCueSheet, false),
                Keys.Sound.CueSheetType.ExtraVoice => (production.extraVoiceCueSheet, true),
                _ => ("", false),
            };
            if (sheet == "" || sounds == null)
                return;
            // Set for this one call and put back after it, since the player keeps the value for
            // later sounds. A voice with miasmaType 2 gets 1, an effect sound of the same fighter
            // 0.
            sounds.Shadow = isVoice && production.miasmaType > 0 ? 1 : 0;
            sounds.PlaySound(sheet, cueId, isVoice);
            sounds.Shadow = 0;
        }
    }
}

/// <summary>The second body of a possessed fighter, which wavers in the colour of the wind.</summary>
public sealed class SceneGhost : Component
{
    /// <summary>
    /// Seconds for one full wave of size, offset and ripples.
    /// </summary>
    private const float Period = 2.4f;

    private GhostFilter filter = null!;
    private Camera own = null!;

    public required FigureView figure { get; init; }
    public required StoryDemoCharacterModel people { get; init; }

    protected override void OnStart()
    {
        // Draws the ghost layer alone into its own picture, 360 wide and in the shape of the
        // figure's rectangle: 1600 by 900 gives 360 by 202. The size is taken once, so the
        // rectangle needs its final shape, and a width other than zero, by now.
        own = new SceneObject("ghost camera", figure.Camera.Owner).Add(
            new Camera
            {
                Mask = 1u << GhostLook.Layer,
                Depth = figure.Camera.Depth - 1,
                Target = new RenderTarget("scene ghost", 360, (int)(360 * figure.Owner.Rect.Height / figure.Owner.Rect.Width)),
            }
        );
        // The base is a function and not a fixed transform, because the ghost can pass from one
        // fighter to another or be missing.
        filter = figure.Camera.Owner.Add(
            new GhostFilter
            {
                GhostCamera = own,
                BaseTransform = () => people.Ghost?.Owner.FindDeep("b_C_Pelvis")?.Transform,
                _ghostBlendType = BlendMode.SCREEN,
                _distortionTexture = GhostController.Ripples,
                _distortionUvRepeatCount = new(1, 2),
                _ghostColor = new([(0, Color.Hex(0x7FA6E0)), (1, Color.White)], [(0, .25f), (1, .8f)]),
                _luminanceRef = .2f,
            }
        );
    }

    protected override void OnUpdate()
    {
        // Swings between 0 and 1: 0 at the start, 1 after 1.2 seconds, 0 again after 2.4. The
        // scale thus goes from 1.1 to 1.24 and the offset from -4 to -12.
        var wave = .5f - .5f * MathF.Cos((float)World.Clock.Time / Period * MathF.Tau);
        filter.Enabled = own.Enabled = people.Ghost != null;
        // Copied each frame, so that the ghost keeps the size of the body when the figure's camera
        // zooms.
        own.FieldOfView = figure.Camera.FieldOfView;
        (filter._ghostScale, filter._ghostPosOffset) = (1.1f + .14f * wave, new(0, -4 - 8 * wave));
        filter._distortionIntensity = .012f + .018f * wave;
        // Runs from 0 to -2 in each period and jumps back. The jump is a whole number, so it
        // doesn't show on a texture that repeats.
        filter._distortionUvScroll = new(0, (float)(World.Clock.Time / Period % 1) * -2);
    }
}
