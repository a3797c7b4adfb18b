/*
 * Asks for consent to ad targeting and to statistics, with a summary tab and one tab for each
 * consent. Setting hands in the known answers and has to run before BeforeLoad, which opens the
 * summary and paints from them. The check box and the buttons for none and all write into one map
 * of flags, and ShowTab and ShowNames paint the check box, the tab names and the middle button
 * from it. Afterwards IsDecided tells whether the map counts as an answer.
 */
namespace Vortan.Game.Menus;

/// <summary>Consent to data sharing, off by default. Each choice has a page that explains it.</summary>
public sealed class GDPRDialog : DialogBase
{
    public enum TAB
    {
        SUMMARY,
        AD_TARGETING,
        ANALYTICS,
    }

    /// <summary>Under these names the account keeps the player's wishes, 1 for yes.</summary>
    public const string AD_TARGETING_FLG = "ad_targeting_flg",
        ANALYTICS_FLG = "analytics_flg";

    private const float Width = 1000,
        Height = 1080,
        Inner = 900,
        PageTop = 292,
        PageBottom = 350;

    /// <summary>
    /// The tab index picks the entry, so this order must match TAB. An empty flag marks the
    /// summary, which has no check box.
    /// </summary>
    private static readonly (TextId Name, TextId Page, string Flag)[] contents =
    [
        (Texts.Com.ConsentInShort, Texts.Com.ConsentInShortPage, ""),
        (Texts.Com.ConsentAds, Texts.Com.ConsentAdsPage, AD_TARGETING_FLG),
        (Texts.Com.ConsentStatistics, Texts.Com.ConsentStatisticsPage, ANALYTICS_FLG),
    ];

    private Dictionary<string, int> mValueMap = [];

    public required TabButtonGroup TabNode { get; init; }
    public required WebView mWebViewField { get; init; }
    public required CheckBoxExpansion check_button { get; init; }
    public required ButtonExpansion SelectedButton { get; init; }

    /// <summary>The player has answered, and did not just close the page.</summary>
    public bool IsDecided { get; private set; }
    /// <summary>
    /// Ticks land here at once, before a button is pressed, so read these values as an answer only
    /// when IsDecided is true.
    /// </summary>
    public IReadOnlyDictionary<string, int> Consents => mValueMap;

    [Screen("GDPRDialog")]
    private static SceneObject View(UiKit ui)
    {
        GDPRDialog dialog = null!;
        var tabs = ui.TabGroup(Inner, 88, [.. contents.Select(static content => (Phrase)content.Name)]);
        var page = ui.WebView(Inner, Height - PageTop - PageBottom);
        var check = ui.Check(Texts.Com.ConsentAllow, color: Tint.Text);
        ButtonExpansion Answer(TextId words, ButtonLook look, Action choose)
        {
            var button = ui.Button(words, look, 288, 112);
            button.onClick += () =>
            {
                // None and all overwrite both flags here, before the answer counts; the middle
                // button leaves the map as it was ticked.
                choose();
                dialog.IsDecided = true;
            };
            return button;
        }
        var (none, selected, all) = (
            Answer(Texts.Com.ConsentNone, ButtonLook.Night, () => dialog.SetAll(0)),
            Answer(Texts.Com.ConsentAsChosen, ButtonLook.Primary, static () => { }),
            Answer(Texts.Com.ConsentAll, ButtonLook.Light, () => dialog.SetAll(1))
        );
        tabs.SetOnTabChangeEvent(_ => dialog.ShowTab());
        check.CheckBoxChanged += isOn => dialog.OnCheck(isOn);
        var (box, title) = ui.DialogBox(
            Width,
            Height,
            UiKit.At(tabs, .5f, 1, 0, -216),
            UiKit.At(page, .5f, 1, 0, -PageTop - page.Owner.Rect.Height / 2),
            UiKit.At(check, .5f, 0, 0, 262),
            UiKit.At(ui.Row(18, none, selected, all), .5f, 0, 0, 112)
        );
        title.Content = ui.Of(Texts.Com.Consents);
        return ui.Dialog(
            box,
            dialog = new GDPRDialog
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                buttons = [none, selected, all],
                TabNode = tabs,
                mWebViewField = page,
                check_button = check,
                SelectedButton = selected,
            }
        );
    }

    /// <summary>
    /// Works on a copy, so ticks do not alter the caller's dictionary, and drops the decision of an
    /// earlier showing.
    /// </summary>
    public void Setting(IReadOnlyDictionary<string, int> consents) => (mValueMap, IsDecided) = (consents.ToDictionary(), false);

    public override void BeforeLoad(Action loadEvent)
    {
        TabNode.Setup((int)TAB.SUMMARY);
        ShowTab();
        base.BeforeLoad(loadEvent);
    }

    private void ShowTab()
    {
        // A negative index falls back to the summary instead of failing.
        var (_, page, flag) = contents[Math.Max(0, TabNode.currentIndex)];
        mWebViewField.LoadHTML(Words.Of(World, page));
        check_button.Owner.Active = flag != "";
        // A flag missing from the map reads as 0, so the box starts unticked.
        check_button.SetupCheckBox(mValueMap.GetValueOrDefault(flag) == 1);
        ShowNames();
    }

    private void OnCheck(bool isOn)
    {
        // The summary has no flag, so a change there stores nothing.
        if (contents[TabNode.currentIndex].Flag is { Length: > 0 } flag)
            mValueMap[flag] = isOn ? 1 : 0;
        ShowNames();
    }

    private void SetAll(int value)
    {
        foreach (var flag in new[] { AD_TARGETING_FLG, ANALYTICS_FLG })
            mValueMap[flag] = value;
    }

    /// <summary>Each tab shows its own state, also while another one is read. Without a consent there is nothing chosen.</summary>
    private void ShowNames()
    {
        SelectedButton.Enable(mValueMap.GetValueOrDefault(AD_TARGETING_FLG) == 1 || mValueMap.GetValueOrDefault(ANALYTICS_FLG) == 1);
        // Tabs and contents are paired by position. With ads at 1 and statistics missing, the
        // second tab puts its name into the yes wording, the third into the no wording, and the
        // summary keeps its bare name.
        foreach (var (tab, (name, _, flag)) in TabNode.tabButtons.Zip(contents))
            tab.words.Content =
                flag == ""
                    ? Words.Of(World, name)
                    : Words.Of(
                        World,
                        mValueMap.GetValueOrDefault(flag) == 1 ? Texts.Com.ConsentYes : Texts.Com.ConsentNo,
                        Words.Of(World, name)
                    );
    }
}
