using System.Globalization;
using Vortan.Data.Files;
using Type = Vortan.Data.Save.LocalSaveData.VersionCash.Type;

namespace Vortan.Game.StartUp;

/// <summary>Terms of use and privacy policy: which versions are valid now, which the player has agreed to, and asking for what is missing.</summary>
public static class Terms
{
    private const string BrokenPage = "error code:";

    /// <summary>The page in the player's language.</summary>
    public static string AddressOf(Type type)
    {
        var language = Saved.common.other.viewLanguage_ == Core.LanguageKind.Japanese ? "ja" : "other";
        return Links.PageOf($"{(type == Type.Term ? "terms" : "privacy")}_uri_{language}");
    }

    public static string TitleOf(World world, Type type) => Words.Of(world, type == Type.Term ? Texts.Tit.HouseRules : Texts.Tit.Privacy);

    /// <summary>Shows the page in the player's browser.</summary>
    public static void Read(SceneRoot root, Type type) => Links.Visit(root, AddressOf(type));

    /// <summary>
    /// Asks for both agreements at once. A page that can't be loaded isn't asked about; the question comes again at the next start.
    /// </summary>
    public static IEnumerator Ask(SceneRoot root, Action<bool> onFinish)
    {
        var isAgreed = true;
        foreach (var type in Enum.GetValues<Type>())
        {
            var isReadable = false;
            yield return CheckPage(root.World, type, result => isReadable = result);
            if (!isReadable)
            {
                onFinish(true);
                yield break;
            }
        }
        yield return root.Ask<TermsOfServiceDialog>(onClose: dialog => isAgreed = !dialog.isRefused);
        if (isAgreed)
            foreach (var type in Enum.GetValues<Type>())
                Saved.versionCash.UpdateVersion(VersionOf(type), type);
        onFinish(isAgreed);
    }

    /// <summary>Returning players are asked only for what has changed since they agreed.</summary>
    public static IEnumerator Renew(SceneRoot root, Action<bool> onFinish)
    {
        if (Saved.versionCash is { termsofservice: 0, privatepolicy: 0 })
        {
            yield return Ask(root, onFinish);
            yield break;
        }
        foreach (
            var (type, agreed) in new[] { (Type.Term, Saved.versionCash.termsofservice), (Type.Private, Saved.versionCash.privatepolicy) }
        )
        {
            if (VersionOf(type) == agreed)
                continue;
            var isReadable = false;
            yield return CheckPage(root.World, type, result => isReadable = result);
            if (!isReadable)
                continue;
            yield return root.Ask<TermsOfServiceUpdateDialog>(dialog => dialog.Setting(type));
            Saved.versionCash.UpdateVersion(VersionOf(type), type);
        }
    }

    private static int VersionOf(Type type) =>
        int.TryParse(
            Master.common_setting.Text(type == Type.Term ? "termsofservice_ver" : "privatepolicy_ver"),
            NumberStyles.None,
            CultureInfo.InvariantCulture,
            out var version
        )
            ? version
            : 0;

    private static IEnumerator CheckPage(World world, Type type, Action<bool> onResult)
    {
        var page = world.Service<IDownloads>().Get(AddressOf(type));
        yield return page;
        onResult(page.Error == null && !page.Text.Contains(BrokenPage, StringComparison.Ordinal));
    }
}
