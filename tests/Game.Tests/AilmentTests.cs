/*
 * Goes through the ailments and checks that their tables, texts, signs and effects fit together,
 * once for each of two languages. The world, painter and effects are built once per language and
 * shared by the whole loop. A failure names the ailment, rank or effect where it can, so a
 * forgotten row is quick to find.
 */
using Vortan.Assets;
using Vortan.Assets.Holders;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Content;
using Vortan.Content.Battle;
using Vortan.Core;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;
using Vortan.Look;

namespace Vortan.Tests;

public sealed class AilmentTests
{
    /// <summary>A new ailment doesn't build without its rows. This finds what the rows name and nobody has made.</summary>
    [Theory]
    [InlineData(LanguageKind.English)]
    [InlineData(LanguageKind.Japanese)]
    public void AilmentsLastAndAreToldAndShown(LanguageKind language)
    {
        using var world = new World();
        using var _ = world.Enter();
        world.AddService(ContentPack.Texts(language));
        const int Middle = 24;
        using var painter = new Painter(2 * Middle, 2 * Middle);
        var (place, streamed) = (new SceneObject("place"), new LocalSaveData.StreamingPath());
        // What isn't among the effects is looked for here.
        place.Add(new AssetHolderRoot(place.Add(new AssetLoader(streamed)), streamed));
        var effects = new BattleEffects(place, static () => 1 / 60f);
        // Starts at Paralyze, so values before it need no rows, and stops before _Num, which
        // serves as the end.
        for (var ailment = CharacterAilment.Paralyze; ailment < CharacterAilment._Num; ailment++)
        {
            for (var rank = 0; rank < Constants.AilmentRankCount; rank++)
            {
                Assert.True(FighterSequences.Tuning.GetAilmentBaseTimeCount(ailment, rank) > 0, $"{ailment} doesn't last.");
                // Without its line, a text reads as its kind and number.
                Assert.False(Localization.GetAilmentLocText(ailment, rank)!.StartsWith("BTL:"), $"{ailment} has no words for rank {rank}.");
            }
            // The list is indexed by the enum's value, so its order has to match.
            var look = AilmentLook.All[(int)ailment];
            // A sign is tested by drawing it, since a missing one would show only then.
            Assert.Null(Record.Exception(() => painter.Icon(look.Sign, Middle, Middle, Middle)));
            // An ailment may have no mark. One that is named has to be playable, and Play answers
            // null when it isn't.
            if (look.Mark is { } mark)
                Assert.True(
                    effects.Play(mark, Color.White, default, Quaternion.Identity, place) != null,
                    $"There is no effect \"{mark}\"."
                );
        }
    }
}
