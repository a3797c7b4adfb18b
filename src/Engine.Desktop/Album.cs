/*
 * Lets the player bring pictures in, through a file dialog or the clipboard, and keeps pictures in
 * a folder. Both ways in check the size in bytes and then meet in Decode, which checks width and
 * height before it makes room for pixels. The dialog answers through a native callback, OnChosen,
 * which completes the task that Choose handed out.
 */
using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using Vortan.Engine.Drawing;
using static SDL.SDL3;

namespace Vortan.Engine.Desktop;

/// <summary>Keeps pictures in one folder of the player's files. Files may come from anywhere, so their size is checked first.</summary>
public sealed unsafe class Album(string folder) : IAlbum
{
    /// <summary>
    /// In pixels. Decoded at four bytes each, the largest picture allowed takes 6000 * 6000 * 4 =
    /// 144 million bytes.
    /// </summary>
    private const int LargestSide = 6000;
    private const long LargestFile = 40 << 20;

    // The system reads these as long as its window is open.
    private static readonly SDL_DialogFileFilter* pictures = Filter();

    public Task<Texture?> Choose()
    {
        // Continuations run asynchronously, so that no waiting code runs inside the native
        // callback.
        var chosen = new TaskCompletionSource<string?>(TaskCreationOptions.RunContinuationsAsynchronously);
        // While the dialog is open, only native code knows the task source. The handle keeps it
        // from being collected until OnChosen frees it.
        SDL_ShowOpenFileDialog(&OnChosen, GCHandle.ToIntPtr(GCHandle.Alloc(chosen)), null, pictures, 1, (byte*)null, false);
        // Reading and decoding happen on the thread pool. Null means that nothing was chosen, a
        // texture of 1x1 that the file was unusable, and a failed dialog makes the task fail.
        return chosen.Task.ContinueWith(
            static choice => choice.GetAwaiter().GetResult() is { } file ? Read(file) ?? new Texture("unreadable", 1, 1) : null,
            TaskScheduler.Default
        );
    }

    private static Texture? Read(string file)
    {
        try
        {
            return new FileInfo(file) is { Exists: true, Length: <= LargestFile } ? Decode(File.ReadAllBytes(file)) : null;
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The chosen picture cannot be read: {problem.Message}");
            return null;
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(System.Runtime.CompilerServices.CallConvCdecl)])]
    private static void OnChosen(nint asked, byte** files, int filter)
    {
        var handle = GCHandle.FromIntPtr(asked);
        var chosen = (TaskCompletionSource<string?>)handle.Target!;
        // No list at all means an error, a list that starts with null means that the player
        // cancelled.
        if (files == null)
            chosen.TrySetException(new IOException(SDL_GetError()));
        else
            chosen.TrySetResult(*files == null ? null : Marshal.PtrToStringUTF8((nint)(*files)));
        handle.Free();
    }

    /// <summary>Windows offers screenshots only as image/bmp.</summary>
    public Texture? Copied => Paste("image/png") ?? Paste("image/bmp");

    /// <summary>
    /// The clipboard data belongs to the caller and is freed on every path. Decode gets a managed
    /// copy, so nothing points into it afterwards.
    /// </summary>
    private static Texture? Paste(string kind)
    {
        nuint size = 0;
        var data = SDL_GetClipboardData(kind, &size);
        if (data == 0)
            return null;
        try
        {
            return size <= LargestFile ? Decode(new ReadOnlySpan<byte>((void*)data, (int)size).ToArray()) : null;
        }
        finally
        {
            SDL_free(data);
        }
    }

    public static Texture? Decode(byte[] file)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        // The codec has read only the header so far. A small file can announce a huge picture, so
        // this comes before the texture is made. An unknown format gives no codec and ends here
        // too.
        if (codec?.Info is not { Width: > 0 and <= LargestSide, Height: > 0 and <= LargestSide } info)
            return null;
        var texture = new Texture("shown picture", info.Width, info.Height);
        fixed (byte* pixels = texture.Pixels)
            return
                codec.GetPixels(new SKImageInfo(info.Width, info.Height, SKColorType.Rgba8888, SKAlphaType.Premul), (nint)pixels)
                == SKCodecResult.Success
                ? texture
                : null;
    }

    public string? Keep(Texture picture, string name)
    {
        // Drops any folders in the name: "a/b.png" is kept as b.png in this folder.
        var file = Path.Combine(folder, Path.GetFileName(name));
        try
        {
            picture.SavePng(file);
            return file;
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The picture could not be kept: {problem.Message}");
            return null;
        }
    }

    public bool Open()
    {
        Directory.CreateDirectory(folder);
        return SDL_OpenURL(new Uri(Path.GetFullPath(folder)).AbsoluteUri);
    }

    /// <summary>
    /// Native memory, because SDL keeps the pointer after the call returns and the garbage
    /// collector must not move what it points to.
    /// </summary>
    private static SDL_DialogFileFilter* Filter()
    {
        var filter = (SDL_DialogFileFilter*)NativeMemory.Alloc((nuint)sizeof(SDL_DialogFileFilter));
        *filter = new SDL_DialogFileFilter
        {
            name = (byte*)Marshal.StringToCoTaskMemUTF8("Pictures"),
            pattern = (byte*)Marshal.StringToCoTaskMemUTF8("png;jpg;jpeg;webp;gif;bmp"),
        };
        return filter;
    }
}
