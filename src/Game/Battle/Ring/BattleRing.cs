using Vortan.Assets.Holders;
using Vortan.Battle;
using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Models;
using Vortan.Battle.Record;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle;

/// <summary>The ring with all fighters. It steps the battle and moves bodies, shots and effects along.</summary>
public sealed class BattleRing : Component, IActorPresentation
{
    internal const int GuardSound = 6;

    private const float SparksGoOn = .7f;

    /// <summary>Metres from a head within which a flash would cover it, and so far it goes behind.</summary>
    private const float NearFace = .45f,
        BehindFace = .5f;

    /// <summary>Metres from the chest to the point that great arts hit.</summary>
    internal const float BelowFace = .36f;

    /// <summary>Half an hour of fighting in all.</summary>
    private const int TicksCaughtUpInFrame = 600,
        MostCaughtUp = 180;

    private readonly List<FighterView> fighters = [];
    private readonly List<(PartnerCharacter Partner, GuestBody Body)> partners = [];
    private readonly IReadOnlyDictionary<CastKey, BattleCast> people;
    private readonly BattleField bodies;
    private Spectators? spectators;
    private Foreground foreground = null!;
    private SceneObject place = null!;
    private SceneObject? air;
    private int worlds;

    /// <param name="people">All fighters, in each of their forms.</param>
    public BattleRing(IReadOnlyDictionary<CastKey, BattleCast> people, IBattlePresentation presentation, StageModel stage)
    {
        (this.people, Presentation, StageModel) = (people, presentation, stage);
        bodies = new BattleField(sheet => this.people[BattleCast.KeyOf(sheet)].Data, this);
    }

    public IBattlePresentation Presentation { get; }
    public StageModel StageModel { get; }
    public required BattleSetting Setting { get; init; }
    public required BattleContent Content { get; init; }
    public IBattleLink? Link { get; init; }
    public BattleRecorder? Recorder { get; init; }

    public BattleSession Session { get; private set; } = null!;
    public BattleManager Battle => Session.Manager;
    public KelvoCamera Camera { get; private set; } = null!;

    /// <summary>Only in battles in which a fighter can get up again.</summary>
    public GhostController? Ghost { get; private set; }
    public BattleEffects Effects { get; private set; } = null!;
    public BattleHudSoundPlayer HudSounds { get; private set; } = null!;

    /// <summary>A story scene plays in the ring. Its speakers would stand beside their own bodies.</summary>
    public bool IsLeftToStory { get; set; }

    /// <inheritdoc cref="Variety"/>
    internal Variety Variety { get; private set; } = null!;

    /// <summary>How far the place has taken on the dark colour, 0 to 1.</summary>
    public float Darkness { get; set; }
    public Color DarkColor { get; set; } = Color.White;

    /// <summary>The fight's own time in this frame: nothing while it rests, little in slow motion.</summary>
    public float Delta { get; private set; }

    /// <summary>The same for one team, which an action may slow down or stop alone.</summary>
    public float TimeOf(TeamManager team) => World.Clock.Delta * team.deltaTime / BattleManager.TickTime;

    public FighterView? Player => Session == null ? null : ViewOf(Battle.playerTeam);

    public FighterView? Enemy => Session == null ? null : ViewOf(Battle.enemyTeam);

    /// <summary>A great art has the picture for itself.</summary>
    public bool IsShow => Camera.isMotionCameraEnabled && Darkness > .05f;

    /// <summary>What the actions of those in the ring leave of the display.</summary>
    public VisibleKind HudWish
    {
        get
        {
            var wish = VisibleKind.Show;
            foreach (var fighter in fighters)
                if (fighter.Chara.isActiveChara && fighter.HudWish > wish)
                    wish = fighter.HudWish;
            return wish;
        }
    }

    public event Action<FighterView, FighterView, DamageReactionType, bool>? Hit;

    /// <summary>All visible fighters.</summary>
    public IEnumerable<FighterView> Seen => fighters.Where(static fighter => fighter.Body.Active);

    public FighterView? ViewOf(TeamManager team) => ViewOf(team.activeChara);

    public FighterView? ViewOf(IBattleCharacter chara) => fighters.Find(f => f.Chara == chara);

    /// <summary>Whether the fighter is shown during another fighter's close-up; null without a close-up.</summary>
    public bool? IsSeenBesideCloseUps(CharacterBase chara)
    {
        if (Camera.Fallen?.Chara.GetTargetChara() == chara)
            return false;
        var isLeftOut = false;
        foreach (var fighter in fighters)
            if (fighter.Chara.kelvoEngine.Hides(chara))
            {
                if (Camera.IsFilmOf(fighter))
                    return false;
                isLeftOut = true;
            }
        return isLeftOut ? true : null;
    }

    public IKelvoDriver CreateDriver(CharacterBase chara)
    {
        var view = new FighterView(this, chara, people[BattleCast.KeyOf(chara.charaMaster)]);
        fighters.Add(view);
        return view.Driver;
    }

    public IKelvoDriver CreateDriver(PartnerCharacter partner)
    {
        var (bodies, id) = (AssetHolderRoot.Instance.characterModelHolder, partner.data.characterId);
        if (bodies.GetModel(id) is not { } model || bodies.GetMotions(id) is not { } motions)
            return new NoDriver();
        var figure = new ModelOrderData(ModelOrderData.FormOf(model) with { initializers = partner.data.initializers });
        var body = new GuestBody(Owner, "partner", figure, motions.Clips, Effects, ViewOf(partner.leader)!.Color, partner.teamManager)
        {
            DeltaTime = () => TimeOf(partner.teamManager),
            Sounds = Owner.Add(
                new CharacterSoundPlayer(
                    partner.leader.field.battle,
                    new(new(), [])
                    {
                        uniqueSoundCueSheetName = partner.data.uniqueSoundCueSheet,
                        uniqueVoiceCueSheetName = partner.data.uniqueVoiceCueSheet,
                    }
                )
            ),
        };
        body.Build();
        partners.Add((partner, body));
        return body;
    }

    public void OnHit(
        CharacterBase attacker,
        CharacterBase target,
        DamageReactionType type,
        in HitReaction reaction,
        bool isLastHitInAction
    )
    {
        if (ViewOf(attacker) is not { } by || ViewOf(target) is not { } struck)
            return;
        var isHeavy = reaction.effect == "Hit_Heavy" || (isLastHitInAction && reaction.effect == "Hit_Energy");
        var place = Vector3.Lerp(target.chest, attacker.chest, .14f) + new Vector3(Spread(), Spread(), 0);
        // Great arts strike again and again, and are filmed from near: the face stays free.
        if (reaction.effect == "Hit_Energy")
            place.Y -= BelowFace;
        var effect = type == DamageReactionType.AutoGuard ? "Guard_Hit" : reaction.effect;
        void Flash(Vector3? met)
        {
            if (
                effect != ""
                && Effects.Play(effect, by.Color, BesideFace(met ?? place), target.rotation, owner: attacker.teamManager) is { } burst
            )
                foreach (var star in burst.AllInChildren<HitBurst>())
                    (star.Direction, star.Seed) = (
                        Vector3.Normalize(target.chest - attacker.chest + new Vector3(0, .01f, 0)),
                        World.Random.Next(1000)
                    );
        }

        if (type == DamageReactionType.Armor)
            Effects.Play("Armor_Hit", by.Color, place, target.rotation, struck.Body, attacker.teamManager);
        by.Strike(Flash);
        if (isHeavy && type != DamageReactionType.AutoGuard)
        {
            foreach (var view in (ReadOnlySpan<FighterView>)[by, struck])
                view.FeelBlast(Vector3.Lerp(attacker.position, target.position, .5f) - Vector3.UnitY * .3f);
        }
        if (isHeavy && type != DamageReactionType.AutoGuard)
            spectators?.Flinch();
        else
            spectators?.Cheer(type == DamageReactionType.AutoGuard ? .35f : .55f);
        Hit?.Invoke(by, struck, type, isLastHitInAction);

        // A flash at the head is drawn around it, so that the face stays visible.
        Vector3 BesideFace(Vector3 at) =>
            Vector3.Distance(at, target.GetNodePosition(CharacterNode.Id.b_C_Head)) < NearFace
                ? at + Camera.Transform.Forward * BehindFace
                : at;
        float Spread() => (World.Random.NextSingle() - .5f) * .3f;
    }

    public void OnArmorBroken(CharacterBase chara) =>
        Effects.Play("Armor_Break", Color.White, chara.chest, chara.rotation, ViewOf(chara)?.Body);

    public void OnGuarded(CharacterBase attacker, CharacterBase target)
    {
        Effects.Play("Guard_Hit", Color.White, target.chest + Vector3.Transform(new(0, 0, .45f), target.rotation), target.rotation);
        ViewOf(target)?.Sounds.PlayCommonSound(GuardSound);
    }

    public void OnMove(CharacterBase chara, bool isMoving, bool isStopHeard) => ViewOf(chara)?.Sounds.PlayMove(isMoving, isStopHeard);

    public void OnFired(Projectile projectile)
    {
        if (ViewOf(projectile.owner) is { } by)
            Effects.Fly(new ShotView(projectile, by, Effects) { Clock = () => Delta });
    }

    public void OnCounterbalanced(Projectile projectile)
    {
        if (HitReaction.OfLast(projectile.config).effect is { Length: > 0 } effect && ViewOf(projectile.owner) is { } by)
            Effects.Play(effect, by.Color, projectile.position, projectile.owner.rotation, owner: projectile.owner.teamManager);
    }

    public void PlayCommonSound(CharacterBase chara, int cueId) => ViewOf(chara)?.Sounds.PlayCommonSound(cueId);

    public void PlayVoice(CharacterBase chara, int cueId) => ViewOf(chara)?.Sounds.PlayUniqueVoice(cueId);

    public System.Action PlayAside(CharacterBase chara, int cueId)
    {
        if (ViewOf(chara)?.Sounds is not { } sounds)
            return static () => { };
        var playing = sounds.PlayUniqueVoice(cueId, isVoice: false);
        return () => sounds.StopSoundByPlaybackIndex(playing);
    }

    public void PlayLine(CharacterBase chara, string cueSheetName, int cueId) => ViewOf(chara)?.Sounds.PlaySound(cueSheetName, cueId);

    /// <summary>An art has its own sky and its own ground: the place is not to be seen until they go.</summary>
    internal void SetOtherWorld(bool isThere)
    {
        worlds += isThere ? 1 : -1;
        place.Get<MeshRenderer>()!.Enabled = worlds == 0;
        foreach (var piece in place.Children)
            piece.Active = worlds == 0;
        if (air?.Get<ParticleSystem>() is { } particles)
            particles.Enabled = worlds == 0;
    }

    /// <inheritdoc cref="Foreground.Clear"/>
    public void ClearView(Transform camera, float metres) => foreground.Clear(camera, metres);

    /// <summary>
    /// For effects that belong to no team. While cards are chosen it counts for all: the fighters stand still in the air, and sparks that
    /// did so too would hide them.
    /// </summary>
    private float SharedTime() =>
        IsLeftToStory ? World.Clock.Delta
        : Battle.comboModeManager.isInput ? World.Clock.Delta * SparksGoOn
        : Delta;

    protected override void OnCreate()
    {
        Variety = Variety.Of(World);
        place = StageModel.Build(Owner);
        place.Transform.LocalRotation = Turn.Degrees(0, Setting.stage.Turn, 0);
        spectators = place.Get<Spectators>();
        foreground = place.Get<Foreground>()!;
        Effects = new BattleEffects(
            Owner,
            SharedTime,
            () => Battle.IsPaused(PauseFlag.Logic) && !IsLeftToStory ? 0 : World.Clock.Delta,
            team => IsLeftToStory || Battle.comboModeManager.isInput ? SharedTime() : TimeOf(team)
        );
        Session = BattleSession.Create(Setting, Content, bodies, presentation: Presentation, link: Link, recorder: Recorder);
        place.Add(new Background(this));
        Camera = new SceneObject("battle camera", Owner).Add(
            new KelvoCamera { Ring = this, defaultCameraController = new PlayerCamera(Battle) }
        );
        if (Setting.enemyTeam.battleCharaForms.Any(static fighter => fighter.miasma_type > 0))
            Ghost = Camera.Owner.Add(new GhostController { Ring = this });
        HudSounds = Owner.Add(new BattleHudSoundPlayer(Battle));
        // The introduction of a fighter orders its own music, and the place stays silent.
        if (Setting.mode != Mode.BattlePreview || Setting.spec.modeParam % 2 == 0)
            Owner.Add(new BattleBgmPlayer(Battle, StageModel.AmbientSound));
    }

    /// <summary>
    /// Runs an interrupted battle up to where it was saved. One that is still restoring after that has a record that leads nowhere.
    /// </summary>
    public IEnumerator CatchUp()
    {
        if (!Battle.isRestoring)
            yield break;
        for (var left = MostCaughtUp; Battle.isRestoring && !Session.HasEnded && left > 0; left--)
        {
            try
            {
                for (var tick = 0; tick < TicksCaughtUpInFrame && Battle.isRestoring && !Session.HasEnded; tick++)
                    Session.Step(BattleManager.TickTime);
            }
            catch (Exception error)
            {
                Log.Error("The record of the interrupted battle is damaged", error);
                yield break;
            }
            yield return null;
        }
        // They stand there when the curtain opens.
        foreach (var fighter in fighters)
            fighter.Update(0);
    }

    /// <summary>
    /// What is drawn for the first time takes as long as several frames of a fight. Behind a cover the place comes to light part by part.
    /// </summary>
    public IEnumerator Unveil()
    {
        const int AtOnce = 3;
        var parts = place.AllInChildren<MeshRenderer>().ToArray();
        foreach (var part in parts)
            part.Enabled = false;
        foreach (var some in parts.Chunk(AtOnce))
        {
            foreach (var part in some)
                part.Enabled = true;
            yield return null;
        }
    }

    /// <summary>Draws each fighter once behind the cover, so that nothing has to be prepared during the fight.</summary>
    public IEnumerator Rehearse()
    {
        const float Ahead = 4;
        var eye = Camera.sceneCamera.Transform;
        var stage = eye.Position + eye.Forward * Ahead;
        foreach (var fighter in fighters)
        {
            (fighter.Body.Active, fighter.Body.Transform.Position) = (true, stage - Vector3.UnitY);
            yield return null;
            // As in the light of an art, which is drawn in a way of its own.
            Shine(fighter, isOn: true);
            fighter.Driver.Things.Rehearse(stage);
            yield return null;
            fighter.Driver.Things.EndRehearsal();
            Shine(fighter, isOn: false);
            fighter.Body.Active = false;
        }

        static void Shine(FighterView fighter, bool isOn) =>
            fighter.Model.SetMaterialShaderParams(isOn, Color.White, .1f, 0, default, default);
    }

    protected override void OnUpdate()
    {
        var battle = Battle;
        var seconds = World.Clock.Delta;
        Session.Step(seconds);
        Camera.LeaveFallen();
        // Sparks fly as fast as the quickest body moves.
        var pace = 0f;
        foreach (var team in battle.Sides())
            pace = Math.Max(pace, team.deltaTimeMultiplier);
        Delta = battle.IsPaused(PauseFlag.Logic)
            ? 0
            : seconds * battle.logicDeltaTimeMultiplier * (pace > 0 && battle.logicDeltaTimeMultiplier >= 1 ? pace : 1);
        if (air == null && StageModel.AirEffect != "" && battle.currentFlowRole >= FlowRole.Fadein)
            BeginAir();
        foreach (var fighter in fighters)
            fighter.Update(World.Clock.Delta);
        foreach (var (partner, body) in partners)
        {
            (body.Body.Transform.Position, body.Body.Transform.Rotation) = (partner.position, partner.rotation);
            var leader = ViewOf(partner.leader)!;
            body.Model.isVisible = partner.visible && leader.Body.Active;
            body.Sounds!.Pan = leader.Sounds.Pan;
        }
        var light = Lighting.Of(World);
        light.StageColor = Color.Lerp(
            light.StageColor,
            Color.Lerp(Color.White, DarkColor, Darkness),
            1 - MathF.Exp(-14 * World.Clock.Delta)
        );
    }

    /// <summary>What is in the air of the place goes with the camera.</summary>
    private void BeginAir()
    {
        const float Passed = 4;
        var eye = Camera.Transform;
        air = Effects.Play(StageModel.AirEffect, Color.White, eye.TransformPoint(BattleEffects.AirPlace), eye.Rotation, Camera.Owner);
        if (air != null)
            BattleEffects.Skip(air, Passed);
    }

    protected override void OnLateUpdate()
    {
        foreach (var fighter in fighters)
        {
            fighter.Arrive();
            fighter.Driver.LateUpdate();
        }
        foreach (var (_, body) in partners)
            body.LateUpdate();
    }

    protected override void OnDestroy() => Lighting.Of(World).StageColor = Color.White;
}
