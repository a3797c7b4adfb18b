using Vortan.Engine.Drawing;

namespace Vortan.Engine;

/// <summary>What the game asks of the desktop it runs on.</summary>
public interface IPlatform
{
    /// <summary>Shows a web address in the user's browser. Anything but http and https is refused.</summary>
    bool OpenExternal(Uri address);

    /// <summary>Shows where the user allows programs to use the camera. Null where the system has no such page.</summary>
    Action? OpenCameraSettings => null;
    string Clipboard { get; set; }

    /// <summary>Where this player's files lie.</summary>
    string DataFolder { get; }

    /// <summary>Shows or ends the system's text input (keyboard, input method) over a place of the window, in pixels from the bottom left like touches.</summary>
    void SetTextInput(bool isOn, Box area = default);

    /// <summary>The user has left the window for another one, or lost the gamepad in use.</summary>
    bool IsAway { get; }

    /// <summary>
    /// Tells a user who has left the window: the system shows the text where it can, and the window's icon blinks until they come
    /// back.
    /// </summary>
    void CallAttention(string title, string message);
}

/// <summary>The camera in front of the player. It may be missing, forbidden, in use by another program, or unplugged at any time.</summary>
public interface IWebCamera
{
    bool Exists { get; }

    /// <summary>Null while the system asks the user, false when they refused or nothing was started.</summary>
    bool? IsAllowed { get; }

    /// <summary>Begins with pictures whose shorter side has at least so many pixels, if the camera can. Does nothing when it is on already.</summary>
    void Start(int side, int framesPerSecond);

    /// <summary>Puts the newest picture into the texture, or into another one of the right size.</summary>
    /// <returns>There was a new one.</returns>
    bool TakeFrame(ref Texture? picture);
    void Stop();
}

/// <summary>Takes pictures inside the game.</summary>
public interface IPhotographer
{
    /// <summary>What a camera of the present world sees now. Interfaces are not in it.</summary>
    Texture Take(Camera camera, int width, int height);
}

/// <summary>Pictures of the player: those they show to the game, and those the game saves for them.</summary>
public interface IAlbum
{
    /// <summary>
    /// Lets the player choose a file. Null when they chose none; a file that can't be read is an empty picture. Fails where the system has
    /// no window for files.
    /// </summary>
    Task<Texture?> Choose();

    /// <summary>The picture that was copied last; null when it was something else.</summary>
    Texture? Copied { get; }

    /// <returns>Where the picture lies now; null when there was no room.</returns>
    string? Keep(Texture picture, string name);

    /// <summary>Opens the folder of saved pictures next to the game.</summary>
    bool Open();
}
