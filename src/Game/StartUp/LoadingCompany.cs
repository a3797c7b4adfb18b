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

    /// <param name="goesOn">A second page of the same wait keeps whoever is there, and what he says.</param>
    public void Show(bool goesOn = false)
    {
        var holder = AssetHolderRoot.Instance.commonHolder;
        var id = goesOn ? holder.shownLast : holder.GetLoadingCharacterId();
        if (DataBaseRoot.Original.loading_character.GetData(id) is { } chosen)
            coming = character.Show(PictureBundles.Large(chosen.chara_asset_name));
        tips.Show(TipLine.Reader.Game, goesOn);
    }

    private Engine.Routine? coming;

    /// <summary>Everybody is there, or there is nobody.</summary>
    public bool IsComplete => coming is not { IsDone: false };
}
