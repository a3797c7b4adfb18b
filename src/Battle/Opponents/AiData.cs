using Vortan.Battle.Contests;

namespace Vortan.Battle.Opponents;

/// <summary>
/// How somebody plays whom no person plays. A team names one in <see cref="Setting.TeamInfo.aiDataAssetName"/>.
/// The decision tree is asked in every phase and names a state; the state's tree acts until it ends or another state is named.
/// </summary>
public sealed record AiData
{
    /// <summary>The state in which everybody begins.</summary>
    public const string InitialAction = nameof(InitialAction);

    /// <summary>Plays for the player while he watches.</summary>
    public const string AutoMode = "AutoModeAiData";

    /// <summary>The same beside a partner: steps in for him, and draws their opponent away when he is weak.</summary>
    public const string Partner = "PartnerAiData";

    /// <summary>For friendly fights, and for everybody of whom nothing else is known.</summary>
    public const string Sparring = "Duellist0";

    /// <summary>For those who are still learning.</summary>
    public const string Gentle = "GentleAiData";

    public required Node decisionTree { get; init; }

    /// <summary>By the names of states.</summary>
    public required Dictionary<string, Node> behaviorTreeMap { get; init; }

    /// <summary>
    /// Phases for which he gives himself away before he opens an attack. With one of them a swipe within a third of a second
    /// still evades; with none, only the slower arts can be evaded.
    /// </summary>
    public int noticePhases { get; init; } = 1;

    /// <summary>
    /// Phases for which he gathers the wind before he plays a great art. Nobody can evade it, so there has to be the time for a blow.
    /// </summary>
    public int gatheringPhases { get; init; }

    /// <summary>Seconds of battle time from one great art to the next.</summary>
    public int greatArtsPause { get; init; }

    /// <summary>Phases for which he opens no attack against somebody who has just got up or come in.</summary>
    public int sparingPhases { get; init; }

    /// <summary>
    /// Phases after an attack of his own for which he is off his guard. Then everything hits him; at all other times he answers one kind of
    /// attack, and the screen shows which. With 0 he never shows it, and notices what he can.
    /// </summary>
    public int restPhases { get; init; }

    /// <summary>The same after he has answered somebody who ran into his guard: whoever tries again at once gets through.</summary>
    public int restAfterAnswer { get; init; }

    /// <summary>A card that has run into his guard comes back to the other one's hand, but it has cost energy, twice as much as one that hits.</summary>
    public bool takesEnergy { get; init; }

    /// <summary>Phases for which he stands on his guard before he opens the next attack.</summary>
    public int guardPhases { get; init; }

    /// <summary>So often he lets the other one strike or play a card before he opens the next attack, however slow that one is.</summary>
    public int turnsBetween { get; init; }

    /// <summary>Phases for which he waits for that on his guard.</summary>
    public int longestWait { get; init; }

    /// <summary>A card that he has stopped comes through when it is played again.</summary>
    public bool letsAgain { get; init; }

    /// <summary>The other one still learns: whatever he does meanwhile, he is not struck.</summary>
    public bool isGentle { get; init; }

    /// <summary>He never steps out of a Finisher's way, nor stops it: somebody has saved seven pennants for it, and is to see what it does.</summary>
    public bool letsFinish { get; init; }

    /// <summary>So many cards he stops in a battle: one is an event, and more are a nuisance. A blow that was under way already does not count.</summary>
    public int mostStopped { get; init; } = int.MaxValue;

    /// <summary>How he plays against somebody who only watches. Whoever learns nothing is not spared.</summary>
    public AiData? unsparing { get; init; }

    /// <summary>How he plays against somebody who has done nothing for a while. Whoever acts again meets him as he was.</summary>
    public AiData? pressing { get; init; }

    /// <summary>Phases until then.</summary>
    public int patience { get; init; }

    /// <summary>How he plays against somebody who is never long without an action. Whoever takes his time again meets him as he was.</summary>
    public AiData? brisk { get; init; }

    /// <summary>
    /// The share of his full health that an ultimate art takes at most; 1 for no such limit. Whoever still learns is to see his opponent
    /// fight.
    /// </summary>
    public float greatestLoss { get; init; } = 1;

    /// <summary>The share of the player's full health that one of his own ultimate arts takes at most.</summary>
    public float greatestHarm { get; init; } = 1;

    /// <summary>The same by all blows of one row, up to when the player stands again.</summary>
    public float greatestRow { get; init; } = 1;

    /// <summary>The same by a whole Finisher whose card was not guessed.</summary>
    public float greatestFinisher { get; init; } = 1;

    /// <summary>The same by a blow with which he answers an attack, whatever he strikes with.</summary>
    public float greatestAnswer { get; init; } = 1;

    /// <summary>
    /// The share that such a blow takes at least from whoever has played a card into his shield. However strong a party is, it pays to look.
    /// </summary>
    public float leastAnswer { get; init; }

    /// <summary>So many times as much both are for whoever does it again before he has had the time to look.</summary>
    public float repeatedAnswer { get; init; } = 1;

    public bool useRisingRushResultControl { get; init; }

    /// <summary>Seconds that the player has more to choose his card in a rising rush.</summary>
    public float choicePatience { get; init; }

    /// <summary>The player's chance to win his rising rush, by the card that ends it. Percent.</summary>
    public int[] playerOffenseRRWinPercentage { get; init; } = [100, 100, 100, 100];

    /// <summary>By how much that chance falls for the card that is expected. Percent.</summary>
    public int insight { get; init; }

    /// <summary>The player's chance to get away from a rising rush, by the card that he names. Percent.</summary>
    public int[] playerDefenseRRWinPercentage { get; init; } = [100, 100, 100, 100];

    /// <summary>Where he stops the gauge of a clash, from 0 to 1, and how far he may be off.</summary>
    public float dokabakiScoreRate { get; init; } = .5f;
    public float dokabakiScoreVariabilityRate { get; init; } = .05f;

    public ClashBar clashBar { get; init; } = ClashBar.Usual;

    /// <summary>In so many of a hundred fights he lets it come to a clash at all. Only those who spare beginners do not always.</summary>
    public int clashPercent { get; init; } = 100;

    /// <summary>Cards with a ball of the rising rush or an ability go first.</summary>
    public bool enablePrioritizingBallAndAbility { get; init; }
}

/// <summary>All of them by name.</summary>
public sealed class AiPlans
{
    public Dictionary<string, AiData> plans { get; init; } = [];

    /// <summary>How many of a hundred Finishers end with each kind of card, by the number of the fighter.</summary>
    public Dictionary<int, int[]> habits { get; init; } = [];

    public AiData? Find(string name) => plans.GetValueOrDefault(name);
}
