/*
 * Changes what the game starts with next and logs facts about the device and servers. The account
 * buttons run as coroutines, since they wait for an answer or for a save to finish, and end by
 * going back to the title. Languages and the clock shift are set as soon as they are entered,
 * while the chosen lesson waits in this page until NewLogin uses it. Show logs the facts once user
 * data exists.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using Field = Vortan.Engine.UI.InputField;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;

namespace Vortan.Game.Debug;

/// <summary>Sets the account, language, clock and lesson for the next start, and lists facts about this device and its servers.</summary>
public sealed class DebugTop(PageFrame frame, Text log) : LogPage(frame, log)
{
    private const int HalfWidth = 502;

    /// <summary>
    /// Read only by NewLogin. Null means that no lesson was chosen, and the tutorial group is then
    /// left alone.
    /// </summary>
    private Group? debugTutorialGroup;

    public required Field peculiarGuid { get; init; }
    public required Field peculiarKey { get; init; }
    public required Field peculiarUid { get; init; }

    [Screen("DebugTop")]
    private static SceneObject View(UiKit ui)
    {
        DebugTop page = null!;
        var (lines, log) = Log(ui, 700);
        var (guid, key, uid) = (ui.Field("Guid", 328), ui.Field("Key", 328, isSecret: true), ui.Field("Uid", 328));
        var shift = ui.Field("Clock shift: 1.02:30:00", HalfWidth, 96);
        shift.Submitted += text => page.OnValueChangedShiftTime(text);
        return ui.Page(
            PageKind.Over,
            "Next start",
            frame =>
                page = new DebugTop(frame, log)
                {
                    peculiarGuid = guid,
                    peculiarKey = key,
                    peculiarUid = uid,
                },
            ui.Row(
                20,
                Tool(ui, "Continue", () => page.Root.ForceTitleBack()),
                Tool(ui, "New account", () => page.Run(page.NewLogin())),
                Tool(ui, "This account:", () => page.Run(page.PeculiarLogin()))
            ),
            ui.Row(20, guid, key, uid),
            Options<Group>(ui, "First lesson", group => page.debugTutorialGroup = group, 1024),
            ui.Row(
                20,
                Options<LanguageKind>(ui, "Words", static language => ReadIn(language), HalfWidth),
                Options<LanguageKind>(ui, "Voices", static language => SpeakIn(language), HalfWidth, LanguageKind.English)
            ),
            ui.Row(20, shift, Tool(ui, "Clear kept data", () => page.ClearUserDataCache(), HalfWidth)),
            Tool(ui, "Test fight", () => page.Root.Open<DebugCharacterSelectViewer>(), 1024),
            lines
        );
    }

    /// <summary>Each press chooses the next value. Until the first press, none is chosen.</summary>
    private static ButtonExpansion Options<T>(UiKit ui, string name, Action<T> choose, float width, T? last = null)
        where T : struct, Enum
    {
        // With last given, keeps the values up to and including it in the enum's order; the voices
        // therefore end at English. Without it, all values stay.
        T[] values = [.. Enum.GetValues<T>().Where(value => last is not { } end || value.CompareTo(end) <= 0)];
        var button = ui.Button($"{name}: -", out var words, ButtonLook.Light, width, 96);
        // Starts before the first value, so the first press gives index 0. After that it wraps
        // around: three values go 0, 1, 2, 0. The handler captures it, so it lasts as long as the
        // button.
        var index = -1;
        button.onClick += () =>
        {
            var value = values[index = (index + 1) % values.Length];
            words.Content = $"{name}: {value}";
            choose(value);
        };
        return button;
    }

    protected override void Show()
    {
        if (UserDataRoot.IsExist)
            Write(SystemInfo());
    }

    /// <summary>
    /// Gathers the facts as pairs and puts each on a line of its own. Of the key it shows only
    /// whether there is one. The shift by 20 bits turns bytes into megabytes: 8589934592 becomes
    /// 8192.
    /// </summary>
    private string SystemInfo()
    {
        var (server, account, version) = (Server, Saved.userData, Player.Version);
        var (config, device) = (server.Config, server.Device);
        var (graphics, screen) = (Engine.Drawing.SceneView.Of(World), Engine.Input.InputQueue.Of(World).ScreenSize);
        (string Key, object Value)[] facts =
        [
            ("operatingSystem", RuntimeInformation.OSDescription),
            ("runtime", RuntimeInformation.FrameworkDescription),
            ("ANDROID_ID", ""),
            ("uid", account.uid),
            ("key", account.key == "" ? "" : "***"),
            ("guid", account.guid),
            ("deviceUniqueIdentifier", device.UserId),
            ("platformUserId", device.UserId),
            ("culture", $"countryCode = {device.Country}, currencyCode = {device.Currency}"),
            ("Adid", ""),
            ("deviceModel", RuntimeInformation.RuntimeIdentifier),
            ("deviceName", Environment.MachineName),
            ("graphicsDeviceName", graphics.DeviceName),
            ("graphicsDeviceVendor", graphics.DeviceVendor),
            ("processorType", $"{RuntimeInformation.ProcessArchitecture}, {Environment.ProcessorCount} processors"),
            ("graphicsMemorySize", $"{graphics.DeviceMemory}MB"),
            ("systemMemorySize", $"{GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20}MB"),
            ("screenSize", $"width = {screen.X},height = {screen.Y}"),
            ("apiServer", $"{config.ApiServer}:{config.ApiPort}"),
            ("dataServer", config.DataServer),
            ("assetBundlePath", config.AssetBundleURL(version.AssetBundleRequireVersion)),
            ("masterData", version.MasterDataRequireVersion),
            ("romVersion", $"{version.RomRequireMajorVersion}"),
        ];
        return string.Concat(facts.Select(static fact => $"\n{fact.Key}:{fact.Value}"));
    }

    private IEnumerator NewLogin()
    {
        var question = Root.Confirm("ローカルセーブを削除しますか？");
        // Waits until the question is answered; IsYes means nothing before that.
        yield return question;
        Saved.userData.Delete();
        // The answer decides only about the other saved sections and the master data. The account
        // and the player's local save are deleted either way.
        if (question.IsYes)
        {
            foreach (var section in Saved.saveTargetList)
                section.Delete();
            DataBaseRoot.Instance.MasterData.loader.Delete();
        }
        Player.DeleteLocalSave();
        // The lesson is set in the callback, after the deletions above, so they can't take it away
        // again.
        Root.ForceTitleBack(() =>
        {
            if (debugTutorialGroup is { } group)
                Player.Tutorial.UpdateGroupId((int)group);
        });
    }

    private IEnumerator PeculiarLogin()
    {
        // Checked before anything is changed, so a wrong uid leaves the present account as it is.
        // Guid and key are taken as typed.
        if (!long.TryParse(peculiarUid.Text, out var uid))
        {
            Write("A uid is a number.");
            yield break;
        }
        Saved.userData.UpdateGuidAndKey(peculiarGuid.Text, peculiarKey.Text);
        Saved.userData.UpdateUid(uid);
        // Waits for the save to end before the way back to the title, so the next start finds the
        // new account stored.
        yield return Saved.userData.SaveProc();
        Player.DeleteLocalSave();
        Root.ForceTitleBack();
    }

    /// <summary>
    /// Unlike NewLogin, this asks nothing, doesn't delete Saved.userData and stays on the page.
    /// </summary>
    private void ClearUserDataCache()
    {
        Player.DeleteLocalSave();
        Write("ClearUserDataCache");
    }

    /// <summary>
    /// Reads days.hours:minutes:seconds: "1.02:30:00" is one day, two and a half hours, and a lone
    /// "5" is five days. A text that can't be read keeps the former shift. The time is logged in
    /// both cases and shows which shift is in force.
    /// </summary>
    private void OnValueChangedShiftTime(string text)
    {
        if (TimeSpan.TryParse(text, CultureInfo.InvariantCulture, out var shift))
            TimeFunction.SetShiftTime(shift);
        Write($"Now {TimeFunction.NowDateTime:u}");
    }

    private static void ReadIn(LanguageKind language)
    {
        // The button steps through all values of the enum, None among them. Landing on it changes
        // nothing, though the button shows it.
        if (language == LanguageKind.None)
            return;
        Saved.common.UpdateViewLanguage(language);
        Saved.message.Delete();
    }

    /// <summary>
    /// Skips None as ReadIn does, but leaves Saved.message in place.
    /// </summary>
    private static void SpeakIn(LanguageKind language)
    {
        if (language != LanguageKind.None)
            Saved.common.UpdateVoiceLanguage(language);
    }
}
