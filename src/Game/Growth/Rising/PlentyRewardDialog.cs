using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Engine.Animation;
using Vortan.Game.Items;
using Ranks = Vortan.Data.Rules.PlentyFunction.RankupMasterUtil;

namespace Vortan.Game.Growth;

/// <summary>
/// What an awakening gave, one thing after the other: strength, abilities and arts, and the faces for the player's cards. In the end
/// everything stands there to be read, for each form of the fighter.
/// </summary>
public sealed class PlentyRewardDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int Appears = 2402;
    private const float MostHeight = 1060, Gap = 34;

    private int characterId = FighterNews.SomebodyWhoAwakens, beforePlentyRank, afterPlentyRank = 2;

    public required TabButtonGroup transformTab { get; init; }
    public required ScrollView scroll { get; init; }
    public required CombatUpWindow power { get; init; }
    public required StatRise rises { get; init; }
    public required SkillColumn skills { get; init; }
    public required Text sleeveName { get; init; }
    public required CardHand sleeve { get; init; }
    /// <summary>What appears together.</summary>
    public required SceneObject[] sections { get; init; }
    public required ButtonExpansion close { get; init; }

    [Screen("PlentyRewardDialog")]
    private static SceneObject View(UiKit ui)
    {
        const float Width = BoxDialogs.Inner;
        PlentyRewardDialog dialog = null!;
        var tabs = ui.TabGroup(Width, 76, ui.Of(Kind.CHA, 303), ui.Of(Kind.CHA, 304));
        var (power, rises, skills, hand) = (ui.PowerUp(Width), StatRise.Make(ui, Width, 9), SkillColumn.Make(ui, Width, 8),
            CardHand.Make(ui, Width));
        var name = ui.Label("", Style.Caption, 0x7A4FD0, Width);
        SceneObject[] sections = [power.Owner, rises.Owner, skills.Owner, ui.Column(12, name, hand)];
        foreach (var section in sections) section.Add(new CanvasGroup());
        var scroll = ui.Scroll(Width, MostHeight, Gap, [.. sections.Select(static section => (Element)section)]);
        var close = ui.Button(Texts.Com.Close, width: 420, height: 112);
        tabs.SetOnTabChangeEvent(form => dialog.Turn(form));
        return ui.Box(Texts.Com.Awakened, frame => dialog = new PlentyRewardDialog(frame)
        {
            transformTab = tabs, scroll = scroll, power = power, rises = rises, skills = skills, sleeveName = name, sleeve = hand,
            sections = sections, close = close, buttons = [close],
        }, tabs, scroll, close);
    }

    public void Setting(int characterId, int beforePlentyRank, int afterPlentyRank) =>
        (this.characterId, this.beforePlentyRank, this.afterPlentyRank) = (characterId, beforePlentyRank, afterPlentyRank);

    private character_form_spec.Data? OtherForm =>
        DataBaseRoot.Original.character_spec_master.GetData(characterId) is { next_form_id: > 0 and var next }
        ? OriginalMasterCharacter.Get_form_spec_master(characterId, next) : null;

    protected override void Show()
    {
        transformTab.Owner.Active = OtherForm != null;
        ShowGains(null);
        scroll.Owner.Rect.Height = Math.Clamp(sections.Where(static section => section.Active)
            .Sum(static section => section.Rect.Height + Gap) - Gap, 200, MostHeight);
        close.Disable(isForce: true);
        foreach (var section in sections) section.Get<CanvasGroup>()!.Alpha = 0;
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(RewardProc());
    }

    private void ShowGains(character_form_spec.Data? form)
    {
        var unit = UserDataRoot.Instance.UserData.unit.GetUnit(characterId);
        CharacterMasterProxy At(int awakening)
        {
            if (!PlentyFunction.IsPlentySettingChara(characterId)) awakening = 0;
            var fighter = unit != null ? Rise.Fighter(unit, rank: Math.Max(PlentyFunction.PLENTY_ABLE_RANK,
                UserDataRoot.Instance.characterParameter.GetRank(characterId)), awakening: awakening)
                : new(characterId, 1, PlentyFunction.PLENTY_ABLE_RANK, awakening);
            return form == null ? fighter : new(fighter, form);
        }
        var (before, after) = (At(beforePlentyRank), At(afterPlentyRank));
        power.Owner.Active = before.combat_power != after.combat_power;
        power.Setup(before.combat_power, after.combat_power);
        power.addNumGroup.Alpha = 1;
        var changed = Rise.Between(before, after);
        rises.Owner.Active = changed.Length > 0;
        rises.Show(changed);
        skills.Show(SkillWords.Between(World, before, after));
        var cardRank = Ranks.GetBonusPlentyRank(Ranks.eBonusType.PlentySleeve);
        var cards = form == null && beforePlentyRank < cardRank && cardRank <= afterPlentyRank
            ? ArtsCardSleeveFunction.CreateSleeveDataList(characterId) : null;
        sections[^1].Active = cards != null;
        if (cards == null) return;
        sleeveName.Content = Words.Of(World, Texts.Cha.NewCardFaces, PlentyFunction.GetSleeveName(characterId, isShort: true));
        sleeve.Show(cards);
    }

    private IEnumerator RewardProc()
    {
        scroll.Enabled = false;
        foreach (var section in sections.Where(static section => section.Active))
        {
            World.FindService<ISystemSound>()?.Play(Appears);
            scroll.NormalizedPosition = new(0, sections[0] == section ? 0 : 1);
            yield return Tween.Between(this, 0, 1, .3f, alpha => section.Get<CanvasGroup>()!.Alpha = alpha);
            if (section == power.Owner) yield return power.CountupCombatProc();
            yield return Wait.Seconds(.35f);
        }
        yield return Tween.Between(this, scroll.NormalizedPosition.Y, 0, .3f, y => scroll.NormalizedPosition = new(0, y));
        scroll.Enabled = true;
        close.Active(isForce: true);
    }

    private void Turn(int form)
    {
        scroll.NormalizedPosition = default;
        ShowGains(form == 0 ? null : OtherForm);
    }
}
