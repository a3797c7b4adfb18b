using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Net;

namespace Vortan.Game.Crews;

/// <summary>What all screens of a crew share: asking the server, and telling the player what he can do when it refuses.</summary>
public static class CargoFunction
{
    /// <summary>Refusals that have words of their own in the crews' texts.</summary>
    private static readonly HashSet<short> known = [1007, 30105, 30106, 30107, 30109, 30110, 30111, 30113, 30115, 30116, 30120, 30200, 30201, 30206, 30210];

    private const int FirstPolicy = 6402, AnyPolicy = 6406;
    public const int Policies = 4;

    private static UserData.CargoData.CargoHomeData Home => UserDataRoot.Instance.UserData.Cargo.CargoHome;

    public static IEnumerator Ask<TResponse>(SceneRoot root, IRequest<TResponse> request, Action<TResponse>? onSucceeded = null) where TResponse : Response
    {
        short refusal = 0;
        yield return ClientRequest.Instance.Request(request, onSucceeded, answer =>
        {
            refusal = answer.ResultStatus;
            return !known.Contains(refusal);
        });
        if (known.Contains(refusal)) yield return root.Notice(Words.Of(root.World, Kind.CARGO, refusal));
    }

    /// <summary>Where the player stands, and what he has not heard yet.</summary>
    public static IEnumerator Refresh(SceneRoot root) => Ask(root, new GetGuildHomeInfoRequest(0, TimeFunction.NowUnixTime), Home.UpdateHomeInfo);

    public static bool IsCaptain => Home.isCargoMaster;

    /// <summary>One-time news, by the state in which the server told them.</summary>
    public static int? NewsOf(GetGuildHomeInfoResponse home) => home.GuildEntryStatus switch
    {
        3 => 4019,
        4 => 4020,
        6 or 7 => 9012,
        8 => 9015,
        9 => 9016,
        10 => 9021,
        _ => null,
    };

    public static string PolicyOf(World world, int policy) => Words.Of(world, Kind.CARGO, policy is >= 0 and < Policies ? FirstPolicy + policy : AnyPolicy);
    public static string EntryOf(World world, int entry) => Words.Of(world, Kind.CARGO, entry == 0 ? 6503 : 6504);
    public static string TierOf(World world, int tier) => Words.Of(world, Kind.CARGO_TIER, tier);

    public static void ShowEmblem(FrameIcon icon, int emblem)
    {
        if (DataBaseRoot.Original.guild_icon.data.Find(row => row.icon_id == emblem) is not { } row) icon.ShowEmpty();
        else if ((ItemCategory.Type)row.icon_category_id == ItemCategory.Type.SHARD) icon.ShowFace(row.icon_target_id);
        else icon.ShowThing((ItemCategory.Type)row.icon_category_id, row.icon_target_id);
    }

    public static string Describe(World world, GuildBasicInfo crew) =>
        $"{TierOf(world, crew.TierId)}, {Words.Of(world, Texts.Cargo.MembersOf, crew.MemberCount, crew.MemberMax)}\n{PolicyOf(world, crew.PolicyId)}, {EntryOf(world, crew.EntrySetting)}";
}
