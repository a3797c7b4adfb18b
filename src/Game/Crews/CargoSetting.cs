using Vortan.Api;
using Vortan.Rules;

namespace Vortan.Game.Crews;

/// <summary>Founding a crew, and later changing, leaving or ending it.</summary>
public sealed class CargoSetting(PageFrame frame) : MenuPage(frame)
{
    private const int CurrentSeason = -1;

    private GuildBasicInfo crew = new() { IconId = 1 };

    public required InputField nameField { get; init; }
    public required InputField textField { get; init; }
    public required FrameIcon emblem { get; init; }
    public required Text policyText { get; init; }
    public required Text entryText { get; init; }
    public required Text saveText { get; init; }
    public required ButtonExpansion saveButton { get; init; }
    public required ButtonExpansion leaveButton { get; init; }
    public required Text leaveText { get; init; }

    private static bool IsJoined => UserDataRoot.Instance.UserData.Cargo.CargoHome.isJoined;
    private static bool CanChange => !IsJoined || CargoFunction.IsCaptain;

    [Screen("CargoSetting")]
    private static SceneObject View(UiKit ui)
    {
        CargoSetting page = null!;
        var name = ui.Field(ui.Of(Kind.CARGO, 5200), 1000, 100, mostCharacters: Names.MostLetters);
        var text = ui.Field(ui.Of(Kind.CARGO, 5400), 1000, 100, mostCharacters: Names.MostWords);
        var emblem = ui.FrameIcon(260);
        var policy = ui.Button("", out var policyWords, ButtonLook.Light, 1000, 100);
        var entry = ui.Button("", out var entryWords, ButtonLook.Light, 1000, 100);
        var save = ui.Button(Texts.Cargo.Found, out var saveWords, ButtonLook.Primary, 1000, 112, "check");
        var leave = ui.Button("", out var leaveWords, ButtonLook.Danger, 1000, 100);
        emblem.button!.onClick += () => page.Run(page.ChooseEmblem());
        policy.onClick += () => page.Run(page.ChoosePolicy());
        entry.onClick += () => page.ChangeEntry();
        save.onClick += () => page.Run(page.Save());
        leave.onClick += () => page.Run(page.Leave());
        return ui.Page(PageKind.Actions, ui.Of(Kind.CARGO, 5101), frame => page = new CargoSetting(frame)
        {
            nameField = name, textField = text, emblem = emblem, policyText = policyWords, entryText = entryWords, saveText = saveWords, saveButton = save, leaveButton = leave, leaveText = leaveWords,
        }, emblem, name, text, policy, entry, save, leave);
    }

    protected override IEnumerator Load()
    {
        if (!IsJoined) yield break;
        yield return CargoFunction.Ask(Root, new GetGuildInfoRequest(0, UserDataRoot.Instance.UserData.Cargo.CargoHome.response!.GuildId, "", CurrentSeason), answer => crew = answer.GuildBasicInfo);
        nameField.Text = crew.GuildName.ToString();
        textField.Text = crew.DetailText.ToString();
    }

    protected override void Show()
    {
        if (IsJoined) Title = crew.GuildName.ToString();
        CargoFunction.ShowEmblem(emblem, crew.IconId);
        policyText.Content = CargoFunction.PolicyOf(World, crew.PolicyId);
        entryText.Content = CargoFunction.EntryOf(World, crew.EntrySetting);
        saveText.Content = Words.Of(World, IsJoined ? Texts.Cargo.Unsaved : Texts.Cargo.Found);
        leaveText.Content = Words.Of(World, Kind.CARGO, CargoFunction.IsCaptain ? 5007 : 5013);
        nameField.Owner.Active = !IsJoined;
        textField.Owner.Active = saveButton.Owner.Active = CanChange;
        leaveButton.Owner.Active = IsJoined;
        Arrange();
    }

    private IEnumerator ChooseEmblem()
    {
        if (!CanChange) yield break;
        var icons = DataBaseRoot.Original.guild_icon.data;
        var items = UserDataRoot.Instance.ItemParameter;
        var pick = Root.Choose(Words.Of(World, Kind.CARGO, 5300), [.. icons.Select(icon => items.GetItemName((ItemCategory.Type)icon.icon_category_id, icon.icon_target_id))], icons.FindIndex(icon => icon.icon_id == crew.IconId));
        yield return pick;
        if (pick.Index is not { } index) yield break;
        crew.IconId = icons[index].icon_id;
        crew.IconCategory = (byte)icons[index].icon_category_id;
        Show();
    }

    private IEnumerator ChoosePolicy()
    {
        if (!CanChange) yield break;
        var pick = Root.Choose(Words.Of(World, Kind.CARGO, 5101), [.. Enumerable.Range(0, CargoFunction.Policies).Select(policy => CargoFunction.PolicyOf(World, policy))], crew.PolicyId);
        yield return pick;
        crew.PolicyId = pick.Index ?? crew.PolicyId;
        Show();
    }

    private void ChangeEntry()
    {
        if (CanChange) crew.EntrySetting = (byte)(crew.EntrySetting == 0 ? 1 : 0);
        Show();
    }

    private IEnumerator Save()
    {
        var isDone = false;
        if (IsJoined)
        {
            yield return CargoFunction.Ask(Root, new UpdateGuildRequest(0, crew.IconCategory, crew.IconId, crew.PolicyId, textField.Text, crew.EntrySetting), _ => isDone = true);
            if (isDone) yield return Root.Notice(Words.Of(World, Kind.CARGO, 5002));
            yield break;
        }
        var cost = DataBaseRoot.Original.guild_common_setting.Number("item_num", 0);
        var question = Root.Confirm(Words.Of(World, Texts.Cargo.FoundFor, nameField.Text, Numbers.Grouped(cost)));
        yield return question;
        if (!question.IsYes) yield break;
        yield return CargoFunction.Ask(Root, new SetupGuildRequest(0, nameField.Text, crew.IconCategory, crew.IconId, crew.PolicyId, textField.Text, crew.EntrySetting, TimeFunction.NowUnixTime), _ => isDone = true);
        if (!isDone) yield break;
        yield return Root.Notice(Words.Of(World, Kind.CARGO, 5107));
        yield return CargoFunction.Refresh(Root);
        Root.Open<CargoTop>();
    }

    private IEnumerator Leave()
    {
        var (isCaptain, isDone) = (CargoFunction.IsCaptain, false);
        var days = Math.Max(1, DataBaseRoot.Original.guild_common_setting.Number("entry_interval", 0) / 1440);
        var question = Root.Confirm(Words.Of(World, Kind.CARGO, isCaptain ? 5009 : 5015, days));
        yield return question;
        if (!question.IsYes) yield break;
        if (isCaptain) yield return CargoFunction.Ask(Root, new BreakupGuildRequest(0, TimeFunction.NowUnixTime), _ => isDone = true);
        else yield return CargoFunction.Ask(Root, new OptoutGuildRequest(0, TimeFunction.NowUnixTime), _ => isDone = true);
        if (!isDone) yield break;
        yield return Root.Notice(Words.Of(World, Kind.CARGO, isCaptain ? 5012 : 5018));
        Root.Open<CargoSearch>();
    }
}
