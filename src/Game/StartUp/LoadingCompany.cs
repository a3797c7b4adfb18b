/*
 * Builds a loading page with a gauge, a progress line, a character and tips. Page hands the
 * gauge's fill, the progress text and the company to the scene that create makes. It does not call
 * Show, without which character and tips are not filled.
 */
using Vortan.Assets.Holders;

namespace Vortan.Game.StartUp;

/// <summary>A fighter and tips for the time of a long load.</summary>
public sealed class LoadingCompany : Component
{
    public required ArtView character { get; init; }
    public required TipLine tips { get; init; }

    /// <summary>A loading page with a gauge.</summary>
    public static SceneObject Page(UiKit ui, Func<AnimationContller, Image, Text, LoadingCompany, SceneBase> create)
    {
        var (gauge, fill, _) = ui.Gauge(760, 40, (Tint.LimeHigh, Tint.Lime), 0);
        var progress = ui.Label("", Style.Number, width: 760, align: Align.Center);
        var (character, tips) = (ui.Art(780, 1084), TipLine.Make(ui));
        var company = ui.Node("company", 1080, 1400, UiKit.At(character, .5f, 0, 0, 800), UiKit.At(tips, .5f, 0, 0, 110));
        var all = company.Add(new LoadingCompany { character = character, tips = tips });
        return ui.Screen(
            animation => create(animation, fill, progress, all),
            StartPictures.Sky(ui),
            UiKit.At(company, .5f, 0, 0, 1000),
            UiKit.At(gauge, .5f, 0, 0, 130),
            UiKit.At(progress, .5f, 0, 0, 200)
        );
    }

    public void Show()
    {
        // The id comes from the common holder and the row from the table, so both must be there
        // before Show. An id without a row leaves out the picture, and the tips still appear.
        if (Master.loading_character.GetData(AssetHolderRoot.Instance.commonHolder.GetLoadingCharacterId()) is { } chosen)
            character.Show(PictureBundles.Large(chosen.chara_asset_name));
        tips.Show(TipLine.Reader.Game);
    }
}
