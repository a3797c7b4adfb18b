using Vortan.Api;

namespace Vortan.Game.Crews;

/// <summary>Another crew, with its own words and what it has reached.</summary>
public sealed class CargoDetailDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int CurrentSeason = -1;

    private GuildBasicInfo crew = new();
    private GetGuildInfoResponse? info;

    public required FrameIcon emblem { get; init; }
    public required Text facts { get; init; }

    public void Setting(GuildBasicInfo shown) => crew = shown;

    [Screen("CargoDetailDialog")]
    private static SceneObject View(UiKit ui)
    {
        var emblem = ui.FrameIcon(220);
        var facts = ui.Paragraph("", BoxDialogs.Inner, Style.Body, Tint.Text, Align.Center);
        var close = ui.Button(Texts.Com.Close, ButtonLook.Night, 400, 112);
        return ui.Box(ui.Of(Kind.CARGO, 4025), frame => new CargoDetailDialog(frame) { emblem = emblem, facts = facts, buttons = [close] }, emblem, facts, close);
    }

    protected override IEnumerator Load()
    {
        // Without a crew there is nothing to ask.
        if (crew.GuildId <= 0) yield break;
        yield return CargoFunction.Ask(Root, new GetGuildInfoRequest(0, crew.GuildId, "", CurrentSeason), answer => info = answer);
    }

    protected override void Show()
    {
        Title = crew.GuildName.ToString();
        CargoFunction.ShowEmblem(emblem, crew.IconId);
        var place = info is { RankingOverall: > 0 } ? Words.Of(World, Texts.Cargo.PlaceNow, info.RankingOverall) : Words.Of(World, Kind.CARGO, 6307);
        facts.Content = $"{crew.DetailText}\n{CargoFunction.Describe(World, crew)}\n{place}, {Words.Of(World, Texts.Cargo.PointsNow, Numbers.Grouped(info?.PointOverall ?? 0))}\n{Words.Of(World, Kind.CARGO, 6309, crew.GuildCode)}".Trim();
    }
}
