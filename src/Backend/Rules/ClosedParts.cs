using System.Globalization;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Core;
using Vortan.Engine;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;

namespace Vortan.Backend.Rules;

/// <summary>Parts of the game that a file in the servers' folder closes for a while. It is read again whenever it has changed.</summary>
internal sealed class ClosedParts(string folder)
{
    public const string FileName = "closed.txt";

    private const int UntilWhen = 112;

    /// <summary>As clients number the closed parts.</summary>
    private enum Part
    {
        None,
        Shop = 30002,
        Ranked = 30003,
        Draws = 30004,
        Stories = 30005,
        Events = 30006,
        Cup = 30007,
        Crews = 30008,
    }

    private sealed record Notice(DateTimeOffset? End, string English, string Japanese);

    private readonly string path = Path.Combine(folder, FileName);
    private DateTime written;
    private Dictionary<Part, Notice> notices = [];

    /// <summary>Refuses what opens a closed part. Results always pass, and so do the first steps of newcomers.</summary>
    public void Check(Request request, Turn turn)
    {
        if (PartOf(request, turn) is not Part.None and var part && Find(part, turn) != null && turn.HowFar().IsOnOwnFeet)
            throw new Refusal((Status)part);
    }

    /// <summary>What players read about it; empty for an open part.</summary>
    /// <param name="status">With which a command was refused.</param>
    public string Tell(int status, Turn turn)
    {
        if (Find((Part)status, turn) is not { } notice)
            return "";
        var words = turn.IsJapanese ? notice.Japanese : notice.English;
        if (notice.End is not { } end)
            return words;
        var until = turn.Game.Content.Texts(turn.IsJapanese ? LanguageKind.Japanese : LanguageKind.English).Text(Kind.PRB, UntilWhen);
        // Clients put their own time in its place.
        var mark = $"<conv-datetime=\"{end.ToOffset(TimeSpan.FromHours(9)):yyyy/MM/dd HH:mm:ss}\">";
        return $"{words}\n{LanguageMasterData.Fill(until, [mark])}";
    }

    /// <summary>Only commands whose refusal leads players out of the part: others would end at the title.</summary>
    private static Part PartOf(Request request, Turn turn) =>
        request switch
        {
            GetShopItemListRequest or CheckBeforePurchaseRequest => Part.Shop,
            RatingTopInfoRequest => Part.Ranked,
            GetGashaInfoRequest or ExecuteGashaRequest => Part.Draws,
            GetStoryTopInfoRequest => Part.Stories,
            GetStoryInfoRequest list => list.StoryType == (byte)StoryType.Event ? Part.Events : Part.Stories,
            PlayStoryBattleRequest battle => StoryTables.Of(turn.Master).WithStage(battle.StoryId) is [{ Type: StoryType.Event }, ..]
                ? Part.Events
                : Part.Stories,
            // A battle in the Tower that was interrupted can still be finished.
            GetTotalBattleLevelListRequest when turn.Player.Tower.BattleKey == "" => Part.Events,
            GetTournamentTopInfoRequest => Part.Cup,
            GetGuildHomeInfoRequest => Part.Crews,
            _ => Part.None,
        };

    private Notice? Find(Part part, Turn turn)
    {
        var changed = File.GetLastWriteTimeUtc(path);
        if (changed != written)
            (written, notices) = (changed, Read());
        return notices.GetValueOrDefault(part) is { } notice && (notice.End == null || notice.End > turn.Time) ? notice : null;
    }

    private Dictionary<Part, Notice> Read()
    {
        Dictionary<Part, Notice> read = [];
        if (!File.Exists(path))
            return read;
        foreach (var line in File.ReadLines(path).Where(static line => line.Trim() != "" && !line.StartsWith('#')))
        {
            var cells = line.Split('|', StringSplitOptions.TrimEntries);
            var end = default(DateTime);
            if (
                cells is [var name, var time, var words, ..]
                && Enum.TryParse<Part>(name, ignoreCase: true, out var part)
                && part != Part.None
                && (time == "" || DateTime.TryParseExact(time, "yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture, default, out end))
            )
                read[part] = new(time == "" ? null : new DateTimeOffset(end), words, cells.ElementAtOrDefault(3) ?? words);
            else
                Log.Error($"{FileName}: this line closes nothing: {line}");
        }
        return read;
    }
}
