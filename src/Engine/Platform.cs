namespace Vortan.Engine;

/// <summary>What the game asks of the desktop it runs on.</summary>
public interface IPlatform
{
    /// <summary>Shows a web address in the user's browser. Anything but http and https is refused.</summary>
    bool OpenExternal(Uri address);
    string Clipboard { get; set; }
    /// <summary>Where this player's files lie.</summary>
    string DataFolder { get; }
    /// <summary>Shows or ends the system's text input (keyboard, input method) over a place of the window, in pixels from the bottom left like touches.</summary>
    void SetTextInput(bool isOn, Box area = default);
    event Action<bool>? FocusChanged;
    /// <summary>Lets the window's sign blink until the user comes back to it.</summary>
    void CallAttention();
}
