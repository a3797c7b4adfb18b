using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Rules;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>One command of one player: what a rule may see and change.</summary>
public sealed class Turn
{
    internal Turn(Player player, Game game, long now) => (Player, Game, Now) = (player, game, now);

    /// <summary>Messages to other players, sent once the command is stored.</summary>
    internal List<(long Uid, Response Message)> Messages { get; } = [];

    /// <summary>The answer comes later, with <see cref="Messages"/> of another turn or from a clock.</summary>
    internal bool IsAnsweredLater { get; set; }

    /// <summary>Refuses in words, but what the command has changed stays.</summary>
    internal Status? Closing { get; set; }

    internal Game Game { get; }
    public Player Player { get; }

    /// <summary>Sends a message that wasn't requested. Players who are offline don't get it; a refused command sends nothing.</summary>
    public void Tell<T>(long uid, T message)
        where T : Response, IPush => Messages.Add((uid, message));

    /// <summary>Unix time in milliseconds.</summary>
    public long Now { get; }
    public DateTime Time => DateTime.UnixEpoch.AddMilliseconds(Now);
    public OriginalMasterData Master => Game.Content.Master;
    public Random Random => Game.Random;

    /// <summary>The player reads Japanese. Clients number the languages of their texts.</summary>
    public bool IsJapanese => Player.Profile.Language == 0;

    /// <summary>The game's day.</summary>
    public int Day => GameDay.Of(Now);
}
