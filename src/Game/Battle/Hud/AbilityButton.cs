/*
 * Shows the ability of the active fighter as a button with a ring that fills. Build assembles the
 * pictures and passes presses to the caller; the rest is read from the team's status in OnUpdate.
 * That method compares with what it last saw to start animations, slide the ring and change the
 * sprite. SoundWhenFilled keeps its own record of the gauges of all forms, because the others can
 * change while they are not shown.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle;

/// <summary>Fills with time. Each fighter can use an ability once in a battle.</summary>
public sealed class AbilityButton : Component
{
    private const int Size = 168;
    private const float Fills = .25f;

    private readonly TeamManager team;
    private readonly Image face,
        ring,
        glow;
    private readonly LockMark seal;
    private readonly Text word;
    private readonly ChosenMark mark;
    private readonly Animator moving;
    /// <summary>
    /// Null differs from both answers, so the first update sets the sprite and the word's colour.
    /// </summary>
    private bool? wasReady;
    private bool wasAchieved,
        wasUsed;
    private Interpolator filling;
    private float filled;
    /// <summary>
    /// No form has this index, so the first update puts the ring straight to its value and plays no
    /// "use".
    /// </summary>
    private int shownForm = -1;

    /// <summary>The last gauge of each form.</summary>
    private readonly float[] rates;

    private AbilityButton(TeamManager team, Image face, Image ring, Image glow, LockMark seal, Text word, ChosenMark mark, Animator moving)
    {
        (this.team, this.face, this.ring, this.glow, this.seal, this.word) = (team, face, ring, glow, seal, word);
        (this.mark, this.moving) = (mark, moving);
        // An interrupted fight goes on with gauges that are filled already.
        rates = [.. team.status.varCharaFormStatus.Select(static form => form.mainAbilityButtonStatus.gaugeRate)];
    }

    public required BattleHudSoundPlayer Sounds { get; init; }

    public static AbilityButton Build(UiKit ui, TeamManager team, BattleHudSoundPlayer sounds, Action onPress)
    {
        var root = ui.Node("ability", Size, Size);
        var glow = ui.Picture(BattleLooks.AbilityGlow, Size, Size);
        var face = ui.Picture(BattleLooks.Ability(isReady: false), Size, Size);
        var ring = ui.Picture(BattleLooks.AbilityRing, Size, Size);
        ring.Type = ImageType.Filled;
        ring.FillMethod = FillMethod.Radial360;
        ring.FillAmount = 0;
        var word = ui.Label(Texts.Btl.Ability, Style.OnPicture, width: 200, align: Align.Center);
        UiKit.At(glow, .5f, .5f).Owner.SetParent(root);
        UiKit.At(face, .5f, .5f).Owner.SetParent(root);
        // Ring, word, seal and key hang from the face and vanish with it when the team has no
        // ability. The glow hangs from the root, so isReady has to ask for the ability too.
        UiKit.At(ring, .5f, .5f).Owner.SetParent(face.Owner);
        UiKit.At(word, .5f, .5f, 0, -106).Owner.SetParent(face.Owner);
        var seal = LockMark.Build(ui, face.Owner, 104);
        UiKit.At(KeyCap.Build(ui, BattleHands.Ability), .5f, .5f, 62, 60).SetParent(face.Owner);
        var touch = ui.Pressable(face);
        // The button itself makes no sound when pressed.
        touch.seType = ButtonExpansion.SeType.None;
        touch.onClick += onPress;
        var moving = root.Add(new Animator());
        moving.AddState("achieve", Move.Scale(.6f, 1, .35f, Eases.OutBack));
        moving.AddState("use", Move.Scale(1.5f, 1, .3f));
        var mark = ChosenMark.Build(ui, root, -62, 62);
        return root.Add(new AbilityButton(team, face, ring, glow, seal, word, mark, moving) { Sounds = sounds });
    }

    protected override void OnUpdate()
    {
        if (face.Owner.Active != team.hasMainAbility)
            face.Owner.Active = team.hasMainAbility;
        var button = team.status.FormOf(team.activeCharaIndex).mainAbilityButtonStatus;
        var isReady = team.hasMainAbility && team.status.gauges.CanUseMainAbility();
        // A change to a fighter who has already used his ability also turns the flag on, so "use"
        // asks for the same form as before.
        if (button.isUsed && !wasUsed && shownForm == team.activeCharaFormIndex)
            moving.Play("use");
        else if (button.isAchieved && !button.isUsed && !wasAchieved)
            moving.Play("achieve");
        (wasAchieved, wasUsed) = (button.isAchieved, button.isUsed);
        if (button.gaugeRate != filled || shownForm != team.activeCharaFormIndex)
        {
            // Only a rise of the same fighter's gauge slides, from wherever the ring stands now. A
            // fall or a change of fighter jumps, as both ends of the new slide are then the same.
            var rises = button.gaugeRate > filled && shownForm == team.activeCharaFormIndex;
            filling = new(rises ? filling.Value : button.gaugeRate, button.gaugeRate, Fills);
            (filled, shownForm) = (button.gaugeRate, team.activeCharaFormIndex);
        }
        var rate = filling.Update(World.Clock.Delta);
        // The slide is still updated while the ability is used up; only the picture is empty.
        ring.FillAmount = button.isUsed ? 0 : rate;
        mark.IsShown = button.isReserved;
        ring.Color = button.isReserved ? Color.Hex(Tint.Lime) : Color.White;
        face.Color = Color.White.WithAlpha(button.isUsed ? .5f : 1);
        glow.Enabled = isReady;
        seal.IsShown = team.status.condVariationMgr.HasAilment(CharacterExtraAilment.ForbiddenMainAbility, team.activeCharaIndex);
        if (isReady)
            glow.Color = Color.White.WithAlpha(.6f + .4f * MathF.Sin((float)(World.Clock.Time % 100) * 5));
        // Has to come before the return below, which is taken on nearly every frame.
        SoundWhenFilled();
        if (isReady == wasReady)
            return;
        wasReady = isReady;
        face.Sprite = BattleLooks.Ability(isReady);
        word.Color = Color.Hex(isReady ? Tint.Lime : Tint.White);
    }

    /// <summary>Only for the fighter in the ring, and not again when a fighter with a full gauge is changed in.</summary>
    private void SoundWhenFilled()
    {
        // Goes through all forms, so a gauge that fills outside the ring is noted silently. When
        // that fighter comes in, his rate equals the noted one and nothing sounds.
        for (var form = 0; form < rates.Length; form++)
        {
            var rate = team.status.varCharaFormStatus[form].mainAbilityButtonStatus.gaugeRate;
            // Marks only a change, so a gauge that stays at 1 sounds once.
            if (rate == rates[form])
                continue;
            rates[form] = rate;
            if (rate >= 1 && form == team.activeCharaFormIndex)
                Sounds.PlayCommonHudSound(CommonHudCue.MainAbilityGaugeFilled);
        }
    }
}
