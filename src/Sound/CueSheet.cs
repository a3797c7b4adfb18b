using System.Collections.Concurrent;
using System.Text.Json;
using System.Text.Json.Serialization;
using Vortan.Engine.Sound;
using Vortan.Sound.Cues;
using Vortan.Sound.Instruments;
using Vortan.Sound.Music;

namespace Vortan.Sound;

/// <summary>
/// A named bank of cues. It stores recipes, not samples: all music as samples would take over 100 MB, while a
/// recipe becomes sound in a fraction of a second, on a worker thread.
/// </summary>
public sealed class CueSheet
{
    private static readonly JsonSerializerOptions Format = new() { WriteIndented = false, Converters = { new MeterConverter() } };
    private readonly Dictionary<int, Recipe> recipes;
    private readonly ConcurrentDictionary<(int Cue, int Block, int Take), Lazy<SoundClip>> rendered = new();
    private readonly ConcurrentDictionary<int, int> heard = new();

    internal CueSheet(string name, IEnumerable<Recipe> cues)
    {
        Name = name;
        recipes = cues.ToDictionary(c => c.Id);
    }

    public string Name { get; }
    public IReadOnlyCollection<int> CueIds => recipes.Keys;

    /// <summary>By which of the player's volumes a cue is heard: "M_BGM", "M_SE", "M_VOICE" or "M_BGS".</summary>
    public string CategoryOf(int cue) => Find(cue).Category;

    /// <summary>Whether a cue sounds higher the more energy a fighter has.</summary>
    public bool FollowsEnergy(int cue) => Find(cue) is Cue { FollowsEnergy: true };

    /// <summary>How many samples of one cue are kept: repeated hits must not sound stamped.</summary>
    public int Takes(int cue) => Find(cue).Takes;

    /// <summary>The take to play next. Takes follow one another, so no cry is repeated, and each is made while the previous one plays.</summary>
    public int NextTake(int cue)
    {
        var takes = Takes(cue);
        var take = heard.TryGetValue(cue, out var last) ? (last + 1) % takes : 0;
        if (take != 0 && !IsReady(cue, take: take))
            take = 0;
        heard[cue] = take;
        var next = (take + 1) % takes;
        if (!IsReady(cue, take: next))
            Task.Run(() => Render(cue, take: next));
        return take;
    }

    /// <summary>
    /// The sound of a cue, rendered when first asked for. An id that the sheet lacks gives a short neutral tone,
    /// so that the gap is heard and does not disturb. A block is a section of music that changes with the scene.
    /// </summary>
    public SoundClip Render(int cue, int block = 0, int take = 0) =>
        rendered
            .GetOrAdd(
                (cue, block, take),
                key =>
                    new(() =>
                    {
                        var recipe = Find(key.Cue);
                        var clip = Perform(recipe, key.Block, key.Take);
                        if (recipe.HasOpening && key.Block == 0)
                            rendered.TryRemove((key.Cue, MusicCue.OpeningBlock, key.Take), out _);
                        // A song leaves twice its size behind, and a fight litters so little that nothing else would clear it away.
                        if (!recipe.IsShort && key.Block != MusicCue.OpeningBlock)
                            GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
                        return clip;
                    })
            )
            .Value;

    /// <summary>
    /// What can be heard soonest: of a long piece that is not ready its <see cref="SoundClip.IsOpening">opening</see>. The whole has the same
    /// beginning and takes over from there.
    /// </summary>
    public SoundClip RenderFirst(int cue, int block = 0) =>
        Render(cue, block == 0 && Find(cue).HasOpening && !IsReady(cue) ? MusicCue.OpeningBlock : block);

    /// <summary>True when the sound, or the opening of a long one, can start in this frame.</summary>
    public bool CanBegin(int cue) => IsReady(cue) || IsReady(cue, MusicCue.OpeningBlock);

    /// <summary>True when the sound can start in this frame.</summary>
    public bool IsReady(int cue, int block = 0, int take = 0) =>
        rendered.TryGetValue((cue, block, take), out var clip) && clip.IsValueCreated;

    /// <summary>Renders all short cues on worker threads; music is rendered when asked for.</summary>
    public Task PrepareAsync() =>
        Task.Run(() =>
            Parallel.ForEach(
                recipes.Values.Where(r => r.IsShort),
                new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) },
                r => Render(r.Id)
            )
        );

    public byte[] Write() => JsonSerializer.SerializeToUtf8Bytes(new Stored(Name, [.. recipes.Values]), Format);

    public static CueSheet Read(ReadOnlySpan<byte> file)
    {
        var stored = JsonSerializer.Deserialize<Stored>(file, Format) ?? throw new InvalidDataException("An empty cue sheet.");
        return new CueSheet(stored.Name, stored.Cues);
    }

    private SoundClip Perform(Recipe recipe, int block, int take)
    {
        var loop = recipe.Play(block, (uint)take + 1);
        var samples = new float[loop.Sound.Length * 2];
        for (var i = 0; i < loop.Sound.Length; i++)
            (samples[i * 2], samples[i * 2 + 1]) = (loop.Sound.Left[i], loop.Sound.Right[i]);
        bool isOpening = recipe.HasOpening && block == MusicCue.OpeningBlock;
        return new SoundClip($"{Name}/{recipe.Id}{(isOpening ? "/opening" : "")}", samples, Signal.Tone.Rate, 2)
        {
            IsOpening = isOpening,
            LoopStart = Math.Max(0, loop.LoopStart),
            LoopEnd = Math.Max(0, loop.LoopEnd),
            IsSign = recipe.IsSign,
        };
    }

    private Recipe Find(int cue) => recipes.GetValueOrDefault(cue) ?? SystemCues.Unknown;

    private sealed record Stored(string Name, Recipe[] Cues);

    private sealed class MeterConverter : JsonConverter<Meter>
    {
        private static readonly Dictionary<string, Meter> names = new()
        {
            ["4"] = Meter.Four,
            ["3"] = Meter.Three,
            ["6"] = Meter.Six,
            ["5"] = Meter.Five,
            ["7"] = Meter.Seven,
        };

        public override Meter Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => names[reader.GetString()!];

        public override void Write(Utf8JsonWriter writer, Meter value, JsonSerializerOptions options) =>
            writer.WriteStringValue(names.First(n => n.Value == value).Key);
    }
}

/// <summary>What one cue is made of.</summary>
[
    JsonDerivedType(typeof(Cue), "cue"),
    JsonDerivedType(typeof(MusicCue), "music"),
    JsonDerivedType(typeof(CallCue), "call"),
    JsonDerivedType(typeof(PlaceCue), "place")
]
internal abstract record Recipe(int Id)
{
    [JsonIgnore]
    public virtual bool IsShort => true;

    [JsonIgnore]
    public virtual int Takes => 1;

    [JsonIgnore]
    public virtual string Category => "M_SE";

    /// <summary>It tells the player something, and must be heard among blows.</summary>
    [JsonIgnore]
    public virtual bool IsSign => false;

    /// <summary>It takes long to make, and its first bars do not.</summary>
    [JsonIgnore]
    public virtual bool HasOpening => false;

    public abstract Loop Play(int block, uint take);
}

/// <summary>Music; each block adds a part, and the last one ends the piece.</summary>
/// <param name="Finish">A piece that follows when the first one has reached its goal.</param>
internal sealed record MusicCue(int Id, Piece Piece, bool HasBlocks = false, Piece? Finish = null) : Recipe(Id)
{
    public const int OpeningBlock = -1,
        RestBlock = 1,
        FinishBlock = 2,
        CloseBlock = 3;
    public override bool IsShort => false;
    public override bool HasOpening => !HasBlocks;
    public override string Category => "M_BGM";

    public override Loop Play(int block, uint take) =>
        !HasBlocks && block == 0 ? Performance.Play(Piece)
        : !HasBlocks && block == OpeningBlock ? Performance.Open(Piece)
        : block == RestBlock && Piece.LayersAtRest is { } layers ? Performance.Play(Piece with { Layers = layers })
        : block == FinishBlock && Finish != null ? Performance.Play(Finish)
        : !HasBlocks || block == CloseBlock ? new Loop(Performance.Close(Piece), -1, -1)
        : Performance.Play(Pieces.Block(Piece, block));
}

/// <summary>A fighter's call, for example a shout with a strike.</summary>
internal sealed record CallCue(int Id, Timbre Voice, Call Call) : Recipe(Id)
{
    public override int Takes => 3;
    public override string Category => "M_VOICE";

    public override Loop Play(int block, uint take) => new(VoiceCues.Render(Voice, Call, take), -1, -1);
}

/// <summary>The wind of a place, without end.</summary>
internal sealed record PlaceCue(int Id, Place Place) : Recipe(Id)
{
    public override bool IsShort => false;
    public override string Category => "M_BGS";

    public override Loop Play(int block, uint take)
    {
        var (sound, start) = Ambience.Come(Ambience.Render(Place));
        return new Loop(sound, start, sound.Length);
    }
}
