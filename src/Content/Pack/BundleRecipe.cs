using Vortan.Assets.Bundles;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Content.Stages;
using Vortan.Content.World;
using Vortan.Core;

namespace Vortan.Content.Pack;

/// <summary>How one file of the world is made. Recipes run side by side, on any thread.</summary>
/// <param name="Name">Lower case; a variant follows after a dot.</param>
public sealed record BundleRecipe(string Name, Func<byte[]> Make)
{
    /// <summary>Bundles that open with this one.</summary>
    public IReadOnlyList<string> Needs { get; init; } = [];

    public static BundleRecipe Of(string name, Action<BundleWriter> fill) => new(name.ToLowerInvariant(), () =>
    {
        var bundle = new BundleWriter(name);
        fill(bundle);
        return bundle.ToArray();
    });

    /// <summary>Every bundle that a client may ask for. Most follow from the tables; nothing is listed twice by hand.</summary>
    public static IEnumerable<BundleRecipe> All(ContentPack content)
    {
        const string words = "languagedata/asset/masterlanguagedata";
        yield return Of(words, bundle => bundle.Words("masterlanguagedata", ContentPack.Texts(LanguageKind.English)));
        yield return Of($"{words}.jpn", bundle => bundle.Words("masterlanguagedata", ContentPack.Texts(LanguageKind.Japanese)));

        foreach (var member in Cast.All)
        {
            var body = $"character/data/modelorder/{member.Asset}".ToLowerInvariant();
            yield return Of(body, bundle =>
            {
                var fighter = Roster.Get(member.Name).Build();
                bundle.Model(member.Asset, fighter.Model).Motions(member.Asset, fighter.Bake());
            });
            yield return Of($"character/data/battle/{member.Asset}", bundle => bundle.Cameras(member.Asset, CameraMotions.Bake(Roster.Get(member.Name).Proportions.Height))) with { Needs = [body] };
        }

        foreach (var row in content.Master.stage_master.data)
            yield return Of($"stage/data/{row.battle_stage_asset_name}", bundle => bundle.Stage(row.battle_stage_asset_name, StageDesign.All.First(s => s.Id == row.battle_stage_id).ToModel()));

        foreach (var group in content.Pictures.All.GroupBy(picture => picture.Bundle))
            yield return Of(group.Key, bundle => { foreach (var picture in group) bundle.Picture(picture.Draw()); });

        foreach (var (name, sheet) in ContentPack.CueSheets) yield return new BundleRecipe($"streamingassetbundles/{name.ToLowerInvariant()}", () => sheet().Write());
    }
}
