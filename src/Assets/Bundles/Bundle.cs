/*
 * Opens a bundle held in memory as a byte array and turns its entries into assets on demand. Open
 * checks the header and the table and makes entries that only point into the array. A request by
 * type and name goes through TypeOf, which settles the class, then through the private Load, which
 * locks the entry and reuses an object that is still alive, and only if there is none through
 * Read, which decodes the bytes by kind. Sprites come back to the same bundle for their texture.
 */
using System.Text;
using System.Text.Json;
using Vortan.Core;
using Vortan.Data.Files;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Rules.Master;

namespace Vortan.Assets.Bundles;

/// <summary>An open bundle. Assets are unpacked on request, on any thread, and shared while they are referenced.</summary>
public abstract class Bundle(string name)
{
    public string Name { get; } = name;
    public abstract IReadOnlyList<string> AssetNames { get; }

    /// <summary>The asset of this type and name; without a name the first of the type. Null when there is none.</summary>
    public abstract LoadedAsset? Load(Type type, string asset = "");

    /// <summary>The asset if it is already in use, without unpacking anything.</summary>
    public virtual LoadedAsset? FindHeld(Type type, string asset) => Load(type, asset);

    public T? Load<T>(string asset = "")
        where T : class => Load(typeof(T), asset)?.Value as T;
}

/// <summary>Reads what <see cref="BundleWriter"/> wrote. A damaged file ends in an <see cref="InvalidDataException"/>, never in a wild size.</summary>
public sealed class StoredBundle : Bundle, IPictureShelf
{
    /// <summary>
    /// The header is the mark, the version and the length of the table, four bytes each. The table
    /// follows, then the contents.
    /// </summary>
    private const int Header = 12,
        // From servers before 1.2: objects and words are not packed.
        OldVersion = 1,
        MostBytes = 64 << 20;

    /// <summary>
    /// Stays in memory as long as the bundle does, since entries are only ranges in it.
    /// </summary>
    private readonly byte[] file;
    /// <summary>
    /// In the order of the table, which decides what counts as the first asset of a type.
    /// </summary>
    private readonly Entry[] entries;

    private StoredBundle(string name, byte[] file, Entry[] entries)
        : base(name)
    {
        (this.file, this.entries) = (file, entries);
        AssetNames = [.. entries.Select(e => e.Name)];
    }

    public override IReadOnlyList<string> AssetNames { get; }
    private bool IsOld { get; init; }

    /// <exception cref="InvalidDataException"/>
    public static StoredBundle Open(byte[] file)
    {
        if (file.Length < Header || BitConverter.ToUInt32(file) != BundleWriter.Mark)
            throw new InvalidDataException("This is no bundle.");
        var version = BitConverter.ToInt32(file, 4);
        if (version is not (OldVersion or BundleWriter.Version))
            throw new InvalidDataException($"A bundle of version {version}.");
        var length = BitConverter.ToInt32(file, 8);
        // Subtracting the header from the file's length cannot overflow, while adding it to a
        // damaged length could.
        PackedReader.Check(length >= 0 && length <= file.Length - Header);
        var content = Header + length;
        try
        {
            // The stream ends where the table ends, so a damaged string length runs into that end
            // and not into the contents.
            using var table = new BinaryReader(new MemoryStream(file, Header, length), Encoding.UTF8);
            var name = table.ReadString();
            var count = table.ReadInt32();
            // An entry takes more than one byte, so a count above the table's length must be
            // wrong. It is tested before the array is allocated.
            PackedReader.Check(count >= 0 && count <= length);
            var entries = new Entry[count];
            for (var i = 0; i < count; i++)
            {
                var entry = entries[i] = new Entry(
                    table.ReadString(),
                    (AssetKind)table.ReadByte(),
                    table.ReadString(),
                    table.ReadInt32(),
                    table.ReadInt32()
                );
                // Offsets count from the end of the table and are made absolute here. With a table
                // of 100 bytes the contents start at 112, so offset 20 becomes 132. The sum is a
                // long because large ints could overflow and pass the test.
                PackedReader.Check(entry.Offset >= 0 && entry.Length >= 0 && (long)content + entry.Offset + entry.Length <= file.Length);
                entry.Offset += content;
            }
            return new StoredBundle(name, file, entries) { IsOld = version == OldVersion };
        }
        catch (Exception error) when (error is EndOfStreamException or FormatException)
        {
            throw new InvalidDataException("The table of the bundle is damaged.", error);
        }
    }

    public override LoadedAsset? Load(Type type, string asset = "")
    {
        // The first entry that fits decides: if it cannot be read the result is null, and later
        // entries are not tried.
        foreach (var entry in entries)
            if ((asset == "" || entry.Name == asset) && TypeOf(entry, type) is { } found)
                return Load(entry, found);
        return null;
    }

    public override LoadedAsset? FindHeld(Type type, string asset)
    {
        // Takes no lock, so it does not wait for an entry that is being unpacked. Here too the
        // first fitting entry decides, even if a later one is in use.
        foreach (var entry in entries)
            if ((asset == "" || entry.Name == asset) && TypeOf(entry, type) != null)
                return entry.Held?.TryGetTarget(out var held) == true ? new LoadedAsset(entry.Name, held) : null;
        return null;
    }

    string IPictureShelf.NameOf(Sprite picture) => picture.Name;

    Sprite? IPictureShelf.Find(string name) => Load<Sprite>(name);

    /// <summary>The class of an asset, if it can serve as the requested type.</summary>
    private static Type? TypeOf(Entry entry, Type asked)
    {
        // The caller decides the class, never the file: an object of another name isn't accepted.
        if (entry.Kind == AssetKind.Data)
            return asked.Name == entry.Type ? asked : Heirs.Find(asked, entry.Type);
        // These kinds have a fixed class. A request for one of its base types is met as well, but
        // the result is the fixed class.
        var type = entry.Kind switch
        {
            AssetKind.Texture => typeof(Texture),
            AssetKind.Sprite => typeof(Sprite),
            AssetKind.Text => typeof(TextAsset),
            AssetKind.Model => typeof(FigureModel),
            AssetKind.Motions => typeof(MotionSet),
            AssetKind.Cameras => typeof(CameraSet),
            AssetKind.Stage => typeof(StageModel),
            AssetKind.Words => typeof(LanguageMasterData),
            _ => null,
        };
        return type?.IsAssignableTo(asked) == true ? type : null;
    }

    private LoadedAsset? Load(Entry entry, Type type)
    {
        // One lock per entry: threads that want the same asset share one object, while other
        // entries can be unpacked meanwhile. A sprite takes its texture's lock while holding its
        // own.
        lock (entry)
        {
            // A stored object may have been read as another class before. Then it is read anew,
            // and the new object takes the place of the held one.
            if (entry.Held?.TryGetTarget(out var held) == true && held.GetType() == type)
                return new LoadedAsset(entry.Name, held);
            try
            {
                var asset = Read(entry, type);
                // Weak, so the bundle does not keep the asset alive: once it is collected, the
                // next request decodes it again. A failed read never gets here, so it is retried
                // on the next request.
                entry.Held = new WeakReference<object>(asset);
                return new LoadedAsset(entry.Name, asset);
            }
            catch (Exception error) when (error is InvalidDataException or JsonException or EndOfStreamException or FormatException)
            {
                Log.Warning($"{entry.Name} in {Name} cannot be read: {error.Message}");
                return null;
            }
        }
    }

    private object Read(Entry entry, Type type)
    {
        var bytes = file.AsSpan(entry.Offset, entry.Length);
        return entry.Kind switch
        {
            AssetKind.Texture => PictureFile.Read(entry.Name, bytes),
            AssetKind.Sprite => ReadSprite(entry),
            AssetKind.Text => new TextAsset(entry.Name, bytes.ToArray()),
            AssetKind.Data => StoredPictures.With(this, () => StoredFields.FromJson(Encoding.UTF8.GetString(Unpack(entry)), type)),
            AssetKind.Model => FigureFile.Read(bytes),
            AssetKind.Motions => new MotionSet(entry.Name, MotionFile.Read(bytes)),
            AssetKind.Cameras => new CameraSet(entry.Name, CameraClip.Read(bytes)),
            AssetKind.Stage => StageModel.FromFile(bytes),
            AssetKind.Words => LanguageMasterData.Read(new MemoryStream(Unpack(entry))),
            _ => throw new InvalidDataException($"An asset of kind {entry.Kind}."),
        };
    }

    private byte[] Unpack(Entry entry)
    {
        // The range makes a copy. Version 1 has these bytes ready to use; otherwise they are
        // inflated, with 64 << 20 = 67,108,864 bytes given as the limit.
        var bytes = file[entry.Offset..(entry.Offset + entry.Length)];
        return IsOld ? bytes : FileCodec.Inflate(bytes, MostBytes);
    }

    /// <summary>
    /// The order of the reads is the file format: the texture's name, then 15 floats for area,
    /// pivot, scale, border and overhang. The initialisers at the end read too, so Border must stay
    /// before Overhang.
    /// </summary>
    private Sprite ReadSprite(Entry entry)
    {
        using var from = Reader(entry);
        // Without its texture the sprite fails as a whole: Load turns this exception into a
        // warning and null.
        var texture = Load<Texture>(from.ReadString()) ?? throw new InvalidDataException($"{entry.Name} lacks its texture.");
        Vector4 Four() => new(from.ReadSingle(), from.ReadSingle(), from.ReadSingle(), from.ReadSingle());
        var area = Four();
        var pivot = new Vector2(from.ReadSingle(), from.ReadSingle());
        var scale = from.ReadSingle();
        return new Sprite(entry.Name, texture, new Box(area.X, area.Y, area.Z, area.W))
        {
            Pivot = pivot,
            PixelsPerUnit = scale,
            Border = Four(),
            Overhang = Four(),
        };
    }

    private BinaryReader Reader(Entry entry) => new(new MemoryStream(file, entry.Offset, entry.Length), Encoding.UTF8);

    /// <summary>
    /// A class and not a struct, because it serves as a lock and because Offset and Held change in
    /// place.
    /// </summary>
    private sealed class Entry(string name, AssetKind kind, string type, int offset, int length)
    {
        public string Name => name;
        public AssetKind Kind => kind;
        public string Type => type;
        public int Offset { get; set; } = offset;
        public int Length => length;
        public WeakReference<object>? Held { get; set; }
    }

    /// <summary>Classes that follow the one asked for: a slot for layouts takes every kind of layout.</summary>
    private static class Heirs
    {
        /// <summary>
        /// Shared by all bundles. A search without result is kept as null, so repeated requests for
        /// the pair do not go through the assembly again.
        /// </summary>
        private static readonly System.Collections.Concurrent.ConcurrentDictionary<(Type, string), Type?> known = new();

        /// <summary>
        /// Any class would fit object, so that request finds nothing. Otherwise only the assembly
        /// of the requested type is searched, for a concrete class with exactly this simple name.
        /// </summary>
        public static Type? Find(Type parent, string name) =>
            parent == typeof(object)
                ? null
                : known.GetOrAdd(
                    (parent, name),
                    static key =>
                        key.Item1.Assembly.GetTypes()
                            .FirstOrDefault(t => t.Name == key.Item2 && !t.IsAbstract && t.IsAssignableTo(key.Item1))
                );
    }
}
