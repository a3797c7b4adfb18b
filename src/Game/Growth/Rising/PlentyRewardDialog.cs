/*
 * Compares a fighter before and after an awakening and presents what is new in a scrolling list.
 * Setting takes the fighter and both ranks and has to come before Show. SettingView fills all
 * sections, and Showable picks those with a change. Show hides them again, and RewardProc, started
 * by DoneStart, brings them in line by line until a tap skips the rest. Only then do the tabs and
 * the close button work, and a change of tab fills the list anew for the other form.
 */
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Fighters;
using Vortan.Game.Items;
using Ranks = Vortan.Data.Rules.PlentyFunction.RankupMasterUtil;

namespace Vortan.Game.Growth;

/// <summary>What an awakening gave, one section after the other: values, abilities, arts, and the faces for the player's cards.</summary>
public sealed class PlentyRewardDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// NextWait is the time for a whole section, shared among its lines. LastWait follows the last
    /// section unless the player has skipped.
    /// </summary>
    private const float Height = 1060,
        NextWait = .35f,
        LastWait = .5f;

    /// <summary>
    /// Without Setting the box shows a first awakening, from 0 to 1.
    /// </summary>
    private int characterId = FighterNews.SomebodyWhoAwakens,
        beforePlentyRank,
        afterPlentyRank = 1;

    public required CombatUpWindow combatUpWindow { get; init; }
    public required StatRise rises { get; init; }
    public required SkillColumn mainAbility { get; init; }
    public required SkillColumn arts { get; init; }
    public required SkillColumn uniqueAbilities { get; init; }
    public required SkillColumn plentyAbility { get; init; }
    public required Text sleeveName { get; init; }
    public required CardHand sleeve { get; init; }

    /// <summary>In the order in which they appear.</summary>
    public required SceneObject[] sections { get; init; }
    public required ScrollView scroll { get; init; }

    /// <summary>Golden light behind the list while it comes.</summary>
    public required AnimationContller shimmer { get; init; }

    /// <summary>The fighter, and the form that some take on in a battle.</summary>
    public required TabButtonGroup transformTab { get; init; }
    public required ButtonExpansion closeButton { get; init; }

    [Screen("PlentyRewardDialog")]
    private static SceneObject View(UiKit ui)
    {
        const float Inner = BoxDialogs.Inner;
        // The tab handler captures this variable before the dialog exists. It must not be called
        // until ui.Box has run the function that assigns it.
        PlentyRewardDialog dialog = null!;
        var tabs = ui.TabGroup(Inner, 84, Texts.Opt.BaseForm, Texts.Cha.InForm);
        tabs.SetOnTabChangeEvent(_ => dialog.ChangeForm());
        var (power, rises) = (ui.PowerUp(Inner), StatRise.Make(ui, Inner, 8));
        SkillColumn[] skills = [.. Enumerable.Range(0, 4).Select(_ => SkillColumn.Make(ui, Inner))];
        var (name, hand) = (ui.Label("", Style.Caption, 0x7A4FD0, Inner), CardHand.Make(ui, Inner));
        // The order is a contract: Showable pairs these six with its flags by index, and LinesOf
        // treats the first and the last in a special way. Whoever adds or moves a section has to
        // change those as well.
        SceneObject[] sections = [ui.Column(16, power, rises), .. skills.Select(static column => column.Owner), ui.Column(16, name, hand)];
        // It is as high as the values that it shows.
        sections[0].Get<LayoutGroup>()!.FitsContent = true;
        var scroll = ui.Scroll(Inner, Height, 36, [.. sections.Select(static section => (Element)section)]);
        // RewardProc needs this group to keep touches from the list while the sections come.
        scroll.Owner.Add(new CanvasGroup());
        var light = UiKit.At(ui.Picture(Light, Inner + 120, Height + 120), .5f, .5f);
        light.Owner.SetParent(scroll.Owner);
        // First among its siblings, so that the list is drawn over the light.
        light.Owner.SiblingIndex = 0;
        // The loop begins and ends at .3, so it repeats without a jump. "out" starts at .45,
        // midway between .3 and .6, because the loop can be left at any point; the light then
        // jumps by .15 at most.
        var shimmer = ui.States(
            light.Owner,
            ("in", Move.Fade(.3f, .6f, .5f, Eases.InOutSine).Then(Move.Fade(.6f, .3f, .5f, Eases.InOutSine)).Repeat()),
            ("out", Move.Fade(.45f, 0, .4f))
        );
        var close = ui.Button(Texts.Com.Close, width: 420, height: 112);
        return ui.Box(
            Texts.Com.Awakened,
            frame =>
                dialog = new PlentyRewardDialog(frame)
                {
                    combatUpWindow = power,
                    rises = rises,
                    mainAbility = skills[0],
                    arts = skills[1],
                    uniqueAbilities = skills[2],
                    plentyAbility = skills[3],
                    sleeveName = name,
                    sleeve = hand,
                    sections = sections,
                    scroll = scroll,
                    shimmer = shimmer,
                    transformTab = tabs,
                    closeButton = close,
                    buttons = [close],
                },
            tabs,
            scroll,
            close
        );
    }

    private static Sprite Light =>
        Surfaces.Paint(
            "awakening light",
            240,
            240,
            default,
            0,
            static (p, box) =>
            {
                using var shape = Shapes.Circle(box.MidX, box.MidY, 50);
                p.Glow(shape, 34, Tint.Gold, .8f);
            }
        );

    public void Setting(int characterId, int beforePlentyRank, int afterPlentyRank) =>
        (this.characterId, this.beforePlentyRank, this.afterPlentyRank) = (characterId, beforePlentyRank, afterPlentyRank);

    /// <summary>Only when all rewards were shown.</summary>
    protected override bool CanClose => closeButton.raycastField!.IsTouchTarget;

    protected override void Show()
    {
        // The first tab is chosen before SettingView runs, which reads the current tab to decide
        // on the form.
        transformTab.Setup(0);
        transformTab.Owner.Active = At(beforePlentyRank).InForm() != null;
        SettingView();
        // SettingView has just switched on the changed sections. They go off again, so that
        // RewardProc can show them one by one.
        foreach (var section in sections)
            section.Active = false;
        // CanClose looks at this button, so the box stays open until RewardProc activates it at
        // its end.
        closeButton.Disable(isForce: true);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(RewardProc());
    }

    private IEnumerator RewardProc()
    {
        // A change of tab would call SettingView, which shows all changed sections at once in the
        // middle of the sequence.
        transformTab.SetInteractable(false);
        // A touch would stop the list on its way to the next section.
        scroll.Owner.Get<CanvasGroup>()!.BlocksTouches = false;
        shimmer.Play("in", isLoop: true);
        // Chosen once for the whole run, while the tabs are locked on the first form. The tap
        // below only sets isSkipped, and the loops look at it between their steps.
        var (shown, isSkipped) = (Showable().ToArray(), false);
        var skip = Run(this.WaitForTap(() => isSkipped = true));
        foreach (var section in shown)
        {
            SceneObject[] lines = [.. LinesOf(section)];
            // Once skipped, later sections do not pass through ComeIn, so their lines must not be
            // made transparent here.
            if (!isSkipped)
                foreach (var line in lines)
                    line.GetOrAdd<CanvasGroup>().Alpha = 0;
            section.Active = true;
            if (isSkipped)
                continue;
            World.Play(SystemCue.sys_awaken_gain);
            // The list finds its places before it is drawn.
            yield return null;
            // The first section already stands at the top. The others are scrolled to only after
            // the frame above, when their places are known.
            if (section != shown[0])
                scroll.Reveal(section.Rect);
            // A tap in the middle of a section does not leave this loop: its lines are already
            // transparent, and ComeIn has to make each of them visible. Only the timed waits fall
            // away.
            foreach (var line in lines)
            {
                ComeIn(line);
                if (line == combatUpWindow.Owner)
                    yield return combatUpWindow.CountupCombatProc();
                // Seven lines wait .35 / 7 = .05 seconds each, a single one the full .35. Looking
                // at isSkipped in each frame lets a tap end the wait at once.
                for (var time = 0f; time < NextWait / lines.Length && !isSkipped; time += World.Clock.Delta)
                    yield return null;
            }
        }
        // Without a tap this wait would still be running and would take a later touch.
        skip.Stop();
        shimmer.Play("out");
        if (!isSkipped)
            yield return Wait.Seconds(LastWait);
        scroll.ScrollPages(-sections.Length);
        scroll.Owner.Get<CanvasGroup>()!.BlocksTouches = true;
        transformTab.SetInteractable(true);
        closeButton.Active(isForce: true);
    }

    /// <summary>What appears one after the other.</summary>
    private IEnumerable<SceneObject> LinesOf(SceneObject section)
    {
        // The first and last sections are columns of groups, so their inner rows and cards are
        // listed to come one by one. In the others the direct children are the lines. Inactive
        // ones are left out, or they would take a share of the time and a sound.
        IEnumerable<SceneObject> all =
            section == sections[0] ? [combatUpWindow.Owner, .. rises.Owner.Children]
            : section == sections[^1] ? [sleeveName.Owner, .. sleeve.cards.Select(static card => card.Owner)]
            : section.Children;
        return all.Where(static line => line.Active);
    }

    private void ComeIn(SceneObject line)
    {
        const float Time = .18f;
        World.Play(SystemCue.sys_tap_xs);
        // Relies on RewardProc having added the group while it made the line transparent.
        var group = line.Get<CanvasGroup>()!;
        // Nobody waits for this, so a line may still be growing in when the next one starts. The
        // scale runs from 1.08 over 1.04 at half time to 1.
        Tween.Between(
            this,
            0,
            1,
            Time,
            share =>
            {
                group.Alpha = share;
                line.Transform.LocalScale = new(1.08f - .08f * share);
            }
        );
    }

    /// <summary>The fighter at an awakening; one that the player doesn't have appears at the first rank that can awaken.</summary>
    private CharacterMasterProxy At(int awakening) =>
        Player.unit.GetUnit(characterId) is { } unit
            ? Rise.Fighter(
                unit,
                rank: Math.Max(PlentyFunction.PLENTY_ABLE_RANK, UserDataRoot.Instance.characterParameter.GetRank(characterId)),
                awakening: awakening
            )
            : new CharacterMasterProxy(characterId, 1, PlentyFunction.PLENTY_ABLE_RANK, awakening);

    private void ChangeForm()
    {
        SettingView();
        // The other form can have fewer sections, so the list does not keep its old place.
        scroll.NormalizedPosition = default;
    }

    private void SettingView()
    {
        var (before, after) = (At(beforePlentyRank), At(afterPlentyRank));
        // Taken before the forms replace the fighters, so both tabs show the same awakening
        // ability.
        var plenty = (Before: before.p_ability_id, After: after.p_ability_id);
        // A fighter without a form on one side is compared by its base there.
        if (transformTab.currentIndex != 0)
            (before, after) = (before.InForm() ?? before, after.InForm() ?? after);

        combatUpWindow.Setup(before.combat_power, after.combat_power);
        rises.Show(Rise.Between(before, after));
        mainAbility.Show(SkillWords.Change(World, Words.Of(World, Texts.Cha.Ability), before.main_ability_id, after.main_ability_id));
        arts.Show(SkillWords.ChangedArts(World, before, after));
        var (owned, learnt) = (OfAwakening(before), OfAwakening(after));
        // Both lists appear in full as soon as one ability is new: 1 before and 1, 2 after shows
        // "1" and "1, 2". If nothing was added, the column gets an empty list.
        uniqueAbilities.Show(
            learnt.Except(owned).Any()
                ?
                [
                    .. SkillWords.Abilities(World, Words.Of(World, Texts.Cha.BeforeRise, Words.Of(World, Texts.Cha.OwnAbility)), owned),
                    .. SkillWords.Abilities(World, Words.Of(World, Texts.Cha.AfterRise, Words.Of(World, Texts.Cha.OwnAbility)), learnt),
                ]
                : []
        );
        plentyAbility.Show(SkillWords.Change(World, Words.Of(World, Texts.Cha.AwakeningAbility), plenty.Before, plenty.After));
        if (HasSleeve)
        {
            sleeveName.Content = Words.Of(World, Texts.Cha.NewCardFaces, PlentyFunction.GetSleeveName(characterId, isShort: true));
            sleeve.Show(ArtsCardSleeveFunction.CreateSleeveDataList(characterId));
        }
        // Showable reads HasAny of the parts filled above, so it can be asked only now.
        var shown = Showable().ToArray();
        foreach (var section in sections)
            section.Active = shown.Contains(section);
    }

    /// <summary>Own abilities that depend on the awakening.</summary>
    private static int[] OfAwakening(CharacterMasterProxy fighter) =>
        [
            .. SkillWords
                .OwnOf(fighter)
                .Where(static id =>
                    Master.boost_ability_correlation_master.data.FindLast(row => row.ability_id == id)
                        is { plenty_id: not -1, show_flag: 1 }
                ),
        ];

    /// <summary>
    /// True if the rank that gives the faces was reached just now. If that were 3, going from 2 to
    /// 3 or from 1 to 4 would count, but 3 to 4 would not.
    /// </summary>
    private bool HasSleeve =>
        Ranks.GetBonusPlentyRank(Ranks.eBonusType.PlentySleeve) is var rank && beforePlentyRank < rank && rank <= afterPlentyRank;

    /// <summary>Sections in which something has changed. The faces of the cards belong to the first form.</summary>
    private IEnumerable<SceneObject> Showable()
    {
        // One flag for each section, in the same order. The first looks only at the values: a
        // change in power alone does not bring up that section.
        bool[] isChanged =
        [
            rises.HasAny,
            mainAbility.HasAny,
            arts.HasAny,
            uniqueAbilities.HasAny,
            plentyAbility.HasAny,
            HasSleeve && transformTab.currentIndex == 0,
        ];
        return sections.Where((_, i) => isChanged[i]);
    }
}
