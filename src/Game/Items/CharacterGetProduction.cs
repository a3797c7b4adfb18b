using Vortan.Game.Moments;

namespace Vortan.Game.Items;

/// <summary>A fighter greets the player because he has just joined.</summary>
public sealed class CharacterGetProduction(GreatMoment.Parts parts) : GreatMoment(parts)
{
    protected override MomentPlace Place => MomentPlace.Quay;

    [Screen("CharacterGetProduction")]
    private static SceneObject View(UiKit ui) => Build(ui, static parts => new CharacterGetProduction(parts));

    public void Setting(int characterId) =>
        Setting(
            Words.Of(World, Texts.Com.NewFriend),
            Words.Of(World, Kind.CHARACTER_NAME, characterId),
            Words.Of(World, Kind.CHARACTER_STATNAME, characterId),
            fighters: [new(characterId)]
        );
}
