using Vortan.Assets.Holders;

namespace Vortan.Game.StartUp;

/// <summary>A gauge, tips and, where there is room, a fighter to look at during loading.</summary>
public sealed class LoadingCompany : Component
{
    /// <summary>None where the title is visible behind the gauge.</summary>
    public required ArtView? character { get; init; }
    public required TipLine tips { get; init; }

    /// <param name="isOverTitle">The title goes on behind it.</param>
    public static SceneObject Page(UiKit ui, bool isOverTitle, Func<AnimationContller, Image, Text, LoadingCompany, SceneBase> create)
    {
        var (gauge, fill, _) = ui.Gauge(760, 40, (Tint.LimeHigh, Tint.Lime), 0);
        var progress = ui.Label("", Style.Number, width: 760, align: Align.Center);
        var (character, tips) = (isOverTitle ? null : ui.Art(780, 1084), TipLine.Make(ui));
        var company = ui.Node("company", 1080, 1400, UiKit.At(tips, .5f, 0, 0, 110));
        if (character != null)
            UiKit.At(character, .5f, 0, 0, 800).Owner.SetParent(company, keepWorld: false);
        var all = company.Add(new LoadingCompany { character = character, tips = tips });
        Element[] parts =
        [
            UiKit.At(company, .5f, 0, 0, isOverTitle ? 890 : 1000),
            UiKit.At(gauge, .5f, 0, 0, isOverTitle ? 90 : 130),
            UiKit.At(progress, .5f, 0, 0, isOverTitle ? 150 : 200),
        ];
        return ui.Screen(animation => create(animation, fill, progress, all), isOverTitle ? parts : [StartPictures.Sky(ui), .. parts]);
    }

    public void Show()
    {
        if (
            character != null
            && DataBaseRoot.Original.loading_character.GetData(AssetHolderRoot.Instance.commonHolder.GetLoadingCharacterId()) is { } chosen
        )
            character.Show(PictureBundles.Large(chosen.chara_asset_name));
        tips.Show(TipLine.Reader.Game);
    }
}
