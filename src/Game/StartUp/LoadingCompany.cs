using Vortan.Assets.Holders;

namespace Vortan.Game.StartUp;

/// <summary>Somebody to look at and something to read while the player waits.</summary>
public sealed class LoadingCompany : Component
{
    public required ArtView character { get; init; }
    public required TipLine tips { get; init; }

    public static LoadingCompany Make(UiKit ui)
    {
        var (character, tips) = (ui.Art(780, 1084), TipLine.Make(ui));
        return ui.Node("company", 1080, 1400, UiKit.At(character, .5f, 0, 0, 800), UiKit.At(tips, .5f, 0, 0, 110))
            .Add(new LoadingCompany { character = character, tips = tips });
    }

    protected override void OnStart()
    {
        var master = DataBaseRoot.Original;
        if (master.loading_character.GetData(AssetHolderRoot.Instance.commonHolder.GetLoadingCharacterId()) is { } chosen)
            character.Show(PictureBundles.Large(chosen.chara_asset_name));
        tips.Show(TipLine.Reader.Game);
    }
}
