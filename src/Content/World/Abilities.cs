using Vortan.Battle.Teams;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Rules.Master;

namespace Vortan.Content.World;

/// <summary>The cards of a hand; their numbers are also those of the kinds of arts.</summary>
internal static class Cards
{
    public const int Strike = 1,
        Shot = 2,
        Special = 3,
        Extra = 4,
        Ultimate = 5;

    /// <summary>A strike that brings its fighter energy.</summary>
    public const int Breeze = 6;

    /// <summary>Takes the ultimate card's place in some forms.</summary>
    public const int Awakening = 7;
}

/// <summary>How tables call the abilities. What these do stands with each <see cref="Person"/> and in <see cref="AbilityBook"/>.</summary>
internal static class Abilities
{
    public static int Main(int character) => character * 10 + 1;

    /// <summary>Takes the main ability's place after the first awakening.</summary>
    public static int AwakenedMain(int character) => character * 10 + 3;

    /// <summary>-1 for fighters without one.</summary>
    public static int Talent(CastMember member) => Person.Get(member.Name).Talent != null ? member.Id * 10 + 2 : -1;

    /// <summary>Acts in the ring and behind the team, more so with each step of rank.</summary>
    public static int Reserve(int character, int step) => 300_000 + character * 10 + step;

    /// <summary>What an awakening gives, more so with each step.</summary>
    public static int Awakened(int character, int step) => 400_000 + character * 10 + step;

    /// <summary>What some boards teach all fighters of a style, from 1 to <see cref="Taughts"/>.</summary>
    public static int Taught(Style style, int step) => 230_000 + (int)style * 10 + step;

    public const int Taughts = 3;

    /// <summary>Takes the first step's place on boards of fighters who can awaken, and grows with the awakening.</summary>
    public const int AwakenedTaught = Taughts + 1;

    /// <summary>Behind the awakening's core of the second board.</summary>
    public const int TaughtByAwakening = Taughts + 2;

    public static int Extra(Style style) => 200_000 + (int)style;

    public static int Special(Wind wind) => 200_100 + (int)wind;

    /// <summary>The number of an extra card's description.</summary>
    public static int ExtraDetail(Style style) => 10 + (int)style;

    /// <summary>The number of a special card's description.</summary>
    public static int SpecialDetail(Wind wind) => 20 + (int)wind;

    /// <summary>The number of a description that only one fighter's card has.</summary>
    public static int OwnDetail(CastMember member, int card) => 1000 + FighterTables.ArtsOf(Cast.Get(member.Name).Id, card);

    /// <summary>The same for the special card of an awakened fighter.</summary>
    public static int AwakenedDetail(CastMember member) => OwnDetail(member, Cards.Awakening);

    /// <param name="step">Up to <see cref="PlainPieces"/> the same ability, which begins higher with each step; then <see cref="OtherPieces"/> others.</param>
    public static int Equipment(EquipmentLine line, int step) => 220_000 + (int)line * 10 + step;

    public const int PlainPieces = 3,
        OtherPieces = 3;

    /// <summary>The ability of the hero's form from the story, in place of her own.</summary>
    public const int Windborne = 250_000;

    /// <summary>Of the card of that name.</summary>
    public const int Breeze = 260_000;

    /// <summary>Open with enough stars.</summary>
    public const int StrongArms = 270_001;

    /// <summary>Acts only in the event.</summary>
    public const int HomeRegatta = 270_002;

    /// <summary>Acts only while the giants parade, and not in battles.</summary>
    public const int EyeToEye = 270_004;

    /// <summary>Only of the chapters' last bosses.</summary>
    public const int LastStand = 270_003;

    /// <summary>What a stage lends to fighters who suit it. The stage says how much.</summary>
    public const int Favour = 240_000;

    /// <summary>Lent by some stages in its place: a gain and a loss.</summary>
    public const int Daring = 240_001;

    public static void AddTo(OriginalMasterData master)
    {
        var book = new AbilityBook();
        master.ability_effect_master.data.AddRange(book.EffectRows);
        master.ability_master.data.AddRange(book.AbilityRows);
        foreach (var type in new[] { ArtsType.Strike, ArtsType.Shot, ArtsType.Special, ArtsType.Extra })
            Add(Cards.Strike + (int)type, type);
        Add(Cards.Ultimate, ArtsType._Ultimate);
        Add(Cards.Breeze, ArtsType.Strike, (short)ArtsAbilityIconType.Support, Breeze);
        Add(Cards.Awakening, ArtsType._Arousal);

        void Add(int id, ArtsType type, short picture = -1, int ability = -1) =>
            master.artscard_master.data.Add(
                new()
                {
                    artscard_id = id,
                    artscard_category = (short)type,
                    artscard_subcategory = picture,
                    artscard_name_id = id,
                    artscard_detail_id = id,
                    ability_id = ability,
                    release_flag = 1,
                }
            );
    }
}
