using Vortan.Data.Rules;
using Vortan.Game.Items;
using Ranks = Vortan.Data.Rules.PlentyFunction.RankupMasterUtil;

namespace Vortan.Game.Growth;

/// <summary>What an awakening gave: strength, abilities and arts, and the faces for the player's cards.</summary>
public sealed class PlentyRewardDialog(GrowthMoment.Parts parts) : GrowthMoment(parts)
{
    private bool hasCards;
    private int characterId = FighterNews.SomebodyWhoAwakens;

    public required SkillColumn skills { get; init; }
    public required Text sleeveName { get; init; }
    public required CardHand sleeve { get; init; }
    public required SceneObject cards { get; init; }

    [Screen("PlentyRewardDialog")]
    private static SceneObject View(UiKit ui)
    {
        var (skills, hand, name) = (SkillColumn.Make(ui, Inner, 3), CardHand.Make(ui, Inner), ui.Label("", Style.Caption, 0x7A4FD0, Inner));
        var cards = ui.Node("cards", Inner, hand.Owner.Rect.Height + 24, hand);
        return Build(
            ui,
            (animation, parts) =>
                new PlentyRewardDialog(parts)
                {
                    animationContller = animation,
                    skills = skills,
                    sleeveName = name,
                    sleeve = hand,
                    cards = cards,
                },
            skills,
            name,
            cards
        );
    }

    public void Setting(int characterId, int beforePlentyRank, int afterPlentyRank)
    {
        this.characterId = characterId;
        if (UserDataRoot.Instance.UserData.unit.GetUnit(characterId) is { } unit)
        {
            var rank = Math.Max(PlentyFunction.PLENTY_ABLE_RANK, UserDataRoot.Instance.characterParameter.GetRank(characterId));
            (Before, After) = (
                Rise.Fighter(unit, rank: rank, awakening: beforePlentyRank),
                Rise.Fighter(unit, rank: rank, awakening: afterPlentyRank)
            );
        }
        var cardRank = Ranks.GetBonusPlentyRank(Ranks.eBonusType.PlentySleeve);
        hasCards = beforePlentyRank < cardRank && cardRank <= afterPlentyRank;
    }

    protected override int Fanfare => BoostDoneDialog.BoardFanfare;
    protected override float Gathering => 1.1f;
    protected override string Word => Words.Of(World, Texts.Com.Awakened);

    protected override void ShowNews()
    {
        skills.Show(Before == null || After == null ? [] : SkillWords.Between(World, Before, After));
        var faces = hasCards ? ArtsCardSleeveFunction.CreateSleeveDataList(characterId) : null;
        cards.Active = sleeveName.Owner.Active = faces != null;
        if (faces == null)
            return;
        sleeveName.Content = Words.Of(World, Texts.Cha.NewCardFaces, PlentyFunction.GetSleeveName(characterId, isShort: true));
        sleeve.Show(faces);
    }
}
