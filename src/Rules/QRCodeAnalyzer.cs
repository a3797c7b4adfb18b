using System.Globalization;
using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>
/// The short text in every code picture of the game: what the code is for, and its fields, with commas between. Whatever comes
/// from a picture may be forged: here only its form is judged, and the servers decide about the rest.
/// </summary>
public static class QRCodeAnalyzer
{
    public const int INVALID_STORY_ID = -1;

    /// <summary>Longer texts are none of ours.</summary>
    private const int MostLetters = 200;
    private const char Comma = ',';

    /// <summary>Times are written in letters, so that scanners don't take them for telephone numbers.</summary>
    private const string Digits = "kwrmbtphsy";

    public enum ContentTypeID
    {
        QRCodeStory = 1,
        FriendBattle,
        DopBattle,
        AlignSearch,
        DopRaidBattle,
        Invite,
        FriendRequest,
    }

    public sealed record CodeInfo(int contentType, IReadOnlyList<string> dataList);

    public sealed record QRStoryInfo(int groupId, int storyId);

    public sealed record QRDopInfo(bool isRaid, string token, int dopId);

    public sealed record QRAlignSearchInfo(string friendCode, long date);

    public static string CreateQRCodeStr(ContentTypeID type, params ReadOnlySpan<string> fields) =>
        string.Join(Comma, (ReadOnlySpan<string>)[((int)type).ToString(CultureInfo.InvariantCulture), .. fields]);

    /// <summary>The code by which two friends swap stamps. It grows old within minutes.</summary>
    public static string CreateAlignSearch(string friendCode, long now) =>
        CreateQRCodeStr(
            ContentTypeID.AlignSearch,
            friendCode,
            string.Concat(
                now.ToString(CultureInfo.InvariantCulture).Select(static digit => char.IsAsciiDigit(digit) ? Digits[digit - '0'] : digit)
            )
        );

    /// <summary>Null when the text is no code of the game.</summary>
    public static CodeInfo? Parse(string code) =>
        code.Length <= MostLetters && code.Split(Comma) is [var type, .. var fields] && Number(type) is { } number
            ? new(number, fields)
            : null;

    public static QRStoryInfo? ParseQRStory(OriginalMasterData master, CodeInfo code)
    {
        if (code.dataList is not [var group, var story] || Number(group) is not { } groupId)
            return null;
        // A stage that is gone still leads to its event.
        return new(groupId, Number(story) is { } id && master.story_master.GetData(id) != null ? id : INVALID_STORY_ID);
    }

    /// <summary>A room's token, or the friend code of who invites.</summary>
    public static string? ParseToken(CodeInfo code) => code.dataList is [{ Length: > 0 } token, ..] ? token : null;

    public static QRDopInfo? ParseDopBattle(CodeInfo code) =>
        (ContentTypeID)code.contentType is var type and (ContentTypeID.DopBattle or ContentTypeID.DopRaidBattle)
        && code.dataList is [{ Length: > 0 } token, var level, ..]
        && Number(level) is { } id
            ? new(type == ContentTypeID.DopRaidBattle, token, id)
            : null;

    public static QRAlignSearchInfo? ParseAlignSearch(CodeInfo code)
    {
        if (code.dataList is not [{ Length: > 0 } friendCode, var letters])
            return null;
        var digits = string.Concat(
            letters.Select(static letter => Digits.IndexOf(letter) is >= 0 and var digit ? (char)('0' + digit) : letter)
        );
        return long.TryParse(digits, NumberStyles.None, CultureInfo.InvariantCulture, out var date) ? new(friendCode, date) : null;
    }

    private static int? Number(string text) =>
        int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number) ? number : null;
}
